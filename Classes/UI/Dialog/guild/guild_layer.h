#pragma once

#include "Classes/UI/Controller/full_screen_layer.h"
#include "Classes/UI/Controller/tab_bars.h"
#include "Classes/subject/guild_subject.h"

namespace Hollowmere {

class GuildActivityLayer;
class GuildApplicantLayer;
class GuildInfoLayer;
class GuildListLayer;

/** The dialog of guilds. A hero without a guild sees the list of all guilds; members see four
 *  pages.
 *
 *  Each page is created on first use and kept. This dialog passes the guild's changes on to
 *  them. */
class CGuildLayer : public CommonFullScreenFuncLayer, public CTabControlButtonDelegate {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;
    void setVisible(bool visible) override;
    void showActivities();
    /** Only leaders can open the page of applicants. */
    bool BeforeUnitBtnActive(unsigned index) override;

private:
    enum Page : int { kInfo = 26100, kList = 26200, kActivities = 26300, kApplicants = 26400 };

    void tabGuildInfoCallback(pane::Object*) { switchChildLayer(kInfo); }
    void tabGuildListCallback(pane::Object*) { switchChildLayer(kList); }
    void tabGuildActivityCallback(pane::Object*) { switchChildLayer(kActivities); }
    void tabGuildApplicantCallback(pane::Object*) { switchChildLayer(kApplicants); }
    void switchChildLayer(int tab);
    void showList();
    void showTabs(bool shown);
    void OnGuildChanged(GuildEvent event, int value, const XString& name);

    pane::Weak<TabBar> tabs_;
    pane::Weak<pane::Node> title_; // shown instead of the tabs
    pane::Weak<GuildInfoLayer> info_;
    pane::Weak<GuildListLayer> list_;
    pane::Weak<GuildActivityLayer> activities_;
    pane::Weak<GuildApplicantLayer> applicants_;
    PYX::Subscription ofGuild_;
};

} // namespace Hollowmere
