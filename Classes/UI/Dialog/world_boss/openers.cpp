/*
 * Opens the world boss page from two sides: a tap on its button, and a check that puts the page
 * back while the hero is on the boss map. Both read the hero's boss subject and show the same
 * layer full screen. Just the tap explains a refusal to the player; the check gives up silently.
 */
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/world_boss/global_boss_layer.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/application/world.h"
#include "Classes/att/event_hours.h"
#include "Classes/map/scene_with_role.h"
#include "Classes/subject/world_boss_subject.h"
#include "framework/translation.h"

namespace Hollowmere {

void DialogCatalogue::btnScdGlobalBossCallback(pane::Object*) {
    whenLoaded(31, [this] {
        // Looked up inside the callback, so the state tested is the one at the time it runs, not
        // at the tap.
        const auto event = heroSubject<QVGlobalBossSubject>();
        if (!event || event->get_State() > 1) {
            refuse(TellHours("GlobalBoss", TR("百鬼夜行活动每天20:00开启")));
            return;
        }
        if (auto* boss = getGlobalBossLayer()) show(*boss, Fullscreen, kChatAndTools, Guided);
    });
}

/** Other pages may have replaced it. Without it, the hero could neither leave nor revive. */
void DialogCatalogue::keepBossPage() {
    const SceneWithRole* map = GameWorld::shared()->get_Map();
    const auto event = heroSubject<QVGlobalBossSubject>();
    if (!map || map->get_FilePath() != QVGlobalBossSubject::kScene || !event ||
        event->get_State() > QVGlobalBossSubject::kRunning || GlobalBossLayer::Leaves() ||
        display().hasOpenDialogs())
        return;
    if (auto* boss = getGlobalBossLayer()) show(*boss, Fullscreen, kChatAndTools, Unguided);
}

} // namespace Hollowmere
