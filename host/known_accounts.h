#pragma once

#include "framework/xml_document.h"

namespace host {

/** The accounts that this device knows, saved as the login service of a phone would do it:
 *
 *  - The player's own account: the name of the last login with one. An account without a hero does
 *    not take the place of one that has a hero, because it may have been created by mistake.
 *  - The quick account, for playing without a name and a password. The device makes up both. The
 *    player can bind it to an account of his own, which then has the hero; this device still enters
 *    with the quick one, without asking.
 *
 *  The player does not know the password of the quick account. So it is saved here, in a folder
 *  that only the user can read. Other passwords are not saved. */
class KnownAccounts {
public:
    using XString = pyx_singlebyte::XString;
    struct Account {
        XString name, password;
    };

    KnownAccounts();

    /** The account to which the quick one is bound; empty if it is not. */
    XString boundName() const { return text("quick/bound"); }
    /** A name with which the player can log in; empty if he needs none yet. */
    XString ownName() const { return lastName().IsEmpty() ? boundName() : lastName(); }
    /** The same for the player who uses this account now. */
    XString ownNameOf(const XString& account) const {
        return isQuickAccount(account) ? boundName() : account;
    }

    bool isQuickAccount(const XString& name) const {
        return !name.IsEmpty() && name == text("quick/name");
    }
    /** Whether somebody plays on this device without an account. */
    bool hasQuickHero() const { return hasHero("quick"); }
    /** May be empty: older versions have not saved it. */
    XString quickHero() const { return text("quick/hero"); }
    /** Whether the next login uses the quick account without a question. */
    bool entersAtOnce() const { return lastName().IsEmpty() && hasQuickHero(); }
    /** Created on first use. */
    Account quickAccount();

    /** After a login. The hero's name is empty if the account has none yet. */
    void remember(const XString& account, const XString& hero);
    /** With an empty name, the quick account is not bound any more. */
    void bindQuickAccount(const XString& name);
    /** The server locks the quick account when the password of its hero is changed without it. The
     *  account is forgotten as soon as the player has logged in with the one to which it is bound.
     */
    static void doubtQuickAccount() { isDoubted_ = true; }

private:
    XString text(const char* path) const { return document_.FindAttribValueEx(path); }
    XString lastName() const { return text("last/name"); }
    bool hasHero(const char* element) const;
    void save() const;

    static inline bool isDoubted_ = false; // until the next login
    XString folder_;
    pyx_singlebyte::XmlParse document_;
};

} // namespace host
