namespace Hollowmere {

template <class Value>
bool _IsDefaultZeroValue_(const Value& value) {
    return value == Value{};
}

template <class Value, class Converter>
int SerializeXmlAttCvtEx(int load, pyx_singlebyte::XmlNode& node, const char* name, Value& value,
                         Converter) {
    if (load) {
        const pyx_singlebyte::XString* text = node.FindAttrib(name);
        if (!text) {
            value = Value{};
            return 0;
        }
        if constexpr (requires { Converter::FromString(text->c_str(), value); })
            Converter::FromString(text->c_str(), value);
        else
            value = Converter::FromString(text->c_str());
        return 1;
    }
    if (!_IsDefaultZeroValue_(value)) {
        pyx_singlebyte::XString text;
        Converter::ToString(value, text);
        node.AddAttrib(name) = text;
    }
    return 1;
}

} // namespace Hollowmere

namespace PropertyGridEditor {

template <class Items, class Item>
void JoinItems(const Items& items, XString& text) {
    text.Empty();
    for (const auto& value : items) {
        XString piece;
        if (!Hollowmere::_IsDefaultZeroValue_(value)) Item::ToString(value, piece);
        text += piece;
        text += ';';
    }
}

template <class Value, class Item, class Text>
struct VectorConvertEx {
    static void ToString(const std::vector<Value>& items, XString& text) {
        JoinItems<std::vector<Value>, Item>(items, text);
    }
    static std::vector<Value> FromString(const char* text) {
        std::vector<XString> pieces;
        pyx_singlebyte::_SplitString(pieces, text, ';', true);
        std::vector<Value> items;
        items.reserve(pieces.size());
        for (const XString& piece : pieces) items.push_back(Item::FromString(piece));
        return items;
    }
};

template <class Value, int N, class Item, class Text>
struct ArrayConvertEx {
    using Array = std::array<Value, N>;

    static void ToString(const Array& items, XString& text) { JoinItems<Array, Item>(items, text); }
    /** An empty text leaves the array as it is. */
    static void FromString(const char* text, Array& items) {
        if (!text || !*text) return;
        std::vector<XString> pieces;
        const int count = pyx_singlebyte::_SplitString(pieces, text, ';', false);
        for (int i = 0; i < N; ++i)
            items[i] = i < count && !pieces[i].IsEmpty() ? Item::FromString(pieces[i]) : Value{};
    }
};

} // namespace PropertyGridEditor
