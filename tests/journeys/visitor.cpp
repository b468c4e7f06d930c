#include "tests/journeys/visitor.h"

#include "Classes/netpkt/common_records.h"
#include "Classes/netpkt/hero_records.h"
#include "Classes/netpkt/map_records.h"
#include "Classes/netpkt/send_packet.h"

using namespace Hollowmere;

namespace {
constexpr char kPassword[] = "visitor";
} // namespace

Visitor::Visitor(const char* name, uint16_t gamePort) : name_(name) {
    client_.OnConnected = {this, &Visitor::onConnected};
    client_.OnPacket = {this, &Visitor::onPacket};
    client_.Connect("127.0.0.1", gamePort);
}

void Visitor::onConnected(Iocp::Android::TcpClient*, void*, int) {
    SendPacket(client_, PacketId::CreateAccount,
               NetPacket_4String({name_, kPassword, "vy", "desk"}));
}

void Visitor::onPacket(Iocp::Android::TcpClient*, void* bytes, int length) {
    const PacketId id = NetReadStream(bytes, uint32_t(length)).header().id;
    if (inWorld_) heard_.emplace_back(static_cast<const char*>(bytes), size_t(length));
    if (id == PacketId::Error && !inWorld_) {
        NetPacket_IntString result;
        NetReadStream stream(bytes, uint32_t(length));
        if (result.ReadStream(stream) && !result.text.IsEmpty()) // the account has a hero already
            SendPacket(client_, PacketId::Login,
                       NetPacket_4String({name_, kPassword, "vy", "desk"}));
    } else if (id == PacketId::CreateHero) {
        NetPacket_NewHero wish;
        wish.name = name_;
        wish.profession = 1;
        wish.sex = 1;
        SendPacket(client_, PacketId::CreateHero, wish);
    } else if (id == PacketId::LoadHero) {
        SendPacket(client_, PacketId::MoreTips, NetPacket_Null());
    } else if (id == PacketId::EnterScene) {
        inWorld_ = true;
    }
}

void Visitor::walk(int x, int y) {
    NetPacket_Client_MoveTo target;
    target.x = x;
    target.y = y;
    SendPacket(client_, PacketId::WalkTo, target);
}

void Visitor::ask(PacketId id, const NetPacket& request) {
    SendPacket(client_, id, request);
}

bool Visitor::hears(const std::string& text) {
    while (!heard_.empty()) {
        const bool found = heard_.front().find(text) != std::string::npos;
        heard_.pop_front();
        if (found) return true;
    }
    return false;
}
