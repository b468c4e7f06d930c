#pragma once

#include <cstdint>

namespace Hollowmere {

struct VipCapability;

// A ceremony uses two rows of one table: one gives the experience and the price of an hour, the
// other the duration.

/** Above 0: paper money; below 0: ingots. */
int64_t TrainingPrice(unsigned costRow, unsigned timeRow);
/** The experience that a buddy gains in an hour with a hero of that level. */
int32_t TrainingExperience(unsigned costRow, int heroLevel);
/** From this row on, both choices need a VIP level. */
constexpr unsigned kFirstHigherTraining = 3;
/** The reason why these rows can't be chosen; null when they can. The price and the buddy are
 *  checked separately. */
const char* TrainingObjection(unsigned costRow, unsigned timeRow, const VipCapability* vip);
/** Why that buddy can't be trained; null when it can. Level 0: there is no such buddy. */
const char* TraineeObjection(int buddyLevel, int heroLevel);

} // namespace Hollowmere
