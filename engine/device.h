#pragma once

#include "framework/xstring.h"

namespace pane {

using pyx_singlebyte::XString;

/** The machine that the game runs on. One filling speaks to the Java activity, one is the desktop;
 *  whatever the other side lacks answers 0, false or an empty text. Folders end in a slash. */
class Device {
public:
    static Device& shared();
    static void install(Device* device); // not owned

    virtual ~Device() = default;
    virtual int netState() { return 0; } // 0 none, 1 wireless, others paid for by volume
    virtual int batteryState() { return 0; }
    virtual XString deviceId() { return {}; }
    virtual XString deviceDescription() { return {}; }
    virtual void showWirelessSettings() {}
    virtual XString clipboardText() { return {}; }
    virtual bool lowMemory() { return false; }
    /** Hands a verified package to the system's installer. The desktop only tells where it lies. */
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
