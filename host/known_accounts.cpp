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

KnownAccounts::XString KnownAccounts::ownName() const {
    return lastWasQuick() ? document_.FindAttribValueEx("quick/bound") : lastName();
}

void KnownAccounts::bindQuickAccount(const XString& name) {
    document_.AddAttribEx("quick/bound") = name;
    save();
}

void KnownAccounts::rememberName(const XString& name) {
    if (lastName() == name || isQuickAccount(name)) return;
    document_.AddAttribEx("last/name") = name;
    save();
}

KnownAccounts::Account KnownAccounts::quickAccount() {
    Account account{document_.FindAttribValueEx("quick/name"),
                    document_.FindAttribValueEx("quick/password")};
    if (account.name.IsEmpty()) {
        // The game server creates an account with such a name at its first login.
        account = {"quick-" + RandomText(), RandomText()};
        document_.AddAttribEx("quick/name") = account.name;
        document_.AddAttribEx("quick/password") = account.password;
    }
    document_.AddAttribEx("last/name") = "";
    save();
    return account;
}

void KnownAccounts::save() const {
    namespace fs = std::filesystem;
    std::error_code error;
    _pyxFileMakeSurePathExists(folder_);
    fs::permissions(folder_.c_str(), fs::perms::owner_all, error);
    if (!error) Hollowmere::SaveXmlToFile(document_, folder_ + kFile);
}

} // namespace host
