/*
 * Reads typed values from the attributes of layout elements. text tries the element and then its
 * template, and the typed getters parse what it returns; lists go through split, which cuts them
 * at a separator. While a LayoutAudit exists, find records each attribute that is asked for, and
 * built later reports those of the element that were not.
 */
#include "Classes/UI/Controller/layout_element.h"

#include "framework/translation.h"

#include <cmath>
#include <cstdlib>

namespace Hollowmere {

using pyx_singlebyte::XmlNode;
using pyx_singlebyte::XString;

/** Infinite and invalid numbers become 0, because no length, angle or time can use them. */
static float readFloat(const char* text) {
    constexpr double kLargest = 1e6;
    const double value = strtod(text, nullptr);
    // The comparison is false for NaN, so that needs no test of its own. Finite values beyond the
    // limit, such as 2e6, also give 0.
    return std::fabs(value) <= kLargest ? float(value) : 0;
}

// Null while no audit exists; lookups then record nothing.
static LayoutAudit* g_audit;

LayoutAudit::LayoutAudit() {
    g_audit = this;
}

LayoutAudit::~LayoutAudit() {
    g_audit = nullptr;
}

void LayoutAudit::built(const XmlNode& element) {
    // These names are never reported, even if no lookup through find has recorded them.
    static const std::set<std::string> kRawlyRead = {"ctype", "common_type", "name"};
    if (!g_audit) return;
    for (const pyx_singlebyte::XmlAttrib& attribute : element.get_Attributes()) {
        const std::string name = attribute.name.c_str();
        // Erasing the record while testing it means that a second build of the same element is
        // judged by its own lookups alone.
        if (!g_audit->read_.erase({&element, name}) && !kRawlyRead.contains(name))
            g_audit->unread.push_back(name + "=\"" + attribute.value.c_str() + "\"");
    }
}

const XString* LayoutElement::find(const XmlNode* element, const char* name) {
    if (g_audit && element) g_audit->read_.emplace(element, name);
    return element ? element->FindAttrib(name) : nullptr;
}

static const XString* value(const XmlNode* element, const char* name) {
    const XString* found = LayoutElement::find(element, name);
    return found && !found->IsEmpty() ? found : nullptr;
}

LayoutElement LayoutElement::supplier(const char* name) const {
    // If neither has the attribute, the result is still the template, or an element that tests
    // false when there is no template.
    return value(own_, name) ? own_ : common_;
}

XString LayoutElement::text(const char* name) const {
    const XString* found = value(own_, name);
    // The template is asked only now, so an audit doesn't count an overridden template attribute
    // as read.
    if (!found) found = value(common_, name);
    return found ? *found : XString();
}

XString LayoutElement::text(const char* name, const char* missing) const {
    XString result = text(name);
    return result.IsEmpty() ? XString(missing) : result;
}

XString LayoutElement::shown(const char* name) const {
    XString result = __replaceAtString(text(name));
    // Tested after the translation, so that a key with an empty translation also gives a space.
    return result.IsEmpty() ? XString(" ") : result;
}

std::optional<int> LayoutElement::integer(const char* name) const {
    const XString found = text(name);
    if (found.IsEmpty()) return {};
    // Text that isn't a number gives 0, not a missing value.
    return atoi(found);
}

std::optional<float> LayoutElement::number(const char* name) const {
    const XString found = text(name);
    if (found.IsEmpty()) return {};
    return readFloat(found);
}

std::vector<float> LayoutElement::numbers(const char* name) const {
    std::vector<float> result;
    // Empty pieces are dropped, so "10,,20" still counts as a size of 10 by 20.
    SplitStringToFloatVector(text(name), ',', result, true);
    return result;
}

std::optional<pane::Size> LayoutElement::size(const char* name) const {
    const std::vector<float> n = numbers(name);
    if (n.size() != 2) return {};
    return pane::Size{n[0], n[1]};
}

pane::Rect LayoutElement::rect(const char* name) const {
    const std::vector<float> n = numbers(name);
    return n.size() == 4 ? pane::Rect(n[0], n[1], n[2], n[3]) : pane::Rect();
}

std::optional<pane::Rgb> LayoutElement::color(const char* name) const {
    pane::Rgb result;
    if (!SplitStringToColor3B(text(name), result)) return {};
    return result;
}

template <class Number, class Convert>
static int split(const char* text, char separator, std::vector<Number>& out, bool skipEmpty,
                 Convert convert) {
    out.clear();
    for (const char* piece = text; *piece;) {
        const char* end = strchrnul(piece, separator);
        // The piece isn't cut off: convert receives the rest of the whole text and must stop at
        // the separator by itself, as atoi and strtod do at a comma.
        if (end != piece || !skipEmpty) out.push_back(convert(piece));
        // A separator at the very end starts no further piece: "1,2," gives two, even when empty
        // ones are kept.
        piece = *end ? end + 1 : end;
    }
    return int(out.size());
}

int SplitStringToIntVector(const char* text, char separator, std::vector<int>& out,
                           bool skipEmpty) {
    return split(text, separator, out, skipEmpty, [](const char* piece) { return atoi(piece); });
}

int SplitStringToFloatVector(const char* text, char separator, std::vector<float>& out,
                             bool skipEmpty) {
    return split(text, separator, out, skipEmpty, readFloat);
}

bool SplitStringToColor3B(const char* text, pane::Rgb& out) {
    std::vector<int> n;
    if (SplitStringToIntVector(text, ',', n, true) != 3) return false;
    out = {uint8_t(n[0]), uint8_t(n[1]), uint8_t(n[2])};
    return true;
}

XString __replaceAtString(const XString& text) {
    const char first = text.GetAt(0);
    // The mark isn't part of the key: "@ok" looks up "ok".
    return first == '@' || first == '#' ? XString(__language_translate_utf8(text.c_str() + 1))
                                        : text;
}

} // namespace Hollowmere
