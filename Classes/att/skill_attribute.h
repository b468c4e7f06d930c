#pragma once

#include "Classes/att/attributes.h"
#include "Classes/att/skill_effector.h"

namespace Hollowmere {

/** The effect of a skill on its caster or its target. Copies share the effector. */
struct SkillEffectAttribute {
    int SerializeXml(pyx_singlebyte::XmlNode& node, int load);

    int32_t Flags = 0;
    int32_t Scope = 0;
    int32_t Radius = 0;
    uint64_t ID = 0; // class id of the effector
    REF<SkillEffector> Effector;
};

struct SkillAttribute : Attributes {
    int SerializeXml(pyx_singlebyte::XmlNode& node, int load) override;

    LString strRemarks;
    LString Desc;
    uint32_t Level = 0;
    uint32_t RequireLevel = 0;
    int32_t RequireProf = 0; // bit n: profession n
    pyx_singlebyte::XString Action;
    int32_t CmdSpeed = 0;
    int32_t Duration = 0;        // ms
    int32_t StartAttackTime = 0; // ms
    pyx_singlebyte::XString AttackEffect;
    int32_t AttackEffectPos = 0;
    pyx_singlebyte::XString CastSpellEffect;
    int32_t StartCastEffect = 0; // ms
    int32_t CastSpellEffectPos = 0;
    pyx_singlebyte::XString CastSound;
    int32_t StartCastSoundT = 0; // ms
    pyx_singlebyte::XString HitSound;
    int32_t FinishedAction = 0;
    int32_t LeftAnger = 0;
    bool Friendly = false;
    int32_t FireRange = 0;
    int32_t FireTarget = 0;
    SkillEffectAttribute SelfEffector;
    SkillEffectAttribute TargetEffector;
};

/** A named action in a figure's file. The name is not translated. */
struct ActionAttribute : Attributes {
    int SerializeXml(pyx_singlebyte::XmlNode& node, int load) override;

    pyx_singlebyte::XString File;
};

} // namespace Hollowmere
