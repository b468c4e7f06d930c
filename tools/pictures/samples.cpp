/*
 * Composes two 1280 by 720 sample screens from finished pictures of the kit and saves them as PNG
 * files. Screen finds a picture by name, paints it afresh on a canvas of its own, and then lays it
 * down whole or stretches it in nine pieces. The functions dialog and place are lists of such
 * calls with fixed coordinates. Both draw from back to front on the one canvas that Screen holds,
 * so the order of calls decides what covers what. A name that the kit lacks raises an exception.
 */
#include "tools/pictures/samples.h"

#include "tools/painting/paths.h"

#include <algorithm>
#include <array>
#include <filesystem>
#include <stdexcept>

using namespace palette;

namespace {

/** Places pictures of the kit the way the engine does. */
class Screen {
public:
    explicit Screen(const Pictures& kit) : pictures(kit), canvas(1280, 720) {}

    void show(const std::string& file, double x, double y) {
        canvas.draw(painted(find(file)), 1, x, y);
    }

    // Draws the nine crossings of three columns and three rows. Corners keep their size, edges
    // stretch along one axis and the middle along both, so ornaments in the corners stay
    // undistorted. Width and height must be at least the two fixed ends together, or the middle
    // gets a negative length.
    void stretch(const std::string& file, double x, double y, double width, double height) {
        const Picture& picture = find(file);
        const Canvas image = painted(picture);
        const Picture::Centre& centre = picture.centre;
        for (const Span& column : spans(picture.width, centre.x, centre.width, x, width))
            for (const Span& row : spans(picture.height, centre.y, centre.height, y, height))
                piece(image, column, row);
    }

    // x and y are the middle of the text, not a corner: the tab at 190, 116 that measures 130 by
    // 60 has its label at 255, 146.
    void write(const std::string& text, double x, double y, double size, const Colour& colour) {
        canvas.fill(lettering(text, x, y, size, Weight::regular), colour);
    }

    void save(const std::string& file) const { canvas.save(file); }

private:
    struct Span {
        double from, length, to, drawn;
    };

    /** The three parts of a stretched picture along one axis: both ends keep their length. */
    static std::array<Span, 3> spans(double size, double start, double length, double place,
                                     double extent) {
        // What remains behind the centre. With size 100, start 30 and length 40 it is 30; at place
        // 500 with extent 200, the parts go to 500, 530 and 670, and are drawn 30, 140 and 30
        // long.
        const double end = size - start - length;
        return {{{0, start, place, start},
                 {start, length, place + start, extent - start - end},
                 {size - end, end, place + extent - end, end}}};
    }

    // The first match wins if a name occurs twice. The result refers into the kit and is not a
    // copy.
    const Picture& find(const std::string& file) const {
        const auto found = std::find_if(pictures.begin(), pictures.end(),
                                        [&](const Picture& one) { return one.file == file; });
        if (found == pictures.end()) throw std::invalid_argument("no picture " + file);
        return *found;
    }

    static Canvas painted(const Picture& picture) {
        Canvas image(picture.width, picture.height);
        picture.paint(image);
        // A painter may leave a shift or scale on the pen; this returns the pen to plain pixel
        // coordinates.
        cairo_identity_matrix(image.pen());
        return image;
    }

    void piece(const Canvas& image, const Span& column, const Span& row) {
        cairo_t* pen = canvas.pen();
        cairo_save(pen);
        // The clip is set in screen pixels, before the pen is moved and scaled. Without it
        // cairo_paint would lay down the whole picture instead of one part.
        cairo_rectangle(pen, column.to, row.to, column.drawn, row.drawn);
        cairo_clip(pen);
        cairo_translate(pen, column.to, row.to);
        cairo_scale(pen, column.drawn / column.length, row.drawn / row.length);
        // The offset counts in picture pixels, as the scale is already in force, and brings the
        // corner of the part to the translated origin. A part 40 long that is drawn 140 long has
        // the scale 3.5. Both lengths are divisors, so neither may be zero.
        cairo_set_source_surface(pen, cairo_get_target(image.pen()), -column.from, -row.from);
        cairo_pattern_set_filter(cairo_get_source(pen), CAIRO_FILTER_BILINEAR);
        cairo_paint(pen);
        cairo_restore(pen);
    }

