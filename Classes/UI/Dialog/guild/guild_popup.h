#pragma once

#include "Classes/UI/Controller/full_screen_layer.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/application/lead_hero.h"
#include "Classes/subject/guild_subject.h"

namespace Hollowmere {

/** Lies over a page of the guild's dialog, which keeps it: closing only hides it. */
class GuildPopup : public CommonFullScreenFuncLayer {
public:
    void btnCloseCallback(pane::Object*) override { setVisible(false); }
};

/** A part of the guild's dialog, made from its own layout when it is first asked for. Null when it
 *  can't be built. */
template <class Part>
Part* madeOnce(pane::Weak<Part>& part, pane::Node* parent) {
    if (!part) part = makeFromLayout<Part>(parent);
    return part.get();
}

/** Empty without one. */
inline std::shared_ptr<QVGuild> guildOfHero() {
    const auto guilds = heroSubject<QVGuildSubject>();
    return guilds ? guilds->GetGuild() : nullptr;
}

} // namespace Hollowmere
