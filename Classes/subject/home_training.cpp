// The ceremony that trains one buddy for some hours.

#include "Classes/application/messages.h"
#include "Classes/att/attribute_content.h"
#include "Classes/netpkt/home_records.h"
#include "Classes/netpkt/requests.h"
#include "Classes/rules/training_rules.h"
#include "Classes/subject/home_subject.h"
#include "Classes/unit/hero_unit.h"
#include "Classes/unit/vip.h"
#include "framework/translation.h"

namespace Hollowmere {

// Checks, requests and records the training of one buddy. Starting and stopping only send
// requests; the Training record changes when the server's messages reach BuddyTrain_OnStarted and
// onTrainingData. A start is tested in full before its request goes out, and each objection is
// told to the player as the test fails, except for a missing owner or a zero buddy.
bool QVHomeSubject::BuddyTrain_TestStartTrain(const _GUID& buddy, unsigned costRow,
                                              unsigned timeRow, bool payIngots) const {
    if (!Owner || !buddy) return false;
    // A recorded ceremony blocks a new one only while its buddy still exists, so the record of a
    // dismissed buddy gets through to BuddyTrain_StartTrain, which ends it.
    if (Training.Buddy && Owner->get_EquipableUnit(Training.Buddy))
        return refuse(TR("请先结束当前的供奉仪式"));
    if (!timers()) return refuse(TR("无时间数据"));
    if (const char* reason = TrainingObjection(costRow, timeRow, VipOf(Owner)))
        return refuse(TR(reason));
    const auto unit = Owner->get_EquipableUnit(buddy);
    if (const char* reason = TraineeObjection(unit ? unit->get_Level() : 0, Owner->get_Level()))
        return refuse(TR(reason));
    const int64_t price = TrainingPrice(costRow, timeRow);
    // A negative price is in ingots: -20 means 20 ingots. Without payIngots the ingots are not
    // tested and the answer is yes.
    if (price < 0) return !payIngots || testPay(0, -price);
    return testPay(price, 0);
}

/** A ceremony of a buddy that was dismissed is ended first. */
bool QVHomeSubject::BuddyTrain_StartTrain(const _GUID& buddy, unsigned costRow, unsigned timeRow) {
    if (!BuddyTrain_TestStartTrain(buddy, costRow, timeRow, true)) return false;
    if (Training.Buddy) BuddyTrain_StopTrain();
    return Request::TrainBuddy(costRow, timeRow, buddy);
}

bool QVHomeSubject::BuddyTrain_StopTrain() {
    return Training.Buddy ? Request::HomeForFree(Home_TrainingEnded, 0)
                          : refuse(TR("没有正在进行的供奉仪式"));
}

void QVHomeSubject::BuddyTrain_OnStarted(const _GUID& buddy, unsigned costRow, unsigned timeRow) {
    const BuddyTrainAttribute* time = RowOrLast(theAtt.Buddy_Train_Data, int(timeRow));
    // The row of the time comes before that of the cost here, the reverse of the parameters.
    // Seconds are rounded down to whole minutes, so 5430 become 90; without a row the minutes are
    // 0.
    Training = {buddy, timeRow, costRow, time ? uint32_t(time->Seconds / 60) : 0};
    tellHome(Home_TrainingBegan, int(costRow), int(timeRow));
    if (const auto unit = Owner ? Owner->get_EquipableUnit(buddy) : nullptr)
        inform(PYX::FormatTranslated("开始举行%s的供奉仪式", unit->get_Name().c_str()));
}

bool QVHomeSubject::onTrainingData(HomeFuncEvent event, uint32_t value) {
    if (event == Home_TrainingMinutes) {
        Training.Minutes = value;
        return true;
    }
    // False lets OnSynchClientData go on to refuse an event that no topic knows; true makes it
    // announce the change.
    if (event != Home_TrainingEnded) return false;
    if (timers()) timers()->DelTimer(TimePool_BuddyTrain);
    // The buddy must be looked up before the record is cleared below, or its name could not be
    // shown.
    const auto unit = Owner && Training.Buddy ? Owner->get_EquipableUnit(Training.Buddy) : nullptr;
    if (unit) inform(PYX::FormatTranslated("%s的供奉仪式结束了", unit->get_Name().c_str()));
    Training = {};
    return true;
}

} // namespace Hollowmere
