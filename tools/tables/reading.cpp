#include "tools/tables/reading.h"

#include "Classes/att/feature_attributes.h"
#include "Classes/att/mission_attributes.h"
#include "Classes/att/populace_attribute.h"
#include "Classes/att/skill_attribute.h"
#include "Classes/att/store_goods_attribute.h"
#include "framework/xml_values.h"

#include <map>

namespace {

using namespace Hollowmere;
using pyx_singlebyte::XmlNode;

template <class Record>
void Rewrite(XmlNode& from, XmlNode& to) {
    const REF<Record> record(new Record);
    record->SerializeXml(from, 1);
    record->SerializeXml(to, 0);
}

/** Reads an effect separately, because some records do not write all their effects. */
template <class Effector>
bool RewriteEffector(XmlNode& from, XmlNode& to) {
    uint64_t classId = 0;
    SerializeXmlAttUInt64(1, from, "ID", classId);
    const REF<Effector> effector = Effector::CreateEffector(classId);
    if (!effector) return false;
    SerializeXmlAttUInt64(0, to, "ID", classId);
    effector->SerializeXml(from, 1);
    effector->SerializeXml(to, 0);
    return true;
}

/** A figure on a map, as PopulaceShape reads it. */
void RewritePlacement(XmlNode& from, XmlNode& to) {
    for (const char* name : {"Populace", "BID", "DependMission", "HideClassify", "MaxChallenge",
                             "ExpendStamina", "DependBattle", "Flags", "Scale"})
        if (const auto* value = from.FindAttrib(name)) to.AddAttrib(name) = *value;
}

struct List {
    void (*rewrite)(XmlNode&, XmlNode&);
    bool (*rewriteEffector)(XmlNode&, XmlNode&) = nullptr;
};

const std::map<std::string, List> kLists = {
    {"AthleticsAwardAttribute", {Rewrite<AthleticsAwardAttribute>}},
    {"BattleNpcAttribute", {Rewrite<BattleNpcAttribute>}},
    {"BuddyAttribute", {Rewrite<BuddyAttribute>}},
    {"DinnerAttribute", {Rewrite<DinnerAttribute>}},
    {"FormationIntensifyAttribute", {Rewrite<FormationIntensifyAttribute>}},
    {"GlobalBossAttribute", {Rewrite<GlobalBossAttribute>}},
    {"HellroadAttribute", {Rewrite<HellroadAttribute>}},
    {"HeroAttribute", {Rewrite<HeroAttribute>}},
    {"ItemAttribute", {Rewrite<ItemAttribute>, RewriteEffector<ItemEffector>}},
    {"ItemCompoundAttribute", {Rewrite<ItemCompoundAttribute>}},
    {"ItemDropSumListAttribute", {Rewrite<ItemDropSumListAttribute>}},
    {"ItemSetAttribute", {Rewrite<ItemSetAttribute>}},
    {"MissionAnimateAttribute", {Rewrite<MissionAnimateAttribute>}},
    {"MissionAttribute", {Rewrite<MissionAttribute>}},
    {"MissionDailyAttribute", {Rewrite<MissionDailyAttribute>}},
    {"MissionDailyAwardAttribute", {Rewrite<MissionDailyAwardAttribute>}},
    {"PopulaceAttribute", {Rewrite<PopulaceAttribute>, RewriteEffector<PopulaceFunctionEffector>}},
    {"RecipeAttribute", {Rewrite<RecipeAttribute>}},
    {"Shape", {RewritePlacement, RewriteEffector<PopulaceFunctionEffector>}},
    {"SkillAttribute", {Rewrite<SkillAttribute>}},
    {"StoreGoodsAttribute", {Rewrite<StoreGoodsAttribute>}},
    {"TreasureItemSetAttribute", {Rewrite<TreasureItemSetAttribute>}},
    {"ZoneAttribute", {Rewrite<ZoneAttribute>}},
};

/** Whether the value may be left out: a missing attribute is read as zero. */
bool SaysNothing(const pyx_singlebyte::XString& value) {
    return value.view().find_first_not_of("0;, ") == std::string_view::npos;
}

class Comparison {
public:
    explicit Comparison(const List& list) : list_(list) {}

    void Compare(const Entry& entry, const XmlNode& before, const XmlNode& after) const {
        for (const auto& [name, value] : entry.fields)
            if (!after.FindAttrib(name.c_str()) && !SaysNothing(*before.FindAttrib(name.c_str())) &&
                !(name == "Name" && value == entry.name)) // many records don't store their name
                throw SourceError(entry.place, "nobody reads " + name);
        std::map<std::string, int> cursors;
        for (size_t i = 0; i < entry.parts.size(); ++i) {
            XmlNode& part = *before.get_Children()[i];
            const std::string& name = entry.parts[i].kind;
            if (const XmlNode* same = after.FindNextNode(cursors[name], name.c_str()))
                Compare(entry.parts[i], part, *same);
            else
                CompareAlone(entry.parts[i], part);
        }
    }

private:
    /** Compares a part that the record did not write, for example an effect. */
    void CompareAlone(const Entry& entry, XmlNode& before) const {
        XmlNode after;
        if (entry.kind == "Effector" && list_.rewriteEffector) {
            if (list_.rewriteEffector(before, after)) Compare(entry, before, after);
        } else if (entry.kind != "Effector" && entry.kind != "Purpose") {
            throw SourceError(entry.place, "nobody reads this " + entry.kind);
        }
    }

    const List& list_;
};

} // namespace

void ExpectReadable(const Entry& entry, XmlNode& node) {
    const auto list = kLists.find(entry.kind);
    if (list == kLists.end()) throw SourceError(entry.place, "there is no list " + entry.kind);
    XmlNode written;
    list->second.rewrite(node, written);
    Comparison(list->second).Compare(entry, node, written);
}
