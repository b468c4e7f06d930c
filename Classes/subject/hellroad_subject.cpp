/*
 * Loads and saves the hero's place on the hell road; FlushHurdles replaces it with the server's.
 */
#include "Classes/subject/hellroad_subject.h"

#include "Classes/att/xml_fields.h"
#include "Classes/netpkt/requests.h"

namespace Hollowmere {

int QVHellroadSubject::SerializeXml(XmlNode& node, int load) {
    XmlFields fields(node, load);
    fields("CH", Hell);
    fields("CL", Road);
    // Nothing here uses this value; it is carried through loading and saving.
    fields("LNL", kept_);
    return 1;
}

void QVHellroadSubject::NextHurdles() {
    Request::NextHurdles();
}

void QVHellroadSubject::FlushHurdles(const NetPacket_FlushHellroad& packet) {
    Hell = packet.hell;
    Road = packet.level;
    HellroadChanged(this, 1);
}

} // namespace Hollowmere
