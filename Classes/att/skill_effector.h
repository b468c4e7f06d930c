#pragma once

#include "Classes/att/attributes.h"

namespace Hollowmere {

/** One effect of a skill on its caster or its target: the numbers that learned skills raise. The
 *  server computes the fight itself. */
class SkillEffector : public AuxIUnknown<> {
public:
    static REF<SkillEffector> CreateEffector(uint64_t classId);
    static void RegisterEffectors();

    virtual REF<SkillEffector> Clone() const = 0;
    virtual int SerializeXml(pyx_singlebyte::XmlNode& node, int load) = 0;
};

} // namespace Hollowmere
