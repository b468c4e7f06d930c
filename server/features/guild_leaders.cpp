/*
 * Turns leaders' requests into changes of a Guild, which belongs to Guilds; nothing is stored
 * here. A handler first looks up the guild or the member concerned through ledBy or memberFor,
 * which tell the player why a request fails, so a null result only needs a return. Applicants,
 * refusal and announcement require a leading position, whereas expulsion, change of position and
 * hand-over compare the positions of both members. Where this code sends the news itself, it does
 * so after the change.
 */
#include "Classes/netpkt/common_records.h"
#include "Classes/rules/forbidden_words.h"
#include "server/guild_records.h"

using namespace Hollowmere;

namespace peers {

namespace {

/** What the master and the officers of a guild decide. */
class GuildLeaders : public Feature {
public:
    explicit GuildLeaders(World& theWorld) : Feature(theWorld) {
        answer(Request::GuildApplicants, &GuildLeaders::listApplicants);
        answer(Request::AcceptGuildApplicant, &GuildLeaders::accept);
        answer(Request::DenyGuildApplicant, &GuildLeaders::deny);
        answer(Request::RefuseGuildApplicants, &GuildLeaders::setRefusal);
        answer(Request::ExpelGuildMember, &GuildLeaders::expel);
        answer(Request::ChangeGuildPosition, &GuildLeaders::setPosition);
        answer(Request::HandOverGuild, &GuildLeaders::abdicate);
        answer(Request::GuildAnnouncement, &GuildLeaders::announce);
    }

private:
    Guilds& guilds() const { return world.get<Guilds>(); }

    /** The guild if the hero may lead it; else tells the player and returns null. */
    Guild* ledBy(Hero& hero) {
        Guild* guild = guilds().of(hero);
        // The result of find is used unchecked, so a hero whose guild was found must also be in
        // its member list.
        if (guild && LeadsGuild(GuildPosition(guild->find(hero)->position))) return guild;
        hero.refuse(guild ? "你的职位过低，不能执行此操作" : "你还未加入任何鬼盟");
        return nullptr;
    }

    // Applicants

    void listApplicants(Hero& hero, NetPacket_Null&) {
        const Guild* guild = ledBy(hero);
        if (!guild) return;
        std::vector<GuildApplicantNetDefine> rows;
        for (const GuildApplicant& applicant : guild->applicants)
            rows.push_back(applicantRow(*world.findHero(applicant.unit)));
        sendPages(hero, PacketId::GuildApplicants, &NetPacket_SynchApplicantList::applicants, rows,
                  12);
    }

    void accept(Hero& hero, NetPacket_String& name) {
        Guild* guild = ledBy(hero);
        if (!guild) return;
        Hero* applicant = world.findHero(name.text.c_str());
        if (!applicant || !guild->hasApplicant(*applicant))
            return hero.refuse("该玩家并未申请加入鬼盟");
        // Checked on acceptance, because the guild may have filled up since the hero applied.
        if (guild->isFull()) return hero.refuse("不能再加入更多的成员了");
        guilds().admit(*guild, *applicant, GuildPosition_Member);
    }

    void deny(Hero& hero, NetPacket_String& name) {
        Guild* guild = ledBy(hero);
        if (!guild) return;
        Hero* applicant = world.findHero(name.text.c_str());
        // dropApplication both tests and removes, so no call of hasApplicant is needed before it.
        if (!applicant || !guilds().dropApplication(*guild, *applicant))
            return hero.refuse("该玩家并未申请加入鬼盟");
        guilds().tellLeaders(*guild, PacketId::DenyGuildApplicant, name);
        guilds().tellDenied(*guild, *applicant);
    }

    void setRefusal(Hero& hero, NetPacket_Int& refuses) {
        Guild* guild = ledBy(hero);
        if (!guild) return;
        // Only 1 turns the refusal on; another value turns it off, and the members are sent the
        // resulting 0 or 1.
        guild->refuses = refuses.value == 1;
        guilds().send(*guild, PacketId::RefuseGuildApplicants, NetPacket_Int(guild->refuses));
    }

