#pragma once

#include "server/feature.h"

namespace peers {

/** What players pay through a channel's service. */
class Payments : public Feature {
public:
    explicit Payments(World& world);

    static constexpr int32_t kIngotsForYuan = 10;

    /** Gives the ingots of an order, once. False, and nothing has changed, when it is known
     *  already, or the amount makes no sense. */
    bool credit(Hero& hero, const std::string& order, int32_t hundredths);

    /** Tells what the channel's service may sell. */
    void offer(const Hero& hero);

    std::map<std::string, int32_t> received; // hundredths, by their order

private:
    struct State {
        std::vector<int32_t> amounts; // different ones, in ingots: each is doubled once
        int32_t cardDays = 0;
        uint32_t cardTaken = 0; // today
        void SerializeXml(XmlNode& node, int load);
    };

    /** Of an account that has no hero yet. */
    struct Waiting {
        std::string account, order;
        int32_t hundredths = 0;
        void SerializeXml(XmlNode& node, int load);
    };

    void entered(Hero& hero) override;
    void nextDay(Hero& hero) override;
    void describe(Hero& hero, XmlNode& document) override;
    void SerializeXml(XmlNode& node, int load) override;
    void note(GameSession& session, Hollowmere::NetPacket_IntString& payment);
    bool recharge(Hero& hero, std::istream& words);
    bool isCard(const Hero& hero, int32_t hundredths);
    void tellCard(Hero& hero, Hollowmere::NetPacket_Null&);
    void takeCardGold(Hero& hero, Hollowmere::NetPacket_Null&);
    void writeCard(Hero& hero, XmlNode& root);

    std::vector<Waiting> waiting_;
    OfEachHero<State> of_{*this};
};

} // namespace peers
