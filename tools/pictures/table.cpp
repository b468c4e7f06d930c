/*
 * Prints the list of pictures as a table, with one row for a run of numbered pictures of equal
 * size. printTable walks the list once and asks continues about neighbours, so a series must stand
 * together and in order.
 */
#include "tools/pictures/table.h"

#include <cstdio>
#include <cstdlib>
#include <string_view>

/** The name without the number at its end. */
static std::string_view stem(const Picture& picture) {
    const std::string_view name = picture.file;
    // "gem12" gives "gem". For a name of digits alone nothing is found, and adding 1 to npos gives
    // 0, an empty stem.
    return name.substr(0, name.find_last_not_of("0123456789") + 1);
}

static int numberOf(const Picture& picture) {
    return std::atoi(picture.file.c_str() + stem(picture).size());
}

/** Whether the second picture has the next number of the same series. */
static bool continues(const Picture& one, const Picture& next) {
    // A name without a number cannot start a series. The next one needs no such test, as its
    // missing number would count as 0, which follows no number.
    return stem(one) != one.file && stem(one) == stem(next) &&
           numberOf(next) == numberOf(one) + 1 && one.width == next.width &&
           one.height == next.height;
}

void printTable(const Pictures& pictures) {
    std::puts("| File | Size | Centre | For |\n|---|---|---|---|");
    for (size_t first = 0, next = 0; first < pictures.size(); first = next) {
        const Picture& picture = pictures[first];
        // Always at least one past first, so the outer loop moves on even when a picture stands
        // alone.
        next = first + 1;
        while (next < pictures.size() && continues(pictures[next - 1], pictures[next])) ++next;
        std::printf("| %s", picture.file.c_str());
        if (next > first + 1)
            std::printf("..%s", pictures[next - 1].file.c_str() + stem(picture).size());
        std::printf(" | %dx%d | ", picture.width, picture.height);
        const auto& [x, y, width, height] = picture.centre;
        if (width > 0) std::printf("%d,%d,%d,%d", x, y, width, height);
        std::printf(" | %s |\n", picture.purpose.c_str());
    }
}
