#include "neighbour.h"

#include <unistd.h>

#include <stdexcept>

#include "client_file.h"
#include "support/processes.h"

namespace tables {

Neighbour::Neighbour(const QString& folder) {
    if (pipe(orders_) != 0 || pipe(answers_) != 0) throw std::runtime_error("no pipe");
    process_ = startProcess([&] {
        close(orders_[1]);
        close(answers_[0]);
        ClientFile client(folder);
        std::string answer = "open";
        for (;;) {
            const std::size_t length = answer.size();
            if (write(answers_[1], &length, sizeof length) < 0 ||
                write(answers_[1], answer.data(), length) < 0)
                return;
            unsigned seed;
            if (read(orders_[0], &seed, sizeof seed) != sizeof seed) return;
            try {
                answer = client.post(seed) == Written::Done ? faultsOf(client) : "not posted";
            } catch (const std::exception& error) {
                answer = error.what();
            }
        }
    });
    close(orders_[0]);
    close(answers_[1]);
    std::size_t length = 0;
    char open[4];
    if (read(answers_[0], &length, sizeof length) != sizeof length ||
        read(answers_[0], open, sizeof open) != sizeof open)
        throw std::runtime_error("the other process did not open the tables");
}

Neighbour::~Neighbour() {
    close(orders_[1]);
    close(answers_[0]);
    endedWell(process_);
}

std::string Neighbour::postAndCheck(unsigned seed) {
    std::size_t length = 0;
    if (write(orders_[1], &seed, sizeof seed) != sizeof seed ||
        read(answers_[0], &length, sizeof length) != sizeof length)
        return "the other process has ended";
    std::string answer(length, '\0');
    for (std::size_t done = 0; done < length;) {
        const ssize_t got = read(answers_[0], answer.data() + done, length - done);
        if (got <= 0) return "the other process has ended";
        done += std::size_t(got);
    }
    return answer;
}

}  // namespace tables
