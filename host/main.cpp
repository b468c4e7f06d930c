/*
 * Starts the game in a desktop window. It reads the options, installs the device and the activity,
 * checks the folders, sets the servers and then runs the window until it ends. Device and activity
 * come first, because the later steps work with them. The exit code is 2 for wrong arguments, 1 if
 * the game could not start or run, and 0 otherwise.
 */
#include "Classes/update/update_records.h"
#include "engine/audio.h"
#include "engine/texture.h"
#include "framework/path.h"
#include "host/desktop_activity.h"
#include "host/desktop_device.h"
#include "host/servers.h"
#include "host/window.h"
#include "jni/renderer.h"

#include <algorithm>
#include <cerrno>
#include <cstdio>
#include <cstring>
#include <filesystem>
#include <stdexcept>
#include <unistd.h>

namespace {

constexpr char kUsage[] =
    "usage: hollowmere [OPTION VALUE]...\n"
    "  --package PATH             the application package, an archive or a folder\n"
    "  --data FOLDER              where the game keeps its files\n"
    "  --size WIDTHxHEIGHT        of the window\n"
    "  --server-list ADDRESS:PORT where it asks for game servers, from now on\n"
    "  --updates URL              where it asks for updates, from now on\n";

// An empty text means that the option was not given. Only the size has its default here; main()
// fills in the package.
struct Options {
    std::string package, data, serverList, updates, size = "1280x720";
};

// The table refers to the fields of options, so storing a value there changes the caller's object.
// Arguments are taken in pairs: a lone "--size" gives count 2, and i + 1 == count rejects it. If
// an option is repeated, the last value counts.
bool Read(int count, char** arguments, Options& options) {
    const struct {
        std::string_view name;
        std::string& value;
    } known[] = {{"--package", options.package},
                 {"--data", options.data},
                 {"--size", options.size},
                 {"--server-list", options.serverList},
                 {"--updates", options.updates}};
    for (int i = 1; i < count; i += 2) {
        const auto* option =
            std::find_if(std::begin(known), std::end(known),
                         [&](const auto& each) { return each.name == arguments[i]; });
        if (option == std::end(known) || i + 1 == count) return false;
        option->value = arguments[i + 1];
    }
    return true;
}

/** The game unpacks each version once. During development the package changes without a new
 *  version, so the data of an older package are removed. */
void ForgetOlderPackage(pane::Device& device) {
    namespace fs = std::filesystem;
    const fs::path marker = (device.downloadPath() + Hollowmere::FirstRunMarker()).c_str();
    std::error_code missing;
    const auto prepared = fs::last_write_time(marker, missing);
    // Without a marker there is nothing to remove. If the package's time can't be read, the call
    // returns the smallest possible time, so the marker stays.
    if (!missing && prepared < fs::last_write_time(device.packagePath().c_str(), missing))
        fs::remove(marker, missing);
}

/** Else the player would only learn that no update server answers. */
bool CanWrite(pane::Device& device) {
    for (const auto& folder :
         {device.writablePath(), device.downloadPath(), device.externalStorage()}) {
        // A folder that doesn't exist fails here as well. The message takes its reason from errno,
        // so no other system call may come in between.
        if (access(folder, W_OK) == 0) continue;
        fprintf(stderr, "hollowmere: cannot write to %s: %s\n", folder.c_str(), strerror(errno));
        return false;
    }
    return true;
}

bool Play(int width, int height) {
    host::Window window({float(width), float(height)});
    // The renderer gets the size that the window reports, which need not be the one asked for.
    const pane::Size size = window.size();
    const bool started = initRenderer(int(size.width), int(size.height));
    if (started) window.run();
    pane::Audio::close();
    pane::TextureStore::destroy(); // while the window's context exists
    return started;
}

} // namespace

int main(int count, char** arguments) {
    Options options;
    int width, height;
    // The order matters: width and height have values only if sscanf has found both. "800x600"
    // gives 2 and passes, "800" gives 1 and "800x0" has no height, so both lead to the usage text.
    if (!Read(count, arguments, options) ||
        sscanf(options.size.c_str(), "%dx%d", &width, &height) != 2 || width < 1 || height < 1) {
        fputs(kUsage, stderr);
        return 2;
    }
    if (options.package.empty())
        options.package = (_pyxFileGetModulePathA() + "/hollowmere.apk").c_str();

    // Both objects are installed by their address. They live in main() so that they outlast
    // everything Play() does.
    host::DesktopDevice device(options.data, options.package);
    pane::Device::install(&device);
    host::DesktopActivity activity;
    Hollowmere::Activity::install(&activity);
    if (!CanWrite(device)) return 1;
    if (!host::useServers(options.serverList, options.updates)) {
        fprintf(stderr, "hollowmere: '%s' is no ADDRESS:PORT\n", options.serverList.c_str());
        return 2;
    }
    ForgetOlderPackage(device);
    try {
        return Play(width, height) ? 0 : 1;
    } catch (const std::runtime_error& error) {
        fprintf(stderr, "hollowmere: %s\n", error.what());
        return 1;
    }
}
