#include "tools/figures/sheet.h"

#include "tools/figures/brush.h"
#include "tools/figures/effect.h"
#include "tools/pictures/paths.h"

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <fstream>

namespace fs = std::filesystem;

namespace {

/** A picture's painted part and its place on the sheet. */
struct Cut {
    Canvas* picture;
    Canvas::Area area;
    int x = 0, y = 0;

    int width() const { return area.right - area.left; }
    int height() const { return area.bottom - area.top; }
};

/** Sets the cuts in rows, the highest first; returns the height. */
int arrange(std::vector<Cut*>& cuts, int width) {
    std::sort(cuts.begin(), cuts.end(),
              [](const Cut* one, const Cut* other) { return one->height() > other->height(); });
    int x = 0, y = 0, row = 0;
    for (Cut* cut : cuts) {
        if (x + cut->width() > width) {
            x = 0;
            y += row + 1;
            row = 0;
        }
        cut->x = x;
        cut->y = y;
        x += cut->width() + 1;
        row = std::max(row, cut->height());
    }
    return y + row;
}

struct Animation {
    Film film;
    std::vector<Cut> cuts;
};

/** Packs the pictures of some actions on one sheet. */
Canvas pack(std::vector<Animation*> animations) {
    std::vector<Cut*> cuts;
    double area = 0;
    int widest = 0;
    for (Animation* animation : animations)
        for (Cut& cut : animation->cuts) {
            cuts.push_back(&cut);
            area += cut.width() * cut.height();
            widest = std::max(widest, cut.width());
        }
    const int width = std::clamp(static_cast<int>(std::sqrt(area) * 1.06), widest, 2048);
    const int height = arrange(cuts, width);
    if (height > 2048)
        throw std::runtime_error("too much for one sheet: " + animations[0]->film.file);
    Canvas sheet(width, height);
    for (const Cut* cut : cuts) {
        cairo_save(sheet.pen());
        cairo_rectangle(sheet.pen(), cut->x, cut->y, cut->width(), cut->height());
        cairo_clip(sheet.pen());
        sheet.draw(*cut->picture, 1, cut->x - cut->area.left, cut->y - cut->area.top);
        cairo_restore(sheet.pen());
    }
    // Nobody sees the last bits of a colour, yet they make up a third of the file.
    sheet.eachPixel([](int, int, uint32_t& pixel) {
        pixel &= pixel >> 24 == 0xff ? 0xfffcfcfcu : 0xfcfcfcfcu;
    });
    return sheet;
}

/** Points of the figure in the pictures of its films, in pixels. */
struct Marks {
    Spot head, hit;
    int bodyWidth;
};

/** Everything in the file is a fraction of the sheet. */
void describe(const Animation& animation, const Canvas& sheet, const std::string& picture,
              const Marks& marks, const std::string& file) {
    const double width = sheet.width(), height = sheet.height();
    const double density = animation.film.density, box = width / density;
    std::ofstream out(file);
    const auto pair = [&](const char* name, double x, double y) {
        out << ' ' << name << "=\"" << x / width << ';' << y / height << '"';
    };
    out.precision(8);
    out << "<tpxml File=\"" << picture << "\">\n  <RelativeParams";
    pair("Footstep", Stage::foot.x, Stage::foot.y);
    pair("Headtop", marks.head.x, marks.head.y);
    pair("Hitpoint", marks.hit.x, marks.hit.y);
    out << " Box=\"" << box << ';' << height / density << "\" Step=\"" << animation.film.step / box
        << "\" Duration=\"" << animation.film.milliseconds << "\">\n";
    for (const Cut& cut : animation.cuts) {
        out << "    <Texture";
        pair("Locate", cut.x, cut.y);
        pair("Size", cut.width(), cut.height());
        pair("OpacityOffset", cut.area.left, cut.area.top);
        out << " Duraion=\"" << animation.film.milliseconds / int(animation.cuts.size())
            << "\"/>\n";
    }
    out << "  </RelativeParams>\n  <AbsParams BodyWidth=\"" << marks.bodyWidth
        << "\"/>\n</tpxml>\n";
    if (!out.flush()) throw std::runtime_error(file + " can't be written");
}

} // namespace

/** Its head for lists and buttons, and the upper half for those who talk. */
static void savePortraits(const Workshop& workshop, const Entry& figure,
                          const std::string& assets) {
    const Colour aura = colourOf(figure, Settings(figure), "aura");
    Canvas ground(96, 96), head(96, 96), frame(96, 96);
    const Path shape = box(4, 4, 88, 88, 8);
    ground.cover(Paint::around(
        48, 40, 66, {aura.mix(palette::white, 0.1), aura.mix(palette::ink, 0.55), palette::ink}));
    workshop.portray(figure, head, 70);
    ground.draw(head);
    frame.fill(shape, palette::white);
    ground.keepInside(frame);
    ground.stroke(shape, 1.5, palette::night);

    Canvas portrait(400, 560);
    portrait.fill(disc(200, 230, 200),
                  Paint::around(200, 230, 200, {aura.fade(0.5), aura.fade(0.2), aura.fade(0)}));
    workshop.portray(figure, portrait, 108);
    for (const auto& [name, picture] :
         {std::pair{"head", &ground}, std::pair{"portrait", &portrait}}) {
        const std::string folder = assets + "/ui/image/" + name;
        fs::create_directories(folder);
        picture->save(folder + "/" + figure.name + ".png");
    }
}

