/*
 * Keeps one selected group, group_, for the chosen unit, and redraws it through showGroup, where
 * both updateEquipmentData and setChooseEquipSlot end. A soul is put on by a tap on a free hole
 * (fill), by holding such a hole (fillWhileHeld) or from the bag (btnBag_Equip). The three meet in
 * putOn, which sends a request for group_ to the server. When the worn goods have changed,
 * onWornChanged uses fillsHole_ to decide whether to go on to another group. The bag, the page of
 * draws and the trio are made in initAfterCreate and held by weak pointers, which are tested
 * before use.
 */
#include "Classes/UI/Dialog/ghost_souls/ghost_soul_layer.h"

#include "Classes/UI/Controller/common_buttons.h"
#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/cover.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/Controller/second_tap.h"
#include "Classes/UI/Controller/touch_flags.h"
#include "Classes/UI/Dialog/ghost_souls/ghost_soul_bag.h"
#include "Classes/UI/Dialog/ghost_souls/ghost_soul_condition_layer.h"
#include "Classes/UI/Dialog/ghost_souls/ghost_soul_draw.h"
#include "Classes/UI/Dialog/ghost_souls/ghost_soul_open_slot_layer.h"
#include "Classes/UI/Dialog/ghost_souls/ghost_soul_take_off.h"
#include "Classes/UI/Dialog/ghost_souls/ghost_soul_trio.h"
#include "Classes/UI/Dialog/ghost_souls/soul_group_cell.h"
#include "Classes/UI/Dialog/main_screen/growth_card.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/main_screen/main_game_scene.h"
#include "Classes/UI/GameControls/icon_value_ctl.h"
#include "Classes/UI/GameControls/statistic_ctls.h"
#include "Classes/UI/GameControls/text_colors.h"
#include "Classes/UI/GameControls/unit_column.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/goods_statistics.h"
#include "Classes/netpkt/hero_records.h"
#include "Classes/netpkt/requests.h"
#include "Classes/subject/free_places.h"
#include "Classes/subject/ghost_souls_subject.h"
#include "engine/motion_flow.h"
#include "engine/motion_ready.h"
#include "framework/translation.h"

#include <algorithm>
#include <cstdlib>
#include <utility>

