/*
 * Defines the kinds of skill effector as plain sets of numbers on a common template that gives
 * each its class id, its copying and its XML entry point. Callers can hold them as
 * REF<SkillEffector> and work through the virtual methods; a combo nests others in its slots.
 */
#pragma once

#include "Classes/att/skill_effector.h"

#include <array>

// The numbers of a skill. Chances are per mille.

namespace Hollowmere {

// Kind must be the class that derives from this, because Clone and SerializeXml cast to it
// unchecked.
template <class Kind, uint64_t classId>
class SkillEffectorKind : public SkillEffector {
public:
    // XML data names the kind by this id, so a changed id no longer matches existing files.
    static constexpr uint64_t kClassID = classId;

    // Relies on Kind's copy constructor, which is why the combo defines one that clones its
    // effects.
    REF<SkillEffector> Clone() const override {
        return REF<SkillEffector>(new Kind(static_cast<const Kind&>(*this)));
    }
    int SerializeXml(pyx_singlebyte::XmlNode& node, int load) override;
};

/** Up to three effects. Training finds them by their index, so the order matters. */
class SkillEffector_Combo : public SkillEffectorKind<SkillEffector_Combo, 0xCD8A2493513D875B> {
public:
    struct Slot {
        int SerializeXml(pyx_singlebyte::XmlNode& node, int load);

        REF<SkillEffector> effector;
        // Kept beside the effector, so an id that yields no effector is still written back.
        uint64_t classId = 0;
    };

    SkillEffector_Combo() = default;
    /** Copies all effects. */
    SkillEffector_Combo(const SkillEffector_Combo& other);

    std::array<Slot, 3> Slots;
};

class SkillEffector_Damage : public SkillEffectorKind<SkillEffector_Damage, 0xFB68152C513D8762> {
public:
    int32_t Add = 0;
    int32_t Mul = 0;
    int32_t Repel = 0;
    bool Thump = false;
};

/** A state that lasts for a while. */
class SkillEffector_Buffer : public SkillEffectorKind<SkillEffector_Buffer, 0x50C6AC9A513D8768> {
public:
    int32_t Permillage = 0;
    int32_t Classify = 0;
    std::array<int32_t, 2> Value{};
    int32_t Duration = 0;
    uint32_t Behaviour = 0;
    pyx_singlebyte::XString Unique;
};

class SkillEffector_Cure : public SkillEffectorKind<SkillEffector_Cure, 0x69E3FBFA513D876F> {
public:
    int32_t Permillage = 0;
    int32_t Add = 0;
    int32_t Mul = 0;
    int32_t DMul = 0;
};

class SkillEffector_AddAnger
    : public SkillEffectorKind<SkillEffector_AddAnger, 0x58726E23513D8775> {
public:
    int32_t Permillage = 0;
    int32_t Add = 0;
};

class SkillEffector_Vampire : public SkillEffectorKind<SkillEffector_Vampire, 0x18215908513D877D> {
public:
    int32_t Permillage = 0;
    int32_t Life = 0;
    int32_t DMul = 0;
};

class SkillEffector_DoubleDamage
    : public SkillEffectorKind<SkillEffector_DoubleDamage, 0xA15E94B1514018D2> {
public:
    int32_t Permillage = 0;
};

} // namespace Hollowmere
