/*
 * Fills a character's figure on a map from the map's file and from the attribute record with its
 * id. Loading ends in the setters, so the id also brings the sprite and the first action.
 */
#include "Classes/map/populace_shape.h"

#include "Classes/att/attribute_content.h"
#include "Classes/att/populace_attribute.h"
#include "Classes/att/xml_fields.h"
#include "framework/log.h"

namespace Hollowmere {

bool PopulaceShape::SerializeXml(XmlNode& node, int load) {
    Shape::SerializeXml(node, load);
    // Characters that are left out end here, in loading and saving alike, before their own fields.
    if (flags_ & kLeftOut) return false;
    XmlFields fields(node, load);
    float scale = get_Scale();
    bool mirrored = get_Flip();
    _GUID populace = populace_;
    fields("Scale", scale);
    fields("MirrorX", mirrored);
    fields("Populace", populace);
    fields("BID", BID);
    fields("DependMission", DependMission);
    fields.Decimal("HideClassify", HideClassify);
    fields("MaxChallenge", MaxChallenge);
    fields("ExpendStamina", ExpendStamina);
    fields("DependBattle", DependBattle);
    if (!load) return true;
    set_idPopulace(populace);
    SetFlip(mirrored);
    // A scale of zero, below zero or very close to it becomes 1.
    set_Scale(scale > 0.00001f ? scale : 1);
    return true;
}

void PopulaceShape::set_idPopulace(const _GUID& guid) {
    populace_ = guid;
    const PopulaceAttribute* record = theAtt.Find<PopulaceAttribute>(guid);
    if (!record) {
        PYX::Log("A character on a map has an unknown record: %s", _Guid2StringA(guid).c_str());
        return;
    }
    set_SpriteFile(record->Action, true);
    // When the record's action can't be set, the figure falls back to the idle one.
    if (!set_ActName(record->ActName, true, true)) set_ActName(kIdle, true, true);
}

void PopulaceShape::CopyFrom(const Shape& other) {
    ActionShape::CopyFrom(other);
    // The caller must pass a PopulaceShape; this cast is not checked.
    const auto& populace = static_cast<const PopulaceShape&>(other);
    populace_ = populace.populace_;
    DependMission = populace.DependMission;
    DependBattle = populace.DependBattle;
}

} // namespace Hollowmere
