/*
 * Passes a record to the shared connection's netSend; for every id but Ping it then calls
 * ignoreNext and showThatButtonWaits.
 */
#include "Classes/netpkt/requests.h"

#include "Classes/UI/Controller/second_tap.h"
#include "Classes/application/connections.h"
#include "Classes/netpkt/waiting_button.h"

namespace Hollowmere {

void SendRequest(PacketId id, const NetPacket& record) {
    GameConnections::shared()->netSend(id, record);
    if (id == PacketId::Ping) return;
    SecondTap::ignoreNext();
    showThatButtonWaits();
}

} // namespace Hollowmere
