/*
 * Runs the window in which a unit's magic items are worn and raised by stars or ranks. The
 * selected unit, slot and item come from the base class, and updateEquipmentData() fills both
 * pages, the worn values and the hints from them. The buttons check the selection, ask the player
 * where something valuable is spent, and pass the step to the unit's Wallet_ForgeMagicEquip().
 * Stars and rank share the single number ForgeLev: its remainder after division by kStarsOfRank is
 * the count of stars within the rank.
 */
#include "Classes/UI/Dialog/magic_equipment/magic_equip_layer.h"

#include "Classes/UI/Controller/common_buttons.h"
#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/common_page_scroll.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/Controller/tab_bars.h"
#include "Classes/UI/Dialog/main_screen/leave_for.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/mine/mine_field_layer.h"
#include "Classes/UI/GameControls/icon_value_ctl.h"
#include "Classes/UI/GameControls/magic_equip_lev_ctl.h"
#include "Classes/UI/GameControls/play_effect.h"
#include "Classes/UI/GameControls/statistic_ctls.h"
#include "Classes/UI/GameControls/text_colors.h"
#include "Classes/UI/GameControls/unit_column.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/lead_home.h"
#include "Classes/application/messages.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/item_rules.h"
#include "Classes/netpkt/hero_records.h"
#include "Classes/subject/home_subject.h"
#include "Classes/unit/vip.h"
#include "framework/translation.h"

