#pragma once

#include "Classes/att/populace_attribute.h"
#include "Classes/unit/unit.h"

#include <typeinfo>

namespace Hollowmere {

/** A character, monster or thing that a map or the server places. It has a record of its own and
 *  clones of the functions that the record offers. */
class QVPopulaceUnit : public QVUnit {
public:
    enum Flag {
        kFromSceneFile = 1,
        kRunsFunctions = 2,    // all of them when talked to
        kServerAnswers = 0x20, // when talked to
    };

    /** The id of somebody whom a map's file places: the BID with its highest bit set. Who has the
     *  BID of another one gets a new one. */
    template <class Units>
    static uint32_t PlacedId(uint32_t& bid, const Units& others) {
        constexpr uint32_t kPlaced = 0x80000000;
        if (others.contains(bid | kPlaced)) bid = ~uint32_t(others.size());
        return bid | kPlaced;
    }

    QVPopulaceUnit() : QVUnit(Unit_Populace) {}

    /** As a scene file describes it, without a figure. False without a record. */
    bool Initialize(uint32_t unitId, PopulaceAttribute* record, const XmlNode& shape);
    /** With its figure on a map. */
    bool Initialize(uint32_t unitId, PopulaceAttribute* record, PopulaceShape* shape);

    PopulaceAttribute* get_PopulaceAttribute() const;
    /** The first function of exactly that class, or null. */
    PopulaceFunctionEffector* LookupFirstEffector(const std::type_info& type) const;
    /** All of them one after the other, with a cursor that starts at 0. */
    PopulaceFunctionEffector* LookupNextEffector(unsigned& cursor,
                                                 const std::type_info& type) const;

    /** Walks the hero here and then talks. */
    void OnSelect(const std::shared_ptr<QVUnit>& self) override;
    void OnInteraction(const std::shared_ptr<QVPopulaceUnit>& self);

    // The placement
    uint32_t BID = 0;
    uint32_t DependMission = 0;
    uint32_t MaxChallenge = 0;
    uint32_t ExpendStamina = 0;
    pyx_singlebyte::XString SceneName;
    std::vector<REF<PopulaceFunctionEffector>> Functions;
    REF<PopulaceFunctionEffector> PlacedFunction; // given by the scene file to this one alone

private:
    bool setRecord(uint32_t unitId, PopulaceAttribute* record);
};

} // namespace Hollowmere
