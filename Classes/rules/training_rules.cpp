/*
 * Calculates the price and yield of a buddy's training and checks the choice of rows and buddy.
 * The calculations give 0 when a row can't be found, so that 0 is no proof of a valid choice;
 * TrainingObjection tests the row numbers strictly.
 */
#include "Classes/rules/training_rules.h"

#include "Classes/att/attribute_content.h"

namespace Hollowmere {

int64_t TrainingPrice(unsigned costRow, unsigned timeRow) {
    const auto* cost = RowOrLast(theAtt.Buddy_Train_Data, int(costRow));
    const auto* time = RowOrLast(theAtt.Buddy_Train_Data, int(timeRow));
    // The sign of HourPrice selects the currency: 8 hours at -5 make -40, which means 40 ingots.
    return cost && time ? int64_t(time->Hours) * cost->HourPrice : 0;
}

int32_t TrainingExperience(unsigned costRow, int heroLevel) {
    const auto* cost = RowOrLast(theAtt.Buddy_Train_Data, int(costRow));
    const HeroLevelTable* level = RowOrLast(theAtt.HeroLevels, heroLevel);
    return cost && level ? int32_t(int64_t(cost->ExpRate) * level->TrainExp / 100) : 0;
}

const char* TrainingObjection(unsigned costRow, unsigned timeRow, const VipCapability* vip) {
    const size_t rows = theAtt.Buddy_Train_Data.size();
    if (costRow >= rows || timeRow >= rows) return "无法获得供奉数据";
    const bool isHigher = costRow >= kFirstHigherTraining || timeRow >= kFirstHigherTraining;
    // An unknown VIP capability counts as one without the right.
    return isHigher && !(vip && vip->HigherTraining) ? "VIP等级不足" : nullptr;
}

const char* TraineeObjection(int buddyLevel, int heroLevel) {
    if (buddyLevel <= 0) return "无效的鬼仆";
    // Equal levels are refused too: a hero of level 30 can train a buddy of level 29, not 30.
    return buddyLevel < heroLevel ? nullptr : "只能供奉等级比主角低的鬼仆";
}

} // namespace Hollowmere
