/*
 * Lets the player draw one or ten souls and animates the result. A button calls `Rand` on the
 * subject, whose events drive the rest: `kDrawAsked` clears the stage, and `kDrawn` leads to
 * `showResult`, where a vessel shakes, the souls appear and the confirm button follows. All these
 * motions are started at once and ordered by delays alone, built on the duration that `shake`
 * returns. `btnMakeSureGet` stops them and restores the starting state, so it also runs before
 * each result and whenever visibility is set.
 */
#include "Classes/UI/Dialog/ghost_souls/ghost_soul_draw.h"

#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/GameControls/icon_value_ctl.h"
#include "Classes/UI/GameControls/item_icon_ctl.h"
#include "Classes/UI/GameControls/play_effect.h"
#include "Classes/application/lead_hero.h"
#include "Classes/rules/ghost_souls_rules.h"
#include "Classes/subject/ghost_souls_subject.h"
#include "engine/motion_ease.h"
#include "engine/motion_flow.h"
#include "engine/motion_ready.h"

#include <cmath>

namespace Hollowmere {

namespace {

constexpr float kRest = 0.7f; // seconds between two parts of the animation

/** Rare souls arrive last, and in a light of their own. */
constexpr int kRare = 4;   // quality
constexpr int kLight = 50; // tag

bool isRare(const ItemIconCtl& soul) {
    // An icon without an item counts as not rare.
    return soul.kind() && soul.kind()->Quality >= kRare;
}

bool isForIngots(int kind) {
    return kind == QVGhostSoulSubject::kOneForIngots || kind == QVGhostSoulSubject::kTenForIngots;
}

} // namespace

const LayoutNeeds GhostSoulDraw::kNeeds =
    NeedsOf<GhostSoulDraw>("ui/config/equip/ui_config_ghostsoul_draw.xml")
        .part(112, &GhostSoulDraw::stage_)
        .part(113, &GhostSoulDraw::single_)
        .part(121, &GhostSoulDraw::souls_)
        .part(131, &GhostSoulDraw::paperChoices_)
        .part(136, &GhostSoulDraw::onePaper_)
        .part(140, &GhostSoulDraw::tenPaper_)
        .part(141, &GhostSoulDraw::ingotChoices_)
        .part(146, &GhostSoulDraw::oneIngots_)
        .part(150, &GhostSoulDraw::tenIngots_)
        .part(151, &GhostSoulDraw::vessels_)
        .part(160, &GhostSoulDraw::flashes_)
        .part(162, &GhostSoulDraw::confirm_)
        .part(163, &GhostSoulDraw::firstTenPaper_)
        .part(166, &GhostSoulDraw::tenPaperUsed_)
        .part(173, &GhostSoulDraw::firstTenIngots_)
        .part(176, &GhostSoulDraw::tenIngotsUsed_)
        .part(179, &GhostSoulDraw::firstIngots_)
        .part(182, &GhostSoulDraw::firstPaper_)
        .callback("btnMakeSureGet", &GhostSoulDraw::btnMakeSureGet)
        .callback("btnRandCopper", &GhostSoulDraw::btnRand<QVGhostSoulSubject::kOneForMoney>)
        .callback("btnRandGold", &GhostSoulDraw::btnRand<QVGhostSoulSubject::kOneForIngots>)
        .callback("btnRand10Copper", &GhostSoulDraw::btnRand<QVGhostSoulSubject::kTenForMoney>)
        .callback("btnRand10Gold", &GhostSoulDraw::btnRand<QVGhostSoulSubject::kTenForIngots>);

bool GhostSoulDraw::initAfterCreate() {
    // The layout positions are kept because `shake` moves the vessels relative to where they are;
    // `btnMakeSureGet` puts them back, or each draw would begin where the last one ended.
    for (size_t i = 0; i < vessels_.size(); ++i)
        if (vessels_[i]) starts_[i] = vessels_[i]->position();
    if (const auto subject = heroSubject<QVGhostSoulSubject>())
        ofSubject_ =
            subject->GhostSoulChanged.subscribe({this, &GhostSoulDraw::OnGhostSoulChanged});
    return true;
}

void GhostSoulDraw::setVisible(bool shown) {
    CommonLayer::setVisible(shown);
    // The reset runs for hiding as well as for showing, so no animation is left running behind a
    // hidden dialog.
    btnMakeSureGet(nullptr);
    if (!shown) return;
    showPrices();
    refresh10TipsShow();
}

void GhostSoulDraw::showPrices() {
    const auto subject = heroSubject<QVGhostSoulSubject>();
    if (!subject) return;
    const std::pair<IconValueCtl*, int64_t> prices[] = {
        {onePaper_.get(), subject->CopperCost},
        {tenPaper_.get(), int64_t(subject->CopperCost) * kPaidOfTenSouls},
        {oneIngots_.get(), subject->GoldCost},
        {tenIngots_.get(), int64_t(subject->GoldCost) * kPaidOfTenSouls},
    };
    for (const auto& [label, price] : prices)
        if (label) label->setString(std::to_string(price).c_str());
}

/** Texts about the bonus for the first draw of each kind. */
void GhostSoulDraw::refresh10TipsShow() {
    const auto subject = heroSubject<QVGhostSoulSubject>();
    if (!subject) return;
    SetShown(firstPaper_.get(), !subject->HaveUseCopper());
    SetShown(firstIngots_.get(), !subject->HaveUseGold());
    SetShown(firstTenPaper_.get(), !subject->HaveUse10Copper());
    SetShown(tenPaperUsed_.get(), subject->HaveUse10Copper());
    SetShown(firstTenIngots_.get(), !subject->HaveUse10Gold());
    SetShown(tenIngotsUsed_.get(), subject->HaveUse10Gold());
}

// The kind is a template argument because a layout callback receives only its sender; each button
// gets its own instance.
template <int kind>
void GhostSoulDraw::btnRand(pane::Object*) {
    if (const auto subject = heroSubject<QVGhostSoulSubject>()) subject->Rand(kind);
}

void GhostSoulDraw::OnGhostSoulChanged(QVGhostSoulSubject* souls, int event) {
    if (!visible()) return;
    if (event == QVGhostSoulSubject::kDrawAsked) {
        hideSouls();
        // The choices stay visible until the result arrives. A visible stage together with visible
        // choices is exactly what `awaitsSouls` tests.
        SetShown(stage_.get(), true);
    } else if (event == QVGhostSoulSubject::kDrawn) {
        showResult(*souls);
    }
}

// Animation

void GhostSoulDraw::hideSouls() {
    const auto hide = [](ItemIconCtl* icon) {
        if (!icon) return;
        icon->stopAllMotions();
        icon->setVisible(false);
        // Icons are used again for later draws, so the light has to go, or a common soul would
        // inherit it.
        icon->removeChildByTag(kLight);
    };
    hide(single_.get());
    for (const auto& soul : souls_) hide(soul.get());
}

void GhostSoulDraw::showChoices(bool shown) {
    SetShown(paperChoices_.get(), shown);
    SetShown(ingotChoices_.get(), shown);
}

bool GhostSoulDraw::isBusy() const {
    // The button's motion is a delay that covers the shaking and a rest after it, so it serves as
    // the clock: the dialog is busy until the button is shown or the motion is stopped.
    return confirm_ && confirm_->runningMotions() > 0;
}

bool GhostSoulDraw::awaitsSouls() const {
    return stage_ && stage_->visible() && paperChoices_ && paperChoices_->visible();
}

void GhostSoulDraw::btnMakeSureGet(pane::Object*) {
    showChoices(true);
    hideSouls();
    SetShown(stage_.get(), false);
    for (size_t i = 0; i < vessels_.size(); ++i) {
        if (!vessels_[i]) continue;
        // Motions are stopped before the position and rotation are restored, because a running one
        // would move the vessel away again.
        vessels_[i]->stopAllMotions();
        vessels_[i]->setVisible(false);
        vessels_[i]->setPosition(starts_[i]);
        vessels_[i]->setRotation(0);
    }
    if (!confirm_) return;
    confirm_->stopAllMotions();
    confirm_->setVisible(false);
}

void GhostSoulDraw::showResult(const QVGhostSoulSubject& souls) {
    // This also shows the choices and hides the stage, so both are set again below.
    btnMakeSureGet(nullptr);
    refresh10TipsShow();
    if (!stage_ || !single_) return;
    showChoices(false);
    stage_->setVisible(true);
    const bool forIngots = isForIngots(souls.LastDraw);
    const float shaking = shake(forIngots);
    const auto& slots = souls.Result.first;
    const auto& wallets = souls.Result.second;
    const auto find = [&](size_t i) {
        // The result names places and not goods: each soul is fetched by its wallet and slot,
        // which may be in different wallets.
        return souls.Owner->get_Goods(WalletClassify(wallets[i]), slots[i]);
    };
    // Taking the smallest size keeps the index valid in both result lists and in the icons, even
    // if their lengths differ. With a count of zero only the confirm button appears.
    const size_t count = std::min({slots.size(), wallets.size(), souls_.size()});
    if (count == 1) {
        single_->setItem(find(0));
        if (single_->goods())
            single_->run(pane::Sequence::create(
                {pane::delay(shaking), pane::callWithNode({this, &GhostSoulDraw::appear})}));
    } else {
        for (size_t i = 0; i < count; ++i) {
            if (!souls_[i]) continue;
            souls_[i]->setItem(find(i));
            flyOut(i, shaking, forIngots);
        }
    }
    if (confirm_)
        confirm_->run(pane::Sequence::create({pane::delay(shaking + kRest), pane::show()}));
}

/** Returns the duration. */
float GhostSoulDraw::shake(bool forIngots) {
    constexpr int kShakes = 20;
    constexpr float kComes = 0.3f, kShake = 0.05f;
    // The bool serves as the index: 0 is the vessel for money draws and 1 the one for ingots.
    // `starts_` and `flashes_` use the same order.
    const pane::Weak<pane::Node>& vessel = vessels_[forIngots];
    if (!vessel) return 0;
    const float side = forIngots ? -1 : 1, middle = stage_->contentSize().width / 2;
    const pane::Vec2 way = forIngots ? pane::Vec2{middle - starts_[1].x, 10}
                                     : pane::Vec2{middle - starts_[0].x - 52, 40};
    std::vector<pane::Finite*> turns = {pane::rotateBy(kComes, 2 * side)};
    // The turns of -4 and +4 cancel out over the even number of shakes, so only the first turn of
    // 2 is left for the final `rotateTo` to remove.
    for (int i = 0; i < kShakes; ++i)
        turns.push_back(pane::rotateBy(kShake, (i % 2 ? 4.f : -4.f) * side));
    turns.push_back(pane::rotateTo(kShake, 0));
    turns.push_back(pane::callWithNode({this, &GhostSoulDraw::onShaken}));
    vessel->setVisible(true);
    vessel->run(pane::moveBy(kComes, way));
    vessel->run(pane::Sequence::create(turns));
    // The sum is 0.3 for the arrival, 21 × 0.05 for the shakes and the turn back, and 0.7 of rest:
    // 2.05 seconds. Without a vessel the result is 0, and the souls come at once.
    return kComes + (kShakes + 1) * kShake + kRest;
}

void GhostSoulDraw::onShaken(pane::Node* vessel) {
    playEffect(flashes_[vessel == vessels_[1].get()].get(), kFlashEffect, {}, 4);
}

/** The first five souls form an arc on the left, the others an arc on the right. */
void GhostSoulDraw::flyOut(size_t index, float delay, bool forIngots) {
    constexpr size_t kInArc = 5;
    constexpr float kBetween = 0.05f, kFlies = 0.4f, kHalf = 60, kLast = 0.4f;
    const bool right = index >= kInArc;
    // Souls 0 to 4 start in turn, then 9 down to 5, so the launches go along the left arc and
    // return along the right one. Soul 9 has turn 5 and waits 0.25 seconds after the shaking, soul
    // 5 has turn 9 and waits 0.45.
    const auto turn = float(right ? 14 - index : index);
    const float off = float(index % kInArc) - 2, side = right ? 1 : -1;
    const pane::Size size = stage_->contentSize();
    // `off` runs from -2 to 2 within an arc. The middle soul lies 350 to the side and the outer
    // ones 350 - 130 = 220, which gives the bend; the heights are a sixth of the stage apart.
    const pane::Vec2 target{side * (350 - 65 * std::abs(off)) + size.width / 2 - 80 +
                                (forIngots ? 20 : 0),
                            (off / 6 + 0.5f) * size.height - kHalf};
    ItemIconCtl& soul = *souls_[index];
    soul.setPosition({size.width / 2, size.height / 2 - kHalf});
    soul.run(pane::Sequence::create(
        {pane::delay(delay + turn * kBetween + (isRare(soul) ? kLast : 0)),
         pane::callWithNode({this, &GhostSoulDraw::appear}),
         pane::Ease::create(pane::moveTo(kFlies, target), pane::ease::backOut)}));
}

void GhostSoulDraw::appear(pane::Node* icon) {
    icon->setVisible(true);
    const bool alone = icon == single_.get();
    // The cast holds because only `single_` and the entries of `souls_` run this callback.
    auto& soul = static_cast<ItemIconCtl&>(*icon);
    soul.runShowAction(alone ? 0.2f : 0.4f, alone ? 0 : 3);
    if (!isRare(soul)) return;
    pane::Node* light =
        UIXMLMgr::sharedUIXMLMgr()->createCommonCtrlByName("rare_soul_light", nullptr);
    if (!light) return;
    const pane::Size size = soul.contentSize();
    light->setPosition({size.width / 2, size.height / 2});
    // The negative order puts the light behind the icon's picture, and the tag lets `hideSouls`
    // find it.
    soul.addChild(light, -2, kLight);
}

} // namespace Hollowmere
