#pragma once

#include "framework/xml_values.h"

#include <string>

// Saves and loads state, with one call for each field:
//
//      void SerializeXml(XmlNode& node, int load) {
//          keep(node, load, "left", left);       // numbers, flags, texts, GUIDs, arrays, lists
//          keepEach(node, load, "card", cards);  // a list of structures with such a function
//      }
//
// Zeros are not written, and missing fields are read as zero.

namespace peers {

using pyx_singlebyte::XmlNode;
using pyx_singlebyte::XString;

template <class Value>
void keep(XmlNode& node, int load, const char* name, Value& value) {
    Hollowmere::SerializeXmlAttCvtEx(load, node, name, value);
}

template <class Value, size_t N>
void keep(XmlNode& node, int load, const char* name, std::array<Value, N>& values) {
    Hollowmere::SerializeXmlAttCvtEx(load, node, name, values,
                                     PropertyGridEditor::ArrayConvertEx<Value, N>());
}

/** For times and days, which are never negative. */
inline void keep(XmlNode& node, int load, const char* name, int64_t& number) {
    auto value = uint64_t(number);
    keep(node, load, name, value);
    number = int64_t(value);
}

inline void keep(XmlNode& node, int load, const char* name, std::string& text) {
    XString value(text);
    keep(node, load, name, value);
    if (load) text = value.c_str();
}

/** Also writes zeros. */
template <class Value>
void keep(XmlNode& node, int load, const char* name, std::vector<Value>& values) {
    using Convert = PropertyGridEditor::PropertyConvert<Value>;
    if (load) {
        std::vector<XString> pieces;
        pyx_singlebyte::_SplitString(pieces, node.FindAttribValue(name), ';', true);
        values.clear();
        for (const XString& piece : pieces) values.push_back(Convert::FromString(piece));
        return;
    }
    if (values.empty()) return;
    XString& text = node.AddAttrib(name);
    for (const Value& value : values) {
        XString piece;
        Convert::ToString(value, piece);
        text += piece;
        text += ';';
    }
}

/** Only writes, so it takes the result of a function: keepValue(node, "left", left(hero)). */
template <class Value>
void keepValue(XmlNode& node, const char* name, Value value) {
    keep(node, 0, name, value);
}

template <class List>
void keepEach(XmlNode& node, int load, const char* name, List& items) {
    if (load) {
        items.clear();
        int cursor = 0;
        while (XmlNode* child = node.FindNextNode(cursor, name))
            items.emplace_back().SerializeXml(*child, 1);
        return;
    }
    for (auto& item : items) item.SerializeXml(*node.AddNode(name), 0);
}

} // namespace peers
