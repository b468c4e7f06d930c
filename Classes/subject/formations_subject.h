#pragma once

#include "Classes/att/role_attributes.h"
#include "Classes/subject/subject.h"
#include "framework/bits.h"
#include "framework/delegate.h"

#include <array>

namespace Hollowmere {

/** A formation that the hero has learned. The hero stands in each of them, a buddy at most once. */
class QVFormationUnit {
public:
    static constexpr size_t kSlots = 10;
    static constexpr _GUID kHero{}; // in place of a buddy's record
    static constexpr _GUID kNobody{
        UINT32_MAX, UINT16_MAX, UINT16_MAX, {255, 255, 255, 255, 255, 255, 255, 255}};

    QVFormationUnit() { Slots.fill(kNobody); }
    bool IsAllowed(size_t slot) const {
        return Attribute && PYX::HasBit(Attribute->Layout, int64_t(slot));
    }
    /** Empty for a free slot. A buddy that was sent away keeps its slot, but does not stand there.
     */
    std::shared_ptr<QVEquipableUnit> UnitIn(size_t slot) const;

    REF<FormationIntensifyAttribute> Attribute;
    std::array<_GUID, kSlots> Slots;                          // records of buddies
    std::array<std::weak_ptr<QVEquipableUnit>, kSlots> Units; // in its slots
};

enum FormationEvent : int32_t {
    Formation_Chosen = 0,  // its ID; its place in the list
    Formation_Joined = 1,  // its ID; the slot
    Formation_Left = 2,    // its ID; the slot
    Formation_Learned = 3, // its place in the list
};

/** How the hero and its buddies stand in a fight. The dialog sends the requests; what is here
 *  changes when the server answers. */
class QVFormationSubject : public QVSubject {
public:
    using Formation = std::shared_ptr<QVFormationUnit>;

    PYX::MultDelegate<void(FormationEvent, int, int)> FormationChanged;

    const char* get_SubjectName() const override { return "Formation"; }
    bool Initialize(QVHeroUnit* owner, uint32_t dirtyBit, QVSubject* parent) override;
    int SerializeXml(XmlNode& node, int load) override;
    void FinishSerializeXml() override;

    const std::vector<Formation>& get_Formations() const { return learned_; }
    /** The learned one of that ID, or empty. */
    Formation QueryUnit(uint32_t id) const;
    /** Of a learned one; empty where there is none. */
    XString GetFormationName(int place) const;
    /** The one that fights; empty until one is learned. */
    const Formation& get_BattleFormation() const { return battle_; }
    bool InBattleFormation(const _GUID& buddy) const;
    /** Whether there is such a formation. */
    bool Test_AddUnit(const _GUID& record) const;

    /** False for one that is known already, or does not exist. */
    bool AddUnit(const _GUID& record);
    Formation SetBattleUnit(uint32_t id);
    /** Who stands there already changes places with the one who comes. The hero can only move. */
    void JoinSlot(const Formation& formation, size_t slot, unsigned rankId);
    /** False for the hero. */
    bool LeaveSlot(const Formation& formation, size_t slot);
    /** Into the first free slot of the battle formation. */
    void AutoJoinBattleSlot(unsigned rankId);
    /** Takes out who stands where nobody may or stands there twice, and puts the hero in. */
    void CheckFormation(QVFormationUnit& formation) const;

private:
    bool learn(const _GUID& record);
    void link(QVFormationUnit& formation, size_t slot) const;
    void put(QVFormationUnit& formation, size_t slot, const std::shared_ptr<QVEquipableUnit>& unit);
    void takeFirstAsBattle();

    std::vector<Formation> learned_;
    Formation battle_;
    _GUID battleRecord_;
};

} // namespace Hollowmere
