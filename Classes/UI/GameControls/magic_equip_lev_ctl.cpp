/*
 * Shows a level as a rank text and up to five lit stars. onAfterChildPrepared has to run before
 * setData, as it creates the stars under tags 5 to 9, where setData looks for them; without stars
 * only the rank is written.
 */
#include "Classes/UI/GameControls/magic_equip_lev_ctl.h"

#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/node_util.h"
#include "engine/sprite.h"
#include "framework/translation.h"

namespace Hollowmere {

using pane::Sprite;

namespace {
enum Tag { kRank = 1, kUnlitStar = 2, kLitStar = 3, kFirstStar = 5 };
constexpr int kStars = 5;
} // namespace

void MagicEquipLevCtl::onAfterChildPrepared() {
    auto* unlit = NodeUtil::getChildByTag<Sprite>(*this, kUnlitStar);
    auto* lit = NodeUtil::getChildByTag<Sprite>(*this, kLitStar);
    if (!unlit || !lit || !unlit->texture() || !lit->texture()) return;
    // The scaled width is the step, so the copies stand side by side, the first exactly where the
    // unlit sample is.
    const float width = unlit->contentSize().width * unlit->scaleX();
    for (int i = 0; i < kStars; ++i) {
        Sprite* star = Sprite::create(unlit->texture());
        star->setScaleX(unlit->scaleX());
        star->setScaleY(unlit->scaleY());
        star->setAnchor(unlit->anchor());
        star->setPosition(unlit->position() + pane::Vec2{float(i) * width, 0});
        addChild(star, 0, kFirstStar + i);
    }
    // The samples are hidden but not removed, because setData still takes its textures from them.
    unlit->setVisible(false);
    lit->setVisible(false);
}

// Six steps make a rank, as a rank starts with no star lit. Level 8 gives 8 % 6 = 2 lit stars and
// 8 / 6 + 1 = rank 2; level 5 lights all five at rank 1, and level 6 none at rank 2.
void MagicEquipLevCtl::setData(unsigned level) {
    const auto* unlit = NodeUtil::getChildByTag<Sprite>(*this, kUnlitStar);
    const auto* lit = NodeUtil::getChildByTag<Sprite>(*this, kLitStar);
    for (int i = 0; unlit && lit && i < kStars; ++i)
        if (auto* star = NodeUtil::getChildByTag<Sprite>(*this, kFirstStar + i))
            star->setTexture((int(level % kStepsPerRank) > i ? lit : unlit)->texture());
    if (auto* rank = NodeUtil::getChildByTag<CTTFLabel>(*this, kRank))
        rank->setText(PYX::FormatTranslated("%d阶", int(level / kStepsPerRank) + 1));
}

} // namespace Hollowmere
