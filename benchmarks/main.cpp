#include "benchmarks/row.h"

#include <cstdio>
#include <cstring>
#include <functional>
#include <string>

namespace {

constexpr char kReferenceMark[] = " <> "; // between a row's name and that of its reference

/** Completes a line when the figure of the reference follows ours. */
class TableReporter : public benchmark::BenchmarkReporter {
public:
    bool ReportContext(const Context&) override {
        printf("%-46s %12s %12s %8s", "", "ours", "reference", "ratio");
        return true;
    }

    void ReportRuns(const std::vector<Run>& runs) override {
        const Run& run = runs.front();
        const std::string name = run.run_name.function_name;
        const size_t mark = name.find(kReferenceMark);
        const double milliseconds = run.GetAdjustedRealTime();
        if (mark == name.npos) printf("\n%-46s", name.c_str());
        if (run.error_occurred)
            printf(" %12s", run.error_message.c_str());
        else
            printf(" %9.3f ms", milliseconds);
        if (mark == name.npos)
            ours_ = milliseconds;
        else
            printf(" %8.2f  %s", ours_ / milliseconds,
                   name.c_str() + mark + strlen(kReferenceMark));
        printf("%s%s", run.report_label.empty() ? "" : "  ", run.report_label.c_str());
        fflush(stdout);
    }

    void Finalize() override { printf("\n"); }

private:
    double ours_ = 0;
};

} // namespace

static benchmark::internal::Benchmark& add(const std::string& name,
                                           const std::function<void(benchmark::State&)>& body) {
    return *benchmark::RegisterBenchmark(name.c_str(), body)->Unit(benchmark::kMillisecond);
}

Row::Row(const char* what, Body ours, const char* referenceName, Body reference) {
    add(what, ours).UseRealTime();
    if (reference) add(std::string(what) + kReferenceMark + referenceName, reference).UseRealTime();
}

Row::Row(const char* what, double (*ours)(), const char* limitName, double limit,
         std::string (*remark)()) {
    add(what, [=](benchmark::State& state) {
        for (auto _ : state) state.SetIterationTime(ours());
    }).UseManualTime();
    add(std::string(what) + kReferenceMark + limitName, [=](benchmark::State& state) {
        for (auto _ : state) state.SetIterationTime(limit);
        if (remark) state.SetLabel(remark());
    }).UseManualTime();
}

int main(int count, char** arguments) {
    benchmark::Initialize(&count, arguments);
    if (benchmark::ReportUnrecognizedArguments(count, arguments)) return 1;
    TableReporter reporter;
    benchmark::RunSpecifiedBenchmarks(&reporter);
}
