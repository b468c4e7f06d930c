/*
 * Declares the guild version of the match dialog: overrides that tell MatchLayer how to show a
 * guild, and a few methods of its own for the list of members.
 */
#pragma once

#include "Classes/UI/Dialog/match_1v1/match_layer.h"

namespace Hollowmere {

/** The tournament of guilds. */
class GuildWarLayer : public MatchLayer {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    void OnMatchEventChanged(QVMatchSubject* match, int event) override;

private:
    // Has to return the guild war's subject, because the other overrides cast its units to
    // QVGuildWarUnit.
    std::shared_ptr<QVMatchSubject> subject() const override;
    CommonLayer* makePage(Page page) override;
    const char* cellTemplate() const override { return "guild_war_unit"; }
    XString nameOf(const QVMatchUnit& unit) const override;
    XString serverOf(const QVMatchUnit& unit) const override;
    bool isOwn(const QVMatchUnit& unit) const override;
    void showChampion(const QVMatchUnit* champion) override;
    void showEntrant(pane::Sprite* picture, const QVMatchUnit& unit, bool present) override;
    bool isSupportTime(const QVMatchSubject& match, uint32_t step) const override;
    void btnMember(pane::Object* cell) override;
    const char* levelRefusal() const override;
    const char* ownTitle() const override;
    XString notEntered() const override;
    XString noFightsYet() const override;

    void btnInfo(pane::Object*);
    // `place` is an index into the match's Units; a negative one is ignored.
    void openMembers(int place);
    // Delivers the answer to the query that openMembers sent.
    void _flushGuildMembers(const QVMatchSubject& match);

    pane::Weak<pane::Node> trophy_;
    // Shown together with trophy_, and only when there is a champion.
    pane::Weak<pane::Sprite> championCrest_;
};

} // namespace Hollowmere
