/*
 * Runs one query over a TcpClient: connect, send name and token, wait for an answer with the same
 * packet id, and keep its text. The delegates run inside client_.Update while it is polled, so an
 * answer or a lost connection makes the same Update return false. Call Initialize first, poll
 * Update until it returns false, then read the result.
 */
#include "Classes/net/award_notify_service.h"

#include "Classes/netpkt/common_records.h"
#include "Classes/netpkt/send_packet.h"
#include "framework/json.h"
#include "framework/whole_file.h"
#include "framework/xml_document.h"

#include <cstdlib>

namespace Hollowmere {

bool AwardNotifyService::Initialize(const XString& name, const XString& token,
                                    const XString& profilePath) {
    pyx_singlebyte::XmlParse profile;
    if (!profile.Parse(PYX::WholeFile(profilePath.c_str()).c_str())) return false;
    const XString host = profile.FindAttribValueEx("lastloginserver/host");
    const int port = atoi(profile.FindAttribValueEx("lastloginserver/port"));
    if (host.IsEmpty() || port == 0) return false;

    name_ = name;
    token_ = token;
    client_.OnConnected = {this, &AwardNotifyService::onNewClientConnect};
    client_.OnClosed = {this, &AwardNotifyService::onCloseClientConnect};
    client_.OnPacket = {this, &AwardNotifyService::onReceiveClientData};
    return client_.Connect(host, uint16_t(port));
}

bool AwardNotifyService::Update() {
    client_.Update();
    return !finished_;
}

void AwardNotifyService::Destroy() {
    // Cleared first, so that Close doesn't call back; finished_ is set here instead.
    client_.OnClosed = {};
    client_.Close();
    finished_ = true;
}

void AwardNotifyService::netSend(PacketId id, const NetPacket& packet) {
    SendPacket(client_, id, packet);
}

void AwardNotifyService::onNewClientConnect(TcpClient*, void*, int connected) {
    finished_ = !connected;
    if (connected) netSend(PacketId::AwardNotifyToken, NetPacket_StringString(name_, token_));
}

void AwardNotifyService::onCloseClientConnect(TcpClient*, void*, int) {
    finished_ = true;
}

void AwardNotifyService::onReceiveClientData(TcpClient*, void* packet, int length) {
    NetReadStream stream(packet, uint32_t(length));
    // Other packets, and an answer that can't be read, leave the query running.
    if (stream.header().id != PacketId::AwardNotifyToken) return;
    NetPacket_IntStringString answer;
    if (answer.ReadStream(stream)) ProcessPacket_AwardNotifyToken(answer);
}

void AwardNotifyService::ProcessPacket_AwardNotifyToken(const NetPacket_IntStringString& packet) {
    result_.Empty();
    // A value of 0 means no award and leaves the result empty. Otherwise 7, Gift and Ready give
    // {title:"Gift",content:"Ready",id:7}; escaping keeps a quotation mark in a text from ending
    // it early.
    if (packet.value != 0)
        result_.Format("{title:\"%s\",content:\"%s\",id:%d}", JsonEscaped(packet.first).c_str(),
                       JsonEscaped(packet.second).c_str(), packet.value);
    finished_ = true;
}

} // namespace Hollowmere
