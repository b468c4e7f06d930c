// Messages about the goods of the hero and its companions.

#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/lead_hero.h"
#include "Classes/netpkt/handlers.h"
#include "Classes/netpkt/hero_records.h"
#include "Classes/netpkt/named_wallets.h"
#include "Classes/unit/hero_unit.h"
#include "framework/log.h"

namespace Hollowmere {

namespace {

// Keeps the low seven bits of a message's wallet field, which are the number of the wallet: 0x83
// becomes 3. Flags have to be tested on the field before it is masked.
constexpr uint8_t kWalletBits = 0x7F;

// Reports a change of pieces to the wallet. Handlers call this after they have changed the slot;
// zero pieces means that there is nothing to report.
void announcePieces(QVWallet& wallet, uint64_t slot, uint8_t pieces, uint8_t event) {
    if (pieces != 0) wallet.InfoItemStackChg(slot, pieces, ValueChangedEvent(event));
}

} // namespace

// Null when there is no hero, or when the unit or the wallet is unknown; only the latter two are
// logged. Every caller has to check the result.
std::shared_ptr<QVWallet> FindWallet(unsigned unit, int wallet) {
    const auto hero = leadHero();
    if (!hero) return {};
    const auto owner = hero->get_EquipableUnit(unit);
    const auto found = owner ? owner->get_Wallet(WalletClassify(wallet)) : nullptr;
    if (!found) PYX::Log("Unit %u has no wallet %d", unit, wallet);
    return found;
}

// Slots count from 0, so a wallet with 30 slots accepts 0 to 29. Handlers ask this before they
// touch a slot whose number came from the server.
bool HasSlot(const QVWallet& wallet, uint64_t slot) {
    if (slot < uint64_t(wallet.get_SlotCount())) return true;
    PYX::Log("Wallet %d has no slot %llu", int(wallet.get_Classify()), (unsigned long long)slot);
    return false;
}

void ProcessPacket_WalletSlotCount(TcpClient*, NetPacket_WalletQuerySlot& packet) {
    if (const auto wallet = FindWallet(packet.unit, packet.wallet))
        wallet->ResizeSlot(unsigned(packet.slotCount));
}

void ProcessPacket_WalletSlotChanged(TcpClient*, NetPacket_WalletSlotChanged& packet) {
    const auto wallet = FindWallet(packet.unit, packet.wallet & kWalletBits);
    if (!wallet || !HasSlot(*wallet, packet.slot)) return;
    // The flag sits in the same field as the wallet's number, so it is read from the unmasked
    // value. Without it the slot receives null in place of goods.
    const bool holdsGoods = packet.wallet & packet.kGoodsFollow;
    wallet->SwapItem(packet.slot, holdsGoods ? QVGoods::make(packet.goods) : nullptr,
                     WalletSynch_Single);
    announcePieces(*wallet, packet.slot, packet.change, packet.event);
}

void ProcessPacket_WalletSlotNumber(TcpClient*, NetPacket_WalletSlotNumber& packet) {
    const auto wallet = FindWallet(packet.unit, packet.wallet);
    if (!wallet) return;
    // A negative slot stands for the whole wallet. This has to come before the conversion to
    // size_t, which would turn -1 into a huge number that HasSlot() rejects.
    if (packet.slot < 0) return wallet->DelAllItem();
    const auto slot = size_t(packet.slot);
    if (!HasSlot(*wallet, slot)) return;
    // Zero pieces delete the contents of the slot. Any other number changes only the stack that is
    // already there, as this message brings no goods.
    if (packet.stack == 0)
        wallet->DelSlot(slot);
    else if (!wallet->SetItemStackDurable(slot, packet.stack))
        PYX::Log("There is nothing in slot %d of wallet %d", packet.slot, packet.wallet);
    announcePieces(*wallet, slot, packet.change, packet.event);
}

// The message names only a wallet, so the unit is always 0.
void ProcessPacket_WalletSortMerge(TcpClient*, NetPacket_Int& packet) {
    if (const auto wallet = FindWallet(0, packet.value)) wallet->SortAndMerge();
}

void ProcessPacket_WalletRemoveSlot(TcpClient*, NetPacket_WalletRemoveSlot& packet) {
    if (const auto wallet = FindWallet(packet.unit, packet.wallet & kWalletBits))
        if (HasSlot(*wallet, packet.slot)) wallet->RemoveSlot(packet.slot);
}

void ProcessPacket_TreasureWalletSecs(TcpClient*, NetPacket_Int& packet) {
    const auto hero = leadHero();
    if (!hero) return;
    // Stored before the screen is notified, so that the screen can already read the new value from
    // the hero.
    hero->WalletUpdateSecs = uint32_t(packet.value);
    if (CMainGameLayer* display = mainScreen()) display->notifyTreasureShop();
}

void ProcessPacket_EquipDigHole(TcpClient*, NetPacket_IntInt& packet) {
    if (CMainGameLayer* display = mainScreen()) display->showDigHole(packet.first, packet.second);
}

void ProcessPacket_WalletReOrder(TcpClient*, NetPacket_WalletReOrder& packet) {
    const auto wallet = FindWallet(packet.unit, packet.wallet);
    if (!wallet || packet.slots.empty()) return;
    std::vector<std::pair<uint32_t, uint32_t>> order;
    // The slots arrive as a flat list of pairs: 3, 0, 5, 1 becomes (3, 0) and (5, 1). The
    // condition i + 1 leaves out a last number without a partner.
    for (size_t i = 0; i + 1 < packet.slots.size(); i += 2)
        order.emplace_back(packet.slots[i], packet.slots[i + 1]);
    wallet->ReOrder(order);
}

void ProcessPacket_BackpackAdd(TcpClient*, NetPacket_Int& packet) {
    const auto hero = leadHero();
    // Only positive numbers pass, because the conversion to unsigned would turn -1 into
    // 4294967295.
    if (hero && packet.value > 0) hero->Wallet_BackpackAdd(unsigned(packet.value));
}

} // namespace Hollowmere
