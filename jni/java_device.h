#pragma once

#include "engine/device.h"
#include "jni/java.h"

/** The phone: its properties and services, which are only available in Java. */
class JavaDevice : public pane::Device {
public:
    using XString = pane::XString;

    static JavaDevice& shared();

    void setFolders(const XString& download, const XString& storage);

    int netState() override { return java::call<int>(java::helper, "getNetState"); }
    int batteryState() override { return java::call<int>(java::helper, "getBatteryState"); }
    XString deviceId() override { return java::call<XString>(java::helper, "getDeviceId"); }
    XString deviceDescription() override {
        return java::call<XString>(java::helper, "getDeviceDescription");
    }
    void showWirelessSettings() override { java::call(java::helper, "showWirelessSettings"); }
    XString clipboardText() override {
        return java::call<XString>(java::helper, "getClipboardText");
    }
    bool lowMemory() override { return java::call<bool>(java::helper, "isLowMemory"); }
    void installPackage(const char* path) override { java::call(java::helper, "installApk", path); }

    XString downloadPath() override { return download_; }
    XString externalStorage() override { return storage_; }
    XString packagePath() override { return java::call<XString>(java::helper, "getPackagePath"); }
    XString packageName() override { return java::call<XString>(java::helper, "getPackageName"); }

private:
    XString download_, storage_;
};
