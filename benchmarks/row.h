#pragma once

#include <benchmark/benchmark.h>

#include <string>

/** One line of the table that ./bench prints: a figure of ours and, beside it, that of a reference
 *  which does the same in the same run. A namespace-scope constant adds the line:
 *
 *  const Row kReading("Read a table", ReadTable, "pugixml", ReadTableWithPugixml); */
class Row {
public:
    using Body = void (*)(benchmark::State&);

    Row(const char* what, Body ours, const char* referenceName = nullptr, Body reference = nullptr);
    /** For what was measured already, beside what it may take; both in seconds. */
    Row(const char* what, double (*ours)(), const char* limitName, double limit,
        std::string (*remark)() = nullptr);
};
