#include "Classes/att/item_effector.h"
#include "Classes/att/populace_function_effector.h"
#include "Classes/att/skill_effector.h"
#include "Classes/att/xml_fields.h"

namespace Hollowmere {

// The registries are filled when the first effector is created. Only programs that register skill
// effectors get them; others need none, because the server computes all fights.

REF<ItemEffector> ItemEffector::CreateEffector(uint64_t classId) {
    [[maybe_unused]] static const bool filled = (RegisterEffectors(), true);
    return PYXFactoryT<uint64_t, ItemEffector>::GetInstance().Create(classId);
}

REF<PopulaceFunctionEffector> PopulaceFunctionEffector::CreateEffector(uint64_t classId) {
    [[maybe_unused]] static const bool filled = (RegisterEffectors(), true);
    return PYXFactoryT<uint64_t, PopulaceFunctionEffector>::GetInstance().Create(classId);
}

int PopulaceFunctionEffector::SerializeXml(pyx_singlebyte::XmlNode& node, int load) {
    XmlFields fields(node, load);
    fields("R_Level", R_Level);
    fields("R_VIP", R_VIP);
    fields("R_Prof", R_Prof);
    fields("R_Mission", R_Mission);
    fields("Title", Title);
    fields("Icon", Icon);
    return 1;
}

REF<SkillEffector> SkillEffector::CreateEffector(uint64_t classId) {
    return PYXFactoryT<uint64_t, SkillEffector>::GetInstance().Create(classId);
}

} // namespace Hollowmere
