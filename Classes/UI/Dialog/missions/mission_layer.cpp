/*
 * Fills the quest dialog: one row for each quest that may be shown, and the texts, rewards and
 * pictures of the chosen one. Showing the dialog subscribes to quest changes and builds the rows;
 * after that, row clicks and change events mostly end in choose(), which settles chosen_ and
 * leaves the details to updateMissionDesc(). The rows have to be built before choose() runs,
 * because it falls back to the first row and marks the rows it finds. initAfterCreate() must have
 * succeeded before, as later code uses the parts it tests without asking again.
 */
#include "Classes/UI/Dialog/missions/mission_layer.h"

#include "Classes/UI/Controller/common_buttons.h"
#include "Classes/UI/Controller/common_grid.h"
#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/common_page_scroll.h"
#include "Classes/UI/Controller/common_sprites.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/Dialog/missions/mission_way.h"
#include "Classes/UI/GameControls/icon_value_ctl.h"
#include "Classes/UI/GameControls/item_icon_ctl.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/lead_hero.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/populace_attribute.h"
#include "Classes/subject/missions_subject.h"
#include "Classes/unit/hero_unit.h"
#include "framework/path.h"
#include "framework/translation.h"

namespace Hollowmere {

namespace {

// Number of reward cells. Rewards of a quest beyond the third are not displayed.
constexpr unsigned kAwards = 3;

} // namespace

const LayoutNeeds CMissionLayer::kNeeds = NeedsOf<CMissionLayer>("ui/config/ui_config_mission.xml")
                                              .part(13002, &CMissionLayer::details_)
                                              .part(13003, &CMissionLayer::none_)
                                              .part(13005, &CMissionLayer::list_)
                                              .part(13006, &CMissionLayer::count_)
                                              .part(13007, &CMissionLayer::place_)
                                              .part(13008, &CMissionLayer::framed_)
                                              .part(13010, &CMissionLayer::title_)
                                              .part(13012, &CMissionLayer::content_)
                                              .part(13014, &CMissionLayer::state_)
                                              .part(13016, &CMissionLayer::experience_)
                                              .part(13017, &CMissionLayer::money_)
                                              .part(13018, &CMissionLayer::thanks_)
                                              .part(13019, &CMissionLayer::awards_)
                                              .part(13020, &CMissionLayer::person_)
                                              .part(13021, &CMissionLayer::follow_)
                                              .part(13022, &CMissionLayer::progress_)
                                              .callback("btnFollow", &CMissionLayer::btnFollow);

bool CMissionLayer::initAfterCreate() {
    // Later code dereferences these parts without a test. The remaining ones are optional, so a
    // layout without them still gives a working dialog.
    if (!details_ || !list_ || !count_ || !title_ || !content_ || !state_ || !awards_) return false;
    // The icons are made once and refilled for each quest. updateMissionDesc() casts the units 0
    // to 2 to ItemIconCtl without a check, so nothing else may be put into these cells.
    for (unsigned cell = 0; cell < kAwards; ++cell) {
        auto* icon = UIXMLMgr::sharedUIXMLMgr()->createNodeFromCommonCtlName<ItemIconCtl>(
            "common_item_icon", nullptr);
        if (!icon) return false;
        icon->setIconClassify(ItemIcon_Display);
        icon->setDescLayerParent(parent());
        awards_->addUnit(icon, cell, int(cell), false);
    }
    awards_->placeUnits(false);
    // Keeps the picture of the layout before that of a quest replaces it; choose() puts it back
    // when no quest is left.
    if (place_) town_ = place_->texture();
    return true;
}

void CMissionLayer::setVisible(bool visible) {
    CommonFullScreenFuncLayer::setVisible(visible);
    // Ends the previous subscription first, so that hiding stops the events and a second call with
    // true does not subscribe twice.
    subscription_ = {};
    const auto missions = heroSubject<QVMissionSubject>();
    if (!visible || !missions || !list_) return;
    subscription_ = missions->MissionChanged.subscribe(
        [this](QVMissionSubject* subject, MissionEvent event, unsigned mission, int) {
            onMissionChanged(*subject, event, mission);
        });
    // Changes were not received while the dialog was hidden, so the rows are built anew before the
    // former choice is tried again.
    updateMissionList();
    choose(chosen_);
}

void CMissionLayer::onMissionListUnitClicked(unsigned mission) {
    choose(int(mission));
}

void CMissionLayer::onMissionChanged(QVMissionSubject& missions, MissionEvent event,
                                     unsigned mission) {
    if (event == Mission_LevelChanged) return;
    // Progress that does not yet make the quest payable leaves the rows alone, and matters only if
    // its details are open. When it becomes payable, control falls through to the full rebuild
    // below.
    if (event == Mission_Progressed &&
        !missions.IsPayable(missions.LookforMission(mission).get())) {
        if (int(mission) == chosen_) updateMissionDesc(chosen_);
        return;
    }
    updateMissionList();
    choose(chosen_);
}

void CMissionLayer::updateMissionList() {
    // The details stay hidden until updateMissionDesc() shows them again, so a caller has to go on
    // with choose(), as both callers do.
    details_->setVisible(false);
    std::vector<unsigned> shown;
    if (const auto missions = heroSubject<QVMissionSubject>())
        for (const auto& mission : missions->get_Missions())
            if (!mission->Attribute->HideOnUI) shown.push_back(mission->Attribute->ID);
    fillList<MissionListUnit>(list_, shown, [this](MissionListUnit& row, unsigned mission) {
        row.initWithMissionAttId(mission);
        row.setDelegate(this);
        row.setChosen(false);
    });
    constexpr float kRow = 68;
    // The rows grow downwards by 68 each, and the framed picture is shown only if it begins at or
    // below their end. With the top of the list at 500 and four rows, end is 228: a frame whose
    // top is at 200 stays, one at 240 is hidden.
    const float end = list_->boundingBox().top() - kRow * float(shown.size());
    if (framed_) framed_->setVisible(framed_->boundingBox().top() <= end);
    if (none_) none_->setVisible(shown.empty());
    XString text;
    // Counts the displayed rows, so a quest with HideOnUI is not part of the number.
    text.Format("%u/%d", unsigned(shown.size()), int(QVMissionSubject::kMostMissions));
    count_->setText(text);
}

/** The first quest takes the place of one that the hero doesn't have any more. */
void CMissionLayer::choose(int mission) {
    const auto* first = dynamic_cast<MissionListUnit*>(list_->getUnit(0));
    // If quest 7 is gone and the rows are 9 and 12, the call for 7 returns false, chosen_ becomes
    // 9, and the next line fills in the details of 9. Without rows chosen_ becomes kNone and the
    // details stay hidden.
    chosen_ = updateMissionDesc(mission) ? mission : first ? int(first->mission()) : kNone;
    if (chosen_ != mission) updateMissionDesc(chosen_);
    if (chosen_ == kNone && place_) {
        // The request is dropped before the town returns, so that a picture still being loaded for
        // the former quest does not replace it.
        view_.drop();
        place_->setTexture(town_);
    }
    for (unsigned i = 0; i < list_->getUnitCounts(); ++i)
        if (auto* row = dynamic_cast<MissionListUnit*>(list_->getUnit(i)))
            row->setChosen(int(row->mission()) == chosen_);
}

bool CMissionLayer::updateMissionDesc(int mission) {
    const auto missions = heroSubject<QVMissionSubject>();
    // The sign is tested before the cast, because kNone, which is -1, would turn into the largest
    // unsigned ID.
    const auto accepted =
        missions && mission >= 0 ? missions->LookforMission(unsigned(mission)) : nullptr;
    details_->setVisible(accepted != nullptr);
    if (!accepted) return false;
    const MissionAttribute& record = *accepted->Attribute;
    title_->setText(record.Name.IsEmpty() ? XString(TR("无任务名")) : MissionTitle(record));
    content_->setText(record.Content.IsEmpty() ? TR("无") : record.Content.Translate());
    const bool isDone = missions->IsPayable(accepted.get());
    state_->setText(isDone ? TR("已完成") : TR("未完成"));
    // A finished quest, or one without a Purpose, clears the text, so the progress of the quest
    // chosen before does not remain.
    SetText(progress_, isDone || !record.Purpose
                           ? XString()
                           : record.Purpose->GetCount(accepted.get(), missions.get()));
    if (follow_) follow_->setString(isDone ? TR("去交差") : TR("前往"));
    if (experience_) experience_->initData(ValueIcon_Experience, int(record.AwardExp));
    if (money_) money_->initData(ValueIcon_PaperMoney, int(record.AwardMoney));
    showWhomToMeet(record);
    showWhereToGo(record);
    SetShown(thanks_.get(), !record.AwardItems.empty());
    // Goes through all the cells, not just the used ones, to clear what the last quest left. With
    // two rewards, cells 0 and 1 get an item and its amount, and cell 2 is hidden with no item and
    // 0.
    for (unsigned cell = 0; cell < kAwards; ++cell) {
        const bool used = cell < record.AwardItems.size();
        auto* icon = static_cast<ItemIconCtl*>(awards_->getUnit(cell));
        icon->setVisible(used);
        icon->setItemAtt(used ? theAtt.Find<ItemAttribute>(record.AwardItems[cell].first) : nullptr,
                         used ? unsigned(record.AwardItems[cell].second) : 0);
    }
    return true;
}

/** The way depends on what is open, such as the dungeon below this page, so this closes first. */
void CMissionLayer::btnFollow(pane::Object*) {
    if (chosen_ == kNone) return;
    // Copied before the dialog closes, so that nothing after popTopmostUI() reads a member of this
    // object.
    const auto mission = unsigned(chosen_);
    GameDialogs::shared()->popTopmostUI(this);
    FollowMission(mission);
}

/** Below the list is the place of the next step. */
void CMissionLayer::showWhereToGo(const MissionAttribute& record) {
    const PopulaceAttribute* somebody = NextToMeet(record);
    if (!somebody || somebody->Navigate.empty()) return;
    XString path;
    path.Format("ui/image/zone/%s.png",
                _pyxFileGetTitleA(somebody->Navigate.front().Scene).c_str());
    view_.loadInto(place_, path, "CMissionLayer: no picture of a quest's place");
}

void CMissionLayer::showWhomToMeet(const MissionAttribute& record) {
    if (!person_) return;
    // Hidden until the new picture has arrived; otherwise the former portrait would stand beside
    // the new quest meanwhile.
    person_->setVisible(false);
    const PopulaceAttribute* somebody = NextToMeet(record);
    if (!somebody || somebody->MainHeadIcon.IsEmpty()) // monsters have no portrait
        somebody = theAtt.Find<PopulaceAttribute>(record.CompletedNavigate);
    // Dropping the request keeps a portrait that is still loading for the former quest from
    // appearing here.
    if (!somebody || somebody->MainHeadIcon.IsEmpty()) return portrait_.drop();
    portrait_.load(somebody->MainHeadIcon, [this](pane::Texture* picture) {
        constexpr float kWidth = 236;
        if (!picture || !person_) return;
        person_->setTexture(picture);
        // Scales to a fixed width and keeps the proportions: a picture 472 wide gets 0.5, one 118
        // wide gets 2.
        person_->setScale(kWidth / float(picture->width()));
        person_->setVisible(true);
    });
}

} // namespace Hollowmere