void saveFigure(const Workshop& workshop, const Entry& figure, const std::string& assets) {
    std::vector<Animation> animations;
    for (const Entry* move : workshop.moves(figure)) {
        Animation animation{workshop.film(figure, *move), {}};
        for (Canvas& picture : animation.film.pictures)
            animation.cuts.push_back({&picture, picture.painted(1)});
        animations.push_back(std::move(animation));
    }
    const Settings settings(figure);
    const Canvas::Area standing = animations.at(0).cuts.at(0).area;
    const double tall = Stage::foot.y - standing.top;
    const Marks marks = {
        {Stage::foot.x, standing.top - 4.0},
        {Stage::foot.x, Stage::foot.y - tall * settings.number("hit", 0.45)},
        static_cast<int>(settings.number("shadow", 66) * settings.number("size", 1))};

    const std::string folder = "act/" + figure.name;
    fs::create_directories(assets + "/" + folder);
    // Towns need no more than standing and running; the rest lies on a sheet for fights.
    std::vector<Animation*> town, fight;
    for (Animation& animation : animations)
        (animation.film.name == "待机" || animation.film.name == "跑" ? town : fight)
            .push_back(&animation);
    for (const auto& [name, group] : {std::pair{"town", town}, std::pair{"fight", fight}}) {
        if (group.empty()) continue;
        const Canvas sheet = pack(group);
        const std::string picture = std::string(name) + ".png";
        sheet.save(assets + "/" + folder + "/" + picture);
        for (const Animation* animation : group)
            describe(*animation, sheet, picture, marks,
                     assets + "/" + folder + "/" + animation->film.file + ".tpxml");
    }
    std::ofstream act(assets + "/" + folder + ".act");
    act << "<?xml version=\"1.0\" encoding=\"utf-8\"?>\n<actions>\n";
    int number = 0;
    for (const Animation& animation : animations)
        act << "  <Action ID=\"" << ++number << "\" Name=\"" << animation.film.name << "\" File=\""
            << folder << '/' << animation.film.file << ".tpxml\"/>\n";
    act << "</actions>\n";
    if (!act.flush()) throw std::runtime_error(folder + ".act can't be written");
    savePortraits(workshop, figure, assets);
}

void saveEffect(const Entry& effect, const std::string& assets) {
    Animation animation{effectFilm(effect), {}};
    // The pictures are equally large: whoever shows one measures it by the first.
    Canvas::Area area = {Stage::width, Stage::height, 0, 0};
    for (Canvas& picture : animation.film.pictures) {
        const Canvas::Area painted = picture.painted(1);
        if (painted.right == 0) continue;
        area = {std::min(area.left, painted.left), std::min(area.top, painted.top),
                std::max(area.right, painted.right), std::max(area.bottom, painted.bottom)};
    }
    for (Canvas& picture : animation.film.pictures) animation.cuts.push_back({&picture, area});
    const std::string file = assets + "/effect/" + effect.name;
    fs::create_directories(fs::path(file).parent_path());
    const Canvas sheet = pack({&animation});
    sheet.save(file + ".png");
    describe(animation, sheet, fs::path(file).filename().string() + ".png",
             {Stage::foot, Stage::foot, 0}, file + ".tpxml");
}

static void saveRows(const std::vector<Film>& films, int width, int height, double foot,
                     const std::string& file) {
    size_t longest = 0;
    for (const Film& film : films) longest = std::max(longest, film.pictures.size());
    Canvas sample(width * static_cast<int>(longest), height * static_cast<int>(films.size()));
    sample.cover(palette::slate.mix(palette::jade, 0.25));
    for (size_t row = 0; row < films.size(); ++row)
        for (size_t column = 0; column < films[row].pictures.size(); ++column)
            sample.draw(films[row].pictures[column], 1,
                        static_cast<double>(column) * width + width / 2 - Stage::foot.x,
                        static_cast<double>(row) * height + foot - Stage::foot.y);
    sample.save(file);
}

void saveSample(const Entry& effect, const std::string& file) {
    std::vector<Film> films;
    films.push_back(effectFilm(effect));
    saveRows(films, 200, 220, 140, file);
}

void saveSample(const Workshop& workshop, const Entry& figure, const std::string& file) {
    std::vector<Film> films;
    for (const Entry* move : workshop.moves(figure)) films.push_back(workshop.film(figure, *move));
    saveRows(films, 230, 250, 226, file);
}
