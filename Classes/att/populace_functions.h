#pragma once

#include "Classes/att/goods_drop.h"
#include "Classes/att/populace_function_effector.h"
#include "Classes/att/switch_scene_effector.h"

#include <array>
#include <vector>

// The functions that characters, monsters and things on the maps offer. Most open a dialog.

namespace Hollowmere {

/** Implements the functions that are the same for all kinds. */
template <class Kind, uint64_t classId, class Base = PopulaceFunctionEffector>
class PopulaceFunctionKind : public Base {
public:
    static constexpr uint64_t kClassID = classId;

    REF<PopulaceFunctionEffector> Clone() const override {
        return REF<PopulaceFunctionEffector>(new Kind(static_cast<const Kind&>(*this)));
    }
    int QueryInterface(uint64_t id, void** out) override {
        return this->Answer(static_cast<Kind*>(this), classId, id, out);
    }
};

using OfferedHero = std::shared_ptr<QVHeroUnit>;
using OfferingUnit = std::shared_ptr<QVPopulaceUnit>;

class PopulaceFunction_Shop_Effector
    : public PopulaceFunctionKind<PopulaceFunction_Shop_Effector, 0x4A019FA450F110BD> {
public:
    int SerializeXml(pyx_singlebyte::XmlNode& node, int load) override;
    IN_GAME bool OnInteraction(const OfferedHero& hero, const OfferingUnit& unit) const override;

    WalletClassify Wallet = Wallet_Backpack; // the bag that receives its goods
    ItemSaleSetAttribute Goods;
};

class PopulaceFunction_TreasureShop_Effector
    : public PopulaceFunctionKind<PopulaceFunction_TreasureShop_Effector, 0x753AF0D7510F920C> {
public:
    int SerializeXml(pyx_singlebyte::XmlNode& node, int load) override;
    IN_GAME bool OnInteraction(const OfferedHero& hero, const OfferingUnit& unit) const override;
};

/** A fight against one or more monsters for an award. */
class PopulaceFunction_Battle_Effector
    : public PopulaceFunctionKind<PopulaceFunction_Battle_Effector, 0xEAF1341450F37E5D>,
      public GoodsDropInstance {
public:
    int SerializeXml(pyx_singlebyte::XmlNode& node, int load) override;
    /** Requests the fight, or offers to repeat a fight that was won before. */
    IN_GAME bool OnInteraction(const OfferedHero& hero, const OfferingUnit& unit) const override;

    std::array<_GUID, 10> Formation{}; // records of the monsters
    int32_t Recommend = 0;             // recommended fight power
    int32_t MonsterLv = 0;
    pyx_singlebyte::XString Scene; // the map of the fight
    int32_t Exp = 0;
    int32_t Money = 0;
};

/** A chest in the samsara tower; the tower's dialog opens it. */
class PopulaceFunction_AwardRandom_Effector
    : public PopulaceFunctionKind<PopulaceFunction_AwardRandom_Effector, 0x1FE0A732516E5193>,
      public GoodsDropInstance {
public:
    int SerializeXml(pyx_singlebyte::XmlNode& node, int load) override;
    bool OnInteraction(const OfferedHero&, const OfferingUnit&) const override { return true; }

    int32_t Exp = 0;
    int32_t Money = 0;
    int32_t Gold = 0;
};

/** The chest at the end of a dungeon. It can be opened when all its monsters are beaten. */
class PopulaceFunction_FinishBattleCopy_Effector
    : public PopulaceFunctionKind<PopulaceFunction_FinishBattleCopy_Effector, 0xBA8147B4515BDF87,
                                  PopulaceFunction_AwardRandom_Effector> {
public:
    int SerializeXml(pyx_singlebyte::XmlNode& node, int load) override;
    enum ChestState : int { Chest_Taken = -1, Chest_Ready = 0, Chest_Guarded = 1 };

    IN_GAME bool OnInteraction(const OfferedHero& hero, const OfferingUnit& unit) const override;
    IN_GAME void FlushPopulace(QVPopulaceUnit* unit) const override;
    /** If the state is unknown, the chest counts as guarded. */
    IN_GAME ChestState CheckBattleCopyFinished(const OfferedHero& hero,
                                               const QVPopulaceUnit* unit) const;
};

/** The way to the next floor of the samsara tower; the tower's dialog uses it. */
class PopulaceFunction_NextSamsaraTower_Effector
    : public PopulaceFunctionKind<PopulaceFunction_NextSamsaraTower_Effector, 0xB25F0AB4516B6F21,
                                  PopulaceFunction_FinishBattleCopy_Effector> {
public:
    bool OnInteraction(const OfferedHero&, const OfferingUnit&) const override { return true; }
};

/** The entrance to the dungeons. */
class PopulaceFunction_BattleCopy_Effector
    : public PopulaceFunctionKind<PopulaceFunction_BattleCopy_Effector, 0x6AD7A6B35137098E> {
public:
    int SerializeXml(pyx_singlebyte::XmlNode& node, int load) override;
    IN_GAME bool OnInteraction(const OfferedHero&, const OfferingUnit&) const override;
};

class PopulaceFunction_HireBuddy_Effector
    : public PopulaceFunctionKind<PopulaceFunction_HireBuddy_Effector, 0xB6391D435153A1FE> {
public:
    int SerializeXml(pyx_singlebyte::XmlNode& node, int load) override;
    /** Only available while there is a buddy that the hero can hire. */
    IN_GAME int CheckInteraction(const OfferedHero& hero) const override;
    IN_GAME bool OnInteraction(const OfferedHero& hero, const OfferingUnit& unit) const override;

    std::vector<_GUID> Buddies;
};

/** A function that opens a dialog of the main screen, without conditions. */
#define OPENING_FUNCTION(Kind, classId)                                                            \
    class PopulaceFunction_##Kind##_Effector                                                       \
        : public PopulaceFunctionKind<PopulaceFunction_##Kind##_Effector, classId> {               \
    public:                                                                                        \
        int SerializeXml(pyx_singlebyte::XmlNode& node, int load) override;                        \
        IN_GAME bool OnInteraction(const OfferedHero&, const OfferingUnit&) const override;        \
    };
OPENING_FUNCTION(FireBuddy, 0x216B08F15153E840)
OPENING_FUNCTION(BuddyRank, 0x49C0A73B517A31A4)
OPENING_FUNCTION(EquipGem, 0x519C929E517A342C)
OPENING_FUNCTION(BuddyInherit, 0x41B38FA351DCE4EA)
OPENING_FUNCTION(RedeemCode, 0x3E2C33B875C148FF)
#undef OPENING_FUNCTION

} // namespace Hollowmere
