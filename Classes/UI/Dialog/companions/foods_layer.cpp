/*
 * Feeds elixirs to the selected unit. The column of units says who eats, tab_ which statistic
 * grows, and the row which elixir is taken. A click or a held button ends in eat(), which only
 * sends a request; the screen changes when the backpack or the foods subject reports back. These
 * events, like a change of unit or tab, lead to updateFoodsDetail(), which redraws tabs and rows
 * from the present state and so sets the buttons that eatWhileHeld() goes by.
 */
#include "Classes/UI/Dialog/companions/foods_layer.h"

#include "Classes/UI/Controller/common_buttons.h"
#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/Controller/tab_bars.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/Dialog/companions/foods_role_layer.h"
#include "Classes/UI/GameControls/goods_actions.h"
#include "Classes/UI/GameControls/play_effect.h"
#include "Classes/UI/GameControls/unit_column.h"
#include "Classes/application/lead_hero.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/item_effectors.h"
#include "Classes/att/role_attributes.h"
#include "Classes/netpkt/hero_records.h"
#include "Classes/subject/foods_subject.h"
#include "Classes/subject/team_order.h"
#include "framework/translation.h"

#include <algorithm>

namespace Hollowmere {

namespace {
// Base tags: a tab has 18100 plus its kind, a row 18200 plus its place in the table of foods.
constexpr int kFirstTab = 18100, kFirstRow = 18200;
constexpr int kMark = 1; // in a tab: something in it is of use

/** Whether the backpack holds elixirs of this kind that the unit needs and can eat. */
bool isServed(const QVEquipableUnit& eater, int kind) {
    return BackpackHolds([&](const QVGoods& goods) {
        // Goods with another effector give null here and are passed over. The level of the elixir
        // is not compared, so one of another row counts too.
        const auto* elixir =
            dynamic_cast<const Item_Foods_Effector*>(goods.Attribute->Effector.get());
        return elixir && elixir->Classify == kind && Strengthens(eater, goods);
    });
}

bool isEdible(const FoodsRoleLayer* row) {
    // A hidden row is not refreshed, so its button may still be enabled from before.
    return row && row->visible() && row->button()->enabled();
}

} // namespace

const LayoutNeeds FoodsLayer::kNeeds =
    NeedsOf<FoodsLayer>("ui/config/ui_config_foods.xml")
        .part(18001, &FoodsLayer::units_)
        .part(18003, &FoodsLayer::tabs_)
        .part(18004, &FoodsLayer::roles_)
        .part(18005, &FoodsLayer::furnace_)
        .part(18006, &FoodsLayer::use_)
        .part(18007, &FoodsLayer::holds_)
        .part(kFirstTab, &FoodsLayer::tabLabels_)
        .callback("btnTabSwitchFoods", &FoodsLayer::onTabSwitchFoods);

bool FoodsLayer::initAfterCreate() {
    for (unsigned food = 0; roles_ && food < roleRows_.size(); ++food) {
        auto* row = makeFromLayout<FoodsRoleLayer>(roles_.get());
        // A row that cannot be made leaves null in roleRows_; the others keep their places.
        if (!row) continue;
        row->setOwner(food, this);
        roles_->addUnit(row, food, kFirstRow + int(food), false);
        roleRows_[food] = row;
    }
    if (roles_) roles_->placeUnits(false);
    collectFoods();
    // Scheduled once and not stopped on hiding, so eatWhileHeld() has to ask for visible() itself.
    schedule(&FoodsLayer::eatWhileHeld);
    if (units_) ofUnits_ = units_->UnitChosen.subscribe({this, &FoodsLayer::onUnitChosen});
    return true;
}

/** If several items belong to one place, the last one is used. */
void FoodsLayer::collectFoods() {
    for (const auto& item : theAtt.List<ItemAttribute>().Records()) {
        // Exists() has to come first, because both numbers are then used as indexes.
        const auto* food = dynamic_cast<const Item_Foods_Effector*>(item->Effector.get());
        if (food && EatenFoods::Exists(food->Classify, food->Lev))
            foodItems_[size_t(food->Classify)][food->Lev] = item.get();
    }
}

void FoodsLayer::setVisible(bool shown) {
    const bool appears = shown && !visible();
    CommonFullScreenFuncLayer::setVisible(shown);
    if (!shown) {
        ofBackpack_.reset();
        ofFoods_.reset();
    }
    if (!appears) return;
    if (const auto backpack = leadHero() ? leadHero()->get_Wallet(Wallet_Backpack) : nullptr)
        ofBackpack_ = backpack->WalletChanged.subscribe({this, &FoodsLayer::onWalletChanged});
    if (const auto foods = heroSubject<QVFoodsSubject>())
        ofFoods_ = foods->FoodsChanged.subscribe({this, &FoodsLayer::onFoodsChanged});
    if (tabs_) tabs_->activateBtn(unsigned(tab_), false);
    if (!units_) return;
    units_->refill();
    // Choosing the same unit again is what fills the details: this relies on UnitChosen leading to
    // updateFoodsDetail(), which is not called here.
    units_->choose(units_->chosen());
}

void FoodsLayer::SwitchTab(int tab) {
    if (tab == tab_ || tab < 0 || tab >= int(EatenFoods::kKinds)) return;
    tab_ = tab;
    if (tabs_) tabs_->activateBtn(unsigned(tab), false);
    updateFoodsDetail();
}

void FoodsLayer::ChooseUnit(int unit) {
    if (units_) units_->choose(unit);
}

void FoodsLayer::onTabSwitchFoods(pane::Object* sender) {
    const auto* button = dynamic_cast<pane::Node*>(sender);
    // The tag 18102 gives tab 2; a sender that is no node gives -1 and is ignored.
    const int tab = button ? button->tag() - kFirstTab : -1;
    if (tab < 0 || tab >= int(EatenFoods::kKinds)) return;
    tab_ = tab;
    updateFoodsDetail();
}

void FoodsLayer::updateFoodsDetail() {
    const auto hero = leadHero();
    const auto foods = heroSubject<QVFoodsSubject>();
    const auto eaten = foods && units_ ? foods->getUnit(units_->unit()) : nullptr;
    if (!eaten) return;
    // Kept for onFoodsChanged(), which works out the gain from it.
    total_ = eaten->getTotalValue(FoodsClassify(tab_));
    tellUse();
    // Indexed by FoodsClassify, as are the texts in tellUse() and kRaised; a new kind needs an
    // entry in all three.
    const char* const names[] = {TR("气力"), TR("身法"), TR("灵根"), TR("生命")};
    bool anyServed = false;
    for (size_t kind = 0; kind < tabLabels_.size(); ++kind) {
        if (!tabLabels_[kind]) continue;
        const bool served = isServed(*units_->unit(), int(kind));
        anyServed |= served;
        tabLabels_[kind]->setString(PYX::FormatTranslated(
            " %s +%d", names[kind], eaten->getTotalValue(FoodsClassify(kind))));
        SetShown(tabLabels_[kind]->childByTag(kMark), served);
    }
    SetShown(holds_, anyServed);
    for (size_t food = 0; food < roleRows_.size(); ++food) {
        if (!roleRows_[food]) continue;
        // The hero's level counts even when a companion eats.
        const bool known =
            food < theAtt.Foods.size() && hero->get_Level() >= theAtt.Foods[food].RequireLevel();
        roleRows_[food]->setVisible(known);
        if (known)
            roleRows_[food]->refreshData(*eaten, FoodsClassify(tab_),
                                         foodItems_[size_t(tab_)][food]);
    }
}

/** Players would otherwise feed strength to somebody who fights with magic. */
void FoodsLayer::tellUse() {
    const char* const uses[] = {TR("物攻和物防都长"), TR("出手更快"), TR("法攻和法防都长"),
                                TR("能多挨几下打")};
    const auto eater = units_->unit();
    if (!eater) return;
    pyx_singlebyte::XString text = uses[tab_];
    if (tab_ == Foods_Strenth || tab_ == Foods_Intelligence)
        text +=
            PYX::FormatTranslated(NeedsElixirs(*eater, tab_) ? "\n%s打人全靠它" : "\n%s打人不靠它",
                                  eater->get_Name().c_str());
    SetText(use_, text);
}

void FoodsLayer::onEatFoods(unsigned food) {
    // The click that ends a held press is dropped, or letting go would eat one more.
    if (!press_.endsWithClick()) eat(food);
}

/** As long as a button is held, one elixir after the other is eaten: first those of the button,
 *  then all that the team needs. */
void FoodsLayer::eatWhileHeld(float seconds) {
    const auto held = std::ranges::find_if(
        roleRows_, [](const FoodsRoleLayer* row) { return row && HeldPress::isOn(row->button()); });
    const auto eater = units_ ? units_->unit() : nullptr;
    // Reached when nothing is held, too. The code below reads *held, so it relies on isDue()
    // returning false then.
    if (!press_.isDue(visible() && eater && held != roleRows_.end(), seconds)) return;
    // The held button's own elixirs are eaten whether needed or not, since the player asked for
    // them; those of other rows must pass isServed(). Holding a row with 2 left eats these, goes
    // on with the first edible row if the unit still needs this kind, then turns to another tab or
    // unit, and stops when nobody needs more.
    const auto next = isEdible(*held) ? held : std::ranges::find_if(roleRows_, isEdible);
    const bool isMeant = next == held || isServed(*eater, tab_);
    if (next != roleRows_.end() && isMeant)
        eat(unsigned(next - roleRows_.begin()));
    else if (!turnToNeeded()) // the player sees first who eats next
        return press_.stop();
    // Counts for a turn to another tab or unit too, so nothing is eaten in the same step.
    press_.acted();
}

/** Shows elixirs that somebody of the team still needs, if there are any. */
bool FoodsLayer::turnToNeeded() {
    const auto hero = leadHero();
    // The selected unit comes first, so that the choice moves on only when it needs nothing
    // itself. It may occur twice, which changes nothing in the result.
    std::vector<Unit> eaters{units_->unit()};
    for (const TeamMember& member : TeamInOrder(hero, hero->get_Buddies()))
        if (member.fights) eaters.push_back(member.unit);
    for (const Unit& eater : eaters)
        for (int kind = 0; kind < int(EatenFoods::kKinds); ++kind) {
            if (!isServed(*eater, kind)) continue;
            // If the tab stays the same, SwitchTab() returns early and the redrawing is left to
            // UnitChosen.
            if (eater != units_->unit()) units_->choose(int(eater->RankId));
            SwitchTab(kind);
            return true;
        }
    return false;
}

/** Gives the selected unit an elixir of the present tab. */
void FoodsLayer::eat(unsigned food) {
    const auto backpack = leadHero() ? leadHero()->get_Wallet(Wallet_Backpack) : nullptr;
    const auto eater = units_ ? units_->unit() : nullptr;
    ItemAttribute* item = foodItems_[size_t(tab_)][food];
    // Looked up anew for each elixir, since the slots change as they are emptied; with -1 nothing
    // is sent.
    const int slot = backpack && item ? backpack->FindFirstSlot(item) : -1;
    if (eater && slot >= 0)
        eater->sendUse(unsigned(slot), Wallet_Backpack, NetPacket_WalletUseGoods::kUse);
}

void FoodsLayer::onWalletChanged(QVWallet*, WalletEvent event, int, ValueChangedEvent) {
    if (event == Wallet_SlotChanged) updateFoodsDetail();
}

void FoodsLayer::onFoodsChanged(QVFoodsSubject*, const Unit& unit, FoodsClassify kind, unsigned) {
    static constexpr BattleDataClassify kRaised[] = {BattleData_Strenth, BattleData_Dexterity,
                                                     BattleData_Intelligence, BattleData_MaxLife};
    if (!units_ || unit != units_->unit() || kind != tab_) return;
    // Must be read before updateFoodsDetail() overwrites total_: 120 before and 135 after plays a
    // gain of 15.
    const int before = total_;
    updateFoodsDetail();
    if (total_ > before) playGain(furnace_.get(), kRaised[kind], total_ - before);
}

} // namespace Hollowmere
