#pragma once

#include "Classes/att/populace_attribute.h"
#include "Classes/unit/unit.h"

#include <typeinfo>

namespace Hollowmere {

class PopulaceFunction_Battle_Effector;

/** A character, monster or thing that a map or the server places. It has its own copy of the record
 *  and of the record's functions. */
class QVPopulaceUnit : public QVUnit {
public:
    enum Flag {
        kFromSceneFile = 1,
        kRunsFunctions = 2,    // runs all functions when talked to
        kServerAnswers = 0x20, // the server answers when talked to
    };

    /** The id of a unit that a map's file places: the BID with its highest bit set. If the BID is
     *  already used, a new one is chosen. */
    template <class Units>
    static uint32_t PlacedId(uint32_t& bid, const Units& others) {
        constexpr uint32_t kPlaced = 0x80000000;
        if (others.contains(bid | kPlaced)) bid = ~uint32_t(others.size());
        return bid | kPlaced;
    }

    QVPopulaceUnit() : QVUnit(Unit_Populace) {}

    /** Without a figure, from a scene file. Returns false without a record. */
    bool Initialize(uint32_t unitId, PopulaceAttribute* record, const XmlNode& shape);
    /** With a figure on a map. */
    bool Initialize(uint32_t unitId, PopulaceAttribute* record, PopulaceShape* shape);

    PopulaceAttribute* get_PopulaceAttribute() const;
    /** The fight that the scene file gives to it, or null. */
    PopulaceFunction_Battle_Effector* PlacedFight() const;
    /** The first function of exactly that class, or null. */
    PopulaceFunctionEffector* LookupFirstEffector(const std::type_info& type) const;
    /** Iterates over all of them with a cursor that starts at 0. */
    PopulaceFunctionEffector* LookupNextEffector(unsigned& cursor,
                                                 const std::type_info& type) const;

    /** Lets the hero walk here and then talk. */
    void OnSelect(const std::shared_ptr<QVUnit>& self) override;
    void OnInteraction(const std::shared_ptr<QVPopulaceUnit>& self);

    // Data of its placement
    uint32_t BID = 0;
    uint32_t DependMission = 0;
    uint32_t MaxChallenge = 0;
    uint32_t ExpendStamina = 0;
    pyx_singlebyte::XString SceneName;
    std::vector<REF<PopulaceFunctionEffector>> Functions;
    REF<PopulaceFunctionEffector> PlacedFunction; // additional function from the scene file

private:
    bool setRecord(uint32_t unitId, PopulaceAttribute* record);
};

} // namespace Hollowmere
