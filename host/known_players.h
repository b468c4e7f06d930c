#pragma once

#include "framework/xml_document.h"

#include <vector>

namespace host {

using pyx_singlebyte::XString;

/** An account that the device has made up, so that a player enters without a question. He doesn't
 *  know its name and password. */
struct Pass {
    XString name, password; // empty: none
    XString server{};       // for which it was made

    explicit operator bool() const { return !name.IsEmpty(); }
};

struct KnownPlayer {
    XString account; // with which he logs in; empty if he has none
    XString hero;    // empty if he has none yet
    /** The hero was only requested. The answer may have been lost, so he may exist. */
    bool isHeroAwaited = false;
    XString head{}; // his picture; empty if it isn't known
    int level = 0;
    Pass pass;

    /** Others have only tried to begin. */
    bool isListed() const { return !account.IsEmpty() || !hero.IsEmpty(); }
    void SerializeXml(pyx_singlebyte::XmlNode& node, int load);
};

/** The players who have played on this device, saved as the login service of a phone would do it.
 *
 *  Create it anew for each use, because the user may have opened the game twice. The file contains
 *  the passes, so only the user can read its folder. Other passwords are not saved. */
class KnownPlayers {
public:
    KnownPlayers();

    /** The newest first. */
    std::vector<KnownPlayer> listed() const;
    /** Somebody with a pass that nobody has used to play. It may be new, so save it with `put`
     *  before the first login: nothing else would lead to his hero. */
    KnownPlayer newcomer() const;

    /** Puts the player in the first place. Entries with the same account or pass are replaced; he
     *  gets the pass and the hero that he lacks from them. Returns whether this was saved. */
    bool put(const KnownPlayer& player);
    /** The server does not accept the pass of this player any more. */
    void dropPass(const KnownPlayer& player);

private:
    void readOlder(const pyx_singlebyte::XmlNode& accounts);
    void add(KnownPlayer player);
    bool save();

    XString folder_;
    std::vector<KnownPlayer> players_;
    bool canSave_ = true;
};

} // namespace host
