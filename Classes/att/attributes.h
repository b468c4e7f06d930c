#pragma once

#include "Classes/att/Forward.h"
#include "framework/guid.h"
#include "framework/reference.h"
#include "framework/xstring.h"

namespace pyx_singlebyte {
class XmlNode;
}

/** Marks functions of records that only the game implements. Servers and asset tools are linked
 *  without their bodies and never call them. The first virtual function of a class can't be marked,
 *  because the compiler emits the vtable together with its body. */
#define IN_GAME [[gnu::weak]]

/** A configured text. It stores its translation key and is translated when it is shown. */
struct LString {
    pyx_singlebyte::XString key;

    bool IsEmpty() const { return key.IsEmpty(); }
    /** Valid until the translation table is destroyed. Without a translation it is the key itself,
     *  so it also ends with this object. */
    const char* Translate() const;
    bool operator==(const LString&) const = default;
};

namespace Hollowmere {

/** Base of all configuration records. A list reads its records once and never changes them, so any
 *  thread may hold and read them; a copy is an independent record. */
class Attributes : public AuxIUnknown<> {
public:
    /** Reads (load != 0) or writes the whole record. Missing attributes become zero or empty.
     *  Always returns 1. */
    virtual int SerializeXml(pyx_singlebyte::XmlNode& node, int load) = 0;

    uint32_t ID = 0;
    _GUID Guid;
    pyx_singlebyte::XString Name;
};

/** The translation of a text that begins with "LL@", or the text itself. */
pyx_singlebyte::XString ConvertLanguageString(const pyx_singlebyte::XString& text);

/** Reads a text attribute and translates it. Returns 0 when it is missing. */
int SerializeXmlLangEx(int load, pyx_singlebyte::XmlNode& node, const char* name,
                       pyx_singlebyte::XString& value);
/** Reads a text attribute and keeps its translation key. */
int SerializeXmlAttEx(int load, pyx_singlebyte::XmlNode& node, const char* name, LString& value);

} // namespace Hollowmere
