#include "host/known_players.h"

#include "Classes/att/xml_fields.h"
#include "Classes/rules/account_names.h"
#include "engine/device.h"
#include "framework/data_file.h"
#include "framework/path.h"
#include "framework/translation.h"

#include <algorithm>
#include <filesystem>
#include <iterator>
#include <random>
#include <utility>

namespace host {

using pyx_singlebyte::XmlNode;
using pyx_singlebyte::XmlParse;

namespace {

constexpr const char* kFile = "known.xml";

/** Random, because it is used as a password. */
XString randomText() {
    std::random_device random;
    XString text;
    text.Format("%08x%08x%08x%08x", random(), random(), random(), random());
    return text;
}

bool isSame(const KnownPlayer& one, const KnownPlayer& other) {
    return (!one.pass.name.IsEmpty() && one.pass.name == other.pass.name) ||
           Hollowmere::AccountSimilarity(one.account, other.account);
}

/** Renames a file that can't be read, so that the next save doesn't overwrite it. */
bool keepAside(const XString& path) {
    namespace fs = std::filesystem;
    std::error_code error;
    fs::path aside = (path + ".damaged").c_str();
    for (int number = 2; fs::exists(aside, error); ++number)
        aside = (path + ".damaged").c_str() + std::to_string(number);
    fs::rename(path.c_str(), aside, error);
    return !error;
}

} // namespace

void KnownPlayer::SerializeXml(XmlNode& node, int load) {
    Hollowmere::XmlFields fields(node, load);
    fields("account", account);
    fields("hero", hero);
    fields("head", head);
    fields("level", level);
    fields("pass", pass.name);
    fields("password", pass.password);
    fields("serverName", server.name);
    fields("serverAddress", server.address);
}

KnownPlayers::KnownPlayers(GameServer server)
    : server_(std::move(server)), folder_(pane::Device::shared().writablePath() + "accounts/") {
    const XString path = folder_ + kFile;
    XmlParse document;
    if (!PYX::IsRegularFile(path)) return;
    if (!Hollowmere::LoadXmlFromFile(document, path, false, false))
        canSave_ = keepAside(path);
    else if (document.get_Name() == "accounts")
        readOlder(document);
    else
        Hollowmere::XmlFields(document, 1).Children("player", players_);
    separateServers();
}

/** Whoever may be of this server is offered here, too, and stays where he was. The server may have
 *  been renamed, or have got the address of another one. Older versions used the same account on
 *  all servers, so it may lead to a hero on each. */
void KnownPlayers::separateServers() {
    const std::vector<KnownPlayer> all = std::exchange(players_, {});
    const auto isHere = [this](const KnownPlayer& each) {
        return each.server.name == server_.name;
    };
    const auto mayBeHere = [this](const KnownPlayer& each) {
        return each.server.address.IsEmpty() || each.server.address == server_.address;
    };
    std::ranges::partition_copy(all, std::back_inserter(players_), std::back_inserter(elsewhere_),
                                isHere);
    for (const KnownPlayer& each : elsewhere_) {
        const auto isHim = [&each](const KnownPlayer& other) { return isSame(other, each); };
        if (mayBeHere(each) && std::ranges::none_of(players_, isHim)) players_.push_back(each);
    }
}

/** Older versions knew the account of the last login, and one that the device had made up. At first
 *  they did not save the heroes: then there may be one. */
void KnownPlayers::readOlder(const XmlNode& accounts) {
    const auto addWithHero = [this](const XmlNode& account, KnownPlayer player) {
        const XString* hero = account.FindAttrib("hero");
        player.hero = hero ? *hero : XString(TR("记住的角色"));
        add(player);
    };
    if (const XmlNode* quick = accounts.FindFirstNode("quick"))
        addWithHero(*quick,
                    {.account = quick->FindAttribValue("bound"),
                     .pass = {quick->FindAttribValue("name"), quick->FindAttribValue("password")}});
    if (const XmlNode* last = accounts.FindFirstNode("last"))
        addWithHero(*last, {.account = last->FindAttribValue("name")});
}

std::vector<KnownPlayer> KnownPlayers::listed() const {
    std::vector<KnownPlayer> listed;
    std::ranges::copy_if(players_, std::back_inserter(listed), &KnownPlayer::isListed);
    return listed;
}

KnownPlayer KnownPlayers::newcomer() const {
    const auto unused = std::ranges::find_if_not(players_, &KnownPlayer::isListed);
    if (unused != players_.end()) return *unused;
    // The game server creates an account with such a name at its first login.
    return {.pass = {"quick-" + randomText(), randomText()}};
}

void KnownPlayers::add(KnownPlayer player) {
    if (player.account.IsEmpty() && !player.pass) return;
    std::erase_if(players_, [&](const KnownPlayer& older) {
        if (!isSame(older, player)) return false;
        if (!player.pass) player.pass = older.pass;
        return true;
    });
    players_.insert(players_.begin(), std::move(player));
}

bool KnownPlayers::put(const KnownPlayer& player) {
    add(player);
    return save();
}

void KnownPlayers::dropPass(const KnownPlayer& player) {
    for (KnownPlayer& each : players_)
        if (isSame(each, player)) each.pass.password.Empty();
    save();
}

bool KnownPlayers::save() {
    if (!canSave_) return false;
    namespace fs = std::filesystem;
    std::error_code error;
    _pyxFileMakeSurePathExists(folder_);
    fs::permissions(folder_.c_str(), fs::perms::owner_all, error);
    if (error) return false;
    for (KnownPlayer& each : players_) each.server = server_;
    XmlNode document("players");
    Hollowmere::XmlFields(document, 0).Children("player", players_);
    Hollowmere::XmlFields(document, 0).Children("player", elsewhere_);
    XString text;
    document.ToString(text);
    return PYX::ReplaceFile(folder_ + kFile, {text.view()});
}

} // namespace host
