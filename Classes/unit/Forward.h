/*
 * Lets headers name these types in pointers, references and declarations without including their
 * definitions; the enums state int32_t as underlying type, so they are complete here and can be
 * used by value, and their definitions must repeat it.
 */
#pragma once

#include <cstdint>

// Forward declarations of the game-state model.

namespace pyx_singlebyte {
class XmlNode;
class XString;
} // namespace pyx_singlebyte

namespace Hollowmere {

using pyx_singlebyte::XmlNode;
using pyx_singlebyte::XString;

enum BuddyEvent : int32_t;
enum ChatType : int32_t;
enum SingleValueClassify : int32_t;
enum SingleValueUint64Classify : int32_t;
enum ValueChangedEvent : int32_t;
enum WalletEvent : int32_t;

class QVBaseChat;
class QVBattleNpc;
class QVBattleUnit;
class QVBuddyUnit;
class QVEquipableUnit;
class QVGoods;
class QVHeroUnit;
class QVNode;
class QVObject;
class QVPlayerUnit;
class QVPopulaceUnit;
class QVScene;
class QVTipinfo;
class QVUnit;
class QVWallet;
class UnitMove;

struct QVTipinfoEntry;

} // namespace Hollowmere
