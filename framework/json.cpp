#include "framework/json.h"

#include "framework/file.h"
#include "framework/path.h"
#include "framework/resource.h"

#include <algorithm>
#include <charconv>
#include <cstdlib>

using pyx_singlebyte::XString;

namespace {

constexpr std::string_view kEscapes = "b\bf\fn\nr\rt\t"; // pairs: escape letter, character

void WriteEscaped(std::string& out, std::string_view text) {
    for (const char byte : text) {
        char escape = byte == '"' || byte == '/' || byte == '\\' ? byte : '\0';
        if (byte >= '\b' && byte <= '\r')
            for (size_t pair = 0; pair < kEscapes.size(); pair += 2)
                if (byte == kEscapes[pair + 1]) escape = kEscapes[pair];
        if (escape) out += '\\';
        out += escape ? escape : byte;
    }
}

XString Unescaped(const JSON_Value::Text& raw) {
    if (!memchr(raw.begin, '\\', raw.length())) return {raw.begin, int(raw.length())};
    std::string text;
    text.reserve(raw.length());
    for (const char* byte = raw.begin; byte < raw.end; ++byte) {
        if (*byte != '\\' || byte + 1 == raw.end) {
            text += *byte;
            continue;
        }
        const size_t letter = kEscapes.find(*++byte);
        text += letter % 2 == 0 ? kEscapes[letter + 1] : *byte;
    }
    return XString(text);
}

/** The null value, and the defaults of all other values. */
class JsonNullptr : public AuxIUnknown<JsonBase> {
public:
    int GetType() const override { return JSON_Null; }
    unsigned NumMembers() const override { return 0; }
    JsonBase* GetMembers(unsigned) const override { return nullptr; }
    bool GetName(unsigned, XString& name) const override {
        name.Empty();
        return false;
    }
    JsonBase* FindObject(const char*) const override { return nullptr; }
    void Clear() override {}
    bool Remove(unsigned) override { return false; }
    bool Remove(const char*) override { return false; }
    bool Insert(unsigned, JsonBase*) override { return false; }
    bool Insert(const char*, JsonBase*, bool) override { return false; }
    bool GetValue(double& value) const override { return value = 0, false; }
    bool GetValue(int64_t& value) const override { return value = 0, false; }
    bool GetValue(int& value) const override { return value = 0, false; }
    bool GetValue(XString& value) const override {
        value.Empty();
        return true;
    }
    void Write(std::string& text, int) const override { text += "null"; }
};

/** A static object: releasing it never deletes it. */
class JsonInvalid final : public JsonNullptr {
public:
    int AddRef() override { return 1; }
    int Release() override { return 1; }
    static JsonBase* Instance() {
        static JsonInvalid instance;
        return &instance;
    }
};

/** A number or boolean, stored with its text form, which is written back. */
template <class Number, int type>
class JsonNumber : public JsonNullptr {
public:
    explicit JsonNumber(Number number) : number_(number) {}
    int GetType() const override { return type; }
    bool GetValue(double& value) const override { return value = double(number_), true; }
    bool GetValue(int64_t& value) const override { return value = int64_t(number_), true; }
    bool GetValue(int& value) const override { return value = int(int64_t(number_)), true; }
    bool GetValue(XString& value) const override {
        std::string text;
        this->Write(text, 0);
        value = XString(text);
        return true;
    }

protected:
    const Number number_;
};

class JsonBoolean final : public JsonNumber<bool, JSON_Boolean> {
public:
    using JsonNumber::JsonNumber;
    void Write(std::string& text, int) const override { text += number_ ? "true" : "false"; }
};

class JsonDouble final : public JsonNumber<double, JSON_Double> {
public:
    using JsonNumber::JsonNumber;
    void Write(std::string& text, int) const override {
        char digits[400]; // the largest double has 309 digits before its point
        char* end =
            std::to_chars(digits, std::end(digits), number_, std::chars_format::fixed, 6).ptr;
        text.append(digits, end);
    }
};

class JsonLong final : public JsonNumber<int64_t, JSON_Integer> {
public:
    JsonLong(int64_t value, int type) : JsonNumber(value), type_(type) {}
    void Write(std::string& text, int) const override {
        const int base = type_ == JSON_Integer ? 10 : type_ >> 8;
        text += base == 16 ? "0x" : base == 8 ? "0" : base == 2 ? "0B" : "";
        if (base == 2 && number_ == 0) return;
        char digits[65];
        char* end = base == 10
                        ? std::to_chars(digits, std::end(digits), number_).ptr
                        : std::to_chars(digits, std::end(digits), uint64_t(number_), base).ptr;
        if (base == 16) std::transform(digits, end, digits, toupper);
        text.append(digits, end);
    }

private:
    const int type_;
};

class JsonString final : public JsonNullptr {
public:
    explicit JsonString(XString text) : text_(std::move(text)) {}
    int GetType() const override { return JSON_String; }
    bool GetValue(double& value) const override { return value = strtod(text_, nullptr), true; }
    bool GetValue(int64_t& value) const override { return value = atoll(text_), true; }
    bool GetValue(int& value) const override { return value = atoi(text_), true; }
    bool GetValue(XString& value) const override {
        value = text_;
        return true;
    }
    void Write(std::string& text, int) const override {
        text += '"';
        WriteEscaped(text, text_.view());
        text += '"';
    }

private:
    const XString text_;
};

struct Member {
    XString name; // empty in arrays
    REF<JsonBase> value;
};

/** The base of arrays and objects: a list of members, with or without names. */
class JsonContainer : public JsonNullptr {
public:
    unsigned NumMembers() const override { return unsigned(members_.size()); }
    JsonBase* GetMembers(unsigned index) const override {
        return index < members_.size() ? members_[index].value.get() : nullptr;
    }
    void Clear() override { members_.clear(); }
    bool Remove(unsigned index) override {
        if (index >= members_.size()) return false;
        members_.erase(members_.begin() + index);
        return true;
    }
    bool GetValue(XString& value) const override {
        value.Empty();
        return false;
    }
    using JsonNullptr::GetValue;
    using JsonNullptr::Insert;
    using JsonNullptr::Remove;

protected:
    void WriteMembers(std::string& text, int indent, const char* brackets) const {
        const bool lines = indent >= 0;
        if (indent > 0) text.append("\n").append(size_t(indent), '\t');
        text += brackets[0];
        if (lines) text += '\n';
        for (const Member& member : members_) {
            if (lines) text.append(size_t(indent) + 1, '\t');
            if (!member.name.IsEmpty()) text.append("\"").append(member.name.view()).append("\":");
            member.value->Write(text, indent + 1);
            if (&member != &members_.back()) text += ',';
            if (lines) text += '\n';
        }
        if (lines) text.append(size_t(indent), '\t');
        text += brackets[1];
    }

