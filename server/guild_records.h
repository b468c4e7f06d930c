#pragma once

#include "Classes/netpkt/society_records.h"
#include "server/features/guild.h"

namespace peers {

// What clients are told about guilds.

Hollowmere::GuildListNetDefine guildRow(const World& world, const Guild& guild);
Hollowmere::GuildMemberNetDefine memberRow(const Hero& hero, const GuildMember& member);
Hollowmere::GuildApplicantNetDefine applicantRow(const Hero& hero);

/** `reader` is the hero who is told. */
Hollowmere::NetPacket_SynchGuildInfo guildInfo(const World& world, const Guild& guild,
                                               const Hero& reader);
/** The same, as a part of the document for the client's subject. */
void writeGuild(const World& world, Guild& guild, XmlNode& node);

/** Sends a list in pages of at most `most` rows. The client waits for an empty page as the end. */
template <class Page, class Rows>
void sendPages(Hero& hero, Hollowmere::PacketId id, Rows Page::*list, const Rows& rows,
               size_t most) {
    for (size_t start = 0; start < rows.size(); start += most) {
        Page page;
        const auto end = std::min(start + most, rows.size());
        (page.*list).assign(rows.begin() + long(start), rows.begin() + long(end));
        hero.send(id, page);
    }
    hero.send(id, Page());
}

} // namespace peers
