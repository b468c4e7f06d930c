/*
 * Loads record lists from XML on first use and keeps them in one tuple. List picks the list by its
 * record type and, while loaded_ is not set, has the file named by kFile parsed and passed to
 * Read, which fills the records and the two indexes. LoadAllAttribute does this for the whole
 * tuple in advance, and ForgetLists makes the next access read the file again. Write turns a list
 * back into XML.
 */
#include "Classes/att/attribute_content.h"
#include "Classes/att/feature_attributes.h"
#include "Classes/att/mission_attributes.h"
#include "Classes/att/populace_attribute.h"
#include "Classes/att/skill_attribute.h"
#include "framework/log.h"
#include "framework/xml_values.h"

#include <algorithm>
#include <tuple>
#include <unistd.h>

namespace Hollowmere {

namespace {

struct ListFile {
    const char* path;
    uint64_t iid; // marks a written file; never checked
};

template <class Record>
constexpr ListFile kFile{};

} // namespace

template <class Record>
int _AttributeList<Record>::SerializeXml(pyx_singlebyte::XmlNode& node, int load) {
    return load ? Read(node) : Write(node);
}

template <class Record>
int _AttributeList<Record>::Read(pyx_singlebyte::XmlNode& node) {
    const auto elements = node.Elements();
    records_.clear();
    records_.reserve(elements.size());
    // The indexes must be sized before the first Add, because a search ends only at the key or at
    // a free place. For 100 elements, Reset makes bit_ceil(202) = 256 places.
    byGuid_.Reset(elements.size());
    byId_.Reset(elements.size());
    SerializeXmlAttUInt(1, node, "NextID", nextId_);
    SerializeXmlAttReuseID(1, node, reuseId_);

    bool complete = true;
    uint32_t largestId = 0;
    for (pyx_singlebyte::XmlNode* element : elements) {
        REF<Record> record(new Record);
        record->SerializeXml(*element, 1);
        // The record has to read its fields first, since its Guid is the key. A repeated GUID ends
        // the loop: the records before it stay, this one and the rest of the file are left out.
        if (!byGuid_.Add(record->Guid, record.get())) {
            PYX::Log("加载数据失败！ %s的guid重复", record->Name.c_str());
            complete = false;
            break;
        }
        largestId = std::max(largestId, record->ID);
        records_.push_back(std::move(record));
    }
    // Sorting moves the references, not the records, so the pointers in byGuid_ stay valid. IDs 7,
    // 3, 7 become 3, 7, 7; the sort is stable and Add refuses a second key, so byId_ finds the 7
    // that came first in the file.
    std::stable_sort(records_.begin(), records_.end(),
                     [](const auto& a, const auto& b) { return a->ID < b->ID; });
    for (const REF<Record>& record : records_) byId_.Add(record->ID, record.get());
    // NextID 10, three records and a largest ID of 14 give max(10, 15, 4) = 15. After a break the
    // largest ID of the file is unknown, so the stored value stays.
    if (complete) nextId_ = std::max({nextId_, largestId + 1, uint32_t(records_.size()) + 1});
    return complete;
}

template <class Record>
int _AttributeList<Record>::Write(pyx_singlebyte::XmlNode& node) {
    uint64_t iid = kFile<Record>.iid;
    SerializeXmlAttIID(0, node, iid);
    SerializeXmlAttUInt(0, node, "NextID", nextId_);
    SerializeXmlAttReuseID(0, node, reuseId_);
    node.AddAttrib("Version") = "1";
    for (const REF<Record>& record : records_) record->SerializeXml(*node.AddNode("item"), 0);
    return 1;
}

// In the order of loading. While a list is loaded it may load the items, but no other list.
using AllLists =
    std::tuple<_AttributeList<HeroAttribute>, _AttributeList<ItemAttribute>,
               _AttributeList<PopulaceAttribute>, _AttributeList<FormationIntensifyAttribute>,
               _AttributeList<SkillAttribute>, _AttributeList<MissionAttribute>,
               _AttributeList<BuddyAttribute>, _AttributeList<ZoneAttribute>,
               _AttributeList<BattleNpcAttribute>, _AttributeList<ItemDropSumListAttribute>,
               _AttributeList<ItemSetAttribute>, _AttributeList<TreasureItemSetAttribute>,
               _AttributeList<RecipeAttribute>, _AttributeList<DinnerAttribute>,
               _AttributeList<HellroadAttribute>, _AttributeList<AthleticsAwardAttribute>,
               _AttributeList<GlobalBossAttribute>, _AttributeList<MissionAnimateAttribute>,
               _AttributeList<MissionDailyAttribute>, _AttributeList<MissionDailyAwardAttribute>,
               _AttributeList<ItemCompoundAttribute>, _AttributeList<StoreGoodsAttribute>>;
struct AttributeContent::Lists : AllLists {};

template <class Record>
const _AttributeList<Record>& AttributeContent::List() {
    auto& list = std::get<_AttributeList<Record>>(static_cast<AllLists&>(*lists_));
    // Pairs with the release store after loading: a thread that sees the flag set also sees the
    // finished records and indexes.
    if (!list.loaded_.load(std::memory_order_acquire))
        __LoadAttributeList__(list, kFile<Record>.path);
    return list;
}

/** After a missing or broken file, the list stays empty until the next reload. */
template <class Record>
void AttributeContent::__LoadAttributeList__(_AttributeList<Record>& list, const char* path) {
    while (list.loading_.test_and_set(std::memory_order_acquire)) usleep(0);
    // Another thread may have loaded the list during the wait. The lock is not recursive: a record
    // that asked for its own list while being read would wait forever.
    if (!list.loaded_) {
        XString file = path;
        file.MakeLower();
        pyx_singlebyte::XmlParse document;
        if (LoadXmlFromFile(document, file, false, true))
            list.SerializeXml(document, 1);
        else
            PYX::Log("AttributeContent::__LoadAttributeList__ faild: file[%s]", file.c_str());
        // Set after a failure too, so that a missing file is not opened again on each access.
        list.loaded_.store(true, std::memory_order_release);
    }
    list.loading_.clear(std::memory_order_release);
}

// The kFile specialization must precede the instantiations that use it. Some of the numbers exceed
// the signed 64-bit range, hence the suffix u.
#define RECORD_LIST(Record, iid)                                                                   \
    template <>                                                                                    \
    constexpr ListFile kFile<Record>{"db/" #Record ".xml", iid##u};                                \
    template int _AttributeList<Record>::SerializeXml(pyx_singlebyte::XmlNode&, int);              \
    template const _AttributeList<Record>& AttributeContent::List();

// A new record type needs a line here and a place in AllLists; only the latter decides the loading
// order.
RECORD_LIST(HeroAttribute, 12534937233839866308)
RECORD_LIST(BuddyAttribute, 1990394851138192070)
RECORD_LIST(PopulaceAttribute, 7712517305004704537)
RECORD_LIST(BattleNpcAttribute, 7536757918878384910)
RECORD_LIST(MissionAttribute, 9028954386437666718)
RECORD_LIST(ItemAttribute, 13898228238058537053)
RECORD_LIST(SkillAttribute, 14266672149283339446)
RECORD_LIST(ItemDropSumListAttribute, 61981086722122054)
RECORD_LIST(ItemSetAttribute, 17051679302223480361)
RECORD_LIST(FormationIntensifyAttribute, 1990394851138192070)
RECORD_LIST(TreasureItemSetAttribute, 9599479468172212613)
RECORD_LIST(RecipeAttribute, 12623071659272798099)
RECORD_LIST(ZoneAttribute, 8262067467275649550)
RECORD_LIST(DinnerAttribute, 9252876427729122818)
RECORD_LIST(HellroadAttribute, 9252876427729122818)
RECORD_LIST(AthleticsAwardAttribute, 5592362984893181921)
RECORD_LIST(GlobalBossAttribute, 9022795416241634612)
RECORD_LIST(MissionAnimateAttribute, 713496074718295290)
RECORD_LIST(MissionDailyAttribute, 1438240749010638543)
RECORD_LIST(MissionDailyAwardAttribute, 7354676370980823947)
RECORD_LIST(ItemCompoundAttribute, 1907911206835797022)
RECORD_LIST(StoreGoodsAttribute, 9033914158884033236)
#undef RECORD_LIST

AttributeContent::AttributeContent() : lists_(std::make_unique<Lists>()) {}
AttributeContent::~AttributeContent() = default;

void AttributeContent::LoadAllAttribute() {
    // The argument only serves to deduce the record types; the comma fold then runs from left to
    // right, in the order of AllLists.
    const auto load = [this]<class... Records>(const std::tuple<_AttributeList<Records>...>&) {
        (List<Records>(), ...);
    };
    load(*lists_);
}

// Changes only the flags: the old records stay until the next access runs Read on the same list
// object.
void AttributeContent::ForgetLists() {
    std::apply([](auto&... lists) { ((lists.loaded_ = false), ...); },
               static_cast<AllLists&>(*lists_));
}

} // namespace Hollowmere
