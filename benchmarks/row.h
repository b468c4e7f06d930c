#pragma once

#include <benchmark/benchmark.h>
#include <string>

/** A line of the table that ./bench prints: a measurement and its reference, which does the same
 *  work in the same run. A constant in a source file adds the line:
 *
 *  const Row kReading("Read a table", ReadTable, "pugixml", ReadTableWithPugixml); */
class Row {
public:
    using Body = void (*)(benchmark::State&);

    Row(const char* what, Body ours, const char* referenceName = nullptr, Body reference = nullptr);
    /** For functions that return a time in seconds. The reference may be a limit. `detail` is
     * written behind the row, for example what took so long. */
    using Measured = double (*)();
    Row(const char* what, Measured ours, const char* referenceName, Measured reference,
        std::string (*detail)() = nullptr);
};
