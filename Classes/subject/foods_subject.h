#pragma once

#include "Classes/subject/subject.h"
#include "framework/delegate.h"
#include "framework/guid.h"

#include <array>

namespace Hollowmere {

/** What an elixir raises. */
enum FoodsClassify : int32_t {
    Foods_Strenth = 0,
    Foods_Dexterity = 1,
    Foods_Intelligence = 2,
    Foods_MaxLife = 3,
    Foods_None = 4,
};

/** The elixirs that one unit has eaten, by kind and row of their table. */
class QVFoodsUnit {
public:
    static constexpr size_t kKinds = 4, kFoods = 8;

    explicit QVFoodsUnit(const _GUID& identity = {}) : Identity(identity) {}

    int SerializeXml(XmlNode& node, int load);
    /** No more than the food's limit. */
    void setEatCount(FoodsClassify kind, unsigned food, int count);
    /** False at the food's limit. */
    bool addEatCount(FoodsClassify kind, unsigned food);
    /** What they gave so far, what the next one gives, and all foods together. */
    int getAddValue(FoodsClassify kind, unsigned food) const;
    int getNextValue(FoodsClassify kind, unsigned food) const;
    int getTotalValue(FoodsClassify kind) const;
    void fillBattleData(BattleData& out) const;

    _GUID Identity; // zero: the hero
    std::weak_ptr<QVEquipableUnit> Unit;
    std::array<std::array<int32_t, kFoods>, kKinds> Counts{};
};

/** The elixirs that the hero and its buddies have eaten. Eating is the use of an item. */
class QVFoodsSubject : public QVSubject {
public:
    using Unit = std::shared_ptr<QVEquipableUnit>;

    /** After an inheritance the kind is Foods_None. */
    PYX::MultDelegate<void(QVFoodsSubject*, const Unit&, FoodsClassify, unsigned food)>
        FoodsChanged;

    const char* get_SubjectName() const override { return "Foods"; }
    int SerializeXml(XmlNode& node, int load) override;
    void FinishSerializeXml() override;
    void BuddyInherit(const Unit& receiver, const Unit& giver) override;

    /** Made when it is missing; empty for no unit. */
    std::shared_ptr<QVFoodsUnit> getUnit(const Unit& unit);
    /** Whether the unit may take one more. */
    bool Test_EatFoods(const Unit& unit, int kind, uint32_t food);
    bool SetEatCount(const Unit& unit, int kind, uint32_t food, int count);

private:
    static bool exists(int kind, uint32_t food) {
        return kind >= 0 && size_t(kind) < QVFoodsUnit::kKinds && food < QVFoodsUnit::kFoods;
    }

    std::vector<std::shared_ptr<QVFoodsUnit>> units_;
};

} // namespace Hollowmere
