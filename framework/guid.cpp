#include "framework/guid.h"

size_t PYX::hash_guid::operator()(const _GUID& guid) const {
    uint64_t halves[2];
    memcpy(halves, &guid, sizeof halves);
    const uint64_t mixed = (halves[0] ^ halves[1] * 0x9E3779B97F4A7C15) * 0xFF51AFD7ED558CCD;
    return size_t(mixed ^ mixed >> 32);
}

pyx_singlebyte::XString _Guid2StringA(const _GUID& guid) {
    const uint8_t* b = guid.Data4;
    pyx_singlebyte::XString text;
    text.Format("%08X-%04X-%04x-%02X%02X-%02X%02X%02X%02X%02X%02X", guid.Data1, guid.Data2,
                guid.Data3, b[0], b[1], b[2], b[3], b[4], b[5], b[6], b[7]);
    return text;
}

namespace {

int HexDigit(char digit) {
    if (digit >= '0' && digit <= '9') return digit - '0';
    digit |= 0x20;
    return digit >= 'a' && digit <= 'f' ? digit - 'a' + 10 : -1;
}

class GuidReader {
public:
    explicit GuidReader(const char* text) : at_(text + strspn(text, " \t\r\n")) {}

    template <class Field>
    void Read(Field& field) {
        int digits = 0;
        uint32_t value = 0;
        for (; digits < int(2 * sizeof field) && HexDigit(*at_) >= 0; ++digits)
            value = value << 4 | uint32_t(HexDigit(*at_++));
        whole_ &= digits > 0;
        field = Field(value);
    }
    void Hyphen() {
        if (whole_ && *at_ == '-')
            ++at_;
        else
            whole_ = false;
    }
    bool IsWhole() const { return whole_; }

private:
    const char* at_;
    bool whole_ = true;
};

} // namespace

_GUID _String2Guid(const char* text) {
    if (!text) return {};
    _GUID guid;
    GuidReader reader(text);
    reader.Read(guid.Data1);
    reader.Hyphen();
    reader.Read(guid.Data2);
    reader.Hyphen();
    reader.Read(guid.Data3);
    reader.Hyphen();
    for (int i = 0; i < 8; ++i) {
        if (i == 2) reader.Hyphen();
        reader.Read(guid.Data4[i]);
    }
    return reader.IsWhole() ? guid : _GUID{};
}
