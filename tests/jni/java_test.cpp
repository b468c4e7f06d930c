#include "tests/jni/java_test.h"

extern "C" jint JNI_OnLoad(JavaVM* vm, void*);

/** The entry point of a statically linked library. Java requires at least JNI 1.8 from such
 *  libraries. */
extern "C" JNIEXPORT jint JNICALL JNI_OnLoad_hollowmere(JavaVM* vm, void* reserved) {
    EXPECT_EQ(JNI_OnLoad(vm, reserved), 0x00010004);
    return JNI_VERSION_1_8;
}

/** Tells the leak checker to ignore memory that the Java VM never frees. */
extern "C" const char* __lsan_default_suppressions() {
    return "leak:libjvm.so\nleak:libjava.so\nleak:libjli.so\nleak:libzip.so";
}

JavaTest::JavaTest() {
    static JNIEnv* const started = [] {
        JavaVMOption options[] = {{const_cast<char*>("-Djava.class.path=" JAVA_CLASSES), nullptr},
                                  {const_cast<char*>("-Xcheck:jni"), nullptr},
                                  {const_cast<char*>("-Xrs"), nullptr}};
        JavaVMInitArgs arguments{JNI_VERSION_1_8, int(std::size(options)), options, JNI_FALSE};
        JavaVM* vm = nullptr;
        JNIEnv* created = nullptr;
        EXPECT_EQ(JNI_CreateJavaVM(&vm, reinterpret_cast<void**>(&created), &arguments), JNI_OK);
        // The first use of the class loads the library.
        created->GetStaticMethodID(created->FindClass(java::activity.name), "takeCalls",
                                   "()Ljava/lang/String;");
        EXPECT_TRUE(java::activity.reference);
        return created;
    }();
    env = started;
}
