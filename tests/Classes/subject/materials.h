#pragma once

#include "Classes/subject/material_stores.h"
#include "Classes/subject/subject.h"

/** Replaces the subjects that store materials: "Home" has the stones for forging, and "GhostSoul"
 *  names the item that opens soul slots. */
struct Materials : Hollowmere::QVSubject,
                   Hollowmere::ForgeStoneStore,
                   Hollowmere::SoulSlotMaterial {
    explicit Materials(const char* featureName) : name(featureName) {}
    const char* get_SubjectName() const override { return name; }
    int SerializeXml(Hollowmere::XmlNode&, int) override { return 1; }
    int GetForgeStoneAmount() const override { return stones; }
    const _GUID& get_NeedItemGUID() const override { return material; }

    const char* name;
    int stones = 0;
    _GUID material;
};