namespace Hollowmere {

namespace {

constexpr float kSecondsToActivityCheck = 10;
constexpr float kSeen = 1; // seconds, for a soul that was just put on

// Gives null both for a sender that is no item icon and for an icon without goods, so the callers
// need a single test.
std::shared_ptr<QVGoods> goodsOf(pane::Object* sender) {
    const auto* icon = dynamic_cast<ItemIconCtl*>(sender);
    return icon ? icon->goods() : nullptr;
}

/** The level from which somebody can wear one of the souls; 0 for an empty bag. */
int levelForSouls(const QVWallet& bag) {
    // Here 0 means that no soul was found yet. The first level is therefore taken as it is, since
    // min would keep the 0. Souls for levels 30 and 45 give 30, which fill compares with the level
    // of the unit.
    uint32_t lowest = 0;
    for (size_t slot = 0; slot < size_t(bag.get_SlotCount()); ++slot)
        if (const auto soul = bag[slot])
            lowest = lowest ? std::min(lowest, soul->Attribute->RequireLevel)
                            : soul->Attribute->RequireLevel;
    return int(lowest);
}

} // namespace

// The names are those the layout asks for, and the method behind one may be called differently:
// btnJinJie runs btnLevelUpSoulSlot. Change the layout together with a name.
const LayoutNeeds GhostSoulLayer::kNeeds =
    NeedsOf<GhostSoulLayer>("ui/config/equip/ui_config_ghostsoul.xml")
        .with(kTabs)
        .part(116, &GhostSoulLayer::paperMoney_)
        .part(118, &GhostSoulLayer::ingots_)
        .part(119, &GhostSoulLayer::groupPanel_)
        .part(1020, &GhostSoulLayer::groups_)
        .part(1021, &GhostSoulLayer::units_)
        .part(5001, &GhostSoulLayer::groupTitle_)
        .part(5002, &GhostSoulLayer::raise_)
        .part(5003, &GhostSoulLayer::holes_)
        .part(5016, &GhostSoulLayer::nextTitle_)
        .part(5017, &GhostSoulLayer::nextBonus_)
        .part(5018, &GhostSoulLayer::raiseCost_)
        .part(5019, &GhostSoulLayer::firstStep_)
        .part(5020, &GhostSoulLayer::statistics_)
        .part(5031, &GhostSoulLayer::spirits_)
        .part(8600, &GhostSoulLayer::raiseMark_)
        .callback("btnTabRand", &GhostSoulLayer::btnTabRand)
        .callback("btnJinJie", &GhostSoulLayer::btnLevelUpSoulSlot)
        .callback("btnCondition", &GhostSoulLayer::btnCondition);

/** The callbacks of the icons and their pop-ups, which are not in the layout. */
MenuCallback GhostSoulLayer::getMenuSelectorFunc(const char* name) {
    static const LayoutNeeds kOfIcons =
        NeedsOf<GhostSoulLayer>("")
            .callback("itemcallback_SelGhostSoulSolt",
                      &GhostSoulLayer::itemcallback_SelGhostSoulSolt)
            .callback("itemcallback_DigGhostSoulHole",
                      &GhostSoulLayer::itemcallback_DigGhostSoulHole)
            .callback("itemcallback_GhostSoul_Equip", &GhostSoulLayer::btnBag_Equip)
            .callback("itemcallback_GhostSoul_LevelUp", &GhostSoulLayer::btnBag_LevelUp)
            .callback("itemcallback_GhostSoul_LevelUp_add", &GhostSoulLayer::btnBag_LevelUp_add);
    // Its own names go first; a name that is not in the table falls through to the base class.
    if (MenuCallback own = kOfIcons.callback(name)) return own;
    return EnhancementLayer::getMenuSelectorFunc(name);
}

bool GhostSoulLayer::initAfterCreate() {
    EnhancementLayer::initAfterCreate();
    // The group number becomes the tag of its cell, which btnSelectEquipSlot reads back to select
    // the group. If the layout yields no cell, the loop ends and the rest of the layer still
    // works.
    for (unsigned group = 0; groups_ && group < QVEquipableUnit::kSoulGroups; ++group) {
        auto* cell = makeFromLayout<SoulGroupCell>(groups_.get());
        if (!cell) break;
        cell->setListener({this, &GhostSoulLayer::btnSelectEquipSlot});
        groups_->addUnit(cell, group, int(group), false);
        cell->begin(group, popupParent());
    }
    if (groups_) groups_->placeUnits(false);
    for (const auto& hole : holes_) {
        if (!hole) continue;
        hole->setDescLayerParent(popupParent());
        hole->setTouchFlags(kTakesClicks); // a second tap is for the next hole
    }
    schedule(&GhostSoulLayer::fillWhileHeld);

    // The order of creation matters to visit, which hides the children that come before draw_. The
    // bag is made before the page of draws and so is left out under it; the trio is made after it
    // and still gets drawn.
    bag_ = makeFromLayout<GhostSoulBag>(this);
    if (bag_) {
        ofRaising_ = bag_->RaisingChanged.subscribe({this, &GhostSoulLayer::showRaisingGroup});
        bag_->initBag(popupParent());
        // The raised soul may be worn by the unit that was shown before.
        if (units_)
            ofUnits_ = units_->UnitChosen.subscribe([this](const UnitColumn::Unit&) {
                if (bag_) bag_->btnEatCancel(nullptr);
            });
    }
    draw_ = makeFromLayout<GhostSoulDraw>(this);
    trio_ = makeFromLayout<GhostSoulTrio>(this);
    for (pane::Node* later :
         {static_cast<pane::Node*>(draw_.get()), static_cast<pane::Node*>(trio_.get())})
        SetShown(later, false);
    // The listener is in place before the state is requested, so the changes that follow the
    // answer find it there.
    if (const auto hero = leadHero()) {
        ofBuddies_ = hero->BuddyChanged.subscribe({this, &GhostSoulLayer::OnBuddyChanged});
        Request::GhostSoulState();
    }
    // The delay stands first in the sequence, so the first check comes ten seconds after creation,
    // not at once.
    run(pane::Forever::create(
        pane::Sequence::create({pane::delay(kSecondsToActivityCheck),
                                pane::call({this, &GhostSoulLayer::ScheduleUpdate})})));
    return true;
}

void GhostSoulLayer::setVisible(bool shown) {
    // Both flags have to be taken before the base class changes visible(). When ComesBack() is
    // true, the selected group and unit stay as they were; otherwise the layer starts again with
    // group 0 and unit 0.
    const bool appears = shown && !visible(), opens = appears && !MainGameScene::ComesBack();
    if (opens) group_ = 0;
    // Souls whose announcement was lost are only seen in the bag.
    if (opens || (appears && draw_ && draw_->awaitsSouls())) btnTabLvUp(nullptr);
    // Whatever raising was left open in the bag is cancelled at each new appearance, even when the
    // group is kept.
    if (appears && bag_) bag_->btnEatCancel(nullptr);
    EnhancementLayer::setVisible(shown);
    if (opens && units_ && units_->chosen() != 0) units_->choose(0);
}

/** The page of draws covers the slots, whose pictures would be loaded for nothing. */
void GhostSoulLayer::visit() {
    // Collects only children that are visible now, so that the second loop does not reveal parts
    // that were hidden for their own reasons. The qualified call to Node::setVisible bypasses the
    // overrides, such as the one of this class, which resets pages and selections.
    std::vector<pane::Node*> below;
    if (draw_ && coversScreen(*draw_))
        for (pane::Node* child : children()) {
            if (child == draw_.get()) break;
            if (child->visible()) below.push_back(child);
        }
    // Only for this drawing: some parts do more when they are really hidden or shown.
    for (pane::Node* part : below) part->Node::setVisible(false);
    EnhancementLayer::visit();
    for (pane::Node* part : below) part->Node::setVisible(true);
}

void GhostSoulLayer::ScheduleUpdate() {
    if (const auto souls = heroSubject<QVGhostSoulSubject>())
        souls->ActivityStart(IsGhostSoulActivityStart());
}

void GhostSoulLayer::btnTabRand(pane::Object*) {
    SetShown(draw_.get(), true);
}

void GhostSoulLayer::btnTabLvUp(pane::Object*) {
    SetShown(draw_.get(), false);
}

bool GhostSoulLayer::isPlaying() const {
    return draw_ && draw_->isBusy();
}

void GhostSoulLayer::btnCloseCallback(pane::Object* sender) {
    // With the page of draws closed, this is the normal close. While souls fly, the press is
    // ignored; after that it takes the souls and goes back to the slots, so leaving the layer
    // needs another press.
    if (!draw_ || !draw_->visible()) return EnhancementLayer::btnCloseCallback(sender);
    if (draw_->isBusy()) return;
    draw_->btnMakeSureGet(nullptr);
    btnTabLvUp(nullptr);
}

// Slots of a unit

void GhostSoulLayer::updateEquipmentData() {
    const auto wearer = unit();
    if (!wearer) return;
    for (pane::Node* cell : groups_ ? groups_->units() : std::vector<pane::Node*>())
        if (auto* group = dynamic_cast<SoulGroupCell*>(cell)) group->show(*wearer);
    showGroup();
}

void GhostSoulLayer::onWornChanged(int) {
    if (bag_) bag_->onWornChanged();
    // Who can raise this group would pay for the next one instead.
    const bool mayRaise = raiseMark_ && raiseMark_->visible();
    // The exchange clears the flag even if the group can be raised, so one tap causes at most one
    // step onward. Souls chosen in the bag or put on by holding have cleared it in putOn already
    // and end here.
    if (std::exchange(fillsHole_, false) && !mayRaise) goOnAfter(kSeen);
}

/** After a hole was filled, the next one from the bag also finds a free hole. Who raises or draws
 *  souls by now stays with that. */
void GhostSoulLayer::goOn() {
    // A hidden group panel means that a soul is being raised, see showRaisingGroup.
    if ((draw_ && draw_->visible()) || (groupPanel_ && !groupPanel_->visible())) return;
    const auto bag = leadHero() ? leadHero()->get_Wallet(Wallet_GhostSouls) : nullptr;
    // A group counts only if it has a free hole and the bag has a soul for that very unit. With
    // just one of the two, the player would land on a group where nothing can be put on.
    if (bag && bag->get_NumItemSlot())
        setChooseEquipSlot(findRoom(group_, 0, QVEquipableUnit::kSoulGroups - 1,
                                    [](const QVEquipableUnit& unit, int group) {
                                        return FreeSoulHoles(unit, group) && BestSoulFor(unit);
                                    }));
}

void GhostSoulLayer::OnBuddyChanged(const std::shared_ptr<QVBuddyUnit>&, BuddyEvent event, int) {
    // A hidden layer does not redraw for changes of its units.
    if (event == Buddy_Modified && visible()) updateEquipmentData();
}

void GhostSoulLayer::btnSelectEquipSlot(pane::Node* cell) {
    if (cell) setChooseEquipSlot(cell->tag());
}

void GhostSoulLayer::itemcallback_SelGhostSoulSolt(pane::Object* icon) {
    // The same callback serves two kinds of icons. One inside a list cell selects the group of
    // that row; one of the three holes is found by comparing pointers, and its position is the
    // hole number, so the third icon gives 2. A hole with a soul does nothing here.
    if (const ListCell* cell = ListCell::around(icon)) return setChooseEquipSlot(cell->row());
    const auto hole = std::ranges::find(holes_, icon, &pane::Weak<ItemIconCtl>::get);
    if (hole != holes_.end() && !(*hole)->goods()) fill(unsigned(hole - holes_.begin()));
}

/** The best soul goes into the free hole. Who wants another one chooses it in the bag. */
void GhostSoulLayer::fill(unsigned hole) {
    const auto wearer = unit();
    const auto bag = leadHero()->get_Wallet(Wallet_GhostSouls);
    if (!wearer || !bag) return;
    // The order of the tests picks the most helpful reason. With souls for levels 30 and 45, a
    // unit of level 25 is told 30; a unit of level 35 passes that test and is told that the
    // remaining souls are of no use to it. An empty bag gives level 0 and reaches the last
    // message.
    if (!isOpen(*wearer, hole))
        inform(TR("铸魂升了阶，这个魂位就开"));
    else if (const auto soul = BestSoulFor(*wearer))
        fillsHole_ = putOn(*soul) || fillsHole_; // the first tap may still wait for its answer
    else if (const int level = levelForSouls(*bag); level > wearer->get_Level())
        inform(PYX::FormatTranslated("%s到%d级才戴得上", wearer->get_Name().c_str(), level));
    else if (bag->get_NumItemSlot())
        inform(PYX::FormatTranslated("剩下的魂魄，%s用不上", wearer->get_Name().c_str()));
    else
        inform(TR("还没有魂魄，先点聚魂"));
}

/** A free hole that is held goes on through all groups of the team. */
void GhostSoulLayer::fillWhileHeld(float seconds) {
    const auto wearer = unit();
    // A press has to start on a free, open hole. Once it has put on a soul, the hole under the
    // finger is full or belongs to another group, so hasActed() alone keeps the hold alive.
    ItemIconCtl* held = nullptr;
    for (unsigned hole = 0; visible() && wearer && hole < holes_.size(); ++hole)
        if (ItemIconCtl* icon = holes_[hole].get();
            press_.isOn(icon) && (press_.hasActed() || (!icon->goods() && isOpen(*wearer, hole))))
            held = icon;
    // isDue is called even with a null icon, when the layer is hidden or no hole is held.
    if (!press_.isDue(held, seconds)) return;
    // goOn may change the selection, so the unit is asked for again below instead of using wearer.
    // Without a free hole or a fitting soul the hold ends; a request that could not be sent only
    // skips this turn.
    goOn();
    const auto soul = FreeSoulHoles(*unit(), group_) ? BestSoulFor(*unit()) : nullptr;
    if (!soul) return press_.stop();
    if (!putOn(*soul)) return;
    press_.acted();
    // Otherwise letting go would count as a tap as well, and fill might put on one more soul.
    held->ignoreClick();
}

bool GhostSoulLayer::isOpen(const QVEquipableUnit& wearer, unsigned hole) const {
    return isOpen(wearer, hole, wearer.GetSpecSoulSlotLv(unsigned(group_)));
}

/** Whether the unit can use that hole of the shown group once the group has reached the level. */
bool GhostSoulLayer::isOpen(const QVEquipableUnit& wearer, unsigned hole, uint32_t level) const {
    // A missing row for this group, profession and level counts as closed.
    const auto* row =
        FindSoulCombination(unsigned(group_), wearer.get_BattleAttribute()->Profession, level);
    return row && row->IsOpen(hole);
}

void GhostSoulLayer::setChooseEquipSlot(int group) {
    // goOn may find the group that is already shown, which needs no redraw.
    if (group == group_) return;
    group_ = group;
    showGroup();
}

void GhostSoulLayer::showGroup() {
    for (pane::Node* node : groups_ ? groups_->units() : std::vector<pane::Node*>())
        if (auto* cell = dynamic_cast<SoulGroupCell*>(node)) cell->setChosen(cell->row() == group_);
    ShowSpirit(spirits_, group_);
    const auto wearer = unit();
    const BattleAttribute* record = wearer ? wearer->get_BattleAttribute() : nullptr;
    if (!record) return;
    // Stored levels start at 0 and shown tiers at 1, so level 2 appears as 3. The name of the unit
    // is left out when its RankId is 0.
    const uint32_t level = wearer->GetSpecSoulSlotLv(unsigned(group_));
    const int tier = int(level) + 1;
    SetText(groupTitle_, wearer->RankId
                             ? PYX::FormatTranslated("%s的%d阶%s", wearer->get_Name().c_str(), tier,
                                                     SoulSlotAttr(group_))
                             : PYX::FormatTranslated("%d阶%s", tier, SoulSlotAttr(group_)));
    // At the highest level there is no next tier, so its title, its bonus and the button are
    // hidden together.
    const bool more = level < kHighestSoulSlotLevel;
    for (const auto& part : {nextTitle_, raise_}) SetShown(part.get(), more);
    SetShown(nextBonus_.get(), more);
    // The bonus belongs to the level after the present one. It is divided by ten for display: 250
    // is passed on as 25.
    const auto* next = FindSoulCombination(unsigned(group_), record->Profession, level + 1);
    if (nextBonus_ && next) {
        nextBonus_->setData(BattleDataClassify(next->BonusStatistic()), next->Bonus() / 10);
        nextBonus_->setEnable(false);
    }
    VisibleJinjieAnima();
    showHoles(*wearer);
    showTier(*wearer, level);
}

void GhostSoulLayer::showTier(const QVEquipableUnit& wearer, uint32_t tier) {
    // Remembers the new state before any return, so the next call compares with what is shown now.
    // Only a higher tier of the same unit and group is celebrated; a first display or a switch to
    // a group of higher tier is not. The unit pointer serves for comparison and is never followed.
    const Shown before = std::exchange(shown_, {&wearer, group_, tier});
    if (before.unit != &wearer || before.group != group_ || tier <= before.tier) return;
    // Counts the open holes at a tier, 0 to 3, to show the gain: if the second hole opens between
    // the two tiers, the celebration shows 1 and 2.
    const auto holes = [&](uint32_t reached) {
        const auto* row = FindSoulCombination(unsigned(group_),
                                              wearer.get_BattleAttribute()->Profession, reached);
        return row ? int(row->IsOpen(0)) + int(row->IsOpen(1)) + int(row->IsOpen(2)) : 0;
    };
    SecondTap::rest(); // the next tier costs more
    celebrate({.title = PYX::FormatTranslated("%d阶%s", int(tier) + 1, SoulSlotAttr(group_)),
               .values = {{TR("魂位"), holes(before.tier), holes(tier)}},
               .picture = PYX::FormatGiven("ui/image/soul/spirit%d.png", "%d", group_ + 1)});
}

/** A closed hole shows when it opens. */
void GhostSoulLayer::showHoles(const QVEquipableUnit& wearer) {
    const auto group = unsigned(group_);
    for (unsigned hole = 0; hole < holes_.size(); ++hole) {
        // Searches upward from the present level for the first one that opens the hole. At level
        // 1, a hole that opens at level 3 ends with level 3 and is labelled with tier 4. If the
        // search reaches kSoulTiers, the label stays empty.
        const uint32_t now = wearer.GetSpecSoulSlotLv(group);
        uint32_t level = now;
        while (level < kSoulTiers && !isOpen(wearer, hole, level)) ++level;
        const bool isUsable = level == now;
        const XString text = isUsable ? XString(TR("可装备"))
                             : level < kSoulTiers
                                 ? PYX::FormatTranslated("%d阶\n开启", int(level) + 1)
                                 : XString();
        // The worn slots of a unit lie group after group: hole 2 of group 1 is kSoulGroupSlots + 2
        // places after EquipSlot_GhostSoul. putOn sends only the group, not the hole.
        const size_t slot = EquipSlot_GhostSoul + group * wearer.kSoulGroupSlots + hole;
        ShowSoulHole(holes_[hole].get(), statistics_[hole].get(),
                     wearer.get_Goods(Wallet_Worn, slot), wearer, text, isUsable);
    }
    // Has to follow the loop, since it looks at the goods in the hole icons. The hint concerns the
    // shown group alone; souls in other groups do not remove it.
    SetShown(firstStep_, CanWearSouls(wearer) && std::ranges::none_of(holes_, [](const auto& hole) {
                             return hole && hole->goods();
                         }));
}

/** The panel of the group and that of the raised soul use the same place. */
void GhostSoulLayer::showRaisingGroup(bool raisesSoul) {
    SetShown(groupPanel_.get(), !raisesSoul);
}

void GhostSoulLayer::btnLevelUpSoulSlot(pane::Object*) {
    if (const auto wearer = unit()) wearer->GhostSoulSlotLevelUp(unsigned(group_));
    VisibleJinjieAnima();
}

void GhostSoulLayer::VisibleJinjieAnima() {
    // The test also writes the needed amount into this variable. Without a unit it stays 0, and
    // showRaiseCost then hides the cost.
    int needed = 0;
    const auto wearer = unit();
    SetShown(raiseMark_.get(),
             wearer && wearer->GhostSoulSlot_TestLevelUp(unsigned(group_), needed, false));
    showRaiseCost(needed);
}

/** Shows what the hero owns of the material, and what the next tier takes. The pop-up of the
 *  material tells where to get more. */
void GhostSoulLayer::showRaiseCost(int needed) {
    const auto souls = heroSubject<QVGhostSoulSubject>();
    auto* material = souls ? theAtt.Find<ItemAttribute>(souls->get_NeedItemGUID()) : nullptr;
    // Nothing is shown when no material is needed or its attributes are not found; the return
    // below keeps the rest from using a null material.
    SetShown(raiseCost_.get(), needed && material);
    if (!raiseCost_ || !needed || !material) return;
    const int owned = leadHero()->Wallet_NumOfItem(material);
    raiseCost_->initData(material, needed, popupParent());
    // Set after initData, so that this text is the one that stays. Owning 3 of 5 shows 3/5 in the
    // bad colour; 5 of 5 has the colour of the layout.
    raiseCost_->setString(PYX::FormatTranslated("%d/%d", owned, needed));
    raiseCost_->setStringColor(owned >= needed ? raiseCost_->layoutColor() : text_colors::kBad);
}

void GhostSoulLayer::itemcallback_DigGhostSoulHole(pane::Object* icon) {
    const ListCell* cell = ListCell::around(icon);
    const auto wearer = unit();
    GhostSoulOpenSlotLayer* question =
        mainScreen() ? mainScreen()->getGhostSoulOpenSlotLayer() : nullptr;
    if (!cell || !wearer || !question) return;
    // The dialog reads its unit and group when it becomes visible, so they must be set before it
    // opens.
    question->refreshData(wearer->RankId, cell->row());
    mainScreen()->openGhostsoulOpenSlotDialog();
}

void GhostSoulLayer::btnCondition(pane::Object* button) {
    const ListCell* cell = ListCell::around(button);
    GhostSoulConditionLayer* conditions =
        mainScreen() ? mainScreen()->getGhostSoulConditionLayer() : nullptr;
    if (!cell || !units_ || !conditions) return;
    // As with the other dialog, the data go in before it opens. The unit is passed as its position
    // in the column, not as its RankId.
    conditions->UpdateConditionInfo(unsigned(cell->row()), unsigned(units_->chosen()));
    mainScreen()->openGhostsoulConditionDialog();
}

// Souls in the bag

void GhostSoulLayer::btnBag_Equip(pane::Object* icon) {
    const auto soul = goodsOf(icon);
    const auto wearer = unit();
    // The bag also offers souls that this unit may not wear, so the test comes before the request.
    if (soul && wearer && wearer->Wallet_TestEquipGoods(soul)) putOn(*soul);
}

// Expects a chosen unit, which the callers have to ensure. The result tells whether the request
// was sent, not whether the server accepted it; the hole changes later, with the worn goods.
bool GhostSoulLayer::putOn(const QVGoods& soul) {
    NetPacket_WalletUseGoods request(unit()->RankId, Wallet_GhostSouls,
                                     NetPacket_WalletUseGoods::kWear, soul.PacketSlot);
    request.soulGroup = uint8_t(group_);
    if (!Request::UseGoods(request)) return false;
    // Cleared only after a successful send, because fill relies on the old value surviving a
    // failure.
    fillsHole_ = false; // who chooses in the bag stays with this group
    return true;
}

void GhostSoulLayer::btnBag_LevelUp(pane::Object* icon) {
    if (const auto soul = goodsOf(icon); soul && bag_) bag_->raise(soul);
}

void GhostSoulLayer::btnBag_LevelUp_add(pane::Object* icon) {
    if (trio_) trio_->btnBag_LevelUp_add(icon);
}

void GhostSoulLayer::btnSelectEquip(pane::Object* button) {
    constexpr int kCode = 2004;
    const auto* pressed = dynamic_cast<pane::Node*>(button);
    // The label is looked up in the parent of the button, which is the row of the soul. A missing
    // label gives -1, and no pop-up is made. GhostSoulTakeOff splits the code into unit and hole.
    pane::Node* entry = pressed ? pressed->parent() : nullptr;
    const auto* code = entry ? NodeUtil::getChildByTag<CTTFLabel>(*entry, kCode) : nullptr;
    const int number = code ? atoi(code->text().c_str()) : -1;
    auto* popup = number < 0 ? nullptr : PopupLayer::under<GhostSoulTakeOff>(popupParent());
    if (popup) popup->openOn(*entry, number);
}

} // namespace Hollowmere
