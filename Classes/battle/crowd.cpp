#include "Classes/battle/crowd.h"

#include "Classes/map/action_shape.h"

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
    return {number.position() - Vec2{width / 2, 0}, {width, size.height * kDigits * scale}};
}

float shared(const pane::Rect& box, const std::vector<pane::Rect>& others) {
    float area = 0;
    for (const pane::Rect& other : others) {
        const pane::Rect both = box.intersection(other);
        if (!both.empty()) area += both.size.width * both.size.height;
    }
    return area;
}

/** A fighter with much more life than the others of its side. */
bool isBoss(const QVFormationState& fighter, const std::vector<QVBattlePlayer::State>& all) {
    return std::ranges::none_of(all, [&fighter](const auto& other) {
        return other.get() != &fighter && other->side == fighter.side &&
               other->maximumLife * 3 > fighter.maximumLife * 2;
    });
}

/** The usual place of a label, without its lift, in the layer of the figure. */
pane::Rect labelBox(const QVBattleUnit& unit, bool named, float scale) {
    const pane::Sprite& figure = *unit.GetActionShape()->get_Sprite();
    const Vec2 way = unit.get_HeadNode()->position() - figure.anchorInPoints();
    const Vec2 head = unit.GetActionShape()->get_Location() +
                      Vec2{way.x * figure.scaleX(), way.y * figure.scaleY()};
    pane::Rect box = unit.get_LabelBox();
    const pane::Node* name = unit.get_HeadNode()->childByTag(QVUnit::kNameLabel);
    if (!named && name) box.size.height -= name->contentSize().height;
    return {head + (box.origin - head) * scale, box.size * scale};
}

} // namespace

void PlaceLabels(const std::vector<QVBattlePlayer::State>& fighters, float scale) {
    constexpr size_t kFew = 4;
    constexpr float kGlide = 0.2f; // the part of the way in one frame
    std::vector<QVFormationState*> standing;
    for (const auto& state : fighters)
        if (!state->hasFallen && state->unit->GetActionShape()) standing.push_back(state.get());
    std::ranges::stable_sort(standing, {}, [](const QVFormationState* state) {
        return state->unit->GetActionShape()->get_Location().y;
    });
    std::vector<pane::Rect> labels;
    for (QVFormationState* state : standing) {
        QVBattleUnit& unit = *state->unit;
        const bool named = fighters.size() <= kFew || unit.get_Classify() == Unit_Player ||
                           isBoss(*state, fighters);
        for (const int tag : {QVUnit::kNameLabel, QVUnit::kProfessionIcon, QVUnit::kVipIcon,
                              QVUnit::kTopVipIcon, QVUnit::kGuildLabel})
            if (pane::Node* part = unit.get_HeadNode()->childByTag(tag)) part->setVisible(named);
        const pane::Sprite* sprite = unit.GetActionShape()->get_Sprite();
        if (!sprite || sprite->scaleX() == 0) continue;
        unit.get_HeadNode()->setScaleX(scale / sprite->scaleX());
        unit.get_HeadNode()->setScaleY(scale / sprite->scaleY());

        pane::Rect box = labelBox(unit, named, scale);
        const float lift = liftAbove(box, labels);
        box.origin.y += lift;
        labels.push_back(box);
        const float way = lift / scale - unit.get_LabelLift();
        if (std::abs(way) > 0.5f) unit.set_LabelLift(unit.get_LabelLift() + way * kGlide);
    }
}

void PutBesideOtherNumbers(pane::Node& number, const pane::Rect& window) {
    constexpr float kRise = 26; // numbers rise by this height
    // Places like the ribs of a fan, in sizes of the number.
    constexpr Vec2 kPlaces[] = {{0, 0},        {0.55f, 0.75f}, {-0.55f, 0.75f}, {0, 1.2f},
                                {1.05f, 0.1f}, {-1.05f, 0.1f}, {0.6f, 1.7f},    {-0.6f, 1.7f}};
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

void KeepWithin(pane::Node& number, const pane::Rect& window) {
    const pane::Rect box = boxOf(number);
    Vec2 place = number.position();
    place.x +=
        std::max(window.left() - box.left(), 0.f) - std::max(box.right() - window.right(), 0.f);
    place.y -= std::max(box.top() - window.top(), 0.f);
    number.setPosition(place);
}

} // namespace Hollowmere
