/*
 * Opens the map of ally battles from its button, and asks for the guild's member list if that is
 * still empty.
 */
#include "Classes/UI/Dialog/friend_battles/dungeon_friend_map.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/subject/guild_subject.h"
#include "framework/translation.h"

namespace Hollowmere {

void DialogCatalogue::btnScdDungeonFriend(pane::Object*) {
    if (const auto owner = leadHero()) {
        const auto guild = owner->get_Guild();
        if (!guild) return;
        // Having no guild doesn't keep the map closed: the message appears, and the map's own
        // advice says to join one.
        if (!guild->HasGuild())
            refuse(TR("此副本只能邀请相同鬼盟的成员协助"));
        else if (guild->GetGuild()->Members.empty())
            guild->AskMemberList();
    }
    if (auto* map = getDungeonFriendMap()) show(*map, Fullscreen, kNoCorner, Guided);
}

} // namespace Hollowmere
