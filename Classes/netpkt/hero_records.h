#pragma once

#include "Classes/netpkt/common_records.h"

// The player's hero, its companions, wallets and subjects. A unit byte is 0 for the hero and n for
// the n-th companion; a wallet byte holds a WalletClassify in its low seven bits.

namespace Hollowmere {

struct GoodsNetDefine {
    uint32_t itemId = 0;
    uint32_t slot = 0;
    uint32_t stack = 0;
    XString xml; // individual properties, see GoodsDetails
    WIRE_ORDER(varint(itemId, slot, stack), xml)
};

/** Creates the first hero of the account. */
struct NetPacket_NewHero : NetRecord<NetPacket_NewHero> {
    XString name;
    uint8_t profession = 0;
    uint8_t sex = 0;
    WIRE_ORDER(name, profession, sex)
};

struct NetPacket_LoadHero : NetRecord<NetPacket_LoadHero> {
    static constexpr uint8_t kNoCompanionPull = 0x80;

    XString name;
    uint8_t profession = 0;
    uint8_t sex = 0; // with kNoCompanionPull
    int32_t paperMoney = 0;
    int32_t goldIngots = 0;
    int32_t level = 0;
    XString document;
    _GUID guid;
    std::array<XString, 2> applicationTexts;
    WIRE_ORDER(name, profession, sex, paperMoney, goldIngots, level, document, guid,
               applicationTexts)
};

struct NetPacket_SynchBuddy : NetRecord<NetPacket_SynchBuddy> {
    static constexpr uint8_t kFired = 0x80;

    uint32_t buddyId = 0; // 0: end of the companions; the other fields are missing
    uint8_t index = 0;    // 1-based place in the active list
    uint8_t unused = 0;
    uint8_t flags = 0; // kFired and the mode
    uint32_t level = 0;
    uint32_t experience = 0;
    std::array<uint32_t, 3> soulSlotLevels{};
    uint32_t extra = 0;
    template <class Wire>
    void fields(Wire& wire) {
        wire(varint(buddyId));
        if (buddyId) wire(index, unused, flags, varint(level, experience, soulSlotLevels, extra));
    }
};

struct NetPacket_BuddyInherit : NetRecord<NetPacket_BuddyInherit> {
    _GUID source, target;
    uint8_t flag = 0;
    WIRE_ORDER(source, target, flag)
};

struct NetPacket_SynchEquipExterior : NetRecord<NetPacket_SynchEquipExterior> {
    int32_t first = 0, second = 0;
    WIRE_ORDER(first, second)
};

/** One page of the subjects' states. Both page numbers negative: all subjects were sent. */
struct NetPacket_SynchSubject : NetRecord<NetPacket_SynchSubject> {
    int16_t pageCount = 0, pageIndex = 0;
    XString name;
    XString document;
    WIRE_ORDER(pageCount, pageIndex, name, document)
};

struct NetPacket_EnableSubject : NetRecord<NetPacket_EnableSubject> {
    int16_t minorIndex = 0; // above 0: index of a part of the named subject
    XString name;
    XString document;
    WIRE_ORDER(minorIndex, name, document)
};

struct NetPacket_DeleteSubject : NetRecord<NetPacket_DeleteSubject> {
    XString name;
    WIRE_ORDER(name)
};

/** One page of a wallet. At the end of a wallet, the client requests the next one by sending the
 *  record back with that wallet's number. */
struct NetPacket_WalletSynchClient : NetRecord<NetPacket_WalletSynchClient> {
    static constexpr uint8_t kAllSent = 255;
    static constexpr uint8_t kEndOfWallet = 0x80;

    uint8_t unit = 0;   // or kAllSent
    uint8_t wallet = 0; // with kEndOfWallet
    std::vector<GoodsNetDefine> goods;
    WIRE_ORDER(unit, wallet, list<Varint>(goods, 16))
};

struct NetPacket_WalletQuerySlot : NetRecord<NetPacket_WalletQuerySlot> {
    uint8_t unit = 0, wallet = 0;
    int32_t slotCount = 0;
    WIRE_ORDER(unit, wallet, zigzag(slotCount))
};

struct NetPacket_WalletSlotChanged : NetRecord<NetPacket_WalletSlotChanged> {
    static constexpr uint8_t kGoodsFollow = 0x80;