    std::vector<Member> members_;
};

class JsonArray final : public JsonContainer {
public:
    int GetType() const override { return JSON_Array; }
    bool Insert(unsigned index, JsonBase* value) override {
        const size_t place = std::min<size_t>(index, members_.size());
        members_.insert(members_.begin() + int(place), {{}, REF<JsonBase>::share(value)});
        return true;
    }
    void Write(std::string& text, int indent) const override { WriteMembers(text, indent, "[]"); }
    using JsonContainer::Insert;
    void Take(std::vector<Member> members) { members_ = std::move(members); }
};

class JsonObject final : public JsonContainer {
public:
    int GetType() const override { return JSON_Object; }
    bool GetName(unsigned index, XString& name) const override {
        if (index >= members_.size()) return JsonContainer::GetName(index, name);
        name = members_[index].name;
        return true;
    }
    JsonBase* FindObject(const char* name) const override {
        const size_t place = PlaceOf(name);
        return Has(place, name) ? members_[place].value.get() : nullptr;
    }
    bool Remove(const char* name) override {
        const size_t place = PlaceOf(name);
        return Has(place, name) && JsonContainer::Remove(unsigned(place));
    }
    bool Insert(const char* name, JsonBase* value, bool replace) override {
        const size_t place = PlaceOf(name);
        const auto shared = REF<JsonBase>::share(value);
        if (!Has(place, name))
            members_.insert(members_.begin() + int(place), {name, shared});
        else if (replace)
            members_[place].value = shared;
        else
            return false;
        return true;
    }
    void Write(std::string& text, int indent) const override { WriteMembers(text, indent, "{}"); }
    using JsonContainer::Insert;
    using JsonContainer::Remove;
    /** Members with equal names stay in the order of the text; lookups find the first. */
    void Take(std::vector<Member> members) {
        const auto before = [](const Member& a, const Member& b) { return a.name < b.name; };
        members_ = std::move(members);
        if (!std::is_sorted(members_.begin(), members_.end(), before))
            std::stable_sort(members_.begin(), members_.end(), before);
    }

private:
    size_t PlaceOf(const char* name) const {
        const auto found = std::lower_bound(members_.begin(), members_.end(), name,
                                            [](const Member& member, const char* wanted) {
                                                return strcmp(member.name, wanted) < 0;
                                            });
        return size_t(found - members_.begin());
    }
    bool Has(size_t place, const char* name) const {
        return place < members_.size() && members_[place].name == name;
    }
};

template <class Value, class... Arguments>
REF<JsonBase> Make(Arguments&&... arguments) {
    return REF<JsonBase>(new Value(std::forward<Arguments>(arguments)...));
}

/** Builds the document from a parse tree. The objects of a list have the same member names, so they
 *  share one string for each. */
class DocumentBuilder {
public:
    REF<JsonBase> Build(const JSON_Value* parsed) {
        switch (parsed ? parsed->type & JSON_Kind : -1) {
        case JSON_Object:
            return BuildContainer<JsonObject>(parsed);
        case JSON_Array:
            return BuildContainer<JsonArray>(parsed);
        case JSON_String:
            return Make<JsonString>(Unescaped(parsed->text));
        case JSON_Double:
            return Make<JsonDouble>(parsed->number);
        case JSON_Integer:
            return Make<JsonLong>(parsed->integer, parsed->type);
        case JSON_Boolean:
            return Make<JsonBoolean>(parsed->integer != 0);
        default:
            return REF<JsonBase>(JsonInvalid::Instance());
        }
    }

private:
    template <class Container>
    REF<JsonBase> BuildContainer(const JSON_Value* parsed) {
        std::vector<Member> members(JSON_NumElements(parsed));
        // The parse tree lists the last member first.
        auto member = members.rbegin();
        for (const JSON_Value* child = parsed->child; child; child = child->next)
            *member++ = {SharedName(child->name), Build(child)};
        REF<Container> container;
        container.CreateInstance()->Take(std::move(members));
        return container;
    }

