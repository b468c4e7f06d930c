#pragma once

#include "Classes/att/item_attribute.h"
#include "Classes/netpkt/goods_details.h"
#include "Classes/netpkt/hero_records.h"
#include "Classes/rules/goods_rules.h"
#include "server/keep.h"

namespace peers {

/** The contents of a slot. */
struct Goods {
    Goods() = default;
    explicit Goods(const Hollowmere::ItemAttribute& item, int32_t count = 1);

    uint32_t itemId = 0; // 0: the slot is empty
    int32_t stack = 0;   // for goods that do not stack: the durability
    std::string xml;     // individual properties: forging, gems, a price

    const Hollowmere::ItemAttribute* item() const;
    /** Goods that do not stack count as one. */
    int32_t pieces() const;
    /** Starts with the properties of a new piece. */
    Hollowmere::GoodsDetails details() const;
    void setDetails(const Hollowmere::GoodsDetails& details);
    /** Converts the goods for the functions in rules/. */
    Hollowmere::GoodsState state() const;
    /** Converts the goods for packets. */
    Hollowmere::GoodsNetDefine describe(size_t slot) const;
    bool operator==(const Goods&) const = default;
    explicit operator bool() const { return itemId != 0; }
};

constexpr size_t kWornSlots = 20; // for a hero and for a companion

/** A list of slots. */
struct Wallet {
    std::vector<Goods> slots;

    /** Counts the pieces of stacks; other goods count as one. */
    int32_t count(const Hollowmere::ItemAttribute& item) const;
    Hollowmere::SlotStates states() const;
    /** First fills up stacks. After a failure a part may have been added, as with take. */
    bool add(const Hollowmere::ItemAttribute& item, int32_t count);
    bool take(const Hollowmere::ItemAttribute& item, int32_t count);

    void SerializeXml(XmlNode& node, int load);
};

} // namespace peers
