/*
 * Reads and writes text attributes whose value may be a translation key, marked by the prefix
 * "LL@". The two serializing functions share Read and WriteAsKey and differ in what they keep:
 * SerializeXmlLangEx stores the finished translation, SerializeXmlAttEx the bare key, which
 * LString::Translate looks up at each call.
 */
#include "Classes/att/attributes.h"

#include "framework/translation.h"
#include "framework/xml_document.h"

namespace {

constexpr std::string_view kKeyPrefix = "LL@";

bool IsKey(const pyx_singlebyte::XString& text) {
    // A text shorter than the prefix is simply unequal, because substr shortens the view instead
    // of failing.
    return text.view().substr(0, kKeyPrefix.size()) == kKeyPrefix;
}

pyx_singlebyte::XString WithoutPrefix(const pyx_singlebyte::XString& text) {
    return text.Mid(int(kKeyPrefix.size()));
}

/** Returns whether the attribute exists; a missing one clears the value. */
template <class Convert>
int Read(pyx_singlebyte::XmlNode& node, const char* name, pyx_singlebyte::XString& value,
         Convert keyToValue) {
    const pyx_singlebyte::XString* text = node.FindAttrib(name);
    if (!text) {
        // Clears what the record held before, so reading into a used object leaves no old text.
        value.Empty();
        return 0;
    }
    // "LL@Sword" hands "Sword" to the conversion; a text without the prefix is stored as it stands
    // and never looked up.
    value = IsKey(*text) ? keyToValue(WithoutPrefix(*text)) : *text;
    return 1;
}

int WriteAsKey(pyx_singlebyte::XmlNode& node, const char* name,
               const pyx_singlebyte::XString& value) {
    // An empty value writes no attribute, which Read turns back into an empty value.
    if (!value.IsEmpty()) node.AddAttrib(name) = "LL@" + value;
    return 1;
}

pyx_singlebyte::XString Translated(const pyx_singlebyte::XString& key) {
    return __language_translate_utf8(key);
}

} // namespace

const char* LString::Translate() const {
    return __language_translate_utf8(key);
}

namespace Hollowmere {

pyx_singlebyte::XString ConvertLanguageString(const pyx_singlebyte::XString& text) {
    return IsKey(text) ? Translated(WithoutPrefix(text)) : text;
}

int SerializeXmlLangEx(int load, pyx_singlebyte::XmlNode& node, const char* name,
                       pyx_singlebyte::XString& value) {
    return load ? Read(node, name, value, Translated) : WriteAsKey(node, name, value);
}

int SerializeXmlAttEx(int load, pyx_singlebyte::XmlNode& node, const char* name, LString& value) {
    return load ? Read(node, name, value.key, [](const auto& key) { return key; })
                : WriteAsKey(node, name, value.key);
}

} // namespace Hollowmere
