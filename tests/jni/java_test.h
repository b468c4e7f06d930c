#pragma once

#include "jni/java.h"

#include <gtest/gtest.h>

/** A Java VM with replacements for the activity and its helpers; each test starts its own. */
class JavaTest : public testing::Test {
protected:
    JavaTest();

    /** The calls that the activity has received since the last call of this function. */
    static std::string takeCalls() {
        return java::call<java::XString>(java::activity, "takeCalls").c_str();
    }

    JNIEnv* env = nullptr;
};
