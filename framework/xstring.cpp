/*
 * Implements the reference-counted string on top of a few buffer primitives, followed by the
 * splitting, hashing and C string helpers. An XString points at its characters, and the header
 * before them holds count, length and capacity. A modifying method first obtains a buffer of its
 * own, for instance through CopyBeforeWrite or GetBuffer, then changes the bytes and keeps length
 * and terminator in step. A count of -1 marks a locked buffer, which is duplicated instead of
 * shared. AllocBuffer overwrites the pointer without releasing anything, so its callers must deal
 * with the old buffer themselves.
 */
#include "framework/xstring.h"

#include <array>
#include <cstdio>
#include <cstdlib>
#include <new>
#include <utility>

namespace pyx_singlebyte {

// Being constinit, this is ready before any constructor of a static object runs. Capacity 0 makes
// the first real write allocate, and the count of -1 keeps IsShared false.
constinit XStringNil _PYXCoreInitData{{-1, 0, 0}, {}};

namespace {

constinit XStringData* const _PYXCoreDataNil = &_PYXCoreInitData.header;

constexpr char kWhiteSpace[] = " \t\n\v\f\r";

XStringData* NewData(int length) {
    // Callers add lengths as unsigned numbers, so a sum above INT32_MAX arrives here as a negative
    // value: 2147483647 + 1 becomes -2147483648.
    if (length < 0) abort(); // the size has overflowed the range of a length
    void* block = operator new(sizeof(XStringData) + size_t(length) + 1);
    auto* data = new (block) XStringData{1, length, length};
    data->characters()[length] = 0;
    return data;
}

int LengthOf(const char* text) {
    return text ? int(strlen(text)) : 0;
}

bool IsShared(const XStringData* data) {
    // The acquire pairs with the releasing decrement in ReleaseCounted. Whoever sees the count
    // fall to 1 also sees that the former owner has finished with the bytes, and may write to
    // them.
    return data->references.load(std::memory_order_acquire) > 1;
}

bool IsLocked(const XStringData* data) {
    // The static empty buffer has the count -1 as well, but is not locked, so it is excluded by
    // address.
    return data != _PYXCoreDataNil && data->references.load(std::memory_order_relaxed) < 0;
}

} // namespace

XString::XString(const char* text) : XString(text, LengthOf(text)) {}

XString::XString(const char* bytes, int count) {
    AllocBuffer(count);
    if (count) memcpy(m_pchData, bytes, size_t(count));
}

XString::XString(const XString& other) : m_pchData(other.m_pchData) {
    XStringData* data = Data();
    if (data == _PYXCoreDataNil) return;
    // No reference has been taken yet, so AllocCopy may simply overwrite the pointer copied by the
    // initializer.
    if (IsLocked(data))
        other.AllocCopy(*this, data->length, 0, 0);
    else
        data->references.fetch_add(1, std::memory_order_relaxed);
}

XString& XString::operator=(const XString& other) {
    if (m_pchData == other.m_pchData) return *this;
    // A locked source cannot be shared, and a locked target must not trade its buffer for a shared
    // one, so the bytes are copied.
    if (IsLocked(Data()) || IsLocked(other.Data())) {
        AssignCopy(other.GetLength(), other.m_pchData);
        return *this;
    }
    XString shared(other);
    std::swap(m_pchData, shared.m_pchData);
    return *this;
}

XString& XString::operator=(XString&& other) noexcept {
    if (IsLocked(Data()) || IsLocked(other.Data())) return *this = std::as_const(other);
    // The source receives the old buffer of this string and releases it when it is itself
    // destroyed or assigned to.
    std::swap(m_pchData, other.m_pchData);
    return *this;
}

XString& XString::operator=(const char* text) {
    if (text != m_pchData) AssignCopy(LengthOf(text), text);
    return *this;
}

void XString::Release() {
    Release(Data());
    _Init();
}

// The static empty buffer must not get here; the inline Release filters it out. A locked buffer
// has the count -1 and takes the first branch, so its one owner frees it.
void XString::ReleaseCounted(XStringData* data) {
    // A sole owner needs no atomic operation, because no other thread can add a reference.
    if (data->references.load(std::memory_order_acquire) <= 1 ||
        data->references.fetch_sub(1, std::memory_order_acq_rel) == 1)
        operator delete(data);
}

void XString::Empty() {
    if (IsEmpty()) return;
    if (!IsLocked(Data())) return Release();
    // A locked buffer stays in place and is only cut to length 0.
    Data()->length = 0;
    m_pchData[0] = 0;
}

void XString::LockBuffer() {
    // The string must be the sole owner before the count is replaced by -1, or the references of
    // other strings would be lost. An empty string on the static buffer stays unlocked.
    CopyBeforeWrite();
    if (Data() != _PYXCoreDataNil) Data()->references = -1;
}

void XString::UnlockBuffer() {
    if (IsLocked(Data())) Data()->references = 1;
}

void XString::AllocBuffer(int length) {
    if (length)
        m_pchData = NewData(length)->characters();
    else
        _Init();
}

void XString::CopyBeforeWrite() {
    if (IsShared(Data())) *this = XString(m_pchData, GetLength());
}

// Makes room without keeping the text: when a new buffer is needed, the old characters are gone,
// so callers must write the content anew.
void XString::AllocBeforeWrite(int length) {
    if (!IsShared(Data()) && Data()->capacity >= length) return;
    Release(Data());
    AllocBuffer(length);
}

void XString::AssignCopy(int length, const char* bytes) {
    if (!length) return Empty();
    if (IsShared(Data()) || Data()->capacity < length) {
        // The bytes may lie in the old buffer, so it is released last.
        const bool locked = IsLocked(Data());
        XStringData* old = Data();
        AllocBuffer(length);
        memcpy(m_pchData, bytes, size_t(length));
        // The lock belongs to the string, so it moves on to the larger buffer.
        if (locked) Data()->references = -1;
        return Release(old);
    }
    // The source may be part of this same buffer, as when a string is assigned its own tail, so
    // the ranges can overlap.
    memmove(m_pchData, bytes, size_t(length));
    Data()->length = length;
    m_pchData[length] = 0;
}

// The new length is count + extra, and the extra bytes at the end are left for the caller to fill.
// The former buffer of the destination is not released.
void XString::AllocCopy(XString& destination, int count, int start, int extra) const {
    const char* source = m_pchData + start;
    destination.AllocBuffer(count + extra);
    if (count) memcpy(destination.m_pchData, source, size_t(count));
}

char* XString::GetBuffer() {
    CopyBeforeWrite();
    return m_pchData;
}

char* XString::GetBuffer(int capacity) {
    XStringData* old = Data();
    if (!IsShared(old) && old->capacity >= capacity) return m_pchData;
    const int length = old->length;
    AllocBuffer(capacity > length ? capacity : length);
    memcpy(m_pchData, old->characters(), size_t(length) + 1);
    // AllocBuffer has set the length to the full capacity. After GetBuffer(10) on "abc" the
    // capacity is 10, but the length has to be 3 again.
    Data()->length = length;
    Release(old);
    return m_pchData;
}

// Ends direct writing to the buffer. The length must not exceed the capacity; a negative one means
// that the text is measured up to its first NUL, which the writer must have placed.
void XString::ReleaseBuffer(int length) {
    CopyBeforeWrite();
    if (Data() == _PYXCoreDataNil) return;
    if (length < 0) length = int(strlen(m_pchData));
    Data()->length = length;
    m_pchData[length] = 0;
}

char* XString::GetBufferSetLength(int length) {
    GetBuffer(length);
    ReleaseBuffer(length);
    return m_pchData;
}

void XString::FreeExtra() {
    // The copy is exactly as large as the text. A locked string keeps its buffer, because the
    // assignment then copies into it.
    if (Data()->capacity != Data()->length) *this = XString(m_pchData, GetLength());
}

void XString::ConcatCopy(int firstCount, const char* first, int secondCount, const char* second) {
    // The sum is formed in 64 bits so that it cannot overflow. When it is 0 the pointer stays as
    // it was, so it must already be valid.
    if (firstCount + int64_t(secondCount) == 0) return;
    AllocBuffer(int(unsigned(firstCount) + unsigned(secondCount)));
    if (firstCount) memcpy(m_pchData, first, size_t(firstCount));
    if (secondCount) memcpy(m_pchData + firstCount, second, size_t(secondCount));
}

void XString::ConcatInPlace(int count, const char* bytes) {
    if (!count) return;
    XStringData* data = Data();
    if (IsShared(data) || data->capacity - data->length < count) {
        // The old buffer is released only after the copy, because the appended bytes may lie in
        // it, as in s += s.
        ConcatCopy(data->length, data->characters(), count, bytes);
        return Release(data);
    }
    memmove(m_pchData + data->length, bytes, size_t(count));
    data->length += count;
    m_pchData[data->length] = 0;
}

XString& XString::operator+=(const XString& other) {
    ConcatInPlace(other.GetLength(), other.m_pchData);
    return *this;
}

XString& XString::operator+=(const char* text) {
    ConcatInPlace(LengthOf(text), text);
    return *this;
}

XString& XString::operator+=(char byte) {
    ConcatInPlace(1, &byte);
    return *this;
}

int XString::Insert(int index, char byte) {
    const char text[] = {byte, 0};
    return InsertBytes(index, text, 1);
}

int XString::Insert(int index, const char* text) {
    return InsertBytes(index, text, LengthOf(text));
}

int XString::InsertBytes(int index, const char* bytes, int count) {
    const int length = GetLength();
    if (!count) return length;
    const XString inserted(bytes, count); // the bytes may lie in this string's own buffer
    if (index < 0) index = 0;
    if (index > length) index = length;
    char* text = GetBufferSetLength(int(unsigned(length) + unsigned(count)));
    // Inserting "XY" at 1 into "abcd" moves the three bytes "bcd" from 1 to 3, and the gap is then
    // filled to give "aXYbcd".
    memmove(text + index + count, text + index, size_t(length - index));
    memcpy(text + index, inserted.m_pchData, size_t(count));
    return length + count;
}

int XString::Delete(int index, int count) {
    const int length = GetLength();
    if (index < 0) index = 0;
    if (index >= length || count <= 0) return length;
    if (count > length - index) count = length - index;
    CopyBeforeWrite();
    // The extra byte is the terminator. Delete(1, 2) on "abcdef" moves the four bytes of "def" and
    // its NUL, leaving "adef".
    memmove(m_pchData + index, m_pchData + index + count, size_t(length - index - count) + 1);
    return Data()->length = length - count;
}

int XString::Replace(char oldByte, char newByte) {
    if (oldByte == newByte) return 0;
    CopyBeforeWrite();
    int replaced = 0;
    for (int i = 0; i < GetLength(); ++i) {
        if (m_pchData[i] != oldByte) continue;
        m_pchData[i] = newByte;
        ++replaced;
    }
    return replaced;
}

// Counts the matches first, so that the result is allocated once at its exact size. Matches do not
// overlap, and inserted text is not searched again: replacing "aa" in "aaaa" counts 2. The old
// buffer stays valid until the final move, so both arguments may point into it.
int XString::Replace(const char* oldText, const char* newText) {
    const std::string_view old(oldText, size_t(LengthOf(oldText)));
    const std::string_view fresh(newText, size_t(LengthOf(newText)));
    if (old.empty()) return 0;
    const std::string_view text = view();
    int replaced = 0;
    for (size_t at = text.find(old); at != text.npos; at = text.find(old, at + old.size()))
        ++replaced;
    if (!replaced) return 0;

    const int64_t length = GetLength() + replaced * (int64_t(fresh.size()) - int64_t(old.size()));
    XString result;
    // A result that is too long is passed as -1, which makes NewData abort.
    result.AllocBuffer(length > INT32_MAX ? -1 : int(length));
    char* out = result.m_pchData;
    size_t from = 0;
    for (int i = 0; i < replaced; ++i) {
        const size_t at = text.find(old, from);
        out += text.copy(out, at - from, from);
        out += fresh.copy(out, fresh.size());
        from = at + old.size();
    }
    text.copy(out, text.size() - from, from);
    *this = std::move(result);
    return replaced;
}

int XString::Remove(char byte) {
    CopyBeforeWrite();
    const int length = GetLength();
    int kept = 0;
    // Bytes that stay are moved down over the removed ones; kept never passes i, so no unread byte
    // is overwritten.
    for (int i = 0; i < length; ++i)
        if (m_pchData[i] != byte) m_pchData[kept++] = m_pchData[i];
    if (kept != length) ReleaseBuffer(kept);
    return length - kept;
}

int XString::Find(char byte, int start) const {
    if (start >= GetLength()) return -1;
    const char* found = strchr(m_pchData + start, byte);
    return found ? int(found - m_pchData) : -1;
}

int XString::Find(const char* text, int start) const {
    // A start equal to the length is allowed, unlike in the search for a byte, because an empty
    // text matches at the end.
    if (start > GetLength()) return -1;
    const char* found = strstr(m_pchData + start, text);
    return found ? int(found - m_pchData) : -1;
}

int XString::ReverseFind(char byte) const {
    const char* found = strrchr(m_pchData, byte);
    return found ? int(found - m_pchData) : -1;
}

int XString::FindOneOf(const char* set) const {
    const char* found = strpbrk(m_pchData, set);
    return found ? int(found - m_pchData) : -1;
}

XString XString::Left(int count) const {
    return Mid(0, count);
}

XString XString::Right(int count) const {
    return count >= GetLength() ? *this : Mid(GetLength() - (count < 0 ? 0 : count));
}

XString XString::Mid(int first) const {
    return Mid(first, GetLength() - first);
}

XString XString::Mid(int first, int count) const {
    const int length = GetLength();
    if (first < 0) first = 0;
    if (first >= length || count <= 0) return {};
    if (count > length - first) count = length - first;
    // Count equals length only when first is 0, and then the whole string is shared instead of
    // copied.
    return count == length ? *this : XString(m_pchData + first, count);
}

XString XString::SpanIncluding(const char* set) const {
    return Left(int(strspn(m_pchData, set)));
}

XString XString::SpanExcluding(const char* set) const {
    return Left(int(strcspn(m_pchData, set)));
}

void XString::TrimLeft() {
    TrimLeft(kWhiteSpace);
}

void XString::TrimLeft(char byte) {
    const char set[] = {byte, 0};
    TrimLeft(set);
}

void XString::TrimLeft(const char* set) {
    if (set) Delete(0, int(strspn(m_pchData, set)));
}

void XString::TrimRight() {
    TrimRight(kWhiteSpace);
}

void XString::TrimRight(char byte) {
    const char set[] = {byte, 0};
    TrimRight(set);
}

// An empty set must return early or simply match nothing; strchr would also accept a NUL, but
// strlen keeps the loop from ever testing one. Trimming blanks from "ab  " lowers kept from 4 to
// 2.
void XString::TrimRight(const char* set) {
    if (!set || !*set) return;
    const size_t length = strlen(m_pchData);
    size_t kept = length;
    while (kept && strchr(set, m_pchData[kept - 1])) --kept;
    if (kept != length) ReleaseBuffer(int(kept));
}

void XString::MakeLower() {
    strlwr(GetBuffer());
}

void XString::Format(const char* format, ...) {
    va_list arguments;
    va_start(arguments, format);
    FormatV(format, arguments);
    va_end(arguments);
}

PYX_PRINTF(2, 0) void XString::FormatV(const char* format, va_list arguments) {
    char brief[128];
    va_list again;
    va_copy(again, arguments);
    const int length = vsnprintf(brief, sizeof brief, format, arguments);
    // A result of 127 bytes still fits with its terminator. Longer ones are formatted again from
    // the second argument list, since the first call has used up the original. A negative length
    // signals an error and leaves the string unchanged.
    if (length >= int(sizeof brief)) {
        XString text; // the arguments may point to this string's own characters
        text.AllocBuffer(length);
        vsnprintf(text.m_pchData, size_t(length) + 1, format, again);
        *this = std::move(text);
    } else if (length >= 0) {
        AssignCopy(length, brief);
    }
    va_end(again);
}

namespace {

XString Concatenated(std::string_view first, std::string_view second) {
    XString result;
    result.ConcatCopy(int(first.size()), first.data(), int(second.size()), second.data());
    return result;
}

} // namespace

XString operator+(const XString& left, const XString& right) {
    return Concatenated(left.view(), right.view());
}

XString operator+(const XString& left, const char* right) {
    return Concatenated(left.view(), right ? right : "");
}

XString operator+(const char* left, const XString& right) {
    return Concatenated(left ? left : "", right.view());
}

XString operator+(const XString& left, char right) {
    return Concatenated(left.view(), {&right, 1});
}

// The object is created on the first call, so constructors of static objects in other files can
// use it too.
const XString& __pyxGetEmptyString() {
    static const XString empty;
    return empty;
}

int _SplitString(std::vector<XString>& pieces, const char* text, char separator, bool skipEmpty,
                 const char* end) {
    if (!text || (end && text >= end)) return 0;
    const char* searchEnd = text + (end ? strnlen(text, size_t(end - text)) : strlen(text));
    if (!end) end = searchEnd;
    int appended = 0;
    // Reaching the end stops the loop, so "a;b;" gives two pieces without an empty one after the
    // last separator. "a;;b" gives three pieces, or two with skipEmpty.
    while (text < searchEnd) {
        const auto* found =
            static_cast<const char*>(memchr(text, separator, size_t(searchEnd - text)));
        const char* pieceEnd = found ? found : end;
        if (pieceEnd != text || !skipEmpty) {
            pieces.emplace_back(text, int(pieceEnd - text));
            ++appended;
        }
        if (!found) break;
        text = found + 1;
    }
    return appended;
}

XHashString& XHashString::operator=(const char* text) {
    XString::operator=(text);
    FlushHashcode();
    return *this;
}

XHashString& XHashString::operator=(const XString& text) {
    XString::operator=(text);
    FlushHashcode();
    return *this;
}

// Must be called after a change through inherited methods such as += or MakeLower, because only
// construction and the assignments of this class refresh the codes.
uint32_t XHashString::FlushHashcode() {
    for (int kind = 0; kind < 3; ++kind) codes_[kind] = _pyxHashString(*this, kind);
    return codes_[2];
}

namespace {

constexpr auto kHashTable = [] {
    std::array<uint32_t, 5 * 256> table{};
    uint32_t seed = 0x00100001;
    const auto next = [&seed] { return (seed = (seed * 125 + 3) % 0x2AAAAB) & 0xFFFF; };
    for (size_t i = 0; i < 256; ++i) {
        // The order of the loops is part of the result, since every entry continues the same
        // sequence. The first two steps yield 0x55C6 and 0x36E2, so the first entry is 0x55C636E2.
        for (size_t row = 0; row < 5; ++row) {
            const uint32_t high = next();
            table[row * 256 + i] = high << 16 | next();
        }
    }
    return table;
}();

} // namespace

uint32_t _pyxHashString(const char* text, int kind) {
    uint32_t seed1 = 0x7FED7FED;
    uint32_t seed2 = 0xEEEEEEEE;
    for (; *text; ++text) {
        const auto byte = uint8_t(*text);
        // The kind selects one of the five rows, so it must be 0 to 4. Both seeds carry over to
        // the next byte, which makes the code depend on the order of the bytes.
        seed1 = kHashTable[size_t(kind) * 256 + byte] ^ (seed1 + seed2);
        seed2 = byte + seed1 + seed2 + seed2 * 32 + 3;
    }
    return seed1;
}

} // namespace pyx_singlebyte

size_t PYX::hash_string::operator()(const char* text) const {
    uint32_t hash = 0x811C9DC5;
    // This is the 32-bit FNV-1 hash: multiply, then exclusive or. It stops at the first NUL just
    // as equal_string does, so equal keys have equal hashes. "a" gives 0x050C5D7E.
    for (; *text; ++text) hash = hash * 16777619 ^ uint8_t(*text);
    return hash;
}

char* strlwr(char* text) {
    // Only ASCII letters change; the bytes of longer UTF-8 sequences lie outside this range.
    for (char* at = text; *at; ++at)
        if (*at >= 'A' && *at <= 'Z') *at += 'a' - 'A';
    return text;
}

char* strupr(char* text) {
    for (char* at = text; *at; ++at)
        if (*at >= 'a' && *at <= 'z') *at -= 'a' - 'A';
    return text;
}

char* strrev(char* text) {
    // Last starts at the terminator and is decremented before use, so the NUL stays in place.
    // Bytes are reversed, not characters.
    for (char *first = text, *last = text + strlen(text); first < last;)
        std::swap(*first++, *--last);
    return text;
}
