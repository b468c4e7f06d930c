#pragma once

#include "Classes/att/attribute_content.h"
#include "framework/data_file.h"

#include <array>
#include <cstdint>

// The rights of guild members, and the prices of a guild.

namespace Hollowmere {

/** A lower number is a higher position. */
enum GuildPosition : int32_t {
    GuildPosition_None = 0,
    GuildPosition_Master = 1,
    GuildPosition_Officer = 2,
    GuildPosition_Member = 3,
};

/** What a member has done today, as bits of a mask. */
enum GuildBit : int32_t { GuildBit_Donated = 1, GuildBit_Celebrated = 2 };

constexpr int kGuildFoundingPrice = 100; // ingots
constexpr int kGuildMonsterPrice = 10;   // ingots for a place in the ceremony
constexpr int kGuildLotteryPrice = 400;  // contribution
constexpr size_t kMostGuildApplications = 3;
constexpr size_t kMostGuildApplicants = 50;
constexpr int kMostGuildOfficers = 2;
constexpr uint32_t kMostGuildContribution = 99999; // of a member; larger gifts only help the guild
constexpr size_t kCeremonyPlaces = 6;

/** A bought ghost in the last place would end the ceremony without its caller, who has not joined
 *  the circle yet. */
constexpr bool KeepsLastPlace(size_t placesTaken, bool callerStands) {
    return !callerStands && placesTaken + 1 == kCeremonyPlaces;
}

/** Leaders accept members, write announcements and dismiss members. */
constexpr bool LeadsGuild(GuildPosition position) {
    return position == GuildPosition_Master || position == GuildPosition_Officer;
}

// What a member may do with another one

constexpr bool MayMakeMaster(GuildPosition actor, GuildPosition target) {
    return actor == GuildPosition_Master && target != GuildPosition_Master;
}
constexpr bool MayPromote(GuildPosition actor, GuildPosition target) {
    return actor == GuildPosition_Master && target > GuildPosition_Officer;
}
constexpr bool MayDemote(GuildPosition actor, GuildPosition target) {
    return actor < target && target == GuildPosition_Officer;
}
constexpr bool MayExpel(GuildPosition actor, GuildPosition target) {
    return actor < target && LeadsGuild(actor);
}

/** The prizes for a hero of that level; null below the first level with prizes. */
inline const GuildLotteryAtt* GuildLotteryOf(int level) {
    constexpr int kLevelsOfRow = 10;
    const auto& rows = theAtt.GuildLotteries;
    if (rows.empty() || level < rows.front().Level || level < kLevelsOfRow) return nullptr;
    return RowOrLast(rows, level / kLevelsOfRow - 1);
}

/** A kind of prize: the table gives its icon, the packet its number. */
struct GuildPrizeKind {
    int32_t kind;
    int32_t icon;
};
constexpr std::array<GuildPrizeKind, 9> kGuildPrizeKinds{
    {{0, 0}, {1, 1}, {3, 14}, {4, 2}, {5, 22}, {6, 24}, {7, 16}, {8, 20}, {9, 25}}};

} // namespace Hollowmere