    uint8_t unit = 0;
    uint8_t wallet = 0; // with kGoodsFollow
    uint8_t change = 0; // amount shown to the player; 0: none
    uint8_t event = 0;
    uint64_t slot = 0;
    GoodsNetDefine goods;
    template <class Wire>
    void fields(Wire& wire) {
        wire(unit, wallet, change, event, varint(slot));
        if (wallet & kGoodsFollow) wire(goods);
    }
};

struct NetPacket_WalletSlotNumber : NetRecord<NetPacket_WalletSlotNumber> {
    uint8_t unit = 0, wallet = 0;
    uint8_t change = 0; // amount shown to the player; 0: none
    uint8_t event = 0;
    int32_t slot = 0;   // negative: applies to the whole wallet; no stack follows
    uint32_t stack = 0; // 0 empties the slot
    template <class Wire>
    void fields(Wire& wire) {
        wire(unit, wallet, change, event, zigzag(slot));
        if (slot >= 0) wire(varint(stack));
    }
};

struct NetPacket_WalletRemoveSlot : NetRecord<NetPacket_WalletRemoveSlot> {
    uint8_t unit = 0, wallet = 0;
    uint32_t slot = 0;
    WIRE_ORDER(unit, wallet, varint(slot))
};

struct NetPacket_WalletReOrder : NetRecord<NetPacket_WalletReOrder> {
    uint8_t unit = 0, wallet = 0;
    std::vector<uint32_t> slots; // pairs of old slot and stack
    WIRE_ORDER(unit, wallet, list<Varint, Varint>(slots))
};

/** An action of the player with the goods in one slot. */
struct NetPacket_WalletUseGoods : NetRecord<NetPacket_WalletUseGoods> {
    enum Operation : uint8_t {
        kThrowAway = 0,
        kWear = 1, // takes worn goods off
        kUse = 2,
        kSell = 3,
        kBuyBack = 4,
        kBuyOffer = 5,
        kForge = 6,
        kForgeFiveTimes = 8,
    };

    explicit NetPacket_WalletUseGoods(int rankId = 0, int fromWallet = 0, uint8_t what = kThrowAway,
                                      uint32_t fromSlot = 0)
        : unit(uint8_t(rankId)), wallet(uint8_t(fromWallet)), operation(what), slot(fromSlot) {}
    uint8_t unit, wallet;
    uint8_t operation;
    uint8_t argument = 0;
    uint8_t soulGroup = 0; // group of slots for a ghost soul
    uint32_t slot;
    WIRE_ORDER(unit, wallet, operation, argument, soulGroup, varint(slot))
};

/** Combines two gems into the next one; the numbers are -1 for gems in their bag. */
struct NetPacket_ComposeGems : NetRecord<NetPacket_ComposeGems> {
    explicit NetPacket_ComposeGems(int rankId = 0, uint32_t gem = 0, int worn = -1,
                                   int holeOfGem = -1)
        : unit(uint8_t(rankId)), wornSlot(worn), hole(holeOfGem), gemId(gem) {}
    uint8_t unit;
    int32_t wornSlot, hole;
    uint32_t gemId;
    WIRE_ORDER(unit, varint(wornSlot, hole, gemId))
};

struct NetPacket_InalyGem : NetRecord<NetPacket_InalyGem> {
    explicit NetPacket_InalyGem(int rankId = 0, bool in = false, uint32_t worn = 0,
                                uint32_t gemOrHole = 0)
        : unit(uint8_t(rankId)), inlay(in), wornSlot(worn), gemSlotOrHole(gemOrHole) {}
    uint8_t unit;
    uint8_t inlay; // 0 removes the gem
    uint32_t wornSlot;
    uint32_t gemSlotOrHole;
    WIRE_ORDER(unit, inlay, varint(wornSlot, gemSlotOrHole))
};

struct NetPacket_ForgeMagicEquip : NetRecord<NetPacket_ForgeMagicEquip> {
    explicit NetPacket_ForgeMagicEquip(int rankId = 0, bool isRank = false, bool byIngots = false,
                                       uint32_t worn = 0)
        : unit(uint8_t(rankId)), rank(isRank), ingots(byIngots), wornSlot(worn) {}
    uint8_t unit;
    uint8_t rank;   // 0: raises a star
    uint8_t ingots; // 0: not paid in ingots
    uint32_t wornSlot;
    WIRE_ORDER(unit, rank, ingots, varint(wornSlot))
};

} // namespace Hollowmere
