#include "Classes/netpkt/common_records.h"
#include "server/features/payments.h"

using namespace Hollowmere;

namespace peers {

namespace {

/** Information about the server for players who enter. */
class Events : public Feature {
public:
    explicit Events(World& theWorld) : Feature(theWorld) {
        answer(Request::EnterGame, &Events::welcome);
        answer(Request::ServerInfo, &Events::tellInfo);
    }

private:
    /** The activity centre shows the daily award. */
    void tellInfo(Hero& hero, NetPacket_Int&) { hero.send(PacketId::ServerInfo, NetPacket_Int(1)); }
    /** Shows the VIP levels; there is no award for sharing. */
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
