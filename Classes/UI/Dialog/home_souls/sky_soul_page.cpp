/*
 * Shows one page of eight sky-soul points and lets the player open the next one. The progress
 * lives in the hero's home subject; the page keeps just its index, which setPageIndex hands to the
 * points before it redraws. Points are numbered across the pages, so slot s of page p is point p *
 * 8 + s. updatePointsShow derives the whole picture from the subject and ends with the formation
 * line and the next point's price and gain. Button and tap both lead to btnOpenSkySoul, while
 * ShowPoint redraws and then animates a slot.
 */
#include "Classes/UI/Dialog/home_souls/sky_soul_page.h"

#include "Classes/UI/Controller/common_buttons.h"
#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/Controller/touch_flags.h"
#include "Classes/UI/GameControls/changed_money.h"
#include "Classes/UI/GameControls/icon_value_ctl.h"
#include "Classes/UI/GameControls/mine_rows.h"
#include "Classes/UI/GameControls/play_effect.h"
#include "Classes/UI/GameControls/statistic_ctls.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/sound.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/role_attributes.h"
#include "Classes/rules/home_souls_rules.h"
#include "Classes/subject/formations_subject.h"
#include "Classes/subject/home_subject.h"
#include "engine/motion_flow.h"
#include "engine/motion_ready.h"
#include "engine/sprite.h"
#include "framework/translation.h"

