/*
 * Parses a relaxed JSON dialect by recursive descent, straight from the caller's bytes. One cursor
 * moves through the text: Value picks a reader by the first character, and Container calls Value
 * again for each child, after Name in an object. The first reader that returns false ends the
 * whole parse. Nodes come from a pool that the next Parse empties, while names and strings are
 * pointers into the text, so the text must outlive the tree.
 */
#include "framework/json_parser.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <cstring>
#include <strings.h>

namespace {

constexpr int kDeepest = 128;

enum Class : uint8_t { kSpace = 1, kNameCharacter = 2 };

// Bytes not listed stay name characters, among them '_', '@' and all from 0x80 on. The loop also
// visits the literal's closing NUL, which therefore cannot be part of a name.
constexpr auto kClasses = [] {
    std::array<uint8_t, 256> classes{};
    classes.fill(kNameCharacter);
    for (const char punctuation : "~`!#$%^&*()-+={}[]|\\:;\"'<,>.?/")
        classes[uint8_t(punctuation)] = 0;
    for (const char space : {' ', '\t', '\r', '\n'}) classes[uint8_t(space)] = kSpace;
    return classes;
}();

bool Is(char byte, Class wanted) {
    return kClasses[uint8_t(byte)] & wanted;
}

bool IsDigit(char byte) {
    return byte >= '0' && byte <= '9';
}

/** Reads digits; a value out of range becomes the largest number. */
uint64_t Digits(const char*& cursor, const char* end, int base) {
    uint64_t value = 0;
    const auto [stop, error] = std::from_chars(cursor, end, value, base);
    cursor = stop;
    return error == std::errc::result_out_of_range ? UINT64_MAX : value;
}

int64_t Signed(uint64_t value, bool negative) {
    // The lowest int64_t has no positive counterpart, so the negation is done on unsigned numbers:
    // 2^63 gives INT64_MIN, and larger values are cut to it.
    constexpr uint64_t kLowest = uint64_t(1) << 63;
    return int64_t(negative ? 0 - std::min(value, kLowest) : value);
}

/** Reads 0x1F, 0b101, 017 or 12, without a sign. */
uint64_t UnsignedInteger(const char*& cursor, const char* end, int& type) {
    type = JSON_Decimal;
    if (end - cursor > 1 && *cursor == '0') {
        const char second = char(cursor[1] | 0x20);
        if (second == 'x' || second == 'b') {
            type = second == 'x' ? JSON_Hexadecimal : JSON_Binary;
            cursor += 2;
        } else if (cursor[1] >= '0' && cursor[1] <= '7') {
            // The leading zero stays, as it is harmless in base 8: 017 gives 15. 08 is not taken
            // as octal and gives 8.
            type = JSON_Octal;
        }
    }
    return Digits(cursor, end, type >> 8);
}

} // namespace

JSON_Value* JSON_Alloctor::alloc() {
    if (blocks_.empty() || used_ == blockSize_) {
        blocks_.emplace_back(new JSON_Value[blockSize_]);
        used_ = 0;
    }
    JSON_Value* value = &blocks_.back()[used_++];
    // Zero bytes make a null value without name, sibling or child; Container relies on that when
    // it links the first child.
    memset(static_cast<void*>(value), 0, sizeof *value);
    return value;
}

void JSON_Alloctor::clear(size_t blockSize) {
    blocks_.clear();
    blockSize_ = blockSize < 4 ? 4 : blockSize;
}

const JSON_Value* JSON_Parser::Parse(size_t blockSize, std::string_view text, const char** end) {
    pool_.clear(blockSize);
    cursor_ = text.data();
    end_ = cursor_ + text.size();
    depth_ = 0;
    JSON_Value* root = pool_.alloc();
    const bool parsed = Value(*root);
    if (end) *end = cursor_;
    return parsed ? root : nullptr;
}

bool JSON_Parser::Skip() {
    while (cursor_ < end_ && Is(*cursor_, kSpace)) ++cursor_;
    return cursor_ < end_;
}

bool JSON_Parser::Value(JSON_Value& value) {
    if (!Skip()) return false;
    switch (*cursor_) {
    case '"':
    case '\'':
        return String(value);
    case '{':
        return Container(value, JSON_Object, '}');
    case '[':
        return Container(value, JSON_Array, ']');
    default:
        return IsDigit(*cursor_) || *cursor_ == '+' || *cursor_ == '-' ? Number(value)
                                                                       : Word(value);
    }
}

