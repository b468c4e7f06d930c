/*
 * Builds what clients learn about a guild: rows for lists, a record for one reader and attributes
 * of an XML node. The names of the master and of the ceremony are looked up in the world by unit
 * at each call, so they follow the heroes' present names. Sending is left to the caller.
 */
#include "server/guild_records.h"

using namespace Hollowmere;

namespace peers {

// Empty if no member is the master. The master's unit must belong to a hero of the world, because
// the result of the search is used unchecked.
static XString masterOf(const World& world, const Guild& guild) {
    for (const GuildMember& member : guild.members)
        if (member.position == GuildPosition_Master)
            return world.findHero(member.unit)->name.c_str();
    return {};
}

/** Always contains six names, even if all are empty. */
static XString ceremonyOf(const World& world, const Guild& guild) {
    XString names;
    for (const uint32_t unit : guild.ceremony) {
        if (unit == Guild::kMonster)
            names += "*";
        else if (unit)
            names += world.findHero(unit)->name.c_str();
        // The semicolon follows empty entries too, so that a name keeps its position: a monster,
        // nobody, Ann and three free places give "*;;Ann;;;;".
        names += ";";
    }
    return names;
}

GuildListNetDefine guildRow(const World& world, const Guild& guild) {
    GuildListNetDefine row;
    row.name = guild.name.c_str();
    row.master = masterOf(world, guild);
    // The level and the count have one byte each: 256 would arrive as 0.
    row.level = uint8_t(guild.level);
    row.memberCount = uint8_t(guild.members.size());
    row.flags = guild.refuses ? GuildListNetDefine::kApplicationsRefused : 0;
    return row;
}

GuildMemberNetDefine memberRow(const Hero& hero, const GuildMember& member) {
    GuildMemberNetDefine row;
    row.name = hero.name.c_str();
    row.level = uint16_t(hero.level());
    row.profession = hero.look();
    // Bit 0 tells the presence, the bits above it the position: a present member with position 2
    // gives 1 | 4 = 5.
    row.flags = uint8_t(member.toldPresent | member.position << 1);
    row.contribution = member.contribution;
    return row;
}

GuildApplicantNetDefine applicantRow(const Hero& hero) {
    GuildApplicantNetDefine row;
    row.name = hero.name.c_str();
    row.level = uint16_t(hero.level());
    row.profession = hero.look();
    return row;
}

NetPacket_SynchGuildInfo guildInfo(const World& world, const Guild& guild, const Hero& reader) {
    NetPacket_SynchGuildInfo info;
    info.level = uint8_t(guild.level);
    info.experience = uint32_t(guild.experience);
    info.memberCount = uint8_t(guild.members.size());
    info.rank = uint32_t(guild.rank);
    // For a reader who is not a member, the field keeps the default of the record.
    if (const GuildMember* member = guild.find(reader)) info.ownContribution = member->contribution;
    info.savedContribution = guild.saving;
    info.clearTime = guild.clearTime();
    info.name = guild.name.c_str();
    info.master = masterOf(world, guild);
    info.announcement = guild.announcement.c_str();
    info.ceremony = ceremonyOf(world, guild);
    return info;
}

void writeGuild(const World& world, Guild& guild, XmlNode& node) {
    // `keep` can also load, so it is given variables; the computed values need these copies.
    uint64_t clearTime = guild.clearTime();
    auto count = uint32_t(guild.members.size());
    uint32_t flag = guild.refuses;
    keep(node, 0, "Name", guild.name);
    keep(node, 0, "Announce", guild.announcement);
    keep(node, 0, "Lev", guild.level);
    keep(node, 0, "Exp", guild.experience);
    keep(node, 0, "Count", count);
    keep(node, 0, "Rank", guild.rank);
    keep(node, 0, "Flag", flag);
    keep(node, 0, "Saving", guild.saving);
    keep(node, 0, "ClearTime", clearTime);
    node.AddAttrib("Master") = masterOf(world, guild);
    node.AddAttrib("Ceremony") = ceremonyOf(world, guild);
}

} // namespace peers
