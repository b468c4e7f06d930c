/*
 * Keeps the one device that the program talks to and passes the `DeviceUtil` functions on to it.
 * Until a platform installs its own, an inert default answers, so callers need no null check.
 */
#include "engine/device.h"

namespace pane {

namespace {
Device nothing;
Device* installed = &nothing;
} // namespace

Device& Device::shared() {
    return *installed;
}

// The caller keeps ownership, so the device must outlive its use; null brings the default back.
void Device::install(Device* device) {
    installed = device ? device : &nothing;
}

} // namespace pane

namespace DeviceUtil {

int getNetState() {
    return pane::Device::shared().netState();
}

int getBatteryState() {
    return pane::Device::shared().batteryState();
}

pyx_singlebyte::XString getDeviceId() {
    return pane::Device::shared().deviceId();
}

pyx_singlebyte::XString getDeviceDescript() {
    return pane::Device::shared().deviceDescription();
}

void showWirelessSettings() {
    pane::Device::shared().showWirelessSettings();
}

pyx_singlebyte::XString getClipboardText() {
    return pane::Device::shared().clipboardText();
}

bool isLowMemory() {
    return pane::Device::shared().lowMemory();
}

void installApk(const char* path) {
    if (path) pane::Device::shared().installPackage(path);
}

} // namespace DeviceUtil
