/*
 * Supplies Tournament with the entrants, fighters and fights of a contest between guilds. An
 * entrant is a plain string, either the name of a guild of this world or the key of a guest, and
 * guest() tells which. Guests are read once by begin, while draft notes the heroes who may fight
 * and is saved with the tournament. Fights, titles and registration all go back to these two
 * lists, so draft has to run before guilds of this world can have fighters.
 */
#include "framework/data_file.h"
#include "server/chance.h"
#include "server/features/fights.h"
#include "server/features/guild.h"
#include "server/features/home.h"
#include "server/features/powers.h"
#include "server/tournament.h"

using namespace Hollowmere;

namespace peers {

namespace {

constexpr char kGround[] = "battle-gudiya.scene";

/** The tournament of guilds.
 *
 *  A guild's strongest members fight for it, one after the other. They are chosen when the
 *  registration ends; members who join later neither fight nor get an award. If there are fewer
 *  than sixteen guilds, guilds of other servers take part, too (db/guild_war.xml). */
class GuildWar : public Tournament {
public:
    explicit GuildWar(World& theWorld)
        : Tournament(theWorld, "GuildWar", "巅峰盟战", "你的鬼盟", "本盟比赛",
                     {PacketId::EnterGuildWar, PacketId::GuildWar_Gold, PacketId::BackInGuildWar,
                      PacketId::GuildWar_StepChanged}) {
        answer(Request::EnterGuildWar, &GuildWar::enter);
        answer(Request::GuildWarTeams, &GuildWar::tellTeams);
        answer(Request::GuildWarMembers, &GuildWar::tellMembers);
        answer(Request::GuildWarRecord, &GuildWar::tellMatch);
        answer(Request::BackInGuildWar, &GuildWar::back);
    }

private:
    // Fight numbers wrap round the list of fighters: with three of them fight 3 belongs to fighter
    // 0 again, with two of them fight 2 does.
    static constexpr size_t kFighters = 3;

    // For a guild of this world both names are those of the same hero. For a guest, `like` names
    // the hero whose team, level, profession and sex are used under the guest's own name.
    struct Member {
        std::string name;
        std::string like; // a hero of this world with the same strength
    };
    /** A guild of another server. */
    struct Guest {
        std::string key; // an identifier that no guild of this world can have as its name
        std::string name, server;
        uint32_t level = 1;
        std::vector<Member> members;
    };
    // Keeps the guild as it was at the draft. Comparing it with the hero's present guild shows who
    // has left since.
    struct Drafted {
        uint32_t unit = 0;
        std::string guild;
        void SerializeXml(XmlNode& node, int load) {
            keep(node, load, "unit", unit);
            keep(node, load, "guild", guild);
        }
    };

    void begin() override;
    void SerializeXml(XmlNode& node, int load) override;
    void eventChanged(const std::string& event, int phase) override;
    void draft();

    std::string entrantOf(const Hero& hero) override { return hero.guildName; }
    std::vector<std::string> others() override;
    std::vector<std::string> guests() override;
    // A guild whose drafted heroes have all left, or a guest without members, counts as absent.
    bool isThere(const std::string& entrant) override { return !fightersOf(entrant).empty(); }
    std::vector<Hero*> playersOf(const std::string& entrant) override;
    std::string titleOf(const std::string& entrant) override;
    std::string fighterOf(const std::string& entrant, int fight) override;
    Fought fightBetween(const std::string& first, const std::string& second, int fight,
                        const std::string& text, bool remembered) override;

    const Guest* guest(const std::string& entrant) const;
    /** Sorted by strength; may be empty. */
    std::vector<Member> fightersOf(const std::string& entrant);
    std::vector<Hero*> draftedOf(const std::string& entrant);
    Team teamOf(const Member& member);
    GuildWarUnitNetDefine describe(const std::string& entrant) const;

    void enter(Hero& hero, NetPacket_Null&);
    void tellTeams(Hero& hero, NetPacket_GuildWar_QueryTeam&);
    void tellMembers(Hero& hero, NetPacket_GuildWar_QueryTeam& wanted);
    void tellMatch(Hero& hero, NetPacket_GuildWar_QueryTeam& wanted);

