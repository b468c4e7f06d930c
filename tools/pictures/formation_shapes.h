#pragma once

/** The formations whose shapes are painted. A test compares the layouts with those of the game's
 *  data, because the pictures are painted without them. */
constexpr struct {
    const char *file, *name;
    unsigned layout; // bit n: slot n may be used
} kFormationShapes[] = {
    {"line", "一字灯", 31},   {"goose", "雁灯", 341}, {"hearth", "围炉", 186},
    {"bridges", "双桥", 455}, {"lone", "孤灯", 496},  {"ever", "长明阵", 731},
};
