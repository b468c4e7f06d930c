#pragma once

#include "engine/geometry.h"
#include "framework/xml_document.h"

#include <optional>
#include <set>
#include <string>
#include <vector>

namespace Hollowmere {

/** An element of a layout with its template, if it has one. The element's own value has precedence;
 *  an empty value counts as missing. */
class LayoutElement {
public:
    using XmlNode = pyx_singlebyte::XmlNode;
    using XString = pyx_singlebyte::XString;

    LayoutElement(const XmlNode* own, const XmlNode* common = nullptr)
        : own_(own), common_(common) {}

    explicit operator bool() const { return own_ != nullptr; }
    const XmlNode* own() const { return own_; }
    const XmlNode* common() const { return common_; }
    /** The element without its template. */
    LayoutElement alone() const { return own_; }
    /** The element or the template, whichever has this attribute, without the other one. */
    LayoutElement supplier(const char* name) const;

    XString text(const char* name) const;
    XString text(const char* name, const char* missing) const;
    /** The text for the player: translated when it begins with @ or #, never empty. */
    XString shown(const char* name) const;
    std::optional<int> integer(const char* name) const;
    int integer(const char* name, int missing) const { return integer(name).value_or(missing); }
    std::optional<float> number(const char* name) const;
    float number(const char* name, float missing) const { return number(name).value_or(missing); }
    /** A list with a different number of items counts as missing. */
    std::vector<float> numbers(const char* name) const;
    std::optional<pane::Size> size(const char* name) const;
    pane::Rect rect(const char* name) const; // empty when missing
    std::optional<pane::Rgb> color(const char* name) const;

    /** The value, even when it is empty; null only when the attribute is missing. */
    static const XString* find(const XmlNode* element, const char* name);

private:
    const XmlNode* own_;
    const XmlNode* common_;
};

/** During its lifetime it collects the attributes that no loader reads: misspelt ones, and those
 *  for which a template has precedence. */
class LayoutAudit {
public:
    LayoutAudit();
    ~LayoutAudit();
    LayoutAudit(const LayoutAudit&) = delete;
    LayoutAudit& operator=(const LayoutAudit&) = delete;
    /** Called when the control of that element is complete. */
    static void built(const pyx_singlebyte::XmlNode& element);

    std::vector<std::string> unread;

private:
    friend class LayoutElement;
    std::set<std::pair<const pyx_singlebyte::XmlNode*, std::string>> read_;
};

/** Invalid numbers become 0. Both return the number of pieces. */
int SplitStringToIntVector(const char* text, char separator, std::vector<int>& out, bool skipEmpty);
int SplitStringToFloatVector(const char* text, char separator, std::vector<float>& out,
                             bool skipEmpty);
/** Returns false, and leaves the colour unchanged, unless there are exactly three numbers. */
bool SplitStringToColor3B(const char* text, pane::Rgb& out);
/** A text that begins with @ or # is a key of the translation table. */
pyx_singlebyte::XString __replaceAtString(const pyx_singlebyte::XString& text);

} // namespace Hollowmere
