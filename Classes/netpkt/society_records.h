/*
 * Describes how messages about friends and guilds are laid out. WIRE_ORDER names the fields of a
 * record in the order in which they travel, so a change there must be matched by the server,
 * although the client would still compile. The NetDefine structs are entries inside messages:
 * guild members and applicants use the same entry in a list and in a single update, so a change to
 * one affects both messages.
 */
#pragma once

#include "Classes/netpkt/common_records.h"

// Records of friends and guilds.

namespace Hollowmere {

struct NetPacket_UpdateSociety : NetRecord<NetPacket_UpdateSociety> {
    static constexpr uint8_t kFriend = 1; // otherwise on the black list

    XString name;
    uint16_t level = 0;
    uint8_t look = 0;
    uint8_t flags = 0;
    uint8_t homeLevel = 0;
    // ProcessPacket_UpdateSociety passes on only the low 32 bits.
    uint64_t value = 0;
    WIRE_ORDER(name, level, look, flags, homeLevel, varint(value))
};

struct RecommendFriendNetDefine {
    XString name;
    uint8_t profession = 0;
    uint8_t sex = 0;
    uint16_t level = 0;
    WIRE_ORDER(name, profession, sex, level)
};

struct NetPacket_QueryRecommendFriends : NetRecord<NetPacket_QueryRecommendFriends> {
    std::vector<RecommendFriendNetDefine> friends;
    WIRE_ORDER(list<Byte>(friends, 5))
};

struct NetPacket_SynchGuildInfo : NetRecord<NetPacket_SynchGuildInfo> {
    uint8_t level = 0;
    uint32_t experience = 0;
    uint8_t memberCount = 0;
    uint32_t rank = 0;
    // Keeps its place in WIRE_ORDER: without it, the fields from ownContribution on would be read
    // one byte too early.
    uint8_t unused = 0;
    uint32_t ownContribution = 0;
    uint32_t savedContribution = 0;
    uint64_t clearTime = 0;
    XString name, master, announcement;
    XString ceremony; // the names in the six places, separated by ';'
    WIRE_ORDER(level, experience, memberCount, rank, unused, ownContribution, savedContribution,
               clearTime, name, master, announcement, ceremony)
};

struct GuildListNetDefine {
    static constexpr uint8_t kApplicationsRefused = 1;

    XString name;
    XString master;
    uint8_t level = 0;
    uint8_t memberCount = 0;
    uint8_t flags = 0;
    WIRE_ORDER(name, master, level, memberCount, flags)
};

struct NetPacket_SynchGuildList : NetRecord<NetPacket_SynchGuildList> {
    uint32_t start = 0, total = 0;
    uint32_t stamp = 0;
    std::vector<GuildListNetDefine> guilds;
    XString ranking;
    WIRE_ORDER(varint(start, total), stamp, list<Byte>(guilds, 6), ranking)
};

struct GuildMemberNetDefine {
    XString name;
    uint16_t level = 0;
    uint8_t profession = 0;
    // For example, 5 means online with position 2, since 5 & 1 is 1 and (5 >> 1) & 7 is 2.
    uint8_t flags = 0; // bit 0: online; bits 1 to 3: the position
    uint32_t contribution = 0;
    WIRE_ORDER(name, level, profession, flags, contribution)
};

struct NetPacket_SynchGuildMemberList : NetRecord<NetPacket_SynchGuildMemberList> {
    std::vector<GuildMemberNetDefine> members;
    WIRE_ORDER(list<Byte>(members, 10))
};

// Brings one member in the layout of the list's entries, so that the same code can read both.
struct NetPacket_SynchMember : NetRecord<NetPacket_SynchMember> {
    GuildMemberNetDefine member;
    WIRE_ORDER(member)
};

struct GuildApplicantNetDefine {
    XString name;
    uint16_t level = 0;
    uint8_t profession = 0;
    WIRE_ORDER(name, level, profession)
};

struct NetPacket_SynchApplicant : NetRecord<NetPacket_SynchApplicant> {
    GuildApplicantNetDefine applicant;
    WIRE_ORDER(applicant)
};

struct NetPacket_SynchApplicantList : NetRecord<NetPacket_SynchApplicantList> {
    std::vector<GuildApplicantNetDefine> applicants;
    WIRE_ORDER(list<Byte>(applicants, 12))
};

} // namespace Hollowmere
