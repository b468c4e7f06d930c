/*
 * Fills one fighter's card after a battle and stands his figure above it. show() writes the texts,
 * the portrait and the gain in experience; pose() places the figure and stores its foot, from
 * which the result layer sets the chest, so pose() has to run before that. Parts that the layout
 * lacks are passed over.
 */
#include "Classes/UI/Dialog/fights/fighter_card.h"

#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/Controller/progress_timer.h"
#include "Classes/att/attribute_content.h"
#include "Classes/unit/dressed_figure.h"
#include "Classes/unit/equipable_unit.h"
#include "engine/motion_ease.h"
#include "engine/motion_ready.h"
#include "framework/translation.h"

#include <algorithm>

namespace Hollowmere {

static void write(pane::Node* node, const char* text) {
    // The cast gives null for a missing part or one of another type, and then nothing is written.
    if (auto* label = dynamic_cast<CTTFLabel*>(node)) label->setText(text);
}

/** Fills the bar from its state before the fight. */
static void growExperience(CProgressTimer& bar, const QVEquipableUnit& unit, int gained) {
    // The unit already holds its new experience, counted within its level. With 30 now and 50
    // gained, `before` is -20: the fight began on the level below. If that level needs 100, the
    // bar starts at 80 percent and grows to the share of 30 on the new level.
    const int64_t now = int64_t(unit.get_Exp()), before = now - gained;
    const auto share = [](int64_t experience, int level) {
        const HeroLevelTable* row = RowOrLast(theAtt.HeroLevels, std::max(level, 0));
        const int needed = row ? row->Exp : 0;
        if (needed <= 0) return 0.f;
        // One level is added back. If more were gained, the value can stay negative, and the clamp
        // starts the bar at 0.
        const int64_t reached = experience < 0 ? experience + needed : experience;
        return 100 * std::clamp(float(reached) / float(needed), 0.f, 1.f);
    };
    bar.setPercentage(share(before, unit.get_Level() - (before < 0)));
    bar.growTo(share(now, unit.get_Level()));
}

void FighterCard::show(const QVEquipableUnit& unit, int experience) {
    // The caller makes sure that the record exists.
    const BattleAttribute& record = *unit.get_BattleAttribute();
    XString level;
    level.Format("Lv%d", record.Level);
    write(parts_[kName], unit.get_Name());
    write(parts_[kLevel], level);
    showGain(unit, experience);
    portrait_.loadInto(dynamic_cast<pane::Sprite*>(parts_[kHead].get()),
                       PictureOfAnyone(unit, record.HeadIcon), "FighterCard: no head icon");
}

void FighterCard::showGain(const QVEquipableUnit& unit, int experience) {
    constexpr float kFrom = 0.3f; // the mark of a new level never covers the words around it
    constexpr float kLanding = 0.22f;
    // A unit without a master is a helper: he gets a line of words instead of the gain, and no
    // bar.
    const bool isOwn = bool(unit.get_Master());
    XString gained = TR("前来助战");
    if (isOwn) gained.Format("%s%d", TR("经验+"), experience);
    write(parts_[kExperience], gained);
    // Less experience on this level than was gained means that a level was passed, as with 30
    // after a gain of 50.
    const bool hasRisen = isOwn && int64_t(unit.get_Exp()) < experience;
    SetShown(parts_[kNewLevel], hasRisen);
    if (hasRisen && parts_[kNewLevel]) {
        parts_[kNewLevel]->setScale(kFrom);
        parts_[kNewLevel]->run(
            pane::Ease::create(pane::scaleTo(kLanding, 1, 1), pane::ease::rateOut, 2));
    }
    auto* bar = dynamic_cast<CProgressTimer*>(parts_[kBar].get());
    if (!bar) return;
    SetShown(bar->parent(), isOwn);
    if (isOwn) growExperience(*bar, unit, experience);
}

void FighterCard::pose(const QVEquipableUnit& unit, const char* action, float aside, float scale,
                       float pause) {
    constexpr float kAbove = 10; // floating feet cover no name
    if (!node()) return;
    const pane::Size size = node()->contentSize();
    // In the card's own coordinates: above its upper edge, and moved sideways from its middle by
    // `aside`.
    foot_ = {size.width / 2 + aside, size.height + kAbove};
    if (!figure_.show(*node(), FigureOfAnyone(unit), action, foot_, scale)) figure_.hop(pause);
    figure_.stepBehind();
}

} // namespace Hollowmere
