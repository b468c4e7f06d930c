#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/world_boss/global_boss_layer.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/att/event_hours.h"
#include "Classes/subject/world_boss_subject.h"
#include "framework/translation.h"

namespace Hollowmere {

void DialogCatalogue::btnScdGlobalBossCallback(pane::Object*) {
    whenLoaded(31, [this] {
        const auto event = heroSubject<QVGlobalBossSubject>();
        if (!event || event->get_State() > 1) {
            refuse(TellHours("GlobalBoss", TR("百鬼夜行活动每天20:00开启")));
            return;
        }
        if (auto* boss = getGlobalBossLayer()) show(*boss, Fullscreen, kChatAndTools, Guided);
    });
}

} // namespace Hollowmere
