/*
 * Carries out calls of static Java methods and converts texts between UTF-8 and UTF-16. start must
 * run first, as it stores the VM and looks up the classes. A Call then opens a frame for local
 * references, finds the method, converts the arguments and invokes it. Each step that may throw
 * clears the exception, since JNI allows hardly any calls while one is pending; a failure ends in
 * an empty result.
 */
#include "jni/java.h"

#include "framework/log.h"
#include "framework/utf8.h"

namespace java {

namespace {

constexpr jint kVersion = JNI_VERSION_1_4;

JavaVM* machine = nullptr;

/** Null on a thread that is not attached to the Java VM. */
JNIEnv* Environment() {
    void* env = nullptr;
    return machine && machine->GetEnv(&env, kVersion) == JNI_OK ? static_cast<JNIEnv*>(env)
                                                                : nullptr;
}

} // namespace

Class activity{"com/tallowbrook/hollowmere/HollowmereActivity"};
Class helper{"com/tallowbrook/hollowmere/GameHelper"};

void start(JavaVM* vm) {
    machine = vm;
    JNIEnv* env = Environment();
    if (!env) return;
    for (Class* each : {&activity, &helper}) {
        if (jclass found = env->FindClass(each->name)) {
            // FindClass returns a local reference, valid only in this thread and until the native
            // method returns. Later calls need a global one.
            each->reference = static_cast<jclass>(env->NewGlobalRef(found));
            env->DeleteLocalRef(found);
        } else {
            env->ExceptionClear();
            PYX::Log("Java class %s is missing", each->name);
        }
    }
}

XString text(JNIEnv* env, jstring string) {
    if (!string) return {};
    // Counts UTF-16 units, not characters. The region is copied, so nothing has to be released.
    const jsize length = env->GetStringLength(string);
    std::u16string units(size_t(length), u'\0');
    env->GetStringRegion(string, 0, length, reinterpret_cast<jchar*>(units.data()));
    return XString(std::string_view(PYX::Utf8From(units)));
}

jstring string(JNIEnv* env, const char* text) {
    if (!text) return nullptr;
    std::u16string units;
    for (std::string_view rest(text); !rest.empty();) {
        int step;
        const char32_t point = PYX::Utf8Decode(rest, step);
        rest.remove_prefix(size_t(step));
        if (point < 0x10000) {
            units += char16_t(point);
        } else {
            // A surrogate pair; 0xD7C0 is 0xD800 less the 0x40 that 0x10000 >> 10 gives. U+1F600
            // becomes 0xD83D and 0xDE00.
            units += char16_t(0xD7C0 + (point >> 10));
            units += char16_t(0xDC00 + (point & 0x3FF));
        }
    }
    return env->NewString(reinterpret_cast<const jchar*>(units.data()), jsize(units.size()));
}

namespace details {

Call::Call(const Class& where, const char* method, const char* signature)
    : where_(where), name_(method), env_(where.reference ? Environment() : nullptr) {
    constexpr jint kMostReferences = 16;
    if (env_ && env_->PushLocalFrame(kMostReferences) != JNI_OK) {
        // No frame was opened, and a null env_ keeps the destructor from closing one.
        env_->ExceptionClear();
        env_ = nullptr;
    }
    if (!env_) return;
    method_ = env_->GetStaticMethodID(where.reference, method, signature);
    if (failed()) PYX::Log("Failed to find static method id of %s", method);
}

Call::~Call() {
    // Also releases a returned string, so the result must be converted to XString while the Call
    // exists.
    if (env_) env_->PopLocalFrame(nullptr);
}

jvalue Call::value(const char* text) {
    jvalue value;
    value.l = string(env_, text);
    if (failed()) method_ = nullptr; // a string can't be created: no call
    return value;
}

// Needs a non-null env_, which a Call that found its method has.
bool Call::failed() {
    if (!env_->ExceptionCheck()) return false;
    env_->ExceptionClear();
    return true;
}

jvalue Call::invoke(char resultKind, const jvalue* arguments) {
    constexpr jvalue kNothing{.j = 0}; // the longest member, because {} clears only the first one
    if (!method_) return kNothing;
    jvalue result = kNothing;
    const jclass where = where_.reference;
    switch (resultKind) {
    case 'V':
        env_->CallStaticVoidMethodA(where, method_, arguments);
        break;
    case 'Z':
        result.z = env_->CallStaticBooleanMethodA(where, method_, arguments);
        break;
    case 'I':
        result.i = env_->CallStaticIntMethodA(where, method_, arguments);
        break;
    case 'L':
        result.l = env_->CallStaticObjectMethodA(where, method_, arguments);
        break;
    }
    // After an exception the returned value is undefined, so zero replaces it.
    if (!failed()) return result;
    PYX::Log("Java's %s failed", name_);
    return kNothing;
}

} // namespace details
} // namespace java
