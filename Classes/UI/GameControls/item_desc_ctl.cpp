/*
 * Fills and runs the pop-up that describes one item beside the control it belongs to. setItem
 * stores the kind, the goods and the actions, then sets the buttons before the texts, because the
 * stacking of the texts reads where the buttons stand. A press goes through btnCallback to act,
 * which either hands a callback name to the owner icon or acts on the hero's goods; its result
 * decides whether the pop-up closes. m_pGoods is null for an item that is shown by its kind alone,
 * and it is taken anew through StackNow when the wallet changes or a button is pressed.
 */
#include "Classes/UI/GameControls/item_desc_ctl.h"

#include "Classes/UI/Controller/common_buttons.h"
#include "Classes/UI/Controller/common_grid.h"
#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/money_text.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/GameControls/goods_actions.h"
#include "Classes/UI/GameControls/inlayed_gem_info_ctl.h"
#include "Classes/UI/GameControls/item_icon_ctl_for_sell.h"
#include "Classes/UI/GameControls/magic_equip_lev_ctl.h"
#include "Classes/UI/GameControls/text_colors.h"
#include "Classes/UI/GameControls/value_names.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/application/sound.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/goods_statistics.h"
#include "Classes/att/item_effectors.h"
#include "Classes/att/item_rules.h"
#include "Classes/netpkt/hero_records.h"
#include "Classes/subject/team_order.h"
#include "Classes/unit/hero_unit.h"
#include "framework/translation.h"

#include <cstring>
#include <map>

