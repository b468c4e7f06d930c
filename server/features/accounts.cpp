#include "server/features/accounts.h"

#include "Classes/netpkt/hero_records.h"
#include "server/features/entering.h"

#include <algorithm>
#include <random>
#include <unistd.h>

using namespace Hollowmere;

namespace peers {

namespace {

/** The stand-in for a channel's login service names accounts like this. Such an account comes into
 *  being with its first login; it can be bound to a name of the player's own later. */
constexpr const char* kQuickAccount = "quick-";

/** With an earlier hash as the salt it gives that hash again, if the password is the same. Empty
 * for a password that is too long. */
std::string hash(const std::string& password, const std::string& salt) {
    static std::mutex oneAtATime; // the system's function has one buffer for its result
    const std::lock_guard lock(oneAtATime);
    const char* result = crypt(password.c_str(), salt.c_str());
    return result && *result != '*' ? result : "";
}

std::string hash(const std::string& password) {
    constexpr std::string_view kLetters =
        "./0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz";
    std::random_device random;
    std::string salt = "$6$"; // SHA-512, many times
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
    const auto found = std::ranges::find(accounts_, name, &Account::name);
    return found == accounts_.end() ? nullptr : &*found;
}

Accounts::Account* Accounts::add(const std::string& name, const std::string& password) {
    std::string hashed = hash(password);
    if (name.empty() || hashed.empty()) return nullptr;
    return &accounts_.emplace_back(Account{name, std::move(hashed)});
}

void Accounts::login(GameSession& session, NetPacket_4String& request) {
    const std::string name = request.texts[0].c_str();
    const std::string password = request.texts[1].c_str();
    const Account* account = find(name);
    if (!account && name.starts_with(kQuickAccount)) account = add(name, password);
    if (!account) return session.refuse(Result_LoggedIn, "账号不存在");
    if (!matches(password, account->password)) return session.refuse(Result_LoggedIn, "密码错误");
    session.tell(Result_LoggedIn);
    enterWith(session, *account);
}

void Accounts::create(GameSession& session, NetPacket_4String& request) {
    const std::string name = request.texts[0].c_str();
    if (name.empty() || request.texts[1].IsEmpty())
        return session.refuse(Result_AccountCreated, "账号或密码为空");
    if (find(name)) return session.refuse(Result_AccountCreated, "账号已存在");
    const Account* account = add(name, request.texts[1].c_str());
    if (!account) return session.refuse(Result_AccountCreated, "密码太长");
    world.saveNow(); // the player would stand before a closed door
    session.tell(Result_AccountCreated);
    enterWith(session, *account);
}

void Accounts::bind(GameSession& session, NetPacket_4String& request) {
    const std::string name = request.texts[0].c_str();
    Account* account = find(session.account);
    const std::string hashed = hash(request.texts[1].c_str());
    if (!account || !session.account.starts_with(kQuickAccount) || name.empty() || hashed.empty())
        return session.refuse(Result_PasswordChanged, "无法绑定账号");
    if (find(name)) return session.refuse(Result_PasswordChanged, "账号已存在");
    account->name = session.account = name;
    account->password = hashed;
    world.saveNow();
    session.tell(Result_PasswordChanged, "绑定成功");
}

void Accounts::changePassword(GameSession& session, NetPacket_4String& request) {
    Account* account = find(session.account);
    if (!account) return session.refuse(Result_PasswordChanged, "请先登录");
    if (!matches(request.texts[0].c_str(), account->password))
        return session.refuse(Result_PasswordChanged, "密码错误");
    const std::string hashed = hash(request.texts[1].c_str());
    if (hashed.empty()) return session.refuse(Result_PasswordChanged, "密码太长");
    account->password = hashed;
    world.saveNow();
    session.tell(Result_PasswordChanged, "密码修改成功");
}

void Accounts::enterWith(GameSession& session, const Account& account) {
    session.leave(); // another account's hero
    session.account = account.name;
    if (Hero* hero = world.findHero(account.hero))
        world.get<Entering>().load(session, *hero);
    else
        session.Send(PacketId::CreateHero, NetPacket_Null());
}

void Accounts::createHero(GameSession& session, NetPacket_NewHero& request) {
    Account* account = find(session.account);
    if (!account || account->hero) return session.refuse(Result_Other, "新建角色失败");
    const Hero* hero = world.get<Entering>().create(session, request);
    if (!hero) return;
    account->hero = hero->unitId;
    enterWith(session, *account);
}

/** A client that lost its connection is told all that a login tells: answers may have been lost with
 *  it. */
void Accounts::comeBack(GameSession& session, NetPacket_StringString& request) {
    Hero* hero = world.findHero(request.first.c_str());
    if (!hero || !(_Guid2StringA(hero->guid) == request.second))
        return session.refuse(Result_BackToLogin, "请重新登录");
    for (const Account& account : accounts_)
        if (account.hero == hero->unitId) session.account = account.name;
    world.get<Entering>().load(session, *hero, true);
}

std::unique_ptr<Feature> make_accounts(World& world) {
    return std::make_unique<Accounts>(world);
}

} // namespace peers
