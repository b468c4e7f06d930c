// Upgrades of buildings, and the new day.

#include "Classes/application/messages.h"
#include "Classes/netpkt/requests.h"
#include "Classes/rules/timers_rules.h"
#include "Classes/subject/home_subject.h"
#include "Classes/unit/hero_unit.h"
#include "framework/translation.h"

namespace Hollowmere {

namespace {

// Checks and requests upgrades of buildings, and handles the timers that end them or begin a day.
// Queues.Busy has one bit for each queue, and a building can rise only while an open queue is
// free. UpgradeBuilding sends the request, UpLev_HomeFunc raises the stored level, and
// OnTimerCallback frees the queue when its time is over. Listeners hear of these changes through
// tellHome.
constexpr int kLastQueue = 3;

} // namespace

HomeFuncClassify QVHomeSubject::GetOpenFuncByLevel(HomeMainFuncClassify building, int level) const {
    const QVHomeMainFuncUnit* unit = QueryMainFuncUnit(building);
    return unit ? unit->GetOpenFuncByLevel(level) : HomeFunc_None;
}

bool QVHomeSubject::TestAddToTimePool(TimePoolClassify queue) const {
    if (queue < TimePool_Building1 || queue > kLastQueue) return false;
    // Queue 2 is bit 1, so a Busy of 2 blocks that queue alone.
    if (!(Queues.Busy >> (queue - 1) & 1)) return true;
    // if there is a second queue, the caller tries that one
    return !(queue == TimePool_Building1 && Queues.SecondOpen) && refuse(TR("时间冷却中"));
}

bool QVHomeSubject::TestUpLev_HomeFunc(int building) const {
    const QVHomeMainFuncUnit* unit = QueryMainFuncUnit(building);
    if (!Owner || !unit || GetHomeFuncData(building) <= 0 || !unit->IsUpLevEnable()) return false;
    // The level before the upgrade is compared: with a hero of level 30, a building of 29 may
    // still rise to 30, but not beyond.
    if (int(unit->Level) >= Owner->get_Level()) return refuse(TR("功能等级不能超过角色等级"));
    // The hall is exempt, since it sets the limit for the others.
    if (building != Home_Hall && unit->Level >= Buildings[Home_Hall].Level)
        return refuse(TR("功能等级不能超过奈何厅等级"));
    // Money is checked first. If the first queue is busy and the second open, the first gives no
    // reason, so at most one refusal about the time is shown.
    return testPay(unit->GetUpLevCoinCost(), 0) &&
           (TestAddToTimePool(TimePool_Building1) ||
            (Queues.SecondOpen && TestAddToTimePool(TimePool_Building2)));
}

bool QVHomeSubject::UpgradeBuilding(int building) {
    return TestUpLev_HomeFunc(building) && Request::RaiseBuilding(building);
}

// Makes no tests of money, limits or queues; it only applies a rise and reports the level reached.
bool QVHomeSubject::UpLev_HomeFunc(int building) {
    if (!QueryMainFuncUnit(building)) return false;
    const uint32_t level = ++Buildings[size_t(building)].Level;
    tellHome(Home_BuildingRose, int(level), 0, {}, HomeMainFuncClassify(building));
    return true;
}

bool QVHomeSubject::OpenBuildRank() {
    if (Queues.SecondOpen) return refuse(TR("建筑队列2已经开启过了"));
    return canPay(0, kSecondQueuePrice) ? Request::Home(Home_SecondQueue, 0)
                                        : refuse(TR("你的元宝不足"));
}

void QVHomeSubject::OnTimerCallback(TimePoolClassify timer, int seconds, int) {
    if (timer == TimePool_Daily) {
        BeginDay();
        tellHome(Home_NewDay, 0, 0);
    } else if (timer >= TimePool_Building1 && timer <= kLastQueue && seconds < 1) {
        const int32_t queue = 1 << (timer - 1);
        // A queue that is already free is left alone, so repeated calls do not report it again.
        // For timer 2 the bit is 1 << 1 = 2.
        if (!(Queues.Busy & queue)) return;
        Queues.Busy &= ~queue;
        tellHome(Home_Queues, timer, 0);
    }
}

} // namespace Hollowmere
