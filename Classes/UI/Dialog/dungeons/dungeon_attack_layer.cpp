/*
 * Fills the dialog that offers to repeat a fight, and carries out the player's choice. OnShow
 * keeps the monster and its battle effector and shows name, figure, story mark and goods. It has
 * to run before the attack buttons are used, since they act on what it kept. Both buttons first
 * ask whether the fight may be repeated, then close this dialog and go on to the fight or to the
 * sweep dialog.
 */
#include "Classes/UI/Dialog/dungeons/dungeon_attack_layer.h"

#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/common_page_scroll.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/Dialog/dungeons/fight_again.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/application/dialogs.h"
#include "Classes/att/populace_functions.h"
#include "Classes/battle/fight_request.h"
#include "Classes/battle/fight_story.h"
#include "Classes/unit/populace_unit.h"

namespace Hollowmere {

const LayoutNeeds DungeonAttackLayer::kNeeds =
    NeedsOf<DungeonAttackLayer>("ui/config/ui_config_dungeon_attack.xml")
        .part(1, &DungeonAttackLayer::name_)
        .part(2, &DungeonAttackLayer::clearing_)
        .part(3, &DungeonAttackLayer::drops_)
        .part(4, &DungeonAttackLayer::nothing_)
        .part(5, &DungeonAttackLayer::story_)
        .callback("attackOnceCallback", &DungeonAttackLayer::attackOnceCallback)
        .callback("attackMultiCallback", &DungeonAttackLayer::attackMultiCallback)
        .callback("btnClose", &DungeonAttackLayer::closeCallback)
        .callback("closeCallback", &DungeonAttackLayer::closeCallback);

void DungeonAttackLayer::OnShow(const std::shared_ptr<QVPopulaceUnit>& monster,
                                const REF<PopulaceFunctionEffector>& battle) {
    monster_ = monster;
    battle_ = battle;
    if (monster) {
        SetText(name_, monster->get_Name());
        ShowFoe(foe_, clearing_, *monster);
        SetShown(story_.get(), HasStory(*monster));
    }
    const bool drops = ShowDrops(drops_, battle);
    // The note for an empty list and the goods exclude each other, so one of the two is shown.
    if (nothing_) nothing_->setVisible(!drops);
    // The pages may still stand where the player left them for another monster, so they go back to
    // the first.
    if (drops && drops_) drops_->setChoosedPageIndex(0, false, true);
}

void DungeonAttackLayer::attackOnceCallback(pane::Object*) {
    // If no fight may begin now, the second question isn't asked at all. The sweep button leaves
    // out the first test, because it only opens another dialog.
    if (!FightRequest::MayBegin() || !MayFightAgain(*this, monster_)) return;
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
