#pragma once

#include <cstdint>
#include <cstdio>
#include <cstdlib>

/** The seed of tests with random numbers. It is the same in each run, unless the environment
 *  contains SEED=7. The output names it, so that a failure can be repeated. */
inline uint32_t Seed() {
    const char* given = getenv("SEED");
    const auto seed = uint32_t(given ? strtoul(given, nullptr, 10) : 1);
    fprintf(stderr, "SEED=%u\n", seed);
    return seed;
}
