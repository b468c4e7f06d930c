#pragma once

#include <atomic>
#include <compare>
#include <cstdarg>
#include <cstdint>
#include <cstring>
#include <string_view>
#include <vector>

#define PYX_PRINTF(format_index, first_argument)                                                   \
    __attribute__((format(printf, format_index, first_argument)))

namespace pyx_singlebyte {

/** The header that stands in memory right before the characters of a string. */
struct XStringData {
    std::atomic<int32_t> references; // negative: locked, belongs to one string and is never shared
    int32_t length;
    int32_t capacity;

    char* characters() { return reinterpret_cast<char*>(this + 1); }
};

/** The static buffer of all empty strings. It is never written, counted or freed. */
struct XStringNil {
    XStringData header;
    char characters[16];
};
extern XStringNil _PYXCoreInitData;

/** The text type of the whole program: UTF-8 bytes in a shared buffer that is copied before a
 * write.
 *
 * A string is one pointer to NUL-terminated characters, so passing it by value costs one atomic
 * increment, and all empty strings share one static buffer. Lengths and indices count bytes.
 * Searching and comparing stop at the first NUL byte; functions that use the stored length do not.
 * A buffer has no spare capacity, so reserve space before appending byte by byte.
 */
class XString {
public:
    XString() { _Init(); }
    XString(const char* text);
    XString(const char* bytes, int count);
    explicit XString(std::string_view bytes) : XString(bytes.data(), int(bytes.size())) {}
    XString(const XString& other);
    XString(XString&& other) noexcept : m_pchData(other.m_pchData) { other._Init(); }
    ~XString() { Release(Data()); }
    /** Copies a string that no other thread can reach yet, which saves the atomic operation. */
    XString CopyUnpublished() const {
        XStringData* data = Data();
        const int32_t references = data->references.load(std::memory_order_relaxed);
        if (references < 1) return *this;
        data->references.store(references + 1, std::memory_order_relaxed);
        XString copy;
        copy.m_pchData = m_pchData;
        return copy;
    }
    XString& operator=(const XString& other);
    XString& operator=(XString&& other) noexcept;
    XString& operator=(const char* text);

    int GetLength() const { return Data()->length; }
    bool IsEmpty() const { return GetLength() == 0; }
    const char* c_str() const [[clang::lifetimebound]] { return m_pchData; }
    operator const char*() const [[clang::lifetimebound]] { return m_pchData; }
    explicit operator bool() const = delete; // the pointer is never null; use IsEmpty
    std::string_view view() const [[clang::lifetimebound]] {
        return {m_pchData, size_t(GetLength())};
    }
    char GetAt(int index) const { return m_pchData[index]; }

    void _Init() { m_pchData = _PYXCoreInitData.characters; }
    void Release();
    static void Release(XStringData* data) {
        if (data != &_PYXCoreInitData.header) ReleaseCounted(data);
    }
    void Empty();
    void LockBuffer();
    void UnlockBuffer();

    /** Allocates a new buffer; the old one must have been released. */
    void AllocBuffer(int length);
    void CopyBeforeWrite();
    void AllocBeforeWrite(int length);
    void AssignCopy(int length, const char* bytes);
    void AllocCopy(XString& destination, int count, int start, int extra) const;
    char* GetBuffer();
    char* GetBuffer(int capacity);
    void ReleaseBuffer(int length = -1);
    char* GetBufferSetLength(int length);
    void FreeExtra();

    void ConcatCopy(int firstCount, const char* first, int secondCount, const char* second);
    void ConcatInPlace(int count, const char* bytes);
    XString& operator+=(const XString& other);
    XString& operator+=(const char* text);
    XString& operator+=(char byte);

    int Insert(int index, char byte);
    int Insert(int index, const char* text);
    int Delete(int index, int count = 1);
    int Replace(char oldByte, char newByte);
    int Replace(const char* oldText, const char* newText);
    int Remove(char byte);

    int Find(char byte, int start = 0) const;
    int Find(const char* text, int start = 0) const;
    int ReverseFind(char byte) const;
    int FindOneOf(const char* set) const;

    XString Left(int count) const;
    XString Right(int count) const;
    XString Mid(int first) const;
    XString Mid(int first, int count) const;
    XString SpanIncluding(const char* set) const;
    XString SpanExcluding(const char* set) const;

    void TrimLeft();
    void TrimLeft(char byte);
    void TrimLeft(const char* set);
    void TrimRight();
    void TrimRight(char byte);
    void TrimRight(const char* set);
    void MakeLower();

    void Format(const char* format, ...) PYX_PRINTF(2, 3);
    void FormatV(const char* format, va_list arguments);

private:
    static void ReleaseCounted(XStringData* data);
    int InsertBytes(int index, const char* bytes, int count);
    XStringData* Data() const { return reinterpret_cast<XStringData*>(m_pchData) - 1; }

    char* m_pchData;
};

XString operator+(const XString& left, const XString& right);
XString operator+(const XString& left, const char* right);
XString operator+(const char* left, const XString& right);
XString operator+(const XString& left, char right);

inline bool operator==(const XString& a, const XString& b) {
    return strcmp(a, b) == 0;
}
inline bool operator==(const XString& a, const char* b) {
    return strcmp(a, b ? b : "") == 0;
}
inline std::strong_ordering operator<=>(const XString& a, const XString& b) {
    return strcmp(a, b) <=> 0;
}

const XString& __pyxGetEmptyString();

/** Appends the pieces between separators to `pieces`; returns how many. */
int _SplitString(std::vector<XString>& pieces, const char* text, char separator, bool skipEmpty,
                 const char* end = nullptr);

/** A string with three precomputed hash codes. */
class XHashString : public XString {
public:
    XHashString() { FlushHashcode(); }
    XHashString(const char* text) : XString(text) { FlushHashcode(); }
    XHashString(const XString& text) : XString(text) { FlushHashcode(); }
    XHashString& operator=(const char* text);
    XHashString& operator=(const XString& text);
    uint32_t FlushHashcode();
    uint32_t hashcode(int kind) const { return codes_[kind]; }

private:
    uint32_t codes_[3];
};

uint32_t _pyxHashString(const char* text, int kind);

} // namespace pyx_singlebyte

namespace PYX {

/** Hash and equality of every hash map keyed by text; both take C strings and XStrings. */
struct hash_string {
    using is_transparent = void;
    size_t operator()(const char* text) const;
};

struct equal_string {
    using is_transparent = void;
    bool operator()(const char* a, const char* b) const { return strcmp(a, b) == 0; }
};

} // namespace PYX

char* strlwr(char* text);
char* strupr(char* text);
char* strrev(char* text);
