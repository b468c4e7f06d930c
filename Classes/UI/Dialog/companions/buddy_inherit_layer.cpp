/*
 * Compares two chosen buddies before and after one passes its progress to the other, and carries
 * the inheritance out, with or without ingots. A choice in either list changes the figure and
 * leads to updateInheritData(), which sets both prices and lets updateValues() fill the rows. Rows
 * without a change are hidden and the others centred. heirGains_, worked out along the way,
 * decides whether the buttons go on to their question; once that is confirmed, inherit() acts on
 * the pair captured with it.
 */
#include "Classes/UI/Dialog/companions/buddy_inherit_layer.h"

#include "Classes/UI/Controller/common_grid.h"
#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/money_text.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/Dialog/companions/inheritance_preview.h"
#include "Classes/UI/GameControls/icon_picture.h"
#include "Classes/UI/GameControls/icon_value_ctl.h"
#include "Classes/UI/GameControls/text_colors.h"
#include "Classes/UI/GameControls/unit_column.h"
#include "Classes/UI/GameControls/value_names.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/application/payment.h"
#include "Classes/map/action_shape.h"
#include "Classes/rules/attribute_effects.h"
#include "Classes/unit/dressed_figure.h"
#include "engine/sprite.h"
#include "framework/translation.h"

#include <cstdlib>