namespace Hollowmere {

const LayoutNeeds CHomeSkySoulUnitLayer::kNeeds =
    NeedsOf<CHomeSkySoulUnitLayer>("ui/config/home/ui_config_home_skysoul_unit1.xml")
        .part(1, &CHomeSkySoulUnitLayer::formation_)
        .part(2, &CHomeSkySoulUnitLayer::price_)
        .part(3, &CHomeSkySoulUnitLayer::gain_)
        .part(9, &CHomeSkySoulUnitLayer::picture_)
        .part(10, &CHomeSkySoulUnitLayer::points_)
        .part(9999, &CHomeSkySoulUnitLayer::open_)
        .callback("btnOpenSkySoul", &CHomeSkySoulUnitLayer::btnOpenSkySoul);

CHomeSkySoulUnitLayer::CHomeSkySoulUnitLayer() {
    addTouchFlags(kTakesClicks);
}

void CHomeSkySoulUnitLayer::setPageIndex(int index) {
    index_ = index;
    for (const auto& point : points_)
        if (point) point->setData(index);
    if (price_) price_->initData(ValueIcon_SkySoul, 0);
    updatePointsShow();
}

// Turns the number of the next point into a slot of this page. If point 19 is next, page 2 returns
// 3 (19 / 8 = 2, 19 % 8 = 3) and the other pages return -1. Without a home the result is -1, too.
int CHomeSkySoulUnitLayer::nextSlot() const {
    const auto home = heroSubject<QVHomeSubject>();
    const int next = home ? home->GetNextPointIndex() : -1;
    return next >= 0 && next / kPoints == index_ ? next % kPoints : -1;
}

void CHomeSkySoulUnitLayer::updatePointsShow() {
    const auto home = heroSubject<QVHomeSubject>();
    if (!home) return;
    const int next = nextSlot();
    int lit = 0;
    for (int slot = 0; slot < kPoints; ++slot) {
        SkySoulPointUnit* point = points_[size_t(slot)];
        if (!point) continue;
        const bool open = IsSkySoulPointOpen(home->Souls, index_ * kPoints + slot);
        // The next point is visible but not yet valid, so the player can see and tap it; closed
        // points after it stay hidden.
        point->setVisible(open || slot == next);
        point->setValid(open);
        lit += open;
    }
    // With all eight points lit this gives 175 + 10 * 8 = 255, the most a uint8_t holds. More
    // points or a larger step would wrap round to a faint picture.
    constexpr int kFaintest = 175, kClearer = 10; // the picture's stars shine, too
    if (picture_) picture_->setOpacity(uint8_t(kFaintest + kClearer * lit));
    SetShown(open_.get(), next >= 0);
    showFormation(*home);
    showNext(*home);
}

void CHomeSkySoulUnitLayer::ShowPoint(int slot) {
    if (slot < 0 || slot >= kPoints) return;
    // The redraw comes first, so that a point that was hidden is visible before it grows and
    // shrinks.
    updatePointsShow();
    if (SkySoulPointUnit* point = points_[size_t(slot)])
        point->run(
            pane::Sequence::create({pane::scaleTo(0.1f, 1.5f, 1.5f), pane::scaleTo(0.4f, 1, 1)}));
    const SkySoulBDAttribute* gain = SkySoulPoint(index_ * kPoints + slot);
    // A larger light would be cut off where the page ends, close to the upper stars.
    if (gain && gain->Kind)
        playGain(points_[size_t(slot)], gain->Kind, gain->Value, kGainFlash / 2);
}

/** Shows the last point of the page that teaches a formation. */
void CHomeSkySoulUnitLayer::showFormation(const QVHomeSubject& home) {
    const FormationIntensifyAttribute* formation = nullptr;
    for (int slot = 0; slot < kPoints; ++slot) {
        const SkySoulBDAttribute* point = SkySoulPoint(index_ * kPoints + slot);
        // A point without a Kind raises no statistic; its Guid names a formation instead. Later
        // slots overwrite earlier ones.
        if (point && !point->Kind)
            formation = theAtt.Find<FormationIntensifyAttribute>(point->Guid);
    }
    if (!formation_) return;
    const auto known = home.Owner ? home.Owner->get_Formation() : nullptr;
    if (!formation || !known)
        formation_->setText(TR("无"));
    else
        formation_->setText(PYX::FormatTranslated(
            known->QueryUnit(formation->ID) ? "%s 已开启" : "%s 未开启", formation->Name.c_str()));
}

void CHomeSkySoulUnitLayer::showNext(const QVHomeSubject& home) {
    // Without a next point on this page, next stays null and the price is hidden. Otherwise the
    // gain is either a statistic, which returns early, or a formation's name, with a substitute
    // text if the formation isn't found.
    const int slot = nextSlot();
    const SkySoulBDAttribute* next = slot < 0 ? nullptr : SkySoulPoint(home.GetNextPointIndex());
    SetShown(price_.get(), next);
    if (next) showPrice(price_.get(), next->Price, home.Souls.SkySoul);
    if (!gain_) return;
    if (next && next->Kind)
        return gain_->setData(BattleDataClassify(next->Kind), next->Value, false);
    const auto* formation = next ? theAtt.Find<FormationIntensifyAttribute>(next->Guid) : nullptr;
    gain_->setTitle(next ? TR("开放") : " ");
    gain_->setDataStr(formation ? formation->Name.c_str()
                      : next    ? TR("未知阵型")
                                : TR("全亮了"),
                      false, false);
}

void CHomeSkySoulUnitLayer::btnOpenSkySoul(pane::Object*) {
    const auto home = heroSubject<QVHomeSubject>();
    // nextSlot must be asked first: a slot of 0 or more proves that home isn't null. It also stops
    // a page from opening a point of another page, since OpenSkySoulPoint takes no index. The
    // sound follows only a successful opening.
    if (nextSlot() >= 0 && home->OpenSkySoulPoint()) PlaySoundOf("Sound/SkySoul");
}

unsigned CHomeSkySoulUnitLayer::qkOnNativeTouchEvent(pane::Vec2 point, unsigned event,
                                                     pane::Touch* touch) {
    const int next = nextSlot();
    // The test for next < 0 has to precede the array access, because -1 as a size_t would be a
    // huge index. Touches that miss the next point go to the base class.
    if (event != kTouchClick || next < 0 || !Covers(points_[size_t(next)], toWorld(point)))
        return CommonLayer::qkOnNativeTouchEvent(point, event, touch);
    btnOpenSkySoul(nullptr);
    return event;
}

} // namespace Hollowmere
