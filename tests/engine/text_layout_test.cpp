/*
 * Checks how text is split into lines and measured, first with the layout functions alone and then
 * against labels, which must come to the same sizes. Lines are given as positions in bytes of the
 * UTF-8 source, so the tests cut the pieces out of the text and compare them. Widths are chosen a
 * little above a multiple of the character width, which makes the number of characters that fit
 * easy to see.
 */
#include "engine/label.h"
#include "engine/text_layout.h"
#include "engine/words.h"
#include "tests/engine/stage.h"

#include <gmock/gmock.h>

using namespace pane;

namespace {

const std::string kFont = "default.ttf";

class TextLayout : public testing::Test {
protected:
    // There is no screen here and so no frame that empties the release pool. Tests that create
    // labels call drainReleasePool() themselves.
    TextLayout() { FileUtils::sharedFileUtils()->setResourceDirectory("package/"); }
};

TEST_F(TextLayout, BreaksLines) {
    // At size 20 a Chinese character is 20 wide.
    const struct {
        std::string text;
        // A width of 0 sets no limit. If not even one character fits, as with 5, each line still
        // gets one.
        float width;
        std::vector<std::string> lines;
    } cases[] = {
        {"", 0, {}},
        {" ", 0, {" "}},
        {"一二三四五", 0, {"一二三四五"}},
        {"一二三四五", 45, {"一二", "三四", "五"}},
        {"一二", 5, {"一", "二"}},
        {"一\n\n二", 0, {"一", "", "二"}},
        {"一\r\n二\n", 0, {"一", "二"}},
        {"一二三，四“五”", 65, {"一二", "三，", "四“五”"}},
        {"one two", 45, {"one", "two"}},
        {"one   two", 45, {"one", "two"}},
        {"one二two", 60, {"one", "二two"}},
        {"茶凉了，我不退钱", 105, {"茶凉了，", "我不退钱"}}, // after a mark
        {"茶凉了再来喝吧", 85, {"茶凉了", "再来喝吧"}},      // not between 再 and 来
        {"那只狐狸老了", 85, {"那只狐狸", "老了"}},          // not inside a word, nor after 那只
        {"点灯，走夜路，回家", 125, {"点灯，", "走夜路，回家"}}, // never one line more
        {"灯油还有大半。比上回带得多。", 265, {"灯油还有大半。", "比上回带得多。"}}, // evenly
        {"mmmmmm", 45, {"mm", "mm", "mm"}},
        {"\xE4\xB8", 0, {"\xE4\xB8"}},
        {"😀一", 25, {"😀", "一"}},
    };
    // Some rules behind the table: a comma may not start a line, so at 65 the third character
    // moves down with it. The 14 characters that are just too wide for 265 are split 7 and 7
    // instead of filling the first line. An incomplete character at the end is kept as it is.
    for (const auto& each : cases) {
        std::vector<std::string> lines;
        // The end is exclusive, and line breaks and the spaces at a break lie between the ranges,
        // so they are missing from the pieces.
        for (const TextLine& line : breakLines(each.text, kFont, 20, each.width))
            lines.push_back(each.text.substr(size_t(line.begin), size_t(line.end - line.begin)));
        EXPECT_EQ(lines, each.lines) << each.text << " in " << each.width;
    }
}

TEST_F(TextLayout, KeepsNamesWhole) {
    const std::string text = "让收衣姑收走了";
    const auto first = [&text] {
        const TextLine line = breakLines(text, kFont, 20, 85).front();
        return text.substr(0, size_t(line.end));
    };
    addWords({"收衣姑"});
    EXPECT_EQ(first(), "让收衣姑");
    EXPECT_FALSE(tearsWords(text, breakLines(text, kFont, 20, 85)));
    // At 45 just two characters fit, so a name of three has to be torn.
    EXPECT_TRUE(tearsWords(text, breakLines(text, kFont, 20, 45)));
}

TEST_F(TextLayout, ShowsAStarForEachEmoji) {
    // A variation selector or a skin tone belongs to the emoji before it and must not add a second
    // star.
    for (const char* text : {"灯😂", "灯\u2744\uFE0F", "灯👍🏽"})
        EXPECT_EQ(measureText(text, kFont, 20), measureText("灯☆", kFont, 20)) << text;
}

TEST_F(TextLayout, MeasuresTheSameSizeAsLabels) {
    for (const char* text :
         {" ", "短", "The quick brown fox", "少侠 level 12 请留步！", "a\nbbb\nc"})
        for (const float size : {16.f, 18.5f, 27.f}) {
            const Size natural = measureText(text, kFont, size);
            EXPECT_GT(natural.width, 0);
            // Just the last text has a line break as its second byte, and it has three lines. For
            // the single space, this byte is the terminating zero.
            EXPECT_EQ(natural.height, lineHeight(kFont, size) * (text[1] == '\n' ? 3 : 1));
            EXPECT_EQ(Label::create(text, kFont.c_str(), size)->contentSize(), natural);
            // A text does not wrap at its natural width.
            EXPECT_EQ(measureText(text, kFont, size, natural.width), natural);
            EXPECT_EQ(measureText(text, "font/default.ttf", size), natural);
        }
    drainReleasePool();
}

TEST_F(TextLayout, FitsLineAfterLine) {
    const std::string text = "【世界】    hello, 少侠请留步\n再见";
    std::vector<std::string> lines;
    for (std::string rest = text; !rest.empty();) {
        const FittedLine line = fitLine(rest, 130, kFont, 20);
        // Stops the test if nothing was taken, because the loop would then never end.
        ASSERT_GT(line.bytes, 0);
        EXPECT_LE(line.size.width, 130);
        lines.push_back(rest.substr(0, size_t(line.bytes)));
        // A label made of the piece has one line.
        EXPECT_EQ(measureText(lines.back(), kFont, 20).height, line.size.height);
        rest.erase(0, size_t(line.bytes));
    }
    // Unlike the ranges of breakLines(), these pieces keep their spaces and line breaks, so that
    // together they give the whole text.
    EXPECT_THAT(lines, testing::ElementsAre("【世界】    ", "hello, 少侠请", "留步\n", "再见"));
    // One character is taken even where it does not fit; it has 3 bytes in UTF-8.
    EXPECT_EQ(fitLine("一二", 1, kFont, 20).bytes, 3);
    EXPECT_EQ(fitLine("", 100, kFont, 20).bytes, 0);
}

TEST_F(TextLayout, LabelSizesFollowTheirSetters) {
    const Own<Label> label = Label::create("一二三四五六", kFont.c_str(), 20);
    const float line = lineHeight(kFont, 20);
    EXPECT_EQ(label->contentSize(), (Size{120, line}));
    // A height of 0 follows the text: three characters of 20 fit into 60, which makes two lines.
    // At size 30 just two fit, which makes three.
    label->setDimensions({60, 0});
    EXPECT_EQ(label->contentSize(), (Size{60, 2 * line}));
    label->setFontSize(30);
    EXPECT_EQ(label->contentSize(), (Size{60, 3 * lineHeight(kFont, 30)}));
    // With both dimensions set, the size is exactly that, even if the text is taller.
    label->setDimensions({90, 10});
    EXPECT_EQ(label->contentSize(), (Size{90, 10}));
    label->setDimensions({});
    label->setText("");
    EXPECT_EQ(label->contentSize().width, 0);
    drainReleasePool();
}

} // namespace