namespace Hollowmere {

namespace {

/** The rows: gains by elixirs, the level, then the statistics for fights. */
constexpr BattleDataClassify kLines[] = {
    BattleData_Strenth,      BattleData_Dexterity,     BattleData_Intelligence, BattleData_MaxLife,
    BattleData_None,         BattleData_MaxLife,       BattleData_Speed,        BattleData_AtkFirst,
    BattleData_PhysicDamage, BattleData_PhysicDefence, BattleData_MagicDefence,
};
// Divides kLines: rows before it read the gains by foods, rows after it the statistics, which is
// why BattleData_MaxLife occurs twice. The entry at this index is never looked up as a statistic.
// Adding or removing a row before it means changing this number as well.
constexpr size_t kLevelLine = 4;

int valueOf(const Growth& growth, size_t line) {
    if (line == kLevelLine) return growth.level;
    return line < kLevelLine ? growth.foods.Get(kLines[line]).value
                             : FullStatistic(growth.stats, kLines[line]);
}

/** Also true for gains that no row shows: the damage of spells, and open slots for ghost souls. */
bool isBetter(const Growth& after, const Growth& now, const QVBuddyUnit& heir,
              const QVBuddyUnit& giver) {
    // One higher value is enough, even if others fall: a level rising from 40 to 45 counts
    // although the speed drops.
    for (size_t line = 0; line < std::size(kLines); ++line)
        if (valueOf(after, line) > valueOf(now, line)) return true;
    for (unsigned group = 0; group < heir.SoulSlotLv.size(); ++group)
        if (giver.GetSpecSoulSlotLv(group) > heir.GetSpecSoulSlotLv(group)) return true;
    return FullStatistic(after.stats, BattleData_MagicDamage) >
           FullStatistic(now.stats, BattleData_MagicDamage);
}

} // namespace

const LayoutNeeds InheritDataCtl::kNeeds = NeedsOf<InheritDataCtl>("inherit_value")
                                               .part(1, &InheritDataCtl::title_)
                                               .part(2, &InheritDataCtl::values_)
                                               .part(6, &InheritDataCtl::picture_);

void InheritDataCtl::initTitle(BattleDataClassify kind, bool ofFoods) {
    const XString name = StatisticName(kind, true);
    // The suffix tells the row for foods from the later row with the same statistic.
    SetText(title_, ofFoods ? PYX::FormatTranslated("%s丹", name.c_str()) : name);
    showNumberedPicture(picture_.get(), Picture_Statistic, kind);
}

void InheritDataCtl::setValue(Column column, std::optional<int> value) {
    SetText(values_[column], value ? std::to_string(*value).c_str() : "");
}

bool InheritDataCtl::markChanges() {
    // Compares the texts of the labels, so setValue() must have filled the columns before. 120 now
    // and 150 after give 30 and the good colour; 120 and 80 give -40 and the bad one. Without a
    // change the label takes the colour of the present value, which removes a mark left by an
    // earlier pair.
    const auto mark = [&](Column now, Column after) {
        if (!values_[now] || !values_[after]) return false;
        const int change =
            std::atoi(values_[after]->text().c_str()) - std::atoi(values_[now]->text().c_str());
        values_[after]->setColor(change > 0   ? text_colors::kGood
                                 : change < 0 ? text_colors::kBad
                                              : values_[now]->color());
        return change != 0;
    };
    // Both pairs are marked before the results are combined. Calling mark() inside the || would
    // leave the heir's label uncoloured whenever the giver's value changes.
    const bool ofGiver = mark(kGiver, kGiverAfter), ofHeir = mark(kHeir, kHeirAfter);
    setVisible(ofGiver || ofHeir);
    return visible();
}

const LayoutNeeds CBuddyInheritLayer::kNeeds =
    NeedsOf<CBuddyInheritLayer>("ui/config/ui_config_buddy_inherit.xml")
        .part(24001, &CBuddyInheritLayer::higherList_)
        .part(24002, &CBuddyInheritLayer::higherPlace_)
        .part(24004, &CBuddyInheritLayer::higherName_)
        .part(24050, &CBuddyInheritLayer::values_)
        .part(24055, &CBuddyInheritLayer::price_)
        .part(24056, &CBuddyInheritLayer::hint_)
        .part(24057, &CBuddyInheritLayer::ingots_)
        .part(24058, &CBuddyInheritLayer::caption_)
        .part(24101, &CBuddyInheritLayer::lowerList_)
        .part(24102, &CBuddyInheritLayer::lowerPlace_)
        .part(24104, &CBuddyInheritLayer::lowerName_)
        .callback("Inherit", &CBuddyInheritLayer::btnNormalInheritCallback)
        .callback("Perfect", &CBuddyInheritLayer::btnPerfectInheritCallback);

bool CBuddyInheritLayer::initAfterCreate() {
    for (unsigned i = 0; values_ && i < std::size(kLines); ++i) {
        auto* line = makeFromLayout<InheritDataCtl>(values_.get());
        if (!line) break;
        // The level has no statistic in kLines, so its row keeps the title from the layout.
        if (i != kLevelLine) line->initTitle(kLines[i], i < kLevelLine);
        values_->addUnit(line, i, int(i), false);
    }
    if (values_) values_->placeUnits(false);
    if (higherList_)
        ofHigher_ =
            higherList_->UnitChosen.subscribe({this, &CBuddyInheritLayer::OnHigherBuddyClicked});
    if (lowerList_)
        ofLower_ =
            lowerList_->UnitChosen.subscribe({this, &CBuddyInheritLayer::OnLowerBuddyClicked});
    updateInheritData();
    return true;
}

void CBuddyInheritLayer::setVisible(bool shown) {
    // Must be found out before the base class changes the visibility. The lists are refilled only
    // when the dialog appears, not when it is shown again while open.
    const bool appears = shown && !visible();
    CommonFullScreenFuncLayer::setVisible(shown);
    if (!appears) return;
    for (const auto& list : {higherList_, lowerList_})
        if (list) list->refill();
    // Comes after the refill, because higher() and lower() read the choice from the lists.
    updateInheritData();
}

CBuddyInheritLayer::Unit CBuddyInheritLayer::higher() const {
    return higherList_ ? higherList_->unit() : nullptr;
}

CBuddyInheritLayer::Unit CBuddyInheritLayer::lower() const {
    return lowerList_ ? lowerList_->unit() : nullptr;
}

/** A buddy can't be its own heir. */
void CBuddyInheritLayer::OnHigherBuddyClicked(const Unit& unit) {
    showFigure(higherFigure_, higherPlace_.get(), higherName_.get(), unit);
    if (lowerList_) lowerList_->leaveOut(unit);
    // Asked after leaveOut(), which may leave the second list without a choice. The figure and
    // name of the former heir would otherwise stay on display.
    if (!lower()) showFigure(lowerFigure_, lowerPlace_.get(), lowerName_.get(), nullptr);
    updateInheritData();
}

void CBuddyInheritLayer::OnLowerBuddyClicked(const Unit& unit) {
    showFigure(lowerFigure_, lowerPlace_.get(), lowerName_.get(), unit);
    updateInheritData();
}

void CBuddyInheritLayer::showFigure(StandingFigure& figure, pane::Node* place, CTTFLabel* name,
                                    const Unit& unit) {
    constexpr float kFoot = 40, kScale = 1.75f;
    // The former figure leaves even if nobody follows, so a null unit clears both figure and name.
    figure.leave();
    SetText(name, unit ? unit->get_Name().c_str() : "");
    if (!place || !unit) return;
    // The point for the feet, in the middle of the place at height 40, goes through world
    // coordinates into those of this layer, where the figure is shown.
    figure.show(*this, DressedFigure(*unit), ActionShape::kNear,
                toLocal(place->toWorld({place->contentSize().width / 2, kFoot})), kScale);
    figure.stepBehind();
}

void CBuddyInheritLayer::updateInheritData() {
    constexpr int kPriceOfLevel = 1000, kLeastLevels = 50;
    const Unit giver = higher(), heir = lower();
    updateValues();
    SetShown(ingots_, giver && heir); // otherwise it would seem to be free
    if (ingots_ && giver && heir) ingots_->setValue(HeroBuddies::get_InheritPrice(*heir, *giver));
    if (!price_) return;
    // At least 50 levels are charged. Levels 120 and 40 give 80 and a price of 80000; levels 60
    // and 45 give 50 and 50000, and so does an heir above the giver, whose difference is negative.
    // An incomplete pair gives 0.
    const int levels =
        giver && heir ? std::max(giver->get_Level() - heir->get_Level(), kLeastLevels) : 0;
    price_->setString(MoneyConvert(int64_t(kPriceOfLevel) * levels));
}

void CBuddyInheritLayer::updateValues() {
    // The lists hand out the more general unit type; a unit that is no QVBuddyUnit counts as not
    // chosen here.
    const auto giver = std::dynamic_pointer_cast<QVBuddyUnit>(higher());
    const auto heir = std::dynamic_pointer_cast<QVBuddyUnit>(lower());
    std::array<std::optional<Growth>, InheritDataCtl::kColumns> columns;
    if (giver) columns[InheritDataCtl::kGiver] = GrowthOf(*giver);
    if (heir) columns[InheritDataCtl::kHeir] = GrowthOf(*heir);
    // The heir comes first in both the arguments and the result, although the giver's columns
    // stand first in the row. Mixing up the order would swap the two outcomes.
    if (giver && heir)
        std::tie(columns[InheritDataCtl::kHeirAfter], columns[InheritDataCtl::kGiverAfter]) =
            GrowthAfterInheritance(*heir, *giver);
    // The test for both buddies comes first, since the columns dereferenced after it are only
    // filled for a complete pair.
    heirGains_ = giver && heir &&
                 isBetter(*columns[InheritDataCtl::kHeirAfter], *columns[InheritDataCtl::kHeir],
                          *heir, *giver);
    std::vector<pane::Node*> changes;
    for (size_t i = 0; values_ && i < std::size(kLines); ++i) {
        auto* line = dynamic_cast<InheritDataCtl*>(values_->getUnit(unsigned(i)));
        if (!line) continue;
        for (size_t column = 0; column < columns.size(); ++column)
            line->setValue(InheritDataCtl::Column(column),
                           columns[column] ? std::optional(valueOf(*columns[column], i))
                                           : std::nullopt);
        if (line->markChanges()) changes.push_back(line);
    }
    placeChanges(changes);
    SetShown(caption_, !changes.empty());
    SetText(hint_, !changes.empty()  ? ""
                   : !giver || !heir ? TR("左边选谁传，右边选谁接。")
                                     : TR("两手空空，没什么可传的。"));
}

/** Few lines stand in the middle, with room between them. */
void CBuddyInheritLayer::placeChanges(const std::vector<pane::Node*>& changes) {
    constexpr float kWidest = 70;
    if (!values_ || changes.empty()) return;
    const float height = values_->contentSize().height, line = values_->cells().unitSize.height;
    // In a height of 700 with rows 40 high, 5 changes get a step of 70, and the first row stands
    // at (700 + 350) / 2 - (70 + 40) / 2 = 470, the last at 190. That leaves 190 below the last
    // row and 190 above the first. With 14 changes the step would shrink to 50.
    const float step = std::min(kWidest, height / float(changes.size()));
    float y = (height + step * float(changes.size())) / 2 - (step + line) / 2;
    for (pane::Node* change : changes) {
        change->setPosition({change->position().x, y});
        y -= step;
    }
}

// Depends on heirGains_ from the last updateValues(), so whatever changes the chosen pair has to
// call updateInheritData() too.
bool CBuddyInheritLayer::mayGain() const {
    return heirGains_ || refuse(TR("接的人更强，学不到什么"));
}

void CBuddyInheritLayer::btnNormalInheritCallback(pane::Object*) {
    const Unit giver = higher(), heir = lower();
    // Missing buddies are dealt with before mayGain(): heirGains_ is false without a complete
    // pair, and the player would be told that the heir is stronger.
    if (!heir)
        refuse(TR("未选择被传承鬼仆"));
    else if (!giver)
        refuse(TR("未选择传承鬼仆"));
    else if (mayGain())
        ask(this, TR("传承后的鬼仆将变为1级初始状态\n确定要进行鬼仆传承吗？"),
            [=, this] { inherit(heir, giver, false); },
            {.yes = TR("确  定"),
             .title = TR("鬼仆传承"),
             .picture = giver->get_BattleAttribute()->HeadIcon});
}

void CBuddyInheritLayer::btnPerfectInheritCallback(pane::Object*) {
    const Unit giver = higher(), heir = lower();
    // The inheritance is tested before the question, so the player isn't asked to pay for one that
    // the test already turns down.
    if (!giver || !heir || !mayGain() || !leadHero()->Buddy_TestInherit(heir, giver, true, false))
        return;
    askToPay(this, TR("完美传承需花费"), unsigned(HeroBuddies::get_InheritPrice(*heir, *giver)),
             {"Inherit/Value", TR("鬼仆传承")}, [=, this] { inherit(heir, giver, true); },
             {.yes = TR("确 定"),
              .title = TR("完美传承"),
              .picture = heir->get_BattleAttribute()->HeadIcon});
}

/** Of those whom the question has named: the lists choose somebody else if one of them leaves. */
void CBuddyInheritLayer::inherit(const Unit& heir, const Unit& giver, bool perfect) {
    // The price is worked out again when the player confirms. The plain kind costs 0 here, so a
    // hero without ingots passes the check. The dialog closes only if Buddy_Inherit() succeeds;
    // otherwise it stays open with the same lists.
    const int price = perfect ? HeroBuddies::get_InheritPrice(*heir, *giver) : 0;
    if (leadHero()->get_Currency(Money_Ingots) < price)
        GamePayment::shared()->notifyChargeGold(TR("元宝数量不足，是否需要充值？"));
    else if (leadHero()->Buddy_Inherit(heir, giver, perfect))
        GameDialogs::shared()->popTopmostUI(this);
}

} // namespace Hollowmere
