/*
 * Lets headers mention records, kinds and lists without including their definitions. Pointers and
 * references to the classes work with this alone, and the enums can even be passed by value.
 * Creating a record or reading its fields needs the full header.
 */
#pragma once

#include <cstdint>

// Forward declarations of the configuration records.

struct LString;

namespace Hollowmere {

// The fixed underlying type makes these declarations possible; each definition must repeat the
// same type.
enum BattleDataClassify : int32_t;
enum EquipSlotClassify : int32_t;
enum MissionPurposeClassify : int32_t;
enum MoneyClassify : int32_t;
enum ProfessionClassify : int32_t;
enum SexualityClassify : int32_t;
enum VipDescClassify : int32_t;
enum WalletClassify : int32_t;

class AttributeContent;
class Attributes;

// An incomplete type hides its base class, so converting a record pointer to Attributes needs the
// record's own header.
struct ActionAttribute;
struct ActivityBattleAttribute;
struct AthleticsAwardAttribute;
struct BattleAttribute;
struct BattleData;
struct BattleNpcAttribute;
struct BuddyAttribute;
struct DinnerAttribute;
struct FormationIntensifyAttribute;
struct GlobalBossAttribute;
struct HellroadAttribute;
struct HeroAttribute;
struct ItemAttribute;
struct ItemCompoundAttribute;
struct ItemDropSumListAttribute;
struct ItemSaleAttribute;
struct ItemSaleSetAttribute;
struct ItemSetAttribute;
struct MissionAnimateAttribute;
struct MissionAttribute;
struct MissionDailyAttribute;
struct MissionDailyAwardAttribute;
struct PopulaceAttribute;
struct RecipeAttribute;
struct RoleAttribute;
struct SkillAttribute;
struct SkillEffectAttribute;
struct StoreGoodsAttribute;
struct TreasureItemSetAttribute;
struct ZoneAttribute;

class GoodsDropInstance;
class ItemEffector;
class MissionPurpose;
class PopulaceFunctionEffector;
class SkillEffector;

// Enough for a function that returns a reference to a list; calling its members needs the
// definition.
template <class Record>
class _AttributeList;

} // namespace Hollowmere
