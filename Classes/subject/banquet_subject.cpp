/*
 * Sends the player's wishes at the banquet to the server and keeps the counters that come back,
 * telling listeners through DinnerChanged.
 */
#include "Classes/subject/banquet_subject.h"

#include "Classes/application/hold_player.h"
#include "Classes/netpkt/event_records.h"
#include "Classes/netpkt/requests.h"

#include <tuple>

namespace Hollowmere {

int QVDinnerSubject::SerializeXml(XmlNode& node, int load) {
    DinnerState::SerializeXml(node, load);
    return 1;
}

bool QVDinnerSubject::FeedNextDish() {
    return holdPlayer(Request::EatNextDish());
}

void QVDinnerSubject::FeedNextTable() {
    Request::NextTable();
}

void QVDinnerSubject::FlushCounter() {
    // Without an eaten dish there is nothing to restart. The counters also stay as they are when
    // the request fails.
    if (Dishes == 0 || !Request::ResetDinner()) return;
    Dishes = 0;
    ++Resets;
    DinnerChanged(this, 1);
}

void QVDinnerSubject::FlushRecord(const NetPacket_FlushDinner& packet) {
    const auto& values = packet.values;
    // The position in the packet decides the meaning, so this order must not change.
    std::tie(MostDishes, Table, Dishes, Resets) =
        std::tie(values[0], values[1], values[2], values[3]);
    DinnerChanged(this, 1);
}

} // namespace Hollowmere
