/*
 * Finds the explained controls on the screen, darkens the page around them and points an arrow at
 * them. shineInto unites the places of all controls in view, lays the shades and the frame around
 * the result and returns it. pointAt needs that rectangle, so it comes second, once the place of
 * the words is known. Rectangles are gathered in world space and converted to the light's own
 * space.
 */
#include "Classes/UI/GameControls/guide_light.h"

#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/GameControls/main_func_btn.h"
#include "engine/tinted.h"

#include <algorithm>

namespace Hollowmere {

namespace {

enum Part { kFirstShade = 1, kFrame = 5, kArrow = 6 }; // four shades, around the lit rectangle

void cover(pane::Node* part, const pane::Rect& place) {
    if (!part) return;
    // A lit rectangle at the page's edge can leave a shade without room; its size then stops at 0
    // instead of turning negative.
    part->setContentSize({std::max(0.f, place.size.width), std::max(0.f, place.size.height)});
    // The position of a node is that of its anchor, so the anchor's offset is added to bring the
    // lower left corner to the place's origin.
    part->setPosition(place.origin +
                      (part->ignoresAnchorForPosition() ? pane::Vec2{} : part->anchorInPoints()));
}

pane::Rect unite(const pane::Rect& one, const pane::Rect& other) {
    // The empty rectangle is the start value of the search. Joining it like others would stretch
    // the result to the point 0, 0.
    if (one.empty()) return other;
    const float left = std::min(one.left(), other.left());
    const float bottom = std::min(one.bottom(), other.bottom());
    return {left, bottom, std::max(one.right(), other.right()) - left,
            std::max(one.top(), other.top()) - bottom};
}

} // namespace

/** The first descendant with that tag that is in view: a closed dialog may have one, too. */
static const pane::Node* findShown(const pane::Node& screen, int tag) {
    for (const pane::Node* child : screen.children()) {
        if (!child->visible()) continue;
        if (child->tag() == tag) return child;
        // Children with a negative tag are not searched, so a control below such a node isn't
        // found.
        if (const pane::Node* found = child->tag() < 0 ? nullptr : findShown(*child, tag))
            return found;
    }
    return nullptr;
}

/** On the screen, with the name of a button, which may be wider. */
static pane::Rect placeOf(const pane::Node& subject) {
    // The bounding box of a list has the size of its view, not that of all its rows.
    pane::Rect place = subject.parent()->worldTransform().apply(subject.boundingBox());
    if (dynamic_cast<const MainFuncBtn*>(&subject))
        for (const pane::Node* part : subject.children())
            if (part->visible() && dynamic_cast<const CTTFLabel*>(part))
                place = unite(place, subject.worldTransform().apply(part->boundingBox()));
    return place;
}

pane::Rect GuideLight::shineInto(pane::Node& screen) {
    constexpr float kMargin = 6;
    pane::Rect lit;
    for (const int tag : subjects_) {
        const pane::Node* subject = findShown(screen, tag);
        if (!subject) continue;
        lit = unite(lit, worldTransform().inverse().apply(placeOf(*subject)));
    }
    // An empty rectangle must stay empty: the margin would give it a size and light a spot without
    // a control. Otherwise a width of 100 grows to 112, and the intersection cuts off what lies
    // outside the page.
    if (!lit.empty())
        lit = pane::Rect(lit.left() - kMargin, lit.bottom() - kMargin, lit.size.width + 2 * kMargin,
                         lit.size.height + 2 * kMargin)
                  .intersection({{}, contentSize()});
    setVisible(!lit.empty());
    if (visible()) darkenAround(lit);
    return lit;
}

void GuideLight::darkenAround(const pane::Rect& lit) {
    const pane::Size all = contentSize();
    // The shades below and above span the full width, those at the sides only the lit height. So
    // they don't overlap, which would look darker where the shade is translucent.
    const pane::Rect shades[] = {
        {0, 0, all.width, lit.bottom()},
        {0, lit.top(), all.width, all.height - lit.top()},
        {0, lit.bottom(), lit.left(), lit.size.height},
        {lit.right(), lit.bottom(), all.width - lit.right(), lit.size.height},
    };
    int part = kFirstShade;
    for (const pane::Rect& shade : shades) {
        // The order of the list decides the tags: below is 1, above 2, left 3, right 4.
        pane::Node* side = childByTag(part++);
        cover(side, shade);
        if (auto* tinted = dynamic_cast<pane::Tinted*>(side)) tinted->setOpacity(darkness_);
    }
    constexpr float kGlow = 14; // width of the picture's edge
    cover(childByTag(kFrame), {lit.left() - kGlow, lit.bottom() - kGlow, lit.size.width + 2 * kGlow,
                               lit.size.height + 2 * kGlow});
}

void GuideLight::pointAt(const pane::Rect& lit, const pane::Rect& words) {
    pane::Node* arrow = childByTag(kArrow);
    if (!arrow) return;
    constexpr float kAway = 48, kRoom = 76; // of the arrow's middle; the room that it needs
    const pane::Vec2 middle = lit.origin + pane::Vec2{lit.size.width / 2, lit.size.height / 2};
    // In order of preference: above, right, left, below. With the lit top at 200 the arrow's
    // middle is at 248 and its room reaches from 210 to 286, clear of the lit rectangle.
    const struct {
        pane::Vec2 place;
        float degrees; // the picture points down
    } sides[] = {
        {{middle.x, lit.top() + kAway}, 0},
        {{lit.right() + kAway, middle.y}, 90},
        {{lit.left() - kAway, middle.y}, -90},
        {{middle.x, lit.bottom() - kAway}, 180},
    };
    const pane::Rect all{{}, contentSize()};
    const auto* side = std::ranges::find_if(sides, [&](const auto& each) {
        const pane::Rect room{each.place - pane::Vec2{kRoom / 2, kRoom / 2}, {kRoom, kRoom}};
        // The room lies wholly on the page only if the intersection keeps its full size.
        return room.intersection(all).size == room.size && room.intersection(words).empty();
    });
    arrow->setVisible(canBeTried_ && side != std::end(sides));
    // Without a fitting side `side` points past the end of the list, and this return keeps it from
    // being used below.
    if (!arrow->visible()) return;
    arrow->setPosition(side->place);
    arrow->setRotation(side->degrees);
}

} // namespace Hollowmere
