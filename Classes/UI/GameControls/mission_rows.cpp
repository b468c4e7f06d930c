/*
 * Fills two kinds of quest rows from a mission's record in theAtt and from its state in the hero's
 * QVMissionSubject. The plain row shows an accepted mission, and the tracker row shows the next
 * step and grows with its text. In both rows IsPayable decides whether a mission counts as
 * complete or underway. A row keeps only the mission's ID, so giving up and showing rewards look
 * the mission up again. The tracker measures its line spacing once in onAfterChildPrepared, which
 * has to run before the first text arrives, because each later change of height uses that
 * distance.
 */
#include "Classes/UI/GameControls/mission_rows.h"

#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/common_sprites.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/Controller/touch_flags.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/application/world.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/mission_attributes.h"
#include "Classes/att/populace_attribute.h"
#include "Classes/map/scene_with_role.h"
#include "Classes/netpkt/requests.h"
#include "Classes/subject/missions_subject.h"
#include "Classes/unit/hero_unit.h"
#include "framework/translation.h"

namespace Hollowmere {

using pyx_singlebyte::XString;

namespace {

/** The record of the person whom the player has to meet. */
const PopulaceAttribute* person(const _GUID& guid) {
    return theAtt.Find<PopulaceAttribute>(guid);
}

// A taker without a record still gets a sentence, with "unknown person" in place of the name.
XString whereToHandIn(const MissionAttribute& record) {
    const PopulaceAttribute* taker = person(record.CompletedNavigate);
    return taker ? PYX::FormatTranslated("%s处交付任务", taker->Name.c_str())
                 : XString(TR("未知人士处交付任务"));
}

XString whereToAccept(const MissionAttribute& record) {
    const PopulaceAttribute* giver = person(record.AcceptNavigate);
    return giver ? PYX::FormatTranslated("%s处发布任务", giver->Name.c_str())
                 : XString(TR("未知人士处发布任务"));
}

} // namespace

// Follows the mission's stages: before acceptance it is the giver, while the goal is open it is
// the monster or person from the purpose, and afterwards the taker. A stage that finds nobody for
// an open goal also falls through to the taker. Null remains possible, when the record of the
// giver or taker isn't found.
const PopulaceAttribute* NextToMeet(const MissionAttribute& record) {
    const auto missions = heroSubject<QVMissionSubject>();
    const auto accepted = missions ? missions->LookforMission(record.ID) : nullptr;
    if (!accepted) return person(record.AcceptNavigate);
    // A mission without a purpose has no place of its own to go to, so once accepted it leads
    // straight to the taker.
    if (!missions->IsPayable(accepted.get()) && record.Purpose) {
        // The list of quests is filled before the map is loaded.
        const GameWorld* world = GameWorld::shared();
        const SceneWithRole* map = world ? world->get_Map() : nullptr;
        // Stands in for the map's populace while there is no map, so the purpose can still be
        // asked.
        const MissionPurpose::Populace nobody;
        const NavigateRefPopulace way =
            record.Purpose->GetNavigateRefs(map ? map->get_Populace() : nobody);
        // Target is looked up only for a monster. If it has no record, the person in Populace is
        // tried next.
        const auto* foe = way.kind == NavigateRefPopulace::kMonster ? person(way.Target) : nullptr;
        if (const auto* somebody = foe ? foe : person(way.Populace)) return somebody;
    }
    return person(record.CompletedNavigate);
}

// Class 0 gives 【主】 before the name and class 1 gives 【支】; other classes leave the brackets empty.
XString MissionTitle(const MissionAttribute& record) {
    const char* kind = record.TaskClassify == 0   ? TR("主")
                       : record.TaskClassify == 1 ? TR("支")
                                                  : "";
    return PYX::FormatTranslated("【%s】%s", kind, record.Name.c_str());
}

const LayoutNeeds MissionListUnit::kNeeds =
    NeedsOf<MissionListUnit>("mission_list_unit")
        .part(1, &MissionListUnit::title_)
        .part(2, &MissionListUnit::underway_)
        .part(3, &MissionListUnit::complete_)
        .callback("GiveupCallback", &MissionListUnit::btnGiveupCallback);

MissionListUnit::MissionListUnit() {
    addTouchFlags(kTakesClicks | kTouchChildren);
}

// The record, the hero's entry and all three parts are checked before the first label is written,
// so a false return leaves the texts and marks as they were.
bool MissionListUnit::initWithMissionAttId(unsigned mission) {
    mission_ = mission;
    const auto* record = theAtt.Find<MissionAttribute>(mission);
    const auto subject = heroSubject<QVMissionSubject>();
    const auto accepted = record && subject ? subject->LookforMission(mission) : nullptr;
    if (!accepted || !title_ || !underway_ || !complete_) return false;
    const bool complete = subject->IsPayable(accepted.get());
    title_->setText(MissionTitle(*record));
    title_->setColor(complete ? colors_.complete : colors_.underway);
    // Both marks are set each time, so a row that is filled again never shows the two together.
    underway_->setVisible(!complete);
    complete_->setVisible(complete);
    return true;
}

void MissionListUnit::btnGiveupCallback(pane::Object*) {
    // The mission may have ended since the row was filled, so it is looked up again; without it
    // there is nothing to ask about.
    const auto missions = heroSubject<QVMissionSubject>();
    const auto mission = missions ? missions->LookforMission(mission_) : nullptr;
    if (!mission) return;
    ask(this,
        PYX::FormatTranslated("放弃「%s」？\n再想办，要重新去接。",
                              mission->Attribute->Name.c_str()),
        [id = int(mission_)] { Request::GiveUpMission(id); },
        {.yes = TR("放  弃"), .title = TR("放弃任务"), .discards = true});
}

unsigned MissionListUnit::qkOnNativeTouchEvent(pane::Vec2 point, unsigned event,
                                               pane::Touch* touch) {
    if (event == kTouchClick && delegate_) delegate_->onMissionListUnitClicked(mission_);
    return ListCell::qkOnNativeTouchEvent(point, event, touch);
}

const LayoutNeeds MissionTrackListUnit::kNeeds = NeedsOf<MissionTrackListUnit>("mission_track_unit")
                                                     .part(1, &MissionTrackListUnit::title_)
                                                     .part(2, &MissionTrackListUnit::text_)
                                                     .part(3, &MissionTrackListUnit::face_)
                                                     .part(4, &MissionTrackListUnit::ground_)
                                                     .part(5, &MissionTrackListUnit::rewards_)
                                                     .part(6, &MissionTrackListUnit::experience_)
                                                     .part(7, &MissionTrackListUnit::money_);

MissionTrackListUnit::MissionTrackListUnit() {
    setTouchFlags(kTouchReachable | kTouchClick);
}

// Keeps the gap between the title and the text as the layout has it. With the title's lower edge
// at 60 and the text's upper edge at 50 it is 10, and grow restores this gap after each change.
void MissionTrackListUnit::onAfterChildPrepared() {
    if (title_ && text_) lineSpacing_ = title_->boundingBox().bottom() - text_->boundingBox().top();
}

bool MissionTrackListUnit::initWithMissionAttId(int mission) {
    mission_ = mission;
    auto* record = mission < 0 ? nullptr : theAtt.Find<MissionAttribute>(uint32_t(mission));
    // A negative ID and an ID without a record both hide the row. This counts as success, so the
    // caller gets true.
    setVisible(record);
    if (!record) return true;
    const auto subject = heroSubject<QVMissionSubject>();
    if (!subject || !title_ || !text_) return false;
    const auto accepted = subject->LookforMission(uint32_t(mission));
    if (record->TaskClassify == 0) SetShown(ground_, true);
    if (const auto* somebody = NextToMeet(*record))
        facePicture_.loadInto(face_, somebody->HeadIcon, "cannot load the face of a mission");
    // Complete is tested before accepted, because a complete mission is also accepted and would
    // otherwise show its goal instead of the person to hand it in to.
    if (accepted && subject->IsPayable(accepted.get()))
        show(*record, whereToHandIn(*record), colors_.complete);
    else if (accepted)
        show(*record,
             record->Purpose ? record->Purpose->GetDescription(accepted.get(), subject.get(), false)
                             : XString(),
             colors_.underway);
    else if (subject->_CheckAcceptMission(record, 0))
        show(*record, whereToAccept(*record), colors_.underway);
    else
        show(*record, PYX::FormatTranslated("%d级可接此任务", int(record->RequireMinLevel)),
             colors_.tooEarly);
    return true;
}

void MissionTrackListUnit::show(const MissionAttribute& record, const char* text, pane::Rgb color) {
    title_->setText(MissionTitle(record));
    title_->setColor(color);
    text_->setColor(color);
    // The height is taken before and after the new text, and only the difference is passed on.
    // Going from 20 to 60 grows the row by 40; a shorter text gives a negative number and shrinks
    // it.
    const float before = text_->contentSize().height;
    text_->setText(text);
    grow(text_->contentSize().height - before);
}

void MissionTrackListUnit::showRewards() {
    const auto* record = theAtt.Find<MissionAttribute>(uint32_t(mission_));
    // The visible line also records that its height was already added, so a second call doesn't
    // grow the row again.
    if (!record || !rewards_ || rewards_->visible()) return;
    SetText(experience_, int(record->AwardExp));
    SetText(money_, int(record->AwardMoney));
    rewards_->setVisible(true);
    const float height = rewards_->contentSize().height;
    // The text moves up first to make room below it, because grow then places the title by the
    // text's new upper edge.
    text_->setPosition(text_->position() + pane::Vec2{0, height});
    grow(height);
}

// Expects the text in its final place. The old size is kept for the background images, which are
// updated after the new size is set. Positions count from the lower edge, so the face has to move
// up by the added height.
void MissionTrackListUnit::grow(float height) {
    if (height == 0) return;
    const pane::Size size = contentSize();
    setContentSize({size.width, size.height + height});
    NodeUtil::updateBgImageSize(this, size);
    if (ground_) {
        ground_->setContentSize(contentSize());
        NodeUtil::updateBgImageSize(ground_, size);
    }
    if (face_) face_->setPosition(face_->position() + pane::Vec2{0, height});
    // The title is placed by the text and not shifted by the height. With the text's upper edge at
    // 90 and a gap of 10, a title whose lower edge is at 60 moves up by 40 to 100.
    const float bottom = text_->boundingBox().top() + lineSpacing_;
    title_->setPosition(title_->position() +
                        pane::Vec2{0, bottom - title_->boundingBox().bottom()});
}

unsigned MissionTrackListUnit::qkOnNativeTouchEvent(pane::Vec2 point, unsigned event,
                                                    pane::Touch* touch) {
    // The ID is -1 until the row is filled and negative in a hidden row, so it is tested before
    // the cast to unsigned.
    if (event == kTouchClick && delegate_ && mission_ >= 0)
        delegate_->onMissionTrackUnitClicked(unsigned(mission_));
    return ListCell::qkOnNativeTouchEvent(point, event, touch);
}

} // namespace Hollowmere
