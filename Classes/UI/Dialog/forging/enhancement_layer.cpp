/*
 * Holds what the tabs around the equipment have in common: the column of units, the grid of worn
 * pieces, the money counters and the change between tabs. A unit chosen in the column arrives in
 * showUnit, which follows that unit's worn wallet and redraws the grid; a tapped cell arrives in
 * chooseSlot. Both end in updateEquipmentData. The column's unit and slot_ together name the
 * chosen piece. initAfterCreate has to run before the dialog is shown, since showing it chooses a
 * unit and counts on the subscription made there.
 */
#include "Classes/UI/Dialog/forging/enhancement_layer.h"

#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/game_actions.h"
#include "Classes/UI/Controller/money_text.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/Controller/popup_layer.h"
#include "Classes/UI/Controller/second_tap.h"
#include "Classes/UI/Controller/tab_bars.h"
#include "Classes/UI/Dialog/magic_equipment/magic_equip_layer.h"
#include "Classes/UI/Dialog/main_screen/leave_for.h"
#include "Classes/UI/Dialog/messages/message_layer.h"
#include "Classes/UI/GameControls/icon_value_ctl.h"
#include "Classes/UI/GameControls/unit_column.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/att/item_rules.h"
#include "Classes/att/mission_attributes.h"
#include "Classes/netpkt/hero_records.h"
#include "Classes/netpkt/keep_alive.h"
#include "Classes/netpkt/requests.h"
#include "Classes/rules/opening_rules.h"
#include "Classes/rules/plain_equipment.h"
#include "Classes/subject/wanted_piece.h"
#include "framework/translation.h"

#include <algorithm>

