/*
 * Reads packets from one client and passes them to the subclass. Run puts header and body
 * together, lets Obey carry out a fault that the script holds for this request, and calls Answer
 * unless Obey forbids it. Answers leave through Send, which also applies the byte limit that a Cut
 * fault has set.
 */
#include "server/packet_session.h"

#include "framework/log.h"

namespace peers {

void PacketSession::Run() {
    // There is no time limit: a game whose window is hidden stops and continues later.
    Iocp::NetHeader header;
    while (true) {
        std::string packet = connection_.Receive(sizeof header);
        if (packet.size() < sizeof header) return;
        memcpy(&header, packet.data(), sizeof header);
        // The length includes the header. A smaller one would make the subtraction below wrap
        // round to a huge size.
        if (header.length < sizeof header) return;
        std::string body = connection_.Receive(header.length - sizeof header);
        // Only the body is scrambled, and the counter goes up by one per packet.
        if (scrambled_)
            NetPacket::MixEncrypt(reinterpret_cast<uint8_t*>(body.data()), body.size(), counter_++);
        packet += body;
        if (packet.size() < header.length) return;

        const auto fault = script_.Take(NameOf(header.id));
        if (fault && !Obey(*fault, header.id)) continue;
        NetReadStream stream(packet.data(), header.length);
        Answer(header.id, stream);
    }
}

bool PacketSession::Obey(const Fault& fault, PacketId id) {
    switch (fault.kind) {
    case Fault::Delay:
        script_.delays.Wait(fault.number);
        return true;
    case Fault::Cut:
        cut_ = fault.number;
        return true;
    case Fault::Refuse:
        Refuse(id, fault.text);
        return false;
    case Fault::Close:
        outbox_.Finish();
        return false;
    case Fault::Silence:
        return false;
    case Fault::Rubbish:
        outbox_.Send(std::string(size_t(fault.number), '\xA5'));
        return false;
    }
    return true;
}

void PacketSession::Send(PacketId id, const NetPacket& record) {
    const std::vector<uint8_t> packet = PackRecord(id, record);
    if (packet.empty()) return PYX::Log("%s is too long to be sent", NameOf(id).c_str());
    std::string_view bytes(reinterpret_cast<const char*>(packet.data()), packet.size());
    // Keeps the count in cut_ and the order of the bytes together when several threads send.
    const std::lock_guard lock(sending_);
    if (!cut_) return outbox_.Send(bytes);
    // With 10 bytes left, a packet of 8 goes out whole and leaves 2; the next one is cut to 2
    // bytes, and the connection ends.
    bytes = bytes.substr(0, *cut_);
    *cut_ -= bytes.size();
    outbox_.Send(bytes);
    if (*cut_ == 0) outbox_.Finish();
}

} // namespace peers
