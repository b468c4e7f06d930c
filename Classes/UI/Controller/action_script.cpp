/*
 * Turns the text of a layout's action into a tree of motions. createActionFromString cuts a script
 * into a name and the text between its outer parentheses, then asks composed, which calls back
 * into createActionFromString for the inner actions. Names that composed doesn't know take numbers
 * and are looked up in kSimple, apart from two that need the node: one copies the animation a
 * sprite holds, the other searches the node and its ancestors for a function. Nothing is run here;
 * null stands for an action that can't be built.
 */
#include "Classes/UI/Controller/action_script.h"

#include "Classes/UI/Controller/common_sprites.h"
#include "Classes/UI/Controller/layout_element.h"
#include "engine/motion_ease.h"
#include "engine/motion_flow.h"
#include "engine/motion_ready.h"

#include <algorithm>
#include <cstdlib>

namespace Hollowmere {

using pane::Finite;
using pane::Motion;
using pane::Node;
using pane::Span;
using pyx_singlebyte::XString;

// open is the position of the outer parenthesis, with 0 for none; callStart and start mark where a
// call or a plain item begins. In "a(1,2),b(c(3))", the bracket at 5 yields "a(1,2)" and start
// becomes 7; the comma at 6 then sees a length of -1 and adds nothing. The bracket at 12 only
// lowers depth from 2 to 1, and the one at 13 yields "b(c(3))".
int SplitMethodAndParamToVector(const XString& text, std::vector<XString>& items) {
    constexpr int kShortestPlain = 3; // the shortest name of an action without parentheses
    items.clear();
    const int length = text.GetLength();
    int start = 0, callStart = 0, open = 0, depth = 0;
    for (int i = 0; i < length; ++i) {
        switch (text.GetAt(i)) {
        case ',':
            if (!open) {
                if (i - start >= kShortestPlain) items.push_back(text.Mid(start, i - start));
                callStart = i + 1;
            }
            start = i + 1;
            break;
        case '(':
            if (!open && callStart < i) open = i;
            ++depth;
            break;
        case ')':
            if (!open) break;
            if (depth > 1) {
                --depth;
                break;
            }
            items.push_back(text.Mid(callStart, i + 1 - callStart));
            start = i + 2; // skips the comma after a call
            open = depth = callStart = 0;
            break;
        }
    }
    // The rest has no minimum length: in "delay(1),3", the parameters of a repeat, the count "3"
    // is found only here.
    if (start < length) items.push_back(text.Mid(start));
    return int(items.size());
}

namespace {

uint8_t colorByte(float value) {
    // Values above 255 wrap, so 300 gives 44. The step through unsigned matters because converting
    // a float straight to a byte that can't hold it is undefined.
    return uint8_t(unsigned(std::max(value, 0.0f)));
}
int count(float value) {
    return int(std::max(value, 0.0f));
}

/** The actions with only numbers as parameters: at least `least`, at most `most` of them. */
struct Simple {
    const char* name;
    size_t least, most;
    // Called only after the size of n is checked against least and most, so the entries index n
    // without a check.
    Finite* (*make)(const std::vector<float>& n);
};
constexpr size_t kAny = ~size_t(0);
using Numbers = const std::vector<float>&;
// Surplus numbers are ignored where most is kAny. The two scale entries stop at 3 because they
// read the last number: scaleto(0.5,2) passes 2 for both scales, scaleto(0.5,2,3) passes 2 and 3.
const Simple kSimple[] = {
    {"delay", 1, kAny, [](Numbers n) { return pane::delay(n[0]); }},
    {"fadein", 1, kAny, [](Numbers n) -> Finite* { return pane::fadeIn(n[0]); }},
    {"fadeout", 1, kAny, [](Numbers n) -> Finite* { return pane::fadeOut(n[0]); }},
    {"moveby", 3, kAny,
     [](Numbers n) -> Finite* {
         return pane::moveBy(n[0], {n[1], n[2]});
     }},
    {"moveto", 3, kAny,
     [](Numbers n) -> Finite* {
         return pane::moveTo(n[0], {n[1], n[2]});
     }},
    {"scaleto", 2, 3, [](Numbers n) -> Finite* { return pane::scaleTo(n[0], n[1], n.back()); }},
    {"scaleby", 2, 3, [](Numbers n) -> Finite* { return pane::scaleBy(n[0], n[1], n.back()); }},
    {"rotateto", 2, kAny, [](Numbers n) -> Finite* { return pane::rotateTo(n[0], n[1]); }},
    {"rotateby", 2, kAny, [](Numbers n) -> Finite* { return pane::rotateBy(n[0], n[1]); }},
    {"show", 0, kAny, [](Numbers) { return pane::show(); }},
    {"hide", 0, kAny, [](Numbers) { return pane::hide(); }},
    {"blink", 2, kAny, [](Numbers n) -> Finite* { return pane::blink(n[0], count(n[1])); }},
    {"jumpby", 5, kAny,
     [](Numbers n) -> Finite* {
         return pane::jumpBy(n[0], {n[1], n[2]}, n[3], count(n[4]));
     }},
    {"jumpto", 5, kAny,
     [](Numbers n) -> Finite* {
         return pane::jumpTo(n[0], {n[1], n[2]}, n[3], count(n[4]));
     }},
    {"bezierto", 7, kAny,
     [](Numbers n) -> Finite* {
         return pane::bezierTo(n[0], {n[1], n[2]}, {n[3], n[4]}, {n[5], n[6]});
     }},
    {"bezierby", 7, kAny,
     [](Numbers n) -> Finite* {
         return pane::bezierBy(n[0], {n[1], n[2]}, {n[3], n[4]}, {n[5], n[6]});
     }},
    {"tintto", 4, kAny,
     [](Numbers n) -> Finite* {
         return pane::tintTo(n[0], {colorByte(n[1]), colorByte(n[2]), colorByte(n[3])});
     }},
    {"tintby", 4, kAny,
     [](Numbers n) -> Finite* {
         return pane::tintBy(n[0], int16_t(n[1]), int16_t(n[2]), int16_t(n[3]));
     }},
    {"orbitcamera", 7, kAny,
     [](Numbers n) -> Finite* {
         return pane::orbitCamera(n[0], n[1], n[2], n[3], n[4], n[5], n[6]);
     }},
};

/** The animation that a sprite holds until it is started. */
Motion* heldAnimation(Node* node) {
    const auto* sprite = dynamic_cast<CommonSprite*>(node);
    // A copy, so that the sprite keeps the held animation for later scripts.
    return sprite && sprite->pendingAnimation() ? sprite->pendingAnimation()->copy() : nullptr;
}

// The nearest node, starting with the given one, that returns a function for the whole script
// wins, and the call is linked to that node.
Motion* callback(const XString& script, Node* node) {
    for (; node; node = node->parent()) {
        auto* answering = dynamic_cast<ActionCallbackProtocol*>(node);
        const auto function = answering ? answering->getActionCallback(script) : nullptr;
        if (function) return pane::call({node, function});
    }
    return nullptr;
}

/** The actions whose parameters are other actions. */
Motion* composed(const XString& name, const XString& parameters, Node* node, bool& known) {
    // Tells a known name with invalid parameters from an unknown name: both return null, but only
    // the second may go on to kSimple.
    known = true;
    if (name == "sequence" || name == "spawn") {
        std::vector<XString> items;
        std::vector<Finite*> parts;
        SplitMethodAndParamToVector(parameters, items);
        for (const XString& item : items)
            if (auto* part = dynamic_cast<Finite*>(createActionFromString(item, node)))
                parts.push_back(part);
        if (parts.empty()) return nullptr;
        if (name == "spawn") return pane::Together::create(parts);
        return pane::Sequence::create(parts);
    }
    if (name == "repeat") {
        std::vector<XString> items;
        if (SplitMethodAndParamToVector(parameters, items) < 2) return nullptr;
        auto* inner = dynamic_cast<Span*>(createActionFromString(items[0], node));
        // repeat(delay(1),3) gives a count of 3; a negative or unreadable count becomes 0.
        return inner ? pane::Repeat::create(inner, unsigned(std::max(atoi(items[1]), 0))) : nullptr;
    }
    if (name == "reverse") {
        auto* inner = dynamic_cast<Finite*>(createActionFromString(parameters, node));
        return inner ? inner->reversed() : nullptr;
    }
    const bool forever = name == "repeatforever", easesOut = name == "easeout";
    if (forever || easesOut || name == "easein") {
        auto* inner = dynamic_cast<Span*>(createActionFromString(parameters, node));
        if (!inner) return nullptr;
        if (forever) return pane::Forever::create(inner);
        return pane::Ease::create(inner, easesOut ? pane::ease::backOut : pane::ease::backIn);
    }
    known = false;
    return nullptr;
}

} // namespace

Motion* createActionFromString(const XString& script, Node* node) {
    // Searching from 1 demands a name, and the last closing parenthesis is taken so that nested
    // calls stay whole. "show()" gives "show" and an empty text, while "show" alone is refused.
    const int open = script.Find('(', 1), close = script.ReverseFind(')');
    if (script.IsEmpty() || open < 1 || close < open) return nullptr;
    const XString name = script.Left(open), parameters = script.Mid(open + 1, close - open - 1);

    bool known;
    if (Motion* motion = composed(name, parameters, node, known); known) return motion;

    std::vector<float> numbers;
    SplitStringToFloatVector(parameters, ',', numbers, true);
    // An empty text may pass, as show() needs no numbers.
    if (numbers.empty() && !parameters.IsEmpty()) return nullptr;
    if (name == "tpxml") return heldAnimation(node);
    if (name == "callfunc") return numbers.size() < 2 ? nullptr : callback(script, node);
    for (const Simple& simple : kSimple)
        if (name == simple.name)
            return numbers.size() >= simple.least && numbers.size() <= simple.most
                       ? simple.make(numbers)
                       : nullptr;
    return nullptr;
}

} // namespace Hollowmere
