#pragma once

#include "Classes/subject/subject.h"
#include "framework/delegate.h"

#include <array>

namespace Hollowmere {

struct SkillAttribute;
struct SkillUpLevAttribute;

/** The skills that the hero learns at the cemetery, as rows of the table of skill upgrades. Each
 *  slot takes one of them, and it must be unlocked. */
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
    /** Unlocks the skill. Returns false when that is not possible. */
    bool Active(uint8_t skill);
    void SetDefaultActive();

    /** The points of the skill that it replaces are counted as free. */
    bool Test_LearnSkill(uint8_t skill) const;
    /** In points; those for the skill that it replaces are returned. */
    int PriceOf(const SkillUpLevAttribute& row) const;
    /** Whether the hero has learned nothing yet, although the points are there. */
    bool CanLearnFirst() const;
    /** Whether the home teaches skills, and the points are enough for one in a free slot or for the
     *  next step of a learned one. */
    bool CanImprove() const;
    /** The same for one kind of secrets. */
    bool CanImprove(int kind) const;
    bool LearnSkill(uint8_t skill);
    bool ForgetSkill(uint8_t skill);
    /** Applies the server's answer. */
    void ChangeSkill(int slot, uint8_t skill);

    /** Builds the hero's skill from its basic skill and the learned upgrades. Upgrades for which
     *  the points are not sufficient are forgotten. */
    void UpdateOwnerSkillAtt();
    /** Applies an upgrade to a skill and subtracts its points, or the reverse. */
    bool ChgOwnerSkillUnit(SkillAttribute* skill, int classify, uint8_t index, bool apply);

private:
    bool Test_AddSp(int change) const;
    void AddSp(int change);
    const SkillAttribute* baseSkill() const;

    std::array<uint8_t, kSlots> learned_{};
    std::array<uint32_t, 2> active_{}; // one bit for each unlocked skill
    int32_t points_ = 0;               // points before anything is learned
};

} // namespace Hollowmere
