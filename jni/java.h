#pragma once

#include "framework/xstring.h"

#include <jni.h>
#include <string>
#include <type_traits>

// Calls from C++ into Java, and the conversion of texts. Java's own "UTF" functions differ from
// UTF-8 for characters of four bytes, so texts are passed as UTF-16.

namespace java {

using pyx_singlebyte::XString;

/** A class whose static methods are called. It is looked up by the thread that loads the library,
 *  because other threads find only the system's classes. */
struct Class {
    const char* name;
    jclass reference = nullptr;
};

extern Class activity; // of the game
extern Class helper;   // properties and services of the device

void start(JavaVM* vm);

/** Empty for null. */
XString text(JNIEnv* env, jstring string);
/** Null for null, and when there is no memory. */
jstring string(JNIEnv* env, const char* text);

namespace details {

/** One call: all references that Java returns during it are released at its end. */
class Call {
public:
    Call(const Class& where, const char* method, const char* signature);
    ~Call();
    explicit operator bool() const { return method_ != nullptr; }

    jvalue value(jint number) const { return {.i = number}; }
    jvalue value(bool flag) const { return {.z = flag}; }
    jvalue value(const char* text);
    /** `kind` is the first letter of the result type's signature. */
    jvalue invoke(char resultKind, const jvalue* arguments);
    XString text(const jvalue& result) const {
        return java::text(env_, static_cast<jstring>(result.l));
    }

private:
    /** Clears an exception of the last step. */
    bool failed();

    const Class& where_;
    const char* name_;
    JNIEnv* env_;
    jmethodID method_ = nullptr;
};

template <class T>
constexpr const char* kCode = std::is_void_v<T>         ? "V"
                              : std::is_same_v<T, bool> ? "Z"
                              : std::is_same_v<T, int>  ? "I"
                                                        : "Ljava/lang/String;";

} // namespace details

/** Calls a static method; its signature follows from the types: int, bool and texts. Returns 0,
 *  false or an empty text when the method is missing or throws. */
template <class Result = void, class... Arguments>
Result call(const Class& where, const char* method, Arguments... arguments) {
    const std::string signature =
        (std::string("(") + ... + details::kCode<Arguments>)+")" + details::kCode<Result>;
    details::Call call(where, method, signature.c_str());
    if (!call) return Result();
    const jvalue values[] = {call.value(arguments)..., jvalue{}};
    const jvalue result = call.invoke(*details::kCode<Result>, values);
    if constexpr (std::is_same_v<Result, bool>) return result.z;
    if constexpr (std::is_same_v<Result, int>) return result.i;
    if constexpr (std::is_same_v<Result, XString>) return call.text(result);
}

} // namespace java
