/*
 * Lists the players who want to join the hero's guild and lets him accept or deny them or refuse
 * applications altogether. Showing the page asks the server for the applicants; the rows are
 * filled later, when a guild event reports a change. The buttons in a row only send a request and
 * leave the row as it is. A click on a row itself attaches one shared bar of actions to it, which
 * has to come off before rows get other players.
 */
#include "Classes/UI/Dialog/guild/guild_applicant_layer.h"

#include "Classes/UI/Controller/common_buttons.h"
#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/Controller/second_tap.h"
#include "Classes/UI/Dialog/guild/guild_popup.h"
#include "Classes/UI/GameControls/face.h"
#include "Classes/UI/GameControls/value_names.h"
#include "Classes/application/lead_hero.h"
#include "Classes/rules/names.h"
#include "engine/sprite.h"
#include "framework/log.h"

namespace Hollowmere {

namespace {

enum : int { kApplicants = 26401 };

} // namespace

// An applicant

const LayoutNeeds GuildApplicantUnit::kNeeds =
    NeedsOf<GuildApplicantUnit>("guild_applicant_unit")
        .part(100, &GuildApplicantUnit::name_)
        .part(101, &GuildApplicantUnit::level_)
        .part(102, &GuildApplicantUnit::profession_)
        .part(105, &GuildApplicantUnit::face_)
        .callback("btnAgree", &GuildApplicantUnit::btnAgreeCallback)
        .callback("btnDeny", &GuildApplicantUnit::btnDenyCallback);

void GuildApplicantUnit::initData(const GuildApplicantNetDefine& applicant) {
    // The agree and deny buttons act on this name, and updateList() compares it to see whether the
    // row has changed hands.
    player_ = applicant.name;
    SetText(name_, player_);
    SetText(level_, applicant.level);
    SetText(profession_, ProfessionName(Face::of(applicant.profession).profession));
    showFace(face_.get(), Face::of(applicant.profession, player_));
}

void GuildApplicantUnit::btnAgreeCallback(pane::Object*) {
    if (const auto guilds = heroSubject<QVGuildSubject>()) guilds->AgreeApplicant(player_);
}

void GuildApplicantUnit::btnDenyCallback(pane::Object*) {
    if (const auto guilds = heroSubject<QVGuildSubject>()) guilds->DenyApplicant(player_, false);
}

// The page of applicants

const LayoutNeeds GuildApplicantLayer::kNeeds =
    NeedsOf<GuildApplicantLayer>("ui/config/society/ui_config_guild_applicant.xml")
        .part(kApplicants, &GuildApplicantLayer::applicants_)
        .part(26402, &GuildApplicantLayer::members_)
        .part(26403, &GuildApplicantLayer::open_)
        .part(26404, &GuildApplicantLayer::count_)
        .callback("chkboxForbid", &GuildApplicantLayer::chkboxForbidCallback);

bool GuildApplicantLayer::initAfterCreate() {
    // A missing list is only logged: the page still opens, and updateList() checks the pointer
    // again.
    if (!applicants_)
        PYX::Log("GuildApplicantLayer::initAfterCreate faild : cannot find node by tag[%d]",
                 kApplicants);
    // The weak pointer is needed just for the call. The bar is owned by actions_, so it survives
    // takeOff() and can be attached to another row.
    pane::Weak<GuildSocietyBtnsLayer> bar;
    actions_ = madeOnce(bar, this);
    if (actions_) {
        actions_->setExpelBtnVisible(false); // applicants can't be dismissed
        actions_->takeOff();
    }
    return true;
}

void GuildApplicantLayer::setVisible(bool visible) {
    CommonLayer::setVisible(visible);
    // Done for showing and hiding alike, so that the page never reappears with a bar for an
    // earlier choice.
    if (actions_) actions_->takeOff();
    if (!visible) return;
    // The counts below come from what is known already; the rows wait for an event in
    // OnGuildChanged().
    if (const auto guilds = heroSubject<QVGuildSubject>()) guilds->AskApplicantList();
    updateMemberCount();
    updateForbidCheckBox();
    updateApplicantCount();
}

void GuildApplicantLayer::OnGuildChanged(GuildEvent event) {
    // The hero's rights are known only when the members have arrived; after a lost connection, the
    // applicants may have changed.
    const auto guilds = heroSubject<QVGuildSubject>();
    // A hidden page does not ask here, since setVisible() does so when it is shown. Once the
    // applicants are known, these events cause no further request.
    const bool isUnknown = guilds && guilds->HasGuild() && !guilds->GetGuild()->KnowsApplicants();
    if (visible() && isUnknown && (event == Guild_MembersCame || event == Guild_InfoChanged))
        guilds->AskApplicantList();
    switch (event) {
    case Guild_InfoChanged:
        updateMemberCount();
        return updateForbidCheckBox();
    case Guild_ApplyStateChanged:
        return updateForbidCheckBox();
    case Guild_ApplicantDenied:
    case Guild_ApplicantsCame:
    case Guild_ApplicantAdded:
    case Guild_ApplicantGone:
    case Guild_Joined:
    case Guild_MemberJoined:
    case Guild_MemberLeft:
    case Guild_LevelChanged:
    case Guild_MembersCame:
        updateList();
        updateApplicantCount();
        return updateMemberCount();
    default:
        return;
    }
}

// The parameters are size_t because %zu requires that type. 12 and 50 give "12/50"; without a
// guild, the members read "0/0".
static void show(CTTFLabel* label, size_t count, size_t most) {
    XString text;
    text.Format("%zu/%zu", count, most);
    SetText(label, text);
}

void GuildApplicantLayer::updateMemberCount() {
    const auto guild = guildOfHero();
    show(members_, guild ? guild->Count : 0, guild ? guild->GetMaxMemberCount() : 0);
}

void GuildApplicantLayer::updateApplicantCount() {
    const auto guild = guildOfHero();
    show(count_, guild ? guild->Applicants.size() : 0, kMostGuildApplicants);
}

void GuildApplicantLayer::updateForbidCheckBox() {
    const auto guild = guildOfHero();
    // The box means the opposite of the guild's flag: checked is open to applicants. Without a
    // guild it is checked, too.
    if (open_) open_->setChecked(!guild || !guild->RefusesApplicants);
}

/** If the server does not confirm the change, the switch returns. */
void GuildApplicantLayer::chkboxForbidCallback(pane::Object*) {
    const auto guilds = heroSubject<QVGuildSubject>();
    if (!guilds || !open_) return;
    // The box has no state of its own to fall back on, so a failed request restores it from the
    // guild's flag. The negation turns "open" into "refuses".
    if (!guilds->ChangeApplyState(!open_->getChecked(), false)) updateForbidCheckBox();
}

void GuildApplicantLayer::updateList() {
    // The bar may be attached to a row that is about to show someone else or to disappear.
    if (actions_) actions_->takeOff();
    const auto guild = guildOfHero();
    if (!applicants_) return;
    if (!guild) return applicants_->clear();
    bool haveMoved = false; // an applicant may withdraw, or another leader answer him
    fillList<GuildApplicantUnit>(
        applicants_, guild->Applicants,
        [this, &haveMoved](GuildApplicantUnit& row, const GuildApplicantNetDefine& applicant) {
            // Must run before initData() overwrites the row's old name. If A leaves the list A, B,
            // C, the first row held A and gets B, which counts as moved. If C leaves, A and B keep
            // their rows and nothing has moved. A new row has an empty name and does not count.
            haveMoved |= !row.player().IsEmpty() && !IsSameName(row.player(), applicant.name);
            row.initData(applicant);
            row.setListener({this, &GuildApplicantLayer::onListUnitClicked});
        });
    // A tap aimed at one player could otherwise land on the buttons of the one who has just taken
    // his row.
    if (haveMoved) SecondTap::restList(applicants_);
}

void GuildApplicantLayer::onListUnitClicked(pane::Node* row) {
    const auto* applicant = dynamic_cast<GuildApplicantUnit*>(row);
    // The bar gets the name along with the row, so its actions concern the player shown there at
    // the time of the click.
    if (applicant && actions_) actions_->toggleFor(*row, applicant->player());
}

} // namespace Hollowmere
