// What the server says about the goods of the hero and its companions

#include "Classes/application/world.h"
#include "Classes/netpkt/handlers.h"
#include "Classes/netpkt/hero_records.h"
#include "Classes/unit/hero_unit.h"

namespace Hollowmere {

namespace {

constexpr uint8_t kWalletBits = 0x7F;

/** Empty without a hero, such a unit or such a wallet. */
std::shared_ptr<QVWallet> findWallet(uint8_t unit, int wallet) {
    const auto hero = GameWorld::shared()->get_LeadPlayer();
    const auto owner = hero ? hero->get_EquipableUnit(unit) : nullptr;
    return owner ? owner->get_Wallet(WalletClassify(wallet)) : nullptr;
}

} // namespace

void ProcessPacket_WalletSlotCount(TcpClient*, NetPacket_WalletQuerySlot& packet) {
    if (const auto wallet = findWallet(packet.unit, packet.wallet))
        wallet->ResizeSlot(unsigned(packet.slotCount));
}

void ProcessPacket_WalletSlotChanged(TcpClient*, NetPacket_WalletSlotChanged& packet) {
    const auto wallet = findWallet(packet.unit, packet.wallet & kWalletBits);
    if (!wallet) return;
    const bool holdsGoods = packet.wallet & packet.kGoodsFollow;
    wallet->SwapItem(packet.slot, holdsGoods ? QVGoods::make(packet.goods) : nullptr,
                     WalletSynch_Single);
    if (packet.change != 0)
        wallet->InfoItemStackChg(packet.slot, packet.change, ValueChangedEvent(packet.event));
}

void ProcessPacket_WalletSlotNumber(TcpClient*, NetPacket_WalletSlotNumber& packet) {
    const auto wallet = findWallet(packet.unit, packet.wallet);
    if (!wallet) return;
    if (packet.slot < 0) return wallet->DelAllItem();
    if (packet.stack != 0)
        wallet->SetItemStackDurable(size_t(packet.slot), int32_t(packet.stack));
    else
        wallet->DelSlot(size_t(packet.slot));
    if (packet.change != 0)
        wallet->InfoItemStackChg(size_t(packet.slot), packet.change,
                                 ValueChangedEvent(packet.event));
}

void ProcessPacket_WalletSortMerge(TcpClient*, NetPacket_Int& packet) {
    if (const auto wallet = findWallet(0, packet.value)) wallet->SortAndMerge();
}

void ProcessPacket_WalletRemoveSlot(TcpClient*, NetPacket_WalletRemoveSlot& packet) {
    if (const auto wallet = findWallet(packet.unit, packet.wallet & kWalletBits))
        wallet->RemoveSlot(packet.slot);
}

void ProcessPacket_TreasureWalletSecs(TcpClient*, NetPacket_Int& packet) {
    if (const auto hero = GameWorld::shared()->get_LeadPlayer())
        hero->WalletUpdateSecs = uint32_t(packet.value);
}

void ProcessPacket_WalletReOrder(TcpClient*, NetPacket_WalletReOrder& packet) {
    const auto wallet = findWallet(packet.unit, packet.wallet);
    if (!wallet || packet.slots.empty()) return;
    std::vector<std::pair<uint32_t, int32_t>> order;
    for (size_t i = 0; i + 1 < packet.slots.size(); i += 2)
        order.emplace_back(packet.slots[i], int32_t(packet.slots[i + 1]));
    wallet->ReOrder(order);
}

void ProcessPacket_BackpackAdd(TcpClient*, NetPacket_Int& packet) {
    const auto hero = GameWorld::shared()->get_LeadPlayer();
    if (hero && packet.value > 0) hero->Wallet_BackpackAdd(unsigned(packet.value));
}

} // namespace Hollowmere
