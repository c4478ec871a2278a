#include "compare.h"

#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <optional>
#include <stdexcept>

namespace bench {

namespace {

using Clock = std::chrono::steady_clock;

constexpr std::size_t FewestPairs = 3;
constexpr std::size_t MostPairs = 500;

Clock::time_point started;
std::optional<double> stopped;

double secondsSince(Clock::time_point start) {
    return std::chrono::duration<double>(Clock::now() - start).count();
}

double median(std::vector<double> times) {
    const auto middle = times.begin() + std::ptrdiff_t(times.size() / 2);
    std::nth_element(times.begin(), middle, times.end());
    return *middle;
}

void measure(benchmark::State& state, const Line& line, double seconds) try {
    std::vector<double> times[2];
    for (auto _ : state) {
        const auto begin = Clock::now();
        for (std::size_t pair = 0;
             pair < FewestPairs || (secondsSince(begin) < seconds && pair < MostPairs); ++pair) {
            std::int64_t answers[2];
            for (const std::size_t turn : {0, 1}) {
                // Who comes second finds the machine as the first one left it: they take turns.
                const std::size_t side = (pair + turn) % 2;
                startClock();
                answers[side] = side == 0 ? line.ours() : line.theirs();
                times[side].push_back(stopped.value_or(secondsSince(started)));
            }
            if (answers[0] != answers[1]) return state.SkipWithError("the two sides differ");
        }
        if (line.haveLeftTheSame && !line.haveLeftTheSame())
            return state.SkipWithError("the two sides differ");
        state.SetIterationTime(secondsSince(begin));
    }
    state.counters["ours"] = median(times[0]);
    state.counters["theirs"] = median(times[1]);
    state.counters["aim"] = line.aim;
} catch (const std::runtime_error& error) {
    state.SkipWithError(error.what());
}

class Printer : public benchmark::BenchmarkReporter {
   public:
    bool ReportContext(const Context&) override {
        std::fprintf(stderr, "%-44s %11s %11s %5s %9s\n", "kind of work", "ours", "theirs", "aim",
                     "ratio/aim");
        return true;
    }

    void ReportRuns(const std::vector<Run>& runs) override {
        for (const Run& run : runs) {
            const std::string name = run.run_name.function_name;
            if (run.error_occurred) {
                failed = true;
                std::printf("%-44s %s\n", name.c_str(), run.error_message.c_str());
            } else {
                const double ours = run.counters.at("ours"), theirs = run.counters.at("theirs");
                const double aim = run.counters.at("aim");
                std::printf("%-44s %8.3f ms %8.3f ms ", name.c_str(), ours * 1e3, theirs * 1e3);
                if (aim == ReadsAll)
                    std::printf("%15s\n", "must read all");
                else
                    std::printf("%5.2f %9.2f\n", aim, ours / theirs / aim);
            }
            std::fflush(stdout);
        }
    }

    bool failed = false;
};

}  // namespace

void startClock() {
    stopped.reset();
    started = Clock::now();
}

void stopClock() { stopped = secondsSince(started); }

bool compare(const std::vector<Line>& lines, double seconds) {
    for (const Line& line : lines)
        benchmark::RegisterBenchmark(line.name.c_str(), measure, line,
                                     seconds / double(lines.size()))
            ->Iterations(1)
            ->UseManualTime();
    Printer printer;
    benchmark::RunSpecifiedBenchmarks(&printer);
    benchmark::ClearRegisteredBenchmarks();  // their windows must not outlive the application
    return !printer.failed;
}

}  // namespace bench
