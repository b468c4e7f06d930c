#pragma once

#include "Classes/unit/battle_unit.h"
#include "Classes/unit/wallet.h"

#include <array>

namespace Hollowmere {

struct GhostSoulCombineAttribute;

/** The reason why equipment can't be forged. The player was told, unless there is nothing to
 *  forge. */
enum ForgeRefusal : int8_t {
    Forge_NoStones = -1,
    Forge_Allowed = 0,
    Forge_NoGoods,
    Forge_NoSuchSlot,
    Forge_LastStep,
    Forge_UnitLevel,
    Forge_NoNextItem,
    Forge_NoMoney,
};

/** Several steps of forging at once, five at most. */
struct ForgePlan {
    int64_t money = 0; // paper money
    int64_t stones = 0;
    unsigned steps = 0;
};

/** A fighter with goods: the hero, a buddy or another player.
 *
 *  It computes the statistics of its worn goods. Actions with goods have two functions:
 *  `Wallet_TestX` tells the player why the server would refuse; `Wallet_X` calls it and sends the
 *  request. Nothing changes before the server answers. */
class QVEquipableUnit : public QVBattleUnit {
public:
    static constexpr int kWornSlots = 20;
    static constexpr int kExteriorSlot = 2;
    static constexpr unsigned kSoulGroups = 3, kSoulGroupSlots = 3;

    explicit QVEquipableUnit(QVUnitClassify kind) : QVBattleUnit(kind) {}
    ~QVEquipableUnit() override { leaveWallets(); }

    /** The hero that commands the unit; for a hero, the hero itself. */
    std::shared_ptr<QVHeroUnit> get_Master() const { return master_.lock(); }
    void __set_Master(const std::shared_ptr<QVHeroUnit>& hero) { master_ = hero; }
    /** Empty when the unit has no such wallet. Buddies use their hero's, except the worn goods. */
    std::shared_ptr<QVWallet> get_Wallet(WalletClassify kind) const;
    void set_Wallet(WalletClassify kind, const std::shared_ptr<QVWallet>& wallet);
    std::shared_ptr<QVGoods> get_Goods(WalletClassify kind, size_t slot) const;
    /** Sorted by slot. */
    std::vector<std::shared_ptr<QVGoods>> get_AllGoods(WalletClassify kind) const;
    /** Identifies the unit in requests; zero means the hero. */
    virtual _GUID GetBuddyIdentify() const { return {}; }
    SlotStates wornStates() const;
    uint32_t get_ExteriorEquipID() const;
    /** Called by the wallets. Slot -1 means all slots. */
    virtual void OnWalletChanged(int rankId, WalletClassify wallet, int slot);
    void FlushEquipAtt();

    /** 0: the hero, n: its n-th buddy. A dismissed buddy keeps its last number; it has -1 if it was
     *  dismissed before the hero was loaded. */
    int32_t RankId = 0;
    BattleData EquipBD;
    BattleData FoodsBD;
    BattleData LifeSoulBD;

    // The levels of the three groups of soul slots. Level n opens n + 1 slots of a group.
    std::array<uint32_t, kSoulGroups> SoulSlotLv{};
    uint32_t GetSpecSoulSlotLv(unsigned group) const;
    void SetSoulSlotLv(unsigned group, uint32_t level);
    /** Whether the worn souls reach a combination; tier 4 is the best. */
    bool CheckSpecGhostSoulSlot_FitAdd(unsigned group, unsigned tier) const;
    /** The present values of the two sums that the best tier requires. */
    uint32_t GetSpecGhostSoulSlot_Fit1Value(unsigned group) const;
    uint32_t GetSpecGhostSoulSlot_Fit2Value(unsigned group) const;
    /** `needed` receives the number of materials. */
    bool GhostSoulSlot_TestLevelUp(unsigned group, int& needed, bool tip) const;
    bool GhostSoulSlotLevelUp(unsigned group);
    void SendGhostSoulSlotLevelUp(unsigned group);
    bool Wallet_TestGhostSoulMaterial(unsigned, unsigned) const { return true; }

