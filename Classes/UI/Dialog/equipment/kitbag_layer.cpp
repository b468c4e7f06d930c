/*
 * Fills a paged grid with one icon for each slot of a wallet and keeps it in step with that
 * wallet. BindWallet stores the wallet, subscribes to it and has initBag build the cells;
 * afterwards its events refresh single cells, unlock bought slots or flash goods that have come.
 * The slot number is the key throughout: the number of a unit in pages_ equals its index in the
 * wallet. The small marks also depend on the shown unit, so they follow a second subscription to
 * what that unit wears.
 */
#include "Classes/UI/Dialog/equipment/kitbag_layer.h"

#include "Classes/UI/Controller/common_page_scroll.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/GameControls/changed_money.h"
#include "Classes/UI/GameControls/gift_grid.h"
#include "Classes/UI/GameControls/goods_actions.h"
#include "Classes/UI/GameControls/icon_value_ctl.h"
#include "Classes/UI/GameControls/item_icon_ctl.h"
#include "Classes/UI/GameControls/play_effect.h"
#include "Classes/application/lead_hero.h"
#include "Classes/netpkt/requests.h"
#include "Classes/unit/hero_unit.h"

namespace Hollowmere {

const LayoutNeeds CKitbagLayer::kNeeds =
    NeedsOf<CKitbagLayer>("ui/config/ui_config_kitbag.xml")
        .part(10210, &CKitbagLayer::pages_)
        .part(10700, &CKitbagLayer::ingots_)
        .part(10710, &CKitbagLayer::paperMoney_)
        .callback("btnClose", &CKitbagLayer::btnCloseCallback)
        .callback("SortBagCallback", &CKitbagLayer::btnSortBagCallback);

// Without the grid or a hero the layer refuses to be created, because initBag and cell use pages_
// without a test. The two money labels may be missing.
bool CKitbagLayer::initAfterCreate() {
    const auto hero = leadHero();
    if (!pages_ || !hero) return false;
    if (ingots_) ingots_->initData(ValueIcon_GoldIngots, 0);
    if (paperMoney_) paperMoney_->initData(ValueIcon_PaperMoney, 0);
    // initData has just set both labels to 0, so the present amounts are passed by hand, as a
    // silent change of 0.
    for (const MoneyClassify kind : {Money_Ingots, Money_Paper})
        OnMoneyChanged(kind, hero->get_Currency(kind), 0, ValueChanged_Silent);
    money_ = hero->CurrencyChanged.subscribe({this, &CKitbagLayer::OnMoneyChanged});
    return true;
}

/** Beside a shop, nothing names a fighter, so the goods are for the hero at first. */
void CKitbagLayer::setVisible(bool visible) {
    // The base class comes first, because it writes this panel's purpose into kitbagMode, which is
    // read two lines below.
    SidePanel::setVisible(visible);
    const auto hero = leadHero();
    if (!visible || !hero || GameDialogs::shared()->kitbagMode == Kitbag_Equipment) return;
    hero->curEquipUnitIndex = 0;
    markGoods();
}

// Goods

void CKitbagLayer::BindWallet(const std::shared_ptr<QVWallet>& wallet) {
    wallet_ = wallet;
    // With a null wallet nothing replaces the old subscription, so it has to end here. Otherwise
    // the former wallet would still call OnWalletChanged, whose helpers use wallet_ without a
    // test.
    goods_.reset();
    if (wallet) goods_ = wallet->WalletChanged.subscribe({this, &CKitbagLayer::OnWalletChanged});
    initBag();
}

void CKitbagLayer::initBag() {
    pages_->clear();
    if (!wallet_) return;
    const int open = wallet_->get_SlotCount();
    const bool grows = wallet_->get_Classify() == Wallet_Backpack;
    // With 40 open slots and 100 at most, the backpack gets 100 cells, and 40 to 99 are locked.
    // Other wallets show just their open slots.
    const int count = grows ? std::max(open, wallet_->get_MostBackpack()) : open;
    for (int slot = 0; slot < count; ++slot) {
        auto* icon = UIXMLMgr::sharedUIXMLMgr()->createNodeFromCommonCtlName<ItemIconCtl>(
            "common_item_icon", nullptr);
        if (!icon) return;
        icon->setIconClassify(ItemIcon_Backpack);
        icon->setDescLayerParent(parent());
        if (slot >= open) {
            icon->setLocked(true);
            // The handler stays on the icon after the slot is bought; OnItemIconChange then
            // ignores it, since the slot lies below the new count.
            icon->m_IconEvent += [this, slot] { OnItemIconChange(slot); };
        }
        pages_->addUnit(icon, unsigned(slot), false, false);
    }
    pages_->placePages(true, false, 0);
    // The goods can be filled in only now, because updateGoods finds its cells through the grid.
    updateGoods(-1);
    watchWearer();
}

// The cast is unchecked: it relies on initBag adding nothing but ItemIconCtl to pages_. Callers
// that use the icon directly test it for null.
ItemIconCtl* CKitbagLayer::cell(int slot) const {
    return static_cast<ItemIconCtl*>(pages_->getUnit(unsigned(slot)));
}

/** A dot asks to open a gift, an arrow marks what makes the shown unit stronger. */
static void mark(ItemIconCtl& icon, const std::shared_ptr<QVGoods>& goods) {
    constexpr int kMark = 30, kAbovePicture = 3;
    constexpr pane::Vec2 kCorner{14, 14};
    // The old mark goes first, so that repeated calls do not pile marks up and an emptied slot
    // ends without one.
    icon.removeChildByTag(kMark);
    if (!goods) return;
    const auto unit = ShownUnit();
    // A gift box gets its dot even when no unit is shown; the arrow needs a unit to compare with.
    const char* name = IsGiftBox(*goods->Attribute)         ? "red_dot"
                       : unit && Strengthens(*unit, *goods) ? "stronger_mark"
                                                            : nullptr;
    pane::Node* mark =
        name ? UIXMLMgr::sharedUIXMLMgr()->createCommonCtrlByName(name, nullptr) : nullptr;
    if (!mark) return;
    icon.addChild(mark, kAbovePicture, kMark);
    mark->setPosition(pane::Vec2{icon.contentSize().width, icon.contentSize().height} - kCorner);
}

/** -1 updates all slots. */
void CKitbagLayer::updateGoods(int slot) {
    // Slot 5 gives the range 5 to 6 and so one cell; -1 gives 0 to the slot count. Locked cells
    // beyond that are not touched.
    const int first = std::max(slot, 0);
    const int end = slot < 0 ? wallet_->get_SlotCount() : slot + 1;
    for (int i = first; i < end; ++i)
        if (ItemIconCtl* icon = cell(i)) {
            icon->setItem((*wallet_)[size_t(i)]);
            mark(*icon, (*wallet_)[size_t(i)]);
        }
}

// Unlike updateGoods this accepts a missing wallet, because setVisible may call it before
// BindWallet has run.
void CKitbagLayer::markGoods() {
    for (int slot = 0; wallet_ && slot < wallet_->get_SlotCount(); ++slot)
        if (ItemIconCtl* icon = cell(slot)) mark(*icon, (*wallet_)[size_t(slot)]);
    watchWearer();
}

/** What the shown unit wears decides what would make it stronger. */
void CKitbagLayer::watchWearer() {
    const auto unit = ShownUnit();
    const auto worn = unit ? unit->get_Wallet(Wallet_Worn) : nullptr;
    // This test also ends a circle: a change of the worn goods calls markGoods, which comes back
    // here, finds the same wallet and leaves the running subscription alone.
    if (worn == worn_) return;
    worn_ = worn;
    ofWorn_.reset();
    if (worn)
        ofWorn_ = worn->WalletChanged.subscribe(
            [this](QVWallet*, WalletEvent event, int, ValueChangedEvent) {
                if (event == Wallet_SlotChanged) markGoods();
            });
}

/** Called when the hero has bought slots. */
void CKitbagLayer::updateBagSlot() {
    // Locks are only removed. When 40 slots become 45, cells 40 to 44 open, and for the earlier
    // ones the call changes nothing.
    for (int slot = 0; slot < wallet_->get_SlotCount(); ++slot)
        if (ItemIconCtl* icon = cell(slot)) icon->setLocked(false);
}

/** Lights up the goods that have just come, such as those from a box. */
void CKitbagLayer::showArrival(int slot) {
    constexpr float kSize = 1.5f;
    playFlash(cell(slot), kSize);
}

void CKitbagLayer::OnWalletChanged(QVWallet*, WalletEvent event, int value, ValueChangedEvent how) {
    // A stack change carries its slot as value / 256, so 1283 lights up slot 5; the remainder is
    // not used here.
    constexpr int kPieces = 256;
    if (event == Wallet_SlotCountChanged) updateBagSlot();
    if (event == Wallet_SlotChanged) updateGoods(value);
    if (event == Wallet_StackChanged && how != ValueChanged_Silent && value > 0)
        showArrival(value / kPieces);
}

// Buying slots

unsigned CKitbagLayer::GetFirstLockPage() const {
    // Pages count from 0: with 40 open slots and 20 on a page, the first locked slot is on page 2.
    // An empty page size gives 0 instead of a division by zero.
    const unsigned onPage = pages_->getUnitCountsPerGridPage();
    return onPage ? unsigned(wallet_->get_SlotCount()) / onPage : 0;
}

/** Called when the player has pressed a locked slot. */
void CKitbagLayer::OnItemIconChange(int slot) {
    constexpr unsigned kSlotsAtOnce = 5;
    const auto hero = leadHero();
    if (!hero || slot < wallet_->get_SlotCount()) return;
    // Whichever locked slot was pressed, the grid turns to the page where the next slots will
    // open, and the same number is asked for.
    if (pages_->getChoosedPageIndex() != GetFirstLockPage())
        pages_->setChoosedPageIndex(GetFirstLockPage(), true, true);
    hero->PressBackPackAdd(kSlotsAtOnce);
}

// Money and buttons

void CKitbagLayer::OnMoneyChanged(MoneyClassify kind, int amount, int change, ValueChangedEvent) {
    showChangedMoney(paperMoney_.get(), ingots_.get(), kind, amount, change);
}

void CKitbagLayer::btnSortBagCallback(pane::Object*) {
    // Nothing is moved here; the cells change when the wallet reports it to OnWalletChanged.
    if (wallet_) Request::SortWallet(int32_t(wallet_->get_Classify()));
}

} // namespace Hollowmere
