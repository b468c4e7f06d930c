#pragma once

#include "Classes/att/populace_function_effector.h"

#include <array>

namespace Hollowmere {

/** A way to another map. */
class PopulaceFunction_SwitchScene_Effector : public PopulaceFunctionEffector {
public:
    static constexpr uint64_t kClassID = 0x1B12FE81510278C6;

    REF<PopulaceFunctionEffector> Clone() const override;
    int QueryInterface(uint64_t id, void** out) override { return Answer(this, kClassID, id, out); }
    int SerializeXml(pyx_singlebyte::XmlNode& node, int load) override;
    IN_GAME bool OnInteraction(const std::shared_ptr<QVHeroUnit>& hero,
                               const std::shared_ptr<QVPopulaceUnit>& unit) const override;

    pyx_singlebyte::XString Scene; // path of the map's file
    std::array<int32_t, 2> Location{};
    pyx_singlebyte::XString Assemble; // the resource pack that the map needs
    bool FreeSwitch = false;          // the server decides where the hero goes
};

} // namespace Hollowmere
