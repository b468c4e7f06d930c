/*
 * Defines the small records that many messages share, each with its values as members and their
 * encoding in WIRE_ORDER. Defaults in the constructors let the dispatcher make an empty record and
 * read into it, while a sender fills one in a single expression, such as NetPacket_Guid(id). The
 * constructors are explicit, so a bare number or text doesn't turn into a packet unnoticed.
 */
#pragma once

#include "Classes/netpkt/net_packet.h"
#include "framework/guid.h"

// Records that are named after their layout, because many ids use them. The handler or the request
// documents the meaning of the values.

namespace Hollowmere {

using pyx_singlebyte::XString;

// No values are read or written, as the body of fields() is empty for either direction.
struct NetPacket_Null : NetRecord<NetPacket_Null> {
    template <class Wire>
    void fields(Wire&) {}
};

// The value is signed. Handlers that need an id cast it to uint32_t, which keeps the bits: -1
// becomes 4294967295.
struct NetPacket_Int : NetRecord<NetPacket_Int> {
    explicit NetPacket_Int(int32_t value = 0) : value(value) {}
    int32_t value;
    WIRE_ORDER(value)
};

struct NetPacket_IntInt : NetRecord<NetPacket_IntInt> {
    explicit NetPacket_IntInt(int32_t first = 0, int32_t second = 0)
        : first(first), second(second) {}
    int32_t first, second;
    WIRE_ORDER(first, second)
};

// The values are wrapped in zigzag(), unlike those of NetPacket_IntInt, so two of those are no
// substitute.
struct NetPacket_4Int : NetRecord<NetPacket_4Int> {
    explicit NetPacket_4Int(std::array<int32_t, 4> values = {}) : values(values) {}
    std::array<int32_t, 4> values;
    WIRE_ORDER(zigzag(values))
};

struct NetPacket_Int64 : NetRecord<NetPacket_Int64> {
    explicit NetPacket_Int64(int64_t value = 0) : value(value) {}
    int64_t value;
    WIRE_ORDER(zigzag(value))
};

// Both numbers have 64 bits, in spite of the name.
struct NetPacket_IntInt64 : NetRecord<NetPacket_IntInt64> {
    explicit NetPacket_IntInt64(int64_t first = 0, int64_t second = 0)
        : first(first), second(second) {}
    int64_t first, second;
    WIRE_ORDER(zigzag(first, second))
};

struct NetPacket_String : NetRecord<NetPacket_String> {
    explicit NetPacket_String(const XString& text = {}) : text(text) {}
    XString text;
    WIRE_ORDER(text)
};

struct NetPacket_StringString : NetRecord<NetPacket_StringString> {
    explicit NetPacket_StringString(const XString& first = {}, const XString& second = {})
        : first(first), second(second) {}
    XString first, second;
    WIRE_ORDER(first, second)
};

struct NetPacket_4String : NetRecord<NetPacket_4String> {
    // Taken by value and moved, so a temporary array isn't copied.
    explicit NetPacket_4String(std::array<XString, 4> texts = {}) : texts(std::move(texts)) {}
    std::array<XString, 4> texts;
    WIRE_ORDER(texts)
};

struct NetPacket_IntString : NetRecord<NetPacket_IntString> {
    explicit NetPacket_IntString(int32_t value = 0, const XString& text = {})
        : value(value), text(text) {}
    int32_t value;
    XString text;
    WIRE_ORDER(value, text)
};

struct NetPacket_IntStringString : NetRecord<NetPacket_IntStringString> {
    explicit NetPacket_IntStringString(int32_t value = 0, const XString& first = {},
                                       const XString& second = {})
        : value(value), first(first), second(second) {}
    int32_t value;
    XString first, second;
    WIRE_ORDER(value, first, second)
};

struct NetPacket_IntIntString : NetRecord<NetPacket_IntIntString> {
    explicit NetPacket_IntIntString(int32_t first = 0, int32_t second = 0, const XString& text = {})
        : first(first), second(second), text(text) {}
    int32_t first, second;
    XString text;
    WIRE_ORDER(first, second, text)
};

struct NetPacket_Guid : NetRecord<NetPacket_Guid> {
    explicit NetPacket_Guid(const _GUID& guid = {}) : guid(guid) {}
    _GUID guid;
    WIRE_ORDER(guid)
};

// The numbers are wrapped in zigzag() here but not in NetPacket_IntIntString, so their encoding is
// chosen separately.
struct NetPacket_IntIntGuid : NetRecord<NetPacket_IntIntGuid> {
    explicit NetPacket_IntIntGuid(int32_t first = 0, int32_t second = 0, const _GUID& guid = {})
        : first(first), second(second), guid(guid) {}
    int32_t first, second;
    _GUID guid;
    WIRE_ORDER(zigzag(first, second), guid)
};

/** A stored battle in a list of past fights; its GUID is used to replay it. */
struct FightRecordEntry {
    // The struct has no NetRecord base, since it is a part of a record and not a packet.
    XString text;
    _GUID guid;
    WIRE_ORDER(text, guid)
};

/** An item and its count, as lists of awards contain them. */
struct ItemCountEntry {
    // Without initial values: a local entry must be filled before it is read.
    uint32_t itemId, count;
    WIRE_ORDER(itemId, count)
};

} // namespace Hollowmere
