#include "server/game_session.h"

#include "Classes/netpkt/hero_records.h"
#include "Classes/netpkt/map_records.h"
#include "Classes/netpkt/session_records.h"
#include "framework/checksum.h"
#include "framework/path.h"
#include "framework/whole_file.h"

#include <algorithm>
#include <utility>

using namespace Hollowmere;

namespace peers {

namespace {

// Results, as packet 9 tells them.
constexpr int kLogin = 2;
constexpr int kCreated = 3;
constexpr int kPasswordChanged = 5;
constexpr int kOther = 1;
constexpr int kFailed = INT32_MIN; // the sign bit

struct Request {
    uint16_t id;
    int result; // of a refusal
    void (*answer)(GameSession&, NetReadStream&);
};

template <class Record>
Record RecordOf(void (GameSession::*)(Record&));

template <auto answer>
void With(GameSession& session, NetReadStream& stream) {
    decltype(RecordOf(answer)) record;
    if (record.ReadStream(stream)) (session.*answer)(record);
}

constexpr Request kRequests[] = {
    {2, kOther, With<&GameSession::SendFile>},
    {6, kOther, With<&GameSession::Handshake>},
    {10, kOther, With<&GameSession::Ping>},
    {11, kOther, With<&GameSession::NotePayment>},
    {18, kOther, With<&GameSession::QueryAward>},
    {34, kLogin, With<&GameSession::Login>},
    {35, kPasswordChanged, With<&GameSession::BindAccount>},
    {36, kPasswordChanged, With<&GameSession::ChangePassword>},
    {37, kCreated, With<&GameSession::CreateAccount>},
    {39, kOther, With<&GameSession::CreateHero>},
    {41, kOther, With<&GameSession::NextSubject>},
    {46, kOther, With<&GameSession::NextUnits>},
    {57, kOther, With<&GameSession::NextCompanion>},
    {67, kOther, With<&GameSession::NextWallet>},
    {150, kOther, With<&GameSession::FinishLoading>},
};

const Request* Find(uint16_t id) {
    const auto* found = std::find_if(std::begin(kRequests), std::end(kRequests),
                                     [id](const Request& request) { return request.id == id; });
    return found == std::end(kRequests) ? nullptr : found;
}

_GUID NewGuid() {
    static uint32_t count = 0;
    return {++count, 0x4A11, 0x5E7F, {}};
}

} // namespace

void GameSession::Answer(uint16_t id, NetReadStream& stream) {
    const std::lock_guard lock(world_.mutex);
    if (const Request* request = Find(id)) request->answer(*this, stream);
}

void GameSession::Refuse(uint16_t id, const std::string& reason) {
    const Request* request = Find(id);
    Tell((request ? request->result : kOther) | kFailed, reason);
}

void GameSession::Tell(int result, const std::string& text) {
    Send(9, NetPacket_IntString(result, XString(text)));
}

Hero* GameSession::hero() {
    const auto found = world_.accounts.find(account_);
    return found != world_.accounts.end() && found->second.hero ? &*found->second.hero : nullptr;
}

void GameSession::Handshake(NetPacket_IntIntString& request) {
    Send(6, NetPacket_IntInt(request.first, 20300));
}

void GameSession::Ping(NetPacket_Ping& request) {
    request.value = uint64_t(time(nullptr));
    Send(10, request);
}

/** Names the file by its path; the checksum tells which copy the client has. */
void GameSession::SendFile(NetPacket_IntIntString& request) {
    constexpr size_t kPiece = 30000;
    NetPacket_DownloadFile piece;
    piece.requestId = uint32_t(request.first);
    std::string content;
    if (PYX::StaysUnderFolder(request.text.view()))
        content = PYX::WholeFile(pushedFiles_ + "/" + request.text.c_str());
    const uint32_t checksum = CRC32_Generate(0, content.data(), uint32_t(content.size()));
    if (content.empty() || checksum == uint32_t(request.second)) {
        piece.totalSize = content.empty() ? -1 : -2;
        Send(2, piece);
        return;
    }
    piece.totalSize = int32_t(content.size());
    for (size_t start = 0; start < content.size(); start += kPiece) {
        piece.offset = uint32_t(start);
        piece.data = XString(std::string_view(content).substr(start, kPiece));
        Send(2, piece);
    }
}

void GameSession::NotePayment(NetPacket_IntString& request) {
    world_.payments[request.text.c_str()] = request.value;
}

void GameSession::QueryAward(NetPacket_StringString& request) {
    const std::string name = request.first.c_str();
    const Hero* asked = world_.FindHero(name);
    const auto award = world_.awards.find(name);
    if (!asked || award == world_.awards.end() ||
        !(_Guid2StringA(asked->awardToken) == request.second)) {
        Send(18, NetPacket_IntStringString());
        return;
    }
    const auto& [id, title, content] = award->second;
    Send(18, NetPacket_IntStringString(id, XString(title), XString(content)));
}

void GameSession::Login(NetPacket_4String& request) {
    const std::string name = request.texts[0].c_str();
    const std::string password = request.texts[1].c_str();
    if (name.starts_with(World::kQuickAccount))
        world_.accounts.try_emplace(name, Account{password, {}});
    const auto found = world_.accounts.find(name);
    if (found == world_.accounts.end()) return Tell(kLogin | kFailed, "账号不存在");
    if (found->second.password != password) return Tell(kLogin | kFailed, "密码错误");
    Tell(kLogin);
    EnterWith(name);
}

void GameSession::CreateAccount(NetPacket_4String& request) {
    const std::string name = request.texts[0].c_str();
    if (name.empty() || request.texts[1].IsEmpty())
        return Tell(kCreated | kFailed, "账号或密码为空");
    if (!world_.accounts.try_emplace(name, Account{request.texts[1].c_str(), {}}).second)
        return Tell(kCreated | kFailed, "账号已存在");
    Tell(kCreated);
    EnterWith(name);
}

void GameSession::BindAccount(NetPacket_4String& request) {
    const std::string name = request.texts[0].c_str();
    if (!account_.starts_with(World::kQuickAccount) || name.empty())
        return Tell(kPasswordChanged | kFailed, "无法绑定账号");
    if (world_.accounts.contains(name)) return Tell(kPasswordChanged | kFailed, "账号已存在");
    auto account = world_.accounts.extract(account_);
    account.key() = account_ = name;
    account.mapped().password = request.texts[1].c_str();
    world_.accounts.insert(std::move(account));
    Tell(kPasswordChanged, "绑定成功");
}

void GameSession::ChangePassword(NetPacket_4String& request) {
    const auto found = world_.accounts.find(account_);
    if (found == world_.accounts.end()) return Tell(kPasswordChanged | kFailed, "请先登录");
    if (found->second.password != request.texts[0].c_str())
        return Tell(kPasswordChanged | kFailed, "密码错误");
    found->second.password = request.texts[1].c_str();
    Tell(kPasswordChanged, "密码修改成功");
}

void GameSession::EnterWith(const std::string& account) {
    account_ = account;
    if (hero())
        SendHero();
    else
        Send(39, NetPacket_Null());
}

void GameSession::CreateHero(NetPacket_NewHero& request) {
    const auto found = world_.accounts.find(account_);
    const std::string name = request.name.c_str();
    if (found == world_.accounts.end() || found->second.hero || name.empty())
        return Tell(kOther | kFailed, "新建角色失败");
    if (world_.FindHero(name)) return Tell(kOther | kFailed, "名字已被使用");
    Hero& created = found->second.hero.emplace();
    created.name = name;
    created.profession = request.profession;
    created.sex = request.sex;
    created.guid = NewGuid();
    created.awardToken = NewGuid();
    SendHero();
}

// The client asks for the rest of its state page by page, in the order of these operations.

void GameSession::SendHero() {
    const Hero& known = *hero();
    NetPacket_LoadHero record;
    record.name = XString(known.name);
    record.profession = known.profession;
    record.sex = known.sex;
    record.level = known.level;
    record.paperMoney = known.paperMoney;
    record.goldIngots = known.goldIngots;
    record.guid = known.guid;
    record.document.Format("<Hero Stamina=\"100\" ANToken=\"%s\"/>",
                           _Guid2StringA(known.awardToken).c_str());
    loading_ = true;
    Send(40, record);
}

void GameSession::NextCompanion(NetPacket_Int&) {
    Send(57, NetPacket_SynchBuddy());
}

void GameSession::NextWallet(NetPacket_WalletSynchClient& request) {
    request.unit = NetPacket_WalletSynchClient::kAllSent;
    Send(67, request);
}

void GameSession::NextSubject(NetPacket_Int&) {
    NetPacket_SynchSubject end;
    end.pageCount = end.pageIndex = -1;
    Send(41, end);
}

void GameSession::FinishLoading(NetPacket_Null&) {
    // The client says the same when its last tip is gone.
    const Hero* known = hero();
    if (!known || !std::exchange(loading_, false)) return;
    NetPacket_EnterScene scene;
    scene.sceneFile = XString(known->scene);
    scene.x = known->x;
    scene.y = known->y;
    scene.heroUnitId = known->guid.Data1;
    Send(44, scene);
}

void GameSession::NextUnits(NetPacket_Int&) {
    Send(46, NetPacket_Int(-1));
}

} // namespace peers
