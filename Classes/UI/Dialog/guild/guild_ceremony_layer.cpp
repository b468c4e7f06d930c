/*
 * Shows who stands in the guild's ceremony, how far it has come, and the summoned spirit at its
 * end. Guild events drive the page: a join fills one place, wider changes redraw all of them, and
 * the end starts the summoning, which a timer stops after some seconds. The flag summons_
 * separates the two states; while it is set, the places stay frozen and both buttons are disabled.
 * The buttons change nothing on the page themselves but send requests, whose results arrive as
 * events.
 */
#include "Classes/UI/Dialog/guild/guild_ceremony_layer.h"

#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/GameControls/face.h"
#include "Classes/UI/GameControls/guild_rows.h"
#include "Classes/UI/GameControls/ready_look.h"
#include "Classes/application/config.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/map/action_shape.h"
#include "framework/log.h"
#include "framework/translation.h"

namespace Hollowmere {

namespace {

// Tag of place 0; the others follow in order, so place 2 has 29005.
enum : int { kFirstPlace = 29003 };
// Stands in a place instead of a player's name when a ghost fills it.
constexpr char kMonster[] = "*";

/** The setting lists the heads of the ghosts, so that neighbours differ. */
XString monsterHead(int place) {
    std::vector<XString> heads;
    pyx_singlebyte::_SplitString(
        heads, GameConfig::shared()->get_ConfigText("Guild/Ceremony_Monster"), ';', true);
    // Wraps around when there are more places than heads: with three heads, places 0 to 5 get 0,
    // 1, 2, 0, 1, 2. The check for an empty list also prevents a division by zero.
    return heads.empty() ? XString() : heads[size_t(place) % heads.size()];
}

// An empty result means that no picture is known, for instance because the member is not in the
// list yet; the Guild_MembersCame event later redraws the places.
XString GetPlayerIconPathByName(const XString& name, int place) {
    if (name == kMonster) return monsterHead(place);
    const auto guilds = heroSubject<QVGuildSubject>();
    QVGuildMemberInfo member;
    if (!guilds || !guilds->GetGuild() || !guilds->GetGuild()->FindMemberData(name, member))
        return {};
    return Face::of(member.profession, name).head();
}

} // namespace

const LayoutNeeds GuildCeremonyLayer::kNeeds =
    NeedsOf<GuildCeremonyLayer>("ui/config/society/ui_config_guild_ceremony.xml")
        .part(29001, &GuildCeremonyLayer::join_)
        .part(29002, &GuildCeremonyLayer::callMonster_)
        .part(kFirstPlace, &GuildCeremonyLayer::places_)
        .part(29009, &GuildCeremonyLayer::summoning_)
        .part(29010, &GuildCeremonyLayer::idle_)
        .part(29011, &GuildCeremonyLayer::spiritsPlace_)
        .part(29012, &GuildCeremonyLayer::lamps_)
        .callback("btnQuestion", &GuildCeremonyLayer::btnQuestionCallback)
        .callback("btnClose", &GuildCeremonyLayer::btnCloseCallback)
        .callback("Ceremony", &GuildCeremonyLayer::btnAttendCeremonyCallback)
        .callback("CallMonster", &GuildCeremonyLayer::btnMonsterCallback);

bool GuildCeremonyLayer::initAfterCreate() {
    for (size_t i = 0; i < places_.size(); ++i)
        if (!places_[i])
            PYX::Log("GuildCeremonyLayer::initAfterCreate faild : cannot find node by tag[%d]",
                     kFirstPlace + int(i));
    constexpr float kSpiritsScale = 2;
    if (spiritsPlace_) spirit_.show(*spiritsPlace_, kSpirit, ActionShape::kNear, {}, kSpiritsScale);
    if (const auto guilds = heroSubject<QVGuildSubject>())
        ofGuild_ = guilds->GuildChanged.subscribe({this, &GuildCeremonyLayer::OnGuildChanged});
    // Called directly to start in the idle state and to fill the places; the argument matters only
    // to the scheduler.
    endAnimations(0);
    return true;
}

void GuildCeremonyLayer::OnGuildChanged(GuildEvent event, int value, const XString& name) {
    constexpr float kSpiritStays = 5; // seconds
    // During the summoning, joins are not drawn, so the places still show those who completed the
    // ceremony. endAnimations() catches up from the guild's data.
    if (event == Guild_CeremonyJoined && !summons_) updateCeremonyIcon(value, name);
    const bool allChanged =
        event == Guild_MemberLeft || event == Guild_MembersCame || event == Guild_InfoChanged;
    if (allChanged && !summons_) updateCeremonyIcons();
    if (event != Guild_CeremonyEnded) return showProgress();
    playAnimations(true);
    // If another ceremony ends while the spirit is still there, the old timer must go, or it would
    // cut the new summoning short.
    unschedule(&GuildCeremonyLayer::endAnimations);
    scheduleOnce(&GuildCeremonyLayer::endAnimations, kSpiritStays);
}

void GuildCeremonyLayer::playAnimations(bool on) {
    // Has to be set before showProgress(), which reads it to choose between lamps and the full
    // spirit.
    summons_ = on;
    SetShown(summoning_.get(), on);
    SetShown(idle_.get(), !on);
    if (join_) join_->setEnabled(!on);
    if (callMonster_) callMonster_->setEnabled(!on);
    showProgress();
}

void GuildCeremonyLayer::endAnimations(float) {
    playAnimations(false);
    updateCeremonyIcons();
}

/** The more lamps burn, the clearer is the spirit. */
void GuildCeremonyLayer::showProgress() {
    // Opacity is 24 + 26 * lamps: 24 with none, 102 with three, 180 with six. It has to fit into a
    // uint8_t, which holds up to eight lamps (232); nine would give 258 and wrap to 2, so a change
    // to the number of places must adapt these values.
    constexpr int kFaintest = 24, kClearer = 26; // opacities
    constexpr pane::Rgb kFaraway{120, 200, 255}, kPresent{255, 255, 255};
    const auto guilds = heroSubject<QVGuildSubject>();
    const bool waits = guilds && guilds->GetGuild() && !summons_;
    SetShown(lamps_.get(), waits);
    // During the summoning, or without a guild, the spirit has its own colours and is opaque.
    if (!waits) return spirit_.tint(kPresent, 255);
    const int lamps = guilds->GetGuild()->Activity_CeremonyAlreadyMemberCount();
    XString text;
    text.Format("%d/%d", lamps, int(kCeremonyPlaces));
    SetText(lamps_, text);
    spirit_.tint(kFaraway, uint8_t(kFaintest + kClearer * lamps));
    const bool joined = guilds->GetGuild()->StandsInCeremony(leadHero()->get_Name());
    if (join_) join_->setString(joined ? TR("已入阵") : TR("入阵"));
    const bool celebrates = guilds->TestChgBit(GuildBit_Celebrated, true); // not yet today
    // Joining is marked as ready only until the hero stands in the ceremony; calling a ghost stays
    // marked after that.
    showReady(join_.get(), celebrates && !joined);
    showReady(callMonster_.get(), celebrates);
}

void GuildCeremonyLayer::updateCeremonyIcons() {
    const auto guilds = heroSubject<QVGuildSubject>();
    for (size_t i = 0; i < places_.size(); ++i) {
        // updateCeremonyIcon() never hides an icon and returns early for an empty name, so a place
        // that has become free must be hidden here first.
        SetShown(places_[i].get(), false);
        if (guilds && guilds->GetGuild())
            updateCeremonyIcon(int(i), guilds->GetGuild()->Ceremony[i]);
    }
}

void GuildCeremonyLayer::updateCeremonyIcon(int place, const XString& name) {
    // The place can come straight from an event's value, so it is checked before it serves as an
    // index.
    if (place < 0 || size_t(place) >= places_.size() || name.IsEmpty()) return;
    CCeremonyIconCtl* icon = places_[size_t(place)];
    if (!icon) return;
    // Without a picture, the icon keeps its visibility, but the name below is set all the same.
    if (const XString path = GetPlayerIconPathByName(name, place); !path.IsEmpty()) {
        icon->setVisible(true);
        icon->setIcon(path);
    }
    icon->setName(name == kMonster ? TR("小鬼") : name.c_str());
}

void GuildCeremonyLayer::btnAttendCeremonyCallback(pane::Object*) {
    if (const auto guilds = heroSubject<QVGuildSubject>()) guilds->Activity_CeremonyJoin();
}

void GuildCeremonyLayer::btnMonsterCallback(pane::Object*) {
    const auto guild = guildOfHero();
    // Tested before the question, so that the player is not asked to pay for a call that the
    // guild's state rules out.
    if (!guild || !guild->Activity_TestCallMonster(leadHero()->get_Name())) return;
    askToPay(this, PYX::FormatTranslated("要花费%d元宝召唤小鬼吗?", kGuildMonsterPrice),
             kGuildMonsterPrice, {.key = "CallMonsterSpend/Value", .name = TR("召唤小鬼")},
             [] {
                 // The answer may come much later, so the subject is looked up again. The lambda
                 // captures nothing and thus does not depend on this page still being there.
                 if (const auto guilds = heroSubject<QVGuildSubject>())
                     guilds->Activity_CeremonyCallMonster();
             },
             {.yes = TR("召 唤"), .picture = "ui/image/head/imp.png"});
}

} // namespace Hollowmere
