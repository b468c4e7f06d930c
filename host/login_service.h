#pragma once

#include "engine/object.h"
#include "framework/delegate.h"
#include "host/account_dialog.h"
#include "host/known_players.h"

namespace host {

class PlayersDialog;

/** Leads players to their heroes, as the login service of a phone would do it. It asks who plays
 * and for his password, and remembers the players of this device. */
class LoginService {
public:
    LoginService();
    ~LoginService();

    // The player's wishes, by the button
    void enterGame();
    void startAnew();
    void createAccount() { askWhoseHero({}); }
    void changePassword();
    void manageAccount(); // of whoever plays

    // What happens. The server names the account before it accepts a login, and before it refuses
    // a pass that it has locked.
    void named(const XString& account);
    void refused();
    void changeRefused();
    void hasNoHero();
    void createsHero(const XString& hero);
    void entered(const XString& hero);
    /** Saves the level of the hero, if somebody plays. */
    void saveProgress();
    void bound(const XString& account);
    void passwordChanged();

private:
    void ask(AccountForm form);
    void askWhoPlays(bool wantsNewHero = false);
    void askForPassword(const XString& account, const char* note = nullptr);
    /** Somebody who registers for a hero of this device would look for him in vain. */
    void askWhoseHero(const TypedAccount& typed);
    void askForNewAccount(const TypedAccount& typed);
    void askForNewPassword(); // on the title page

    /** False if the same attempt is under way already. Another one is given up. */
    bool begin(KnownPlayer player);
    void enterAs(const KnownPlayer& player);
    void enterAsNewcomer();
    void logIn(const TypedAccount& typed);
    void closeDialog();
    void leaveDialog();

    KnownPlayer player_; // who plays or tries to; without a pass if he has given his password
    bool isNamed_ = false;
    bool hasPlayed_ = false; // whether anybody has logged in since the program started
    PYX::Subscription levels_;
    pane::Weak<AccountDialog> form_;
    pane::Weak<AccountDialog> sender_; // of the last attempt; null if the player has left it
    pane::Weak<PlayersDialog> page_;
};

} // namespace host