    // Held by reference, so the kit must outlive the Screen.
    const Pictures& pictures;
    Canvas canvas;
};

void dialog(Screen& screen) {
    screen.stretch("common/panel/window", 140, 70, 1000, 600);
    screen.show("common/panel/title", 500, 48);
    screen.write("百宝行囊", 640, 79, 28, paleGold);
    screen.show("common/button/close", 1086, 62);
    screen.show("common/button/question", 1020, 66);
    screen.stretch("common/control/tab_chosen", 190, 116, 130, 60);
    screen.stretch("common/control/tab", 324, 116, 130, 60);
    screen.write("装 备", 255, 146, 24, 0x3a200e);
    screen.write("宝 石", 389, 146, 24, paper);
    screen.stretch("common/panel/inner", 180, 176, 430, 400);
    const char* icons[] = {"icon/item/blade2", "icon/item/robe3", "icon/item/ore4",
                           "icon/item/bell5"};
    const char* rows[] = {"幽炎长剑", "灵影披风", "冥铳火石", "镇魂铜铃"};
    for (int row = 0; row < 4; ++row) {
        // Rows start at 186, 282, 378 and 474; at 94 high they leave gaps of 2 pixels.
        const double y = 186 + row * 96;
        screen.stretch(row == 1 ? "common/panel/row_chosen" : "common/panel/row", 188, y, 414, 94);
        screen.show(icons[row], 196, y - 1);
        // Frames q2 to q5 match the digits that end the icon names, and cover the icons from the
        // same corner.
        screen.show("common/quality/q" + std::to_string(row + 2), 196, y - 1);
        screen.write(rows[row], 360, y + 32, 24, row == 1 ? paleGold : paper);
        screen.write("强化等级 12", 360, y + 64, 20, mist);
    }
    screen.stretch("common/panel/paper", 630, 176, 470, 220);
    screen.write("空谷之中，灯火不灭。", 865, 230, 24, 0x3e2a1c);
    screen.write("持灯者行于雾间，魂灵皆为之让路。", 865, 270, 24, 0x3e2a1c);
    screen.show("common/control/separator", 664, 300);
    screen.write("售价 1200 纸钱", 865, 345, 20, vermilion);
    screen.stretch("common/control/text_field", 640, 410, 300, 48);
    screen.write("请输入名称", 720, 434, 22, mist);
    screen.show("common/control/switch_track", 960, 412);
    screen.show("common/control/switch_slider", 960, 412);
    screen.stretch("common/control/progress_track", 640, 476, 460, 28);
    screen.stretch("common/control/progress_track", 640, 516, 460, 28);
    screen.show("common/control/check_box", 640, 552);
    screen.show("common/control/check_mark", 640, 550);
    screen.write("不再提醒", 735, 574, 22, paper);
    screen.show("common/button/gold_large", 840, 572);
    screen.write("立即强化", 960, 606, 28, 0x3a200e);
    screen.show("common/button/jade_small", 360, 584);
    screen.write("整 理", 434, 610, 24, 0xf0faf0);
    screen.show("common/control/page_dot", 250, 600);
    screen.show("common/control/page_dot_chosen", 272, 600);
    screen.show("common/control/page_dot", 294, 600);
    screen.show("common/control/arrow_left", 70, 340);
    screen.show("common/control/arrow_right", 1154, 340);
    screen.stretch("common/panel/tip", 20, 20, 330, 72);
    screen.write("与游戏服务器的连接已断开", 185, 56, 22, paper);
}

/** An example of a dialog that looks like a place: a ranking of fighters. */
void place(Screen& screen) {
    screen.show("place/court", 0, -120);
    screen.show("place/garland", 0, -20);
    screen.show("place/garland", 640, -20);
    screen.stretch("place/veil", 250, 110, 620, 560);
    const char* tabs[] = {"竞技排行", "战力排行", "等级排行", "声望排行"};
    for (int tab = 0; tab < 4; ++tab) {
        screen.show(tab == 0 ? "place/tab_chosen" : "place/tab", 70, 150 + tab * 78);
        screen.write(tabs[tab], 165, 181 + tab * 78, 24, tab == 0 ? Colour(0x3a200e) : paper);
    }
    screen.stretch("place/signboard", 380, 30, 360, 92);
    screen.write("英雄榜", 560, 75, 34, paleGold);
    const char* names[] = {"听雨", "提灯人", "小满", "石敢当"};
    for (int row = 0; row < 4; ++row) {
        const double y = 132 + row * 130;
        screen.stretch("place/board", 270, y, 580, 122);
        screen.show("place/face", 362, y + 4);
        // The fourth row gets no medal; the names asked for are medal1 to medal3.
        if (row < 3) screen.show("place/medal" + std::to_string(row + 1), 280, y + 16);
        screen.write(names[row], 540, y + 42, 24, paleGold);
        screen.write("战力 " + std::to_string(9800 - 730 * row), 540, y + 78, 20, paper);
    }
    screen.show("place/stamp_taken", 720, 134);
    screen.show("common/action/look", 760, 300);
    screen.show("common/action/talk", 660, 300);
    screen.stretch("place/scroll", 900, 130, 340, 220);
    screen.write("胜者留名，败者留灯。", 1070, 220, 24, 0x3e2a1c);
    screen.stretch("place/shelf", 900, 455, 340, 36);
    const char* things[] = {"icon/item/chest3", "icon/item/gem4", "icon/item/pill2"};
    for (int thing = 0; thing < 3; ++thing) screen.show(things[thing], 920 + thing * 102, 366);
    screen.show("place/great_red", 910, 560);
    screen.write("挑 战", 1070, 605, 34, paleGold);
    screen.stretch("place/banner_red", 4, 470, 120, 240);
    screen.stretch("place/frame", 128, 480, 110, 110);
}

} // namespace

void saveSamples(const Pictures& pictures, const std::string& folder) {
    std::filesystem::create_directories(folder);
    Screen screen(pictures);
    dialog(screen);
    screen.save(folder + "/dialog.png");
    place(screen);
    // Nothing clears the canvas between the screens: place paints over the dialog, which is why
    // the dialog is saved first.
    screen.save(folder + "/place.png");
}
