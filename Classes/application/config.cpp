/*
 * Builds the configuration from one required file and up to three optional ones, and keeps the
 * player's profile in a separate file in the writable folder. initializeConfig ends by starting
 * the thread for the language, so waitForLanguage must come before work that depends on it.
 * Changes of the profile stay in memory until saveProfile writes them.
 */
#include "Classes/application/config.h"

#include "Classes/application/content.h"
#include "Classes/application/login.h"
#include "Classes/files/assemble_manager.h"
#include "engine/file_utils.h"
#include "framework/data_file.h"
#include "framework/path.h"
#include "framework/translation.h"

#include <cstdio>
#include <cstdlib>

namespace Hollowmere {

namespace {

XString profilePath() {
    const XString joined =
        _pyxFileGetFullPathA(FileUtils::sharedFileUtils()->getWritablePath(), "qk_profile.xml");
    return _pyxFileFixupPathExA(joined, false);
}

} // namespace

XString GameConfig::get_VersionText() {
    // The last two parts have two decimal digits each: 10203 is shown as 1.2.3.
    return PYX::FormatTranslated("版本号: %d.%d.%d", kClientVersion / 10000,
                                 kClientVersion / 100 % 100, kClientVersion % 100);
}

bool GameConfig::initializeConfig() {
    // The worker thread may still be reading the language of an earlier configuration.
    languageLoader_.Join();
    config_.Clear();
    if (!LoadXmlFromFile(config_, "config/qk_client.xml", true, true)) return false;

    const XString downloads =
        _pyxFileFixupPathExA(FileUtils::sharedFileUtils()->getDownloadPath().front(), false);
    XString channelFile;
    channelFile.Format("config/qk_client_%s.xml", kChannel);
    // Merged in this order, each into the result so far; one that can't be loaded is skipped. The
    // second is in a config folder beside the download folder.
    const XString overlays[] = {channelFile,
                                _pyxFileGetFullPathA(downloads, "../config/qk_client.xml"),
                                "config/qk_client_game.xml"};
    for (const XString& path : overlays) {
        XmlParse overlay;
        if (LoadXmlFromFile(overlay, path, false, true)) config_.Merge(overlay);
    }
    GameContent::shared()->get_AssembleManager()->Initialize("config/qk_assemble.xml");

    // This is a reference into config_, so the default is also what get_ConfigText finds later.
    XString& language = config_.AddAttrib("language");
    if (language.IsEmpty()) language = "chs";
    // The thread gets its own copy of the language and does not touch config_.
    languageLoader_.Start([language] { __language_initialize(language); });
    return true;
}

void GameConfig::loadProfile() {
    const XString path = profilePath();
    if (!LoadXmlFromFile(profile_, path, false, true)) {
        profile_.Clear();
        // An unreadable file is renamed, so that the next save does not overwrite it and it can be
        // repaired by hand.
        if (PYX::IsRegularFile(path)) rename(path, path + ".damaged");
    }
    lowEnergy_ = get_ProfileNumber("set_up/low_energy") != 0;
}

int GameConfig::get_ProfileNumber(const char* key) const {
    // A text that does not begin with a number counts as 0.
    return atoi(profile_.FindAttribValueEx(key));
}

bool GameConfig::saveProfile() {
    profile_.set_Name("profile");
    // Comes before the flag is cleared and the file is written, so that whatever it changes in the
    // profile is part of this save and does not cause another.
    GameLogin::shared()->keepLastServer();
    isProfileChanged_ = false;
    SaveXmlToFile(profile_, profilePath());
    return true;
}

void GameConfig::set_LowEnergyModel(bool on) {
    lowEnergy_ = on;
    set_ProfileText("set_up/low_energy", on ? "1" : "0");
}

} // namespace Hollowmere
