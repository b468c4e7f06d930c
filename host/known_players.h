#pragma once

#include "framework/xml_document.h"

#include <vector>

namespace host {

using pyx_singlebyte::XString;

/** An account that the device has made up, so that a player enters without a question. He doesn't
 *  know its name and password. */
struct Pass {
    XString name, password; // without a password it leads nowhere any more

    explicit operator bool() const { return !password.IsEmpty(); }
};

/** Where a hero lives. */
struct GameServer {
    XString name, address; // with the port
};

struct KnownPlayer {
    XString account; // with which he logs in; empty if he has none
    XString hero;    // empty if he has none yet
    XString head{};  // his picture; empty if it isn't known
    int level = 0;
    Pass pass;
    GameServer server{};

    /** Others have only tried to begin. */
    bool isListed() const { return !account.IsEmpty() || !hero.IsEmpty(); }
    void SerializeXml(pyx_singlebyte::XmlNode& node, int load);
};

/** Who has played on this device on one of the servers, saved as the login service of a phone
 *  would do it. Those of other servers are only kept in the file.
 *
 *  Create it anew for each use, because the user may have opened the game twice. The file contains
 *  the passes, so only the user can read its folder. Other passwords are not saved. */
class KnownPlayers {
public:
    explicit KnownPlayers(GameServer server);

    /** The newest first. */
    std::vector<KnownPlayer> listed() const;
    /** Somebody with a pass that nobody has used to play. It may be new, so save it with `put`
     *  before the first login: nothing else would lead to his hero. */
    KnownPlayer newcomer() const;

    /** Puts the player in the first place. Entries with the same account or pass are replaced; he
     *  gets their pass if he has none. Returns whether this was saved. */
    bool put(const KnownPlayer& player);
    /** The server does not accept the pass of this player any more. */
    void dropPass(const KnownPlayer& player);

private:
    void readOlder(const pyx_singlebyte::XmlNode& accounts);
    void separateServers();
    void add(KnownPlayer player);
    bool save();

    const GameServer server_;
    const XString folder_;
    std::vector<KnownPlayer> players_, elsewhere_;
    bool canSave_ = true;
};

} // namespace host
