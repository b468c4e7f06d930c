#pragma once

#include <cstdint>
#include <cstdio>
#include <cstdlib>

/** Where a test begins that draws by lot. Each run is like the last one, and SEED=7 in the
 *  environment gives another; the output names it, for whoever reads of a failure. */
inline uint32_t Seed() {
    const char* given = getenv("SEED");
    const auto seed = uint32_t(given ? strtoul(given, nullptr, 10) : 1);
    fprintf(stderr, "SEED=%u\n", seed);
    return seed;
}
