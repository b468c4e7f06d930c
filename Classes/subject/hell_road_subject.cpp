/*
 * Keeps the hero's hell road progress: NextHurdles asks the server, and FlushHurdles takes over
 * the position it sends.
 */
#include "Classes/subject/hell_road_subject.h"

#include "Classes/application/hold_player.h"
#include "Classes/netpkt/event_records.h"
#include "Classes/netpkt/requests.h"

namespace Hollowmere {

int QVHellroadSubject::SerializeXml(XmlNode& node, int load) {
    HellroadState::SerializeXml(node, load);
    return 1;
}

void QVHellroadSubject::NextHurdles() {
    holdPlayer(Request::NextHurdles());
}

void QVHellroadSubject::FlushHurdles(const NetPacket_FlushHellroad& packet) {
    Hell = packet.hell;
    Road = packet.level;
    // Comes last, so listeners already read the new position.
    HellroadChanged(this, 1);
}

} // namespace Hollowmere
