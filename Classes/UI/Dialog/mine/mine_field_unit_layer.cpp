/*
 * Shows one mine page and hands the taps on it to the home subject. setMineIndex picks the mine,
 * and refresh then sets up the miners, the states kept as bits and the amount of minerals. Free
 * picking and blasting both end in SetMineFieldBit; the handlers redraw nothing themselves, so the
 * page needs a later call of showMinerals, initMinerCtls or updateShowByBit to follow. The two
 * page classes share this code and differ in their layout and its buttons.
 */
#include "Classes/UI/Dialog/mine/mine_field_unit_layer.h"

#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/money_text.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/Controller/second_tap.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/mine/mine_field_layer.h"
#include "Classes/UI/GameControls/icon_picture.h"
#include "Classes/UI/GameControls/icon_value_ctl.h"
#include "Classes/UI/GameControls/mine_rows.h"
#include "Classes/UI/GameControls/play_effect.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/application/sound.h"
#include "Classes/att/attribute_content.h"
#include "Classes/rules/mine_rules.h"
#include "Classes/rules/opening_rules.h"
#include "Classes/subject/home_subject.h"
#include "Classes/unit/vip.h"
#include "engine/motion_flow.h"
#include "engine/motion_ready.h"
#include "engine/sprite.h"
#include "framework/translation.h"

#include <algorithm>
#include <utility>

