// The arena and the rankings

#include "Classes/netpkt/battle_records.h"
#include "Classes/netpkt/to_subject.h"
#include "Classes/subject/athletics_subject.h"

namespace Hollowmere {

void ProcessPacket_AthleticsRecord(TcpClient*, NetPacket_AthleticsRecord& packet) {
    if (const auto arena = SubjectOf<QVAthleticsSubject>("Athletics")) arena->FlushRecord(packet);
}

void ProcessPacket_AthleticsForward(TcpClient*, NetPacket_AthleticsForward& packet) {
    if (const auto arena = SubjectOf<QVAthleticsSubject>("Athletics")) arena->FlushForward(packet);
}

void ProcessPacket_AthleticsHistory(TcpClient*, NetPacket_AthleticsHistory& packet) {
    if (const auto arena = SubjectOf<QVAthleticsSubject>("Athletics")) arena->FlushHistory(packet);
}

void ProcessPacket_TopList(TcpClient*, NetPacket_TopList&) {
    DropWithoutDialog("TopList");
}

} // namespace Hollowmere
