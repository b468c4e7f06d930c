/*
 * Turns words of the figure descriptions into things to draw with: outlines into reusable paths,
 * and colour words into colours. A path is a function that adds points to a pen, so placed can
 * wrap one from remembered without changing it. Colours are resolved by recursion until a palette
 * name or a hexadecimal number is left.
 */
#include "tools/figures/brush.h"

#include "tools/painting/paths.h"

#include <map>

using namespace palette;

Path remembered(const std::string& commands) {
    // The tiny canvas just lends a pen to run the outline on. Copies of the returned path share
    // one cairo path, which is freed with the last of them.
    Canvas sheet(1, 1);
    outline(commands)(sheet.pen());
    const std::shared_ptr<cairo_path_t> path(cairo_copy_path(sheet.pen()), cairo_path_destroy);
    return [path](cairo_t* pen) { cairo_append_path(pen, path.get()); };
}

Path placed(const Path& path, const cairo_matrix_t& place) {
    return [path, place](cairo_t* pen) {
        cairo_matrix_t outside;
        cairo_get_matrix(pen, &outside);
        // Cairo converts points as they are added, so the matrix matters only while path runs, and
        // putting the old one back does not move them.
        cairo_transform(pen, &place);
        path(pen);
        cairo_set_matrix(pen, &outside);
    };
}

Colour colourOf(const Entry& line, const Settings& owner, const std::string& name) {
    static const std::map<std::string, Colour> known = {
        {"night", night},       {"ink", ink},
        {"slate", slate},       {"dusk", dusk},
        {"mist", mist},         {"moon", moon},
        {"jade", jade},         {"deepjade", deepJade},
        {"palejade", paleJade}, {"bronze", bronze},
        {"gold", gold},         {"palegold", paleGold},
        {"paper", paper},       {"vermilion", vermilion},
        {"ember", ember},       {"violet", violet},
        {"azure", azure},       {"ash", ash},
        {"lamp", vermilion},    {"glow", ember},
        {"horn", agedPaper},    {"straw", agedPaper},
        {"white", white},       {"black", black},
        {"aura", azure},        {"skin", 0xf6d3b8},
        {"hair", 0x2a2a38},     {"steel", 0xaebdc8},
        {"wood", 0x7a5136},     {"trim", gold},
        {"eyes", 0x3a2a30},     {"lash", 0x2a1622},
        {"brow", 0x33232c},     {"eyeshade", 0xd8503c},
        {"boots", 0x33303c},    {"trousers", 0x3c4254},
        {"petal", 0xf0a0c0},    {"cheek", 0xe8705a},
        {"mouth", 0xa8504a}};
    // Signs are peeled off from the end, so "gold--" darkens twice. If the owner has trim=jade,
    // "trim-" is jade mixed with 28% of night.
    if (const char sign = name.back(); sign == '-' || sign == '+')
        return colourOf(line, owner, name.substr(0, name.size() - 1))
            .mix(sign == '-' ? night : white, 0.28);
    // The owner comes before the palette and can redefine its names. A field that holds its own
    // name, such as gold=gold, falls through to the palette instead of recursing for ever.
    if (owner.has(name)) {
        const std::string own = owner.text(name);
        if (own != name) return colourOf(line, owner, own);
    }
    if (const auto found = known.find(name); found != known.end()) return found->second;
    if (name.size() == 6 && name.find_first_not_of("0123456789abcdef") == name.npos)
        return Colour(static_cast<unsigned>(std::stoul(name, nullptr, 16)));
    throw SourceError(line.place, "unknown colour \"" + name + "\"");
}
