/*
 * Stores the progress at the banquet as XML and answers from the VIP and price tables whether a
 * reset is allowed and what it costs.
 */
#include "Classes/rules/banquet_rules.h"

#include "Classes/att/attribute_content.h"
#include "Classes/att/xml_fields.h"

namespace Hollowmere {

// One list of fields serves both directions. Documents are read by these short names, so they must
// not change.
void DinnerState::SerializeXml(pyx_singlebyte::XmlNode& node, int load) {
    XmlFields fields(node, load);
    fields("MD", MostDishes);
    fields("CT", Table);
    fields("CD", Dishes);
    fields("FC", Resets);
}

bool DinnerState::HasReset(int32_t vipLevel) const {
    const VipCapability* vip = RowOrLast(theAtt.VipCapabilities, vipLevel);
    return vip && int64_t(vip->DinnerResets) >= int64_t(Resets);
}

std::optional<int32_t> DinnerState::ResetPrice() const {
    if (Resets == 0) return 0;
    // The free reset has no row: the second reset, with Resets at 1, takes row 0.
    const int32_t* price = RowOrLast(theAtt.RefreshDinner, int(Resets - 1));
    return price ? std::optional(*price) : std::nullopt;
}

} // namespace Hollowmere
