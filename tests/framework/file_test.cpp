#include "framework/file.h"

#include <cstring>
#include <gtest/gtest.h>
#include <memory>

TEST(MemoryFile, GrowsAndSeeksWithinItself) {
    VMemFile file;
    ASSERT_TRUE(file.Open(nullptr, 0));
    const std::string bytes(5000, 'x');
    EXPECT_EQ(file.Write(bytes.data(), bytes.size()), 5000u);
    EXPECT_EQ(file.GetLength(), 5000u);

    EXPECT_EQ(file.Seek(-10, VFile_Base::Begin), 5000u);
    EXPECT_EQ(file.GetPosition(), 0u);
    file.Seek(10, VFile_Base::End);
    EXPECT_EQ(file.GetPosition(), 4990u);
    file.Seek(INT64_MAX, VFile_Base::Current);
    EXPECT_EQ(file.GetPosition(), 5000u);

    file.Seek(-2, VFile_Base::Current);
    file.Write("abc", 3);
    EXPECT_EQ(file.GetLength(), 5001u);
    const std::unique_ptr<VFile_Base> copy(file.Duplicate());
    file.Close();
    copy->Seek(3, VFile_Base::End);
    char read[8] = {};
    EXPECT_EQ(copy->Read(read, sizeof read), 3u);
    EXPECT_STREQ(read, "abc");
    EXPECT_TRUE(copy->SetLength(10));
    EXPECT_EQ(copy->GetPosition(), 10u);
}

TEST(MemoryFile, DoesNotGrowABufferOfTheCaller) {
    char buffer[4] = {'a', 'b', 'c', 'd'};
    VMemFile file;
    file.Open(buffer, sizeof buffer);
    file.Seek(2, VFile_Base::Begin);
    EXPECT_EQ(file.Write("123", 3), 2u);
    EXPECT_FALSE(file.SetLength(5));
    EXPECT_EQ(std::string(buffer, 4), "ab12");
}
