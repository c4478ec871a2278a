// Runs a fuzzing target without libFuzzer: every seed as it is, then seeds with random damage.
//
//     fuzz_NAME SECONDS SEED-FILE-OR-FOLDER...
//
// An input that fails is kept as fuzz_NAME.failed in the current folder; given as the only seed, it
// fails again at once.
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <csignal>
#include <cstdint>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <iterator>
#include <random>
#include <string>
#include <vector>

extern "C" {
int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size);

// The sanitizers end the process by SIGABRT as well, so that every failure comes by here.
const char* __asan_default_options() { return "abort_on_error=1"; }
const char* __ubsan_default_options() { return "abort_on_error=1:print_stacktrace=1"; }
}

namespace {

using Bytes = std::vector<std::uint8_t>;

constexpr unsigned SecondsForOneInput = 20;
constexpr unsigned RandomSeed = 1;  // the same damage every time

Bytes input;
std::string keptAs;

void failed(int signal) {
    if (signal == SIGALRM) std::cerr << "This input takes too long.\n";
    std::ofstream(keptAs, std::ios::binary)
        .write(reinterpret_cast<const char*>(input.data()), std::ssize(input));
    std::cerr << "The input is kept as " << keptAs << std::endl;
    _exit(1);
}

void run() {
    alarm(SecondsForOneInput);
    // An own copy, so that a read behind its end is noticed.
    const Bytes exact(input);
    LLVMFuzzerTestOneInput(exact.data(), exact.size());
    alarm(0);
}

std::vector<Bytes> readSeeds(int count, char** paths) {
    std::vector<Bytes> seeds;
    const auto read = [&](const std::filesystem::path& path) {
        std::ifstream file(path, std::ios::binary);
        seeds.emplace_back(std::istreambuf_iterator<char>(file), std::istreambuf_iterator<char>());
    };
    for (int i = 0; i < count; ++i) {
        if (!std::filesystem::is_directory(paths[i])) {
            read(paths[i]);
            continue;
        }
        for (const auto& entry : std::filesystem::recursive_directory_iterator(paths[i]))
            if (entry.is_regular_file()) read(entry.path());
    }
    return seeds;
}

void damage(Bytes& bytes, const Bytes& other, std::mt19937& random) {
    const auto below = [&](std::size_t end) { return end ? random() % end : 0; };
    for (std::size_t changes = 1 + below(4); changes > 0 && !bytes.empty(); --changes) {
        // Counts, lengths and links stand near the beginning of a file or of a page.
        std::size_t place = below(bytes.size());
        if (below(2)) place = std::min(bytes.size() - 1, place / 512 * 512 + below(64));
        switch (below(6)) {
            case 0:
                bytes[place] = static_cast<std::uint8_t>(random());
                break;
            case 1:
                bytes[place] ^= static_cast<std::uint8_t>(1u << below(8));
                break;
            case 2: {  // a number at or near a limit
                static constexpr std::uint32_t Limits[] = {0,      1,      0x7F,       0xFF,
                                                           0x7FFF, 0xFFFF, 0x7FFFFFFF, 0xFFFFFFFF};
                const std::uint32_t number = Limits[below(std::size(Limits))] + below(3) - 1;
                for (std::size_t i = 0; i < 4 && place + i < bytes.size(); ++i)
                    bytes[place + i] = static_cast<std::uint8_t>(number >> (8 * i));
                break;
            }
            case 3:
                bytes.resize(place);
                break;
            case 4: {  // a piece of itself, elsewhere
                const std::size_t from = below(bytes.size());
                const std::size_t length =
                    below(std::min<std::size_t>(512, bytes.size() - std::max(from, place)) + 1);
                std::copy_n(Bytes(bytes).begin() + from, length, bytes.begin() + place);
                break;
            }
            case 5: {  // the rest of another seed
                if (place >= other.size()) break;
                bytes.resize(place);
                bytes.insert(bytes.end(), other.begin() + place, other.end());
                break;
            }
        }
    }
}

}  // namespace

int main(int argc, char** argv) {
    if (argc < 3) {
        std::cerr << "usage: " << argv[0] << " SECONDS SEED-FILE-OR-FOLDER...\n";
        return 2;
    }
    keptAs = std::filesystem::path(argv[0]).filename().string() + ".failed";
    std::signal(SIGABRT, failed);
    std::signal(SIGALRM, failed);

    const std::vector<Bytes> seeds = readSeeds(argc - 2, argv + 2);
    if (seeds.empty()) {
        std::cerr << "There is no seed.\n";
        return 2;
    }
    for (const Bytes& seed : seeds) {
        input = seed;
        run();
    }
    std::mt19937 random(RandomSeed);
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(std::atoi(argv[1]));
    std::size_t runs = 0;
    for (; std::chrono::steady_clock::now() < end; ++runs) {
        input = seeds[random() % seeds.size()];
        damage(input, seeds[random() % seeds.size()], random);
        run();
    }
    std::cout << seeds.size() << " seeds and " << runs << " damaged inputs, random seed "
              << RandomSeed << '\n';
}
