/*
 * Follows one named event through its phases and tells the heroes it concerns the current state. A
 * phase change calls prepare, open or close, while become stores the new state and sends it;
 * tellState answers a hero who asks in between.
 */
#include "server/fight_hour.h"

#include "Classes/att/attribute_content.h"
#include "Classes/netpkt/common_records.h"
#include "server/features/hours.h"
#include "server/opening.h"

using namespace Hollowmere;

namespace peers {

FightHour::FightHour(World& theWorld, const char* event, Hollowmere::Feature function,
                     const RequestOf<NetPacket_Null>& state)
    : Feature(theWorld), event_(event), function_(function), message_(state.id) {
    answer(state, &FightHour::tellState);
}

void FightHour::eventChanged(const std::string& event, int phase) {
    if (event != event_) return;
    if (phase == 0) {
        prepare();
        become(kPreparing);
    } else if (phase == 1) {
        // When open runs, state_ is already kRunning and the heroes have been told, whereas
        // prepare comes before its message.
        become(kRunning);
        open();
    } else if (isOn()) {
        close();
    }
}

void FightHour::become(State state) {
    state_ = state;
    for (const auto& hero : world.heroes())
        if (hero->inWorld() && concerns(*hero)) hero->send(message_, NetPacket_Int(state));
}

/** Clients ask when they enter the world, after a lost connection, and when the event opens to the
 *  hero. */
void FightHour::tellState(Hero& hero, NetPacket_Null&) {
    // A hero whom the event does not concern is told kOver, even while it runs.
    hero.send(message_, NetPacket_Int(concerns(hero) ? state_ : kOver));
}

int32_t FightHour::secondsLeft() const {
    return world.get<Hours>().moment(event_).secondsLeft;
}

bool FightHour::admits(const Hero& hero) const {
    return isOpenTo(world, hero, function_);
}

void FightHour::SerializeXml(XmlNode& node, int load) {
    keep(node, load, "state", state_);
}

} // namespace peers
