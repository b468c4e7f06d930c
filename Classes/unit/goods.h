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

/** An item as callers name it: by its record, its ID or its GUID. Without such a record it is
 *  null. */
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

/** One piece or stack of an item: what it is, where it lies and what was made of it.
 *
 * The server decides about goods. The client makes them from what the server tells, and makes some
 * of its own to show them or to ask whether they would fit. */
class QVGoods {
public:
    /** Goods of nothing, where some are needed. */
    static std::shared_ptr<QVGoods> make();
    /** One fresh piece, in no wallet. Empty for an item that does not exist, as below. */
    static std::shared_ptr<QVGoods> make(const ItemKey& item);
    static std::shared_ptr<QVGoods> make(const GoodsNetDefine& define);
    /** All of them, in full stacks. Items that do not exist are left out. */
    static std::vector<std::shared_ptr<QVGoods>> make(const ItemCounts& items);

    static bool isEquipAvailable(const std::shared_ptr<QVGoods>& goods);
    static bool isUseAvailable(const std::shared_ptr<QVGoods>& goods);
    static bool isSellAvailable(const std::shared_ptr<QVGoods>& goods);

    /** How many pieces one place holds of an item at most. */
    static int get_MaxStack(const ItemAttribute& item);

    /** As the rules see it. */
    GoodsState get_State() const;
    /** Pieces: what does not stack counts one. */
    int get_Stack() const { return Attribute->StackEnable ? StackDurable : 1; }
    int get_MaxStack() const { return get_MaxStack(*Attribute); }
    /** As the server counts it: what no number can hold is the most. */
    void set_Stack(uint32_t stack) { StackDurable = int32_t(std::min<uint32_t>(stack, INT32_MAX)); }
    int get_Durable() const { return Attribute->StackEnable ? 0 : StackDurable; }
    int get_GemHoleCount() const { return int(Gems.size()); }
    uint32_t get_ForgeLev() const { return ForgeLev; }
    /** Also works out ForgeBD. Magic equipment counts its stars: six make a rank. */
    void set_ForgeLev(uint32_t level);
    void set_GhostSoulLv(uint32_t level);
    /** Raises the level as often as the experience reaches. */
    void add_GhostExp(uint32_t experience);
    /** The main statistic with what forging added. */
    BattleData::Pair getValue() const;

    /** What the server tells of these goods alone. */
    void set_Xml(const XString& text);
    const XString& get_Xml() const { return xml_; }

    REF<ItemAttribute> Attribute; // never empty
    WalletClassify PacketWallet = Wallet_None;
    uint32_t PacketSlot = 0;
    int32_t StackDurable = 0; // the stack, or the durability of what does not stack

    uint32_t ForgeLev = 0;
    std::vector<REF<ItemAttribute>> Gems; // an empty one for each free hole
    uint32_t GhostSoulAttType = 0;        // which statistic the soul raises: GhostSoulKindStat
    uint32_t GhostSoulLv = 0;             // 1 to 10
    uint32_t GhostExp = 0;                // in all
    BattleData ForgeBD;
    BattleData InlayGemBD;
    BattleData GhostSoulBD;

    // On offer in a shop
    MoneyClassify MoneyT = Money_Paper;
    uint32_t Money = 0;  // 0: not for sale
    uint32_t MoneyO = 0; // before reduction
    bool InBuy = false;  // bought already

private:
    explicit QVGoods(const REF<ItemAttribute>& item);

    XString xml_;
};

} // namespace Hollowmere
