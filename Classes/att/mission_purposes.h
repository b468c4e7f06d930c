#pragma once

#include "Classes/att/mission_attributes.h"

namespace Hollowmere {

/** Common base of all tasks: a text and, when more than one is required, a counter after it. */
class CountedPurpose : public MissionPurpose {
public:
    int SerializeXml(pyx_singlebyte::XmlNode& node, int load) override;
    IN_GAME pyx_singlebyte::XString GetDescription(QVMission* mission, QVMissionSubject* subject,
                                                   bool) const override;
    IN_GAME pyx_singlebyte::XString GetCount(const QVMission* mission,
                                             const QVMissionSubject* subject) const override;
    IN_GAME bool IsPayable(QVMission* mission, const QVMissionSubject* subject) const override;
    /** The progress at which the mission can be handed in. */
    virtual int Needed() const { return 1; }

protected:
    using XString = pyx_singlebyte::XString;

    /** The text for a record that has none. */
    virtual XString describe(const QVMission*) const { return {}; }
    IN_GAME virtual int progressOf(const QVMission* mission, const QVMissionSubject* subject) const;
    /** The required number; shown after the text when it is above 1. */
    virtual int counted() const { return 0; }
};

/** Visit the person who takes the mission back. */
class MissionPurpose_None : public CountedPurpose {
public:
    int SerializeXml(pyx_singlebyte::XmlNode& node, int load) override;
    int Needed() const override { return INT32_MIN; }

protected:
    IN_GAME XString describe(const QVMission* mission) const override;
};

class MissionPurpose_KillMonster : public CountedPurpose {
public:
    int Needed() const override { return Count; }
    int SerializeXml(pyx_singlebyte::XmlNode& node, int load) override;
    IN_GAME NavigateRefPopulace GetNavigateRefs(const Populace& units) const override;
    bool IsTarget(const _GUID& populace) const override { return populace == NPC; }

    _GUID NPC; // populace record
    int32_t Count = 0;

protected:
    IN_GAME XString describe(const QVMission*) const override;
    int counted() const override { return Count; }
};

class MissionPurpose_HaveItems : public CountedPurpose {
public:
    int Needed() const override { return Count; }
    int SerializeXml(pyx_singlebyte::XmlNode& node, int load) override;
    IN_GAME NavigateRefPopulace GetNavigateRefs(const Populace& units) const override;

    bool Wants(const _GUID& item) const override { return item == Goods; }
    IN_GAME bool IsTarget(const _GUID& populace) const override;

    _GUID Goods; // item record
    int32_t Count = 0;
    bool Keep = false; // the items stay with the hero

protected:
    IN_GAME XString describe(const QVMission*) const override;
    int counted() const override { return Count; }
};

class MissionPurpose_TalkWithNpc : public CountedPurpose {
public:
    int SerializeXml(pyx_singlebyte::XmlNode& node, int load) override;
    IN_GAME NavigateRefPopulace GetNavigateRefs(const Populace& units) const override;

    _GUID NPC;
    XString Tag;

protected:
    IN_GAME XString describe(const QVMission*) const override;
};

class MissionPurpose_HireBuddy : public CountedPurpose {
public:
    int Needed() const override { return Buddy ? 1 : Count; }
    int SerializeXml(pyx_singlebyte::XmlNode& node, int load) override;
    IN_GAME NavigateRefPopulace GetNavigateRefs(const Populace& units) const override;

    _GUID Buddy; // zero: any buddy
    int32_t Count = 0;
    bool Fire = false;

protected:
    IN_GAME XString describe(const QVMission*) const override;
    int counted() const override { return Count; }
};

class MissionPurpose_UseFormat : public CountedPurpose {
public:
    int SerializeXml(pyx_singlebyte::XmlNode& node, int load) override;
    IN_GAME NavigateRefPopulace GetNavigateRefs(const Populace& units) const override;

protected:
    IN_GAME XString describe(const QVMission*) const override;
};

class MissionPurpose_EquipmentForge : public CountedPurpose {
public:
    int SerializeXml(pyx_singlebyte::XmlNode& node, int load) override;
    IN_GAME NavigateRefPopulace GetNavigateRefs(const Populace& units) const override;

    /** Without a forge level, no buddy may be left without the piece. Otherwise one is enough. */
    bool IsForAll() const { return Buddy && Count == 0; }

    uint32_t Slot = 0; // the slot in which it is worn
    int32_t Count = 0; // the required forge level
    bool Buddy = false;

protected:
    IN_GAME XString describe(const QVMission*) const override;
};

/** The only task whose progress the client computes itself: the level of a building. */
class MissionPurpose_Building : public CountedPurpose {
public:
    int Needed() const override { return Count > 1 ? Count : 1; }
    int SerializeXml(pyx_singlebyte::XmlNode& node, int load) override;
    IN_GAME NavigateRefPopulace GetNavigateRefs(const Populace& units) const override;

    uint32_t Slot = 0; // number of the building
    int32_t Count = 0; // the required level

protected:
    IN_GAME int progressOf(const QVMission* mission,
                           const QVMissionSubject* subject) const override;
    int counted() const override { return Count; }
};

class MissionPurpose_Athletics : public CountedPurpose {
public:
    int Needed() const override { return Count > 1 ? Count : 1; }
    int SerializeXml(pyx_singlebyte::XmlNode& node, int load) override;
    IN_GAME NavigateRefPopulace GetNavigateRefs(const Populace& units) const override;

    int32_t Rank = 0;
    int32_t Count = 0;
    bool Win = false;

protected:
    int counted() const override { return Count; }
};

class MissionPurpose_HellRoad : public CountedPurpose {
public:
    int SerializeXml(pyx_singlebyte::XmlNode& node, int load) override;
    IN_GAME NavigateRefPopulace GetNavigateRefs(const Populace& units) const override;

    int32_t Road = 0;
};

} // namespace Hollowmere
