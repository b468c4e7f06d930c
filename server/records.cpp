#include "server/records.h"

#include "Classes/att/role_attributes.h"

using namespace Hollowmere;

namespace peers {

const HeroAttribute* findTemplate(int profession, int sex) {
    for (const auto& each : theAtt.List<HeroAttribute>().Records())
        if (each->Profession == profession && each->Sex == sex) return each.get();
    return nullptr;
}

} // namespace peers
