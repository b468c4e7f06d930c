/*
 * Declares the pages of the guild war dialog, which reuse the shared match layers, and a separate
 * layer that lists the members of one guild. Each class hands its own static layout table to the
 * base through needs(). The bases drive the match pages and reach the guild-specific drawing
 * through virtual methods such as showSide and showBacked. The member layer works in two steps:
 * expect fills in what is already known, then show takes the answer with the members.
 */
#pragma once

#include "Classes/UI/Dialog/match_1v1/match_backings.h"
#include "Classes/UI/Dialog/match_1v1/match_pages.h"
#include "Classes/netpkt/event_records.h"

namespace Hollowmere {

struct QVGuildWarUnit;

/** The two guilds of a match; one of them can be backed. */
class GuildWarSupportLayer : public MatchSupportLayer {
public:
    static const LayoutNeeds kNeeds;

    GuildWarSupportLayer() : MatchSupportLayer(701) {}
    const LayoutNeeds* needs() const override { return &kNeeds; }
    void SetData(const QVMatchSubject& match) override;

private:
    /** Guild, server, members and level. */
    using Labels = std::array<pane::Weak<CTTFLabel>, 4>;

    std::shared_ptr<QVMatchSubject> subject() const override;
    // Static, with its targets passed in, so the same code can fill the labels and crest of either
    // guild.
    static void show(const Labels& labels, pane::Sprite* crest, const QVMatchSubject::Unit& unit);

    // Weak references do not keep the nodes alive, so they can be null when they are used.
    Labels first_, second_;
    pane::Weak<pane::Sprite> crest1_, crest2_;
};

class GuildWarLookLayer : public MatchLookLayer {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }

private:
    // Private here but virtual in the base, which decides when a side is drawn.
    void showSide(pane::Sprite* picture, CTTFLabel* name, const QVMatchUnit& unit) override;
};

/** The fights of the hero's guild. */
class GuildWarSelfFightLayer : public MatchFightsLayer {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    void SetData(const QVMatchSubject& match) override;
};

class GuildWarSelfSupportLayer : public MatchBackingsLayer {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }

private:
    void showBacked(pane::Sprite* face, pane::Sprite* crest, const QVMatchUnit& unit) override;
};

class GuildWarRuleLayer : public MatchRuleLayer {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
};

/** The members of a guild. */
class GuildWarInfoLayer : public CommonLayer {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    /** Shows the known data of the guild until its members arrive. */
    void expect(const QVGuildWarUnit& guild);
    void show(const NetPacket_GuildWar_TeamDetail& detail);

private:
    // Closing hides the layer without destroying it.
    void btnClose(pane::Object*) { setVisible(false); }

    void updateList(const std::vector<NetPacket_GuildWar_TeamDetail::HeroNetDefine>& members);
    void updateGuildName(const XString& name);
    void updateServerName(const XString& name);
    void updateMemberCount(unsigned count);
    void updateLevel(unsigned level);
    /** `backed` 1: the hero has backed this guild. */
    void updateAnte(unsigned backed);

    pane::Weak<CommonPageScroll> members_;
    pane::Weak<CTTFLabel> name_, level_, count_, server_, ante_;
};

} // namespace Hollowmere
