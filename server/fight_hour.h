#pragma once

#include "Classes/rules/features.h"
#include "server/feature.h"

namespace peers {

/** Base of the events in which all heroes fight for half an hour. Each event is prepared, runs and
 *  ends at the hours of db/schedule.xml. All players are told; clients that enter later request the
 *  state. */
class FightHour : public Feature {
protected:
    /** The numbers that clients use. */
    enum State : int32_t { kPreparing, kRunning, kOver, kAllKilled };

    /** The event in the schedule, its function on the main screen, and the message with its
     *  state. */
    FightHour(World& theWorld, const char* event, Hollowmere::Feature function,
              const Hollowmere::RequestOf<Hollowmere::NetPacket_Null>& state);

    virtual void prepare() = 0;
    /** Called when fights can begin. */
    virtual void open() = 0;
    /** Called when the time is over, unless the event has ended before. */
    virtual void close() = 0;

    bool isRunning() const { return state_ == kRunning; }
    bool isOn() const { return state_ <= kRunning; }
    /** Sets the state and tells those whom it concerns. */
    void become(State state);
    /** Remaining seconds of the phase. */
    int32_t secondsLeft() const;
    bool admits(const Hero& hero) const;
    /** Whether the hero hears of the event. For the others it is always over. */
    virtual bool concerns(const Hero&) const { return true; }
    /** True once in `interval` seconds, when the heroes without a player may fight. */
    bool othersTurn(int32_t interval) { return othersFight && ++seconds_ % interval == 0; }

    void SerializeXml(XmlNode& node, int load) override;

    bool othersFight = true;

private:
    void eventChanged(const std::string& event, int phase) override;
    void tellState(Hero& hero, Hollowmere::NetPacket_Null&);

    const std::string event_;
    const Hollowmere::Feature function_;
    const Hollowmere::PacketId message_;
    int32_t state_ = kOver;
    int32_t seconds_ = 0;
};

} // namespace peers