bool JSON_Parser::Container(JSON_Value& container, int type, char closing) {
    // Limits the recursion: 128 nested containers pass, the next one fails. A failure need not
    // lower the depth again, because it ends the parse and Parse starts from 0.
    if (++depth_ > kDeepest) return false;
    container.type = type;
    ++cursor_;
    while (true) {
        JSON_Value* child = pool_.alloc();
        if (type == JSON_Object && !Name(*child)) return false;
        if (!Value(*child) || !Skip()) return false;
        // Linking at the front needs no tail pointer, but [1,2,3] is stored as 3, 2, 1.
        child->next = container.child;
        container.child = child;
        if (*cursor_ == ',' || *cursor_ == ';') {
            ++cursor_;
            if (!Skip()) return false;
            // A closing bracket after a separator ends the container, so [1,] has one element;
            // [1,,] fails in Value.
            if (*cursor_ != closing) continue;
        }
        if (*cursor_ != closing) return false;
        ++cursor_;
        --depth_;
        return true;
    }
}

bool JSON_Parser::Name(JSON_Value& value) {
    if (!Skip()) return false;
    const char quote = *cursor_ == '"' || *cursor_ == '\'' ? *cursor_++ : 0;
    value.name.begin = cursor_;
    while (cursor_ < end_ && Is(*cursor_, kNameCharacter)) ++cursor_;
    value.name.end = cursor_;
    if (value.name.length() == 0) return false;
    // The closing quote must match the opening one and follow the name characters directly, so a
    // quoted name with a space or hyphen fails.
    if (quote && (cursor_ == end_ || *cursor_++ != quote)) return false;
    return Skip() && *cursor_++ == ':';
}

bool JSON_Parser::String(JSON_Value& value) {
    const char quote = *cursor_++;
    value.type = JSON_String;
    value.text.begin = cursor_;
    for (; cursor_ < end_ && *cursor_ != quote; ++cursor_)
        if (*cursor_ == '\\' && ++cursor_ == end_) return false;
    value.text.end = cursor_;
    return cursor_++ < end_;
}

bool JSON_Parser::Word(JSON_Value& value) {
    static constexpr struct {
        const char* text;
        size_t length;
        int type, integer;
    } kWords[] = {
        {"true", 4, JSON_Boolean, 1}, {"false", 5, JSON_Boolean, 0}, {"null", 4, JSON_Null, 0}};
    for (const auto& word : kWords) {
        // The text need not end with NUL, so the length is checked before the comparison.
        if (size_t(end_ - cursor_) < word.length) continue;
        if (strncasecmp(cursor_, word.text, word.length) != 0) continue;
        cursor_ += word.length;
        value.type = word.type;
        value.integer = word.integer;
        return true;
    }
    return false;
}

bool JSON_Parser::Number(JSON_Value& value) {
    const bool hasSign = !IsDigit(*cursor_);
    const char* digits = cursor_ + hasSign;
    if (digits == end_ || !IsDigit(*digits)) return false;
    const bool negative = *cursor_ == '-';

    const char* point = digits;
    while (point < end_ && IsDigit(*point)) ++point;
    // Only a point makes a double, so 1e5 stops at the 'e' as the integer 1. from_chars accepts no
    // '+', hence the start behind the sign.
    if (point < end_ && *point == '.') {
        value.type = JSON_Double;
        cursor_ = std::from_chars(digits, end_, value.number).ptr;
        if (negative) value.number = -value.number;
        return true;
    }
    cursor_ = digits;
    // After a sign only base 10 is read: 010 gives 8, but -010 gives -10.
    if (hasSign) {
        value.type = JSON_Decimal;
        value.integer = Signed(Digits(cursor_, end_, 10), negative);
        return true;
    }
    value.integer = int64_t(UnsignedInteger(cursor_, end_, value.type));
    // "0x" needs a digit after it.
    const bool hasPrefix = value.type == JSON_Hexadecimal || value.type == JSON_Binary;
    return !hasPrefix || cursor_ > digits + 2;
}

// Unlike Number, this accepts a prefix after the sign: -0x10 gives -16. The text must be non-null
// and end with NUL.
int64_t JSON_Parser::_parse_long(const char* text, int& type) {
    const bool negative = *text == '-';
    if (negative || *text == '+') ++text;
    return Signed(UnsignedInteger(text, text + strlen(text), type), negative);
}

unsigned JSON_NumElements(const JSON_Value* value) {
    if (!value || (value->type != JSON_Object && value->type != JSON_Array)) return 0;
    unsigned count = 0;
    for (const JSON_Value* child = value->child; child; child = child->next) ++count;
    return count;
}

void JSON_FillArrayElements(const JSON_Value* value, const JSON_Value** elements, unsigned count) {
    // The list runs backwards, so the index counts down. With [a,b,c] and a count of 2, c is
    // skipped at 2, then b goes to 1 and a to 0. Surplus entries of the array stay untouched.
    unsigned index = JSON_NumElements(value);
    if (index == 0) return;
    for (const JSON_Value* child = value->child; child; child = child->next)
        if (--index < count) elements[index] = child;
}
