#include "framework/guid.h"

#include <gtest/gtest.h>

TEST(Guid, HasATextForm) {
    const _GUID guid{0x0123ABCD, 0xEF01, 0xABCD, {10, 11, 12, 13, 14, 15, 0x1A, 0x1B}};
    const char* text = "0123ABCD-EF01-abcd-0A0B-0C0D0E0F1A1B";
    EXPECT_STREQ(_Guid2StringA(guid), text);
    EXPECT_EQ(_String2Guid(text), guid);
    EXPECT_EQ(_String2Guid("0123abcd-ef01-ABCD-0a0b-0c0d0e0f1a1b and more"), guid);
    for (const char* broken : {"", "hello", "0123ABCD-EF01-abcd-0A0B-0C0D0E0F1A", "0123ABCD"})
        EXPECT_FALSE(_String2Guid(broken)) << broken;
}