namespace Hollowmere {

namespace {

/** The best goods in the backpack that the unit could wear there, or none. */
std::shared_ptr<QVGoods> findInBag(const QVEquipableUnit& wearer, size_t slot) {
    // The backpack is the hero's, whoever the wearer is. Slot, level and profession must fit, then
    // the highest value wins and the earlier piece on a tie. Without a battle record, a hero or a
    // backpack the loop doesn't run and the result is null.
    const auto* record = wearer.get_BattleAttribute();
    const auto hero = leadHero();
    const auto bag = hero ? hero->get_Wallet(Wallet_Backpack) : nullptr;
    std::shared_ptr<QVGoods> best;
    for (size_t i = 0; record && bag && i < size_t(bag->get_SlotCount()); ++i) {
        const auto goods = (*bag)[i];
        if (goods && size_t(goods->Attribute->Slot) == slot &&
            int64_t(goods->Attribute->RequireLevel) <= wearer.get_Level() &&
            AllowsProfession(goods->Attribute->RequireProf, record->Profession) &&
            (!best || goods->getValue().value > best->getValue().value))
            best = goods;
    }
    return best;
}

/** The quest that will give something to wear there, or null. Quests only think of the hero. */
const MissionAttribute* questThatFills(const QVEquipableUnit& wearer, size_t slot) {
    if (wearer.RankId != 0) return nullptr;
    // Looks for the quest by the same plain piece that the forge would offer for the slot, so the
    // advice to wait concerns exactly what the player is about to buy.
    const auto* item =
        FindPlainEquipment(slot, wearer.get_Level(), wearer.get_BattleAttribute()->Profession);
    return item ? QuestThatWillGive(*item) : nullptr;
}

} // namespace

// Sends the purchase without looking at the backpack or at quests; fillSlot does that beforehand.
void _QuickBuyEquipment(int unit, int slot) {
    Request::BuyEquipment(unit, slot);
}

const LayoutNeeds EnhancementLayer::kTabs =
    NeedsOf<EnhancementLayer>("enhancement")
        .part(8501, &EnhancementLayer::tabs_)
        .part(8513, &EnhancementLayer::locks_)
        .callback("btnClose", &EnhancementLayer::btnCloseCallback)
        .callback("btnQuestion", &EnhancementLayer::btnQuestionCallback)
        .callback("btnTabForge", &EnhancementLayer::btnTabForge)
        .callback("btnTabGem", &EnhancementLayer::btnTabGem)
        .callback("btnTabMagicEquip", &EnhancementLayer::btnTabMagicEquip)
        .callback("btnTabGhostsoul", &EnhancementLayer::btnTabGhostsoul);

// Makes one cell for each slot from first_ to last_, with the slot as its tag: the grid, the taps
// and the purchase all read the slot back from there. The subscriptions are kept in members,
// because showUnit and OnMoneyChanged are called through them for as long as the dialog lives.
bool EnhancementLayer::initAfterCreate() {
    slot_ = first_;
    if (equipment_) {
        for (int slot = first_; slot <= last_; ++slot) {
            auto* cell = makeFromLayout<EquipmentForgeLevCtl>(equipment_.get());
            if (!cell) break;
            cell->setMark(("worn_mark" + std::to_string(slot)).c_str());
            cell->setListener({this, &EnhancementLayer::OnEquipClicked});
            equipment_->addUnit(cell, unsigned(slot - first_), slot, false);
        }
        equipment_->placeUnits(false);
    }
    if (units_) ofUnits_ = units_->UnitChosen.subscribe({this, &EnhancementLayer::showUnit});
    if (const auto hero = leadHero())
        ofMoney_ = hero->CurrencyChanged.subscribe({this, &EnhancementLayer::OnMoneyChanged});
    return true;
}

// Tells a real appearance from a repeated call, which must not refill the column. The old state
// has to be read before the base class changes it.
void EnhancementLayer::setVisible(bool shown) {
    const bool appears = shown && !visible();
    CommonFullScreenFuncLayer::setVisible(shown);
    // A hidden dialog doesn't follow the worn equipment. Only showUnit subscribes again, which is
    // why the chosen unit is chosen once more on the next appearance.
    if (!shown) ofWorn_.reset();
    if (!appears) return;
    if (const auto hero = leadHero())
        for (const auto kind : {Money_Paper, Money_Ingots, Money_GhostCrystals})
            showMoney(kind, hero->get_Currency(kind), false);
    if (units_) {
        units_->refill();
        // Comes after the base class has made the dialog visible, for showUnit sets the hero's
        // current unit only while it is.
        units_->choose(units_->chosen());
    }
    if (tabs_) tabs_->setActiveBtnByTag(tab_);
    showLocks();
}

void EnhancementLayer::showLocks() {
    // In the order of the labels in locks_, with an entry for each of them; the forge itself has
    // no lock. A label disappears as soon as the level is reached: for a way that opens at 20 it
    // is shown at 19 and hidden at 20.
    constexpr Feature kLocked[] = {Feature::Gems, Feature::MagicEquipment, Feature::GhostSouls};
    const auto hero = leadHero();
    for (size_t tab = 0; hero && tab < locks_.size(); ++tab) {
        const int level = OpeningLevel(kLocked[tab]);
        SetText(locks_[tab], PYX::FormatTranslated("%d级 ", level));
        SetShown(locks_[tab].get(), hero->get_Level() < level);
    }
}

// Units and their equipment

void EnhancementLayer::OnBuddyClicked(int index, unsigned event) {
    // Only event 1 chooses. An index for which the hero has no unit is ignored, and so is the unit
    // that is already chosen.
    const auto hero = leadHero();
    const bool known = index >= 0 && hero && hero->get_EquipableUnit(unsigned(index));
    if (event == 1 && known && units_ && index != units_->chosen()) units_->choose(index);
}

std::shared_ptr<QVEquipableUnit> EnhancementLayer::unit() const {
    return units_ ? units_->unit() : nullptr;
}

// Null if no unit is chosen as well as if the slot is empty; callers that need to know which must
// ask unit(), too.
std::shared_ptr<QVGoods> EnhancementLayer::chosenGoods() const {
    const auto wearer = unit();
    return wearer ? wearer->get_Goods(Wallet_Worn, size_t(slot_)) : nullptr;
}

void EnhancementLayer::showUnit(const std::shared_ptr<QVEquipableUnit>& wearer) {
    // Comes first, so that the previous wearer's wallet no longer redraws the grid, even if the
    // new wearer is null.
    ofWorn_.reset();
    if (wearer && visible())
        leadHero()->curEquipUnitIndex = unsigned(wearer->RankId); // the pop-ups use this unit
    if (const auto worn = wearer ? wearer->get_Wallet(Wallet_Worn) : nullptr)
        ofWorn_ = worn->WalletChanged.subscribe({this, &EnhancementLayer::OnWalletChanged});
    // An empty slot was chosen for another wearer.
    for (int slot = first_; wearer && !chosenGoods() && slot <= last_; ++slot)
        if (wearer->get_Goods(Wallet_Worn, size_t(slot))) slot_ = slot;
    updateEquipmentGrid();
}

void EnhancementLayer::updateEquipmentGrid() {
    const auto wearer = unit();
    const WantedPiece wanted = FindWantedPiece();
    for (pane::Node* node : equipment_ ? equipment_->units() : std::vector<pane::Node*>()) {
        auto* cell = dynamic_cast<EquipmentForgeLevCtl*>(node);
        if (!cell) continue;
        const auto slot = size_t(cell->tag());
        const auto goods = wearer ? wearer->get_Goods(Wallet_Worn, slot) : nullptr;
        cell->setData(goods, popupParent(), context_);
        // The record is only fetched for an empty slot of a known wearer, so filled cells get no
        // offer. A piece in the backpack goes before an offer from the forge, in the same order in
        // which fillSlot acts on the tap.
        if (const auto* record = wearer && !goods ? wearer->get_BattleAttribute() : nullptr) {
            if (findInBag(*wearer, slot))
                cell->showInBag();
            else
                cell->setOffer(FindPlainEquipment(slot, wearer->get_Level(), record->Profession),
                               questThatFills(*wearer, slot));
        }
        cell->setWanted(wanted.wearer == wearer && wanted.slot == cell->tag());
        cell->setChosen(cell->tag() == slot_);
    }
    updateEquipmentData();
}

// Moves the mark and refreshes the details without giving the cells new data, as the worn pieces
// themselves haven't changed.
void EnhancementLayer::chooseSlot(int slot) {
    slot_ = slot;
    for (pane::Node* node : equipment_ ? equipment_->units() : std::vector<pane::Node*>())
        if (auto* cell = dynamic_cast<EquipmentForgeLevCtl*>(node))
            cell->setChosen(cell->tag() == slot);
    updateEquipmentData();
}

// Finds the next place where work can go on, and returns the present one if it still has room, if
// nothing else has, or if the dialog is hidden. It may choose another unit, but the place is only
// returned: the caller has to set it.
int EnhancementLayer::findRoom(int present, int first, int last, HasRoom hasRoom) {
    const auto hero = leadHero();
    if (!visible() || !hero || !unit() || hasRoom(*unit(), present)) return present;
    const unsigned count = units_->getUnitCounts();
    unsigned start = 0;
    while (start < count && units_->getUnit(start)->tag() != units_->chosen()) ++start;
    // Goes once around the column, beginning with the chosen unit: with four units and the second
    // chosen, the order is 1, 2, 3, 0. The first turn is the chosen unit itself, which therefore
    // isn't chosen again.
    for (unsigned i = 0; i < count; ++i) {
        const int index = units_->getUnit((start + i) % count)->tag();
        const auto wearer = hero->get_EquipableUnit(unsigned(index));
        for (int place = first; wearer && place <= last; ++place) {
            if (!hasRoom(*wearer, place)) continue;
            if (i) units_->choose(index);
            return place;
        }
    }
    return present;
}

/** Whether something above the dialog needs the player's attention. */
static bool isInterrupted(const pane::Node& popupParent) {
    return MessageLayer::isOpen() ||
           std::ranges::any_of(popupParent.children(), [](const pane::Node* child) {
               return child->visible() && dynamic_cast<const PopupLayer*>(child);
           });
}

void EnhancementLayer::goOnAfter(float seconds) {
    // Remembers wearer and place, and goes on only if both are still the same when the time is up,
    // so a player who has turned to something else isn't disturbed. The wearer's pointer is only
    // compared, never followed, so it doesn't matter if the unit is gone by then.
    const auto check = [this, wearer = unit().get(), chosen = place()] {
        if (visible() && unit().get() == wearer && place() == chosen &&
            !isInterrupted(*popupParent()))
            goOn();
    };
    runAfter(*this, seconds, InvokeAction::create(check));
}

void EnhancementLayer::OnEquipClicked(pane::Node* cell) {
    if (cell) chooseSlot(cell->tag());
}

void EnhancementLayer::btnBuyEquip(pane::Object* button) {
    const ListCell* cell = ListCell::around(button);
    const auto wearer = unit();
    if (!cell || !wearer) return;
    const int slot = cell->tag();
    // Has to be read before the slot is filled, because afterwards the search may already name
    // another piece. Only a purchase of the wanted piece leads on to the next wearer.
    const WantedPiece wanted = FindWantedPiece();
    fillSlot(*wearer, slot);
    if (wanted.wearer != wearer || wanted.slot != slot) return;
    // The quest may want the same for the next companion.
    WhenAllIsAnswered([dialog = pane::Weak<EnhancementLayer>(this)] {
        // Asked after the answers have arrived, when the new piece is counted. The dialog may have
        // been closed meanwhile, hence the weak pointer, and it only turns to a wearer whose
        // wanted slot is still empty.
        const WantedPiece next = FindWantedPiece();
        if (dialog && dialog->visible() && next.wearer &&
            !next.wearer->get_Goods(Wallet_Worn, size_t(next.slot))) {
            SecondTap::rest(); // a second tap would buy for him, too
            dialog->units_->choose(int(next.wearer->RankId));
        }
    });
}

/** From the backpack if possible, otherwise by a purchase. */
void EnhancementLayer::fillSlot(QVEquipableUnit& wearer, int slot) {
    // Goods that are already owned cost nothing, so they are put on without a question. The
    // message about a quest can only come up for the hero, since questThatFills returns null for
    // companions, whose pieces are bought at once.
    if (const auto goods = findInBag(wearer, size_t(slot))) {
        wearer.sendUse(goods->PacketSlot, goods->PacketWallet, NetPacket_WalletUseGoods::kWear);
        return;
    }
    const int unit = units_->chosen();
    const MissionAttribute* quest = questThatFills(wearer, size_t(slot));
    if (!quest) return _QuickBuyEquipment(unit, slot);
    adviseToWait(*quest, unit, slot);
}

/** The first button, which catches the eye, is what she advises; the back key means it, too. */
void EnhancementLayer::adviseToWait(const MissionAttribute& quest, int unit, int slot) {
    MessageLayer* box = MessageLayer::create(
        PYX::FormatTranslated("任务“%s”会送你一件，不急就不用买。", quest.Name.c_str()),
        Message_Button1 | Message_Button2, TR("不急着买"));
    if (!box) return;
    box->setBtnText(Message_Button1, TR("再等等"));
    box->setBtnText(Message_Button2, TR("现在就买"));
    box->setDefaultCallback(Message_Button1);
    box->makeRoomForTap();
    // Unit and slot are copied, so the purchase is for the piece the player was asked about, even
    // if another is chosen by then. The result is a set of bits; without that of the second button
    // nothing is bought.
    box->m_closeDelegate = [dialog = pane::Weak<EnhancementLayer>(this), unit,
                            slot](unsigned result) {
        if (dialog && result & Message_Button2) _QuickBuyEquipment(unit, slot);
    };
}

// A cleared wallet ends the subscription. Otherwise only changes between first_ and last_ matter;
// a negative slot names no single place, so it redraws the grid but never moves the choice.
void EnhancementLayer::OnWalletChanged(QVWallet*, WalletEvent event, int slot, ValueChangedEvent) {
    if (event == Wallet_Cleared) return ofWorn_.reset();
    if (event != Wallet_SlotChanged || (slot >= 0 && (slot < first_ || slot > last_))) return;
    onWornChanged(slot);
    // The choice moves only if its own slot is empty, so a piece put on elsewhere doesn't take the
    // player away from the one he is working on.
    if (slot >= 0 && !chosenGoods() && unit() && unit()->get_Goods(Wallet_Worn, size_t(slot)))
        slot_ = slot; // the piece that was just put on
    updateEquipmentGrid();
}

void EnhancementLayer::OnMoneyChanged(MoneyClassify kind, int amount, int change,
                                      ValueChangedEvent) {
    // The counter is kept up to date even while the dialog is hidden, and it blinks only when
    // money was spent. The details can wait, for an appearance refreshes them.
    showMoney(kind, amount, change < 0);
    if (visible()) updateEquipmentData(); // prices are red while they can't be paid
}

// Null for a kind of money without a counter here, which showMoney then ignores.
IconValueCtl* EnhancementLayer::counterOf(MoneyClassify kind) const {
    return (kind == Money_Paper           ? paperMoney_
            : kind == Money_Ingots        ? ingots_
            : kind == Money_GhostCrystals ? crystals_
                                          : pane::Weak<IconValueCtl>())
        .get();
}

void EnhancementLayer::showMoney(MoneyClassify kind, int amount, bool fell) {
    IconValueCtl* shown = counterOf(kind);
    if (!shown) return;
    shown->setString(MoneyConvert(amount));
    if (fell) shown->blink();
}

// Other dialogs

void EnhancementLayer::goTo(Tab tab, bool isOpen,
                            const std::function<void(CMainGameLayer&)>& open) {
    // A tap on the dialog's own tab does nothing. If the other one is still closed, the bar is set
    // back to the tab that is really shown.
    if (tab == tab_) return;
    if (isOpen)
        leaveFor(this, open);
    else if (tabs_)
        tabs_->setActiveBtnByTag(tab_);
}

int EnhancementLayer::chosenUnit() const {
    return units_ ? units_->chosen() : UnitColumn::kNobody;
}

void EnhancementLayer::btnTabForge(pane::Object*) {
    // Like the other tabs, hands the chosen unit over by number, so that the next dialog opens
    // with the same unit and the function needs nothing from this one.
    goTo(kForgeTab, true,
         [unit = chosenUnit()](CMainGameLayer& display) { display.openEquipForgeDialg(unit); });
}

void EnhancementLayer::btnTabGem(pane::Object*) {
    goTo(kGemTab, GameWorld::shared()->checkSpecFuncOpen(0, true),
         [unit = chosenUnit()](CMainGameLayer& display) { display.openEquipGemDialg(unit); });
}

void EnhancementLayer::btnTabMagicEquip(pane::Object*) {
    goTo(kMagicTab,
         GameWorld::shared()->checkMainBtnFuncOpen(functionOf(Feature::MagicEquipment), true),
         [unit = chosenUnit()](CMainGameLayer& display) {
             // This dialog takes no unit when it opens, so the unit is chosen afterwards through
             // OnBuddyClicked, with the event 1 that stands for a choice.
             display.openMagicEquipDialg();
             if (auto* magic = display.getMagicEquipLayer(true)) magic->OnBuddyClicked(unit, 1);
         });
}

void EnhancementLayer::btnTabGhostsoul(pane::Object*) {
    goTo(kSoulTab, GameWorld::shared()->checkMainBtnFuncOpen(functionOf(Feature::GhostSouls), true),
         [unit = chosenUnit()](CMainGameLayer& display) { display.openGhostSouls(false, unit); });
}

} // namespace Hollowmere
