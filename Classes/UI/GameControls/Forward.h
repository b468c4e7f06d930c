#pragma once

#include <cstdint>

// Forward declarations of the controls that show objects of the game.

namespace Hollowmere {

enum ItemDescFuncClassify : int32_t;
enum ItemIconClassify : int32_t;
enum ValueIconShow : int32_t;

class BuddyDescCtl;
class BuddyIconCtl;
class CopyLayer;
class IconValueCtl;
class ItemDescCtl;
class ItemIconCtl;
class ItemIconCtlForSell;
class MagicEquipLevCtl;
class MainFuncBtn;
class TextDescCtl;
class TextValueCtl;
class TimeCountCtl;

} // namespace Hollowmere
