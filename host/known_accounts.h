#pragma once

#include "framework/xml_document.h"

namespace host {

/** What the desk remembers of its players' accounts, as a phone's login service would: the name of
 *  the last login, and the account that the desk made for who wanted none.
 *
 * The password of that account is known to nobody else, so it is kept here, in a folder that only
 * the user can open. No other password is. */
class KnownAccounts {
public:
    using XString = pyx_singlebyte::XString;
    struct Account {
        XString name, password;
    };

    KnownAccounts();
    XString lastName() const { return document_.FindAttribValueEx("last/name"); }
    void rememberName(const XString& name);
    /** Made on first use. */
    Account quickAccount();

private:
    void save() const;

    XString folder_;
    pyx_singlebyte::XmlParse document_;
};

} // namespace host
