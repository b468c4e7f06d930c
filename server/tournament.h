#pragma once

#include "Classes/netpkt/event_records.h"
#include "Classes/rules/match_rules.h"
#include "server/award.h"
#include "server/feature.h"

namespace peers {

/** Base of both tournaments: registration, the contest for points, four knockout rounds, backing
 *  and awards. db/schedule.xml has the hours.
 *
 *  Entrants are identified by their names. The derived class knows whether these are players or
 *  guilds, and answers the requests, because the records of the two differ. In each knockout phase
 *  entrants can be backed first; then all matches are played at once. */
class Tournament : public Feature, protected Hollowmere::MatchRules {
protected:
    struct Messages {
        Hollowmere::PacketId started, gold, backed, stepChanged;
    };

    /** `event` is the name in the schedule and of the client's subject; `fightsButton` is that of
     *  the dialog's button for the hero's fights. */
    Tournament(World& theWorld, const char* event, const char* title, const char* winner,
               const char* fightsButton, const Messages& messages);

    // Implemented by the derived class

    /** The entrant for which the hero registers; empty when there is none. */
    virtual std::string entrantOf(const Hero& hero) = 0;
    /** Entrants that take part without a player's registration. */
    virtual std::vector<std::string> others() = 0;
    /** Additional entrants while there are fewer than sixteen. */
    virtual std::vector<std::string> guests() { return {}; }
    /** The entrant's name for players. */
    virtual std::string titleOf(const std::string& entrant) { return entrant; }
    /** The hero that fights for the entrant; the fights of a match count from 0. */
    virtual std::string fighterOf(const std::string& entrant, int /*fight*/) {
        return titleOf(entrant);
    }
    /** The text about a fight, with its winner. */
    std::string decided(const std::string& text, const std::string& winner) {
        return text + "，" + titleOf(winner) + "胜";
    }
    /** A fight of a match, from the view of the first entrant. */
    struct Fought {
        bool won;
        _GUID record; // number of the stored battle; may be zero
    };
    virtual Fought fightBetween(const std::string& first, const std::string& second, int fight,
                                const std::string& text, bool remembered) = 0;
    /** Whether the entrant still has a fighter. */
    virtual bool isThere(const std::string& entrant) = 0;
    /** In the contest for points, the entrant meets others of like strength. */
    virtual int32_t strengthOf(const std::string& /*entrant*/) { return 0; }
    /** The players who share the entrant's award. */
    virtual std::vector<Hero*> playersOf(const std::string& entrant) = 0;

    // For the derived class

    /** Registers the hero's entrant and tells the player. False when the registration is closed. */
    bool enlist(Hero& hero);
    /** Backs an entrant, given by its index in the round. */
    void back(Hero& hero, Hollowmere::NetPacket_Int& unit);

    /** Fills the list of entrants for clients; `describe` creates the entry for a name, which may
     *  be empty. */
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
    /** Fills a match of a round, with its fights if they are over; the number is negative while the
     *  entrants are unknown. */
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
    /** By the index in the first round; empty without an entrant. */
    std::string entrantAt(size_t place) const;
    bool hasBacked(const Hero& hero, const std::string& entrant);
    /** Whether the hero has won the last tournament. */
    bool isChampion(const Hero& hero) { return of_[hero].champion; }
    void listBattles(std::vector<_GUID>& numbers) override;
    void eventChanged(const std::string& event, int phase) override;
    void SerializeXml(XmlNode& node, int load) override;

private:
    struct Entrant {
        std::string name;
        int32_t points = 0;
        std::vector<XString> met{}; // opponents in the contest for points
        void SerializeXml(XmlNode& node, int load);
    };
    struct Played {
        int32_t round = 0, match = 0;
        std::string text;
        _GUID record;
        void SerializeXml(XmlNode& node, int load);
    };
    /** Data that only the subject's document contains, not the messages. */
    struct News {
        bool entered = false, champion = false;
        uint32_t fights = 0;
        bool operator==(const News&) const = default;
        void SerializeXml(XmlNode& node, int load);
    };
    struct Supporter {
        bool champion = false; // winner of the last tournament
        News told;             // contents of the last document sent to the client
        int64_t spentBefore = 0;
        int32_t toldGold = 0;
        uint32_t toldStep = kNoMatch;               // in that document; not saved
        std::array<int32_t, kKnockouts> backings{}; // indices in the round, from 1 on
        std::vector<Played> fights;
        std::array<std::string, kKnockouts> lines; // texts about the backings for the player
        std::string text() const;
        void SerializeXml(XmlNode& node, int load);
    };

    void tick() override;
    /** The messages about new steps don't reach players who are loading. */
    void entered(Hero& hero) override;
    void write(const Hero& hero, XmlNode& root);

    /** The flag by which clients recognise the time for backing. */
    int32_t flag() const { return backing_ ? -3 : 0; }
    int32_t goldOf(const Hero& hero);
    /** When the dialog with the fights closes: "17:50". */
    std::string endOfEvent() const;
    bool takesPart(const std::string& entrant) const;
    void tellNews();
    std::vector<std::string> entrantsOf(size_t round) const;
    void begin(uint32_t step);
    void start();
    /** Removes entrants without a fighter. */
    void dropGone();
    void gather();
    void playPoints();
    /** Returns the indices of entrants: neighbours meet. */
    std::vector<size_t> pairUp();
    void seed();
    /** Rewards the players who are not among the best sixteen. */
    void rewardWhoIsOut();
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

    const std::string event_, title_, winner_, fightsButton_;
    const Messages messages_;
    uint32_t step_ = kNoMatch;
    bool backing_ = false;
    int32_t pointsRounds_ = 0; // rounds played so far
    std::vector<Entrant> entrants_;
    std::vector<std::string> places_; // the best sixteen, in the order of their matches
    std::array<uint32_t, kKnockouts> results_{};
    std::vector<Played> played_;
    OfEachHero<Supporter> of_{*this};
};

} // namespace peers
