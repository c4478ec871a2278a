#pragma once

#include <functional>
#include <utility>

// While it lives, a test's own function stands in the place of one that opens a screen.
template <class Signature>
class StandIn {
   public:
    StandIn(std::function<Signature>& place, std::type_identity_t<std::function<Signature>> own)
        : place_(place), real_(std::exchange(place, std::move(own))) {}
    StandIn(const StandIn&) = delete;
    ~StandIn() { place_ = real_; }

   private:
    std::function<Signature>& place_;
    const std::function<Signature> real_;
};
