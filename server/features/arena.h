#pragma once

#include "server/award.h"
#include "server/feature.h"

namespace peers {

struct Battle;

/** The ranking of heroes, who also defend their ranks while they are away. A hero that reaches the
 *  required level starts at the end. */
class Arena : public Feature {
public:
    explicit Arena(World& world);

    /** Sorted by rank. */
    std::vector<Hero*> ranking() const;

private:
    struct Report {
        std::string text;
        _GUID battle;
        void SerializeXml(XmlNode& node, int load);
    };
    struct State {
        uint32_t used = 0, bought = 0; // challenges today
        uint64_t cooldownEnd = 0;
        std::vector<Report> history; // the newest first
        std::vector<int32_t> earned; // ranks at past settlements whose awards were not collected
        std::vector<uint32_t> shown; // the opponents that the player sees
        void SerializeXml(XmlNode& node, int load);
    };

    void tick() override;
    void nextDay(Hero& hero) override;
    void listBattles(std::vector<_GUID>& numbers) override;
    void tipFollowed(Hero& hero, const std::string& kind) override;
    void SerializeXml(XmlNode& node, int load) override;
    void write(const Hero& hero, XmlNode& root);

    void welcomeNewcomers();
    void settle();
    void place(Hero& hero, size_t place);
    void tell(const Hero& hero);

    std::vector<uint32_t> opponentsOf(const Hero& hero) const;
    void sendOpponents(Hero& hero, Hollowmere::NetPacket_Null&);
    void challenge(Hero& hero, Hollowmere::NetPacket_Int& number);
    void endChallenge(Hero& hero, Hero& other, const Battle& battle);
    void endCooldown(Hero& hero, Hollowmere::NetPacket_Null&);
    void buyChallenge(Hero& hero, Hollowmere::NetPacket_Null&);
    void sendHistory(Hero& hero, Hollowmere::NetPacket_Null&);
    void buyGoods(Hero& hero, Hollowmere::NetPacket_Int& line);
    void report(Hero& hero, const std::string& text, const _GUID& battle);
    bool order(Hero& hero, std::istream& words);

    std::vector<uint32_t> places_; // units of the heroes, sorted by rank
    uint64_t settlement_ = 0;      // time of the next settlement
    OfEachHero<State> of_{*this};
};

} // namespace peers
