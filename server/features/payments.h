#pragma once

#include "server/feature.h"

namespace peers {

/** What players pay through a channel's service. */
class Payments : public Feature {
public:
    explicit Payments(World& world);

    static constexpr int32_t kIngotsForYuan = 10;

    /** Begins an order, and answers its number; empty when the amount makes no sense. */
    std::string begin(const Hero& hero, int32_t hundredths);
    /** Gives its hero the ingots of an order, once. False, and nothing has changed, when there is
     * no such order, or it was paid before. */
    bool credit(const std::string& number);

    /** Tells what the channel's service may sell. */
    void offer(const Hero& hero);

private:
    struct State {
        std::vector<int32_t> amounts; // different ones, in ingots: each is doubled once
        int32_t cardDays = 0;
        uint32_t cardTaken = 0; // today
        void SerializeXml(XmlNode& node, int load);
    };

    struct Order {
        std::string number;
        uint32_t hero = 0;
        int32_t hundredths = 0;
        uint32_t paid = 0;
        void SerializeXml(XmlNode& node, int load);
    };

    void nextDay(Hero& hero) override;
    void describe(const Hero& hero, XmlNode& document) override;
    void SerializeXml(XmlNode& node, int load) override;
    void note(GameSession& session, Hollowmere::NetPacket_IntString& payment);
    Order* find(const std::string& number);
    void tellPaid(const Hero& hero, int32_t yuan);
    int32_t extra(const Hero& hero, int32_t ingots);
    bool recharge(Hero& hero, std::istream& words);
    void tellCard(Hero& hero, Hollowmere::NetPacket_Null&);
    void takeCardGold(Hero& hero, Hollowmere::NetPacket_Null&);
    void writeCard(const Hero& hero, XmlNode& root);

    std::vector<Order> orders_;
    OfEachHero<State> of_{*this};
};

} // namespace peers
