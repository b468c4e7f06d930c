#pragma once

#include "engine/device.h"

#include <string>

namespace host {

/** Replaces the phone on a desktop: it has a network connection, stores its files in one folder of
 *  the user, and never installs anything. */
class DesktopDevice : public pane::Device {
public:
    /** An empty data folder means the user's default one. */
    DesktopDevice(const std::string& dataFolder, const std::string& package);

    int netState() override { return 1; }
    int batteryState() override;
    pane::XString deviceDescription() override { return "Desktop"; }
    pane::XString clipboardText() override;
    void showWirelessSettings() override;
    void installPackage(const char* path) override;

    pane::XString downloadPath() override { return (dataFolder_ + "download/").c_str(); }
    pane::XString writablePath() override { return dataFolder_.c_str(); }
    pane::XString externalStorage() override { return (dataFolder_ + "packages/").c_str(); }
    pane::XString packagePath() override { return package_.c_str(); }
    pane::XString packageName() override { return "com.tallowbrook.hollowmere"; }

private:
    std::string dataFolder_;
    std::string package_;
};

} // namespace host
