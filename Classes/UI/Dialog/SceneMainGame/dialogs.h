#pragma once

// The dialogs that exist: who writes one adds its header here. Only the sources of DialogCatalogue
// include this file.

#include "Classes/UI/Dialog/BigMap/big_map.h"
#include "Classes/UI/Dialog/Fight/fight_result_layer.h"
#include "Classes/UI/Dialog/Function/buy_from_store.h"
#include "Classes/UI/Dialog/Function/formation_layer.h"
#include "Classes/UI/Dialog/Function/shop_layer.h"
#include "Classes/UI/Dialog/Function/treasure_shop_layer.h"
#include "Classes/UI/Dialog/Function/buddy_exchange_layer.h"
#include "Classes/UI/Dialog/Function/equip_layer.h"
#include "Classes/UI/Dialog/Function/kitbag_layer.h"
#include "Classes/UI/Dialog/Function/role_att_layer.h"
#include "Classes/UI/Dialog/Interactive/interactive_layer.h"
#include "Classes/UI/Dialog/Mission/mission_animate_layer.h"
#include "Classes/UI/Dialog/Mission/mission_layer.h"
#include "Classes/UI/Dialog/Newbie/newbie_layer.h"
#include "Classes/UI/Dialog/Message/system_msg_layer.h"
#include "Classes/UI/Dialog/SceneDungeon/dungeon_attack_layer.h"
#include "Classes/UI/Dialog/SceneDungeon/dungeon_layer.h"
#include "Classes/UI/Dialog/SceneDungeon/dungeon_select_layer.h"
#include "Classes/UI/Dialog/SceneDungeon/dungeon_sweep_layer.h"
#include "Classes/UI/Dialog/SceneMainGame/mission_track_layer.h"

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