    // Members

    /** Another member of the hero's guild; if there is none, tells the player and returns null. */
    GuildMember* memberFor(Hero& hero, const NetPacket_String& name) {
        Guild* guild = guilds().of(hero);
        const Hero* other = world.findHero(name.text.c_str());
        // The search covers only the hero's own guild, so a member of another guild gets the same
        // answer as an unknown name. The pointer leads into guild.members and is valid only until
        // that vector changes.
        GuildMember* member = guild && other ? guild->find(*other) : nullptr;
        if (!member) hero.refuse("该玩家不是鬼盟成员");
        return member;
    }

    void expel(Hero& hero, NetPacket_String& name) {
        const GuildMember* member = memberFor(hero, name);
        if (!member) return;
        Guild& guild = *guilds().of(hero);
        if (!MayExpel(GuildPosition(guild.find(hero)->position), GuildPosition(member->position)))
            return hero.refuse("你的职位过低，不能执行此操作");
        // Fetched before the removal, since `member` points to the entry that remove takes out of
        // the vector.
        Hero& expelled = *world.findHero(member->unit);
        guilds().remove(guild, expelled, PacketId::GuildMemberBeExpeled);
        guilds().report(expelled, "你被请出了鬼盟「" + guild.name + "」");
    }

    // Checks no rights; the callers must have done so.
    void place(Guild& guild, GuildMember& member, GuildPosition position) {
        member.position = position;
        guilds().send(guild, PacketId::GuildMemberPositionChanged,
                      NetPacket_IntString(position, world.findHero(member.unit)->name.c_str()));
    }

    void setPosition(Hero& hero, NetPacket_IntString& wish) {
        GuildMember* member = memberFor(hero, NetPacket_String(wish.text));
        if (!member) return;
        Guild& guild = *guilds().of(hero);
        const auto actor = GuildPosition(guild.find(hero)->position);
        const auto target = GuildPosition(member->position);
        // Only these two positions can be wished for. A wish for GuildPosition_Master makes both
        // flags false and is refused, so a new master comes only from abdicate.
        const bool promotes = wish.value == GuildPosition_Officer && MayPromote(actor, target);
        const bool demotes = wish.value == GuildPosition_Member && MayDemote(actor, target);
        if (!promotes && !demotes) return hero.refuse("你的职位过低，不能执行此操作");
        // The new officer is not counted yet, so a guild that already has kMostGuildOfficers is
        // full. Demotions skip this test.
        if (promotes && std::ranges::count(guild.members, GuildPosition_Officer,
                                           &GuildMember::position) >= kMostGuildOfficers)
            return hero.refuse("老鬼数量已达到最大");
        place(guild, *member, GuildPosition(wish.value));
    }

    void abdicate(Hero& hero, NetPacket_String& name) {
        GuildMember* member = memberFor(hero, name);
        if (!member) return;
        Guild& guild = *guilds().of(hero);
        GuildMember& master = *guild.find(hero);
        if (!MayMakeMaster(GuildPosition(master.position), GuildPosition(member->position)))
            return hero.refuse("只有盟主才能执行此操作");
        // The successor is placed first, so the guild has a master at each step. Both references
        // stay valid, because place changes a position but not the vector.
        place(guild, *member, GuildPosition_Master);
        place(guild, master, GuildPosition_Member);
    }

    void announce(Hero& hero, NetPacket_String& text) {
        constexpr int kLongest = 600; // bytes
        Guild* guild = ledBy(hero);
        if (!guild) return;
        if (text.text.IsEmpty() || text.text.GetLength() > kLongest)
            return hero.refuse("公告太长了");
        // Works on the request's own record, so the text that is stored and the text that is sent
        // are the same. The length was measured before the replacement.
        ReplaceForbiddenWords(text.text);
        guild->announcement = text.text.c_str();
        guilds().send(*guild, PacketId::GuildAnnouncement, text);
    }
};

} // namespace

std::unique_ptr<Feature> make_guild_leaders(World& world) {
    return std::make_unique<GuildLeaders>(world);
}

} // namespace peers
