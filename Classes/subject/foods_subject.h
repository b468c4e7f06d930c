#pragma once

#include "Classes/rules/foods_rules.h"
#include "Classes/subject/subject.h"
#include "framework/delegate.h"

namespace Hollowmere {

/** The elixirs that a unit has eaten. */
class QVFoodsUnit : public EatenFoods {
public:
    explicit QVFoodsUnit(const _GUID& identity = {}) { Identity = identity; }

    std::weak_ptr<QVEquipableUnit> Unit;
};

/** Whether the unit needs the statistic: only one of 气力 and 灵根 strengthens its attacks. */
bool NeedsElixirs(const QVEquipableUnit& unit, int kind);

/** The elixirs that the hero and its buddies have eaten. They are eaten by using the item. */
class QVFoodsSubject : public QVSubject {
public:
    using Unit = std::shared_ptr<QVEquipableUnit>;

    /** After an inheritance, the kind is Foods_None. */
    PYX::MultDelegate<void(QVFoodsSubject*, const Unit&, FoodsClassify, unsigned food)>
        FoodsChanged;

    const char* get_SubjectName() const override { return "Foods"; }
    int SerializeXml(XmlNode& node, int load) override;
    void FinishSerializeXml() override;
    void BuddyInherit(const Unit& receiver, const Unit& giver) override;

    /** Creates the entry if necessary; empty for a null unit. */
    std::shared_ptr<QVFoodsUnit> getUnit(const Unit& unit);
    /** Whether the unit can eat one more. */
    bool Test_EatFoods(const Unit& unit, int kind, uint32_t food);
    bool SetEatCount(const Unit& unit, int kind, uint32_t food, int count);

private:
    std::vector<std::shared_ptr<QVFoodsUnit>> units_;
};

} // namespace Hollowmere
