#include "host/known_accounts.h"

#include "engine/device.h"
#include "framework/data_file.h"
#include "framework/path.h"

#include <filesystem>
#include <random>

namespace host {

namespace {

constexpr const char* kFile = "known.xml";

/** Random, because it is used as a password. */
pyx_singlebyte::XString RandomText() {
    std::random_device random;
    pyx_singlebyte::XString text;
    text.Format("%08x%08x%08x%08x", random(), random(), random(), random());
    return text;
}

} // namespace

KnownAccounts::KnownAccounts() : folder_(pane::Device::shared().writablePath() + "accounts/") {
    const XString path = folder_ + kFile;
    if (PYX::IsRegularFile(path)) Hollowmere::LoadXmlFromFile(document_, path, false, false);
    document_.set_Name("accounts");
}

/** Older versions have not saved the hero: then there may be one. */
bool KnownAccounts::hasHero(const char* element) const {
    const pyx_singlebyte::XmlNode* account = document_.FindFirstNode(element);
    if (!account || account->FindAttribValue("name").IsEmpty()) return false;
    const XString* hero = account->FindAttrib("hero");
    return !hero || !hero->IsEmpty();
}

KnownAccounts::Account KnownAccounts::quickAccount() {
    if (text("quick/name").IsEmpty()) {
        // The game server creates an account with such a name at its first login.
        document_.AddAttribEx("quick/name") = "quick-" + RandomText();
        document_.AddAttribEx("quick/password") = RandomText();
        document_.AddAttribEx("quick/hero") = "";
        save();
    }
    return {text("quick/name"), text("quick/password")};
}

/** A known hero stays known: on another server the same account may have none yet. */
void KnownAccounts::remember(const XString& account, const XString& hero) {
    if (isQuickAccount(account)) {
        if (!hero.IsEmpty() || quickHero().IsEmpty()) document_.AddAttribEx("quick/hero") = hero;
    } else {
        if (isDoubted_ && account == boundName()) document_.DelNode("quick", true);
        const bool hasOwnHero = hasHero("last") || (hasQuickHero() && !boundName().IsEmpty());
        if (!hero.IsEmpty() || !hasOwnHero) {
            document_.AddAttribEx("last/name") = account;
            document_.AddAttribEx("last/hero") = hero;
        }
    }
    isDoubted_ = false;
    save();
}

void KnownAccounts::bindQuickAccount(const XString& name) {
    document_.AddAttribEx("quick/bound") = name;
    if (lastName() == name) document_.DelNode("last", true); // the quick account leads there, too
    save();
}

void KnownAccounts::save() const {
    namespace fs = std::filesystem;
    std::error_code error;
    _pyxFileMakeSurePathExists(folder_);
    fs::permissions(folder_.c_str(), fs::perms::owner_all, error);
    if (!error) Hollowmere::SaveXmlToFile(document_, folder_ + kFile);
}

} // namespace host
