/*
 * Sends texts and calls between C++ and Java through a real Java VM and compares what arrives. The
 * Java side notes the calls it receives as text, and takeCalls() returns what was noted since its
 * last use, so an expectation covers just the calls after the one before. Other tests make calls
 * fail or read fixed answers about the device.
 */
#include "Classes/application/activity.h"
#include "engine/device.h"
#include "tests/jni/java_test.h"

namespace {

using Bridge = JavaTest;

TEST_F(Bridge, TextsCrossUnchanged) {
    // The emoji needs four bytes in UTF-8, which JNI's own modified UTF-8 doesn't allow. A cut
    // character becomes one replacement character for each of its leftover bytes.
    const std::pair<const char*, const char*> cases[] = {
        {"", ""}, {"abc", "abc"}, {"é 中文 📱", "é 中文 📱"}, {"cut \xE4\xB8", "cut \uFFFD\uFFFD"}};
    for (const auto& [sent, received] : cases)
        EXPECT_STREQ(java::text(env, java::string(env, sent)), received);
    // The first half of a surrogate pair has no form in UTF-8 without its second half.
    const jchar halfPair[] = {'a', 0xD83D, 'b'};
    EXPECT_STREQ(java::text(env, env->NewString(halfPair, 3)), "a\uFFFDb");
}

TEST_F(Bridge, PassesEachCallToTheActivity) {
    Hollowmere::Activity& activity = Hollowmere::Activity::shared();
    const Hollowmere::PaymentOrder order{"英雄", "key", 6, "a", nullptr, "c"};
    activity.ShowLoginDialog(0, 0, 2);
    activity.ShowChangePasswordDialog(2, 0, 1, "name");
    activity.ShowUserCenter();
    activity.PaymentAuth(order);
    activity.PaymentAuthEx(order, "gold");
    // Leaves no entry in the expected calls, so a null here must stop the call before Java.
    activity.PaymentAuthEx(order, nullptr);
    EXPECT_TRUE(activity.IABEnable());
    EXPECT_EQ(takeCalls(), "ShowLoginDialog(0, 0, 2) ShowChangePasswordDialog(2, 0, 1, name) "
                           "ShowUserCenter() PaymentAuth(英雄, key, 6, a, null, c) "
                           "PaymentAuthEx(英雄, key, 6, gold, a, null, c) IABEnable()");

    activity.LogoutGame(1);
    activity.PauseGame();
    activity.ReportRoleData(1, 0, "英雄", "7");
    activity.UpdateToken("a", "b");
    activity.NotifyRunMe("url", "device", "vy");
    activity.UpdateAppInMarket("");
    activity.UpdateAppInMarket("market");
    activity.SetAwardNotifyToken("英雄", "token");
    EXPECT_EQ(takeCalls(),
              "LogoutGame(1) PauseGame() ReportRoleData(1, 0, 英雄, 7) UpdateToken(a, b) "
              "NotifyRunMe(url, device, vy) UpdateAppInMarket(market) "
              "SetAwardNotifyToken(英雄, token)");
}

TEST_F(Bridge, SurvivesMissingMethodsAndExceptions) {
    Hollowmere::Activity::shared().StartPurchase();
    EXPECT_STREQ(DeviceUtil::getDeviceId(), "");                // throws
    EXPECT_EQ(java::call<int>(java::activity, "takeCalls"), 0); // answers a text
    // A pending exception would make most later JNI calls invalid.
    EXPECT_FALSE(env->ExceptionCheck());
    EXPECT_STREQ(java::call<pyx_singlebyte::XString>(java::Class{"missing"}, "any"), "");
}

TEST_F(Bridge, ReadsTheDeviceFromJava) {
    EXPECT_EQ(DeviceUtil::getNetState(), 2);
    EXPECT_EQ(DeviceUtil::getBatteryState(), 0x0500);
    EXPECT_STREQ(DeviceUtil::getDeviceDescript(), "📱 手机");
    EXPECT_STREQ(DeviceUtil::getClipboardText(), "");
    EXPECT_TRUE(DeviceUtil::isLowMemory());
    DeviceUtil::showWirelessSettings();
    DeviceUtil::installApk(nullptr);
    DeviceUtil::installApk("new.apk");
    EXPECT_EQ(takeCalls(), "showWirelessSettings() installApk(new.apk)");
}

} // namespace
