// The attributes that all nodes of a layout may have.

#include "Classes/UI/Controller/action_script.h"
#include "Classes/UI/Controller/anchor_frames.h"
#include "Classes/UI/Controller/menu_frame.h"
#include "Classes/UI/Controller/touch_flags.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "engine/tinted.h"
#include "framework/log.h"

#include <algorithm>
#include <cstdlib>

namespace Hollowmere {

using pane::Node;
using pyx_singlebyte::XString;

// An attribute that the layout leaves out changes nothing: the control keeps the tag or z order it
// already has.
void UIXMLMgr::initCommonDataFromXml(UITagProtocol& control, const LayoutElement& element) {
    if (const auto tag = element.integer("t")) control.setUITag(*tag);
    if (const auto zOrder = element.integer("zorder")) control.setUIZOrder(*zOrder);
}

// The result depends on the parent, so the node must already be in its final parent when its
// attributes are read. Without a parent it counts as unscaled.
static float scaleAround(const Node& node) {
    return node.parent() ? node.parent()->worldTransform().a : 1;
}

/** Windows with `grows` are larger on tablets. With `zoom`, only the contents are: the node stays
 *  as large as the screen. Both attributes name the largest scale for which the width has room,
 *  whatever the scale of the parent. */
static void growFromXml(Node& node, const LayoutElement& element) {
    // If both attributes are given, `zoom` wins and `grows` is not read.
    const auto zoom = element.number("zoom"), most = zoom ? zoom : element.number("grows");
    if (!most) return;
    // The division takes out the scale that the parent already applies. For a growth of 1.5 inside
    // a parent scaled by 1.2, the node gets 1.25, and 1.2 * 1.25 is 1.5 again.
    const float scale = growthOfWindows(*most) / scaleAround(node);
    node.setScale(scale);
    // The size shrinks by the factor by which the scale grows: a width of 1000 at scale 1.25
    // becomes 800 and is still drawn 1000 wide. The size must therefore be set before this call.
    if (zoom) node.setContentSize(node.contentSize() * (1 / scale));
}

// Gives the share of the free height that the attribute names, in units of the parent, or 0 if it
// is missing. A share of 0.5 of 80 spare units gives 40.
float UIXMLMgr::spareHeight(const Node& node, const LayoutElement& element, const char* name) {
    const auto share = element.number(name);
    return share ? *share * Hollowmere::spareHeight(scaleAround(node)) : 0;
}

// The order matters: growing replaces a scale read from "scale" and divides the size read from
// "csize", "taller" adds to the height that results, and the position comes after them so that it
// is computed with the final size and scale. The results of the geometry methods are ignored on
// purpose of the flow here: a malformed attribute is logged and the others still apply.
void UIXMLMgr::setCommonDataFromXml(Node& node, const LayoutElement& element) {
    // Each missing half falls back to the present anchor, so a layout may give `ap_x` alone.
    const pane::Vec2 anchor{element.number("ap_x", node.anchor().x),
                            element.number("ap_y", node.anchor().y)};
    if (!(anchor == node.anchor())) node.setAnchor(anchor);
    setSizeFromXml(node, element);
    setScaleFromXml(node, element);
    growFromXml(node, element);
    if (const float more = spareHeight(node, element, "taller"))
        node.setContentSize({node.contentSize().width, node.contentSize().height + more});
    setPosFromXml(node, element);
    if (const auto degrees = element.number("rotate")) node.setRotation(*degrees);

    // For this attribute only, the template has precedence, even with an empty value.
    const XString* touch = LayoutElement::find(element.common(), "touch");
    // The pointer tells a missing attribute from an empty one: a missing one leaves the flags as
    // they are, an empty one clears them.
    if (!touch) touch = LayoutElement::find(element.own(), "touch");
    if (touch) setTouchFlagsFromString(node, *touch);

    // Margin and border are written even when the attributes are missing, which resets them to 0
    // and off. In contrast, `visible` can only hide: a value of 1 does not show a node that was
    // hidden before.
    node.setTouchMargin(element.number("touch_margin", 0));
    node.setDebugBorder(element.integer("debugborder", 0) != 0);
    if (element.integer("visible", 1) == 0) node.setVisible(false);

    const XString script = element.text("action");
    // The action starts after the geometry is set, so a motion begins from the final position,
    // scale and rotation. A script that gives no motion is only logged, and the node stays usable
    // without it.
    if (!script.IsEmpty() && !setActionFromString(&node, script)) {
        auto* tagged = dynamic_cast<UITagProtocol*>(&node);
        PYX::Log("UIXMLMgr::setCommonDataFromXml: cannot create action for node=[%d]",
                 tagged ? tagged->getUITag() : node.tag());
    }
}

/** The values of a geometry attribute, with the elements that supply them and the reference. */
namespace {
struct Geometry {
    LayoutElement from;
    std::vector<float> values;
};
} // namespace

// Callers read the reference attributes from `from` and not from the merged element. Otherwise the
// numbers of one source could be combined with a reference node that was meant for the numbers of
// the other.
static Geometry geometry(const LayoutElement& element, const char* name) {
    const LayoutElement from = element.supplier(name);
    return {from, from.numbers(name)};
}

// Returns false in each case, so that a caller can log and fail in one statement.
static bool wrongFormat(const char* name, const LayoutElement& from) {
    PYX::Log("Read Xml Faild: error format for %s [%s]", name, from.text(name).c_str());
    return false;
}

static bool noReference(const char* what, const LayoutElement& from, const char* name) {
    PYX::Log("Read Xml Faild: cannot find %s ref node [tag=%s]", what, from.text(name).c_str());
    return false;
}

static Node* parentOrScreen(const Node& node) {
    return node.parent() ? node.parent() : anchorFrame(0);
}

// A missing attribute means the parent. A positive number is the tag of a sibling, 0 or a negative
// one the index of an anchor frame with its sign reversed: -2 is frame 2. Null comes back if there
// is no such sibling, or no parent to search, and callers must test for it.
Node* UIXMLMgr::referenceNode(const Node& node, const LayoutElement& element, const char* name) {
    const auto number = element.integer(name);
    if (!number) return parentOrScreen(node);
    // The comparison keeps the index below `kAnchorFrames`; numbers beyond that fall back to frame
    // 0.
    if (*number <= 0) return anchorFrame(*number > -kAnchorFrames ? -*number : 0);
    return node.parent() ? node.parent()->childByTag(*number) : nullptr;
}

bool UIXMLMgr::setSizeFromXml(Node& node, const LayoutElement& element) {
    const auto [from, n] = geometry(element, "csize");
    // This test has to precede the count, since a node without the attribute would otherwise be
    // reported as a format error. It succeeds and keeps its size.
    if (from.text("csize").IsEmpty()) return true;
    if (n.size() < 4) return wrongFormat("csize", from);
    Node* reference = referenceNode(node, from, "csize_ref_node");
    if (!reference) return noReference("csize", from, "csize_ref_node");
    // The fifth number is optional, so layouts with four numbers get a ratio of 0.
    const float ratio = n.size() > 4 ? n[4] : 0;
    return NodeUtil::setSizeWithRefNode(&node, reference, {}, {{n[0], n[1]}, {n[2], n[3]}, ratio});
}

bool UIXMLMgr::setScaleFromXml(Node& node, const LayoutElement& element) {
    const auto [from, n] = geometry(element, "scale");
    if (from.text("scale").IsEmpty()) return true;
    // Exactly five numbers are needed: the first is cut to a whole number, the others form two
    // pairs.
    if (n.size() != 5) return wrongFormat("scale", from);
    // Here every number means a sibling, also the numbers of anchor frames.
    const auto tag = from.integer("scale_ref_node");
    // A tag that is given but not found yields null and an error, not the parent, so a mistyped
    // tag shows up in the log.
    Node* reference = !tag            ? parentOrScreen(node)
                      : node.parent() ? node.parent()->childByTag(*tag)
                                      : nullptr;
    if (!reference) return noReference("scale", from, "scale_ref_node");
    return NodeUtil::setScaleWithRefNode(&node, reference, int(n[0]), {{n[1], n[2]}, {n[3], n[4]}});
}

bool UIXMLMgr::setPosFromXml(Node& node, const LayoutElement& element) {
    const auto [from, n] = geometry(element, "position");
    if (from.text("position").IsEmpty()) return true;
    // Two whole numbers and two pairs are expected, six values in all.
    if (n.size() != 6) return wrongFormat("position", from);
    Node* reference = referenceNode(node, from, "pos_ref_node");
    if (!reference) return noReference("pos", from, "pos_ref_node");
    Node* sizeReference = reference;
    // The attribute is tested first because `referenceNode` returns the parent for a missing one,
    // whereas here the default is the node that already serves for the position.
    if (from.integer("pos_size_ref_node"))
        sizeReference = referenceNode(node, from, "pos_size_ref_node");
    if (!sizeReference) return noReference("pos", from, "pos_size_ref_node");
    return NodeUtil::setPosWithRefNode(&node, reference, sizeReference,
                                       {int(n[0]), int(n[1]), {n[2], n[3]}, {n[4], n[5]}});
}

// A leading '+' adds the named flags to those of the node, '-' removes them, and '=' or no sign
// replaces them. So "+drag" keeps an existing click, while "drag" alone drops it.
void UIXMLMgr::setTouchFlagsFromString(Node& node, const XString& words) {
    // Without the reachable bit, "-click" cannot make the node unreachable for its remaining
    // touches.
    constexpr unsigned kPress = kTakesPresses & ~kTouchReachable;
    static const struct {
        const char* word;
        unsigned bits;
    } kWords[] = {
        {"child", kTouchChildren},
        {"click", kPress | kTouchClick},
        {"dclick", kPress | kTouchDoubleClick},
        {"sliding", kPress | kTouchSlide | kTouchSlideEnd},
        {"push", kPress | kTouchHeld | kTouchLongPress},
        {"drag", kPress | kTouchMovedAfterLongPress | kTouchDrag | kTouchDragEnd},
        {"keyback", kKeyBack},
        {"keymenu", kKeyMenu},
    };
    // Empty text clears every flag, also those that a list without a sign would set by itself.
    if (words.IsEmpty()) {
        node.setTouchFlags(0);
        return;
    }
    const char first = words.GetAt(0);
    const bool adds = first == '+', removes = first == '-';
    std::vector<XString> pieces;
    // The condition counts as 1 if there is a sign, which skips that character before splitting.
    _SplitString(pieces, words.c_str() + (adds || removes || first == '='), ';', true);
    unsigned bits = 0;
    // Words that are not in the table add no bits and are passed over silently.
    for (const XString& piece : pieces)
        for (const auto& known : kWords)
            if (piece == known.word) bits |= known.bits;
    node.setTouchFlags(adds      ? node.touchFlags() | bits
                       : removes ? node.touchFlags() & ~bits
                                 : kTakesPresses | bits);
}

// The result is false for a null node and for a script that gives no motion;
// `setCommonDataFromXml` uses it for its log entry.
bool UIXMLMgr::setActionFromString(Node* node, const XString& script) {
    pane::Motion* motion = node ? createActionFromString(script, node) : nullptr;
    if (motion) node->run(motion);
    return motion != nullptr;
}

void UIXMLMgr::setRGBAProtocolFromXml(Node& node, const LayoutElement& element) {
    auto* tinted = dynamic_cast<pane::Tinted*>(&node);
    if (!tinted || !element) return;
    if (const auto color = element.color("color3")) tinted->setColor(*color);
    // The cast keeps the low eight bits, so the layout has to stay within 0 to 255.
    if (const auto opacity = element.integer("opa")) tinted->setOpacity(uint8_t(*opacity));
}

// A sliced picture has precedence over a plain one. Once "bg9Img" has a text, "bgImg" is not
// looked at, even if that text is the "0" that removes the picture.
void UIXMLMgr::createBgImage(Node& node, const LayoutElement& element, int z, int tag) {
    // "0" removes the picture of the template.
    const auto isNone = [&](const XString& path) {
        // Only an element with a template has a picture to remove, so elsewhere "0" is taken as a
        // path.
        return path.IsEmpty() || (element.common() && path == "0");
    };
    const pane::Rect expansion = element.rect("bgExpandRect");
    const XString sliced = element.text("bg9Img");
    if (!sliced.IsEmpty()) {
        // The rectangles come from the element that names the picture, because they are measured
        // on that picture and would not suit another one.
        const LayoutElement from = element.supplier("bg9Img");
        if (!isNone(sliced))
            NodeUtil::createBgImage(&node, sliced, from.rect("bg9Rect"), from.rect("bg9Inset"),
                                    expansion, z, tag);
        return;
    }
    const XString path = element.text("bgImg");
    if (isNone(path)) return;
    const LayoutElement from = element.supplier("bgImg");
    if (from.text("bgRect").IsEmpty())
        NodeUtil::createBgImage(&node, path, expansion, z, tag);
    else
        NodeUtil::createBgImage(&node, path, from.rect("bgRect"), expansion, z, tag);
}

// Exactly four numbers are accepted, as x, y, width and height. On failure `out` keeps its old
// value.
bool UIXMLMgr::parseRectData(const char* text, pane::Rect& out) {
    std::vector<float> n;
    if (SplitStringToFloatVector(text, ',', n, true) != 4) {
        PYX::Log("从xml读取rect格式错误[%s]", text);
        return false;
    }
    out = {n[0], n[1], n[2], n[3]};
    return true;
}

} // namespace Hollowmere
