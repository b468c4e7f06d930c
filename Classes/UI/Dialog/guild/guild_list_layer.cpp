/*
 * Shows the guilds page by page and lets the hero apply to one, take an application back or found
 * a new guild. Turning a page asks the guild subject for that part of the list; Guild_ListCame
 * then brings the start index, and updateList fills the matching rows. Rows whose data hasn't come
 * are plain placeholder nodes, so code that walks the rows must cast and check. GuildListUnit
 * draws one guild and handles its button, and CreateGuildLayer checks price and name before it
 * sends the request.
 */
#include "Classes/UI/Dialog/guild/guild_list_layer.h"

#include "Classes/UI/Controller/common_buttons.h"
#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/Controller/second_tap.h"
#include "Classes/UI/Controller/text_field.h"
#include "Classes/UI/GameControls/crest.h"
#include "Classes/UI/GameControls/icon_picture.h"
#include "Classes/UI/GameControls/icon_value_ctl.h"
#include "Classes/UI/GameControls/obstacle.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/application/payment.h"
#include "Classes/rules/names.h"
#include "Classes/unit/chat.h"
#include "engine/sprite.h"
#include "framework/log.h"
#include "framework/translation.h"

#include <algorithm>

namespace Hollowmere {

namespace {

enum : int { kRows = 26202, kBadge = 106 };

} // namespace

// A guild

const LayoutNeeds GuildListUnit::kNeeds =
    NeedsOf<GuildListUnit>("guild_list_unit")
        .part(100, &GuildListUnit::number_)
        .part(101, &GuildListUnit::name_)
        .part(102, &GuildListUnit::level_)
        .part(103, &GuildListUnit::master_)
        .part(104, &GuildListUnit::members_)
        .part(105, &GuildListUnit::apply_)
        .part(107, &GuildListUnit::crest_)
        .callback("btnApply", &GuildListUnit::btnApplyCallback);

void GuildListUnit::initData(int place, const GuildListNetDefine& guild, int mostMembers) {
    // Kept because the apply button and updateApplyBtnState find the guild by this name.
    guild_ = guild.name;
    SetText(number_, place);
    SetText(name_, guild.name);
    showCrest(crest_.get(), guild.name);
    SetText(level_, guild.level);
    SetText(master_, guild.master);
    XString members;
    members.Format("%d/%d", int(guild.memberCount), mostMembers);
    SetText(members_, members);
}

void GuildListUnit::setApplyBtnEnableState(bool mayApply, bool hasApplied) {
    if (!apply_) return;
    // A pending application comes first: it can be withdrawn even if the guild takes no one now.
    // Otherwise mayApply decides between applying and a button that explains why not.
    apply_->setString(hasApplied ? TR("取消申请") : mayApply ? TR("申 请") : TR("不可申请"));
    enableUnless(apply_, hasApplied || mayApply ? "" : TR("你已有鬼盟，或者这家不收人。"));
}

// Places count from 0, and a negative one means unranked. The badge is created when a place first
// needs it, found again by its tag and removed when the place is lost.
void GuildListUnit::setHundredWalkRankShow(int place) {
    auto* badge = NodeUtil::getChildByTag<pane::Sprite>(*this, kBadge);
    const XString path = place < 0 ? XString() : numberedPicture(Picture_GuildRank, place);
    if (!badge && !path.IsEmpty())
        badge = dynamic_cast<pane::Sprite*>(
            UIXMLMgr::sharedUIXMLMgr()->createCommonCtrlByName("guild_rank", this));
    if (!badge) return;
    // Without the tag the next call wouldn't find the badge and would create a second one.
    badge->setTag(kBadge);
    // The previous load is dropped before the badge changes, so that a late picture for an old
    // place doesn't end up on it.
    badge_.drop();
    if (path.IsEmpty()) return badge->removeFromParent();
    // The row may lose its badge before the picture arrives, hence the weak pointer. If no picture
    // comes, the badge is removed instead of staying without one.
    badge_.load(path, [badge = pane::Weak<pane::Sprite>(badge)](pane::Texture* picture) {
        if (badge && picture)
            badge->setTexture(picture);
        else if (badge)
            badge->removeFromParent();
    });
}

void GuildListUnit::btnApplyCallback(pane::Object*) {
    const auto guilds = heroSubject<QVGuildSubject>();
    if (!guilds) return;
    // One button does both. The subject is asked at the moment of the tap, so the choice follows
    // its current state, not the text on the button.
    if (guilds->HasApplyGuild(guild_))
        guilds->CancelApply(guild_, false);
    else
        guilds->ApplyGuild(guild_, false);
}

// New guild

const LayoutNeeds CreateGuildLayer::kNeeds =
    NeedsOf<CreateGuildLayer>("ui/config/society/ui_config_guild_createnew.xml")
        .part(26251, &CreateGuildLayer::name_)
        .part(26252, &CreateGuildLayer::price_)
        .callback("btnClose", &CreateGuildLayer::btnCloseCallback)
        .callback("Confirm", &CreateGuildLayer::btnConfirmCallback);

bool CreateGuildLayer::initAfterCreate() {
    if (price_) price_->setPrice(kGuildFoundingPrice);
    return true;
}

void CreateGuildLayer::btnConfirmCallback(pane::Object*) {
    const auto hero = leadHero();
    if (!hero) return;
    // Having exactly the price is enough. With less, the player is offered a recharge and no name
    // is checked.
    if (hero->get_Currency(Money_Ingots) >= kGuildFoundingPrice) return CreateGuild();
    GamePayment::shared()->notifyChargeGold(
        PYX::FormatTranslated("创建鬼盟需要%d元宝,当前元宝不足,是否前往充值", kGuildFoundingPrice));
}

void CreateGuildLayer::CreateGuild() {
    const auto guilds = heroSubject<QVGuildSubject>();
    if (!guilds || !name_) return;
    const XString name = name_->typedText();
    // The checks run from the simplest to the keyword search, and the first that fails gives the
    // message. The window closes just when CreateNewGuild returns true; otherwise it stays open
    // with the typed name.
    if (name.IsEmpty()) {
        refuse(TR("请输入鬼盟名称"));
    } else if (!HasOnlyNameCharacters(name)) {
        tell(this, XString(TR("帮派名称不能包含下列字符")) + "\n" + kVisibleNotInNames, {},
             {.title = TR("换个名字"), .isBadNews = true});
    } else if (QVBaseChat::findKeywords(name)) {
        tell(this, TR("帮派名称包含禁忌用词，请另外起名"), {},
             {.title = TR("换个名字"), .isBadNews = true});
    } else if (guilds->CreateNewGuild(name)) {
        setVisible(false);
    }
}

// List

const LayoutNeeds GuildListLayer::kNeeds =
    NeedsOf<GuildListLayer>("ui/config/society/ui_config_guild_list.xml")
        .part(kRows, &GuildListLayer::rows_)
        .part(26203, &GuildListLayer::earlier_)
        .part(26204, &GuildListLayer::later_)
        .part(26205, &GuildListLayer::found_)
        .callback("btnCreate", &GuildListLayer::btnCreateGuildCallback);

bool GuildListLayer::initAfterCreate() {
    // Page turns reach the layer through this subscription, and onListPageChanged asks for the new
    // page's guilds.
    if (rows_)
        ofPages_ = rows_->m_pageEvent.subscribe({this, &GuildListLayer::onListPageChanged});
    else
        PYX::Log("GuildListLayer::initAfterCreate faild : cannot find node by tag[%d]", kRows);
    return true;
}

void GuildListLayer::setVisible(bool visible) {
    CommonLayer::setVisible(visible);
    if (!visible) return;
    SetShown(founding_.get(), false);
    showFounding();
    // Reset before the list is moved to page 0: if that move raises a page event,
    // onListPageChanged sees no change and doesn't ask a second time.
    page_ = 0;
    if (rows_) rows_->setChoosedPageIndex(0, false, true);
    if (const auto guilds = heroSubject<QVGuildSubject>()) guilds->AskGuildList(0);
}

void GuildListLayer::btnCreateGuildCallback(pane::Object*) {
    SetShown(madeOnce(founding_, this), true);
}

/** A member can't found another guild. */
void GuildListLayer::showFounding() {
    const auto guilds = heroSubject<QVGuildSubject>();
    SetShown(found_.get(), guilds && !guilds->HasGuild());
}

void GuildListLayer::onListPageChanged(unsigned page) {
    // exchange stores the new page and returns the old one, so a repeated event for the same page
    // ends here without a request.
    if (std::exchange(page_, page) == page) return;
    showArrows();
    // The subject expects the index of the first guild, not the page. If kListPage were 10, page 2
    // would ask from index 20.
    if (const auto guilds = heroSubject<QVGuildSubject>())
        guilds->AskGuildList(page * QVGuildSubject::kListPage);
}

void GuildListLayer::OnGuildChanged(GuildEvent event, int value, const XString& name) {
    const bool isGone = event == Guild_Left || event == Guild_Dismissed;
    if (isGone || event == Guild_Joined) {
        // Joining or leaving changes what the hero may do with each guild, so the rows are all
        // updated; the events below concern one guild by name.
        updateApplyBtnState({});
        showFounding();
    }
    if (event == Guild_Applied || event == Guild_ApplicationEnded) updateApplyBtnState(name);
    if (event == Guild_ListCame) updateList(value);
    // After a lost connection, whose answers were lost, too. A guild may have left the list.
    const auto guilds = heroSubject<QVGuildSubject>();
    // A hidden list doesn't ask, since setVisible starts again from the first page.
    if ((isGone || event == Guild_InfoChanged) && visible() && guilds)
        guilds->AskGuildList(page_ * QVGuildSubject::kListPage);
}

/** There can be many guilds, so a guild whose page has not arrived yet only gets an empty row. */
GuildListUnit* GuildListLayer::rowAt(unsigned index) {
    // A row made earlier is used again. A placeholder fails the cast and is replaced below.
    if (auto* row = dynamic_cast<GuildListUnit*>(rows_->getUnit(index))) return row;
    auto* grid = dynamic_cast<CommonGrid*>(rows_->getPage(index / QVGuildSubject::kListPage));
    auto* row = makeFromLayout<GuildListUnit>(rows_);
    if (!grid || !row) return nullptr;
    // If kListPage were 10, index 23 would be place 3 on page 2. This holds just as long as the
    // pages are filled without gaps, which updateList ensures with its placeholders.
    const unsigned place = index % QVGuildSubject::kListPage;
    // The placeholder has to leave its place before the row can take it.
    grid->removeUnit(place);
    grid->addUnit(row, place, int(index), false);
    return row;
}

void GuildListLayer::updateList(int start) {
    const auto guilds = heroSubject<QVGuildSubject>();
    if (!rows_ || !guilds) return;
    const auto count = unsigned(guilds->get_List().size());
    // Placeholders bring the list to its full length at once, so the page count is right and rowAt
    // finds a page for the index.
    for (unsigned i = rows_->getUnitCounts(); i < count; ++i)
        rows_->addUnit(CommonNode::create(), i, false, false);
    // A negative start means that no rows came: first equals count, the loop doesn't run, and just
    // the length and arrows are updated.
    const unsigned first = start < 0 ? count : unsigned(start);
    // With 25 guilds, a start of 20 and a kListPage of 10, rows 20 to 24 are filled.
    for (unsigned i = first; i < std::min(first + QVGuildSubject::kListPage, count); ++i) {
        GuildListUnit* row = rowAt(i);
        if (!row) break;
        fill(*row, i);
    }
    endList(*rows_, count, CommonPageScroll::kKeepPlace);
    // Comes last, because the steps above can change the number of pages.
    showArrows();
}

void GuildListLayer::showArrows() {
    const unsigned pages = rows_->getPageCounts();
    SetShown(earlier_, page_ > 0 && pages > 1); // the list may have shrunk
    // With 3 pages, page 1 shows both arrows, while page 2 hides this one, as 2 + 1 is not below
    // 3.
    SetShown(later_, page_ + 1 < pages);
}

// Needs a guild subject and an index within its list; updateList checks both before calling.
void GuildListLayer::fill(GuildListUnit& row, unsigned index) {
    const auto guilds = heroSubject<QVGuildSubject>();
    const GuildListNetDefine& guild = guilds->get_List()[index];
    const GuildLevelAtt* level = RowOrLast(theAtt.GuildLevels, guild.level);
    // Rows are numbered from 1, so index 0 shows 1. Without a level row the member limit is shown
    // as 0.
    row.initData(int(index) + 1, guild, level ? level->MaxMembers : 0);
    row.setApplyBtnEnableState(!guilds->HasGuild() &&
                                   !(guild.flags & GuildListNetDefine::kApplicationsRefused),
                               guilds->HasApplyGuild(guild.name));
    const auto& ranking = guilds->get_Ranking();
    const auto place = std::ranges::find_if(
        ranking, [&](const XString& name) { return IsSameName(name, guild.name); });
    // The third name in the ranking gives place 2; a guild that isn't in it gives -1, which
    // removes the badge.
    row.setHundredWalkRankShow(place == ranking.end() ? -1 : int(place - ranking.begin()));
}

/** An empty name means all guilds. */
void GuildListLayer::updateApplyBtnState(const XString& guild) {
    const auto guilds = heroSubject<QVGuildSubject>();
    if (!rows_ || !guilds) return;
    SecondTap::rest(); // a second tap would take back what the first one did
    for (unsigned i = 0; i < rows_->getUnitCounts(); ++i) {
        auto* row = dynamic_cast<GuildListUnit*>(rows_->getUnit(i));
        // The cast skips placeholders. They get their button state from fill when their data
        // arrives.
        if (row && (guild.IsEmpty() || IsSameName(row->guild(), guild)))
            row->setApplyBtnEnableState(!guilds->HasGuild(),
                                        !guilds->HasGuild() && guilds->HasApplyGuild(row->guild()));
    }
}

} // namespace Hollowmere
