/*
 * Converts the individual properties of goods to and from the attributes of one XML node.
 * FromString and ToString both go through SerializeXml, whose load argument picks the direction: 1
 * fills the fields, 0 writes them. The gem holes travel as a single text attribute, and FindGems
 * turns their ids into table records.
 */
#include "Classes/netpkt/goods_details.h"

#include "Classes/att/attribute_content.h"
#include "Classes/att/xml_fields.h"
#include "framework/path.h"

namespace Hollowmere {

using pyx_singlebyte::XString;

namespace {

/** A semicolon follows each hole, also a free one. */
std::vector<_GUID> readHoles(const XString& text) {
    std::vector<XString> pieces;
    _pyxSplitStringA(text, ';', pieces, false);
    std::vector<_GUID> gems;
    for (const XString& piece : pieces) gems.push_back(_String2Guid(piece));
    return gems;
}

// A free hole keeps its place by writing just the semicolon: a gem followed by a free hole gives
// the gem's id and then ";;".
XString writeHoles(const std::vector<_GUID>& gems) {
    XString text;
    for (const _GUID& gem : gems) {
        if (gem) text += _Guid2StringA(gem);
        text += ';';
    }
    return text;
}

} // namespace

bool GoodsDetails::FromString(const XString& xml) {
    pyx_singlebyte::XmlParse document;
    if (xml.IsEmpty() || !document.Parse(xml, uint32_t(xml.GetLength()))) return false;
    SerializeXml(document, 1);
    return true;
}

XString GoodsDetails::ToString() const {
    pyx_singlebyte::XmlNode node("g");
    // Works on a copy, because SerializeXml isn't const.
    GoodsDetails(*this).SerializeXml(node, 0);
    XString text;
    if (!node.get_Attributes().empty()) node.ToString(text);
    return text;
}

void GoodsDetails::SerializeXml(pyx_singlebyte::XmlNode& node, int load) {
    XmlFields fields(node, load);
    fields("Money", Money);
    // Money has to be handled first: on loading, its new value decides whether the other shop
    // fields are read.
    if (Money) {
        fields("MoneyT", MoneyT);
        fields("MoneyO", MoneyO);
        fields("InBuy", InBuy);
    }
    fields("Forge", Forge);
    fields("GhostSoulAttType", GhostSoulAttType);
    fields("GhostSoulLv", GhostSoulLv);
    fields("GhostExp", GhostExp);
    if (!load) {
        // Without a value no attribute is written, which keeps "as in the item's record" distinct
        // from a list of free holes.
        if (Gems) node.AddAttrib("Gems") = writeHoles(*Gems);
    } else if (const XString* text = node.FindAttrib("Gems")) {
        Gems = readHoles(*text);
    }
}

std::vector<REF<ItemAttribute>> GoodsDetails::FindGems() const {
    std::vector<REF<ItemAttribute>> records;
    for (const _GUID& gem : Gems.value_or(std::vector<_GUID>()))
        records.push_back(REF<ItemAttribute>::share(theAtt.Find<ItemAttribute>(gem)));
    return records;
}

} // namespace Hollowmere
