#pragma once

#include "Classes/att/role_attributes.h"
#include "Classes/subject/subject.h"
#include "framework/bits.h"
#include "framework/delegate.h"

#include <array>

namespace Hollowmere {

/** A formation that the hero has learned. It contains the hero, and each buddy at most once. */
class QVFormationUnit {
public:
    static constexpr size_t kSlots = 10;
    static constexpr _GUID kHero{}; // stands for the hero in place of a buddy's record
    static constexpr _GUID kNobody{
        UINT32_MAX, UINT16_MAX, UINT16_MAX, {255, 255, 255, 255, 255, 255, 255, 255}};

    QVFormationUnit() { Slots.fill(kNobody); }
    bool IsAllowed(size_t slot) const {
        return Attribute && PYX::HasBit(Attribute->Layout, int64_t(slot));
    }
    /** Empty for a free slot. A dismissed buddy keeps its slot, but this returns empty for it. */
    std::shared_ptr<QVEquipableUnit> UnitIn(size_t slot) const;
    /** Whether one of the first slots is free. */
    bool HasRoom(size_t slots = kSlots) const;

    REF<FormationIntensifyAttribute> Attribute;
    std::array<_GUID, kSlots> Slots;                          // records of the buddies in the slots
    std::array<std::weak_ptr<QVEquipableUnit>, kSlots> Units; // units in the slots
};

enum FormationEvent : int32_t {
    Formation_Chosen = 0,  // value: ID of the formation; its index
    Formation_Joined = 1,  // value: ID of the formation; the slot
    Formation_Left = 2,    // value: ID of the formation; the slot
    Formation_Learned = 3, // value: index of the formation
};

/** The positions of the hero and its buddies in a fight. The dialog sends the requests; this object
 *  changes when the server answers. */
class QVFormationSubject : public QVSubject {
public:
    using Formation = std::shared_ptr<QVFormationUnit>;

    PYX::MultDelegate<void(FormationEvent, int, int)> FormationChanged;
    int HighestPower = 0; // of the team while its formation was shown

    const char* get_SubjectName() const override { return "Formation"; }
    bool Initialize(QVHeroUnit* owner, uint32_t dirtyBit, QVSubject* parent) override;
    int SerializeXml(XmlNode& node, int load) override;
    void FinishSerializeXml() override;

    const std::vector<Formation>& get_Formations() const { return learned_; }
    /** The learned formation with that ID, or empty. */
    Formation QueryUnit(uint32_t id) const;
    /** The name of a learned formation; empty for an invalid index. */
    XString GetFormationName(int place) const;
    /** The formation used in battles; empty until one is learned. */
    const Formation& get_BattleFormation() const { return battle_; }
    bool InBattleFormation(const _GUID& buddy) const;
    /** Whether somebody in it could take a place that is free there, or in another formation. */
    bool HasOtherPlaces(const QVFormationUnit& formation) const {
        return formation.HasRoom() || learned_.size() > 1;
    }
    /** Whether there is such a formation in the tables. */
    bool Test_AddUnit(const _GUID& record) const;

    /** Returns false for a formation that is already known or does not exist. */
    bool AddUnit(const _GUID& record);
    Formation SetBattleUnit(uint32_t id);
    /** If the slot is occupied, both units change places. The hero can only move. */
    void JoinSlot(const Formation& formation, size_t slot, unsigned rankId);
    /** Returns false for the hero, who can't leave. */
    bool LeaveSlot(const Formation& formation, size_t slot);
    /** Uses the first free slot of the battle formation. */
    void AutoJoinBattleSlot(unsigned rankId);
    /** Removes units from invalid slots and repeated units, and adds the hero if missing. */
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
