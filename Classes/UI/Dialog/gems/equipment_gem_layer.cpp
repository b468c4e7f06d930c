/*
 * Shows the gem holes of the chosen worn piece beside the gem bag, and sends the requests to open
 * holes, to set or remove gems and to combine them. A change of the selection or of the piece runs
 * updateInlayData, which redraws the holes and compares them with the last snapshot to find a gem
 * that has just arrived. A tap and a long press on a free hole both take BestGemFor and pass
 * through inlay; fillsHole_ carries the tap's wish to go on until that later redraw. The
 * composition page draws from composed_, which is cleared once the bag cannot supply another pair.
 */
#include "Classes/UI/Dialog/gems/equipment_gem_layer.h"

#include "Classes/UI/Controller/common_buttons.h"
#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/common_page_scroll.h"
#include "Classes/UI/Controller/money_text.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/Controller/tab_bars.h"
#include "Classes/UI/Dialog/main_screen/leave_for.h"
#include "Classes/UI/Dialog/main_screen/main_game_func_layer.h"
#include "Classes/UI/Dialog/missions/mission_way.h"
#include "Classes/UI/GameControls/icon_value_ctl.h"
#include "Classes/UI/GameControls/play_effect.h"
#include "Classes/UI/GameControls/unit_column.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/application/sound.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/populace_attribute.h"
#include "Classes/att/populace_functions.h"
#include "Classes/map/scene_with_role.h"
#include "Classes/subject/free_places.h"
#include "Classes/unit/populace_unit.h"
#include "framework/translation.h"

#include <algorithm>
#include <utility>

