#pragma once

#include "server/award.h"
#include "server/feature.h"

namespace peers {

/** Heroes fight for their places, also while they are away. Who reaches the level enters behind
 *  all others. */
class Arena : public Feature {
public:
    explicit Arena(World& world);

    /** The best first. */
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
        std::vector<int32_t> earned; // ranks at past settlements that were not collected yet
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
    void endCooldown(Hero& hero, Hollowmere::NetPacket_Null&);
    void buyChallenge(Hero& hero, Hollowmere::NetPacket_Null&);
    void sendHistory(Hero& hero, Hollowmere::NetPacket_Null&);
    void buyGoods(Hero& hero, Hollowmere::NetPacket_Int& line);
    void report(Hero& hero, const std::string& text, const _GUID& battle);
    bool order(Hero& hero, std::istream& words);

    std::vector<uint32_t> places_; // heroes by their numbers, the best first
    uint64_t settlement_ = 0;      // the next one
    OfEachHero<State> of_{*this};
};

} // namespace peers
