/*
 * Registers pairs of timed functions with Google Benchmark and prints their medians side by side.
 * Row objects are constants at namespace scope in the sources that measure something, so they
 * register their benchmarks before main hands the reporter to the library. The library then
 * reports the repetitions of one benchmark at a time. The reporter depends on the order: a
 * reference must be reported directly after the benchmark it belongs to, since the ratio uses the
 * median remembered from that one.
 */
#include "benchmarks/row.h"
#include "framework/log.h"

#include <algorithm>
#include <cstdio>
#include <cstring>
#include <functional>
#include <string>

namespace {

constexpr char kReferenceMark[] = " <> "; // separates the names of a row and its reference

/** Prints a table with our time and that of the reference in one line. Each time is the median of
 *  the repetitions, with the largest difference from it. */
class TableReporter : public benchmark::BenchmarkReporter {
public:
    bool ReportContext(const Context&) override {
        printf("%-46s %18s %18s %8s", "", "ours", "reference", "ratio");
        return true;
    }

    void ReportRuns(const std::vector<Run>& runs) override {
        const Run& run = runs.front();
        // With repetitions, the library reports once more with mean, median and deviation;
        // printed, they would look like a further row.
        if (run.run_type == Run::RT_Aggregate) return; // a summary by the library
        const std::string name = run.run_name.function_name;
        const size_t mark = name.find(kReferenceMark);
        if (mark == name.npos) printf("\n%-46s", name.c_str());
        const double median = printFigure(runs);
        if (mark == name.npos)
            ours_ = median;
        else
            printf(" %8.2f  %s", ours_ / median, name.c_str() + mark + strlen(kReferenceMark));
        printf("%s%s", run.report_label.empty() ? "" : "  ", run.report_label.c_str());
        // A row ends without a line break, so without the flush a terminal could hold it back
        // until the next row begins.
        fflush(stdout);
    }

    void Finalize() override { printf("\n"); }

private:
    static double printFigure(const std::vector<Run>& runs) {
        std::vector<double> milliseconds;
        for (const Run& run : runs) {
            if (run.error_occurred) {
                printf(" %18s", run.error_message.c_str());
                return 0;
            }
            milliseconds.push_back(run.GetAdjustedRealTime());
        }
        std::sort(milliseconds.begin(), milliseconds.end());
        // The sorted times 2, 3, 4, 5 and 9 give the median 4; the furthest value is 5 away, which
        // prints as ±125%.
        const double median = milliseconds[milliseconds.size() / 2];
        const double furthest =
            std::max(milliseconds.back() - median, median - milliseconds.front());
        printf(" %9.3f ms ±%3.0f%%", median, furthest / median * 100);
        return median;
    }

    double ours_ = 0;
};

} // namespace

static benchmark::internal::Benchmark& add(const std::string& name,
                                           const std::function<void(benchmark::State&)>& body) {
    return *benchmark::RegisterBenchmark(name.c_str(), body)
                ->Unit(benchmark::kMillisecond)
                ->Repetitions(5)
                ->MinWarmUpTime(0.5) // drivers compile their code in the first frames
                ->MinTime(0.3);
}

Row::Row(const char* what, Body ours, const char* referenceName, Body reference) {
    add(what, ours).UseRealTime();
    if (reference) add(std::string(what) + kReferenceMark + referenceName, reference).UseRealTime();
}

Row::Row(const char* what, Measured ours, const char* referenceName, Measured reference,
         std::string (*detail)()) {
    const auto told = [](Measured seconds, std::string (*label)()) {
        return [seconds, label](benchmark::State& state) {
            // UseManualTime below makes the library count these seconds instead of its own clock.
            for (auto _ : state) state.SetIterationTime(seconds());
            if (label) state.SetLabel(label());
        };
    };
    add(what, told(ours, detail)).UseManualTime();
    add(std::string(what) + kReferenceMark + referenceName, told(reference, nullptr))
        .UseManualTime();
}

int main(int count, char** arguments) {
    // Removes the flags that the library knows, so the check after it sees only unknown ones.
    benchmark::Initialize(&count, arguments);
    if (benchmark::ReportUnrecognizedArguments(count, arguments)) return 1;
    PYX::SetLogSink([](const char*) {}); // lines of the log would interrupt the table
    TableReporter reporter;
    benchmark::RunSpecifiedBenchmarks(&reporter);
}
