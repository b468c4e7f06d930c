/*
 * Answers the engine's questions about the device with the help of SDL, the environment and the
 * local file system. The constructor settles the data folder and makes the subfolders that
 * downloadPath and externalStorage name.
 */
#include "host/desktop_device.h"

#include "engine/notices.h"
#include "framework/log.h"
#include "framework/path.h"
#include "framework/translation.h"

#include <SDL.h>
#include <cstdlib>
#include <filesystem>

namespace host {

namespace {

std::string UsersFolder() {
    const char* data = getenv("XDG_DATA_HOME");
    // A relative XDG_DATA_HOME is ignored, and HOME decides.
    if (data && *data == '/') return std::string(data) + "/hollowmere";
    const char* home = getenv("HOME");
    return std::string(home ? home : ".") + "/.local/share/hollowmere";
}

} // namespace

DesktopDevice::DesktopDevice(const std::string& dataFolder, const std::string& package)
    : dataFolder_(std::filesystem::absolute(dataFolder.empty() ? UsersFolder() : dataFolder)),
      package_(package) {
    // The path methods append names directly: "/data" must become "/data/" to give
    // "/data/download/".
    if (dataFolder_.back() != '/') dataFolder_ += '/';
    for (const pane::XString& folder : {downloadPath(), externalStorage()})
        if (!_pyxFileMakeSurePathExists(folder)) PYX::Log("Can't make '%s'", folder.c_str());
}

int DesktopDevice::batteryState() {
    constexpr int kCharging = 2, kDischarging = 3;
    // Any other state, even unknown or without a battery, counts as charging.
    const bool onBattery = SDL_GetPowerInfo(nullptr, nullptr) == SDL_POWERSTATE_ON_BATTERY;
    return (onBattery ? kDischarging : kCharging) << 8;
}

pane::XString DesktopDevice::clipboardText() {
    char* text = SDL_GetClipboardText();
    // The text belongs to SDL's allocator, so it is copied before SDL_free.
    const pane::XString copy(text);
    SDL_free(text);
    return copy;
}

void DesktopDevice::showWirelessSettings() {
    PYX::Log("Use the network settings of the desktop");
}

void DesktopDevice::installPackage(const char* path) {
    pane::showMessageBox(PYX::FormatTranslated("新版本的安装包在这里：\n%s", path), TR("更  新"));
}

} // namespace host
