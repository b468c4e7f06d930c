#pragma once

#include "Classes/att/Forward.h"
#include "framework/guid.h"
#include "framework/reference.h"
#include "framework/xstring.h"

namespace pyx_singlebyte {
class XmlNode;
}

/** Marks what a record does in the game, and not only tells. Its body stands with the game: servers
 *  and the makers of assets are linked without it, and never call it. The first function of a class
 *  can't be one, for its table of functions stands with that. */
#define IN_GAME [[gnu::weak]]

/** A configured text that keeps its translation key and is translated where it is shown. */
struct LString {
    pyx_singlebyte::XString key;

    bool IsEmpty() const { return key.IsEmpty(); }
    /** Valid until the translation table is destroyed. */
    const char* Translate() const;
    bool operator==(const LString&) const = default;
};

namespace Hollowmere {

/** Base of every configuration record. Records are read once by their list and then never change,
 *  so any thread may hold and read them; a copy is a record of its own. */
class Attributes : public AuxIUnknown<> {
public:
    /** Reads (load != 0) or writes the whole record. What the element leaves out becomes zero or
     *  empty. Always answers 1. */
    virtual int SerializeXml(pyx_singlebyte::XmlNode& node, int load) = 0;

    uint32_t ID = 0;
    _GUID Guid;
    pyx_singlebyte::XString Name;
};

/** The translation of a text that begins with "LL@", or the text itself. */
pyx_singlebyte::XString ConvertLanguageString(const pyx_singlebyte::XString& text);

/** A text attribute that is translated while it is read. Answers 0 when it is missing. */
int SerializeXmlLangEx(int load, pyx_singlebyte::XmlNode& node, const char* name,
                       pyx_singlebyte::XString& value);
/** A text attribute that keeps its key. */
int SerializeXmlAttEx(int load, pyx_singlebyte::XmlNode& node, const char* name, LString& value);

} // namespace Hollowmere
