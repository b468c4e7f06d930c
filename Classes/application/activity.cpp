/*
 * Keeps the installed Activity, with a plain one in its place so that shared() always has an
 * object to return.
 */
#include "Classes/application/activity.h"

#include "engine/loop.h"
#include "engine/notices.h"
#include "framework/translation.h"

namespace Hollowmere {

namespace {
Activity none;
Activity* installed = &none;
} // namespace

Activity& Activity::shared() {
    return *installed;
}

void Activity::install(Activity* activity) {
    installed = activity ? activity : &none;
}

void ShowUserCenter() {
    pane::Loop::shared().setFrameInterval(0.5);
    Activity::shared().ShowUserCenter();
}

void _IAP_startPurchase() {
    // The plain Activity answers false, so without an installed one the player gets the message.
    if (Activity::shared().IABEnable())
        Activity::shared().StartPurchase();
    else
        pane::showMessageBox(TR("您不能使用应用内购买"), TR("提 示"));
}

} // namespace Hollowmere
