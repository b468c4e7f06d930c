#pragma once

#include "Classes/netpkt/net_stream.h"

#include <array>
#include <concepts>
#include <limits>
#include <tuple>
#include <type_traits>

// WIRE_ORDER(a, b, c) in the class of a record lists its fields in the order of the wire, for
// reading and writing:
//   a number or a GUID      its bytes as they are
//   an XString              length and text
//   a struct with fields()  its fields
//   varint(a, b)            unsigned numbers, small ones short
//   zigzag(a, b)            signed numbers, small ones short
//   byte(a, b)              numbers and flags in one byte each
//   list<Byte>(items, 6)    a count in that format, then the items; the record can't be read if the
//                           count is above 6
//   list<Varint, Zigzag>(numbers)   the same for numbers, which have the second format
// An array is the same as a list of its elements. If later fields depend on earlier ones, the
// record has its own function fields() instead.
#define WIRE_ORDER(...)                                                                            \
    template <class Wire>                                                                          \
    void fields(Wire& wire) {                                                                      \
        wire(__VA_ARGS__);                                                                         \
    }

namespace Hollowmere {

/** A number, transferred as its bytes in memory. */
template <class Number>
struct Raw {
    template <class Value>
    static void Transfer(NetReadStream& stream, Value& value) {
        value = Value(stream.ReadRaw<Number>());
    }
    template <class Value>
    static void Transfer(NetWriteStream& stream, const Value& value) {
        stream.WriteRaw(Number(value));
    }
};
using Byte = Raw<uint8_t>;
using Raw32 = Raw<int32_t>;

struct Varint {
    template <class Value>
    static void Transfer(NetReadStream& stream, Value& value) {
        value = Value(stream.ReadUInt64());
    }
    template <class Value>
    static void Transfer(NetWriteStream& stream, const Value& value) {
        stream.WriteUInt64(std::make_unsigned_t<Value>(value));
    }
};

struct Zigzag {
    template <std::signed_integral Value>
    static void Transfer(NetReadStream& stream, Value& value) {
        const uint64_t coded = stream.ReadUInt64();
        value = Value(coded >> 1 ^ -(coded & 1));
    }
    template <std::signed_integral Value>
    static void Transfer(NetWriteStream& stream, const Value& value) {
        using Unsigned = std::make_unsigned_t<Value>;
        constexpr int kSignBit = std::numeric_limits<Value>::digits;
        stream.WriteUInt64(Unsigned(Unsigned(value) << 1 ^ Unsigned(value >> kSignBit)));
    }
};

template <class Kind, class... Values>
struct Numbers {
    std::tuple<Values&...> values;
};
template <class... Values>
Numbers<Varint, Values...> varint(Values&... values) {
    return {{values...}};
}
template <class... Values>
Numbers<Zigzag, Values...> zigzag(Values&... values) {
    return {{values...}};
}
template <class... Values>
Numbers<Byte, Values...> byte(Values&... values) {
    return {{values...}};
}

template <class Count, class Item, class Container>
struct List {
    Container& items;
    int64_t most;
};
template <class Count, class Item = void, class Container>
List<Count, Item, Container> list(Container& items, int64_t most = INT64_MAX) {
    return {items, most};
}

/** Transfers fields between a record and a stream, in the stream's direction. */
template <class Stream>
class Wire {
public:
    static constexpr bool kReads = std::is_same_v<Stream, NetReadStream>;

    explicit Wire(Stream& stream) : stream_(stream) {}

    template <class... Fields>
    void operator()(Fields&&... fields) {
        (Transfer(fields), ...);
    }

    /** A list of items whose count is stored elsewhere. Reading stops at the first item that does
     *  not fit, and reserves no memory based on the count. */
    template <class Item = void, class Container>
    void Items(Container& items, int64_t count) {
        if constexpr (kReads) {
            items.clear();
            for (int64_t i = 0; i < count; ++i) {
                typename Container::value_type item{};
                TransferItem<Item>(item);
                if (stream_.failed()) return;
                items.insert(items.end(), std::move(item));
            }
        } else {
            for (auto& item : items) TransferItem<Item>(item);
        }
    }

private:
    template <class Field>
    void Transfer(Field& field) {
        if constexpr (requires { field.fields(*this); }) {
            field.fields(*this);
        } else {
            static_assert(std::is_trivially_copyable_v<Field> && !std::is_same_v<Field, bool>);
            Raw<Field>::Transfer(stream_, field);
        }
    }
    void Transfer(pyx_singlebyte::XString& text) {
        if constexpr (kReads)
            stream_ >> text;
        else
            stream_.WriteBinary(text.view());
    }
    template <class Element, size_t N>
    void Transfer(std::array<Element, N>& elements) {
        for (Element& element : elements) Transfer(element);
    }
    template <class Kind, class... Values>
    void Transfer(Numbers<Kind, Values...>& numbers) {
        std::apply([this](Values&... values) { (Number<Kind>(values), ...); }, numbers.values);
    }
    template <class Count, class Item, class Container>
    void Transfer(List<Count, Item, Container>& list) {
        auto count = int64_t(list.items.size());
        Number<Count>(count);
        if constexpr (kReads) {
            if (std::is_same_v<Count, Varint> && count < 0) count = INT64_MAX;
            if (count > list.most) return stream_.Fail();
        }
        Items<Item>(list.items, count);
    }

    template <class Item, class Value>
    void TransferItem(Value& item) {
        if constexpr (std::is_void_v<Item>)
            Transfer(item);
        else
            Number<Item>(item);
    }
    template <class Kind, class Value>
    void Number(Value& value) {
        Kind::Transfer(stream_, value);
    }
    template <class Kind, class Element, size_t N>
    void Number(std::array<Element, N>& elements) {
        for (Element& element : elements) Number<Kind>(element);
    }

    Stream& stream_;
};

} // namespace Hollowmere
