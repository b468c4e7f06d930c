#pragma once

#include <benchmark/benchmark.h>

/** One line of the table that ./bench prints: a figure of ours and, beside it, that of a reference
 *  which does the same in the same run. A namespace-scope constant adds the line:
 *
 *  const Row kReading("Read a table", ReadTable, "pugixml", ReadTableWithPugixml); */
class Row {
public:
    using Body = void (*)(benchmark::State&);

    Row(const char* what, Body ours, const char* referenceName = nullptr, Body reference = nullptr);
    /** Of what was measured already, in seconds; the reference may be what it should not exceed. */
    using Measured = double (*)();
    Row(const char* what, Measured ours, const char* referenceName, Measured reference);
};
