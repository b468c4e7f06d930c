#include "Classes/netpkt/common_records.h"
#include "server/features/payments.h"

using namespace Hollowmere;

namespace peers {

namespace {

/** What the server tells of itself to who enters. */
class Events : public Feature {
public:
    explicit Events(World& theWorld) : Feature(theWorld) {
        answer(Request::EnterGame, &Events::welcome);
        answer(Request::ServerInfo, &Events::tellInfo);
    }

private:
    /** The activity centre shows the daily award. */
    void tellInfo(Hero& hero, NetPacket_Int&) { hero.send(PacketId::ServerInfo, NetPacket_Int(1)); }
    /** Levels of payment are shown, and nothing is given for telling friends. */
    void welcome(Hero& hero, NetPacket_Null&) {
        hero.send(PacketId::EnterGame, NetPacket_4Int());
        world.get<Payments>().offer(hero);
    }
};

} // namespace

std::unique_ptr<Feature> make_events(World& world) {
    return std::make_unique<Events>(world);
}

} // namespace peers
