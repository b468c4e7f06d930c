/*
 * Keeps the missions a hero has accepted in a list and the completed ones in a bit set, and
 * decides which can be accepted or handed in. AcceptFrom and HandInTo send the request, change the
 * local state at once and remember the deed until it is answered, so that RepeatUnanswered can
 * send it again after a lost connection. A mission's Sorttag depends on whether it is payable, so
 * a change of progress has to refill the tag before the list is sorted. MissionChanged is raised
 * once the list and the bit set are up to date.
 */
#include "Classes/subject/missions_subject.h"

#include "Classes/application/data_gather.h"
#include "Classes/application/messages.h"
#include "Classes/application/screen_marks.h"
#include "Classes/application/sound.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/item_rules.h"
#include "Classes/att/mission_purposes.h"
#include "Classes/att/xml_fields.h"
#include "Classes/netpkt/keep_alive.h"
#include "Classes/netpkt/requests.h"
#include "Classes/unit/hero_unit.h"
#include "framework/base64.h"
#include "framework/translation.h"

#include <algorithm>
#include <utility>

namespace Hollowmere {

std::shared_ptr<QVMission> QVMission::make(uint32_t id) {
    MissionAttribute* record = theAtt.Find<MissionAttribute>(id);
    if (!record) return {};
    const auto mission = std::make_shared<QVMission>();
    mission->Attribute = REF<MissionAttribute>::share(record);
    return mission;
}

/** The order: missions that can be handed in, then the main line, then the newest. */
void QVMission::FillSorttag(const QVMissionSubject& subject) {
    // The flags lie above the ID part, which stays below bit 28, so they decide first and the ID
    // only breaks ties. Mission 5 of the main line gets 0x89999994 while it isn't payable; a
    // payable mission 5 outside the main line gets 0x49999994 and comes before it. Because the ID
    // is subtracted, a higher ID gives a smaller tag.
    constexpr uint32_t kNotPayable = 1u << 31, kNotMainLine = 1u << 30, kNewest = 0x9999999;
    Sorttag = kNewest - (Attribute->ID & 0x0FFFFFFF);
    if (Attribute->TaskClassify != 0) Sorttag |= kNotMainLine;
    if (!subject.IsPayable(this)) Sorttag |= kNotPayable;
}

void QVMissionSubject::sort() {
    std::ranges::stable_sort(log_, {}, [](const auto& mission) { return mission->Sorttag; });
}

/** The text has one bit for each completed mission; the children "M" are the accepted ones. */
int QVMissionSubject::SerializeXml(XmlNode& node, int load) {
    constexpr const char* kMission = "M";
    VBase64Coder coder;
    if (!load) {
        // Dropping zero words at the end loses nothing, since IsCompleted takes a word beyond the
        // end as not completed.
        size_t words = completed_.size(); // without trailing zeros
        while (words > 0 && completed_[words - 1] == 0) --words;
        if (words > 0) {
            coder.Encode(completed_.data(), uint32_t(words * sizeof(uint32_t)));
            node.set_Text(coder.EncodedMessage());
        }
        for (const auto& mission : log_) {
            XmlNode& child = *node.AddNode(kMission);
            XmlFields(child, load)("ID", mission->Attribute->ID);
            XmlFields(child, load)("R", mission->Progress);
        }
        return 1;
    }
    const XString& text = node.get_Text();
    completed_.clear();
    coder.Decode(text, uint32_t(text.GetLength()));
    if (const uint32_t bytes = coder.DecodedLength()) {
        // Rounds up to whole words: 5 bytes give 2 words. The zeros remain in the bytes of the
        // last word that memcpy doesn't reach.
        completed_.assign((bytes + 3) / sizeof(uint32_t), 0);
        memcpy(completed_.data(), coder.DecodedMessage(), bytes);
    }
    log_.clear();
    for (int cursor = 0; XmlNode* child = node.FindNextNode(cursor, kMission);) {
        uint32_t id = 0;
        XmlFields(*child, load)("ID", id);
        const auto mission = QVMission::make(id);
        // An accepted mission without a record is left out, and the rest are still loaded.
        if (!mission) continue;
        XmlFields(*child, load)("R", mission->Progress);
        log_.push_back(mission);
    }
    // While the hero is loading, this is done at the end, when its home exists.
    if (!Owner || !Owner->get_Loading()) FinishSerializeXml();
    return 1;
}

/** Some quests ask for buildings, so their order depends on the home. */
void QVMissionSubject::FinishSerializeXml() {
    // Sorting reads the stored tags and doesn't compute them, so they are all filled first.
    for (const auto& mission : log_) mission->FillSorttag(*this);
    sort();
    MissionChanged(this, Mission_AllCame, 0, 0);
}

void QVMissionSubject::SetAni() {
    if (Owner) ShowHireInActivityBag(Owner->Buddy_TestActBagHasHire(false));
}

// Queries

bool QVMissionSubject::IsCompleted(uint32_t id) const {
    const size_t word = id >> 5;
    // Mission 70 is bit 6 of word 2. An ID beyond the stored words is simply not completed.
    return word < completed_.size() && (completed_[word] >> (id & 31) & 1);
}

std::shared_ptr<QVMission> QVMissionSubject::LookforMission(uint32_t id) const {
    const auto found =
        std::ranges::find(log_, id, [](const auto& mission) { return mission->Attribute->ID; });
    return found == log_.end() ? nullptr : *found;
}

bool QVMissionSubject::IsPayable(QVMission* mission) const {
    return mission && mission->Attribute->Purpose->IsPayable(mission, this);
}

bool QVMissionSubject::_CheckAcceptMission(const MissionAttribute* record, unsigned levels) const {
    if (!record || !Owner || !Owner->get_HeroAttribute()) return false;
    const auto level = uint32_t(Owner->get_Level());
    const auto isCompleted = [this](uint32_t id) { return IsCompleted(id); };
    // `levels` relaxes only the lower limit: at level 18 with 3 more, a mission for level 21
    // passes, but the upper limit is still compared with 18. A maximum level or profession mask of
    // zero means no restriction. All of PreQuest must be completed, but just one of
    // PreQuestChoose.
    return levels + level >= record->RequireMinLevel &&
           (!record->RequireMaxLevel || level <= record->RequireMaxLevel) &&
           uint32_t(Owner->get_SingleValue(SingleValue_VipLevel)) >= record->RequireVipLev &&
           (!record->BitRequireProf || AllowsProfession(int32_t(record->BitRequireProf),
                                                        Owner->get_HeroAttribute()->Profession)) &&
           !IsCompleted(record->ID) && !LookforMission(record->ID) &&
           std::ranges::all_of(record->PreQuest, isCompleted) &&
           (record->PreQuestChoose.empty() ||
            std::ranges::any_of(record->PreQuestChoose, isCompleted));
}

bool QVMissionSubject::_CheckAdward(QVMission* mission) const {
    if (!mission || !Owner) return false;
    const MissionAttribute& record = *mission->Attribute;
    // Both checks dereference Owner, so the test above has to come first.
    return HasRoomForMoney(record) && missingSlots(record) == 0;
}

bool QVMissionSubject::HasRoomForMoney(const MissionAttribute& record) const {
    // Added in 64 bits, because the sum could exceed an int32_t before it is compared with the
    // limit.
    return int64_t(Owner->get_Currency(Money_Paper)) + record.AwardMoney <= HeroValues::kMostMoney;
}

int QVMissionSubject::missingSlots(const MissionAttribute& record) const {
    // Goods that the purpose doesn't let the hero keep are passed to the test with their count,
    // because they leave the bags on handing in. For any other purpose the ID and the count are
    // zero.
    const auto* have = dynamic_cast<const MissionPurpose_HaveItems*>(record.Purpose.get());
    const bool isGiven = have && !have->Keep;
    return Owner->Wallet_TestAddItem(record.AwardItems, isGiven ? have->Goods : _GUID{},
                                     isGiven ? have->Count : 0);
}

std::vector<const MissionAttribute*>
QVMissionSubject::LookforAcceptableMission(bool preview) const {
    constexpr unsigned kPreviewLevels = 3;
    std::vector<const MissionAttribute*> found;
    for (const auto& record : theAtt.List<MissionAttribute>().Records()) {
        // The first main line mission that passes uses up the preview, even if it can be accepted
        // right now. Later ones of the main line are then tested without extra levels.
        const bool ahead = preview && record->TaskClassify == 0;
        if (!_CheckAcceptMission(record.get(), ahead ? kPreviewLevels : 0)) continue;
        found.push_back(record.get());
        if (ahead) preview = false;
    }
    // The sort is stable, so missions for the same level stay in the order of the records.
    std::ranges::stable_sort(found, {}, &MissionAttribute::RequireMinLevel);
    return found;
}

// Requests

void QVMissionSubject::AcceptFrom(uint32_t personId, uint32_t id) {
    Request::AcceptMission(int32_t(personId), int32_t(id));
    AcceptMission(id);
    awaitAnswer({.handsIn = false, .personId = personId, .id = id});
}

void QVMissionSubject::HandInTo(uint32_t personId, uint32_t id) {
    Request::HandInMission(int32_t(personId), int32_t(id));
    CompleteMission(id, false);
    awaitAnswer({.handsIn = true, .personId = personId, .id = id});
}

void QVMissionSubject::awaitAnswer(const Deed& deed) {
    // Answered deeds are cleared here, when the next one is added, and not in the callback.
    std::erase_if(deeds_, [](const auto& earlier) { return earlier->isAnswered; });
    deeds_.push_back(std::make_shared<Deed>(deed));
    // The callback shares ownership of the deed, so it can still mark it after `deeds_` has been
    // emptied.
    WhenAllIsAnswered([sent = deeds_.back()] { sent->isAnswered = true; });
}

void QVMissionSubject::RepeatUnanswered() {
    // The list is emptied before the loop because AcceptFrom and HandInTo append to `deeds_`,
    // which would invalidate the iteration.
    for (const auto& deed : std::exchange(deeds_, {})) {
        if (deed->isAnswered) continue;
        const auto mission = LookforMission(deed->id);
        // The present state decides whether to repeat. An accepted mission that is already in the
        // log or completed fails the first check; a mission handed in that has left the log is
        // empty here and fails the second.
        if (!deed->handsIn && _CheckAcceptMission(theAtt.Find<MissionAttribute>(deed->id), 0))
            AcceptFrom(deed->personId, deed->id);
        else if (deed->handsIn && IsPayable(mission.get()) && _CheckAdward(mission.get()))
            HandInTo(deed->personId, deed->id);
    }
}

// Changes

std::shared_ptr<QVMission> QVMissionSubject::AcceptMission(uint32_t id) {
    // The limit on the ID also bounds the size of the bit set, which CompleteMission grows to fit
    // the ID.
    if (id > kLastMission || IsCompleted(id)) return {};
    // A mission already held is returned without an event, sound or message, so accepting it twice
    // is announced once.
    if (auto held = LookforMission(id)) return held;
    if (log_.size() >= kMostMissions || !_CheckAcceptMission(theAtt.Find<MissionAttribute>(id), 0))
        return {};
    // This can't be empty, because _CheckAcceptMission has just refused a missing record.
    const auto mission = QVMission::make(id);
    mission->FillSorttag(*this);
    log_.push_back(mission);
    sort();
    MissionChanged(this, Mission_Accepted, id, mission->Progress);
    ShowNewsEffect(News_MissionAccepted);
    answer(PYX::FormatTranslated("接受任务：%s", mission->Attribute->Name.c_str()));
    PlaySoundOf("Sound/TaskAc");
    DataGather::TaskAccept(int(id));
    return mission;
}

void QVMissionSubject::ChangeRecode(QVMission& mission, int progress) {
    mission.Progress = progress;
    mission.FillSorttag(*this);
    sort();
    // A handler of MissionChanged may remove the mission from the log and so destroy it. The
    // record is held and the text built beforehand, and `mission` isn't used after the event.
    const REF<MissionAttribute> record = mission.Attribute;
    const XString state = IsPayable(&mission)
                              ? XString(TR("办好了"))
                              : record->Purpose->GetDescription(&mission, this, false);
    MissionChanged(this, Mission_Progressed, record->ID, progress);
    inform(PYX::FormatTranslated("%s:%s", record->Name.c_str(), state.c_str()));
}

std::shared_ptr<QVMission> QVMissionSubject::take(uint32_t id) {
    const auto mission = LookforMission(id);
    // The local pointer keeps the mission alive after the log has let go of it, so callers can
    // still read its name.
    if (mission) std::erase(log_, mission);
    return mission;
}

std::shared_ptr<QVMission> QVMissionSubject::CompleteMission(uint32_t id, bool force) {
    constexpr size_t kWordsAtOnce = 10;
    const auto mission = id <= kLastMission ? LookforMission(id) : nullptr;
    // _CheckAdward refuses an empty mission, which covers an unknown ID as well. With `force` the
    // room is still required, but not the progress.
    if (!_CheckAdward(mission.get()) || !(force || IsPayable(mission.get()))) return {};
    take(id);
    const size_t word = id >> 5;
    // Grows in steps of ten words, so that not every new ID resizes it: word 12 gives 22 / 10 * 10
    // = 20 words. The new words are zero, so nothing else becomes completed.
    if (word >= completed_.size())
        completed_.resize((word + kWordsAtOnce) / kWordsAtOnce * kWordsAtOnce);
    completed_[word] |= 1u << (id & 31);
    MissionChanged(this, Mission_Completed, id, 0);
    ShowNewsEffect(News_MissionCompleted); // first, so that the text knows that it has to wait
    inform(PYX::FormatTranslated("完成任务：%s", mission->Attribute->Name.c_str()));
    PlaySoundOf("Sound/TaskDone");
    DataGather::TaskFinish(int(id));
    SetAni();
    return mission;
}

std::shared_ptr<QVMission> QVMissionSubject::TakeBack(uint32_t id) {
    const auto mission = IsCompleted(id) ? QVMission::make(id) : nullptr;
    if (!mission) return {};
    // IsCompleted was true, so this word exists and the index needs no check of its own.
    completed_[id >> 5] &= ~(1u << (id & 31));
    // The mission is a new object without progress, so its tag is computed afresh before it joins
    // the log.
    mission->FillSorttag(*this);
    log_.push_back(mission);
    sort();
    MissionChanged(this, Mission_Accepted, id, 0);
    return mission;
}

std::shared_ptr<QVMission> QVMissionSubject::DeleteMission(uint32_t id, bool request) {
    // The mission leaves the log at once in both cases. If the player gave it up, a later call
    // with `request` false finds nothing and shows no message.
    const auto mission = id <= kLastMission ? take(id) : nullptr;
    if (!mission) return {};
    if (request && Owner) Request::GiveUpMission(int32_t(id));
    MissionChanged(this, Mission_Removed, id, 0);
    if (!request) inform(PYX::FormatTranslated("放弃任务：%s", mission->Attribute->Name.c_str()));
    return mission;
}

} // namespace Hollowmere
