#pragma once

#include "framework/xml_document.h"

namespace host {

/** Saves the player's accounts, as the login service of a phone would: the name of the last login,
 *  and the account that was created for a quick start.
 *
 *  The player does not know the password of that account, so it is saved here, in a folder that
 *  only the user can read. Other passwords are not saved. */
class KnownAccounts {
public:
    using XString = pyx_singlebyte::XString;
    struct Account {
        XString name, password;
    };

    KnownAccounts();
    XString lastName() const { return document_.FindAttribValueEx("last/name"); }
    /** The name of the account that plays: that of the last login, or the one to which its quick
     *  account was bound. Empty if it has none. */
    XString ownName() const;
    /** After a login. The name of the quick account is not kept here. */
    void rememberName(const XString& name);
    void bindQuickAccount(const XString& name);
    /** Whether the device has created that account: the player doesn't know its password. */
    bool isQuickAccount(const XString& name) const {
        return document_.FindAttribValueEx("quick/name") == name;
    }
    /** Whether somebody has played on this device without an account of his own. */
    bool hasQuickAccount() const { return !document_.FindAttribValueEx("quick/name").IsEmpty(); }
    /** Whether the last login was such a quick start. */
    bool lastWasQuick() const { return hasQuickAccount() && lastName().IsEmpty(); }
    /** For a quick start, which also forgets the name of the last login. Created on first use. */
    Account quickAccount();

private:
    void save() const;

    XString folder_;
    pyx_singlebyte::XmlParse document_;
};

} // namespace host
