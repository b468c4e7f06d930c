#pragma once

#include "framework/json_parser.h"
#include "framework/reference.h"
#include "framework/xstring.h"

#include <string>

class VFile_Base;

/** A JSON value. Functions that don't apply to its kind return null, zero or false. */
class JsonBase : public VIUnknown {
public:
    using XString = pyx_singlebyte::XString;

    virtual int GetType() const = 0; // a JSON_Kind

    // Members of objects are sorted by name, those of arrays are in the order of the text.
    virtual unsigned NumMembers() const = 0;
    virtual JsonBase* GetMembers(unsigned index) const = 0;
    virtual bool GetName(unsigned index, XString& name) const = 0;
    virtual JsonBase* FindObject(const char* name) const = 0;
    virtual void Clear() = 0;
    virtual bool Remove(unsigned index) = 0;
    virtual bool Remove(const char* name) = 0;
    /** An index beyond the end appends. */
    virtual bool Insert(unsigned index, JsonBase* value) = 0;
    virtual bool Insert(const char* name, JsonBase* value, bool replace) = 0;

    virtual bool GetValue(double& value) const = 0;
    virtual bool GetValue(int64_t& value) const = 0;
    virtual bool GetValue(int& value) const = 0;
    virtual bool GetValue(XString& value) const = 0;
    /** Appends the JSON text. Each level is indented by one more tab. With a negative indent, the
     *  outermost level has no line breaks. */
    virtual void Write(std::string& text, int indent) const = 0;
    bool ToJsonString(VFile_Base& file, int indent) const;

    static REF<JsonBase> _CreateJsonBase_(const JSON_Value* parsed);
    static REF<JsonBase> _CreateJsonBase_(int kind, const char* text);
    static REF<JsonBase> _CreateJsonBase_(const char* text);
    static REF<JsonBase> _CreateJsonBase_(int64_t value);
    static REF<JsonBase> _CreateJsonBase_(double value);
    static REF<JsonBase> _CreateJsonBase_(bool value);
};

/** Holds a value. An empty accessor holds the invalid value, which reads like null. */
class JsonAccessor {
public:
    JsonAccessor() : JsonAccessor(nullptr) {}
    JsonAccessor(JsonBase* value);
    JsonBase* operator->() const { return value_.get(); }
    JsonBase* get() const { return value_.get(); }

    /** Returns the position after the value, or null when the text is malformed. */
    const char* Parse(const char* text, int length = -1);
    bool ParseFile(const char* path);
    pyx_singlebyte::XString ToJsonString(int indent) const;

private:
    REF<JsonBase> value_;
};

/** The text between the quotes of a JSON string. */
pyx_singlebyte::XString JsonEscaped(const char* text);
