/*
 * Switches between the four guild pages and decides which of them the hero may see. With a guild
 * the tab bar is shown and leads to the pages; without one a title replaces it and the list is the
 * page to show. Tab callbacks end in switchChildLayer, which hides the pages before showing the
 * chosen one. A single subscription serves the dialog: OnGuildChanged first adjusts tabs and page,
 * then passes the event to the pages that exist.
 */
#include "Classes/UI/Dialog/guild/guild_layer.h"

#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/Dialog/guild/guild_activity_layer.h"
#include "Classes/UI/Dialog/guild/guild_applicant_layer.h"
#include "Classes/UI/Dialog/guild/guild_info_layer.h"
#include "Classes/UI/Dialog/guild/guild_list_layer.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "framework/log.h"
#include "framework/translation.h"

namespace Hollowmere {

namespace {

enum : int { kTabs = 26001, kTitle = 26002 };

bool hasGuild() {
    const auto guild = heroSubject<QVGuildSubject>();
    return guild && guild->HasGuild();
}

} // namespace

const LayoutNeeds CGuildLayer::kNeeds =
    NeedsOf<CGuildLayer>("ui/config/society/ui_config_guild.xml")
        .part(kTabs, &CGuildLayer::tabs_)
        .part(kTitle, &CGuildLayer::title_)
        .callback("tabGuildInfo", &CGuildLayer::tabGuildInfoCallback)
        .callback("tabGuildList", &CGuildLayer::tabGuildListCallback)
        .callback("tabActivity", &CGuildLayer::tabGuildActivityCallback)
        .callback("tabApplicant", &CGuildLayer::tabGuildApplicantCallback);

bool CGuildLayer::initAfterCreate() {
    // A missing part is logged by its tag, and the dialog goes on without it.
    for (const auto& [part, tag] : {std::pair<pane::Node*, int>{tabs_, kTabs}, {title_, kTitle}})
        if (!part)
            PYX::Log("CGuildLayer::initAfterCreate faild : cannot find node by tag[%d]", tag);
    if (tabs_) tabs_->setDelegate(this);
    if (const auto guild = heroSubject<QVGuildSubject>())
        ofGuild_ = guild->GuildChanged.subscribe({this, &CGuildLayer::OnGuildChanged});
    showTabs(hasGuild());
    if (hasGuild() && tabs_)
        tabs_->activateBtnByTag(kInfo, true);
    else
        switchChildLayer(kList);
    return true;
}

void CGuildLayer::setVisible(bool visible) {
    CommonFullScreenFuncLayer::setVisible(visible);
    if (!visible) return;
    // Membership may have changed since the dialog was last shown, so the tabs are set anew. A
    // member keeps the page that was open last.
    showTabs(hasGuild());
    if (!hasGuild()) showList();
}

/** If it is visible already, the window above it stays open, in which the player names a guild. */
void CGuildLayer::showList() {
    if (!list_ || !list_->visible()) switchChildLayer(kList);
}

void CGuildLayer::showActivities() {
    // Does nothing for a hero without a guild, who has no tabs to switch.
    if (hasGuild() && tabs_) tabs_->activateBtnByTag(kActivities, true);
}

/** Members get the help about the guild's activities, others that about joining one. */
void CGuildLayer::showTabs(bool shown) {
    constexpr int kActivitiesGuide = 8, kJoiningGuide = 46;
    m_nNewbieGuideId = shown ? kActivitiesGuide : kJoiningGuide;
    SetShown(tabs_.get(), shown);
    SetShown(title_.get(), !shown);
}

bool CGuildLayer::BeforeUnitBtnActive(unsigned index) {
    // The index is the button's place in the bar, whereas pages are known by tag, so it is
    // translated first. Tabs other than the applicants' are let through.
    if (!tabs_ || tabs_->getBtnTagByIndex(index) != kApplicants) return true;
    const auto guild = heroSubject<QVGuildSubject>();
    return (guild && LeadsGuild(guild->GetPosition())) ||
           refuse(TR("你的职位过低，不能开启这个页面"));
}

void CGuildLayer::switchChildLayer(int tab) {
    // Hiding the four pages first leaves at most one visible. A tab that matches no page leaves
    // them hidden.
    SetShown(list_.get(), false);
    SetShown(info_.get(), false);
    SetShown(activities_.get(), false);
    SetShown(applicants_.get(), false);
    // madeOnce creates the page at the first visit and returns the same one later, so the page
    // keeps its state between visits.
    if (tab == kInfo) SetShown(madeOnce(info_, this), true);
    if (tab == kList) SetShown(madeOnce(list_, this), true);
    if (tab == kActivities) SetShown(madeOnce(activities_, this), true);
    if (tab == kApplicants) SetShown(madeOnce(applicants_, this), true);
}

void CGuildLayer::OnGuildChanged(GuildEvent event, int value, const XString& name) {
    if (event == Guild_Left || event == Guild_Dismissed) {
        showTabs(false);
        // The bar is hidden by now, but its mark still has to match the list, which showList
        // brings up.
        if (tabs_) tabs_->setActiveBtnByTag(kList);
        showList();
    }
    if (event == Guild_Joined) {
        showTabs(true);
        if (tabs_) tabs_->activateBtnByTag(kInfo, true);
    }
    // This comes after the switching above, so a page created there gets the event as well: after
    // Guild_Left a new list_ is told at once. Pages not yet created are skipped and load their
    // data when first shown.
    if (info_) info_->OnGuildChanged(event, value, name);
    if (list_) list_->OnGuildChanged(event, value, name);
    if (activities_) activities_->OnGuildChanged(event);
    if (applicants_) applicants_->OnGuildChanged(event);
}

} // namespace Hollowmere
