/*
 * Finds a head picture by name in the data that the client already holds. The sources are asked in
 * a fixed order: the own hero, players on the current map, friends, guild members, and last the
 * faces known from dialogs. A matching friend or guild member ends the search even if his picture
 * is empty, while an empty result from the map lets it go on.
 */
#include "Classes/UI/GameControls/known_head.h"

#include "Classes/UI/GameControls/face.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/world.h"
#include "Classes/att/role_attributes.h"
#include "Classes/map/scene_with_role.h"
#include "Classes/rules/names.h"
#include "Classes/subject/friends_subject.h"
#include "Classes/subject/guild_subject.h"
#include "Classes/unit/dressed_figure.h"
#include "Classes/unit/guise.h"
#include "Classes/unit/hero_unit.h"
#include "Classes/unit/player_unit.h"

namespace Hollowmere {

using pyx_singlebyte::XString;

static XString headOnMap(const XString& name) {
    const SceneWithRole* map = GameWorld::shared()->get_Map();
    if (!map) return {};
    // Units without a battle attribute are passed over, because the picture is read from it.
    for (const auto& [id, unit] : map->get_Units())
        if (const auto player = unit_cast<QVPlayerUnit>(unit);
            player && player->get_BattleAttribute() && IsSameName(player->get_Name(), name))
            return InGuise(player->get_BattleAttribute()->HeadIcon, name);
    return {};
}

XString knownHead(const XString& name) {
    const auto hero = leadHero();
    if (!hero || name.IsEmpty()) return {};
    // Without a battle attribute, the own hero is looked for in the other sources, too.
    if (IsSameName(hero->get_Name(), name) && hero->get_BattleAttribute())
        return DressedPicture(*hero, hero->get_BattleAttribute()->HeadIcon);
    const XString head = headOnMap(name);
    if (!head.IsEmpty()) return head;
    const auto friends = heroSubject<QVSocietySubject>();
    if (const auto* entry = friends ? friends->FindSociety(name) : nullptr)
        return Face::of(entry->look, name).head();
    const auto guilds = heroSubject<QVGuildSubject>();
    if (guilds && guilds->HasGuild())
        for (const QVGuildMemberInfo& member : guilds->GetGuild()->Members)
            if (IsSameName(member.name, name)) return Face::of(member.profession, name).head();
    const Face* face = knownFace(name);
    return face ? face->head() : XString();
}

} // namespace Hollowmere
