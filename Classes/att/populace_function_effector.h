#pragma once

#include "Classes/att/attributes.h"

#include <memory>

namespace Hollowmere {

class QVHeroUnit;
class QVPopulaceUnit;

/** A function that a character on the map offers: a shop, a battle, a way to another place... */
class PopulaceFunctionEffector : public AuxIUnknown<> {
public:
    static REF<PopulaceFunctionEffector> CreateEffector(uint64_t classId);
    static void RegisterEffectors();

    virtual REF<PopulaceFunctionEffector> Clone() const = 0;
    virtual int SerializeXml(pyx_singlebyte::XmlNode& node, int load);
    /** Returns a negative number when the function is not available now. */
    IN_GAME virtual int CheckInteraction(const std::shared_ptr<QVHeroUnit>& hero) const;
    /** Sends the request to the server. False when the function is not available. */
    IN_GAME virtual bool OnInteraction(const std::shared_ptr<QVHeroUnit>& hero,
                                       const std::shared_ptr<QVPopulaceUnit>& unit) const;
    virtual void FlushPopulace(QVPopulaceUnit*) const {}
    virtual pyx_singlebyte::XString GetIconName() const { return Icon; }

    int32_t R_Level = 0;
    int32_t R_VIP = 0;
    uint32_t R_Prof = ~0u; // bit n: profession n
    uint32_t R_Mission = 0;
    LString Title;
    pyx_singlebyte::XString Icon;
    uint64_t ClassID = 0;
    int32_t Index = 0; // index in the list of the populace record
};

} // namespace Hollowmere
