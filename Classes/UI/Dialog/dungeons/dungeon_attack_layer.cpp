#include "Classes/UI/Dialog/dungeons/dungeon_attack_layer.h"

#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Dialog/dungeons/fight_again.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/application/dialogs.h"
#include "Classes/att/populace_functions.h"
#include "Classes/battle/fight_request.h"
#include "Classes/battle/fight_story.h"

namespace Hollowmere {

const LayoutNeeds DungeonAttackLayer::kNeeds =
    NeedsOf<DungeonAttackLayer>("ui/config/ui_config_dungeon_attack.xml")
        .callback("attackOnceCallback", &DungeonAttackLayer::attackOnceCallback)
        .callback("attackMultiCallback", &DungeonAttackLayer::attackMultiCallback)
        .callback("btnClose", &DungeonAttackLayer::closeCallback)
        .callback("closeCallback", &DungeonAttackLayer::closeCallback);

void DungeonAttackLayer::OnShow(const std::shared_ptr<QVPopulaceUnit>& monster,
                                const REF<PopulaceFunctionEffector>& battle) {
    monster_ = monster;
    battle_ = battle;
}

void DungeonAttackLayer::attackOnceCallback(pane::Object*) {
    if (FightRequest::Waits() || !MayFightAgain(*this, monster_)) return;
    GameDialogs::shared()->popTopmostUI(this);
    FightAfterStory(monster_);
}

void DungeonAttackLayer::attackMultiCallback(pane::Object*) {
    CMainGameLayer* display = mainScreen();
    if (!display || !MayFightAgain(*this, monster_)) return;
    display->popTopmostUI(this);
    display->openDungeonSweepDialog(monster_, battle_);
}

void DungeonAttackLayer::closeCallback(pane::Object*) {
    GameDialogs::shared()->popTopmostUI(this);
}

} // namespace Hollowmere
