#include "Classes/battle/turn_bar.h"

#include "Classes/battle/battle_scene.h"
#include "Classes/battle/fighter_look.h"
#include "engine/motion_flow.h"
#include "engine/motion_ready.h"

#include <algorithm>
#include <cmath>

namespace Hollowmere {

using pane::Vec2;

namespace {

constexpr float kHeadWidth = 40; // points

float usualScale(const pane::Sprite& icon) {
    const float width = icon.contentSize().width;
    return width > 0 ? kHeadWidth / width : 1;
}

float placeOf(int value, const pane::Sprite& icon) {
    return float(QVBattleScene::GetActionBarX(value, icon.parent()));
}

/** Frames a head; the frame's point touches the bar. */
void frameHead(pane::Sprite& icon, const char* picture, bool above) {
    constexpr float kBorder = 8;
    pane::Sprite* frame = pane::Sprite::create(picture);
    if (!frame) return;
    const pane::Size head = icon.contentSize();
    frame->setAnchor({0.5f, 0});
    frame->setPosition({head.width / 2, above ? head.height + kBorder : -kBorder});
    frame->setScaleY(above ? -1 : 1);
    icon.addChild(frame, -1);
}

struct Head {
    pane::Sprite* icon;
    float shift; // from its place to where it is drawn
    float order;
};

/** From left to right. */
std::vector<Head> headsOf(const std::vector<QVBattlePlayer::State>& fighters, int side) {
    constexpr float kLoyalty = 0.6f; // heads change their order only when one is clearly ahead
    std::vector<Head> heads;
    for (const auto& state : fighters) {
        if (state->side != side || !state->headIcon || state->hasFallen) continue;
        pane::Sprite& icon = *state->headIcon;
        const float shift = (0.5f - icon.anchor().x) * kHeadWidth;
        heads.push_back({&icon, shift, icon.position().x + shift * kLoyalty});
    }
    std::ranges::stable_sort(heads, {}, &Head::order);
    return heads;
}

void spread(const std::vector<Head>& heads) {
    constexpr float kApart = 52, kMargin = 12, kGlide = 0.15f; // the part of the way in one frame
    // The middle between two rows: one gives way to the right, the other one to the left.
    std::vector<float> right, left(heads.size());
    for (const Head& head : heads)
        right.push_back(
            std::max(head.icon->position().x, right.empty() ? -INFINITY : right.back() + kApart));
    for (size_t i = heads.size(); i-- > 0;)
        left[i] = std::min(heads[i].icon->position().x,
                           i + 1 < heads.size() ? left[i + 1] - kApart : INFINITY);
    float least = kMargin; // no head leaves the bar, where the panels of the teams are
    for (size_t i = 0; i < heads.size(); ++i) {
        const auto& [icon, shift, order] = heads[i];
        const float most =
            icon->parent()->contentSize().width - kMargin - kApart * float(heads.size() - 1 - i);
        const float x = std::max(std::min((right[i] + left[i]) / 2, most), least);
        const float goal = x - icon->position().x;
        least = x + kApart;
        icon->setAnchor({0.5f - (shift + (goal - shift) * kGlide) / kHeadWidth, icon->anchor().y});
        // Who strikes next is not hidden by others.
        if (icon->z() != int(i)) icon->parent()->reorderChild(icon, int(i));
    }
}

} // namespace

void AddHead(QVFormationState& state, pane::Node& bar, bool above) {
    const pyx_singlebyte::XString file = PictureOf(
        *state.unit, /* isFoe */ above, state.unit->get_BattleAttribute()->HeadIcon_ActionBar);
    pane::Sprite* icon = file.IsEmpty() ? nullptr : pane::Sprite::create(file);
    if (!icon) return;
    icon->setScale(usualScale(*icon));
    icon->setAnchor({0.5f, above ? 0.f : 1.f});
    frameHead(*icon, above ? "ui/image/fight/turn_foe.png" : "ui/image/fight/turn_own.png", above);
    bar.addChild(icon);
    state.headIcon = icon;
}

bool MoveHead(QVFormationState& state, int value) {
    constexpr float kSeconds = 0.1f; // until the next step of the record
    constexpr float kProminent = 1.15f;
    constexpr int kSoon = 1300; // well before the fighter can act
    pane::Sprite& icon = *state.headIcon;
    const Vec2 place{placeOf(value, icon), 0};
    const float soon = placeOf(kSoon, icon);
    const bool comesNear = icon.position().x <= soon && place.x > soon;
    icon.stopAllMotions();
    icon.setScale(usualScale(icon) * (place.x > soon ? kProminent : 1));
    // In a slow frame the previous glide may not have started yet.
    if (const float before = std::exchange(state.headGoal, place.x); before >= 0)
        icon.setPosition({before, 0});
    if (icon.position().x > place.x)
        icon.setPosition(place);
    else
        icon.run(pane::moveTo(kSeconds, place));
    return comesNear;
}

void ShowStriker(QVFormationState& state) {
    constexpr float kBlow = 0.55f, kLarge = 1.5f, kGrowing = 0.1f; // seconds; scale
    constexpr int kRed = 2100;
    pane::Sprite& icon = *state.headIcon;
    const float scale = usualScale(icon);
    state.headRests = kBlow;
    state.headGoal = -1;
    icon.stopAllMotions();
    icon.setPosition({std::max(icon.position().x, placeOf(kRed, icon)), 0});
    icon.run(pane::Sequence::create({pane::scaleTo(kGrowing, kLarge * scale, kLarge * scale),
                                     pane::scaleTo(kBlow - kGrowing, scale, scale)}));
}

void PushHead(QVFormationState& state, int value) {
    pane::Sprite* icon = state.headIcon;
    if (!icon || !icon->parent()) return;
    const float scale = usualScale(*icon);
    icon->stopAllMotions();
    state.headGoal = -1;
    icon->run(pane::moveTo(0.6f, {placeOf(value, *icon), 0}));
    icon->run(pane::Sequence::create(
        {pane::scaleTo(0.1f, scale * 2, scale * 2), pane::scaleTo(0.5f, scale, scale)}));
}

void SpreadHeads(const std::vector<QVBattlePlayer::State>& fighters) {
    for (const int side : {0, 1}) spread(headsOf(fighters, side));
}

} // namespace Hollowmere
