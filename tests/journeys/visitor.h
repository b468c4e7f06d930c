#pragma once

#include "Classes/net/tcp_client.h"
#include "Classes/netpkt/Forward.h"
#include "framework/xstring.h"

#include <cstdint>
#include <deque>
#include <string>

/** Another player on the same server, with a client of its own: it creates an account and a hero,
 *  enters the first town, walks, sends requests and records what it receives. */
class Visitor {
public:
    Visitor(const char* name, uint16_t gamePort);
    /** Called once a frame. */
    void update() { client_.Update(); }
    bool isInWorld() const { return inWorld_; }
    void walk(int x, int y);
    void ask(Hollowmere::PacketId id, const Hollowmere::NetPacket& request);
    /** Whether a packet with that text has arrived since the last packet that was found. */
    bool hears(const std::string& text);

private:
    void onConnected(Iocp::Android::TcpClient*, void*, int connected);
    void onPacket(Iocp::Android::TcpClient*, void* bytes, int length);

    const pyx_singlebyte::XString name_;
    Iocp::Android::TcpClient client_;
    bool inWorld_ = false;
    std::deque<std::string> heard_;
};
