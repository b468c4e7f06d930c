/*
 * Moves, turns and fades a sprite in an endless cycle computed from the fields of Sway. runOn
 * starts a motion that keeps its own copy of them and of the sprite's place, so later changes
 * don't reach it.
 */
#include "Classes/map/sway.h"

#include "Classes/att/xml_fields.h"
#include "engine/motion_flow.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace Hollowmere {

namespace {

class SwayMotion : public pane::Span {
public:
    SwayMotion(const Sway& sway, pane::Vec2 place) : sway_(sway), place_(place) {
        setDuration(sway.seconds);
    }

    void update(float progress) override {
        auto* sprite = static_cast<pane::Sprite*>(target());
        // Progress 0.75 with phase 0.5 gives 1.25, so share is 0.25 and side 1, the far end of the
        // swing.
        const float round = progress + sway_.phase, share = round - std::floor(round);
        const float side = std::sin(share * 2 * std::numbers::pi_v<float>);
        sprite->setPosition(place_ + sway_.way * (sway_.passes ? 2 * share - 1 : side));
        sprite->setRotation(sway_.turn * side);
        constexpr float kEnd = 0.12f; // of the way
        // A passing sprite fades in and out at the ends, which hides its jump back: share 0.06
        // gives half opacity.
        const float seen = sway_.passes ? std::min(1.f, std::min(share, 1 - share) / kEnd)
                                        : 1 - sway_.fade * (1 + side) / 2;
        sprite->setOpacity(uint8_t(std::clamp(seen, 0.f, 1.f) * 255));
    }

private:
    const Sway sway_;
    const pane::Vec2 place_;
};

} // namespace

void Sway::SerializeXml(pyx_singlebyte::XmlNode& node, int load) {
    // Something that doesn't sway writes no fields.
    if (!load && seconds <= 0) return;
    XmlFields fields(node, load);
    fields.Pair("SwayWay", way.x, way.y);
    fields("SwayTurn", turn);
    fields("SwayFade", fade);
    fields("SwaySeconds", seconds);
    fields("SwayPhase", phase);
    fields("SwayPasses", passes);
}

void Sway::runOn(pane::Sprite& sprite) const {
    if (seconds <= 0) return;
    const auto motion = pane::Own<SwayMotion>::adopt(new SwayMotion(*this, sprite.position()));
    sprite.run(pane::Forever::create(motion.get()));
}

} // namespace Hollowmere
