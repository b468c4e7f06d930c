#pragma once

#include "Classes/att/populace_function_effector.h"

#include <array>

namespace Hollowmere {

/** The way to another map. */
class PopulaceFunction_SwitchScene_Effector : public PopulaceFunctionEffector {
public:
    static constexpr uint64_t kClassID = 0x1B12FE81510278C6;

    REF<PopulaceFunctionEffector> Clone() const override;
    int SerializeXml(pyx_singlebyte::XmlNode& node, int load) override;
    IN_GAME bool OnInteraction(const std::shared_ptr<QVHeroUnit>& hero,
                               const std::shared_ptr<QVPopulaceUnit>& unit) const override;

    pyx_singlebyte::XString Scene; // path of its file
    std::array<int32_t, 2> Location{};
    pyx_singlebyte::XString Assemble; // the pack that it needs
    bool FreeSwitch = false;          // the server does everything
};

} // namespace Hollowmere
