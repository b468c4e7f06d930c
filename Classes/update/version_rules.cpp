#include "Classes/update/version_rules.h"

#include "Classes/rules/client_identity.h"
#include "framework/log.h"
#include "framework/xml_values.h"

#include <algorithm>
#include <cstdlib>

namespace Hollowmere {

namespace {

constexpr int kClient = ClientIdentity::kClientVersion;

int NumberOf(const XmlNode& entry, const char* attribute) {
    return atoi(entry.FindAttribValue(attribute));
}

/** The version of a patch; 0 when the entry is no patch, or none for this client. */
int PatchVersion(const XmlNode& entry) {
    constexpr int kConditional = -1;
    const int version = NumberOf(entry, "Ver");
    if (version != kConditional) return version;
    const bool fits = NumberOf(entry, "MinClientVersion") <= kClient &&
                      NumberOf(entry, "MaxClientVersion") >= kClient;
    return fits ? NumberOf(entry, "Version") : 0;
}

/** An invalid date is negative, and as an unsigned number later than all others: an entry with an
 *  invalid beginning never begins, one with an invalid end never ends. */
bool IsValidAt(const XmlNode& entry, int64_t now) {
    const auto timeOf = [&entry](const char* attribute) {
        return uint64_t(
            PropertyGridEditor::DateConvert<>::FromString(entry.FindAttribValue(attribute)));
    };
    const uint64_t end = timeOf("End");
    return timeOf("Begin") <= uint64_t(now) && (end >= uint64_t(now) || end == 0);
}

} // namespace

UpdateOffers ReadVersionList(const XmlNode& list, const versioninfo_tuple& installed, int64_t now) {
    UpdateOffers offers;
    for (const XmlNode* entry : list.Elements()) {
        const int clientVersion = NumberOf(*entry, "ClientVersion");
        if (clientVersion > std::max(kClient, offers.client.version)) {
            offers.client = {clientVersion, entry->FindAttribValue("ClientUrl"),
                             entry->FindAttribValue("MarketUrl"), entry->FindAttribValue("MD5")};
            continue;
        }
        const versioninfo_tuple patch{PatchVersion(*entry), NumberOf(*entry, "DependVersion"),
                                      entry->FindAttribValue("File"),
                                      entry->FindAttribValue("MD5")};
        if (patch.version <= 0 || patch.version < installed.version || !IsValidAt(*entry, now) ||
            patch.dependVersion >= patch.version || patch.file.IsEmpty())
            continue;
        // Of entries with equal versions, the last one is used; otherwise both would be installed
        // alternately for ever.
        offers.patches[patch.version] = patch;
    }
    const auto same = offers.patches.find(installed.version);
    if (same != offers.patches.end() && same->second.isSameFile(installed))
        offers.patches.erase(same);
    for (const auto& [version, patch] : offers.patches)
        PYX::Log(" need update ver:%d  strFile:%s", version, patch.file.c_str());
    offers.client.url.Replace("$PLATFORM$", ClientIdentity::kChannel);
    return offers;
}

const versioninfo_tuple* ChoosePatch(const std::map<int, versioninfo_tuple>& patches,
                                     int installedVersion) {
    if (patches.empty()) return nullptr;
    auto patch = std::prev(patches.end());
    while (patch != patches.end()) {
        const int needed = patch->second.dependVersion;
        if (needed <= 0 || needed <= installedVersion) return &patch->second;
        patch = patches.find(needed);
    }
    return nullptr;
}

} // namespace Hollowmere
