/*
 * Holds the shapes of cut gems as layers of closed paths, each marked with the kind of surface it
 * shows. The first layer is the whole outline; where no later facet covers it, it shows as the
 * facets that are neither in shade nor in the light. Neighbouring facets repeat their common
 * corners, so a corner has to be moved in every layer or a gap opens: 23 39 of the kite stands in
 * three.
 */
#include "tools/pictures/symbols.h"

using enum Stuff;

// Each gem has the facets in the shade first, then the upper face, and last the facet that reflects
// the light.
const std::vector<Symbol>& gemSymbols() {
    // Built at the first call and kept until the program ends, so callers may hold references to
    // single symbols.
    static const std::vector<Symbol> symbols = {
        {"round",
         {{main, "M62 6 L84 22 L92 48 L84 74 L62 90 L34 90 L12 74 L4 48 L12 22 L34 6 Z"},
          {shade,
           "M92 48 L84 74 L68 62 L73 48 Z M84 74 L62 90 L56 71 L68 62 Z M62 90 L34 90 L40 71 "
           "L56 71 Z M34 90 L12 74 L28 62 L40 71 Z"},
          {main, "M56 25 L68 34 L73 48 L68 62 L56 71 L40 71 L28 62 L23 48 L28 34 L40 25 Z"},
          {light, "M12 22 L34 6 L40 25 L28 34 Z"}}},
        {"drop",
         {{main, "M48 2 L66 26 L82 50 L80 72 L64 90 L32 90 L16 72 L14 50 L30 26 Z"},
          {shade,
           "M82 50 L80 72 L66 65 L67 53 Z M80 72 L64 90 L57 75 L66 65 Z M64 90 L32 90 L39 75 "
           "L57 75 Z"},
          {main, "M48 26 L58 39 L67 53 L66 65 L57 75 L39 75 L30 65 L29 53 L38 39 Z"},
          {light, "M14 50 L30 26 L38 39 L29 53 Z"}}},
        {"octagon",
         {{main, "M30 4 L66 4 L84 22 L84 74 L66 92 L30 92 L12 74 L12 22 Z"},
          {shade,
           "M84 22 L84 74 L68 63 L68 33 Z M84 74 L66 92 L58 73 L68 63 Z M66 92 L30 92 L38 73 "
           "L58 73 Z"},
          {main, "M38 23 L58 23 L68 33 L68 63 L58 73 L38 73 L28 63 L28 33 Z"},
          {light, "M12 22 L30 4 L38 23 L28 33 Z"}}},
        {"leaf",
         {{main, "M48 0 L70 20 L82 48 L70 76 L48 96 L26 76 L14 48 L26 20 Z"},
          {shade,
           "M82 48 L70 76 L60 64 L67 48 Z M70 76 L48 96 L48 75 L60 64 Z M48 96 L26 76 L36 64 "
           "L48 75 Z"},
          {main, "M48 21 L60 32 L67 48 L60 64 L48 75 L36 64 L29 48 L36 32 Z"},
          {light, "M14 48 L26 20 L36 32 L29 48 Z"}}},
        {"kite",
         {{main, "M26 10 L70 10 L93 36 L48 92 L3 36 Z"},
          {shade, "M93 36 L48 92 L48 70 L73 39 Z M3 36 L48 92 L48 70 L23 39 Z"},
          {main, "M36 24 L60 24 L73 39 L48 70 L23 39 Z"},
          {light, "M3 36 L26 10 L36 24 L23 39 Z"}}},
    };
    return symbols;
}
