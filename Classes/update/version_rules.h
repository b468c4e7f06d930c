#pragma once

#include "framework/xml_document.h"

#include <cstdint>
#include <map>

namespace Hollowmere {

using pyx_singlebyte::XmlNode;
using pyx_singlebyte::XString;

/** A patch that is offered or installed. */
struct versioninfo_tuple {
    int version = 0;
    int dependVersion = 0; // version of the patch that must be installed before; 0: none
    XString file;          // an address, or a path on the update server
    XString md5;

    bool isSameFile(const versioninfo_tuple& other) const {
        return version == other.version && file == other.file && md5 == other.md5;
    }
};

/** A newer client that an update server announces. */
struct ClientOffer {
    int version = 0;   // 0 when there is none
    XString url;       // an address, or a path on the update server
    XString marketUrl; // the client's page in a store
    XString md5;
};

/** The present offers of a version list for this client. */
struct UpdateOffers {
    ClientOffer client;
    std::map<int, versioninfo_tuple> patches;
};

UpdateOffers ReadVersionList(const XmlNode& list, const versioninfo_tuple& installed, int64_t now);

/** The next patch on the way from the installed version to the newest one; null when a patch on
 *  that way is missing. */
const versioninfo_tuple* ChoosePatch(const std::map<int, versioninfo_tuple>& patches,
                                     int installedVersion);

} // namespace Hollowmere
