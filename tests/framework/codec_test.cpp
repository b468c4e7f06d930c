#include "framework/base64.h"
#include "framework/checksum.h"

#include <gtest/gtest.h>

#include <string>

namespace {

std::string Encoded(const std::string& bytes) {
    VBase64Coder coder;
    coder.Encode(bytes.data(), uint32_t(bytes.size()));
    return {coder.EncodedMessage(), coder.EncodedLength()};
}

std::string Decoded(const std::string& text) {
    VBase64Coder coder;
    coder.Decode(text.data(), uint32_t(text.size()));
    return {coder.DecodedMessage(), coder.DecodedLength()};
}

TEST(Base64, EncodesAndDecodes) {
    const std::pair<std::string, std::string> cases[] = {
        {"", ""},
        {"a", "YQ=="},
        {"ab", "YWI="},
        {"abc", "YWJj"},
        {{"\xFB\xEF\xFF\0", 4}, "++//AA=="},
    };
    for (const auto& [bytes, text] : cases) {
        EXPECT_EQ(Encoded(bytes), text);
        EXPECT_EQ(Decoded(text), bytes);
    }
    const std::string page(4096, '\x5A');
    EXPECT_EQ(Decoded(Encoded(page)), page);
}

TEST(Base64, DecodesVariantsOfOtherPrograms) {
    EXPECT_EQ(Decoded("YW \r\nJj"), "abc");
    EXPECT_EQ(Decoded("YWI"), "ab");
    EXPECT_EQ(Decoded("YQ==YWJj"), "aabc");
    EXPECT_EQ(Decoded("\xD9WJj"), "abc");
}

TEST(Checksum, KnownValues) {
    EXPECT_EQ(CRC32_Generate(0, "", 0), 0u);
    EXPECT_EQ(CRC32_Generate(0, "\x01", 1), 1u);
    EXPECT_EQ(CRC32_Generate(0, "\x01\x00", 2), 0x100u);
    // The first byte has left the register and picks an entry of the table.
    EXPECT_EQ(CRC32_Generate(0, "\x01\0\0\0\0", 5), 0x77073096u);
}

TEST(Checksum, Md5InPieces) {
    const std::pair<std::string, const char*> cases[] = {
        {"", "d41d8cd98f00b204e9800998ecf8427e"},
        {"message digest", "f96b697d7cb7938d525a2f31aaf161d0"},
        {"12345678901234567890123456789012345678901234567890123456789012345678901234567890",
         "57edf4a22be3c955ac49da2e2107b67a"},
        {std::string(55, 'a'), "ef1772b6dff9a122358552954ad0df65"},
        {std::string(56, 'a'), "3b0c8ac703f828b04c6c197006d17218"},
        {std::string(64, 'a'), "014842d480b571495a4a0363793f7367"},
    };
    for (const auto& [text, expected] : cases) {
        PYX::Md5 sum;
        for (size_t i = 0; i < text.size(); i += 7) sum.Update(text.substr(i, 7));
        EXPECT_STREQ(sum.Finish(), expected) << text;
    }
    EXPECT_TRUE(PYX::FileMd5("no such file").IsEmpty());
}

} // namespace
