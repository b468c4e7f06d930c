/*
 * Formats a message into one line and passes it to the receiver held in an atomic pointer, or else
 * to standard error with a newline.
 */
#include "framework/log.h"

#include <atomic>
#include <cstdio>

namespace {

std::atomic<void (*)(const char*)> lineSink{nullptr};

} // namespace

void PYX::Log(const char* format, ...) {
    pyx_singlebyte::XString line;
    va_list arguments;
    va_start(arguments, format);
    line.FormatV(format, arguments);
    va_end(arguments);
    if (const auto sink = lineSink.load()) return sink(line);
    line += '\n';
    fputs(line, stderr);
}

void PYX::SetLogSink(void (*sink)(const char* line)) {
    lineSink = sink;
}