    std::vector<Guest> guests_;
    std::vector<Drafted> drafted_;
};

void GuildWar::begin() {
    pyx_singlebyte::XmlParse table;
    // Without the file there are simply no guests. Rows are appended to guests_, so running this
    // twice would enter each guest twice.
    if (!LoadXmlFromFile(table, "db/guild_war.xml", true, true)) return;
    for (const REF<XmlNode>& row : table.get_Children()) {
        Guest& guild = guests_.emplace_back();
        keep(*row, 1, "Name", guild.name);
        keep(*row, 1, "Server", guild.server);
        keep(*row, 1, "Level", guild.level);
        // Needs both fields, so it follows their reading: "Moon" of the server "East" becomes
        // "Moon@East". Guests with the same name on different servers thus stay distinct.
        guild.key = guild.name + "@" + guild.server;
        // The order in the file is the order of fighting, because fightersOf sorts only the heroes
        // of this world.
        for (const REF<XmlNode>& each : row->get_Children()) {
            Member& member = guild.members.emplace_back();
            keep(*each, 1, "Name", member.name);
            keep(*each, 1, "Like", member.like);
        }
    }
}

void GuildWar::SerializeXml(XmlNode& node, int load) {
    Tournament::SerializeXml(node, load);
    // Saved so that a restart between registration and the last fight doesn't change who may
    // fight. The guests are not saved, as begin reads them again.
    keepEach(node, load, "drafted", drafted_);
}

// Registration

void GuildWar::eventChanged(const std::string& event, int phase) {
    // Drafts before the base class handles the phase, so that whatever it asks about entrants is
    // answered from the new list and not from the last tournament's.
    if (event == "GuildWar" && phase + 1 == kPoints) draft();
    Tournament::eventChanged(event, phase);
}

void GuildWar::draft() {
    drafted_.clear();
    // Takes heroes with and without a player; playersOf separates them later. Their power is not
    // noted here, so the ranking follows their strength at the time of a fight.
    for (const auto& hero : world.heroes())
        if (hero->level() >= kHeroLevel && !hero->guildName.empty())
            drafted_.push_back({hero->unitId, hero->guildName});
}

std::vector<Hero*> GuildWar::draftedOf(const std::string& entrant) {
    std::vector<Hero*> heroes;
    // The hero is looked up only if the guild matches, and units that no longer exist are passed
    // over. A hero who left and came back to the same guild counts again.
    for (const auto& [unit, guild] : drafted_)
        if (Hero* hero = guild == entrant ? world.findHero(unit) : nullptr;
            hero && hero->guildName == guild) // a former member does not count
            heroes.push_back(hero);
    return heroes;
}

std::vector<Hero*> GuildWar::playersOf(const std::string& entrant) {
    std::vector<Hero*> players = draftedOf(entrant);
    std::erase_if(players,
                  [this](const Hero* hero) { return !world.get<Home>().isLivedIn(*hero); });
    return players;
}

/** Guilds without players register by themselves. */
std::vector<std::string> GuildWar::others() {
    std::vector<std::string> names;
    // A guild with a drafted player is left out, since it has to register through enter. One
    // without drafted heroes is left out too, as it would have nobody to send.
    for (const Guild& guild : world.get<Guilds>().all())
        if (!draftedOf(guild.name).empty() && playersOf(guild.name).empty())
            names.push_back(guild.name);
    return names;
}

std::vector<std::string> GuildWar::guests() {
    std::vector<std::string> names;
    // The key is passed on, not the name, since guest() finds a visitor only by its key.
    for (const Guest& guild : guests_) names.push_back(guild.key);
    return names;
}

// Null means that the entrant is not a guest. The pointer leads into guests_, which must not grow
// while it is used.
const GuildWar::Guest* GuildWar::guest(const std::string& entrant) const {
    const auto found = std::ranges::find(guests_, entrant, &Guest::key);
    return found == guests_.end() ? nullptr : &*found;
}

std::string GuildWar::titleOf(const std::string& entrant) {
    const Guest* visitor = guest(entrant);
    return visitor ? visitor->name : entrant;
}

// Fights

std::vector<GuildWar::Member> GuildWar::fightersOf(const std::string& entrant) {
    std::vector<Member> fighters;
    if (const Guest* visitor = guest(entrant)) {
        fighters = visitor->members;
    } else {
        std::vector<std::pair<int32_t, const Hero*>> ranked;
        for (const Hero* hero : draftedOf(entrant))
            ranked.emplace_back(world.get<Powers>().of(*hero), hero);
        // Compares the power alone, so heroes of equal power stay in the order of the draft:
        // powers 700, 900, 900 give the second, the third, then the first hero.
        std::ranges::stable_sort(ranked, std::greater(), &std::pair<int32_t, const Hero*>::first);
        for (const auto& [power, hero] : ranked) fighters.push_back({hero->name, hero->name});
    }
    // The test matters, because resize would also lengthen a short list with nameless members.
    if (fighters.size() > kFighters) fighters.resize(kFighters);
    return fighters;
}

std::string GuildWar::fighterOf(const std::string& entrant, int fight) {
    const std::vector<Member> fighters = fightersOf(entrant);
    // Picks the fighter with the same remainder as fightBetween, so the name shown belongs to the
    // one who fights. With three fighters, fight 4 gives index 1.
    return titleOf(entrant) +
           (fighters.empty() ? "" : "·" + fighters[size_t(fight) % fighters.size()].name);
}

Team GuildWar::teamOf(const Member& member) {
    const Hero* hero = world.findHero(member.like);
    // An unknown `like` gives an empty team, not an error.
    if (!hero) return {};
    Team team = world.get<Fights>().teamOf(*hero);
    for (Fighter& fighter : team.fighters) fighter.name = member.name;
    return team;
}

Tournament::Fought GuildWar::fightBetween(const std::string& first, const std::string& second,
                                          int fight, const std::string& text, bool remembered) {
    const std::vector<Member> ours = fightersOf(first), theirs = fightersOf(second);
    // Without fighters on one side the other wins with no battle to show. If both sides have none,
    // the result is false, so the second entrant goes on.
    if (ours.empty() || theirs.empty()) return {!ours.empty(), {}};
    const Team team = teamOf(ours[size_t(fight) % ours.size()]);
    const Team opponents = teamOf(theirs[size_t(fight) % theirs.size()]);
    // Qualified, because the parameter `fight` hides the function of that name.
    const Battle battle = peers::fight(kGround, team, opponents, chance()());
    // Here only the winner matters, so no report is kept.
    if (!remembered) return {battle.won, {}};
    const std::string told = decided(text, battle.won ? first : second);
    return {battle.won, world.get<Fights>().remember(battle, told)};
}

// Answers

void GuildWar::enter(Hero& hero, NetPacket_Null&) {
    // The same limit as in draft, so a hero who registers a guild here is strong enough to be
    // drafted for it.
    if (hero.level() < kHeroLevel) return hero.refuse("巅峰盟战50级开启");
    if (hero.guildName.empty()) return hero.refuse("你还没有加入鬼盟，请加入鬼盟后再来");
    if (!enlist(hero)) hero.refuse("现在不能报名");
}

GuildWarUnitNetDefine GuildWar::describe(const std::string& entrant) const {
    GuildWarUnitNetDefine unit;
    // A place without an entrant is described by an empty record.
    if (entrant.empty()) return unit;
    unit.guild = XString(entrant);
    // Name and server are first set as for a guild of this world and then replaced for a guest. If
    // the guild no longer exists, they remain, while level and member count keep their defaults.
    unit.server = XString(world.serverName);
    if (const Guest* visitor = guest(entrant)) {
        unit.guild = XString(visitor->name);
        unit.server = XString(visitor->server);
        unit.level = visitor->level;
        unit.memberCount = uint32_t(visitor->members.size());
    } else if (const Guild* guild = world.get<Guilds>().find(entrant)) {
        unit.level = uint32_t(guild->level);
        unit.memberCount = uint32_t(guild->members.size());
    }
    return unit;
}

void GuildWar::tellTeams(Hero& hero, NetPacket_GuildWar_QueryTeam&) {
    hero.send(PacketId::GuildWarTeams,
              teams<NetPacket_GuildWar_TeamList>(
                  [this](const std::string& name) { return describe(name); }));
}

void GuildWar::tellMatch(Hero& hero, NetPacket_GuildWar_QueryTeam& wanted) {
    hero.send(PacketId::GuildWarRecord,
              match<NetPacket_GuildWar_KnockoutRecord>(
                  wanted.first, wanted.second,
                  [this](const std::string& name) { return describe(name); }));
}

void GuildWar::tellMembers(Hero& hero, NetPacket_GuildWar_QueryTeam& wanted) {
    const std::string entrant = entrantAt(wanted.first);
    const GuildWarUnitNetDefine unit = describe(entrant);
    NetPacket_GuildWar_TeamDetail detail;
    detail.guild = unit.guild;
    detail.server = unit.server;
    detail.supported = hasBacked(hero, entrant);
    detail.level = unit.level;
    detail.memberCount = unit.memberCount;
    const auto add = [&detail](const std::string& name, const Hero* like) {
        // A guest whose `like` is not found gets no row, though memberCount still includes him.
        if (like)
            detail.members.push_back(
                {XString(name), uint16_t(like->level()), like->profession, like->sex});
    };
    if (const Guest* visitor = guest(entrant)) {
        for (const Member& member : visitor->members) add(member.name, world.findHero(member.like));
    } else if (const Guild* guild = entrant.empty() ? nullptr : world.get<Guilds>().find(entrant)) {
        // Lists the present members, not only those drafted or chosen to fight.
        for (const GuildMember& member : guild->members) {
            const Hero* each = world.findHero(member.unit);
            add(each->name, each);
        }
    }
    hero.send(PacketId::GuildWarMembers, detail);
}

} // namespace

std::unique_ptr<Feature> make_guild_war(World& world) {
    return std::make_unique<GuildWar>(world);
}

} // namespace peers
