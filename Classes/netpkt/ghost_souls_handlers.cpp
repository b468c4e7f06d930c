/*
 * Brings the ghost soul packets to the hero's subject. Most handlers only pass their packet or its
 * number on; the answer to a level-up also empties bag slots, which needs the hero's wallet
 * besides the subject.
 */
#include "Classes/application/lead_hero.h"
#include "Classes/netpkt/common_records.h"
#include "Classes/netpkt/event_records.h"
#include "Classes/netpkt/handlers.h"
#include "Classes/subject/ghost_souls_subject.h"

namespace Hollowmere {

void ProcessPacket_GhostSoulLevelUpRt(TcpClient*, NetPacket_GhostSoulLevelUpRt& packet) {
    constexpr int kWallet = 0x7F;
    const auto hero = leadHero();
    const auto bag = hero ? hero->get_Wallet(Wallet_GhostSouls) : nullptr;
    // The mask drops the top bit before the comparison, so 0x81 counts as 1. On a return here the
    // subject is not told that the eating has ended.
    if (!bag || (packet.wallet & kWallet) > Wallet_GhostSouls) return;
    // A null item takes the place of each eaten soul. This is done before FlushEatEnd, so the
    // subject hears of the end when the slots have been handled.
    for (const uint32_t slot : packet.eatenSlots) bag->SwapItem(slot, nullptr, WalletSynch_Single);
    if (const auto souls = heroSubject<QVGhostSoulSubject>()) souls->FlushEatEnd();
}

void ProcessPacket_GhostSoulRand(TcpClient*, NetPacket_GhostSoul_RandSoulResult& packet) {
    if (const auto souls = heroSubject<QVGhostSoulSubject>()) souls->FlushRand(packet);
}

void ProcessPacket_GhostSoulCoolDown(TcpClient*, NetPacket_Int64& packet) {
    if (const auto souls = heroSubject<QVGhostSoulSubject>())
        souls->FlushCoolDown(uint64_t(packet.value));
}

void ProcessPacket_GhostSoulRefreshAll(TcpClient*, NetPacket_GhostSoul_RefreshAll& packet) {
    if (const auto souls = heroSubject<QVGhostSoulSubject>()) souls->RefreshAll(packet);
}

void ProcessPacket_GhostSoulActivityEnd(TcpClient*, NetPacket_Int& packet) {
    if (const auto souls = heroSubject<QVGhostSoulSubject>()) souls->ActivityStart(packet.value);
}

void ProcessPacket_GhostSoul_SlotOpenRt(TcpClient*, NetPacket_Int& packet) {
    if (const auto souls = heroSubject<QVGhostSoulSubject>()) souls->OnSlotOpenRt(packet);
}

} // namespace Hollowmere
