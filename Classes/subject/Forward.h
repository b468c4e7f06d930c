/*
 * Declares the hero's feature classes by name, so that headers can hold pointers and references to
 * them without including their definitions.
 */
#pragma once

// Forward declarations of the hero's features.

#include <cstdint>

namespace Hollowmere {

// The underlying type must be the same as in the full definition; because it is fixed, the enum
// can be passed by value with only this declaration.
enum FormationEvent : int32_t;

class PopulaceFunction_Mission_Effector;
class QVAccumulateExperience;
class QVAthleticsSubject;
class QVBattleSchedule;
class QVBuddyRankSubject;
class QVConsumptionSubject;
class QVDinnerSubject;
class QVFoodsSubject;
class QVFormationSubject;
class QVFormationUnit;
class QVFriendBattle;
class QVGhostSoulSubject;
class QVGlobalBossSubject;
class QVGuildSubject;
class QVGuildWarSubject;
class QVHellroadSubject;
class QVHeroStateSubject;
class QVHomeSubject;
class QVMajorSubject;
class QVMatch1V1Subject;
class QVMatchSubject;
class QVMissionDailySubject;
class QVMissionSubject;
class QVMonthlyCardSubject;
class QVSamsaraSubject;
class QVSkillSubject;
class QVSkylampSubject;
class QVSocietySubject;
class QVStore;
class QVStoreSubject;
class QVSubject;
class QVTimePoolSubject;
class QVYearnHometown;

} // namespace Hollowmere
