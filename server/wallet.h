#pragma once

#include "Classes/att/item_attribute.h"
#include "Classes/netpkt/goods_details.h"
#include "Classes/netpkt/hero_records.h"
#include "Classes/rules/goods_rules.h"
#include "server/keep.h"

namespace peers {

/** What lies in one slot. */
struct Goods {
    Goods() = default;
    explicit Goods(const Hollowmere::ItemAttribute& item, int32_t count = 1);

    uint32_t itemId = 0; // 0: the slot is empty
    int32_t stack = 0;   // or the durability of what does not stack
    std::string xml;     // what is particular to these: forging, gems, a price

    const Hollowmere::ItemAttribute* item() const;
    /** What does not stack counts one. */
    int32_t pieces() const;
    /** With what fresh goods of the item have. */
    Hollowmere::GoodsDetails details() const;
    void setDetails(const Hollowmere::GoodsDetails& details);
    /** As the rules see them. */
    Hollowmere::GoodsState state() const;
    /** As packets tell it. */
    Hollowmere::GoodsNetDefine describe(size_t slot) const;
    bool operator==(const Goods&) const = default;
    explicit operator bool() const { return itemId != 0; }
};

constexpr size_t kWornSlots = 20; // of a hero, and of a companion

/** A numbered row of slots. */
struct Wallet {
    std::vector<Goods> slots;

    /** Stacks count their pieces, everything else counts one. */
    int32_t count(const Hollowmere::ItemAttribute& item) const;
    Hollowmere::SlotStates states() const;
    /** Fills up stacks first. False when there is no room for all of them; some may be there then,
     *  as with take. */
    bool add(const Hollowmere::ItemAttribute& item, int32_t count);
    bool take(const Hollowmere::ItemAttribute& item, int32_t count);

    void SerializeXml(XmlNode& node, int load);
};

} // namespace peers
