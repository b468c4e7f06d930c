#pragma once

#include "server/feature.h"

namespace peers {

/** Payments of players through a channel's service. */
class Payments : public Feature {
public:
    explicit Payments(World& world);

    /** Creates an order for ingots or for a monthly card, and returns its number. Empty for an
     *  invalid amount. */
    std::string begin(const Hero& hero, int32_t hundredths, bool card = false);
    /** Gives the ingots of an order to its hero, once. Returns false, and changes nothing, when the
     *  order does not exist or was already paid. */
    bool credit(const std::string& number);

    /** Sends the goods that the channel's service may sell. */
    void offer(const Hero& hero);

private:
    struct State {
        std::vector<int32_t> amounts; // amounts already doubled once, in ingots
        int64_t cardEnds = 0;         // the first day without a card
        int32_t cardDays = 0;         // from older worlds, which counted days down; see daysOfCard
        int64_t cardUnpaid = 0;       // the first day whose ingots were not taken
        uint32_t cardTaken = 0;       // from older worlds: whether today's ingots were taken
        void SerializeXml(XmlNode& node, int load);
    };

    struct Order {
        std::string number;
        uint32_t hero = 0;
        int32_t hundredths = 0;
        uint32_t paid = 0; // the ingots given; 1 in older worlds
        bool card = false;
        bool inNews = false; // the hero finds the payment in the news, so it is told only once
        void SerializeXml(XmlNode& node, int load);
        /** What the payment has brought. */
        std::string describe() const;
    };

    void nextDay(Hero& hero) override;
    void describe(const Hero& hero, XmlNode& document) override;
    void SerializeXml(XmlNode& node, int load) override;
    void answerPayment(GameSession& session, Hollowmere::NetPacket_IntString& payment);
    void answerOrder(GameSession& session, int32_t hundredths, bool card);
    void answerReport(GameSession& session, const std::string& number);
    Order* find(const std::string& number);
    /** The part of `credit` before the world is saved. */
    Hero* pay(const std::string& number);
    void tellPaid(Hero& hero, Order& order);
    /** Includes today. */
    int32_t daysOfCard(const Hero& hero);
    /** The days whose ingots wait for the hero, up to today. */
    int32_t unpaidDays(const Hero& hero);
    /** What the client knows about the card: the days left, and whether today's ingots were
     *  taken. */
    Hollowmere::NetPacket_IntInt cardFor(const Hero& hero);
    /** The reason why the hero can't buy a card now; null when it can. */
    const char* objectionToCard(const Hero& hero, int32_t hundredths);
    int32_t extra(const Hero& hero, int32_t ingots);
    bool recharge(Hero& hero, std::istream& words);
    void tellCard(Hero& hero, Hollowmere::NetPacket_Null&);
    void takeCardGold(Hero& hero, Hollowmere::NetPacket_Null&);
    void writeCard(const Hero& hero, XmlNode& root);

    std::vector<Order> orders_;
    OfEachHero<State> of_{*this};
};

} // namespace peers
