#include "jni/java.h"

#include "framework/log.h"
#include "framework/utf8.h"

#include <vector>

namespace java {

namespace {

constexpr jint kVersion = JNI_VERSION_1_4;
constexpr char32_t kUnreadable = 0xFFFD;

JavaVM* machine = nullptr;

void AppendUtf8(std::string& text, char32_t point) {
    if (point < 0x80) {
        text += char(point);
        return;
    }
    constexpr int kLead[] = {0, 0xC0, 0xE0, 0xF0};
    const int further = point < 0x800 ? 1 : point < 0x10000 ? 2 : 3;
    text += char(kLead[further] | int(point >> 6 * further));
    for (int i = further - 1; i >= 0; --i) text += char(0x80 | (point >> 6 * i & 0x3F));
}

/** Null on a thread that Java does not know. */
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
    const jsize length = env->GetStringLength(string);
    std::u16string units(size_t(length), u'\0');
    env->GetStringRegion(string, 0, length, reinterpret_cast<jchar*>(units.data()));

    std::string text;
    text.reserve(units.size() * 3);
    for (size_t i = 0; i < units.size(); ++i) {
        char32_t point = units[i];
        if (point >= 0xD800 && point < 0xE000) {
            const char16_t low = i + 1 < units.size() ? units[i + 1] : u'\0';
            const bool isPair = point < 0xDC00 && low >= 0xDC00 && low < 0xE000;
            point = isPair ? 0x10000 + ((point - 0xD800) << 10) + (low - 0xDC00) : kUnreadable;
            i += isPair;
        }
        AppendUtf8(text, point);
    }
    return XString(std::string_view(text));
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
        env_->ExceptionClear();
        env_ = nullptr;
    }
    if (!env_) return;
    method_ = env_->GetStaticMethodID(where.reference, method, signature);
    if (failed()) PYX::Log("Failed to find static method id of %s", method);
}

Call::~Call() {
    if (env_) env_->PopLocalFrame(nullptr);
}

jvalue Call::value(const char* text) {
    jvalue value;
    value.l = string(env_, text);
    if (failed()) method_ = nullptr; // no call without one of its texts
    return value;
}

bool Call::failed() {
    if (!env_->ExceptionCheck()) return false;
    env_->ExceptionClear();
    return true;
}

jvalue Call::invoke(char resultKind, const jvalue* arguments) {
    constexpr jvalue kNothing{.j = 0}; // the widest: {} would clear one byte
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
    if (!failed()) return result;
    PYX::Log("Java's %s failed", name_);
    return kNothing;
}

} // namespace details
} // namespace java
