#pragma once

#include <cstdint>

// What shows the game's own objects in dialogs, by name.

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
