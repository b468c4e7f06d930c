#pragma once

#include "framework/xml_document.h"

#include <cstdint>
#include <map>

namespace Hollowmere {

using pyx_singlebyte::XmlNode;
using pyx_singlebyte::XString;

/** One patch: offered by an update server, or installed. */
struct versioninfo_tuple {
    int version = 0;
    int dependVersion = 0; // the patch that it builds on; 0 for none
    XString file;          // an address, or a path below the server's
    XString md5;

    bool isSameFile(const versioninfo_tuple& other) const {
        return version == other.version && file == other.file && md5 == other.md5;
    }
};

/** A newer client that an update server announces. */
struct ClientOffer {
    int version = 0;   // 0 when there is none
    XString url;       // an address, or a path below the server's
    XString marketUrl; // its page in a store
    XString md5;
};

/** What a version list offers to this client, now. */
struct UpdateOffers {
    ClientOffer client;
    std::map<int, versioninfo_tuple> patches;
};

UpdateOffers ReadVersionList(const XmlNode& list, const versioninfo_tuple& installed, int64_t now);

/** The next one on the way from the installed version to the newest patch; null when a patch on
 *  that way is missing. */
const versioninfo_tuple* ChoosePatch(const std::map<int, versioninfo_tuple>& patches,
                                     int installedVersion);

} // namespace Hollowmere
