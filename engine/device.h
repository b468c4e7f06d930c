#pragma once

#include "framework/xstring.h"

namespace pane {

using pyx_singlebyte::XString;

/** The machine that the game runs on: one implementation for Android's Java activity, one for the
 *  desktop. What the platform lacks returns 0, false or an empty text. Folders end in a slash. */
class Device {
public:
    static Device& shared();
    static void install(Device* device); // not owned

    virtual ~Device() = default;
    /** 0: none; bit 0 set: Wi-Fi; other values: mobile data, which costs money. */
    virtual int netState() { return 0; }
    virtual int batteryState() { return 0; }
    virtual XString deviceId() { return {}; }
    virtual XString deviceDescription() { return {}; }
    virtual void showWirelessSettings() {}
    virtual XString clipboardText() { return {}; }
    virtual bool lowMemory() { return false; }
    /** Passes a verified package to the system's installer. The desktop only shows its path. */
    virtual void installPackage(const char* path) {}

    virtual XString downloadPath() { return {}; }
    virtual XString writablePath() { return {}; }
    virtual XString externalStorage() { return {}; }
    virtual XString packagePath() { return {}; }
    virtual XString packageName() { return {}; }
};

} // namespace pane

namespace DeviceUtil {
int getNetState();
int getBatteryState();
pyx_singlebyte::XString getDeviceId();
pyx_singlebyte::XString getDeviceDescript();
void showWirelessSettings();
pyx_singlebyte::XString getClipboardText();
bool isLowMemory();
void installApk(const char* path);
} // namespace DeviceUtil
