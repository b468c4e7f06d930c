/*
 * Reads and writes mission, scripted animation and daily mission records as XML nodes. One field
 * list per type serves both directions, and `load` selects which. Records nest: an animation holds
 * talks and a talk holds roles, while a daily mission holds its conditions. A mission's task is
 * polymorphic, so its object must be created before its child node can be read.
 */
#include "Classes/att/mission_attributes.h"

#include "Classes/att/xml_fields.h"

namespace Hollowmere {

int MissionAttribute::SerializeXml(pyx_singlebyte::XmlNode& node, int load) {
    XmlFields fields(node, load);
    fields.Identity(*this);
    fields.Decimal("TaskClassify", TaskClassify);
    fields("RequireMinLevel", RequireMinLevel);
    fields("RequireMaxLevel", RequireMaxLevel);
    // A mask: the value 5 has bits 0 and 2 set, so it admits professions 0 and 2.
    fields("BitRequireProf", BitRequireProf);
    fields("RequireVipLev", RequireVipLev);
    fields("AcceptDesc", AcceptDesc);
    fields("UnderwayDesc", UnderwayDesc);
    fields("CompleteDesc", CompleteDesc);
    fields("AcceptAnswer", AcceptAnswer);
    fields("UnderwayAnswer", UnderwayAnswer);
    fields("CompleteAnswer", CompleteAnswer);
    fields("Content", Content);
    fields("HideOnUI", HideOnUI);
    fields("PreQuest", PreQuest);
    fields("PreQuestChoose", PreQuestChoose);
    fields("AwardExp", AwardExp);
    fields("AwardMoney", AwardMoney);
    fields("AwardItems", AwardItems);
    fields("AcceptNavigate", AcceptNavigate);
    fields("CompletedNavigate", CompletedNavigate);
    fields("PurposeType", PurposeType);
    fields("PurposeGold", PurposeGold);
    fields("AnimateType", AnimateType);
    fields("guidAnimate", guidAnimate);
    fields("AnimateType2", AnimateType2);
    fields("guidAnimate2", guidAnimate2);
    fields("SeenDesc", SeenDesc);
    // PurposeType must be read by now, because it selects the class. With 1 the object is a
    // MissionPurpose_KillMonster, which then reads NPC and Count from the child. When saving, the
    // existing object stays, since it holds the data to write.
    if (load) Purpose = MissionPurpose::CreatePurpose(PurposeType);
    // Loading always sets Purpose, as CreatePurpose has a fallback. The test matters when saving a
    // record that was never loaded.
    if (Purpose)
        fields.Child("Purpose", [this, load](pyx_singlebyte::XmlNode& child) {
            Purpose->SerializeXml(child, load);
        });
    return 1;
}

int MissionAnimate_Role::SerializeXml(pyx_singlebyte::XmlNode& node, int load) {
    XmlFields fields(node, load);
    fields("Id", ID);
    fields("File", File);
    fields("Show", Show);
    fields("Flip", Flip);
    fields.Pair("Location", Location.x, Location.y);
    return 1;
}

int MissionAnimateAttribute_SingleTalk::SerializeXml(pyx_singlebyte::XmlNode& node, int load) {
    XmlFields fields(node, load);
    fields("Words", Words);
    fields("Head", Head);
    fields.Translated("Name", Name);
    fields.Pair("Location", Location.x, Location.y);
    fields("Color", Color);
    fields.Children("role", Roles);
    return 1;
}

int MissionAnimateAttribute::SerializeXml(pyx_singlebyte::XmlNode& node, int load) {
    XmlFields fields(node, load);
    fields("Id", ID);
    fields("Guid", Guid);
    fields("Scene", Scene);
    fields.Children("talk", Talks);
    return 1;
}

int MissionDaily_SingleAttribute::SerializeXml(pyx_singlebyte::XmlNode& node, int load) {
    XmlFields fields(node, load);
    fields.Decimal("ActionType", ActionType);
    fields("Describe", Describe);
    fields("Num", Num);
    return 1;
}

int MissionDailyAttribute::SerializeXml(pyx_singlebyte::XmlNode& node, int load) {
    XmlFields fields(node, load);
    fields("ID", ID);
    fields("Guid", Guid);
    fields("Describe", Describe);
    // Not an amount but an index into the Award array of MissionDailyAwardAttribute, which has
    // seven entries.
    fields.Decimal("Award", Award);
    // There are four slots; one whose ActionType is 0 sets no condition.
    fields.Children("A", Conditions);
    return 1;
}

int MissionDailyAwardAttribute::SerializeXml(pyx_singlebyte::XmlNode& node, int load) {
    XmlFields fields(node, load);
    // The ID also gives the level bracket: ID 3 applies from level 30 on.
    fields("ID", ID);
    fields("Guid", Guid);
    fields("Award", Award);
    return 1;
}

} // namespace Hollowmere
