#pragma once

#include "Classes/att/attributes.h"
#include "framework/xml_values.h"

#include <type_traits>

namespace Hollowmere {

/** Reads or writes the fields of a record, so that one list of names and members describes the
 *  format in both directions:
 *
 *       XmlFields fields(node, load);
 *       fields("Level", Level); */
class XmlFields {
public:
    XmlFields(pyx_singlebyte::XmlNode& node, int load) : node_(node), load_(load) {}

    template <class Value>
    void operator()(const char* name, Value& value) {
        if constexpr (std::is_enum_v<Value>) {
            int32_t number = value;
            Decimal(name, number);
            value = Value(number);
        } else if constexpr (std::is_same_v<Value, LString>) {
            SerializeXmlAttEx(load_, node_, name, value);
        } else {
            SerializeXmlAttCvtEx(load_, node_, name, value, ConverterOf<Value>{});
        }
    }
    /** The three fields that all records have; the name is translated at once. */
    void Identity(Attributes& record) {
        (*this)("ID", record.ID);
        (*this)("Guid", record.Guid);
        Translated("Name", record.Name);
    }
    void Translated(const char* name, pyx_singlebyte::XString& text) {
        SerializeXmlLangEx(load_, node_, name, text);
    }
    /** A decimal number, also with leading zeros. */
    void Decimal(const char* name, int32_t& value);
    void Seconds(const char* name, int64_t& value) {
        uint64_t seconds = value;
        (*this)(name, seconds);
        value = int64_t(seconds);
    }
    /** Two numbers in one attribute. */
    void Pair(const char* name, int32_t& first, int32_t& second);
    void Pair(const char* name, float& first, float& second);

    /** Calls `fields` with the first child of that name; writing removes an empty child. */
    template <class Fields>
    void Child(const char* name, Fields fields) {
        if (load_) {
            if (pyx_singlebyte::XmlNode* child = node_.FindFirstNode(name)) fields(*child);
        } else {
            pyx_singlebyte::XmlNode* child = node_.AddNode(name);
            fields(*child);
            node_.DelNodeIfEmpty(child);
        }
    }
    /** A list of parts with one child each. Invalid parts are neither read nor written. */
    template <class Part>
    void Children(const char* name, std::vector<Part>& parts) {
        if (load_) {
            parts.clear();
            for (int cursor = 0;
                 pyx_singlebyte::XmlNode* child = node_.FindNextNode(cursor, name);) {
                Part part;
                part.SerializeXml(*child, load_);
                if (IsValid(part)) parts.push_back(std::move(part));
            }
        } else {
            for (Part& part : parts)
                if (IsValid(part)) part.SerializeXml(*node_.AddNode(name), load_);
        }
    }
    /** A fixed number of parts: surplus children are ignored, missing ones become defaults. */
    template <class Part, size_t count>
    void Children(const char* name, std::array<Part, count>& parts) {
        int cursor = 0;
        for (Part& part : parts) {
            pyx_singlebyte::XmlNode* child =
                load_ ? node_.FindNextNode(cursor, name) : node_.AddNode(name);
            if (!child) break;
            part.SerializeXml(*child, load_);
        }
    }

private:
    template <class Part>
    static bool IsValid(const Part& part) {
        if constexpr (requires { part.IsValid(); }) return part.IsValid();
        return true;
    }

    template <class Value>
    struct Converters {
        using type = PropertyGridEditor::PropertyConvert<Value>;
    };
    template <class Item>
    struct Converters<std::vector<Item>> {
        using type = PropertyGridEditor::VectorConvertEx<Item>;
    };
    template <class Item, size_t count>
    struct Converters<std::array<Item, count>> {
        using type = PropertyGridEditor::ArrayConvertEx<Item, int(count)>;
    };
    template <class Value>
    using ConverterOf = typename Converters<Value>::type;

    pyx_singlebyte::XmlNode& node_;
    int load_;
};

} // namespace Hollowmere
