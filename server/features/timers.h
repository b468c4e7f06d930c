#pragma once

#include "server/feature.h"

namespace peers {

/** The timers of heroes, with the client's numbers. When a timer ends, all features are told
 *  (`timeIsUp`), also for heroes whose players are away. Timer 0 is the day. */
class Timers : public Feature {
public:
    explicit Timers(World& world);

    /** Replaces a running timer with the same number. */
    void start(Hero& hero, int timer, int32_t seconds);
    void stop(Hero& hero, int timer);
    /** Returns 0 when the timer is not running. */
    int32_t left(const Hero& hero, int timer);

private:
    struct Timer {
        int32_t number = 0;
        int32_t duration = 0;
        int64_t end = 0;
        void SerializeXml(XmlNode& node, int load);
    };
    struct State {
        int64_t day = 0; // the last day that has begun
        std::vector<Timer> timers;
        int32_t listed = 0; // mask of the queues that were ever used
        void SerializeXml(XmlNode& node, int load);
    };

    void born(Hero& hero) override;
    void tick() override;
    void arriving(Hero& hero) override { beginDay(hero); }
    /** Called once a day. */
    void beginDay(Hero& hero);
    void write(const Hero& hero, XmlNode& root);
    void speedUp(Hero& hero, Hollowmere::NetPacket_Int& timer);
    void end(Hero& hero, int timer);
    int64_t today() const;
    int32_t restOfDay() const;

    OfEachHero<State> of_{*this};
};

} // namespace peers
