/*
 * Brings the map nearer while the hero talks with someone, and back afterwards. update() advances
 * the zoom and chooses its fixed point; enlarge() saves the place and scale of each layer and then
 * changes them; restore() puts them back. Each enlarge() needs a restore() before the next one, or
 * enlarged values would be saved as the usual ones and the zoom would build up.
 */
#include "Classes/UI/Dialog/main_screen/talk_view.h"

#include "Classes/UI/Controller/optional_part.h"
#include "Classes/map/action_shape.h"
#include "Classes/map/scene_with_role.h"
#include "engine/loop.h"

#include <algorithm>

namespace Hollowmere {

namespace {

constexpr float kNearer = 1.4f, kSeconds = 0.3f;

/** Distant layers grow less. */
float growthOf(int layer) {
    // At full zoom a share of 0.2 gives a scale of 1.08, a share of 1 gives 1.4.
    constexpr float kShares[MapLayer_Count] = {0.2f, 0.35f, 0.45f, 0.65f, 1, 1, 1, 1};
    return (kNearer - 1) * kShares[layer];
}

} // namespace

void TalkView::update(float seconds, const SceneWithRole& map, const ActionShape* talker,
                      const ActionShape* hero) {
    // A talk that ends halfway turns back from there, so 0.5 takes 0.15 seconds to reach 0.
    near_ = std::clamp(near_ + (talker ? seconds : -seconds) / kSeconds, 0.f, 1.f);
    // The last middle and rise stay, so the view withdraws around the same point.
    if (!talker || !hero) return;
    // Between the portrait, which stands at the right when the hero is far to the left, and the
    // other end of the panel.
    constexpr float kBesideLeft = 190, kBesideRight = -150, kFarLeft = 371;
    constexpr float kPanelTop = 290, kMostRise = 190; // the dialog darkens that much
    const Layer& layer = *map.get_Layer(MapLayer_Characters);
    const pane::Vec2 one = layer.LayerToWorld(talker->get_Location()),
                     other = layer.LayerToWorld(hero->get_Location());
    const auto [left, bottom] = pane::Loop::shared().visibleOrigin();
    const float width = pane::Loop::shared().visibleSize().width;
    const float place = left + width / 2 + (other.x < kFarLeft ? kBesideRight : kBesideLeft);
    // Solves for the point that stays still while the centre of both figures moves to the wanted
    // place. With the centre at 600 and the place at 670, it is (840 - 670) / 0.4 = 425. Clamping
    // keeps it within the screen.
    middle_ = {
        std::clamp((kNearer * (one.x + other.x) / 2 - place) / (kNearer - 1), left, left + width),
        bottom};
    // Height of the lower figure's feet at full zoom: 100 becomes 140, which leaves a rise of 150.
    const float feet = kNearer * (std::min(one.y, other.y) - bottom);
    rise_ = std::clamp(kPanelTop - feet, 0.f, kMostRise);
}

/** Where the map ends above the lower edge of the screen, one would look behind it until the dialog
 *  has darkened that place. */
void TalkView::coverEnd(const SceneWithRole& map) {
    constexpr pane::Rgba kNight{7, 14, 26, 255};
    if (!cover_) {
        cover_ = pane::ColorSheet::create(kNight, {});
        map.get_Host()->addChild(cover_, map.get_Layer(MapLayer_Foreground)->get_Node()->z() + 1);
    }
    // Needs the ground where enlarge() has put it, hence the call after the loop.
    const float end = map.get_Layer(MapLayer_Ground)->get_Node()->toParent().apply(pane::Vec2{}).y;
    cover_->setPosition(pane::Loop::shared().visibleOrigin());
    cover_->setContentSize({pane::Loop::shared().visibleSize().width,
                            std::max(0.f, end - pane::Loop::shared().visibleOrigin().y)});
}

void TalkView::enlarge(const SceneWithRole& map) {
    SetShown(cover_, near_ > 0);
    if (near_ <= 0) return;
    // Starts and stops gently: 0.25 becomes about 0.16, while 0.5 stays.
    const float eased = near_ * near_ * (3 - 2 * near_);
    for (int index = 0; index < MapLayer_Count; ++index) {
        pane::Node* node = map.get_Layer(index)->get_Node();
        if (!node) continue;
        const float scale = 1 + growthOf(index) * eased;
        usual_.push_back({node, node->position(), node->scaleX()});
        const pane::Vec2 corner = node->toParent().apply(pane::Vec2{});
        node->setScale(node->scaleX() * scale);
        // Layers that grow less also rise less.
        const float rise = rise_ * (scale - 1) / (kNearer - 1);
        const pane::Vec2 place = middle_ + (corner - middle_) * scale + pane::Vec2{0, rise};
        // Scaling can shift the corner by itself, so it is measured again and only the remaining
        // difference is added.
        node->setPosition(node->position() + place - node->toParent().apply(pane::Vec2{}));
    }
    coverEnd(map);
}

void TalkView::restore() {
    for (const Usual& usual : usual_) {
        if (!usual.node) continue;
        usual.node->setPosition(usual.place);
        usual.node->setScale(usual.scale);
    }
    // Lets the next enlarge() save afresh.
    usual_.clear();
}

} // namespace Hollowmere
