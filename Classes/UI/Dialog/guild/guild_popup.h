#pragma once

#include "Classes/UI/Controller/full_screen_layer.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/application/lead_hero.h"
#include "Classes/subject/guild_subject.h"

namespace Hollowmere {

/** A window above a page of the guild's dialog, which keeps it: closing only hides the window. */
class GuildPopup : public CommonFullScreenFuncLayer {
public:
    void btnCloseCallback(pane::Object*) override { setVisible(false); }
};

/** A part of the guild's dialog, created from its own layout on first use. Null when it can't be
 *  built. */
template <class Part>
Part* madeOnce(pane::Weak<Part>& part, pane::Node* parent) {
    if (!part) part = makeFromLayout<Part>(parent);
    return part.get();
}

/** The hero's guild; empty when there is none. */
inline std::shared_ptr<QVGuild> guildOfHero() {
    const auto guilds = heroSubject<QVGuildSubject>();
    return guilds ? guilds->GetGuild() : nullptr;
}

} // namespace Hollowmere
