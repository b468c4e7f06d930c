/*
 * Parses the input, writes it, reads that text again and aborts if a second writing differs, while
 * refused texts end the run quietly.
 */
#include "framework/json.h"

#include <cstdlib>

extern "C" int LLVMFuzzerTestOneInput(const char* data, size_t size) {
    JsonAccessor value;
    if (!value.Parse(data, int(size))) return 0;
    const pyx_singlebyte::XString written = value.ToJsonString(0);
    JsonAccessor again;
    if (again.Parse(written)) {
        const pyx_singlebyte::XString second = again.ToJsonString(0);
        if (!(second == written)) abort();
    }
    return 0;
}
