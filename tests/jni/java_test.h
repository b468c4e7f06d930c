#pragma once

#include "jni/java.h"

#include <gtest/gtest.h>

/** A Java VM with stand-ins for the activity and its helpers; each test has one of its own. */
class JavaTest : public testing::Test {
protected:
    JavaTest();

    /** What the activity heard since the last time. */
    static std::string takeCalls() {
        return java::call<java::XString>(java::activity, "takeCalls").c_str();
    }

    JNIEnv* env = nullptr;
};
