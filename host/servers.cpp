/*
 * Writes the chosen server list and update address into the client's configuration in the writable
 * folder. Settings already in that file are kept, since it is read, changed and saved again.
 */
#include "host/servers.h"

#include "engine/device.h"
#include "framework/data_file.h"
#include "framework/path.h"

namespace host {

namespace {

using pyx_singlebyte::XmlParse;
using pyx_singlebyte::XString;

bool read(XmlParse& document, const XString& path) {
    return PYX::IsRegularFile(path) &&
           Hollowmere::LoadXmlFromFile(document, path, false, false) != 0;
}

/** Without it, the title page takes a server from the new list. */
void forgetLastServer(const XString& folder) {
    const XString path = folder + "qk_profile.xml";
    XmlParse profile;
    if (!read(profile, path)) return;
    profile.DelNode("lastloginserver", false);
    Hollowmere::SaveXmlToFile(profile, path);
}

} // namespace

bool useServers(const std::string& list, const std::string& updates) {
    // The last colon separates the port, so "a:b:80" gives "a:b" and "80". A list without a colon
    // is refused before anything is written.
    const size_t colon = list.rfind(':');
    if (!list.empty() && colon == list.npos) return false;
    if (list.empty() && updates.empty()) return true;
    const XString folder = pane::Device::shared().writablePath();
    // This file replaces parts of the package's configuration.
    const XString path = folder + "config/qk_client.xml";
    XmlParse configuration;
    // The result doesn't matter: without a file, a new document is filled.
    read(configuration, path);
    configuration.set_Name("client");
    if (!list.empty()) {
        configuration.AddAttribEx("svrlist_net/address") = list.substr(0, colon).c_str();
        configuration.AddAttribEx("svrlist_net/port") = list.substr(colon + 1).c_str();
        forgetLastServer(folder);
    }
    if (!updates.empty()) configuration.AddAttribEx("Download/Url") = updates.c_str();
    // The folder must exist before the file can be saved in it.
    _pyxFileMakeSurePathExists(folder + "config/");
    Hollowmere::SaveXmlToFile(configuration, path);
    return true;
}

} // namespace host
