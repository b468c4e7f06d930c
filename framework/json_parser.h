#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <string_view>
#include <vector>

/** The kind of a value in the low byte; the second byte of an integer holds the base in which it
 *  was written. A bare JSON_Integer counts as decimal. */
enum JSON_Type : int {
    JSON_Null = 0,
    JSON_Object = 1,
    JSON_Array = 2,
    JSON_String = 3,
    JSON_Double = 4,
    JSON_Integer = 5,
    JSON_Boolean = 6,
    JSON_Kind = 0xFF,
    JSON_Binary = 0x0205,
    JSON_Octal = 0x0805,
    JSON_Decimal = 0x0A05,
    JSON_Hexadecimal = 0x1005,
};

/** A node of the parse tree. Texts point into the parsed text and are raw: without the quotes, but
 *  with backslashes. */
struct JSON_Value {
    struct Text {
        const char *begin, *end;
        size_t length() const { return size_t(end - begin); }
    };

    JSON_Value* next; // the previous sibling, because new nodes are linked at the front
    Text name;        // empty when the value has no name
    int type;
    union {
        int64_t integer; // also used for booleans
        double number;
        Text text;
        JSON_Value* child; // the last child of an object or array
    };
};

/** Allocates nodes in large blocks and frees them all at once. */
class JSON_Alloctor {
public:
    JSON_Value* alloc();
    void clear(size_t blockSize);

private:
    size_t blockSize_ = 4;
    size_t used_ = 0; // nodes used in the last block
    std::vector<std::unique_ptr<JSON_Value[]>> blocks_;
};

/** Reads relaxed JSON: any quotes or none around names, ';' for ',', one separator too many,
 *  numbers in several bases. It supports no empty containers and no \u escapes. The nodes live
 *  until the next parse. */
class JSON_Parser {
public:
    /** Returns the root, or null when the text is malformed. `end` receives the position after the
     *  value. */
    const JSON_Value* Parse(size_t blockSize, std::string_view text, const char** end = nullptr);
    /** Reads an integer in any base, with a sign, up to the first invalid character. */
    static int64_t _parse_long(const char* text, int& type);

private:
    bool Value(JSON_Value& value);
    bool Container(JSON_Value& container, int type, char closing);
    bool Name(JSON_Value& value);
    bool String(JSON_Value& value);
    bool Word(JSON_Value& value);
    bool Number(JSON_Value& value);
    bool Skip();

    JSON_Alloctor pool_;
    const char* cursor_ = nullptr;
    const char* end_ = nullptr;
    int depth_ = 0;
};

unsigned JSON_NumElements(const JSON_Value* value);
/** Writes the elements into the array, in the order of the text. */
void JSON_FillArrayElements(const JSON_Value* value, const JSON_Value** elements, unsigned count);
