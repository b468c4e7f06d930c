#pragma once

#include "Classes/att/item_attribute.h"
#include "Classes/netpkt/Forward.h"
#include "Classes/rules/goods_rules.h"
#include "Classes/unit/Forward.h"

#include <algorithm>
#include <memory>
#include <utility>
#include <vector>

namespace Hollowmere {

using ItemCounts = std::vector<std::pair<_GUID, int32_t>>;

/** Identifies an item by its record, its ID or its GUID. Null when there is no such record. */
class ItemKey {
public:
    ItemKey(ItemAttribute* record) : record_(record) {}
    ItemKey(const REF<ItemAttribute>& record) : record_(record.get()) {}
    ItemKey(uint32_t id);
    ItemKey(const _GUID& guid);

    ItemAttribute* get() const { return record_; }
    ItemAttribute* operator->() const { return record_; }
    explicit operator bool() const { return record_ != nullptr; }

private:
    ItemAttribute* record_;
};

/** One piece or stack of an item: its record, its slot and its improvements.
 *
 *  The server decides about goods. The client creates objects from the server's messages, and
 *  others only for display or to check whether they would fit. */
class QVGoods {
public:
    /** Empty goods, where an object is required. */
    static std::shared_ptr<QVGoods> make();
    /** One new piece, in no wallet. This and the following functions return empty for an unknown
     *  item. */
    static std::shared_ptr<QVGoods> make(const ItemKey& item);
    static std::shared_ptr<QVGoods> make(const GoodsNetDefine& define);
    /** Creates full stacks of all items. Unknown items are left out. */
    static std::vector<std::shared_ptr<QVGoods>> make(const ItemCounts& items);

    static bool isEquipAvailable(const std::shared_ptr<QVGoods>& goods);
    static bool isUseAvailable(const std::shared_ptr<QVGoods>& goods);
    static bool isSellAvailable(const std::shared_ptr<QVGoods>& goods);

    /** The highest number of pieces in one slot. */
    static int get_MaxStack(const ItemAttribute& item);

    /** Converts the goods for the functions in rules/. */
    GoodsState get_State() const;
    /** The number of pieces; goods that do not stack count as one. */
    int get_Stack() const { return Attribute->StackEnable ? StackDurable : 1; }
    int get_MaxStack() const { return get_MaxStack(*Attribute); }
    /** Takes the server's unsigned number; the result is limited to the signed range. */
    void set_Stack(uint32_t stack) { StackDurable = int32_t(std::min<uint32_t>(stack, INT32_MAX)); }
    int get_Durable() const { return Attribute->StackEnable ? 0 : StackDurable; }
    int get_GemHoleCount() const { return int(Gems.size()); }
    uint32_t get_ForgeLev() const { return ForgeLev; }
    /** Also updates ForgeBD. The level of magic equipment counts its stars: six for a rank. */
    void set_ForgeLev(uint32_t level);
    void set_GhostSoulLv(uint32_t level);
    /** Adds experience and raises the level as far as it is sufficient. */
    void add_GhostExp(uint32_t experience);
    /** The main statistic, including forging. */
    BattleData::Pair getValue() const;

    /** Reads the individual properties, see GoodsDetails. */
    void set_Xml(const XString& text);
    const XString& get_Xml() const { return xml_; }

    REF<ItemAttribute> Attribute; // never null
    WalletClassify PacketWallet = Wallet_None;
    uint32_t PacketSlot = 0;
    int32_t StackDurable = 0; // the stack; for goods that do not stack: the durability

    uint32_t ForgeLev = 0;
    std::vector<REF<ItemAttribute>> Gems; // null for each free hole
    uint32_t GhostSoulAttType = 0;        // the statistic that the soul raises: GhostSoulKindStat
    uint32_t GhostSoulLv = 0;             // 1 to 10
    uint32_t GhostExp = 0;                // total experience
    BattleData ForgeBD;
    BattleData InlayGemBD;
    BattleData GhostSoulBD;

    // For goods in a shop
    MoneyClassify MoneyT = Money_Paper;
    uint32_t Money = 0;  // 0: not for sale
    uint32_t MoneyO = 0; // price before the reduction
    bool InBuy = false;  // already bought

private:
    explicit QVGoods(const REF<ItemAttribute>& item);

    XString xml_;
};

} // namespace Hollowmere