    /** Counts worn goods, the backpack, and the bags for gems and magic equipment. */
    int Wallet_NumOfItem(const ItemKey& item) const;
    /** Returns 0 when that many pieces fit into the item's bag. */
    int Wallet_TestMergeItem(const ItemKey& item, int count) const;
    int Wallet_TestMergeItem(const std::shared_ptr<QVGoods>& goods) const;
    /** Returns the number of missing slots, once the hero has handed over `count` pieces of
     *  `given`. */
    int Wallet_TestAddItem(ItemCounts items, const ItemKey& given = _GUID{}, int count = 0) const;

    // Wearing, using, throwing away
    bool Wallet_TestEquipGoods(const std::shared_ptr<QVGoods>& goods) const;
    bool Wallet_TestDismountGoods(unsigned wornSlot) const;
    bool Wallet_TestUseGoods(const std::shared_ptr<QVGoods>& goods) const;
    /** Also returns true when the use needed no request. */
    bool Wallet_UseGoods(unsigned slot, WalletClassify wallet);
    /** Sends an operation of NetPacket_WalletUseGoods, without checks. */
    bool sendUse(unsigned slot, WalletClassify wallet, uint8_t operation, uint8_t argument = 0);
    bool Wallet_TestAbandonGoods(unsigned slot, WalletClassify wallet) const;

    // More room in the backpack
    bool Wallet_TestBackpackAdd(unsigned slots, bool pay) const;
    /** Asks the player first, unless he has switched the question off. */
    void PressBackPackAdd(unsigned slots);
    void SendBackPackAdd(unsigned slots);
    /** Called when the server has sold the slots. */
    bool Wallet_BackpackAdd(unsigned slots);

    // Gems. Worn slot and hole are -1 for a gem in its bag.
    bool Wallet_TestInlayGem(unsigned wornSlot, unsigned gemSlot) const;
    bool Wallet_InlayGem(unsigned wornSlot, unsigned gemSlot);
    bool Wallet_TestDismountGem(unsigned wornSlot, unsigned hole) const;
    bool Wallet_DismountGem(unsigned wornSlot, unsigned hole);
    bool Wallet_TestDigHole(unsigned wornSlot, bool pay) const;
    bool Wallet_DigHole(unsigned wornSlot);
    bool Wallet_TestComposeGems(uint32_t gemId, int wornSlot, int hole) const;
    bool Wallet_ComposeGems(uint32_t gemId, int wornSlot, int hole);
    bool Wallet_TestAKeyComposeGems(uint32_t gemId, int wornSlot, int hole) const;
    bool Wallet_AKeyComposeGems(uint32_t gemId, int wornSlot, int hole);

    // Forging ordinary equipment
    ForgeRefusal Wallet_TestForgeGoods(unsigned wornSlot) const;
    ForgeRefusal Wallet_TestForge5TimesGoods(unsigned wornSlot, ForgePlan& plan) const;
    bool Wallet_ForgeGoods_Client(unsigned wornSlot, uint8_t flag);
    bool Wallet_ForgeGoods5Times(unsigned wornSlot);

    // Magic equipment gains a star, or a rank if it has at least three stars.
    bool Wallet_TestForgeMagicEquip(unsigned wornSlot, bool rank, bool ingots, bool pay) const;
    bool Wallet_ForgeMagicEquip(unsigned wornSlot, bool rank, bool ingots);

protected:
    bool usesOnArrival(const ItemAttribute& item) const;
    void OnFinalDestroy() override;

private:
    enum class Unfit { None, Nobody, Level, Profession };

    /** Detaches the wallets, because dialogs may hold them longer than the unit lives. */
    void leaveWallets();
    Unfit findUnfit(const ItemAttribute& item) const;
    bool canPay(MoneyClassify kind, int64_t price) const;
    ItemAttribute* findInlaidGem(unsigned wornSlot, unsigned hole) const;
    bool testCompose(uint32_t gemId, int wornSlot, int hole, int needed) const;
    int countForgeStones() const;
    ForgeRefusal testForge(unsigned wornSlot, unsigned most, ForgePlan& plan) const;
    bool testMagicRank(const QVGoods& goods, bool ingots, bool pay) const;
    bool testMagicStar(const QVGoods& goods, bool ingots, bool pay) const;
    bool payMagicStep(bool granted, int price, bool pay) const;
    const GhostSoulCombineAttribute* findCombination(unsigned group, unsigned tier) const;

    std::weak_ptr<QVHeroUnit> master_;
    std::array<std::shared_ptr<QVWallet>, Wallet_None> wallets_;
};

} // namespace Hollowmere
