#pragma once

#include "Classes/att/iap_sale_attribute.h"
#include "Classes/netpkt/common_records.h"

// Records of the connection, the server list, chat, tips and payment.

namespace Hollowmere {

struct NetPacket_Ping : NetRecord<NetPacket_Ping> {
    uint64_t value = 0;
    WIRE_ORDER(value)
};

/** A part of a file that the server sends. */
struct NetPacket_DownloadFile : NetRecord<NetPacket_DownloadFile> {
    int32_t totalSize = 0; // -2: the file is complete; other negative numbers: failure
    uint32_t offset = 0;
    uint32_t requestId = 0;
    XString data;
    WIRE_ORDER(zigzag(totalSize), varint(offset, requestId), data)
};

struct NetPacket_ListGameServer : NetRecord<NetPacket_ListGameServer> {
    struct ServerInfo {
        static constexpr int32_t kOffered = 4;

        XString name;
        XString address;
        int32_t flags = 0;
        int32_t unused = 0;
        int32_t port = 0;
        uint8_t state = 0;
        WIRE_ORDER(name, address, flags, unused, port, state)
    };
    uint16_t defaultServer = 0; // index among all servers, including those that are not offered
    std::vector<ServerInfo> servers;
    WIRE_ORDER(defaultServer, list<Raw32>(servers))
};

/** A chat message. */
struct NetPacket_Msg : NetRecord<NetPacket_Msg> {
    uint32_t chatType = 0; // a ChatType; the flags start at bit 8
    uint32_t vipLevel = 0; // VIP level of the sender
    XString text, sender, receiver;
    WIRE_ORDER(chatType, vipLevel, text, sender, receiver)
};

struct NetPacket_Tipinfo : NetRecord<NetPacket_Tipinfo> {
    int64_t tipId = 0;
    uint8_t flags = 0; // bit 0: replaces others of its kind; bit 1: the entry's flag
    XString kind;
    std::array<XString, 3> texts;
    WIRE_ORDER(tipId, flags, kind, texts)
};

struct NetPacket_PaymentOrderId : NetRecord<NetPacket_PaymentOrderId> {
    int32_t amount = 0; // hundredths; 0 or less: no payment follows
    std::array<XString, 3> texts;
    template <class Wire>
    void fields(Wire& wire) {
        wire(zigzag(amount));
        if (amount > 0) wire(texts);
    }
};

struct NetPacket_AuthGoodsInfo : NetRecord<NetPacket_AuthGoodsInfo> {
    std::vector<IAPSaleAttribute> goods;
    WIRE_ORDER(list<Zigzag>(goods))
};

} // namespace Hollowmere
