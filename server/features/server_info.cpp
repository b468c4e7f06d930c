#include "Classes/netpkt/common_records.h"
#include "server/features/payments.h"

using namespace Hollowmere;

namespace peers {

namespace {

/** Information about the server for players who enter. */
class ServerInformation : public Feature {
public:
    explicit ServerInformation(World& theWorld) : Feature(theWorld) {
        answer(Request::EnterGame, &ServerInformation::welcome);
        answer(Request::ServerInfo, &ServerInformation::tellInfo);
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

std::unique_ptr<Feature> make_server_info(World& world) {
    return std::make_unique<ServerInformation>(world);
}

} // namespace peers
