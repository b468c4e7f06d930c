#pragma once

#include "server/feature.h"

namespace peers {

/** What takes a hero some time, numbered as the client numbers it. When it is over, all features
 *  hear of it (`timeIsUp`), also for heroes who are away. Timer 0 is the day's. */
class Timers : public Feature {
public:
    explicit Timers(World& world);

    /** In place of the one that runs. */
    void start(Hero& hero, int timer, int32_t seconds);
    void stop(Hero& hero, int timer);
    /** 0 when it does not run. */
    int32_t left(const Hero& hero, int timer);

private:
    struct Timer {
        int32_t number = 0;
        int32_t duration = 0;
        int64_t end = 0;
        void SerializeXml(XmlNode& node, int load);
    };
    struct State {
        int64_t day = 0; // the last one that began
        std::vector<Timer> timers;
        int32_t listed = 0; // bits of the queues that were ever used
        void SerializeXml(XmlNode& node, int load);
    };

    void born(Hero& hero) override;
    void tick() override;
    void arriving(Hero& hero) override { beginDay(hero); }
    /** Once each day. */
    void beginDay(Hero& hero);
    void write(const Hero& hero, XmlNode& root);
    void speedUp(Hero& hero, Hollowmere::NetPacket_Int& timer);
    void end(Hero& hero, int timer);
    int64_t today() const;
    int32_t restOfDay() const;

    OfEachHero<State> of_{*this};
};

} // namespace peers
