/*
 * A page that shows two values of the guild and one of the hero, and opens one of three sub-pages,
 * which it makes on demand and hides again whenever it is shown anew.
 */
#pragma once

#include "Classes/UI/Controller/common_layer.h"
#include "Classes/UI/GameControls/standing_figure.h"
#include "Classes/subject/guild_subject.h"

namespace Hollowmere {

class CTTFLabel;
class GuildCeremonyLayer;
class GuildContributionLayer;
class GuildLotteryLayer;
class IconValueCtl;
class TimeCountCtl;

/** The guild's activities; each opens above this page. */
class GuildActivityLayer : public CommonLayer {
public:
    static const LayoutNeeds kNeeds;

    GuildActivityLayer() { m_nNewbieGuideId = 8; }
    const LayoutNeeds* needs() const override { return &kNeeds; }
    void setVisible(bool visible) override;
    // This class does not subscribe to guild events itself; whoever holds the page has to pass
    // them on.
    void OnGuildChanged(GuildEvent event);

private:
    enum Activity : int { kContribution = 26301, kLottery = 26302, kCeremony = 26303 };

    void btnContributionCallback(pane::Object*) { openActivitySubLayer(kContribution); }
    void btnLotteryCallback(pane::Object*) { openActivitySubLayer(kLottery); }
    void btnCeremonyCallback(pane::Object*) { openActivitySubLayer(kCeremony); }
    void btnQuestionCallback(pane::Object*);
    // Takes an Activity, or 0 to hide all three sub-pages.
    void openActivitySubLayer(int activity);
    void updateSavingContribution();
    void updateClearGuildTime();
    void updateResumeContribution();

    pane::Weak<CTTFLabel> saving_;
    pane::Weak<TimeCountCtl> clearing_;
    pane::Weak<IconValueCtl> own_;
    pane::Weak<pane::Node> spiritsPlace_;
    StandingFigure spirit_;
    // These three are null until the sub-page is first opened; later openings show the same one
    // again.
    pane::Weak<GuildContributionLayer> contribution_;
    pane::Weak<GuildLotteryLayer> lottery_;
    pane::Weak<GuildCeremonyLayer> ceremony_;
};

} // namespace Hollowmere
