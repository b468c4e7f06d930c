/*
 * Loads, saves and registers the effects of using items. The shared SerializeXml picks the move
 * overload for the concrete kind, then adds the drop list or the two nested parts where the kind
 * has them. A new kind therefore needs a move overload, a line in RegisterEffectors and a KIND
 * line. The remaining functions copy combined effects, work out value changes and look up recipes.
 */
#include "Classes/att/item_effectors.h"

#include "Classes/att/attribute_content.h"
#include "Classes/att/item_sets.h"
#include "Classes/att/xml_fields.h"

#include <algorithm>

namespace Hollowmere {

namespace {

void move(XmlFields& fields, Item_Combo_Effector& combo) {
    fields("desc", combo.desc);
}

void move(XmlFields& fields, Item_AddValue_Effector& adds) {
    fields("desc", adds.desc);
    fields("Classify", adds.Classify);
    fields.Pair("Value", adds.Value, adds.Percent);
    fields("WholeTeam", adds.WholeTeam);
    fields("AutoUse", adds.AutoUse);
}

void move(XmlFields& fields, Item_Foods_Effector& elixir) {
    fields("desc", elixir.desc);
    fields("Classify", elixir.Classify);
    fields("Lev", elixir.Lev);
}

void move(XmlFields& fields, Item_Recipe_Effector& scroll) {
    fields("desc", scroll.desc);
    fields("Recipe", scroll.Recipe);
}

void move(XmlFields& fields, Item_Drop_Effector& box) {
    fields("desc", box.desc);
    fields("FreeSlot", box.FreeSlot);
}

void move(XmlFields& fields, Item_Compound_Effector& piece) {
    fields("Guid", piece.Guid);
}

void move(XmlFields& fields, Item_ActiveSkill_Effector& scroll) {
    fields("SkillIndex", scroll.SkillIndex);
}

void move(XmlFields& fields, Item_HireBuddy_Effector& scroll) {
    fields("Guid", scroll.Guid);
}

template <class Kind>
void add(const char* name) {
    // The key is the class id that is also a template argument of the kind, so changing it cuts
    // off items stored with the old id.
    PYXFactoryT<uint64_t, ItemEffector>::GetInstance().Register(
        Kind::kClassID, PYXFactoryCreatorImplT<Kind, ItemEffector>::sm_Factory, name);
}

} // namespace

void ItemEffector::RegisterEffectors() {
    add<Item_Combo_Effector>("组合效果");
    add<Item_AddValue_Effector>("增加属性");
    add<Item_Foods_Effector>("丹药");
    add<Item_Recipe_Effector>("食谱");
    add<Item_Drop_Effector>("随机物品");
    add<Item_Compound_Effector>("合成");
    add<Item_ActiveSkill_Effector>("激活技能");
    add<Item_HireBuddy_Effector>("召唤鬼仆");
}

template <class Kind, uint64_t classId>
int ItemEffectorKind<Kind, classId>::SerializeXml(pyx_singlebyte::XmlNode& node, int load) {
    // The cast holds because each kind derives from ItemEffectorKind of itself.
    auto& self = static_cast<Kind&>(*this);
    XmlFields fields(node, load);
    move(fields, self);
    // The drop effector has two bases with a SerializeXml. The qualified call reaches the one for
    // the drop list, which sits in the same node as the effect's own fields.
    if constexpr (std::is_base_of_v<GoodsDropInstance, Kind>)
        self.GoodsDropInstance::SerializeXml(node, load);
    if constexpr (std::is_same_v<Kind, Item_Combo_Effector>) self.SerializeParts(node, load);
    return 1;
}

// The template body is visible only in this source file, so each kind must be instantiated here
// for other files to link against it.
#define KIND(Class)                                                                                \
    template int ItemEffectorKind<Class, Class::kClassID>::SerializeXml(pyx_singlebyte::XmlNode&,  \
                                                                        int);
KIND(Item_Combo_Effector)
KIND(Item_AddValue_Effector)
KIND(Item_Foods_Effector)
KIND(Item_Recipe_Effector)
KIND(Item_Drop_Effector)
KIND(Item_Compound_Effector)
KIND(Item_ActiveSkill_Effector)
KIND(Item_HireBuddy_Effector)
#undef KIND

Item_Combo_Effector::Item_Combo_Effector(const Item_Combo_Effector& other)
    : ItemEffectorKind(other), Parts(other.Parts) {
    // The member copy shares the parts with the original. Cloning them gives each combination its
    // own.
    for (auto& part : Parts)
        if (part) part = part->Clone();
}

void Item_Combo_Effector::SerializeParts(pyx_singlebyte::XmlNode& node, int load) {
    static constexpr const char* kNames[] = {"Effector0", "Effector1"};
    for (size_t i = 0; i < Parts.size(); ++i) {
        XmlFields(node, load).Child(kNames[i], [&, i](pyx_singlebyte::XmlNode& child) {
            // When saving, the id comes from the part, or is 0 for an empty one. When loading, the
            // value read replaces it and selects the class to create.
            uint64_t classId = Parts[i] ? Parts[i]->ClassID : 0;
            XmlFields(child, load)("ID", classId);
            if (load) Parts[i] = CreateEffector(classId);
            if (!Parts[i]) return;
            Parts[i]->ClassID = classId;
            // The call is virtual, so a part can itself be a combination.
            Parts[i]->SerializeXml(child, load);
        });
    }
}

bool Item_Combo_Effector::RestoresStamina() const {
    return std::ranges::any_of(Parts,
                               [](const auto& part) { return part && part->RestoresStamina(); });
}

int32_t Item_AddValue_Effector::GetWholeValue(int32_t amount) const {
    constexpr int64_t kWhole = 10'000;
    // Percent counts hundredths of a percent: with Value 50, Percent 1000 and amount 2000 the
    // change is 50 + 2000 * 1000 / 10000 = 250. The division drops fractions, so an amount of 9
    // would add only the 50. The product needs 64 bits, and the sum is clamped to the 32-bit
    // result.
    const int64_t whole = Value + int64_t(amount) * Percent / kWhole;
    return int32_t(std::clamp<int64_t>(whole, INT32_MIN, INT32_MAX));
}

const RecipeAttribute* Item_Recipe_Effector::GetRecipeAtt() const {
    // Looked up on each call rather than in SerializeXml, which may run while the items are still
    // loading.
    return theAtt.Find<RecipeAttribute>(Recipe);
}

} // namespace Hollowmere