namespace Hollowmere {

namespace {

// Indexes of the tabs in pages_. They are passed to activateBtn() and compared with
// getChoosedIndex(), so their order must match the tabs of the layout.
enum Page : unsigned { kStars, kRanks };

// An empty text also hides the label, so callers clear a label by writing an empty string.
void write(CTTFLabel* label, const XString& text) {
    if (!label) return;
    label->setText(text);
    label->setVisible(!text.IsEmpty());
}

// Makes a separate item just to preview a level; the item that the player owns is not changed. The
// result is null if no item can be made for the key.
std::shared_ptr<QVGoods> atLevel(const ItemKey& item, uint32_t level) {
    auto goods = QVGoods::make(item);
    if (goods) goods->set_ForgeLev(level);
    return goods;
}

} // namespace

// The numbers and callback names tie members and methods to the nodes and buttons of the XML file,
// so a change on one side needs the same change on the other.
const LayoutNeeds CMagicEquipLayer::kNeeds =
    NeedsOf<CMagicEquipLayer>("ui/config/equip/ui_config_equipment_magicequip.xml")
        .with(kTabs)
        .part(18001, &CMagicEquipLayer::units_)
        .part(18002, &CMagicEquipLayer::equipment_)
        .part(18003, &CMagicEquipLayer::bag_)
        .part(18004, &CMagicEquipLayer::pages_)
        .part(18005, &CMagicEquipLayer::worn_)
        .part(18010, &CMagicEquipLayer::starPage_)
        .part(18011, &CMagicEquipLayer::starItem_)
        .part(18012, &CMagicEquipLayer::material_)
        .part(18013, &CMagicEquipLayer::starNextItem_)
        .part(18014, &CMagicEquipLayer::starStatistic_)
        .part(18015, &CMagicEquipLayer::starNextStatistic_)
        .part(18016, &CMagicEquipLayer::starLevel_)
        .part(18017, &CMagicEquipLayer::starNextLevel_)
        .part(18018, &CMagicEquipLayer::starPieces_)
        .part(18020, &CMagicEquipLayer::nothingWorn_)
        .part(18021, &CMagicEquipLayer::whereToFind_)
        .part(18022, &CMagicEquipLayer::bagWithDots_)
        .part(18023, &CMagicEquipLayer::findOne_)
        .part(18024, &CMagicEquipLayer::wearOne_)
        .part(18030, &CMagicEquipLayer::materials_)
        .part(18031, &CMagicEquipLayer::byMaterial_)
        .part(18032, &CMagicEquipLayer::whyNoRank_)
        .part(18033, &CMagicEquipLayer::byIngots_)
        .part(18050, &CMagicEquipLayer::rankPage_)
        .part(18051, &CMagicEquipLayer::rankItem_)
        .part(18052, &CMagicEquipLayer::rankStatistic_)
        .part(18053, &CMagicEquipLayer::rankLevel_)
        .part(18054, &CMagicEquipLayer::rankNextItem_)
        .part(18055, &CMagicEquipLayer::rankNextStatistic_)
        .part(18056, &CMagicEquipLayer::rankNextLevel_)
        .part(18057, &CMagicEquipLayer::rankPieces_)
        .part(18070, &CMagicEquipLayer::rankPrice_)
        .part(18072, &CMagicEquipLayer::byCrystals_)
        .part(18073, &CMagicEquipLayer::rankByIngots_)
        .part(18074, &CMagicEquipLayer::tooFewStars_)
        .part(18080, &CMagicEquipLayer::ingots_)
        .part(18081, &CMagicEquipLayer::crystals_)
        .part(18082, &CMagicEquipLayer::rankGuide_)
        .part(18083, &CMagicEquipLayer::starGuide_)
        .part(18101, &CMagicEquipLayer::rankMark_)
        .callback("btnTabStarUp", &CMagicEquipLayer::btnTabStarUpCallback)
        .callback("btnTabLevUp", &CMagicEquipLayer::btnTabLevUpCallback)
        .callback("btnUpStarBySrc", &CMagicEquipLayer::btnUpStarBySrcCallback)
        .callback("btnUpStarByGold", &CMagicEquipLayer::btnUpStarByGoldCallback)
        .callback("btnUpLevByGhostPoin", &CMagicEquipLayer::btnUpLevByGhostPoinCallback)
        .callback("btnUpLevByGold", &CMagicEquipLayer::btnUpLevByGoldCallback)
        .callback("btnMineField2", &CMagicEquipLayer::btnMineField2Callback)
        .callback("btnDungeon", &CMagicEquipLayer::btnDungeonCallback)
        .callback("btnGoToJingYing", &CMagicEquipLayer::btnGoToJingYing);

/** The callbacks of the icons and their pop-ups, which are not in the layout. */
MenuCallback CMagicEquipLayer::getMenuSelectorFunc(const char* name) {
    // Built once, at the first call. This table is asked first and the base class gets the
    // remaining names, so a name known to both is answered here.
    static const LayoutNeeds kOfIcons =
        NeedsOf<CMagicEquipLayer>("")
            .callback("itemcallback_EquipMagicEquip", &CMagicEquipLayer::itemCallback_Equip)
            .callback("itemcallback_UnequipMagicEquip", &CMagicEquipLayer::itemCallback_Unequip)
            .callback("itemcallback_MagicEquipUp", &CMagicEquipLayer::itemCallback_LevUp)
            .callback("itemcallback_MagicEquipStarUp", &CMagicEquipLayer::itemCallback_StarUp)
            .callback("btnBuyEquip", &CMagicEquipLayer::btnBuyEquip);
    if (MenuCallback own = kOfIcons.callback(name)) return own;
    return EnhancementLayer::getMenuSelectorFunc(name);
}

bool CMagicEquipLayer::initAfterCreate() {
    EnhancementLayer::initAfterCreate();
    pieces_.bind(bag_.get(), Wallet_MagicEquipment, ItemIcon_MagicBag, popupParent(), "magic_cell");
    pieces_.GoodsChanged += {this, &CMagicEquipLayer::OnMagicEquipWalletChanged};
    if (pages_) pages_->activateBtn(kStars, true);
    return true;
}

void CMagicEquipLayer::setVisible(bool shown) {
    // The old state has to be read before the base class changes it. The bag is sorted only when
    // the window goes from hidden to shown; a repeated call with true leaves the order of the
    // items alone.
    const bool appears = shown && !visible();
    EnhancementLayer::setVisible(shown);
    if (!appears) return;
    pieces_.sort();
    updateGuidBtn();
}

// The result can be null, so callers test it before they read a permission.
const VipCapability* CMagicEquipLayer::vip() const {
    return VipOf(leadHero().get());
}

// Selected item

void CMagicEquipLayer::updateEquipmentData() {
    // Both pages are filled, the hidden one too. This comes before piece_.show(), which receives
    // the icon and the statistic of the page in view and should find them up to date.
    updateLevUpData();
    updateStarUpData();
    const bool ranks = rankPage_ && rankPage_->visible();
    piece_.show(unit().get(), slot(), chosenGoods(), (ranks ? rankItem_ : starItem_).get(),
                (ranks ? rankStatistic_ : starStatistic_).get());
    updateAttShow();
    SetShown(nothingWorn_.get(), !chosenGoods());
    const auto bag = pieces_.wallet();
    // True only if the slot is empty and a loaded bag holds nothing. While there is no wallet yet,
    // it stays false, so the player is not sent looking for items before the content of the bag is
    // known.
    const bool hasNone = !chosenGoods() && bag && bag->get_NumItemSlot() == 0;
    SetShown(whereToFind_.get(), hasNone);
    SetShown(findOne_.get(), hasNone);
    SetShown(wearOne_.get(), !hasNone);
    SetShown(bagWithDots_.get(), !hasNone);
    for (const auto& pieces : {starPieces_, rankPieces_})
        SetShown(pieces.get(), bool(chosenGoods()));
    // Has to come last, because it reads the visibility of whereToFind_, which was set just above.
    updateGuidBtn();
}

void CMagicEquipLayer::updateAttShow() {
    const auto wearer = unit();
    // Label i belongs to the slot EquipSlot_FirstMagic + i, so the third label, with i = 2, shows
    // the slot two after the first. An empty slot, or no unit at all, shows 0.
    for (size_t i = 0; i < worn_.size(); ++i) {
        const auto goods =
            wearer ? wearer->get_Goods(Wallet_Worn, EquipSlot_FirstMagic + i) : nullptr;
        if (worn_[i]) worn_[i]->setData(goods ? goods->getValue().value : 0, true);
    }
}

// Also called with empty goods: the icon is given no item, the text is cleared and the level is
// hidden, so nothing of the item shown before remains.
void CMagicEquipLayer::showNow(const std::shared_ptr<QVGoods>& goods, ItemIconCtl* icon,
                               CTTFLabel* statistic, MagicEquipLevCtl* level) {
    if (icon) icon->setItem(goods);
    write(statistic, goods ? MainStatistic(*goods) : XString());
    SetShown(level, bool(goods));
    if (goods && level) level->setData(goods->ForgeLev);
}

void CMagicEquipLayer::showNext(const std::shared_ptr<QVGoods>& goods, const char* none,
                                ItemIconCtl* icon, CTTFLabel* statistic, MagicEquipLevCtl* level) {
    showNow(goods, icon, statistic, level);
    // showNow() has just hidden the label with an empty text, and this shows it again with the
    // reason. If the reason is empty too, the label stays hidden.
    if (!goods) write(statistic, none);
}

/** The item with the fewest stars among those of the same kind that are not better. */
std::shared_ptr<QVGoods> CMagicEquipLayer::findMaterial(const QVGoods& goods, int& count) const {
    std::shared_ptr<QVGoods> worst;
    const auto bag = pieces_.wallet();
    if (!bag) return worst;
    // The loop has no step of its own and relies on FindNextSlot() to move the cursor on; it ends
    // when that returns null.
    for (unsigned cursor = 0; const auto other = bag->FindNextSlot(cursor, goods.Attribute);) {
        // If the worn item has level 4 and the bag holds levels 6, 3 and 1, the 6 is passed over,
        // the count grows by 2 and the item with 1 is returned. Of equal items the first one found
        // is kept.
        if (other->ForgeLev > goods.ForgeLev) continue;
        ++count;
        if (!worst || other->ForgeLev < worst->ForgeLev) worst = other;
    }
    return worst;
}

void CMagicEquipLayer::updateStarUpData() {
    const auto goods = chosenGoods();
    const VipCapability* allowed = vip();
    if (byIngots_) byIngots_->setVisible(allowed && allowed->MagicStarByGold);
    showNow(goods, starItem_.get(), starStatistic_.get(), starLevel_.get());
    // Stars are added only within a rank. If a rank had 10 levels, 18 could still become 19, but
    // 19 has the remainder 9 and has to go on by a rank step. The table must also have an entry
    // for the present level.
    const bool more = goods && goods->ForgeLev % kStarsOfRank != kStarsOfRank - 1 &&
                      theAtt.GetMagicEquipForgeData(goods->Attribute->Slot, goods->ForgeLev);
    int count = 0;
    const auto material = more ? findMaterial(*goods, count) : nullptr;
    if (material_) material_->setItem(material);
    // Three cases: the preview of the next star, the reason why there is none, or, without an
    // item, an empty reason that hides the label.
    showNext(more ? atLevel(goods->Attribute, goods->ForgeLev + 1) : nullptr,
             goods ? TR("已满星") : "", starNextItem_.get(), starNextStatistic_.get(),
             starNextLevel_.get());
    write(materials_.get(), !goods ? XString()
                            : more ? PYX::FormatTranslated("同阶低星材料%d个", count)
                                   : XString(TR("材料个数：0/1")));
    // Depends on `more` and not on the material, because btnUpStarBySrcCallback() has its own
    // answers for a bag without a suitable piece.
    if (byMaterial_) byMaterial_->setEnabled(more);
    if (byIngots_) byIngots_->setEnabled(more);
}

void CMagicEquipLayer::updateLevUpData() {
    const auto goods = chosenGoods();
    showNow(goods, rankItem_.get(), rankStatistic_.get(), rankLevel_.get());
    const uint32_t level = goods ? LevelAfterRankStep(goods->ForgeLev) : 0;
    const bool enough = goods && goods->ForgeLev % kStarsOfRank >= kStarsForRankStep;
    // The data of a rank step is found one below the level it leads to: a step to level 20 reads
    // the entry of level 19. The lookup is skipped without goods, where `level` is 0 and the
    // subtraction would wrap around.
    const auto* step =
        goods ? theAtt.GetMagicEquipForgeData(goods->Attribute->Slot, level - 1) : nullptr;
    // A rank turns the item into another kind, the one named by GuidForge, so the preview is made
    // from that key. A star keeps the kind, which is why updateStarUpData() uses the item's own
    // Attribute.
    const auto next = step ? atLevel(goods->Attribute->GuidForge, level) : nullptr;
    showNext(next, goods ? TR("已满阶") : "", rankNextItem_.get(), rankNextStatistic_.get(),
             rankNextLevel_.get());
    // Without a next rank the price is 0, and `step` is not read because it may be null.
    const int price = next ? step->RankCrystals : 0;
    // The method takes a change of the balance, so a price goes in as a negative number.
    const bool canPay =
        leadHero() && leadHero()->TestChgCurrency(Money_GhostCrystals, -price, false);
    if (rankPrice_) {
        rankPrice_->setVisible(bool(goods));
        rankPrice_->setString(std::to_string(price).c_str());
        rankPrice_->setStringColor(canPay ? rankPrice_->layoutColor() : text_colors::kBad);
    }
    const bool possible = next && enough && canPay;
    if (byCrystals_) byCrystals_->setEnabled(possible);
    if (whyNoRank_) whyNoRank_->setEnabled(bool(next));
    // Exactly one of these two buttons is shown. If a next rank exists but stars or crystals are
    // missing, whyNoRank_ takes the place of byCrystals_; without an item or a next rank,
    // byCrystals_ stays in view but disabled.
    SetShown(byCrystals_.get(), possible || !next);
    SetShown(whyNoRank_.get(), next && !possible);
    SetShown(rankMark_.get(), possible);
    // Tells only about stars. Missing crystals are shown by the colour of the price, so both signs
    // can appear together.
    SetShown(tooFewStars_.get(), next && !enough);
    SetShown(rankByIngots_.get(), false); // the server accepts no ingots for a rank
}

/** Shows the buttons that lead to more items and crystals. An empty bag has its own ones. */
void CMagicEquipLayer::updateGuidBtn() {
    // Without tabs the star page is assumed.
    const unsigned page = pages_ ? pages_->getChoosedIndex() : kStars;
    CMainGameLayer* display = mainScreen();
    const bool hasOthers = whereToFind_ && whereToFind_->visible();
    SetShown(starGuide_.get(), page == kStars && !hasOthers && display &&
                                   display->isMainBtnValid(buttonOf(Feature::HellRoad)));
    const auto home = heroSubject<QVHomeSubject>();
    // The way to crystals is offered from level 2 of the hall.
    SetShown(rankGuide_.get(), page == kRanks && home && home->GetHomeMainFuncLev(Home_Hall) > 1);
}

void CMagicEquipLayer::btnTabStarUpCallback(pane::Object*) {
    updateStarUpData();
    SetShown(rankPage_.get(), false);
    SetShown(starPage_.get(), true);
    // The guides depend on the chosen tab, so they are updated with each change of page.
    updateGuidBtn();
}

void CMagicEquipLayer::btnTabLevUpCallback(pane::Object*) {
    updateLevUpData();
    SetShown(rankPage_.get(), true);
    SetShown(starPage_.get(), false);
    updateGuidBtn();
}

// Stars and ranks

void CMagicEquipLayer::btnUpStarBySrcCallback(pane::Object*) {
    const auto wearer = unit();
    if (!wearer) return;
    int count = 0;
    const auto goods = chosenGoods();
    const auto material = goods ? findMaterial(*goods, count) : nullptr;
    const VipCapability* allowed = vip();
    // Without a suitable piece, a player with the permission is led to the payment and others get
    // a message, unless VIP is hidden. Every other case, even an empty slot, goes on to
    // useMaterial(), where the wallet call decides.
    if (goods && !material && allowed && allowed->MagicStarByGold)
        return payStar({}); // the button has no price
    if (goods && !material && !GameWorld::shared()->get_HidesVip()) {
        refuse(TR("没有找到升星辅鬼器") + XString(TR("，VIP4可以元宝升星")));
        return;
    }
    // The remainder is what the player would lose. A piece without stars is used at once; one with
    // three stars leads to a question that names the 3.
    const int stars = material ? int(material->ForgeLev % kStarsOfRank) : 0;
    if (stars > 0)
        ask(this, PYX::FormatTranslated("这件有%d颗星，也用掉？", stars),
            [this, place = slot(), raised = wearer.get()] {
                // The selection may change while the question is open, and useMaterial() works on
                // the current one, so the answer counts only for the same unit and slot. The plain
                // pointer is only compared and does not keep the unit alive.
                if (unit().get() == raised && slot() == place) useMaterial();
            },
            {.title = TR("鬼器升星"), .picture = material->Attribute->IconPath, .discards = true});
    else
        useMaterial();
}

bool CMagicEquipLayer::useMaterial() {
    const auto wearer = unit();
    // The flags choose the step and the payment: the first is true for a rank and false for a
    // star, the second is true for ingots. The effect is played only if the call succeeds.
    if (!wearer || !wearer->Wallet_ForgeMagicEquip(unsigned(slot()), false, false)) return false;
    playEffect(starItem_.get(), kForgeEffect);
    return true;
}

/** For the item that the question has named: if its wearer leaves, the list chooses another one. */
void CMagicEquipLayer::payStep(const std::shared_ptr<QVEquipableUnit>& wearer, int slot, bool rank,
                               int price) {
    // The balance is tested when the answer comes, since it may have changed after the question
    // was asked.
    if (leadHero()->TestChgCurrency(Money_Ingots, -price, true))
        wearer->Wallet_ForgeMagicEquip(unsigned(slot), rank, true);
}

void CMagicEquipLayer::btnUpStarByGoldCallback(pane::Object*) {
    payStar({"MagicEquipUpStar/Value", TR("鬼器升星")});
}

void CMagicEquipLayer::payStar(const AskNoMore& choice) {
    const auto wearer = unit();
    const auto goods = chosenGoods();
    // The step is tested before the question, so the player is not asked to pay for something that
    // the wallet refuses.
    if (!goods || !wearer->Wallet_TestForgeMagicEquip(unsigned(slot()), false, true, false)) return;
    // A star is priced by the entry of the present level, unlike a rank, whose entry lies one
    // below the new level.
    const auto* step = theAtt.GetMagicEquipForgeData(goods->Attribute->Slot, goods->ForgeLev);
    // The answer uses the unit, slot and price copied now. A new selection in the meantime cannot
    // redirect the payment, and the shared pointer keeps the unit alive until then.
    askToPay(
        this, TR("鬼器升星需要花费"), unsigned(step->StarGold), choice,
        [=, this, place = slot(), price = step->StarGold] { payStep(wearer, place, false, price); },
        {.yes = TR("升 星"), .title = TR("鬼器升星"), .picture = "ui/image/icon/item/gourd4.png"});
}

void CMagicEquipLayer::btnUpLevByGhostPoinCallback(pane::Object*) {
    const auto wearer = unit();
    if (wearer && wearer->Wallet_ForgeMagicEquip(unsigned(slot()), true, false))
        playEffect(rankItem_.get(), kForgeEffect);
}

/** Only layouts of others show this button; our server refuses ranks for ingots. */
void CMagicEquipLayer::btnUpLevByGoldCallback(pane::Object*) {
    const VipCapability* allowed = vip();
    // Without the permission nothing is sent. The message names VIP, so it is left out where the
    // game hides VIP.
    if (!allowed || !allowed->MagicRankByGold) {
        if (!GameWorld::shared()->get_HidesVip()) refuse(TR("VIP4可以元宝升阶鬼器"));
        return;
    }
    const auto wearer = unit();
    const auto goods = chosenGoods();
    if (!goods || !wearer->Wallet_TestForgeMagicEquip(unsigned(slot()), true, true, false)) return;
    // Must be the same entry that updateLevUpData() reads for its preview, or the price would
    // belong to another step.
    const auto* step = theAtt.GetMagicEquipForgeData(goods->Attribute->Slot,
                                                     LevelAfterRankStep(goods->ForgeLev) - 1);
    askToPay(
        this, TR("鬼器升阶需要花费"), unsigned(step->RankGold),
        {"MagicEquipUpLev/Value", TR("鬼器升阶")},
        [=, this, place = slot(), price = step->RankGold] { payStep(wearer, place, true, price); },
        {.yes = TR("升 阶"), .picture = "ui/image/icon/item/gourd4.png"});
}

// Sources of items and crystals

void CMagicEquipLayer::btnMineField2Callback(pane::Object*) {
    const auto home = heroSubject<QVHomeSubject>();
    if (!home || !home->GetHomeFuncData(HomeFunc_Crystals)) {
        leadHome(PYX::FormatTranslated("鬼灵晶矿场还没开，要等%s",
                                       QVHomeMainFuncUnit::WhereOpens(HomeFunc_Crystals).c_str()));
        return;
    }
    // The function captures nothing and gets the main screen as its argument, so it does not
    // depend on this window when it runs.
    leaveFor(this, [](CMainGameLayer& display) { display.openMineFieldDialog(Mineral_Crystals); });
}

void CMagicEquipLayer::btnDungeonCallback(pane::Object*) {
    CMainGameLayer* display = mainScreen();
    if (display && GameWorld::shared()->checkMainBtnFuncOpen(functionOf(Feature::HellRoad), true))
        display->btnScdDungeonHellRoadCallback();
}

void CMagicEquipLayer::btnGoToJingYing(pane::Object*) {
    if (CMainGameLayer* display = mainScreen()) display->openEliteDungeonDialog();
}

// Items in the bag

void CMagicEquipLayer::itemCallback_Equip(pane::Object* sender) {
    // A sender that is not an icon gives null here, and an icon may be empty; in both cases
    // nothing is sent.
    const auto* icon = dynamic_cast<ItemIconCtl*>(sender);
    const auto goods = icon ? icon->goods() : nullptr;
    const auto wearer = unit();
    // The order matters: the item is tested first, then the request is sent, and only after both
    // succeed is piece_ cleared.
    if (goods && wearer && wearer->Wallet_TestEquipGoods(goods) &&
        wearer->sendUse(goods->PacketSlot, Wallet_MagicEquipment, NetPacket_WalletUseGoods::kWear))
        piece_ = {}; // a better piece is not the same one improved
}

void CMagicEquipLayer::itemCallback_Unequip(pane::Object* sender) {
    const auto* icon = dynamic_cast<ItemIconCtl*>(sender);
    const auto goods = icon ? icon->goods() : nullptr;
    const auto wearer = unit();
    if (!goods || !wearer) return;
    // Taking off sends the same kWear as putting on; the wallet makes the difference, Wallet_Worn
    // here and Wallet_MagicEquipment in itemCallback_Equip().
    if (wearer->Wallet_TestDismountGoods(goods->PacketSlot))
        wearer->sendUse(goods->PacketSlot, Wallet_Worn, NetPacket_WalletUseGoods::kWear);
    else
        refuse(TR("背包空间不足，无法卸下"));
}

void CMagicEquipLayer::showPage(unsigned page, pane::Object* sender) {
    const auto* icon = dynamic_cast<ItemIconCtl*>(sender);
    if (!icon || !icon->goods()) return;
    // The slot is chosen before the tab is activated, so that the page opens for the item of this
    // icon.
    chooseSlot(icon->goods()->Attribute->Slot);
    if (pages_) pages_->activateBtn(page, true);
}

void CMagicEquipLayer::itemCallback_LevUp(pane::Object* icon) {
    showPage(kRanks, icon);
}

void CMagicEquipLayer::itemCallback_StarUp(pane::Object* icon) {
    showPage(kStars, icon);
}

} // namespace Hollowmere
