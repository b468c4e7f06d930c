/*
 * Adapts the general match dialog to a tournament in which guilds compete. MatchLayer calls the
 * overrides here for the subject, the pages, names, crests and refusals. The units are cast to
 * QVGuildWarUnit without a check, which relies on subject() returning the guild war's subject. The
 * list of a guild's members takes a longer way: openMembers opens the page with what is already
 * known and sends a query, and the event kMembersCame later brings the full detail to that page.
 */
#include "Classes/UI/Dialog/guild_war/guild_war_layer.h"

#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/Dialog/guild_war/guild_war_pages.h"
#include "Classes/UI/GameControls/crest.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/subject/guild_subject.h"
#include "Classes/subject/guild_war_subject.h"
#include "engine/sprite.h"
#include "framework/translation.h"

#include <algorithm>

namespace Hollowmere {

const LayoutNeeds GuildWarLayer::kNeeds =
    NeedsOf<GuildWarLayer>("ui/config/ui_config_guild_war.xml")
        .part(81107, &GuildWarLayer::trophy_)
        .part(81117, &GuildWarLayer::championCrest_)
        .callback("btnInfo", &GuildWarLayer::btnInfo)
        .with(kMatch);

std::shared_ptr<QVMatchSubject> GuildWarLayer::subject() const {
    return heroSubject<QVGuildWarSubject>();
}

// Page values without a case of their own get the page with the rules.
CommonLayer* GuildWarLayer::makePage(Page page) {
    switch (page) {
    case kSupport:
        return make<GuildWarSupportLayer>();
    case kLook:
        return make<GuildWarLookLayer>();
    case kOwnFights:
        return make<GuildWarSelfFightLayer>();
    case kOwnBackings:
        return make<GuildWarSelfSupportLayer>();
    case kMembers:
        return make<GuildWarInfoLayer>();
    default:
        return make<GuildWarRuleLayer>();
    }
}

void GuildWarLayer::OnMatchEventChanged(QVMatchSubject* match, int event) {
    // This event belongs to the guild war alone and ends here; the others, and a null match, go on
    // to the base class.
    if (match && event == QVGuildWarSubject::kMembersCame) return _flushGuildMembers(*match);
    MatchLayer::OnMatchEventChanged(match, event);
}

XString GuildWarLayer::nameOf(const QVMatchUnit& unit) const {
    const auto& guild = static_cast<const QVGuildWarUnit&>(unit);
    // A unit without a guild gets a space as its name, not an empty string.
    return guild.Guild.IsEmpty() ? XString(" ") : guild.Guild;
}

XString GuildWarLayer::serverOf(const QVMatchUnit& unit) const {
    return static_cast<const QVGuildWarUnit&>(unit).Server;
}

bool GuildWarLayer::isOwn(const QVMatchUnit& unit) const {
    const auto hero = leadHero();
    // An unoccupied unit has an empty name. Without this test it would count as the hero's own
    // whenever the hero's guild name is empty as well.
    const XString& guild = static_cast<const QVGuildWarUnit&>(unit).Guild;
    return hero && !guild.IsEmpty() && guild == hero->GetGuildName();
}

// Null means that there is no champion yet, and hides both the trophy and the crest.
void GuildWarLayer::showChampion(const QVMatchUnit* champion) {
    SetShown(trophy_.get(), champion);
    SetShown(championCrest_.get(), champion);
    if (champion) showEntrant(championCrest_.get(), *champion, true);
}

void GuildWarLayer::showEntrant(pane::Sprite* picture, const QVMatchUnit& unit, bool present) {
    showCrest(picture, static_cast<const QVGuildWarUnit&>(unit).Guild, present);
}

/** Other negative flags only mean that the server would still accept a backing. */
bool GuildWarLayer::isSupportTime(const QVMatchSubject& match, uint32_t step) const {
    constexpr int32_t kOffered = -3;
    // Both must hold: with the match at step 4 and the flag at -3, step 4 can be backed but step 5
    // can't, and a flag of -2 rules out both.
    return match.get_Step() == step && match.get_StepFlag() == kOffered;
}

const char* GuildWarLayer::ownTitle() const {
    return TR("你的鬼盟");
}

XString GuildWarLayer::notEntered() const {
    const auto hero = leadHero();
    // The special text needs a loaded guild subject that reports no guild. While the hero or that
    // subject is missing, the general text is used.
    if (hero && hero->get_Guild() && !hero->get_Guild()->HasGuild())
        return TR("您还没有加入鬼盟，请加入鬼盟后再来");
    return MatchLayer::notEntered();
}

/** The client doesn't know whether the hero has joined its guild in time. */
XString GuildWarLayer::noFightsYet() const {
    return TR("你还没有比赛。报名结束后入盟的，这次不上场");
}

const char* GuildWarLayer::levelRefusal() const {
    // The level is part of the text, so this message doesn't follow if the required level changes.
    return TR("巅峰盟战50级开启");
}

// Members

void GuildWarLayer::btnMember(pane::Object* sender) {
    // A sender that isn't a node is ignored. A negative place is dropped by openMembers.
    if (const auto* cell = dynamic_cast<pane::Node*>(sender)) openMembers(unitOf(*cell));
}

/** Shows the player's own guild, if it takes part. */
void GuildWarLayer::btnInfo(pane::Object*) {
    constexpr int kAnother = 1;
    const auto match = subject();
    if (!match) return;
    // Units may hold null entries, hence the test before isOwn. The index found is the place: an
    // own guild at index 5 opens place 5, and if none is found, place 1 is opened instead.
    const auto own = std::ranges::find_if(
        match->Units, [this](const QVMatchSubject::Unit& unit) { return unit && isOwn(*unit); });
    openMembers(own == match->Units.end() ? kAnother : int(own - match->Units.begin()));
}

void GuildWarLayer::openMembers(int place) {
    const auto war = std::static_pointer_cast<QVGuildWarSubject>(subject());
    if (!war || place < 0) return;
    const auto* guild = static_cast<const QVGuildWarUnit*>(war->Units[size_t(place)].get());
    // Tested before the page opens, so that an empty place gives a message and not an empty page.
    if (!guild || guild->Guild.IsEmpty()) {
        refuse(TR("没有可查看的鬼盟"));
        return;
    }
    auto* members = dynamic_cast<GuildWarInfoLayer*>(openPage(kMembers));
    if (!members) return;
    // The page is filled before the query goes out. It thus shows the chosen guild while waiting,
    // and the answer finds a page that can take it.
    members->expect(*guild);
    war->QueryMatchUnitDetail(unsigned(place));
}

// The answer is dropped if there is no detail or the page for members doesn't exist; dynamic_cast
// passes a null page through as null.
void GuildWarLayer::_flushGuildMembers(const QVMatchSubject& match) {
    const auto* detail = static_cast<const QVGuildWarSubject&>(match).get_TeamDetail();
    auto* members = dynamic_cast<GuildWarInfoLayer*>(page(kMembers));
    if (detail && members) members->show(*detail);
}

} // namespace Hollowmere
