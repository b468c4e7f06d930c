/*
 * Fits the general Tournament to single heroes. An entrant is known by the hero's name, and each
 * method looks the hero up again by that name, so a name without a hero has to give a harmless
 * result: no strength, no players, a lost fight or an empty description. Tournament asks for
 * entrants, strengths and fights through the overridden methods, while four requests of the client
 * arrive at enter(), tellTeams(), tellMatch() and back().
 */
#include "server/features/fights.h"
#include "server/features/home.h"
#include "server/features/powers.h"
#include "server/tournament.h"

using namespace Hollowmere;

namespace peers {

namespace {

constexpr char kGround[] = "battle-valley.scene";

/** The tournament of players, one against one. */
class Match1V1 : public Tournament {
public:
    explicit Match1V1(World& theWorld)
        : Tournament(theWorld, "Match1V1", "鬼道会", "你", "我的比赛",
                     {PacketId::EnterMatch, PacketId::Match1V1_Gold, PacketId::BackInMatch,
                      PacketId::Match1V1_StepChanged}) {
        answer(Request::EnterMatch, &Match1V1::enter);
        answer(Request::MatchTeams, &Match1V1::tellTeams);
        answer(Request::MatchRecord, &Match1V1::tellMatch);
        answer(Request::BackInMatch, &Match1V1::back);
    }

private:
    std::string entrantOf(const Hero& hero) override { return hero.name; }

    // Residents fill the list under the same level limit that enter() sets for players.
    std::vector<std::string> others() override {
        std::vector<std::string> names;
        for (const Hero* resident : world.get<Home>().residents())
            if (resident->level() >= kHeroLevel) names.push_back(resident->name);
        return names;
    }

    bool isThere(const std::string& entrant) override { return world.findHero(entrant) != nullptr; }
    int32_t strengthOf(const std::string& entrant) override {
        const Hero* hero = world.findHero(entrant);
        return hero ? world.get<Powers>().of(*hero) : 0;
    }
    uint32_t chatMarks(const Hero& hero) override {
        constexpr uint32_t kChampion = 0x100;
        return isChampion(hero) ? kChampion : 0;
    }

    // Gives one hero or none. A hero for whom isLivedIn() is false counts as absent here, although
    // isThere() still finds the name.
    std::vector<Hero*> playersOf(const std::string& entrant) override {
        Hero* hero = world.findHero(entrant);
        return hero && world.get<Home>().isLivedIn(*hero) ? std::vector{hero}
                                                          : std::vector<Hero*>();
    }

    Fought fightBetween(const std::string& first, const std::string& second, int,
                        const std::string& text, bool remembered) override {
        Fights& fights = world.get<Fights>();
        const Hero *one = world.findHero(first), *other = world.findHero(second);
        // Without both heroes there is no battle. The first wins if it exists, so when both are
        // missing the second one is the winner.
        if (!one || !other) return {one != nullptr, {}};
        const Battle battle = fights.fightFor(*one, kGround, fights.teamOf(*other));
        // A battle that needn't be remembered returns just its result, with the second part of
        // Fought left empty.
        if (!remembered) return {battle.won, {}};
        return {battle.won, fights.remember(battle, decided(text, battle.won ? first : second))};
    }

    Match1V1UnitNetDefine describe(const std::string& name) const {
        Match1V1UnitNetDefine unit;
        const Hero* hero = world.findHero(name);
        if (!hero) return unit;
        unit.name = XString(name);
        unit.value = uint8_t(hero->level());
        // The profession takes the upper four bits and the sex the lower four: profession 2 and
        // sex 1 give 0x21. Both must stay below 16 to fit.
        unit.professionAndSex = uint8_t(hero->profession << 4 | hero->sex);
        unit.number = int16_t(pointsOf(name));
        return unit;
    }

    void enter(Hero& hero, NetPacket_Null&) {
        if (hero.level() < kHeroLevel) return hero.refuse("鬼道会50级开启");
        if (!enlist(hero)) hero.refuse("现在不能报名");
    }
    void tellTeams(Hero& hero, NetPacket_Null&) {
        hero.send(PacketId::MatchTeams,
                  teams<NetPacket_Match1V1Team>(
                      [this](const std::string& name) { return describe(name); }));
    }
    /** The request contains round * 256 + match. */
    void tellMatch(Hero& hero, NetPacket_Int& wanted) {
        // The shift comes before the mask: 515 is 2 * 256 + 3, so round 2 and match 3. The masks
        // keep both numbers between 0 and 255 whatever the client sends.
        const size_t round = size_t(wanted.value) >> 8 & 0xFF, number = size_t(wanted.value) & 0xFF;
        hero.send(PacketId::MatchRecord,
                  match<NetPacket_Match1V1Record>(
                      round, number, [this](const std::string& name) { return describe(name); }));
    }
};

} // namespace

std::unique_ptr<Feature> make_match_1v1(World& world) {
    return std::make_unique<Match1V1>(world);
}

} // namespace peers