    const XString& SharedName(const JSON_Value::Text& name) {
        const std::string_view text(name.begin, name.length());
        XString& known = names_[text.empty() ? 0 : (text.size() + uint8_t(text.back())) % 64];
        if (known.view() != text) known = XString(text);
        return known;
    }

    XString names_[64];
};

} // namespace

REF<JsonBase> JsonBase::_CreateJsonBase_(const JSON_Value* parsed) {
    return DocumentBuilder().Build(parsed);
}

REF<JsonBase> JsonBase::_CreateJsonBase_(int kind, const char* text) {
    switch (kind) {
    case JSON_Object:
        return Make<JsonObject>();
    case JSON_Array:
        return Make<JsonArray>();
    case JSON_String:
        return Make<JsonString>(text);
    case JSON_Double:
        return Make<JsonDouble>(text ? strtod(text, nullptr) : 0);
    case JSON_Integer: {
        int base = JSON_Decimal;
        const int64_t value = JSON_Parser::_parse_long(text, base);
        return Make<JsonLong>(value, base);
    }
    case JSON_Boolean:
        return Make<JsonBoolean>(atoi(text) != 0);
    default:
        return REF<JsonBase>(JsonInvalid::Instance());
    }
}

REF<JsonBase> JsonBase::_CreateJsonBase_(const char* text) {
    return Make<JsonString>(text);
}
REF<JsonBase> JsonBase::_CreateJsonBase_(int64_t value) {
    return Make<JsonLong>(value, JSON_Decimal);
}
REF<JsonBase> JsonBase::_CreateJsonBase_(double value) {
    return Make<JsonDouble>(value);
}
REF<JsonBase> JsonBase::_CreateJsonBase_(bool value) {
    return Make<JsonBoolean>(value);
}

bool JsonBase::ToJsonString(VFile_Base& file, int indent) const {
    std::string text;
    Write(text, indent);
    return file.Write(text.data(), text.size()) == text.size();
}

JsonAccessor::JsonAccessor(JsonBase* value)
    : value_(REF<JsonBase>::share(value ? value : JsonInvalid::Instance())) {}

const char* JsonAccessor::Parse(const char* text, int length) {
    JSON_Parser parser;
    const char* end;
    const size_t count = length < 0 ? strlen(text) : size_t(length);
    const JSON_Value* root = parser.Parse(512, {text, count}, &end);
    value_ = JsonBase::_CreateJsonBase_(root);
    return root ? end : nullptr;
}

bool JsonAccessor::ParseFile(const char* path) {
    VFile2Memory file;
    const char* data = file.Create(path, 0) ? file.Ptr() : nullptr;
    XString text;
    if (data) _pyxParseString(text, data, int(file.Length()));
    return Parse(text, text.GetLength()) != nullptr;
}

XString JsonAccessor::ToJsonString(int indent) const {
    std::string text;
    value_->Write(text, indent);
    return XString(text);
}

XString JsonEscaped(const char* text) {
    std::string escaped;
    WriteEscaped(escaped, text);
    return XString(escaped);
}
