#include "Classes/subject/foods_subject.h"

#include "Classes/att/attribute_content.h"
#include "Classes/att/xml_fields.h"
#include "Classes/unit/hero_unit.h"
#include "framework/path.h"

#include <algorithm>

namespace Hollowmere {

namespace {

using Line = PropertyGridEditor::ArrayConvertEx<int32_t, int(QVFoodsUnit::kFoods)>;

const FoodsAttribute* rowOf(unsigned food) {
    return RowOrLast(theAtt.Foods, int(food));
}

int limitOf(unsigned food) {
    const FoodsAttribute* row = rowOf(food);
    return row ? row->Limit() : 0;
}

} // namespace

int QVFoodsUnit::SerializeXml(XmlNode& node, int load) {
    XmlFields(node, load)("id", Identity);
    if (load) {
        std::vector<XString> lines;
        _pyxSplitStringA(node.get_Text(), "\r\n", lines, true);
        for (size_t kind = 0; kind < std::min(kKinds, lines.size()); ++kind)
            Line::FromString(lines[kind], Counts[kind]);
        return 1;
    }
    XString text, line;
    for (const auto& counts : Counts) {
        line.Empty();
        Line::ToString(counts, line);
        text += line + "\n";
    }
    node.set_Text(text);
    return 1;
}

void QVFoodsUnit::setEatCount(FoodsClassify kind, unsigned food, int count) {
    Counts[size_t(kind)][food] = std::min(count, limitOf(food));
}

bool QVFoodsUnit::addEatCount(FoodsClassify kind, unsigned food) {
    int32_t& count = Counts[size_t(kind)][food];
    if (count >= limitOf(food)) return false;
    ++count;
    return true;
}

int QVFoodsUnit::getAddValue(FoodsClassify kind, unsigned food) const {
    const FoodsAttribute* row = rowOf(food);
    return row ? row->GetTotalValue(uint32_t(kind), Counts[size_t(kind)][food]) : 0;
}

int QVFoodsUnit::getNextValue(FoodsClassify kind, unsigned food) const {
    const FoodsAttribute* row = rowOf(food);
    return row ? row->GetLevelValue(uint32_t(kind), Counts[size_t(kind)][food]) : 0;
}

int QVFoodsUnit::getTotalValue(FoodsClassify kind) const {
    int total = 0;
    for (unsigned food = 0; food < kFoods; ++food) total += getAddValue(kind, food);
    return total;
}

void QVFoodsUnit::fillBattleData(BattleData& out) const {
    out = {};
    out.Add(BattleData_Strenth, {getTotalValue(Foods_Strenth)});
    out.Add(BattleData_Dexterity, {getTotalValue(Foods_Dexterity)});
    out.Add(BattleData_Intelligence, {getTotalValue(Foods_Intelligence)});
    out.Add(BattleData_MaxLife, {getTotalValue(Foods_MaxLife)});
}

int QVFoodsSubject::SerializeXml(XmlNode& node, int load) {
    if (!load) {
        for (const auto& unit : units_) unit->SerializeXml(*node.AddNode("F"), load);
        return 1;
    }
    units_.clear();
    for (int cursor = 0; XmlNode* child = node.FindNextNode(cursor, "F");) {
        units_.push_back(std::make_shared<QVFoodsUnit>());
        units_.back()->SerializeXml(*child, load);
    }
    return 1;
}

/** Each record finds its unit; those of nobody are dropped. */
void QVFoodsSubject::FinishSerializeXml() {
    if (!Owner) return;
    std::erase_if(units_, [this](const auto& eaten) {
        Unit unit = Owner->get_EquipableUnit(eaten->Identity);
        if (!unit) unit = Owner->Buddy_FindFiredBuddy(eaten->Identity);
        if (!unit) return true;
        eaten->Unit = unit;
        eaten->fillBattleData(unit->FoodsBD);
        return false;
    });
}

std::shared_ptr<QVFoodsUnit> QVFoodsSubject::getUnit(const Unit& unit) {
    if (!unit) return {};
    const _GUID identity = unit->GetBuddyIdentify();
    const auto known = std::ranges::find(units_, identity, &QVFoodsUnit::Identity);
    if (known != units_.end()) {
        (*known)->Unit = unit;
        return *known;
    }
    const auto eaten = std::make_shared<QVFoodsUnit>(identity);
    eaten->Unit = unit;
    eaten->fillBattleData(unit->FoodsBD);
    units_.push_back(eaten);
    return eaten;
}

bool QVFoodsSubject::Test_EatFoods(const Unit& unit, int kind, uint32_t food) {
    if (!unit || !exists(kind, food) || !Owner || unit->get_Master().get() != Owner ||
        unit->RankId < 0)
        return false;
    return getUnit(unit)->Counts[size_t(kind)][food] < limitOf(food);
}

bool QVFoodsSubject::SetEatCount(const Unit& unit, int kind, uint32_t food, int count) {
    if (!Owner || !unit || !exists(kind, food)) return false;
    const auto eaten = getUnit(unit);
    eaten->setEatCount(FoodsClassify(kind), food, count);
    eaten->fillBattleData(unit->FoodsBD);
    StrikeDirty();
    FoodsChanged(this, unit, FoodsClassify(kind), food);
    return true;
}

void QVFoodsSubject::BuddyInherit(const Unit& receiver, const Unit& giver) {
    const auto to = getUnit(receiver), from = getUnit(giver);
    if (!to || !from) return;
    for (size_t kind = 0; kind < QVFoodsUnit::kKinds; ++kind)
        for (size_t food = 0; food < QVFoodsUnit::kFoods; ++food)
            to->Counts[kind][food] =
                std::max(to->Counts[kind][food], std::exchange(from->Counts[kind][food], 0));
    to->fillBattleData(receiver->FoodsBD);
    from->fillBattleData(giver->FoodsBD);
    FoodsChanged(this, receiver, Foods_None, 0);
    FoodsChanged(this, giver, Foods_None, 0);
}

} // namespace Hollowmere
