/*
 * Declares the popup in which the hero gives to the guild, with weak pointers to its grid, text
 * and altar, and a subscription to guild events.
 */
#pragma once

#include "Classes/UI/Dialog/guild/guild_popup.h"
#include "Classes/subject/guild_subject.h"

namespace Hollowmere {

class CommonGrid;
class CTTFLabel;

/** Gifts to the guild, once a day. */
class GuildContributionLayer : public GuildPopup {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;

private:
    void initContributionCtls();
    void updateShowByBit();
    void btnContributionCallBack(pane::Object* button);
    void OnGuildChanged(GuildEvent event, int value, const XString& name);

    pane::Weak<CommonGrid> gifts_;
    pane::Weak<CTTFLabel> custom_;
    pane::Weak<pane::Node> altar_;
    // Set in initAfterCreate if the hero has a guild subject; otherwise it stays empty and no
    // events come.
    PYX::Subscription ofGuild_;
};

} // namespace Hollowmere
