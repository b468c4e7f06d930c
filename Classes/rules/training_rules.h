#pragma once

#include <cstdint>

namespace Hollowmere {

struct VipCapability;

// A ceremony takes two rows of one table: one tells how much is learned and what an hour costs, the
// other how long it lasts.

/** Above 0 it is paid in paper money, below in ingots. */
int64_t TrainingPrice(unsigned costRow, unsigned timeRow);
/** What a buddy learns in an hour from a hero of that level. */
int32_t TrainingExperience(unsigned costRow, int heroLevel);
/** From this row on both need a VIP level. */
constexpr unsigned kFirstHigherTraining = 3;
/** Why there can be no such ceremony; null when there can. The price comes later, and so does who
 *  it is for. */
const char* TrainingObjection(unsigned costRow, unsigned timeRow, const VipCapability* vip);
/** Why that buddy can't be trained; null when it can. A level of 0: there is no such buddy. */
const char* TraineeObjection(int buddyLevel, int heroLevel);

} // namespace Hollowmere