namespace Hollowmere {

using pyx_singlebyte::XString;
using Operation = NetPacket_WalletUseGoods;

namespace {

enum Tag { kDiscardPlate = 1, kFirstButton = 20, kSoulMarkOfOwner = 80 };
// The rows and icons are created once, in these numbers. showGems and showIngredients walk over
// the created units, so a ninth gem or an eleventh ingredient would get no place.
constexpr int kGems = 8, kIngredients = 10;

/** The label of each button, and the callback for buttons that the dialog handles. */
constexpr struct {
    // The rows stand in the order of ItemDescFuncClassify, because setBtnFunc and act use its
    // value as the index: row 9 belongs to ItemDesc_ComposeAll. A new action needs its row at the
    // same position.
    const char* label;
    // Null sends act on to its switch. With a name, act passes it to the icon that opened the
    // pop-up and does nothing else.
    const char* callback;
} kFunctions[] = {
    {"无", nullptr},
    {"使用", nullptr},
    {"贩卖", nullptr},
    {"装备", nullptr},
    {"卸下", nullptr},
    {"丢弃", nullptr},
    {"镶嵌", "itemcallback_Inlay"},
    {"合成", "itemcallback_Compose"},
    {"拆卸", "itemcallback_DismountGem"},
    {"一键合成", nullptr},
    {"装备", "itemcallback_EquipMagicEquip"},
    {"卸下", "itemcallback_UnequipMagicEquip"},
    {"升阶", "itemcallback_MagicEquipUp"},
    {"升星", "itemcallback_MagicEquipStarUp"},
    {"装备", "itemcallback_GhostSoul_Equip"},
    {"升级", "itemcallback_GhostSoul_LevelUp"},
    {"升级材料", "itemcallback_GhostSoul_LevelUp_add"},
    {"确定", nullptr},
};

bool isSoul(const ItemAttribute& item) {
    return item.Slot >= EquipSlot_GhostSoul && item.Slot <= EquipSlot_LastGhostSoul;
}

/** What the goods have gained since they were new; empty for those that have gained nothing. */
XString growthOf(const QVGoods& goods) {
    const ItemAttribute& item = *goods.Attribute;
    const unsigned forged = goods.ForgeLev;
    // Level 1 counts as new, so a soul reports growth from level 2 on.
    if (isSoul(item) && goods.GhostSoulLv > 1)
        return PYX::FormatTranslated("它升到了%u级", goods.GhostSoulLv);
    // Magic equipment can be forged from the start, so only a value above that of its kind counts.
    // One number holds both rank and star: if a rank had 10 stars, 23 would read as rank 3 (23 /
    // 10 + 1), star 3 (23 % 10).
    if (item.Slot >= EquipSlot_FirstMagic && item.Slot <= EquipSlot_LastMagic &&
        forged > item.ForgeLev)
        return PYX::FormatTranslated("它升到了%u阶%u星", forged / kStarsOfRank + 1,
                                     forged % kStarsOfRank);
    if (item.Slot >= EquipSlot_FirstOrdinary && item.Slot <= EquipSlot_LastOrdinary && forged)
        return PYX::FormatTranslated("它强化到了%u级", forged);
    // An empty text lets sell go ahead without a question and makes askToDiscard ask the short
    // one.
    return {};
}

XString titled(const char* title, const std::string& value) {
    return (title + (" " + value)).c_str();
}

} // namespace

const LayoutNeeds ItemDescCtl::kNeeds = NeedsOf<ItemDescCtl>("ui/config/ui_config_itemdesc.xml")
                                            .part(1, &ItemDescCtl::lines_)
                                            .part(11, &ItemDescCtl::soulOfBuddy_)
                                            .part(18, &ItemDescCtl::magicLevel_)
                                            .part(19, &ItemDescCtl::gems_)
                                            .part(24, &ItemDescCtl::ingredients_)
                                            .part(25, &ItemDescCtl::picture_)
                                            .part(26, &ItemDescCtl::comparison_)
                                            .part(27, &ItemDescCtl::others_)
                                            .part(28, &ItemDescCtl::pieces_)
                                            .part(kFirstButton, &ItemDescCtl::buttons_)
                                            .callback("btnCallback", &ItemDescCtl::btnCallback);

// Fails when a part is missing that later code uses without a test. comparison_, others_ and
// pieces_ are not asked for here, so code that uses them directly has to test for null first, as
// showComparison and placeBeside do.
bool ItemDescCtl::initAfterCreate() {
    for (const auto& line : lines_)
        if (!line) return false;
    for (const auto& button : buttons_)
        if (!button) return false;
    if (!picture_ || !soulOfBuddy_ || !magicLevel_ || !gems_ || !ingredients_) return false;
    picture_->setTouchFlags(0);
    // setBtnFunc moves and recolours the buttons for each item, so the values of the layout are
    // kept here, before its first call, for it to start from.
    for (size_t i = 0; i < buttons_.size(); ++i) {
        buttonPlaces_[i] = buttons_[i]->position();
        letters_[i] = buttons_[i]->color();
    }
    UIXMLMgr& layouts = *UIXMLMgr::sharedUIXMLMgr();
    for (unsigned i = 0; i < kGems; ++i)
        if (Node* gem =
                layouts.createNodeFromCommonCtlName<InlayedGemInfoCtl>("gem_info_ctl", nullptr))
            gems_->addUnit(gem, i, int(i), false);
    gems_->placeUnits(false);
    for (unsigned i = 0; i < kIngredients; ++i) {
        auto* icon = layouts.createNodeFromCommonCtlName<ItemIconCtl>("common_item_icon", nullptr);
        if (!icon) continue;
        // A click on an ingredient opens a description too. This class makes that one leave out
        // the effect, the price and the ingredients, and it gets no buttons.
        icon->setIconClassify(ItemIcon_InPopup);
        ingredients_->addUnit(icon, i, int(i), false);
    }
    ingredients_->placeUnits(false);
    return true;
}

bool ItemDescCtl::setItem(ItemAttribute* kind, const std::shared_ptr<QVGoods>& goods, Node* owner,
                          const std::vector<ItemDescFuncClassify>& functions) {
    if (!kind || !owner || !parent()) return false;
    m_pItemAtt = REF<ItemAttribute>::share(kind);
    m_pGoods = goods;
    asking_ = false;
    // The subscription for the item shown before ends here in any case, because an item without
    // goods, or goods without a wallet, sets no new one.
    ofWallet_.reset();
    const auto hero = leadHero();
    if (const auto wallet = hero && goods ? hero->get_Wallet(goods->PacketWallet) : nullptr)
        ofWallet_ = wallet->WalletChanged.subscribe({this, &ItemDescCtl::onWalletChanged});
    // This must precede updateContent, which reads m_vFuncs and the boxes of the buttons to find
    // the height above which the texts may stand.
    setBtnFunc(functions);
    updateContent(*owner);
    return showBeside(owner);
}

/** The layout has two rows of buttons. One or two buttons use the lower row, one its middle. */
void ItemDescCtl::setBtnFunc(const std::vector<ItemDescFuncClassify>& functions) {
    constexpr pane::Rgb kOnDiscardPlate{255, 238, 224};
    m_vFuncs = functions;
    const size_t count = functions.size();
    for (size_t i = 0; i < buttons_.size(); ++i) {
        buttons_[i]->setVisible(i < count);
        if (i < count) buttons_[i]->setString(TR(kFunctions[functions[i]].label));
        const bool discards = i < count && functions[i] == ItemDesc_Discard;
        SetShown(buttons_[i]->childByTag(kDiscardPlate), discards);
        // The same button shows another action for the next item, so the plate and the colour are
        // set both ways, and not just for discarding.
        buttons_[i]->setColor(discards ? kOnDiscardPlate : letters_[i]);
        // With one or two buttons, buttons 0 and 1 take places 2 and 3 of the layout, which are
        // the lower row. Otherwise each button keeps its own place.
        buttons_[i]->setPosition(buttonPlaces_[count <= 2 && i < 2 ? i + 2 : i]);
    }
    if (count != 1) return;
    // Shifts the middle of the box to half the width. In a pop-up 300 wide, a box from 160 to 240
    // moves by 150 - 160 - 40 = -50 and then spans 110 to 190. The box is read after the loop,
    // which has set the place.
    const pane::Rect box = buttons_[0]->boundingBox();
    buttons_[0]->setPosition(
        buttons_[0]->position() +
        pane::Vec2{contentSize().width / 2 - box.left() - box.size.width / 2, 0});
}

// Texts

void ItemDescCtl::updateContent(const Node& owner) {
    // nameWearer uses the lead hero without a test of its own and relies on this one.
    if (!leadHero()) return;
    showPicture();
    showLine(kName, m_pItemAtt->Name);
    showGrowth();
    const auto wearer = wearerBeside(owner);
    showMainValue(wearer.get());
    showSoulOfBuddy(owner);
    const float gems = showGems();
    showRequirements(wearer.get());
    showEffectAndPrice();
    const float ingredients = showIngredients();

    const auto line = [this](Line number) -> Node* { return lines_[number - 1]; };
    // Button 2 keeps its layout place in the lower row even when it is hidden, so its bottom gives
    // the margin for any number of buttons.
    const float margin = buttons_[2]->boundingBox().bottom();
    const size_t shownButtons = m_vFuncs.size();
    float foot = margin;
    if (shownButtons) {
        // With three or four buttons, button 0 marks the upper row. With one or two, button 1
        // stands in the lower row; for a single button it is hidden, but it has still been moved
        // there. A margin of 12 and a top of 60 give a foot of 72.
        const Node& highest = *buttons_[shownButtons > 2 ? 0 : 1];
        foot += highest.boundingBox().top();
    }
    constexpr float kGap = 8;
    // The order of this list is the order of the texts. The two grids come with a height of their
    // own, since they keep their hidden units and just the shown rows should count.
    stackLines({{picture_.get(), picture_->contentSize().height + kGap},
                magicLevel_.get(),
                line(kExperience),
                line(kMainValue),
                others_.get(),
                soulOfBuddy_.get(),
                {gems_, gems},
                line(kNeededLevel),
                line(kProfessions),
                {ingredients_, ingredients},
                line(kEffect),
                line(kText),
                line(kPrice)},
               foot, margin);
    // These calls read the places of the picture and the lines, so they have to follow stackLines.
    placeBesidePicture({kName, kLevel});
    placeBeside(kMainValue, comparison_.get());
    placeBeside(kPrice, pieces_.get());
}

void ItemDescCtl::placeBeside(Line line, Node* note) {
    if (!note) return;
    // Aligns the upper edges: a line with its top at 90 and a note with its top at 70 move the
    // note up by 20.
    const float gap = lines_[line - 1]->boundingBox().top() - note->boundingBox().top();
    note->setPosition(note->position() + pane::Vec2{0, gap});
}

void ItemDescCtl::showPicture() {
    picture_->setItem(m_pGoods);
    // setItem empties the icon when the goods are null, so the kind has to be set after it and not
    // before.
    if (!m_pGoods) picture_->setItemAtt(m_pItemAtt.get(), 0);
    // setItem has written the size of the stack, or the name of a soul's statistic, into the count
    // label. 0 hides that label, and this is needed again after each setItem.
    picture_->setItemCount(0);
}

void ItemDescCtl::placeBesidePicture(std::initializer_list<Line> lines) {
    // Hangs the visible lines one under another from the upper edge of the picture. With that edge
    // at 200 and a name 24 high, the level starts at 176; if the name were hidden, the level would
    // move up to 200.
    float top = picture_->boundingBox().top();
    for (const Line number : lines) {
        CTTFLabel& line = *lines_[number - 1];
        if (!line.visible()) continue;
        line.setPosition(line.position() + pane::Vec2{0, top - line.boundingBox().top()});
        top -= line.contentSize().height;
    }
}

void ItemDescCtl::showLine(Line line, const char* text) {
    CTTFLabel& label = *lines_[line - 1];
    // An empty text hides the line and leaves its old words in the label, so callers drop a line
    // by passing an empty XString.
    label.setVisible(*text);
    if (*text) label.setText(text);
}

/** The progress of the goods by forging, or by devouring souls. */
void ItemDescCtl::showGrowth() {
    // Both start empty, so that a line which doesn't apply to this item is hidden at the end.
    XString level, experience;
    const ItemAttribute& item = *m_pItemAtt;
    const bool magic =
        m_pGoods && item.Slot >= EquipSlot_FirstMagic && item.Slot <= EquipSlot_LastMagic;
    magicLevel_->setVisible(magic);
    if (magic) {
        magicLevel_->setData(m_pGoods->get_ForgeLev());
    } else if (m_pGoods && item.Slot >= EquipSlot_FirstOrdinary &&
               item.Slot <= EquipSlot_LastOrdinary) {
        level = titled(TR("强化等级"), std::to_string(m_pGoods->get_ForgeLev()));
    } else if (m_pGoods && isSoul(item) && FirstStatistic(m_pGoods->GhostSoulBD)) {
        // The highest level has no next step, so it shows the last step as full. If the highest
        // level were 10, level 3 would show GhostExp against values[3], while level 10 would show
        // values[9] on both sides of the slash.
        const unsigned reached = std::min(m_pGoods->GhostSoulLv, kHighestGhostSoul);
        level = titled(TR("等级"), std::to_string(m_pGoods->GhostSoulLv));
        if (const auto* row = RowOrLast(theAtt.GhostSoulExps, item.Quality)) {
            const int needed = row->values[std::min(reached, kHighestGhostSoul - 1)];
            const int has = reached < kHighestGhostSoul ? int(m_pGoods->GhostExp) : needed;
            experience = titled(TR("经验"), std::to_string(has) + "/" + std::to_string(needed));
        }
    }
    showLine(kLevel, level);
    showLine(kExperience, experience);
}

/** Who would wear it. What is neither owned nor for sale, such as the loot of a fight, is compared
 *  with the hero's things: nobody sees there which companion was shown last. */
std::shared_ptr<QVEquipableUnit> ItemDescCtl::wearerBeside(const Node& owner) const {
    // spared returns a node other than the owner just when the owner stands in a row of a shop, so
    // a difference means that the item is for sale.
    const bool isForSale = &spared(owner) != &owner;
    return m_pGoods || isForSale ? ShownUnit() : leadHero();
}

void ItemDescCtl::showMainValue(const QVEquipableUnit* wearer) {
    const ItemAttribute& item = *m_pItemAtt;
    XString text;
    // Clears the notes of the item shown before: showComparison may return without writing, and
    // showOtherValues runs just for items with a main value.
    SetText(comparison_, "");
    SetShown(others_, false);
    if (const int kind = item.getValidValueIndex()) {
        // Goods that have been forged are read as they are. Unforged goods and a bare kind are
        // both read from new goods of that kind, so the calls below have goods in either case.
        const auto shown = m_pGoods && m_pGoods->ForgeLev ? m_pGoods : QVGoods::make(m_pItemAtt);
        text = StatisticText(kind, shown->getValue());
        showOtherValues(*shown, kind);
        showComparison(wearer);
    } else if (item.Slot >= EquipSlot_GhostSoul) {
        // A soul with a statistic shows its value. One without it shows the text about experience,
        // unless there are goods at level 0: these get two spaces, because showLine would hide an
        // empty text and the line is to stay.
        const int soul = m_pGoods ? FirstStatistic(m_pGoods->GhostSoulBD) : 0;
        if (soul)
            text =
                titled(StatisticName(soul), std::to_string(m_pGoods->GhostSoulBD.Get(soul).value));
        else if (!m_pGoods || m_pGoods->GhostSoulLv)
            text = TR("吞噬经验 100");
        else
            text = "  ";
    }
    showLine(kMainValue, text);
}

/** The statistics beside the main one. */
void ItemDescCtl::showOtherValues(const QVGoods& goods, int main) {
    // The values of the kind and those gained by forging are added, so a statistic appears here
    // even if just one of the two has it.
    BattleData sum = goods.Attribute->BD;
    sum += goods.ForgeBD;
    XString text;
    for (int kind = BattleData_None + 1; kind < BattleData_End; ++kind) {
        const BattleData::Pair pair = sum.Get(kind);
        // When physical damage is the main value, magic damage is taken as covered by it and not
        // listed again. With magic damage as the main value, physical damage is still listed.
        const bool isPartOfMain = main == BattleData_PhysicDamage && kind == BattleData_MagicDamage;
        if (!pair || kind == main || isPartOfMain) continue;
        if (!text.IsEmpty()) text += "  ";
        text += StatisticText(kind, pair);
    }
    SetText(others_, text);
    SetShown(others_, !text.IsEmpty());
}

/** Tells what that unit gains or loses by putting on this equipment. */
void ItemDescCtl::showComparison(const QVEquipableUnit* unit) {
    const bool isWorn = m_pGoods && m_pGoods->PacketWallet == Wallet_Worn;
    if (!comparison_ || !unit || isWorn) return;
    const uint32_t forged = m_pGoods ? m_pGoods->ForgeLev : 0;
    const auto gain = GainOfWearing(*unit, *m_pItemAtt, forged);
    // A gain of 0 is a result too and is shown as +0. Just a missing result leads on to the search
    // among the other fighters.
    if (!gain) return nameWearer(forged);
    // This replaces the level that showGrowth has written, so updateContent must call showGrowth
    // before showMainValue.
    if (const uint32_t then = ForgedWhenWorn(*unit, *m_pItemAtt, forged); then != forged)
        showLine(kLevel, PYX::FormatTranslated("强化等级 %d，换上变%d", int(forged), int(then)));
    comparison_->setText(PYX::FormatTranslated("比身上的 %+d", *gain));
    comparison_->setColor(*gain < 0 ? text_colors::kBad : text_colors::kGood);
}

/** Equipment that this unit can't wear may be meant for another fighter. */
void ItemDescCtl::nameWearer(uint32_t forged) {
    const auto hero = leadHero();
    for (const auto& [unit, fights] : TeamInOrder(hero, hero->get_Buddies())) {
        // A fighter who can't wear it counts as a gain of 0 and is passed over in the next line.
        // The first one in team order who gains something and has the level is named, even if a
        // later one would gain more.
        const int gain = GainOfWearing(*unit, *m_pItemAtt, forged).value_or(0);
        if (gain <= 0 || int64_t(m_pItemAtt->RequireLevel) > unit->get_Level()) continue;
        comparison_->setText(PYX::FormatTranslated("给%s %+d", unit->get_Name().c_str(), gain));
        return comparison_->setColor(text_colors::kGood);
    }
}

/** The bonus of a soul that was made for the buddy who wears it. */
void ItemDescCtl::showSoulOfBuddy(const Node& owner) {
    const Node* mark = owner.childByTag(kSoulMarkOfOwner);
    // All three are needed: the visible mark on the owner, goods, and a statistic. Otherwise the
    // result is 0 and the line is hidden.
    const int soul =
        mark && mark->visible() && m_pGoods ? FirstStatistic(m_pGoods->GhostSoulBD) : 0;
    soulOfBuddy_->setVisible(soul);
    if (soul)
        soulOfBuddy_->setText(PYX::FormatTranslated("同鬼仆 %s+%d", StatisticName(soul),
                                                    m_pGoods->GhostSoulBD.Get(soul).value));
}

// Returns the height of the shown rows, each with its gap: three holes with rows 20 high and a gap
// of 4 give 72, no holes give 0. A free hole counts as well, since its row says that it is empty.
float ItemDescCtl::showGems() {
    const size_t holes = m_pGoods ? m_pGoods->Gems.size() : 0;
    gems_->setVisible(holes);
    float height = 0;
    for (size_t i = 0; i < gems_->units().size(); ++i) {
        auto* line = dynamic_cast<InlayedGemInfoCtl*>(gems_->units()[i]);
        if (!line) continue;
        line->setVisible(i < holes);
        if (i >= holes) continue;
        line->setData(m_pGoods->Gems[i].get());
        height += line->contentSize().height + float(gems_->cells().rowGap);
    }
    return height;
}

void ItemDescCtl::showRequirements(const QVEquipableUnit* wearer) {
    const ItemAttribute& item = *m_pItemAtt;
    showLine(kNeededLevel, item.RequireLevel
                               ? titled(TR("需求等级"), std::to_string(item.RequireLevel))
                               : XString());
    const BattleAttribute* record = wearer ? wearer->get_BattleAttribute() : nullptr;
    XString professions;
    // The line appears just when the wearer's profession is not allowed, and then it names the
    // professions that are. Without a wearer or a record, Profession_None is tested.
    if (!AllowsProfession(item.RequireProf, record ? record->Profession : Profession_None)) {
        professions = TR("需求职业");
        for (int i = Profession_None; i <= Profession_GhostFlame; ++i)
            if (AllowsProfession(item.RequireProf, i)) professions += ProfessionName(i);
    }
    showLine(kProfessions, professions);
}

void ItemDescCtl::showEffectAndPrice() {
    const ItemAttribute& item = *m_pItemAtt;
    const bool inPopup = m_eOwnerClassify == ItemIcon_InPopup;
    showLine(kEffect, item.Effector && !inPopup ? item.Effector->GetDescription() : XString());
    showLine(kText, item.Desc.Translate());
    showPrice();
}

void ItemDescCtl::showPrice() {
    const ItemAttribute& item = *m_pItemAtt;
    const bool inPopup = m_eOwnerClassify == ItemIcon_InPopup;
    // A bare kind counts as one piece.
    const int pieces = m_pGoods ? m_pGoods->get_Stack() : 1;
    // The price is widened before the multiplication, because a product such as 3,000,000 * 1,000
    // exceeds 32 bits.
    const int64_t price = int64_t(item.SellPrice) * pieces;
    const bool isShown = price && !inPopup;
    showLine(kPrice, isShown ? titled(TR("出售价格"), MoneyConvert(price).c_str()) : XString());
    SetText(pieces_, isShown && pieces > 1 ? PYX::FormatTranslated("共%d件", pieces) : XString());
}

/** The price is that of the whole stack, which becomes smaller while the player uses it. */
void ItemDescCtl::onWalletChanged(QVWallet*, WalletEvent, int, ValueChangedEvent) {
    if (!visible()) return;
    m_pGoods = StackNow(m_pGoods);
    // The texts are not stacked again here, so a price that was hidden when they were placed has
    // no room and stays hidden.
    if (lines_[kPrice - 1]->visible()) showPrice();
}

/** Lists each ingredient once, with the required number. */
float ItemDescCtl::showIngredients() {
    struct ByBytes {
        // The map needs some strict order in which equal GUIDs meet, and the bytes give one. It
        // also fixes the sequence of the icons.
        bool operator()(const _GUID& one, const _GUID& other) const {
            return memcmp(&one, &other, sizeof one) < 0;
        }
    };
    std::map<_GUID, int, ByBytes> needed;
    // When the effect is of another class, the item was opened from within a pop-up, or no recipe
    // is found, the recipe is null. The list then stays empty and the grid is hidden.
    const auto* effect = dynamic_cast<Item_Compound_Effector*>(m_pItemAtt->Effector.get());
    const auto* recipe = effect && m_eOwnerClassify != ItemIcon_InPopup
                             ? theAtt.Find<ItemCompoundAttribute>(effect->Guid)
                             : nullptr;
    // Entry i of BeforeNum belongs to entry i of Before. An ingredient that stands there twice is
    // added up, so 2 and 3 become 5, and one whose kind is not found is left out.
    for (size_t i = 0; recipe && recipe->After && i < recipe->Before.size(); ++i)
        if (theAtt.Find<ItemAttribute>(recipe->Before[i]))
            needed[recipe->Before[i]] += recipe->BeforeNum[i];

    auto next = needed.begin();
    float height = 0;
    for (size_t i = 0; i < ingredients_->units().size(); ++i) {
        auto* icon = dynamic_cast<ItemIconCtl*>(ingredients_->units()[i]);
        if (!icon) continue;
        icon->setVisible(next != needed.end());
        if (next == needed.end()) continue;
        icon->setItem(QVGoods::make(next->first));
        // A single piece is shown without a number.
        icon->setItemCount(next->second > 1 ? unsigned(next->second) : 0);
        // Just the first icon of a row adds to the height: with 4 columns and 6 ingredients, icons
        // 0 and 4 do, which makes two rows.
        if (i % ingredients_->cells().columns == 0)
            height += icon->contentSize().height + float(ingredients_->cells().rowGap);
        ++next;
    }
    ingredients_->setVisible(!needed.empty());
    return height;
}

/** In a shop, the button that buys the item stays free. */
const pane::Node& ItemDescCtl::spared(const pane::Node& owner) const {
    const auto* row = dynamic_cast<const ItemIconCtlForSell*>(owner.parent());
    return row ? *row : owner;
}

// Actions

void ItemDescCtl::btnCallback(pane::Object* sender) {
    const auto* button = dynamic_cast<Node*>(sender);
    // The tag tells the position: tag 22 is button 2 and so m_vFuncs[2]. A tag below kFirstButton
    // wraps to a huge number, and a sender that is no node gives the size of the list; both fail
    // the range test.
    const size_t index = button ? size_t(button->tag() - kFirstButton) : m_vFuncs.size();
    if (index < m_vFuncs.size() && act(m_vFuncs[index])) close();
}

bool ItemDescCtl::act(ItemDescFuncClassify function) {
    const auto unit = ShownUnit();
    auto* icon = dynamic_cast<ItemIconCtl*>(owner());
    if (!unit) return false;
    // Pieces may have been used since the item was shown, so the goods are taken anew before
    // anything tests or sends them.
    m_pGoods = StackNow(m_pGoods);
    if (const char* callback = kFunctions[function].callback) {
        // A bag moves up, and then its icon shows other goods.
        if (icon && icon->goods() == m_pGoods && icon->kind() == m_pItemAtt.get())
            icon->CallBackDescLayer(callback);
        // The pop-up closes even when the icon shows other goods by now and nothing was called.
        return true;
    }
    switch (function) {
    case ItemDesc_Use:
        return use(*unit);
    case ItemDesc_Sell:
        return sell();
    case ItemDesc_Equip:
        // The test comes first, so nothing is sent when it fails, and the pop-up stays open.
        return unit->Wallet_TestEquipGoods(m_pGoods) && send(Operation::kWear);
    case ItemDesc_Dismount:
        if (!m_pGoods || !unit->Wallet_TestDismountGoods(m_pGoods->PacketSlot))
            return refuse(TR("背包空间不足，无法卸下"));
        // Taking off is sent as the same operation as putting on.
        return send(Operation::kWear);
    case ItemDesc_Discard:
        if (!m_pGoods ||
            !unit->Wallet_TestAbandonGoods(m_pGoods->PacketSlot, m_pGoods->PacketWallet))
            return refuse(TR("你不能丢弃这件物品"));
        askToDiscard();
        // The question has just been opened and nothing is sent yet. The pop-up closes later, when
        // the answer is yes.
        return false;
    case ItemDesc_ComposeAll:
        askToComposeAll(*unit, icon);
        return true;
    default:
        // Confirm does nothing but close; another action that ends up here leaves the pop-up open.
        return function == ItemDesc_Confirm;
    }
}

/** False keeps the pop-up open: there are more pieces, and the use has opened no dialog. */
bool ItemDescCtl::use(QVEquipableUnit& unit) {
    if (!m_pGoods) return false;
    if (!LiesInItsPlace(m_pGoods)) return true; // other goods may be in the slot now
    if (!unit.Wallet_TestUseGoods(m_pGoods)) return false;
    // This must be created before the goods are used, as it is asked afterwards whether the use
    // has led to a dialog.
    const WaitingPlayer before(mainScreen());
    unit.Wallet_UseGoods(m_pGoods->PacketSlot, m_pGoods->PacketWallet);
    const bool hasOpened = mainScreen() && !before.waits();
    return hasOpened || m_pGoods->get_Stack() <= 1;
}

bool ItemDescCtl::sell() {
    const auto hero = leadHero();
    if (!hero->TestChgCurrency(Money_Paper, m_pItemAtt->SellPrice, false))
        return refuse(TR("你的金钱不能再多了"));
    // Goods that have gained something are sold after a question, others at once.
    const XString growth = m_pGoods ? growthOf(*m_pGoods) : XString();
    if (!growth.IsEmpty()) {
        askToPart(PYX::FormatTranslated("%s，卖价不算这些。\n真的要卖？", growth.c_str()),
                  Operation::kSell);
        return false;
    }
    if (!send(Operation::kSell)) return false;
    // send also returns true when the goods have left their place and nothing was sold, so the
    // place is checked before the sound is played.
    if (LiesInItsPlace(m_pGoods)) PlaySoundOf("Sound/SellGoods");
    return true;
}

/** False, so that the pop-up stays, while another request waits for its answer. */
bool ItemDescCtl::send(uint8_t operation) {
    // When the goods have left their place, there is nothing more to do here and the pop-up may
    // close.
    return SendForGoods(m_pGoods, operation) || !LiesInItsPlace(m_pGoods);
}

void ItemDescCtl::askToDiscard() {
    const XString growth = growthOf(*m_pGoods);
    askToPart(growth.IsEmpty()
                  ? XString(TR("确定要丢弃物品？"))
                  : PYX::FormatTranslated("%s，丢了就没了。\n确定要丢弃物品？", growth.c_str()),
              Operation::kThrowAway);
}

// Needs goods: act tests them before it calls askToDiscard, and sell asks just when there is
// growth, which takes goods.
void ItemDescCtl::askToPart(const char* text, uint8_t operation) {
    const XString what =
        PYX::FormatTranslated("%s ×%d", m_pItemAtt->Name.c_str(), int(m_pGoods->get_Stack()));
    // The question keeps its own reference to the goods, so a yes applies to what it named, even
    // if the pop-up has been given another item since.
    asking_ = ask(this, text,
                  [this, goods = m_pGoods, operation] {
                      // Both answers clear the flag, because hearEvent returns false as long as it
                      // is set.
                      asking_ = false;
                      if (SendForGoods(goods, operation) && operation == Operation::kSell)
                          PlaySoundOf("Sound/SellGoods");
                      // If the pop-up shows something else by now, it stays open.
                      if (goods == m_pGoods) close();
                  },
                  {.title = what.c_str(),
                   .picture = m_pItemAtt->IconPath,
                   .onNo = [this] { asking_ = false; },
                   .discards = true});
}

void ItemDescCtl::askToComposeAll(const QVEquipableUnit& unit, ItemIconCtl* icon) {
    // A bag may have moved up since.
    if (!icon || !icon->kind() || icon->kind() != m_pItemAtt.get()) return;
    if (!unit.Wallet_TestAKeyComposeGems(icon->kind()->ID, -1, -1)) return;
    // The question belongs to the icon and not to this pop-up, which closes as soon as act has
    // returned true.
    ask(icon, TR("确定要一键合成该宝石？"),
        [icon, gem = icon->kind()] {
            // The icon may have got another gem while the question was open, so its kind is
            // compared once more.
            if (icon->kind() == gem) icon->CallBackDescLayer("itemcallback_AKeyCompose");
        },
        {.title = TR("一键合成"), .picture = icon->kind()->IconPath});
}

bool ItemDescCtl::hearEvent(pane::Vec2 point, unsigned event) {
    return !asking_ && PopupLayer::hearEvent(point, event);
}

} // namespace Hollowmere
