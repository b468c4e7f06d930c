/*
 * Keeps the counts of the elixirs that the hero and its buddies have eaten, and applies them to
 * the units through fillBattleData and FoodsBD. Entries are matched to units by GUID, and getUnit
 * creates them on demand. Loading first reads bare records; FinishSerializeXml connects them as
 * soon as the units exist. A change of counts has to be followed by fillBattleData, and
 * FoodsChanged comes last, so that listeners find the unit up to date.
 */
#include "Classes/subject/foods_subject.h"

#include "Classes/unit/hero_unit.h"

#include <algorithm>

namespace Hollowmere {

bool NeedsElixirs(const QVEquipableUnit& unit, int kind) {
    const BattleAttribute* record = unit.get_BattleAttribute();
    const bool isMagic = record && record->Profession == Profession_GhostFlame;
    // Refuses just one kind: Foods_Strenth for Profession_GhostFlame, Foods_Intelligence for other
    // units, including one without a record. Other kinds pass for everybody.
    return kind != (isMagic ? Foods_Strenth : Foods_Intelligence);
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
    // While the hero is loading, this is done at the end, when its buddies exist.
    if (Owner && !Owner->get_Loading()) FinishSerializeXml();
    return 1;
}

/** Connects each record with its unit; records without a unit are dropped. */
void QVFoodsSubject::FinishSerializeXml() {
    if (!Owner) return;
    // The predicate also links the records, which works because std::erase_if calls it exactly
    // once per element. Fired buddies are searched too, so their counts outlast a reload.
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
    if (!unit || !EatenFoods::Exists(kind, food) || !Owner || unit->get_Master().get() != Owner ||
        unit->RankId < 0)
        return false;
    // The Exists test has to come first, because kind and food serve as indexes here. Even this
    // query may add an entry for the unit.
    return getUnit(unit)->Counts[size_t(kind)][food] < EatenFoods::GetLimit(food);
}

bool QVFoodsSubject::SetEatCount(const Unit& unit, int kind, uint32_t food, int count) {
    if (!Owner || !unit || !EatenFoods::Exists(kind, food)) return false;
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
    // If receiver and giver are the same unit, both pointers lead to one entry, which must not
    // inherit from itself.
    if (to != from) to->InheritFrom(*from);
    to->fillBattleData(receiver->FoodsBD);
    from->fillBattleData(giver->FoodsBD);
    FoodsChanged(this, receiver, Foods_None, 0);
    FoodsChanged(this, giver, Foods_None, 0);
}

} // namespace Hollowmere