namespace Hollowmere {

// The part numbers here must exist in both XML files, since each of the tables below takes them
// in. Keep this table above them: statics of one file are initialised in the order of their
// definition, and with() is handed this one.
const LayoutNeeds CHomeMineFieldUnitLayer::kParts =
    NeedsOf<CHomeMineFieldUnitLayer>("")
        .part(1, &CHomeMineFieldUnitLayer::miners_)
        .part(2, &CHomeMineFieldUnitLayer::picking_)
        .part(7, &CHomeMineFieldUnitLayer::minerals_)
        .part(8, &CHomeMineFieldUnitLayer::paperMoney_)
        .part(9, &CHomeMineFieldUnitLayer::ingots_)
        .part(10, &CHomeMineFieldUnitLayer::double_)
        .part(11, &CHomeMineFieldUnitLayer::bombings_)
        .part(12, &CHomeMineFieldUnitLayer::doubleText_)
        .part(13, &CHomeMineFieldUnitLayer::pickingText_)
        .callback("btnFreeMineral", &CHomeMineFieldUnitLayer::btnFreeMineralCallback);
const LayoutNeeds CHomeMineFieldUnitLayer::kNeeds =
    NeedsOf<CHomeMineFieldUnitLayer>("ui/config/home/ui_config_home_minefield_unit.xml")
        .part(5, &CHomeMineFieldUnitLayer::wayMark_)
        .part(6, &CHomeMineFieldUnitLayer::wayText_)
        .part(14, &CHomeMineFieldUnitLayer::market_)
        .callback("btnOpenMarket", &CHomeMineFieldUnitLayer::btnOpenMarketCallback)
        .callback("btnOpenForge", &CHomeMineFieldUnitLayer::btnOpenForgeCallback)
        .callback("btnToCrystals", &CHomeMineFieldUnitLayer::btnToCrystalsCallback)
        .with(kParts);
// The callback is a private member of the base class, and the friend declaration there is what
// allows its address to be taken here. This table does not bind wayMark_, wayText_ or market_.
const LayoutNeeds CHomeCrystalMineLayer::kNeeds =
    NeedsOf<CHomeMineFieldUnitLayer>("ui/config/home/ui_config_home_minefield_unit2.xml")
        .callback("btnOpenMagicEquip", &CHomeMineFieldUnitLayer::btnOpenMagicEquipCallback)
        .with(kParts);

// The money is filled in without a blink, since nothing has changed yet. The result is false if
// the layout lacks the grid of miners or the sprite for the multiplier.
bool CHomeMineFieldUnitLayer::initAfterCreate() {
    const auto hero = leadHero();
    for (const MoneyClassify kind : {Money_Paper, Money_Ingots})
        if (hero) showMoney(kind, hero->get_Currency(kind), false);
    return miners_ && double_;
}

// Bits, icon and amount all depend on index_, so a change of it needs the full refresh.
void CHomeMineFieldUnitLayer::setMineIndex(unsigned index) {
    index_ = index;
    refresh();
}

void CHomeMineFieldUnitLayer::refresh() {
    const auto home = heroSubject<QVHomeSubject>();
    initMinerCtls();
    updateShowByBit();
    // The icon is found by offset: index 0 gives ValueIcon_ForgeStones itself and index 1 the
    // value after it, so the icons must stay in the order of MineralClassify.
    if (minerals_) minerals_->initData(ValueIconShow(ValueIcon_ForgeStones + int(index_)), 0);
    if (home)
        showMinerals(index_ == Mineral_ForgeStones ? home->GetForgeStoneAmount()
                                                   : leadHero()->get_Currency(Money_GhostCrystals));
}

// Kinds other than paper money and ingots are ignored, so a caller may pass on any change of
// currency.
void CHomeMineFieldUnitLayer::showMoney(MoneyClassify kind, int amount, bool blink) {
    IconValueCtl* control = kind == Money_Paper    ? paperMoney_.get()
                            : kind == Money_Ingots ? ingots_.get()
                                                   : nullptr;
    if (!control) return;
    control->initData(ValueIconShow(kind), 0);
    control->setString(MoneyConvert(amount));
    if (blink) control->blink();
}

/** The vein sparks when it has given something. */
void CHomeMineFieldUnitLayer::showMinerals(int amount) {
    constexpr float kVein = 100, kSize = 2; // below the upper edge; scale of the sparks
    // The first amount only fills the label, because amount_ is still kUnknown. After that, going
    // from 40 to 55 gives sparks, and going from 55 to 30 does not.
    const int before = std::exchange(amount_, amount);
    if (before != kUnknown && amount > before)
        playEffect(this, kForgeEffect, {contentSize().width / 2, contentSize().height - kVein},
                   kSize);
    if (minerals_) minerals_->setString(std::to_string(amount).c_str());
}

void CHomeMineFieldUnitLayer::showWay(bool shown) {
    SetShown(wayMark_.get(), shown);
    SetShown(wayText_.get(), shown);
}

// The page does not hold the scroll with the pages, so it asks the layer around it by way of the
// main screen.
void CHomeMineFieldUnitLayer::btnToCrystalsCallback(pane::Object*) {
    CMainGameLayer* display = mainScreen();
    auto* mines = display ? display->getMineFieldLayer() : nullptr;
    if (mines) mines->setPage(Mineral_Crystals);
}

// Each mine has its own block of kBitsOfPage bits. Place 3 is bit 3 in the first mine and bit
// kBitsOfPage + 3 in the second.
unsigned CHomeMineFieldUnitLayer::bit(unsigned place) const {
    return index_ * HomeMine::kBitsOfPage + place;
}

// Miners

/** Miners for ingots can be hired only from a certain VIP level on. */
static int neededVip(unsigned minerBit) {
    return VipLevelWith(
        [minerBit](const VipCapability& vip) { return IsMinerForHire(minerBit, vip); });
}

void CHomeMineFieldUnitLayer::initMinerCtls() {
    const auto home = heroSubject<QVHomeSubject>();
    const VipCapability* vip = VipOf(leadHero().get());
    if (!miners_ || !home || !vip) return;
    // Controls are reused: only an empty place gets a new one, so this can run again on a filled
    // grid.
    for (unsigned index = 0; index < kMinersOfPage; ++index) {
        const MinerAttribute* row = MinerOf(bit(Mine_Miners + index));
        auto* miner = dynamic_cast<MinerCtl*>(miners_->getUnit(index));
        // The rows of a mine must follow each other without a gap, as the first missing one ends
        // the list.
        if (!row) break;
        if (!miner) {
            miner = makeFromLayout<MinerCtl>(miners_);
            if (!miner || !miners_->addUnit(miner, index, int(index), false)) break;
        }
        miner->initData(*row, index, home->GetHomeFuncData(HomeFunc_MineRate));
        miner->setListener({this, &CHomeMineFieldUnitLayer::onMinerCtlClicked});
        const bool isForHire = IsMinerForHire(bit(Mine_Miners + index), *vip);
        miner->setEnable(isForHire);
        if (const int level = isForHire ? 0 : neededVip(bit(Mine_Miners + index)))
            miner->setNeededVip(level);
    }
    miners_->placeUnits(false);
    // This comes after the loop because new controls have not yet been told whether blasts are
    // left.
    SetLeaveNum();
}

// The sender is a button inside the control, so the miner is looked up around it, and his index
// leads back to his bit.
void CHomeMineFieldUnitLayer::onMinerCtlClicked(pane::Object* button) {
    const auto* miner = dynamic_cast<MinerCtl*>(ListCell::around(button));
    const auto home = heroSubject<QVHomeSubject>();
    if (!miner || !home) return;
    // A miner who is not for hire answers the tap with the VIP level he needs, or with a general
    // notice when neededVip gives 0.
    if (!miner->getEnable()) {
        const int level = neededVip(bit(Mine_Miners + miner->index()));
        refuse(level ? PYX::FormatTranslated("VIP%d可以请他炸矿", level)
                     : XString(TR("VIP等级不足")));
        return;
    }
    if (!home->SetMineFieldBit(bit(Mine_Miners + miner->index()))) return;
    SecondTap::rest(); // there are few blasts a day
    PlaySoundOf("Sound/BombMine");
}

// With 3 blasts granted by the VIP level and 1 made in this mine, 2 are left. If more were made
// than are granted, the cast keeps the difference negative and std::max turns it into 0.
int CHomeMineFieldUnitLayer::getLeaveNum() const {
    const auto home = heroSubject<QVHomeSubject>();
    const VipCapability* vip = VipOf(leadHero().get());
    return home && vip ? std::max(vip->MineBombings - int(home->Mine.BombingsOf(index_)), 0) : 0;
}

void CHomeMineFieldUnitLayer::SetLeaveNum() {
    const int left = getLeaveNum();
    SetText(bombings_, PYX::FormatTranslated("今天还可以炸矿%d次", left));
    for (unsigned index = 0; miners_ && index < kMinersOfPage; ++index)
        if (auto* miner = dynamic_cast<MinerCtl*>(miners_->getUnit(index)))
            miner->setBlastsLeft(left > 0);
    // The market is offered only when no blast is left and the hero has reached its level.
    SetShown(market_.get(), left == 0 && leadHero()->get_Level() >= GhostMarketLevel());
}

// The mine

void CHomeMineFieldUnitLayer::updateShowByBit() {
    const auto home = heroSubject<QVHomeSubject>();
    if (!home) return;
    showPicking(home->GetMineFieldBit(bit(Mine_Picking)));
    // The multiplier matters only for blasts to come, so it is hidden when none is left.
    SetDoubleNum(getLeaveNum() ? MineMultiplier(home->Mine, index_) : 0);
    SetLeaveNum();
}

/** The pick swings while the free picking is available. */
void CHomeMineFieldUnitLayer::showPicking(bool waits) {
    constexpr float kSwing = 0.3f;
    SetShown(pickingText_.get(), waits);
    if (!picking_) return;
    // This runs at each update of the bits. Without the stop, a second swing would be added to the
    // first, and without the reset the pick could stay tilted.
    picking_->stopAllMotions();
    picking_->setRotation(0);
    picking_->setVisible(waits);
    if (waits)
        picking_->run(pane::Forever::create(
            pane::Sequence::create({pane::rotateTo(kSwing, 90), pane::rotateTo(kSwing, 0)})));
}

void CHomeMineFieldUnitLayer::SetDoubleNum(int multiplier) {
    SetShown(doubleText_.get(), multiplier != 0);
    SetShown(double_.get(), multiplier != 0);
    if (multiplier)
        doublePicture_.loadInto(double_, numberedPicture(Picture_DoubleYield, multiplier),
                                "CHomeMineFieldUnitLayer::SetDoubleNum cannot find the picture");
    else
        doublePicture_.drop();
}

void CHomeMineFieldUnitLayer::btnFreeMineralCallback(pane::Object*) {
    if (const auto home = heroSubject<QVHomeSubject>()) home->SetMineFieldBit(bit(Mine_Picking));
}

// Uses of the minerals

void CHomeMineFieldUnitLayer::btnOpenForgeCallback(pane::Object*) {
    constexpr int kNobody = -1;
    CMainGameLayer* display = mainScreen();
    // The dialog reports false if it did not open, and only then does the player get the notice.
    if (display && !display->openEquipForgeDialg(kNobody)) refuse(TR("功能尚未开放"));
}

/** It sells forge stones, too. */
void CHomeMineFieldUnitLayer::btnOpenMarketCallback(pane::Object*) {
    if (CMainGameLayer* display = mainScreen()) display->openTreasureShopKitbagDialog();
}

void CHomeMineFieldUnitLayer::btnOpenMagicEquipCallback(pane::Object*) {
    CMainGameLayer* display = mainScreen();
    if (display && !display->openMagicEquipDialg()) refuse(TR("功能尚未开放"));
}

} // namespace Hollowmere
