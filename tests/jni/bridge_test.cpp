#include "engine/device.h"
#include "jni/java_activity.h"
#include "jni/java_device.h"

#include <gtest/gtest.h>

extern "C" jint JNI_OnLoad(JavaVM* vm, void*);

/** Java finds the library in this very program, and asks such libraries for a later version. */
extern "C" JNIEXPORT jint JNICALL JNI_OnLoad_hollowmere(JavaVM* vm, void* reserved) {
    EXPECT_EQ(JNI_OnLoad(vm, reserved), 0x00010004);
    return JNI_VERSION_1_8;
}

/** A Java VM is never taken down whole. */
extern "C" const char* __lsan_default_suppressions() {
    return "leak:libjvm.so\nleak:libjava.so\nleak:libjli.so\nleak:libzip.so";
}

namespace {

/** A Java VM with the stand-ins for the activity and its helpers. */
class Bridge : public testing::Test {
protected:
    static void SetUpTestSuite() {
        JavaVMOption options[] = {{const_cast<char*>("-Djava.class.path=" JAVA_CLASSES), nullptr},
                                  {const_cast<char*>("-Xcheck:jni"), nullptr},
                                  {const_cast<char*>("-Xrs"), nullptr}};
        JavaVMInitArgs arguments{JNI_VERSION_1_8, int(std::size(options)), options, JNI_FALSE};
        JavaVM* vm;
        ASSERT_EQ(JNI_CreateJavaVM(&vm, reinterpret_cast<void**>(&env), &arguments), JNI_OK);
        // The first use of the class loads the library.
        env->GetStaticMethodID(env->FindClass(java::activity.name), "takeCalls",
                               "()Ljava/lang/String;");
        ASSERT_TRUE(java::activity.reference);
    }

    static std::string takeCalls() {
        return java::call<pyx_singlebyte::XString>(java::activity, "takeCalls").c_str();
    }

    static JNIEnv* env;
};

JNIEnv* Bridge::env;

TEST_F(Bridge, TextsCrossUnchanged) {
    const std::pair<const char*, const char*> cases[] = {
        {"", ""}, {"abc", "abc"}, {"é 中文 📱", "é 中文 📱"}, {"cut \xE4\xB8", "cut \uFFFD\uFFFD"}};
    for (const auto& [sent, received] : cases)
        EXPECT_STREQ(java::text(env, java::string(env, sent)), received);
    const jchar halfPair[] = {'a', 0xD83D, 'b'};
    EXPECT_STREQ(java::text(env, env->NewString(halfPair, 3)), "a\uFFFDb");
}

TEST_F(Bridge, TheActivityHearsEachCall) {
    Hollowmere::Activity& activity = Hollowmere::Activity::shared();
    const Hollowmere::PaymentOrder order{"英雄", "key", 6, "a", nullptr, "c"};
    activity.ShowLoginDialog(0, 0, 2);
    activity.ShowChangePasswordDialog(2, 0, 1, "name");
    activity.ShowUserCenter();
    activity.PaymentAuth(order);
    activity.PaymentAuthEx(order, "gold");
    activity.PaymentAuthEx(order, nullptr);
    EXPECT_TRUE(activity.IABEnable());
    EXPECT_EQ(takeCalls(), "ShowLoginDialog(0, 0, 2) ShowChangePasswordDialog(2, 0, 1, name) "
                           "ShowUserCenter() PaymentAuth(英雄, key, 6, a, null, c) "
                           "PaymentAuthEx(英雄, key, 6, gold, a, null, c) IABEnable()");

    activity.LogoutGame(1);
    activity.ReportRoleData(1, 0, "英雄", "7");
    activity.UpdateToken("a", "b");
    activity.NotifyRunMe("url", "device", "vy");
    activity.UpdateAppInMarket("");
    activity.UpdateAppInMarket("market");
    activity.SetAwardNotifyToken("英雄", "token");
    EXPECT_EQ(takeCalls(), "LogoutGame(1) ReportRoleData(1, 0, 英雄, 7) UpdateToken(a, b) "
                           "NotifyRunMe(url, device, vy) UpdateAppInMarket(market) "
                           "SetAwardNotifyToken(英雄, token)");
}

TEST_F(Bridge, SurvivesMissingMethodsAndExceptions) {
    Hollowmere::Activity::shared().StartPurchase();
    Hollowmere::Activity::shared().PauseGame();
    EXPECT_EQ(java::call<int>(java::activity, "takeCalls"), 0); // answers a text
    EXPECT_FALSE(env->ExceptionCheck());
    EXPECT_STREQ(java::call<pyx_singlebyte::XString>(java::Class{"missing"}, "any"), "");
}

TEST_F(Bridge, TheDeviceAnswersFromJava) {
    EXPECT_EQ(DeviceUtil::getNetState(), 2);
    EXPECT_EQ(DeviceUtil::getBatteryState(), 0x0500);
    EXPECT_STREQ(DeviceUtil::getDeviceId(), "");
    EXPECT_STREQ(DeviceUtil::getDeviceDescript(), "📱 手机");
    EXPECT_STREQ(DeviceUtil::getClipboardText(), "");
    EXPECT_TRUE(DeviceUtil::isLowMemory());
    DeviceUtil::showWirelessSettings();
    DeviceUtil::installApk(nullptr);
    DeviceUtil::installApk("new.apk");
    EXPECT_EQ(takeCalls(), "showWirelessSettings() installApk(new.apk)");
}

} // namespace
