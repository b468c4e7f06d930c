/*
 * Decides which question stands between a player and the game, sends his login and records what
 * comes of it. A button leads through the dialogs to enterAs() or logIn(), or to a form that
 * creates or changes an account. Every login goes through begin(), which puts the candidate into
 * player_ before the request is sent. The answers come in through named(), refused(), entered()
 * and their neighbours, which work on player_ and write it to the list on disk. Opening a dialog
 * gives up the login under way, so a request has to follow the dialog and not precede it.
 */
#include "host/login_service.h"

#include "Classes/UI/Controller/second_tap.h"
#include "Classes/UI/Dialog/messages/tip_info_layer.h"
#include "Classes/UI/GameControls/known_head.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/login.h"
#include "Classes/application/messages.h"
#include "framework/translation.h"
#include "host/players_dialog.h"

#include <algorithm>
#include <utility>

namespace host {

using namespace Hollowmere;

namespace {

constexpr const char* kService = "desktop";
constexpr int kLoginAnswered = 1;

GameLogin& login() {
    return *GameLogin::shared();
}

// Reads the file again at each call, so changes made elsewhere are seen. The address must keep the
// form host:port, because KnownPlayers compares it as text with the saved ones.
KnownPlayers playersHere() {
    const ServerInfo& server = login().get_LastServer();
    XString address;
    address.Format("%s:%u", server.address.c_str(), server.port);
    return KnownPlayers({server.name, address});
}

// Whoever is listed has an account or a hero. So those who are left here have a hero's name, which
// askWhoseHero() can show.
std::vector<KnownPlayer> withoutAccount() {
    std::vector<KnownPlayer> players = playersHere().listed();
    std::erase_if(players, [](const KnownPlayer& each) { return !each.account.IsEmpty(); });
    return players;
}

} // namespace

LoginService::LoginService() = default;
LoginService::~LoginService() = default;

// Dialogs. A new one takes the place of the last, and ends what was begun there.

void LoginService::leaveDialog() {
    closeDialog();
    login().giveUp();
    TipInfoLayer::closeTip(); // the player was waiting for the next dialog
}

// Only takes the dialogs off the screen. Unlike leaveDialog(), it leaves the login alone, so it
// also suits the moment when an answer has arrived.
void LoginService::closeDialog() {
    if (form_) form_->removeFromParent();
    if (page_) page_->removeFromParent();
}

// The old dialog goes first: leaveDialog() works on form_, and would otherwise close the new one.
void LoginService::ask(AccountForm form) {
    leaveDialog();
    form.leave = [this] { leaveDialog(); };
    form_ = AccountDialog::open(std::move(form));
}

void LoginService::askWhoPlays(bool wantsNewHero) {
    leaveDialog();
    page_ = PlayersDialog::open(playersHere().listed(), wantsNewHero,
                                {.player = [this](const KnownPlayer& player) { enterAs(player); },
                                 .otherAccount = [this] { askForPassword(""); },
                                 .newHero = [this] { enterAsNewcomer(); },
                                 .leave = [this] { leaveDialog(); }});
}

void LoginService::askForPassword(const XString& account, const char* note) {
    const bool isFirst = playersHere().listed().empty();
    const AccountForm::Button logIn = {TR("登录"),
                                       [this](const auto& typed) { this->logIn(typed); }};
    // If the name is still the one filled in here, it belongs to an account that exists, and the
    // form for a new one starts empty. With "anna" filled in, "anna" is dropped but "ben" is taken
    // along with its password.
    const AccountForm::Button createAccount = {
        TR("注册"),
        [this, account](const auto& typed) {
            askWhoseHero(typed.account == account ? TypedAccount() : typed);
        },
        false};
    AccountForm form = {.speaker = "scribe",
                        .title = TR("账号登录"),
                        .note = note                ? note
                                : account.IsEmpty() ? TR("还没有账号？按注册。")
                                                    : TR("欢迎回来。填好密码，再按登录。"),
                        .fields = AccountForm::Account,
                        .typed = {.account = account},
                        .invites = isFirst,
                        .afterRefusal = TR("看看账号和密码，或者过会儿再登录。")};
    // On a device without listed players, starting without an account comes first. Otherwise
    // logging in does, and the way back to the list takes the place of the quick start.
    if (isFirst)
        form.buttons = {{TR("不注册，直接开始"), [this](const auto&) { enterAsNewcomer(); }, false},
                        createAccount,
                        logIn};
    else
        form.buttons = {
            logIn, {TR("换个人玩"), [this](const auto&) { askWhoPlays(); }, false}, createAccount};
    ask(std::move(form));
}

void LoginService::askWhoseHero(const TypedAccount& typed) {
    const auto players = withoutAccount();
    // This return also protects players[0] below, which is read as soon as the button's function
    // is made, not when it is pressed.
    if (players.empty()) return askForNewAccount(typed);
    const bool isOne = players.size() == 1;
    const XString question =
        isOne ? PYX::FormatTranslated("「%s」是你的角色吗？", players[0].hero.c_str())
              : XString(TR("这里有你的角色吗？"));
    // Holds a copy of the player, because the list is gone by the time somebody presses the
    // button. With several heroes the question names none, and the list lets him choose.
    const auto isMine = [this, isOne, player = players[0]](const auto&) {
        isOne ? enterAs(player) : askWhoPlays();
    };
    ask({.speaker = "scribe",
         .title = TR("注册账号"),
         .note = question + "\n" + TR("进了游戏，点 ≡ 里的「账号」，\n给他设账号和密码。"),
         .buttons = {{isOne ? TR("是我的") : TR("有"), isMine, false},
                     {TR("我是别人，注册新账号"),
                      [this, typed](const auto&) { askForNewAccount(typed); }, false}}});
}

void LoginService::askForNewAccount(const TypedAccount& typed) {
    // The candidate has no pass, so refused() turns to the form from which this was sent.
    const auto create = [this](const TypedAccount& account) {
        if (begin({.account = account.account}))
            login().createNewAccount(account.account, account.password);
    };
    // With both fields filled he is logged in at once. If one is missing, the login form asks
    // again and keeps the name.
    const auto logInInstead = [this](const TypedAccount& account) {
        if (account.account.IsEmpty() || account.password.IsEmpty())
            askForPassword(account.account);
        else
            logIn(account);
    };
    ask({.speaker = "scribe",
         .title = TR("注册账号"),
         .note = TR("为自己设一个账号和密码，以后就用它们登录。"),
         .fields = AccountForm::NewAccount,
         .typed = typed,
         .buttons = {{TR("注册"), create}, {TR("已有账号，登录"), logInInstead, false}},
         .afterRefusal = TR("换个账号再注册。这个账号是你的，就按登录。")});
}

// The buttons of the title page, and of the game

void LoginService::enterGame() {
    // A single player enters without a question, but only until somebody has logged in since the
    // program started. After that even a list of one is shown, so that another person can take
    // over.
    const auto players = playersHere().listed();
    if (players.empty())
        askForPassword("");
    else if (players.size() == 1 && !hasPlayed_)
        enterAs(players[0]);
    else
        askWhoPlays();
}

void LoginService::startAnew() {
    if (!playersHere().listed().empty()) return askWhoPlays(true);
    ask({.speaker = "keeper1f_hat_laughs",
         .title = TR("快速开始"),
         .note = TR("不用账号和密码，马上进入游戏。\n这台设备会记住你的角色。"),
         .buttons = {{TR("开始"), [this](const auto&) { enterAsNewcomer(); }, false}}});
}

/** Whoever enters with a pass needs no password here. In the game he keeps the pass; a change
 *  on the title page would lock it. */
void LoginService::changePassword() {
    const auto players = playersHere().listed();
    // Only the newest player counts, whom put() has placed in front. The test for an empty list
    // must come first.
    if (players.empty() || !players.front().pass) return askForNewPassword();
    ask({.speaker = "gatekeeper",
         .title = TR("修改密码"),
         .note = TR("进了游戏，点 ≡ 里的「账号」，\n在那里设密码、改密码。"),
         .buttons = {{TR("进入游戏"), [this](const auto&) { enterGame(); }, false},
                     {TR("在这里改"), [this](const auto&) { askForNewPassword(); }, false}}});
}

void LoginService::askForNewPassword() {
    const auto players = playersHere().listed();
    // The list starts with the newest, so the first entry with an account is the one used last. If
    // there is none, the field stays empty.
    const auto newest = std::ranges::find_if(
        players, [](const KnownPlayer& each) { return !each.account.IsEmpty(); });
    const auto change = [this](const TypedAccount& typed) {
        if (begin({.account = typed.account}))
            login().changePasswordOutGame(typed.account, typed.password, typed.newPassword);
    };
    ask({.speaker = "gatekeeper",
         .title = TR("修改密码"),
         .fields = AccountForm::NewPassword,
         .typed = {.account = newest == players.end() ? XString() : newest->account},
         .buttons = {{TR("修改"), change}}});
}

// Without an account the player is in the game by his pass alone and can bind one; with an account
// he can change its password. Neither request goes through begin(), so player_ stays the one who
// is playing.
void LoginService::manageAccount() {
    const auto bind = [](const TypedAccount& typed) {
        login().BindAccount(typed.account, typed.password);
    };
    const auto change = [](const TypedAccount& typed) {
        login().ChangePassword(typed.password, typed.newPassword);
    };
    if (player_.account.IsEmpty())
        ask({.speaker = "lantern_girl",
             .title = TR("绑定账号"),
             .note = PYX::FormatTranslated("给「%s」设账号和密码，换了设备也能找回来。",
                                           player_.hero.c_str()),
             .fields = AccountForm::NewAccount,
             .buttons = {{TR("绑定"), bind}},
             .afterRefusal = TR("换个账号再绑定。这个账号是你的，就填它的密码。")});
    else
        ask({.speaker = "gatekeeper",
             .title = TR("修改密码"),
             .fields = AccountForm::NewPasswordOnly,
             .typed = {.account = player_.account},
             .buttons = {{TR("修改"), change}}});
}

// Ways into the game. The dialog stays open until the screen changes.

bool LoginService::begin(KnownPlayer player) {
    // With a pass, its name decides alone, because named() may have changed the account in player_
    // since. Without passes both pass names are usually empty and the accounts decide: "anna"
    // after "anna" is the same attempt, "ben" after "anna" is a new one.
    const bool isSame =
        player.pass.name == player_.pass.name && (player.pass || player.account == player_.account);
    if (isSame && login().isUnderWay()) {
        TipInfoLayer::create(TR("正在登录..."), TipInfoLayer::kUntilClosed, false);
        return false;
    }
    login().giveUp();
    SecondTap::rest();
    // What the server named belonged to the last attempt. If this stayed true, a refusal of the
    // next pass would look like a locked one.
    isNamed_ = false;
    // Remembers the form that has to show a refusal. It is null when the attempt began in the list
    // of players.
    sender_ = form_;
    player_ = std::move(player);
    return true;
}

void LoginService::enterAs(const KnownPlayer& player) {
    if (!player.pass) return askForPassword(player.account);
    if (begin(player))
        login().LoginThirdAuth(kLoginAnswered, player.pass.password, player.pass.name, kService);
}

void LoginService::enterAsNewcomer() {
    // The same object must serve both calls: a new pass is random, and exists nowhere else until
    // put() has saved it. If that fails there is no login.
    KnownPlayers known = playersHere();
    const KnownPlayer newcomer = known.newcomer();
    if (known.put(newcomer)) return enterAs(newcomer);
    tell(Asker::always(), TR("这台设备存不下新角色。\n腾出一点空间，再试一次。"), nullptr,
         {.title = TR("没办成"), .isBadNews = true});
}

void LoginService::logIn(const TypedAccount& typed) {
    if (begin({.account = typed.account}))
        login().LoginThirdAuth(kLoginAnswered, typed.password, typed.account, kService);
}

// What happens

void LoginService::named(const XString& account) {
    if (!player_.pass) return; // servers may name an identifier that he doesn't know
    // A pass that is bound to nothing is named by its own name, and the account stays empty. If
    // the pass "quick-1" is answered with "anna", it is bound to that account, and a refusal that
    // follows means that the pass is locked.
    isNamed_ = !(account == player_.pass.name);
    player_.account = isNamed_ ? account : XString();
    playersHere().put(player_);
}

void LoginService::refused() {
    if (!player_.pass) {
        if (sender_) sender_->refused();
    } else if (isNamed_) {
        // Cleared before the question, or the next choice of this player would send the locked
        // pass again. His entry stays listed, because it has an account.
        playersHere().dropPass(player_);
        askForPassword(player_.account, TR("密码改过了。填好新密码，再按登录。"));
    }
}

void LoginService::changeRefused() {
    // Goes to the open form and not to sender_, which a change made inside the game doesn't set.
    if (form_) form_->refused();
}

void LoginService::hasNoHero() {
    hasPlayed_ = true;
    // Clears hero, picture and level. A player with nothing but a pass thereby leaves the list,
    // and newcomer() can hand out his pass again.
    player_ = {.account = player_.account, .pass = player_.pass};
    playersHere().put(player_);
}

/** The answer may be lost, and then he is known all the same. */
void LoginService::createsHero(const XString& hero) {
    player_.hero = hero;
    playersHere().put(player_);
}

void LoginService::entered(const XString& hero) {
    hasPlayed_ = true;
    // Must be set before saveProgress(), which saves all of player_ but fills in only level and
    // picture.
    player_.hero = hero;
    saveProgress();
    // After a lost connection he may leave without another word.
    const auto onLevel = [this](SingleValueClassify kind, int, int unit, ValueChangedEvent) {
        if (kind == SingleValue_HeroLevel && unit == 0) saveProgress();
    };
    if (const auto entered = leadHero()) levels_ = entered->SingleValueChanged.subscribe(onLevel);
}

void LoginService::saveProgress() {
    const auto hero = leadHero();
    // Without a hero in the game, the level and picture saved before stay as they are.
    if (!hero) return;
    player_.level = hero->get_Level();
    player_.head = knownHead(hero->get_Name());
    playersHere().put(player_);
}

void LoginService::bound(const XString& account) {
    // The pass in player_ still leads to the old entry, so put() replaces it instead of adding a
    // second one.
    player_.account = account;
    playersHere().put(player_);
    closeDialog();
}

/** The server locks the passes of all who haven't changed it themselves. */
void LoginService::passwordChanged() {
    // Whoever came in with a pass keeps it. For one who typed his password, the saved entry with
    // the same account loses its pass.
    if (!player_.pass) playersHere().dropPass(player_);
    closeDialog();
}

} // namespace host
