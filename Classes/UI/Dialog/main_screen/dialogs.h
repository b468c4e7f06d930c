#pragma once

// The dialogs that exist: who writes one adds its header here. Only the sources of DialogCatalogue
// include this file.

#include "Classes/UI/Dialog/chat/system_msg_layer.h"
#include "Classes/UI/Dialog/companions/buddy_exchange_layer.h"
#include "Classes/UI/Dialog/dungeons/big_map.h"
#include "Classes/UI/Dialog/dungeons/dungeon_attack_layer.h"
#include "Classes/UI/Dialog/dungeons/dungeon_layer.h"
#include "Classes/UI/Dialog/dungeons/dungeon_select_layer.h"
#include "Classes/UI/Dialog/dungeons/dungeon_sweep_layer.h"
#include "Classes/UI/Dialog/equipment/equip_layer.h"
#include "Classes/UI/Dialog/equipment/kitbag_layer.h"
#include "Classes/UI/Dialog/equipment/role_att_layer.h"
#include "Classes/UI/Dialog/fights/fight_result_layer.h"
#include "Classes/UI/Dialog/formations/formation_layer.h"
#include "Classes/UI/Dialog/guide/newbie_layer.h"
#include "Classes/UI/Dialog/missions/mission_animate_layer.h"
#include "Classes/UI/Dialog/missions/mission_layer.h"
#include "Classes/UI/Dialog/missions/mission_track_layer.h"
#include "Classes/UI/Dialog/shops/buy_from_store.h"
#include "Classes/UI/Dialog/shops/shop_layer.h"
#include "Classes/UI/Dialog/shops/treasure_shop_layer.h"
#include "Classes/UI/Dialog/talks/interactive_layer.h"

namespace Hollowmere {

/** Whether the class is written, and not only named. */
template <class Class>
constexpr bool kExists = requires {
    sizeof(Class);
};

/** Calls `action` with the dialog, if there is one. What it does with a dialog whose class does not
 *  exist yet is not looked at, so openers can be written before their dialogs:
 *
 *     with(getKitchenLayer(), [&](auto& kitchen) { kitchen.setRecipe(recipe); }); */
template <class Dialog, class Action>
void with(Dialog* dialog, const Action& action) {
    if constexpr (kExists<Dialog>)
        if (dialog) action(*dialog);
}

/** The same where there is no object yet: `[&]<class Talk>() { made = Talk::create(); }` */
template <class Class, class Action>
void ifExists(const Action& action) {
    if constexpr (kExists<Class>) action.template operator()<Class>();
}

} // namespace Hollowmere
