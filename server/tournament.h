#pragma once

#include "Classes/netpkt/event_records.h"
#include "Classes/rules/match_rules.h"
#include "server/award.h"
#include "server/feature.h"

namespace peers {

/** Base of the tournaments: entering, the contest for points, four knockout rounds, backing, and
 *  the prizes, by the hours of db/schedule.xml.
 *
 * Entrants are known by their names; whether they are players or guilds is told by the derived
 * class, which also answers the requests, for their records differ. In each knockout phase
 * entrants can be backed first; then all of its matches are played at once. */
class Tournament : public Feature, protected Hollowmere::MatchRules {
protected:
    struct Messages {
        Hollowmere::PacketId started, gold, backed, stepChanged;
    };

    /** The event stands in the schedule, and the client's subject is called like it. The winner is
     *  whom a prize speaks to. */
    Tournament(World& theWorld, const char* event, const char* title, const char* winner,
               const Messages& messages);

    // What the derived class tells

    /** What the hero enters, and enters for; empty when there is nothing. */
    virtual std::string entrantOf(const Hero& hero) = 0;
    /** Who takes part besides those whom players have entered. */
    virtual std::vector<std::string> others() = 0;
    /** Who comes as long as there are less than sixteen. */
    virtual std::vector<std::string> guests() { return {}; }
    /** As players read the entrant. */
    virtual std::string titleOf(const std::string& entrant) { return entrant; }
    /** Who fights for it; a match has several fights, counted from 0. */
    virtual std::string fighterOf(const std::string& entrant, int /*fight*/) {
        return titleOf(entrant);
    }
    /** For the first one of two entrants: whether he wins. */
    struct Fought {
        bool won;
        _GUID record; // to watch it later; may be none
    };
    virtual Fought fightBetween(const std::string& first, const std::string& second, int fight,
                                const std::string& text, bool remembered) = 0;
    /** Somebody can still fight for it. */
    virtual bool isThere(const std::string& entrant) = 0;
    /** The players who share what the entrant has won. */
    virtual std::vector<Hero*> playersOf(const std::string& entrant) = 0;

    // What it is told

    /** The player's client hears that the hero's entrant takes part. False when the time for that
     *  is over. */
    bool enlist(Hero& hero);
    /** By its place in the round. */
    void back(Hero& hero, Hollowmere::NetPacket_Int& unit);

    /** All that clients know of the entrants; `describe` makes the unit of a name, which may be
     *  empty. */
    template <class Teams, class Describe>
    Teams teams(Describe describe) const {
        Teams packet;
        packet.step = step_;
        packet.stepFlag = flag();
        packet.stageResults = results_;
        for (size_t i = 0; i < kUnits && i < places_.size(); ++i)
            packet.units[i] = describe(places_[i]);
        return packet;
    }
    /** A match of a round, with its fights if they have been fought; the number is negative when
     *  nobody knows yet who will be in it. */
    template <class Match, class Describe>
    Match match(size_t round, size_t number, Describe describe) const {
        Match packet;
        packet.match = -1;
        const std::vector<std::string> entrants = entrantsOf(round);
        if (2 * number + 1 >= entrants.size()) return packet;
        packet.match = int32_t(round);
        packet.flag = int32_t(number);
        packet.sides = {describe(entrants[2 * number]), describe(entrants[2 * number + 1])};
        for (const Played& played : played_)
            if (played.round == int32_t(round) && played.match == int32_t(number))
                packet.fights.push_back({XString(played.text), played.record});
        return packet;
    }

    int32_t pointsOf(const std::string& entrant) const;
    /** By its place in the first round; empty when nobody stands there. */
    std::string entrantAt(size_t place) const;
    bool hasBacked(const Hero& hero, const std::string& entrant);
    /** The hero has won the last tournament. */
    bool isChampion(const Hero& hero) { return of_[hero].champion; }
    void listBattles(std::vector<_GUID>& numbers) override;
    void eventChanged(const std::string& event, int phase) override;
    void SerializeXml(XmlNode& node, int load) override;

private:
    struct Entrant {
        std::string name;
        int32_t points = 0;
        void SerializeXml(XmlNode& node, int load);
    };
    struct Played {
        int32_t round = 0, match = 0;
        std::string text;
        _GUID record;
        void SerializeXml(XmlNode& node, int load);
    };
    /** What no message tells, but only the document of the subject. */
    struct News {
        bool entered = false, champion = false;
        uint32_t fights = 0;
        bool operator==(const News&) const = default;
        void SerializeXml(XmlNode& node, int load);
    };
    struct Supporter {
        bool champion = false; // of the last tournament
        News told;             // with the client's last document
        int64_t spentBefore = 0;
        int32_t toldGold = 0;
        std::array<int32_t, kKnockouts> backings{}; // the place in its round, from 1 on
        std::vector<Played> fights;
        std::array<std::string, kKnockouts> lines; // what the player reads of the backings
        std::string text() const;
        void SerializeXml(XmlNode& node, int load);
    };

    void tick() override;
    void write(const Hero& hero, XmlNode& root);

    /** As clients know the time in which entrants can be backed. */
    int32_t flag() const { return backing_ ? -3 : 0; }
    int32_t goldOf(const Hero& hero);
    bool takesPart(const std::string& entrant) const;
    void tellNews();
    std::vector<std::string> entrantsOf(size_t round) const;
    void begin(uint32_t step);
    void start();
    /** Entrants for whom nobody fights any more. */
    void dropGone();
    void gather();
    void playPoints();
    void seed();
    void playRound();
    bool playMatch(size_t round, size_t number, const std::string& first,
                   const std::string& second);
    struct Result {
        Fought fought;
        std::string text;
    };
    Result play(const std::string& name, const std::string& first, const std::string& second,
                int fight, bool remembered);
    void noteFight(const std::string& entrant, const std::string& text, const _GUID& record);
    void rewardSupporters(size_t round, uint32_t winners);
    void rewardEntrants();
    void prize(Hero& hero, const std::string& text, const Award& award);
    void tellBackings(Hero& hero);

    const std::string event_, title_, winner_;
    const Messages messages_;
    uint32_t step_ = kNoMatch;
    bool backing_ = false;
    int32_t pointsRounds_ = 0; // played so far
    std::vector<Entrant> entrants_;
    std::vector<std::string> places_; // of the best sixteen, as they meet
    std::array<uint32_t, kKnockouts> results_{};
    std::vector<Played> played_;
    OfEachHero<Supporter> of_{*this};
};

} // namespace peers
