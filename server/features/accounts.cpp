#include "server/features/accounts.h"

#include "Classes/netpkt/common_records.h"
#include "Classes/netpkt/hero_records.h"
#include "Classes/rules/account_names.h"
#include "server/features/entering.h"

#include <algorithm>
#include <random>
#include <unistd.h>
#include <utility>

using namespace Hollowmere;

namespace peers {

namespace {

/** The prefix of the accounts that the desktop's login dialog creates for a quick start. The first
 *  login creates such an account; the player can bind it to a name and a password later. His device
 *  still logs in without asking him for them. */
constexpr const char* kQuickAccount = "quick-";

constexpr size_t kLongestText = 128; // bytes of a name or a password

/** If `salt` is an earlier hash, the same password gives the same hash. Empty for a password that
 *  is too long. */
std::string hash(const std::string& password, const std::string& salt) {
    if (password.size() > kLongestText) return {};
    // Locked because crypt has one static buffer. This also limits password guessing to one core.
    static std::mutex oneAtATime;
    const std::lock_guard lock(oneAtATime);
    const char* result = crypt(password.c_str(), salt.c_str());
    return result && *result != '*' ? result : "";
}

std::string hash(const std::string& password) {
    constexpr std::string_view kLetters =
        "./0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz";
    std::random_device random;
    std::string salt = "$6$"; // SHA-512 with many rounds
    for (int i = 0; i < 16; ++i) salt += kLetters[random() % kLetters.size()];
    return hash(password, salt);
}

bool matches(const std::string& password, const std::string& hashed) {
    return !hashed.empty() && hash(password, hashed) == hashed;
}

} // namespace

void Accounts::Account::SerializeXml(XmlNode& node, int load) {
    keep(node, load, "name", name);
    keep(node, load, "password", password);
    keep(node, load, "hero", hero);
    keep(node, load, "heir", heir);
    keep(node, load, "entrance", entrance);
}

Accounts::Accounts(World& theWorld) : Feature(theWorld) {
    answerAnybody(Request::Login, &Accounts::login, Result_LoggedIn);
    answerAnybody(Request::BindAccount, &Accounts::bind, Result_PasswordChanged);
    answerAnybody(Request::ChangePassword, &Accounts::changePassword, Result_PasswordChanged);
    answerAnybody(Request::CreateAccount, &Accounts::create, Result_AccountCreated);
    answerAnybody(Request::CreateHero, &Accounts::createHero);
    answerAnybody(Request::ComeBack, &Accounts::comeBack);
}

void Accounts::SerializeXml(XmlNode& node, int load) {
    keepEach(node, load, "account", accounts_);
}

Accounts::Account* Accounts::find(const std::string& name) {
    const auto likeness = [&](const Account& account) {
        return AccountSimilarity(account.name.c_str(), name.c_str());
    };
    const auto found = std::ranges::max_element(accounts_, {}, likeness);
    return found == accounts_.end() || !likeness(*found) ? nullptr : &*found;
}

const char* Accounts::objection(GameSession& session, Account* account,
                                const std::string& password) {
    Strangers& strangers = world.strangers;
    const bool isKnown = account && account->place == session.place;
    if (isKnown ? !strangers.returns.take(account->name)
                : !strangers.wrongPasswords.isLeft(session.place))
        return "尝试太频繁，请稍后再来";
    const std::string hashed = account ? account->password : "";
    const std::string plain = WithoutBlanks(password.c_str());
    const auto isRight = [&] {
        return matches(password, hashed) || (plain != password && matches(plain, hashed));
    };
    if (account && world.aside(isRight) && account->password == hashed) return nullptr;
    strangers.wrongPasswords.take(session.place);
    if (!account) return "账号不存在";
    return account->password.empty() ? "密码改过了，请用账号登录" : "密码错误";
}

/** Returns the reason for a failure; null when the account was created. */
const char* Accounts::add(GameSession& session, const std::string& name,
                          const std::string& password) {
    if (name.size() > kLongestText) return "账号太长";
    if (!world.strangers.accounts.take(session.place)) return "新账号太多，请稍后再来";
    const std::string hashed = world.aside([&] { return hash(password); });
    if (hashed.empty()) return "密码太长";
    if (find(name)) return "账号已存在"; // created during the hashing
    accounts_.push_back({name, hashed});
    return nullptr;
}

void Accounts::login(GameSession& session, NetPacket_4String& request) {
    const std::string name = request.texts[0].c_str();
    const std::string password = request.texts[1].c_str();
    const bool isNew = !find(name) && name.starts_with(kQuickAccount);
    const char* reason =
        isNew ? add(session, name, password) : objection(session, find(name), password);
    Account* account = find(name);
    // The device may have missed the answer to the binding, and offers that account now.
    if (account && account->password.empty()) tellName(session, account->heir);
    if (reason) return session.refuse(Result_LoggedIn, reason);
    accept(session, *account, Result_LoggedIn);
}

/** Creates the account, or accepts the one that the player has registered before. Returns the
 *  reason for a failure. */
const char* Accounts::claim(GameSession& session, const std::string& name,
                            const std::string& password) {
    if (!find(name)) return add(session, name, password);
    if (objection(session, find(name), password)) return "账号已存在";
    const Account& account = *find(name);
    return account.hero || !account.heir.empty() ? "这个账号已经有角色了，用它登录就能玩" : nullptr;
}

void Accounts::create(GameSession& session, NetPacket_4String& request) {
    const std::string name = WithoutBlanks(request.texts[0]);
    const std::string password = WithoutBlanks(request.texts[1]);
    if (name.empty() || password.empty())
        return session.refuse(Result_AccountCreated, "账号或密码为空");
    // A player who has missed the answer asks again. A stranger may have chosen the same words.
    const Account* known = find(name);
    const char* reason =
        known && known->place != session.place ? "账号已存在" : claim(session, name, password);
    if (reason) return session.refuse(Result_AccountCreated, reason);
    world.saveNow(); // a lost account would lock the player out
    accept(session, *find(name), Result_AccountCreated);
}

void Accounts::bind(GameSession& session, NetPacket_4String& request) {
    const std::string name = WithoutBlanks(request.texts[0]);
    const std::string password = WithoutBlanks(request.texts[1]);
    Account* account = find(session.account);
    if (!account || name.empty() || password.empty())
        return session.refuse(Result_PasswordChanged, "无法绑定账号");
    const auto isBound = [&] {
        return !session.account.starts_with(kQuickAccount) || !account->heir.empty();
    };
    // A player who has missed the answer asks again for the same account.
    if (isBound() && account == find(name) && !objection(session, account, password))
        return session.tell(Result_PasswordChanged, "绑定成功");
    const char* reason = isBound() ? nullptr : claim(session, name, password);
    if (isBound()) reason = "这个角色已经有账号了"; // perhaps since a moment ago
    if (reason) return session.refuse(Result_PasswordChanged, reason);
    Account& heir = *find(name);
    heir.hero = std::exchange(account->hero, 0);
    heir.place = session.place;
    heir.entrance = session.entrance;
    account->heir = session.account = heir.name;
    world.saveNow();
    session.tell(Result_PasswordChanged, "绑定成功");
}

void Accounts::changePassword(GameSession& session, NetPacket_4String& request) {
    Account* account = find(session.account);
    if (!account) return session.refuse(Result_PasswordChanged, "请先登录");
    const std::string password = WithoutBlanks(request.texts[1]);
    if (password.empty()) return session.refuse(Result_PasswordChanged, "账号或密码为空");
    if (const char* reason = objection(session, account, request.texts[0].c_str())) {
        // A player who has missed the answer asks again.
        if (objection(session, account, password))
            return session.refuse(Result_PasswordChanged, reason);
        return session.tell(Result_PasswordChanged, "密码修改成功");
    }
    const std::string hashed = world.aside([&] { return hash(password); });
    if (hashed.empty()) return session.refuse(Result_PasswordChanged, "密码太长");
    account->password = hashed;
    lockOutOthers(session, *account);
    world.saveNow();
    session.tell(Result_PasswordChanged, "密码修改成功");
}

/** Other devices may still enter with a quick account. */
void Accounts::lockOutOthers(const GameSession& session, const Account& account) {
    for (Account& quick : accounts_)
        if (quick.heir == account.name && quick.name != session.entrance) quick.password.clear();
}

/** From this the client knows to which account a quick one is bound, and reports to its analytics
 *  service who plays. There is no platform with a token. */
void Accounts::tellName(GameSession& session, const std::string& name) {
    session.Send(PacketId::UpdateAuthToken, NetPacket_StringString(XString(name), XString()));
}

/** The player has proved that the account is his. */
void Accounts::accept(GameSession& session, Account& account, Result result) {
    session.entrance = account.name;
    Account& own = account.heir.empty() ? account : *find(account.heir);
    tellName(session, own.name);
    session.tell(result);
    enterWith(session, own);
}

/** With the new GUID only this device can return after a lost connection. */
void Accounts::enterWith(GameSession& session, Account& account) {
    session.leave(); // the hero belongs to another account
    session.account = account.name;
    account.place = session.place;
    account.entrance = session.entrance;
    Hero* hero = world.findHero(account.hero);
    if (!hero) return session.Send(PacketId::CreateHero, NetPacket_Null());
    hero->guid = randomGuid();
    world.get<Entering>().load(session, *hero);
}

void Accounts::createHero(GameSession& session, NetPacket_NewHero& request) {
    Account* account = find(session.account);
    if (!account || account->hero) return session.refuse(Result_Other, "新建角色失败");
    const Hero* hero = world.get<Entering>().create(session, request);
    if (!hero) return;
    account->hero = hero->unitId;
    enterWith(session, *account);
}

std::string Accounts::playedElsewhere(const std::string& account) {
    const std::string text = "你的账号在别处登录";
    return account.starts_with(kQuickAccount) ? text : text + "。\n不是你？请马上修改密码";
}

/** After a lost connection the client gets everything that a login sends, because it may have
 *  missed answers. */
void Accounts::comeBack(GameSession& session, NetPacket_StringString& request) {
    Hero* hero = world.findHero(request.first.c_str());
    const auto account =
        hero ? std::ranges::find(accounts_, hero->unitId, &Account::hero) : accounts_.end();
    if (account == accounts_.end()) return session.refuse(Result_BackToLogin, "请重新登录");
    if (!(_Guid2StringA(hero->guid) == request.second))
        return session.refuse(Result_BackToLogin, playedElsewhere(account->name));
    if (!world.strangers.returns.take(account->name)) // everything is sent again
        return session.refuse(Result_BackToLogin, "尝试太频繁，请稍后再来");
    session.account = account->name;
    session.entrance = account->entrance;
    account->place = session.place;
    tellName(session, account->name);
    world.get<Entering>().load(session, *hero, true);
}

std::unique_ptr<Feature> make_accounts(World& world) {
    return std::make_unique<Accounts>(world);
}

} // namespace peers
