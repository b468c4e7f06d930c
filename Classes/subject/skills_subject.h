#pragma once

#include "Classes/subject/subject.h"
#include "framework/delegate.h"

#include <array>

namespace Hollowmere {

struct SkillAttribute;

/** The skills that the hero learns at the cemetery: numbers of rows of the table of skill upgrades.
 *  One can be learned for each slot, and only what was unlocked. */
class QVSkillSubject : public QVSubject {
public:
    static constexpr uint8_t kNone = 255;
    static constexpr int kSlots = 8;

    PYX::MultDelegate<void(int slot, uint8_t skill)> SkillChanged;

    QVSkillSubject() { SetDefaultActive(); }
    const char* get_SubjectName() const override { return "Skill"; }
    bool Initialize(QVHeroUnit* owner, uint32_t dirtyBit, QVSubject* parent) override;
    int SerializeXml(XmlNode& node, int load) override;

    const std::array<uint8_t, kSlots>& get_Learned() const { return learned_; }
    bool IsActive(uint8_t skill) const;
    /** Unlocks it. False for what can't be. */
    bool Active(uint8_t skill);
    void SetDefaultActive();

    /** The points of the one that it replaces come back. */
    bool Test_LearnSkill(uint8_t skill) const;
    bool LearnSkill(uint8_t skill);
    /** Whatever is learned in its slot. */
    bool ForgetSkill(uint8_t skill);
    /** The server has followed. */
    void ChangeSkill(int slot, uint8_t skill);

    /** Makes the hero's skill anew, from the one of its kind and all that was learned. What the
     *  points don't reach for is forgotten. */
    void UpdateOwnerSkillAtt();
    /** Applies one upgrade to a skill and pays for it, or the reverse. */
    bool ChgOwnerSkillUnit(SkillAttribute* skill, int classify, uint8_t index, bool apply);

private:
    bool Test_AddSp(int change) const;
    void AddSp(int change);
    const SkillAttribute* baseSkill() const;

    std::array<uint8_t, kSlots> learned_{};
    std::array<uint32_t, 2> active_{}; // bits
    int32_t points_ = 0;               // what the budget begins with
};

} // namespace Hollowmere
