#include "Classes/battle/crowd.h"

#include "Classes/battle/fight_actions.h"
#include "Classes/map/action_shape.h"
#include "engine/motion_flow.h"
#include "engine/motion_ready.h"
#include "engine/progress.h"

#include <algorithm>
#include <cmath>

namespace Hollowmere {

using pane::Vec2;

namespace {

constexpr int kNumberTag = 7301;

/** How far a box must move up to overlap none of the others. */
float liftAbove(pane::Rect box, const std::vector<pane::Rect>& others) {
    constexpr int kMostSteps = 4; // after so many steps it stays where it is
    const float start = box.bottom();
    for (int step = 0; step < kMostSteps; ++step) {
        const auto covers = [&box](const pane::Rect& other) {
            return !box.intersection(other).empty();
        };
        const auto found = std::find_if(others.begin(), others.end(), covers);
        if (found == others.end()) break;
        box.origin.y = found->top();
    }
    return box.bottom() - start;
}

pane::Rect boxOf(const pane::Node& number) {
    constexpr float kDigits = 0.75f; // their part of the height of a line
    constexpr float kGap = 1.15f;    // the minus sign belongs to one number only
    const pane::Size size = number.contentSize();
    const float scale = number.scaleX(), width = size.width * scale * kGap;
    float height = size.height * kDigits;
    for (const auto& word : number.children())
        height = std::max(height, word->position().y + word->contentSize().height / 2);
    return {number.position() - Vec2{width / 2, 0}, {width, height * scale}};
}

float shared(const pane::Rect& box, const std::vector<pane::Rect>& others) {
    float area = 0;
    for (const pane::Rect& other : others) {
        const pane::Rect both = box.intersection(other);
        if (!both.empty()) area += both.size.width * both.size.height;
    }
    return area;
}

/** Shows a part of the label's texts: 0 hides them. */
void showName(const QVBattleUnit& unit, float part) {
    for (const int tag : {QVUnit::kNameLabel, QVUnit::kProfessionIcon, QVUnit::kVipIcon,
                          QVUnit::kTopVipIcon, QVUnit::kGuildLabel}) {
        pane::Node* node = unit.get_HeadNode()->childByTag(tag);
        if (!node) continue;
        node->setVisible(part > 0);
        if (auto* tinted = dynamic_cast<pane::Tinted*>(node))
            tinted->setOpacity(uint8_t(255 * part));
    }
}

/** Changes the opacity of the life bar gradually. */
void showLife(const QVBattleUnit& unit, float part) {
    constexpr int kStep = 24; // in one frame
    pane::Node* node = unit.get_HeadNode()->childByTag(QVUnit::kBloodBar);
    auto* bar = dynamic_cast<pane::Tinted*>(node);
    if (!bar) return;
    const int now = bar->opacity();
    const auto opacity = uint8_t(now + std::clamp(int(255 * part) - now, -kStep, kStep));
    bar->setOpacity(opacity);
    for (const auto& track : node->children())
        dynamic_cast<pane::Tinted&>(*track).setOpacity(opacity);
}

/** The usual place of a label, without its lift, in the layer of the figure. */
pane::Rect labelBox(const QVBattleUnit& unit, float scale) {
    const pane::Sprite& figure = *unit.GetActionShape()->get_Sprite();
    const Vec2 way = unit.get_HeadNode()->position() - figure.anchorInPoints();
    const Vec2 head = unit.GetActionShape()->get_Location() +
                      Vec2{way.x * figure.scaleX(), way.y * figure.scaleY()};
    pane::Rect box = unit.get_LabelBox();
    return {head + (box.origin - head) * scale, box.size * scale};
}

/** How far the label may rise from its usual place at the head, which a leap takes along, until it
 *  reaches the height `top` of the screen. */
float roomAbove(const QVBattleUnit& unit, float top) {
    const pane::Node& head = *unit.get_HeadNode();
    const pane::Node* name = head.childByTag(QVUnit::kNameLabel);
    if (!name) return INFINITY;
    const float end = name->position().y + name->contentSize().height - unit.get_LabelLift();
    return head.toLocal({head.toWorld({}).x, top}).y - end;
}

/** 1 while a small fight introduces its fighters with their names, then 0. */
float introduction(size_t fighters, float seconds) {
    constexpr size_t kFew = 2, kMany = 4; // up to so many keep their names, or have them at first
    constexpr float kSeconds = 2.6f, kFading = 0.4f;
    if (fighters <= kFew) return 1;
    return fighters > kMany ? 0 : std::clamp((kSeconds - seconds) / kFading, 0.f, 1.f);
}

/** Those that still stand, from the lower edge of the screen upwards. */
std::vector<QVFormationState*> standing(const std::vector<QVBattlePlayer::State>& fighters) {
    std::vector<QVFormationState*> result;
    for (const auto& state : fighters) {
        const ActionShape* figure = state->unit->GetActionShape();
        if (!state->hasFallen && figure && figure->get_Sprite()) result.push_back(state.get());
    }
    std::ranges::stable_sort(result, {}, [](const QVFormationState* state) {
        return state->unit->GetActionShape()->get_Location().y;
    });
    return result;
}

/** Gives the label this size, whatever size its figure has. False while the figure has none. */
bool scaleLabel(const QVBattleUnit& unit, float scale) {
    const pane::Sprite* figure = unit.GetActionShape()->get_Sprite();
    if (!figure || figure->scaleX() == 0) return false;
    unit.get_HeadNode()->setScaleX(scale / figure->scaleX());
    unit.get_HeadNode()->setScaleY(scale / figure->scaleY());
    return true;
}

/** Moves the label towards its lift, in each frame a part of the way. It leaves another name before
 *  the eye has read both as one, and comes back slowly. */
void glide(QVBattleUnit& unit, float lift, float most) {
    constexpr float kRise = 0.6f, kReturn = 0.2f;
    const float way = lift - unit.get_LabelLift();
    if (std::abs(way) > 0.5f)
        unit.set_LabelLift(
            std::min(unit.get_LabelLift() + way * (way > 0 ? kRise : kReturn), most));
}

} // namespace

pane::Rect BodyBox(const QVBattleUnit& unit) {
    const ActionShape& figure = *unit.GetActionShape();
    const pane::Sprite& sprite = *figure.get_Sprite();
    const float wide = std::max(figure.get_ShadowScale(), 0.f) * ActionShape::cs_nBaseShadowWidth *
                       figure.get_Scale();
    const float high =
        (unit.get_HeadNode()->position().y - sprite.anchorInPoints().y) * sprite.scaleY();
    return {sprite.position() - Vec2{wide / 2, 0}, {wide, high}};
}

void PlaceLabels(const std::vector<QVBattlePlayer::State>& fighters, float usualScale,
                 float seconds, float top) {
    constexpr float kNameless = 0.7f;                 // size
    constexpr float kFaint = 0.55f, kInTheWay = 0.2f; // opacity in the shade, and before others
    const float introduced = introduction(fighters.size(), seconds);
    const std::vector<QVFormationState*> states = standing(fighters);
    std::vector<pane::Rect> names, watched; // who strikes and who is struck must be seen
    for (const QVFormationState* state : states)
        if (state->named > 0)
            watched.insert(watched.end(),
                           {BodyBox(*state->unit), labelBox(*state->unit, usualScale)});
    for (const QVFormationState* state : states) {
        QVBattleUnit& unit = *state->unit;
        const float shown = std::max(introduced, state->named);
        const float scale = usualScale * (kNameless + (1 - kNameless) * shown);
        const bool isPlaced = scaleLabel(unit, scale);
        const float most = isPlaced ? roomAbove(unit, top) * scale : 0;
        // A leader's name and life also stand in the corner of the screen.
        const bool hasNoRoom = most < 0 && IsLeader(unit);
        showName(unit, hasNoRoom ? 0 : shown);
        const bool covers = shown == 0 && shared(labelBox(unit, scale), watched) > 0;
        const float clear = kFaint + (1 - kFaint) * std::max(shown, state->light);
        showLife(unit, hasNoRoom ? 0 : covers ? kInTheWay : clear);
        if (!isPlaced || hasNoRoom) continue;

        float lift = std::min(0.f, most); // a bar without a name stays at its head
        if (shown > 0) {
            names.push_back(labelBox(unit, scale));
            lift = std::min(liftAbove(names.back(), {names.begin(), names.end() - 1}), most);
            names.back().origin.y += lift;
        }
        glide(unit, lift / scale, most / scale);
    }
}

void PutBesideOtherNumbers(pane::Node& number, const pane::Rect& window) {
    constexpr float kRise = 26; // numbers rise by this height
    // Places like the ribs of a fan, in sizes of the number.
    constexpr Vec2 kPlaces[] = {{0, 0},        {0, 0.95f},     {0.5f, 0.6f}, {-0.5f, 0.6f},
                                {0.3f, -0.8f}, {-0.3f, -0.8f}, {1, 0},       {-1, 0}};
    std::vector<pane::Rect> others;
    for (const auto& other : number.parent()->children())
        if (other != &number && other->tag() == kNumberTag) others.push_back(boxOf(*other));
    number.setTag(kNumberTag);
    const pane::Rect start = boxOf(number);
    const auto placed = [&](Vec2 place) {
        pane::Rect box = start;
        box.origin = box.origin + Vec2{place.x * box.size.width, place.y * box.size.height};
        box.origin.x =
            std::min(std::max(box.left(), window.left()), window.right() - box.size.width);
        box.origin.y = std::min(box.bottom(), window.top() - kRise - box.size.height);
        return box;
    };
    const Vec2 best = *std::ranges::min_element(
        kPlaces, {}, [&](Vec2 place) { return shared(placed(place), others); });
    number.setPosition(number.position() + placed(best).origin - start.origin);
}

Vec2 WayFromOtherNumbers(const pane::Node& number) {
    const pane::Rect box = boxOf(number);
    Vec2 way;
    for (const auto& other : number.parent()->children()) {
        if (other == &number || other->tag() != kNumberTag) continue;
        const pane::Rect both = box.intersection(boxOf(*other));
        if (both.empty()) continue;
        const Vec2 apart = number.position() - other->position();
        if (both.size.width < both.size.height)
            way.x += apart.x < 0 ? -both.size.width : both.size.width;
        else
            way.y += apart.y < 0 ? -both.size.height : both.size.height;
    }
    return way * 0.5f;
}

void RemoveNumbers(pane::Node* effects) {
    while (pane::Node* number = effects ? effects->childByTag(kNumberTag) : nullptr)
        number->removeFromParent();
}

void FadeNumbers(pane::Node* effects) {
    constexpr float kSeconds = 0.15f;
    if (!effects) return;
    for (const auto& number : effects->children()) {
        if (number->tag() != kNumberTag) continue;
        number->stopAllMotions();
        number->run(pane::Sequence::create({pane::fadeOut(kSeconds), pane::removeSelf()}));
    }
}

void ShowAnger(const QVBattleUnit& unit, int anger) {
    constexpr int kTag = 7302;
    constexpr char kPicture[] = "ui/image/fight/anger.png";
    pane::Node* life = unit.get_HeadNode()->childByTag(QVUnit::kBloodBar);
    if (!life) return;
    auto* bar = static_cast<pane::ProgressBar*>(life->childByTag(kTag));
    if (!bar) {
        pane::Sprite *fill = pane::Sprite::create(kPicture),
                     *track = pane::Sprite::create(kPicture);
        if (!fill || !track) return;
        constexpr pane::Rgb kEmpty{50, 60, 80};
        constexpr float kThin = 0.55f;
        bar = pane::ProgressBar::create(fill);
        track->setColor(kEmpty);
        for (pane::Node* part : {static_cast<pane::Node*>(track), static_cast<pane::Node*>(bar)}) {
            part->setAnchor({0, 1});
            part->setPosition({0, 1});
            part->setScaleY(kThin);
            life->addChild(part);
        }
        bar->setTag(kTag);
        bar->setMidpoint({0, 0});
    }
    bar->setPercentage(float(anger));
}

void KeepWithin(pane::Node& number, const pane::Rect& window) {
    const pane::Rect box = boxOf(number);
    Vec2 place = number.position();
    place.x +=
        std::max(window.left() - box.left(), 0.f) - std::max(box.right() - window.right(), 0.f);
    place.y -= std::max(box.top() - window.top(), 0.f);
    number.setPosition(place);
}

void KeepNumbersWithin(const pane::Node& effects, const pane::Rect& window) {
    for (pane::Node* child : effects.children()) {
        const float x = child->position().x;
        if (child->tag() == kNumberTag && x > window.left() && x < window.right())
            KeepWithin(*child, window);
    }
}

} // namespace Hollowmere
