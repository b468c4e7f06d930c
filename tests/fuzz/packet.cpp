#include "Classes/netpkt/battle_records.h"
#include "Classes/netpkt/event_records.h"
#include "Classes/netpkt/hero_records.h"
#include "Classes/netpkt/map_records.h"
#include "Classes/netpkt/session_records.h"
#include "Classes/netpkt/store_records.h"

#include <cstdlib>

using namespace Hollowmere;

namespace {

/** A completely read record must be equal after writing and reading it again. */
template <class Record>
void ReadAs(const uint8_t* packet, size_t size) {
    Record record;
    NetReadStream stream(packet, uint32_t(size));
    if (!record.ReadStream(stream)) return;
    const std::vector<uint8_t> written = PackRecord(PacketId::MergedPacket, record);
    if (written.empty()) return; // written numbers may be longer and no longer fit
    Record again;
    NetReadStream second(written.data(), uint32_t(written.size()));
    if (!again.ReadStream(second) || PackRecord(PacketId::MergedPacket, again) != written) abort();
}

// Records with their own reading function, and some with nested lists.
constexpr void (*kReaders[])(const uint8_t*, size_t) = {
    ReadAs<NetPacket_PlayWarRecord>,
    ReadAs<NetPacket_GhostSoul_RefreshAll>,
    ReadAs<NetPacket_GuildWar_TeamList>,
    ReadAs<NetPacket_SynchBuddy>,
    ReadAs<NetPacket_WalletSlotChanged>,
    ReadAs<NetPacket_WalletSlotNumber>,
    ReadAs<NetPacket_SynchBuddyOfPlayer>,
    ReadAs<NetPacket_PaymentOrderId>,
    ReadAs<NetPacket_StoreAll>,
    ReadAs<NetPacket_BattleAward>,
    ReadAs<NetPacket_TopList>,
    ReadAs<NetPacket_SynchAllBattleSchedule>,
};

} // namespace

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    if (size < sizeof(Iocp::NetHeader)) return 0;
    kReaders[data[0] % std::size(kReaders)](data, size);
    return 0;
}
