/*
 * Finds a hero's template by passing profession and sex to theAtt.
 */
#include "server/records.h"

#include "Classes/att/role_attributes.h"

using namespace Hollowmere;

namespace peers {

const HeroAttribute* findTemplate(int profession, int sex) {
    return theAtt.FindHero(profession, sex);
}

} // namespace peers
