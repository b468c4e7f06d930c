#pragma once

#include "Classes/att/goods_drop.h"
#include "Classes/att/item_effector.h"

#include <array>

// The effects of using items. The server applies them; these classes check who may use an item,
// open a dialog where no request is needed, and describe the effect.

namespace Hollowmere {

/** Implements the functions that are the same for all kinds. */
template <class Kind, uint64_t classId>
class ItemEffectorKind : public ItemEffector {
public:
    static constexpr uint64_t kClassID = classId;

    REF<ItemEffector> Clone() const override {
        return REF<ItemEffector>(new Kind(static_cast<const Kind&>(*this)));
    }
    int SerializeXml(pyx_singlebyte::XmlNode& node, int load) override;
    IN_GAME int TestDoEffector(const QVEquipableUnit* unit,
                               const std::shared_ptr<QVGoods>& goods) const override;
    IN_GAME int DoEffector(QVEquipableUnit* unit, const std::shared_ptr<QVGoods>& goods,
                           ValueChangedEvent event) override;
    IN_GAME pyx_singlebyte::XString GetDescription() override;
};

/** Combines two effects. */
class Item_Combo_Effector : public ItemEffectorKind<Item_Combo_Effector, 0xF2AD357C512D6D14> {
public:
    Item_Combo_Effector() = default;
    /** Copies both effects. */
    Item_Combo_Effector(const Item_Combo_Effector& other);
    void SerializeParts(pyx_singlebyte::XmlNode& node, int load);
    bool RestoresStamina() const override;

    std::array<REF<ItemEffector>, 2> Parts;
};

/** Changes a value of the hero. */
class Item_AddValue_Effector : public ItemEffectorKind<Item_AddValue_Effector, 0x1FBFB3A9512C247F> {
public:
    enum : int32_t {
        kExperience = 0,
        kFirstMoney = 1, // values up to 8 are kinds of money
        kFirstMaterial = 10,
        kLastMaterial = 14,
        kStamina = 16,
        kPrestige = 20,
        kSkyLamps = 24,
        kSkySoul = 37,
        kEarthSoul = 38,
        kForgeStones = 39,
        kPhosphor = 40,
        kLifeSoul = 41,
    };

    bool RestoresStamina() const override { return Classify == kStamina; }
    bool IsValid() const { return Value || Percent; }
    bool IsMaterial() const { return Classify >= kFirstMaterial && Classify <= kLastMaterial; }
    /** The change for a value that is now `amount`. */
    int32_t GetWholeValue(int32_t amount) const;

    int32_t Classify = 0;
    int32_t Value = 0;
    int32_t Percent = 0; // of the present value, in hundredths
    bool WholeTeam = false;
    bool AutoUse = true; // used as soon as the item arrives
};

/** An elixir. */
class Item_Foods_Effector : public ItemEffectorKind<Item_Foods_Effector, 0xFECEC60D512C5199> {
public:
    int32_t Classify = 0; // 0 strength, 1 dexterity, 2 intelligence, 3 life
    uint32_t Lev = 0;     // a row of the foods table
};

/** A recipe that can be cooked at home. */
class Item_Recipe_Effector : public ItemEffectorKind<Item_Recipe_Effector, 0x7E85F3D851419020> {
public:
    bool IsValid() const { return bool(Recipe); }
    /** Null when there is none. */
    const RecipeAttribute* GetRecipeAtt() const;

    _GUID Recipe;
};

/** The recipe that these goods teach, or null. */
const RecipeAttribute* RecipeOf(const QVGoods* goods);

/** Gives the contents of a drop list. */
class Item_Drop_Effector : public ItemEffectorKind<Item_Drop_Effector, 0xA12A856F5184B2B1>,
                           public GoodsDropInstance {
public:
    using ItemEffectorKind::SerializeXml;

    uint32_t FreeSlot = 0; // free slots that are required
};

/** Combines several pieces into a new item. */
class Item_Compound_Effector : public ItemEffectorKind<Item_Compound_Effector, 0x8E83D875526F7461> {
public:
    _GUID Guid; // of the ItemCompoundAttribute
};

/** Unlocks a skill. */
class Item_ActiveSkill_Effector
    : public ItemEffectorKind<Item_ActiveSkill_Effector, 0x67B17DF25273676E> {
public:
    uint8_t SkillIndex = 0; // a row of the table of skill upgrades
};

class Item_HireBuddy_Effector
    : public ItemEffectorKind<Item_HireBuddy_Effector, 0x5A6731A4527AFB77> {
public:
    _GUID Guid; // of the buddy
};

} // namespace Hollowmere