namespace Hollowmere {

namespace {

// Cells are made for this many holes whatever the piece allows; those beyond its limit are drawn
// locked.
constexpr int kHoles = 8;

/** The holes are on both sides of the piece; those that open first are next to it. */
void surroundPiece(const CommonGrid& holes) {
    // Offsets from the middle for the first cells: 0 is (-116, +52), 1 is (+116, +52), 2 is (-116,
    // -52), 3 is (+116, -52). Cell 4 starts the outer columns at 116 + 104 = 220, so it is (-220,
    // +52).
    constexpr float kNearest = 116, kStep = 104;
    const pane::Size size = holes.contentSize();
    for (int i = 0; pane::Node * hole : holes.units()) {
        const pane::Size own = hole->contentSize();
        const float side = i % 2 ? 1 : -1, row = i / 2 % 2 ? -0.5f : 0.5f;
        // The counter advances here, after side and row have used it; moving the increment up
        // would shift them by one cell.
        const float away = kNearest + kStep * float(i++ / 4);
        hole->setPosition({(size.width - own.width) / 2 + side * away,
                           (size.height - own.height) / 2 + row * kStep});
    }
}

} // namespace

const LayoutNeeds CEquipmentGemLayer::kNeeds =
    NeedsOf<CEquipmentGemLayer>("ui/config/equip/ui_config_equipment_gem.xml")
        .with(kTabs)
        .part(17001, &CEquipmentGemLayer::units_)
        .part(17002, &CEquipmentGemLayer::equipment_)
        .part(17003, &CEquipmentGemLayer::bag_)
        .part(17004, &CEquipmentGemLayer::pages_)
        .part(17010, &CEquipmentGemLayer::inlayPage_)
        .part(17011, &CEquipmentGemLayer::holes_)
        .part(17020, &CEquipmentGemLayer::composePage_)
        .part(17021, &CEquipmentGemLayer::recipe_)
        .part(17024, &CEquipmentGemLayer::compose_)
        .part(17025, &CEquipmentGemLayer::made_)
        .part(17026, &CEquipmentGemLayer::hint_)
        .part(17030, &CEquipmentGemLayer::piece_)
        .part(17031, &CEquipmentGemLayer::pieceName_)
        .part(116, &CEquipmentGemLayer::paperMoney_)
        .part(118, &CEquipmentGemLayer::ingots_)
        .callback("btnBuyEquip", &CEquipmentGemLayer::btnBuyEquip)
        .callback("btnGemShop", &CEquipmentGemLayer::btnGemShop)
        .callback("btnTabInlay", &CEquipmentGemLayer::btnTabInlay)
        .callback("btnTabCompose", &CEquipmentGemLayer::btnTabCompose)
        .callback("btnCompose", &CEquipmentGemLayer::btnCompose);

/** The callbacks of the icons and their pop-ups, which are not in the layout. */
MenuCallback CEquipmentGemLayer::getMenuSelectorFunc(const char* name) {
    // Built on the first call and kept. It names no layout because it serves just to look up
    // callbacks. A double click and the inlay button lead to the same method.
    static const LayoutNeeds kOfIcons =
        NeedsOf<CEquipmentGemLayer>("")
            .callback("itemcallback_Inlay", &CEquipmentGemLayer::itemcallback_Inlay)
            .callback("itemcallback_DoubleClick", &CEquipmentGemLayer::itemcallback_Inlay)
            .callback("itemcallback_DismountGem", &CEquipmentGemLayer::itemcallback_DismountGem)
            .callback("itemcallback_Compose", &CEquipmentGemLayer::itemcallback_Compose)
            .callback("itemcallback_AKeyCompose", &CEquipmentGemLayer::itemcallback_AKeyCompose)
            .callback("itemcallback_DigHole", &CEquipmentGemLayer::itemcallback_DigHole)
            .callback("itemcallback_FreeHole", &CEquipmentGemLayer::itemcallback_FreeHole);
    // Names from this table win; the rest are left to the base class.
    if (MenuCallback own = kOfIcons.callback(name)) return own;
    return EnhancementLayer::getMenuSelectorFunc(name);
}

// Cells and bag are prepared before the first tab is activated, because the inlay page fills the
// cells through updateInlayData.
bool CEquipmentGemLayer::initAfterCreate() {
    EnhancementLayer::initAfterCreate();
    for (unsigned i = 0; holes_ && i < kHoles; ++i) {
        auto* hole = UIXMLMgr::sharedUIXMLMgr()->createNodeFromCommonCtlName<GemHoleItemCtl>(
            "common_item_icon", holes_.get());
        // Fewer cells are tolerated: the later loops skip places where they find none.
        if (!hole) break;
        hole->setIconClassify(ItemIcon_InlaidGem);
        hole->setDescLayerParent(popupParent());
        // The index is the hole's number. updateInlayData finds the cell by it, and
        // itemcallback_DismountGem sends the cell's tag as the hole.
        holes_->addUnit(hole, i, int(i), false);
    }
    if (holes_) surroundPiece(*holes_);
    for (const auto& icon : recipe_)
        if (icon) icon->setDescLayerParent(this);
    gems_.bind(bag_.get(), Wallet_Gems, ItemIcon_GemBag, popupParent(), "gem_cell");
    gems_.GoodsChanged += {this, &CEquipmentGemLayer::OnGemWalletChanged};
    if (pages_) pages_->activateBtn(0, true);
    // Keeps running while the layer is hidden, which is why fillWhileHeld tests visible() itself.
    schedule(&CEquipmentGemLayer::fillWhileHeld);
    return true;
}

void CEquipmentGemLayer::setVisible(bool shown) {
    // Read before the base class changes the visibility. The bag is thus sorted and the last
    // result cleared when the layer appears, not when it is shown a second time.
    const bool appears = shown && !visible();
    EnhancementLayer::setVisible(shown);
    if (!appears) return;
    gems_.sort();
    if (made_) made_->setItemAtt(nullptr, 0);
}

void CEquipmentGemLayer::showMoney(MoneyClassify kind, int amount, bool) {
    // Paper money goes through MoneyConvert, other kinds appear as plain digits. A kind without a
    // counter is ignored.
    if (IconValueCtl* shown = counterOf(kind))
        shown->setString(kind == Money_Paper ? MoneyConvert(amount)
                                             : XString(std::to_string(amount).c_str()));
}

// Holes

int CEquipmentGemLayer::GetUnlockLev(const QVGoods& goods) {
    constexpr int kMostItems = 64; // limit for a chain of items that contains a loop
    const ItemAttribute* item = goods.Attribute.get();
    // Follows the forging chain until an item has more holes than the starting piece. For hole
    // counts 2, 2, 3 the second step returns the forge level of the third item. A chain that ends,
    // or 64 steps without a gain, gives -1.
    for (int i = 0; item && item->GuidForge && i < kMostItems; ++i) {
        item = theAtt.Find<ItemAttribute>(item->GuidForge);
        if (item && item->InlaySlotCount > goods.Attribute->InlaySlotCount)
            return int(item->ForgeLev);
    }
    return -1;
}

// With 2 holes dug of 4 possible, cells 0 and 1 show their gems or stand free, 2 and 3 can be dug,
// 4 names the forge level that unlocks it, and 5 to 7 are locked without a level. With no piece
// chosen, all are locked with 0.
void CEquipmentGemLayer::updateInlayData() {
    const auto goods = chosenGoods();
    const int dug = goods ? goods->get_GemHoleCount() : 0;
    const int most = goods ? int(goods->Attribute->InlaySlotCount) : 0;
    if (piece_) piece_->setItem(goods);
    SetText(pieceName_, goods ? goods->Attribute->Name : XString());
    for (int i = 0; holes_ && i < kHoles; ++i) {
        auto* hole = dynamic_cast<GemHoleItemCtl*>(holes_->getUnit(unsigned(i)));
        if (!hole) continue;
        // The cell may still be locked from the piece shown before.
        hole->setLocked(false);
        if (i < dug)
            hole->showHole(goods->Gems[size_t(i)].get());
        else if (i < most)
            hole->setHoleImg(true);
        else
            hole->showLocked(goods && i == most ? GetUnlockLev(*goods) : 0);
    }
    showFreeHoles();
    // Comes last, since the gain is played on cells that already show the new gem.
    showNewGem();
}

// Covers all worn pieces, not just the chosen one, as a change in the bag or in one piece can
// alter the counts. The cell's tag is the equipment slot.
void CEquipmentGemLayer::showFreeHoles() {
    const auto wearer = unit();
    for (pane::Node* node : equipment_ ? equipment_->units() : std::vector<pane::Node*>())
        if (auto* cell = dynamic_cast<EquipmentForgeLevCtl*>(node))
            cell->showFreeHoles(wearer ? FreeGemHoles(*wearer, cell->tag()) : 0);
}

/** A gem that has just been set shines, with what it gives. After a tap on a free hole comes the
 *  next one. */
void CEquipmentGemLayer::showNewGem() {
    const auto goods = chosenGoods();
    Shown now{unit().get(), slot(), {}};
    // An empty hole is recorded as 0, so a gem that arrives in it shows up as a change from 0.
    for (int i = 0; goods && i < goods->get_GemHoleCount(); ++i)
        now.gems.push_back(goods->Gems[size_t(i)] ? goods->Gems[size_t(i)]->ID : 0);
    // The snapshot is replaced before any return. Switching to another piece therefore stores its
    // gems without playing a gain for them.
    const Shown before = std::exchange(shown_, now);
    if (!holes_ || before.unit != now.unit || before.slot != now.slot) return;
    // A hole that was dug since the last snapshot has no earlier entry and is passed over. From
    // {5, 0} to {5, 7}, the second hole shines.
    for (size_t i = 0; i < std::min(before.gems.size(), now.gems.size()); ++i) {
        if (!now.gems[i] || now.gems[i] == before.gems[i]) continue;
        const ItemAttribute& gem = *goods->Gems[i];
        const int kind = gem.getValidValueIndex();
        playGain(holes_->getUnit(unsigned(i)), kind, gem.BD.Get(kind).value);
        // Only a hole that was empty uses up the flag, so a gem improved in place, say from 7 to
        // 8, shines but does not move the selection. The exchange lets one tap lead to one step.
        if (!before.gems[i] && std::exchange(fillsHole_, false)) goOnAfter(kGainSeconds);
    }
}

void CEquipmentGemLayer::goOn() {
    // The step may come after a delay, when the player has already turned to composition; the
    // selection then stays.
    if (inlayPage_ && !inlayPage_->visible()) return;
    chooseSlot(findRoom(
        slot(), EquipSlot_FirstOrdinary, EquipSlot_LastOrdinary,
        [](const QVEquipableUnit& unit, int piece) { return BestGemFor(unit, piece) != nullptr; }));
}

// Keeps the selection if the piece takes a gem. Otherwise the first fitting slot of the same unit
// is chosen, and if none fits nothing changes.
void CEquipmentGemLayer::showFillable() {
    const auto wearer = unit();
    if (!wearer || BestGemFor(*wearer, slot())) return;
    for (int piece = EquipSlot_FirstOrdinary; piece <= EquipSlot_LastOrdinary; ++piece)
        if (BestGemFor(*wearer, piece)) return chooseSlot(piece);
}

void CEquipmentGemLayer::itemcallback_DigHole(pane::Object*) {
    const auto wearer = unit();
    const auto goods = chosenGoods();
    if (!goods) {
        refuse(TR("没有选定的装备"));
        return;
    }
    // Tested before the question, so that no price is asked for a hole that cannot be dug.
    if (!wearer->Wallet_TestDigHole(unsigned(slot()), false)) return;
    // The price depends on the holes already there: a piece with two asks for DigHolePrice(2).
    const auto price = unsigned(DigHolePrice(size_t(goods->get_GemHoleCount())));
    // Wearer and slot are captured now, so the confirmation digs in the piece that was asked about
    // even if the selection has moved.
    askToPay(
        this, PYX::FormatTranslated("给%s打孔需花费", goods->Attribute->Name.c_str()), price,
        {"DigHole/Value", TR("打孔")},
        [wearer, place = unsigned(slot())] { wearer->Wallet_DigHole(place); },
        {.yes = TR("打 孔"), .title = TR("宝石打孔"), .picture = "ui/image/icon/item/gem3.png"});
}

/** The best gem that fits goes into the hole. Who wants another one chooses it in the bag. */
void CEquipmentGemLayer::itemcallback_FreeHole(pane::Object*) {
    const auto wearer = unit();
    const auto bag = gems_.wallet();
    if (!wearer || !bag) return;
    if (const auto gem = BestGemFor(*wearer, slot())) {
        if (!inlay(*gem)) return;
        // Must follow inlay, which clears the flag when the gem is sent.
        fillsHole_ = true;
        // The hint appears once in the life of the layer.
        if (!std::exchange(toldToHold_, true)) inform(TR("按住空孔，就一路镶下去"));
    } else if (bag->get_NumItemSlot()) {
        // The bag still holds gems but none suits this piece; an empty bag leads to the offer to
        // visit the shop instead.
        inform(TR("剩下的宝石，这件都镶过同种的了，或是用不上"));
    } else {
        ask(this, TR("还没有宝石，去买一颗？"), [this] { btnGemShop(nullptr); },
            {.title = TR("缺少宝石"), .picture = "ui/image/icon/item/gem3.png"});
    }
}

/** A free hole that is held goes on through all pieces of the team. */
void CEquipmentGemLayer::fillWhileHeld(float seconds) {
    // A hole counts as held while it is free, or once this press has acted. Without the second
    // condition the press would end as soon as its own gem filled the hole under the finger.
    GemHoleItemCtl* held = nullptr;
    for (unsigned i = 0; visible() && holes_ && i < kHoles; ++i)
        if (auto* hole = dynamic_cast<GemHoleItemCtl*>(holes_->getUnit(i));
            press_.isOn(hole) && (hole->isFree() || press_.hasActed()))
            held = hole;
    if (!press_.isDue(held, seconds)) return;
    // May choose another piece, so the unit and slot are read again below.
    goOn();
    const auto gem = unit() ? BestGemFor(*unit(), slot()) : nullptr;
    if (!gem) return press_.stop();
    // If nothing was sent, the press is not marked as having acted and stays active for a later
    // attempt.
    if (!inlay(*gem)) return;
    press_.acted();
    // Letting go would otherwise count as a tap and set one more gem.
    held->ignoreClick();
}

void CEquipmentGemLayer::showDigHoleAnimation(int owner, int place) {
    const auto goods = chosenGoods();
    // The answer may come after the player has chosen another unit or piece, whose holes must not
    // play the effect.
    if (!holes_ || !units_ || owner != units_->chosen() || place != slot() || !goods) return;
    // The newest hole is the last one: with 3 holes, index 2. The maximum keeps the index at 0 if
    // the count is still 0.
    const pane::Node* newest =
        holes_->getUnit(unsigned(std::max(goods->get_GemHoleCount(), 1) - 1));
    if (!newest) return;
    const pane::Vec2 middle{newest->contentSize().width / 2, newest->contentSize().height / 2};
    playEffect(this, kForgeEffect, toLocal(newest->toWorld(middle)));
    PlaySoundOf("Sound/Forge");
    const auto& effects = UIXMLMgr::sharedUIXMLMgr()->ImgPath;
    CMainGameFuncLayer* layer = CMainGameFuncLayer::shared();
    if (layer && kGemEffect < effects.size()) layer->showEffect(effects[kGemEffect], 1);
}

// Gems in holes

void CEquipmentGemLayer::itemcallback_Inlay(pane::Object* sender) {
    const auto* icon = dynamic_cast<ItemIconCtl*>(sender);
    const auto gem = icon ? icon->goods() : nullptr;
    if (!gem) return;
    if (!unit() || !chosenGoods())
        refuse(TR("没有选定的装备"));
    else
        inlay(*gem);
}

// Callers make sure that there is a unit, which is used here unchecked. True means that the
// request went out; the hole itself is redrawn after the answer.
bool CEquipmentGemLayer::inlay(const QVGoods& gem) {
    const bool isSent = unit()->Wallet_InlayGem(unsigned(slot()), gem.PacketSlot);
    if (isSent) {
        PlaySoundOf("Sound/GemInlay");
        fillsHole_ = false; // who chooses in the bag stays with this piece
    }
    return isSent;
}

void CEquipmentGemLayer::itemcallback_DismountGem(pane::Object* sender) {
    const auto* icon = dynamic_cast<ItemIconCtl*>(sender);
    const auto wearer = unit();
    if (icon && wearer && chosenGoods())
        wearer->Wallet_DismountGem(unsigned(slot()), unsigned(icon->tag()));
    else if (icon)
        refuse(TR("没有选定的装备"));
}

// Composition

void CEquipmentGemLayer::itemcallback_Compose(pane::Object* sender) {
    const auto* icon = dynamic_cast<ItemIconCtl*>(sender);
    const auto wearer = unit();
    if (!icon || !icon->kind() || !gems_.wallet() || !wearer) return;
    const uint32_t gem = icon->kind()->ID;
    // Hole cells got this classification in initAfterCreate. Their gem is combined in its hole,
    // given by slot and tag; for a gem in the bag both values are -1.
    const bool inPlace = icon->getIconClassify() == ItemIcon_InlaidGem;
    const int place = inPlace ? slot() : -1, hole = inPlace ? icon->tag() : -1;
    if (!wearer->Wallet_TestComposeGems(gem, place, hole)) return;
    // Set once the test passes, even if the request then fails, because the page draws this gem
    // and btnCompose repeats with it.
    composed_ = gem;
    if (wearer->Wallet_ComposeGems(gem, place, hole)) PlaySoundOf("Sound/GemCom");
    updateComposeData();
}

// Repeats with gems from the bag, even if the first composition took place in a hole.
void CEquipmentGemLayer::btnCompose(pane::Object*) {
    const auto wearer = unit();
    if (composed_ && wearer && wearer->Wallet_ComposeGems(composed_, -1, -1))
        PlaySoundOf("Sound/GemCom");
}

void CEquipmentGemLayer::itemcallback_AKeyCompose(pane::Object* sender) {
    const auto* icon = dynamic_cast<ItemIconCtl*>(sender);
    const auto wearer = unit();
    if (!icon || !icon->kind() || !wearer ||
        !wearer->Wallet_TestAKeyComposeGems(icon->kind()->ID, -1, -1))
        return;
    composed_ = icon->kind()->ID;
    wearer->Wallet_AKeyComposeGems(composed_, -1, -1);
    updateComposeData();
}

// With composed_ at 0, or an ID that is not found, gem and next are null: the recipe is emptied,
// the button disappears and the hint takes over.
void CEquipmentGemLayer::updateComposeData() {
    ItemAttribute* gem = composed_ ? theAtt.Find<ItemAttribute>(composed_) : nullptr;
    ItemAttribute* next = gem ? theAtt.Find<ItemAttribute>(gem->GuidForge) : nullptr;
    ItemAttribute* const shown[] = {gem, gem, next};
    for (size_t i = 0; i < recipe_.size(); ++i)
        if (recipe_[i]) recipe_[i]->setItemAtt(shown[i], 0);
    // While gems lie on the table, the result is stored here but stays hidden. When composed_
    // falls back to 0 it is left untouched, so the next line can show what was made last.
    if (made_ && gem) made_->setItemAtt(next, 0);
    SetShown(made_.get(), !gem && made_ && made_->kind());
    if (compose_) compose_->setEnabled(gem);
    SetShown(compose_.get(), gem);
    SetShown(hint_.get(), !gem);
}

void CEquipmentGemLayer::btnTabInlay(pane::Object*) {
    // The page is filled before it is shown, so that it does not appear with old contents;
    // btnTabCompose keeps the same order.
    updateInlayData();
    SetShown(inlayPage_.get(), true);
    SetShown(composePage_.get(), false);
}

void CEquipmentGemLayer::btnTabCompose(pane::Object*) {
    updateComposeData();
    SetShown(composePage_.get(), true);
    SetShown(inlayPage_.get(), false);
}

/** Ends a repeated composition when the gems are used up. */
void CEquipmentGemLayer::OnGemWalletChanged() {
    const auto bag = gems_.wallet();
    // A composition needs two equal gems. Starting from 5, the bag goes to 3 and the table stays;
    // at 1 it is cleared.
    if (!composed_ || !bag || bag->NumOfItem(ItemKey(composed_)) >= 2) return;
    composed_ = 0;
    updateComposeData();
}

/** Travels to the jeweller, who lives in another town. */
void CEquipmentGemLayer::visitJeweller(int function) {
    const auto& people = theAtt.List<PopulaceAttribute>().Records();
    const auto jeweller = std::ranges::find(people, function, &PopulaceAttribute::FunctionClassify);
    // Without a person of this function in the records, nothing happens.
    if (jeweller == people.end()) return;
    inform(PYX::FormatTranslated("去找%s", (*jeweller)->Name.c_str()));
    // The callback refers to the local jeweller, so it has to run before this method returns.
    leaveFor(this, [&](CMainGameLayer&) { TravelTo(**jeweller); });
}

void CEquipmentGemLayer::btnGemShop(pane::Object*) {
    constexpr int kJeweller = 2;
    // A jeweller who can be found directly is used at once; the journey is for when there is none.
    const auto person = FindPopulaceByFunctionClassify(kJeweller);
    if (!person) return visitJeweller(kJeweller);
    // Starting at 0 finds the first shop among the person's functions. A person without one gives
    // no reaction.
    unsigned cursor = 0;
    if (const auto* shop =
            person->LookupNextEffector(cursor, typeid(PopulaceFunction_Shop_Effector)))
        shop->OnInteraction(leadHero(), person);
}

} // namespace Hollowmere
