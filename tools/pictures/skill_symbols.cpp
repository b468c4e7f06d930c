/*
 * Keeps a fixed table of small drawings in memory, each with a name, a stack of filled shapes and
 * a colour. The paths use a field of about 96 by 96 units, with coordinates from 2 to 94. The
 * table of statistics finds "ward", "gale" and "slash" here by their names and gives them colours
 * of its own, so a renamed entry must be renamed there too.
 */
#include "tools/pictures/symbols.h"

using enum Stuff;

// The table is built at the first call and then lives until the program ends, so callers may keep
// the reference or pointers into it.
const std::vector<Symbol>& skillSymbols() {
    static const std::vector<Symbol> symbols = {
        {"slash",
         {{main, "M8 84 C40 78 74 48 88 8 C84 56 54 88 8 84 Z"},
          {light, "M22 80 C48 72 72 48 84 20 C78 54 54 78 22 80 Z"},
          {main, "M8 50 C26 46 44 30 52 8 C50 36 32 54 8 50 Z"}},
         0,
         0xd8e4e8},
        {"thunder",
         {{main, "M56 2 L22 48 L44 50 L28 94 L78 38 L54 38 L72 2 Z"},
          {light, "M58 8 L32 43 L52 45 L40 76 L66 43 L46 43 L64 8 Z"}},
         0,
         0xf4d04a},
        {"ward",
         {{gold, "M48 4 L86 16 C86 54 74 78 48 92 C22 78 10 54 10 16 Z"},
          {main, "M48 14 L77 23 C76 52 66 70 48 81 C30 70 20 52 19 23 Z"},
          {light, "M48 30 L60 46 L48 64 L36 46 Z"}},
         0,
         palette::gold},
        {"gale",
         {{main, "M8 38 L58 38 C76 38 76 14 60 14 C50 14 48 24 54 28", 8},
          {light, "M8 54 L74 54 C92 54 90 80 74 78 C66 77 64 70 68 66", 7},
          {main, "M18 70 L44 70 C56 70 56 88 44 88", 6}},
         0,
         0x9fe0d0},
        {"shadow",
         {{ink, "M48 8 C72 8 82 30 80 56 L86 90 L70 80 L60 92 L48 80 L36 92 L26 80 L10 90 L16 56 "
                "C14 30 24 8 48 8 Z"},
          {main, "M28 42 L44 50 L30 56 Z", 0, true}},
         0,
         palette::violet},
        {"curse",
         {{main, "M6 48 C22 20 74 20 90 48 C74 76 22 76 6 48 Z"},
          {bone, "M16 48 C30 28 66 28 80 48 C66 68 30 68 16 48 Z"},
          {red,
           "M48 32 C58 32 64 40 64 48 C64 58 56 64 48 64 C40 64 32 58 32 48 C32 40 38 32 48 32 Z"},
          {ink, "M48 36 C54 42 54 54 48 60 C42 54 42 42 48 36 Z"}},
         0,
         0xc04a8a},
    };
    return symbols;
}
