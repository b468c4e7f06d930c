/*
 * Turns the films of figures and effects into files: packed sheets, descriptions of where each
 * picture lies on them, and act files that list the actions. For each sheet, pack first chooses
 * the places and stores them in the pictures, then describe reads them back, so the order of these
 * two matters. Distances on the stage are pixels, while marks are units that each film's density
 * converts. The sample and crowd functions skip the packing and draw on plain grids instead.
 */
#include "tools/figures/sheet.h"

#include "tools/figures/effect.h"
#include "tools/figures/portrait.h"

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <fstream>
#include <optional>

namespace fs = std::filesystem;

namespace {

/** Arranges the pictures in rows, the tallest first; returns the total height. */
int arrange(std::vector<Picture*>& pictures, int width) {
    // With the tallest first, the first picture of a row sets its height, and little space is lost
    // below the others. Equal heights keep their order, so the result is the same on each run.
    std::stable_sort(
        pictures.begin(), pictures.end(),
        [](const Picture* one, const Picture* other) { return one->height() > other->height(); });
    int x = 0, y = 0, row = 0;
    for (Picture* picture : pictures) {
        // One pixel stays free between neighbours, but none is needed at the right edge. At a
        // width of 100, pictures of 60x50 and 39x40 share a row, as 61 + 39 is just 100; a third
        // of 30x20 starts a new row at y = 51, and the total height is 71.
        if (x + picture->width() > width) {
            x = 0;
            y += row + 1;
            row = 0;
        }
        picture->x = x;
        picture->y = y;
        x += picture->width() + 1;
        row = std::max(row, picture->height());
    }
    return y + row;
}

/** Packs the pictures of some films on one sheet. */
Canvas pack(const std::vector<Film*>& films) {
    std::vector<Picture*> pictures;
    double area = 0;
    int widest = 1;
    for (Film* film : films)
        for (Picture& picture : film->pictures) {
            pictures.push_back(&picture);
            area += picture.width() * picture.height();
            widest = std::max(widest, picture.width());
        }
    constexpr int largest = 2048;
    // Aims at a nearly square sheet with 6% more width for gaps: an area of 10000 gives 106. It is
    // at least as wide as the widest picture, which arrange relies on, and that picture must not
    // exceed the limit itself.
    int width = std::clamp(static_cast<int>(std::sqrt(area) * 1.06), widest, largest);
    int height = arrange(pictures, width);
    // A sheet that is too high gets a second try at full width. This overwrites all places of the
    // first try, and the new width also goes into the canvas below.
    if (height > largest) height = arrange(pictures, width = largest);
    if (height > largest) throw std::runtime_error("too large for one sheet: " + films[0]->file);
    Canvas sheet(width, height);
    // The shift puts the corner of the picture's area, not that of its canvas, on the place that
    // arrange chose.
    for (const Picture* picture : pictures)
        sheet.draw(picture->canvas, 1, picture->x + picture->left - picture->area.left,
                   picture->y + picture->top - picture->area.top);
    // Drops the lowest bits of each colour: they are invisible, but take a third of the file.
    sheet.eachPixel([](int, int, uint32_t& pixel) {
        // Opaque pixels must keep their full alpha. For the others, alpha is cut in the same way
        // as the colours, so that no premultiplied colour can end up above its alpha: 0x80407f21
        // becomes 0x80407c20.
        pixel &= pixel >> 24 == 0xff ? 0xfffcfcfcu : 0xfcfcfcfcu;
    });
    return sheet;
}

/** Heights above the foot point, and the width of the shadow, in units. */
struct Marks {
    double head, hit;
    int bodyWidth;
};

/** Writes the file, in which all lengths are fractions of the sheet. */
void describe(const Film& film, const Canvas& sheet, const std::string& picture, const Marks& marks,
              const std::string& file) {
    const double width = sheet.width(), height = sheet.height();
    // The sheet's width in units. The step is divided by it: with a box of 200, a step of 50 is
    // written as 50.01 / 200 = 0.25005.
    const double density = film.density, box = width / density;
    // The game rounds the step down to whole units, so it is written a little longer.
    std::ofstream out(file);
    const auto pair = [&](const char* name, double x, double y) {
        out << ' ' << name << "=\"" << x / width << ';' << y / height << '"';
    };
    out.precision(8);
    out << "<tpxml File=\"" << picture << "\">\n  <RelativeParams";
    pair("Footstep", Stage::foot.x, Stage::foot.y);
    // y grows downwards, so heights above the foot are subtracted.
    pair("Headtop", Stage::foot.x, Stage::foot.y - marks.head * density);
    pair("Hitpoint", Stage::foot.x, Stage::foot.y - marks.hit * density);
    out << " Box=\"" << box << ';' << height / density << "\" Step=\"" << (film.step + 0.01) / box
        << "\" Duration=\"" << film.milliseconds << "\">\n";
    for (const Picture& cut : film.pictures) {
        out << "    <Texture";
        pair("Locate", cut.x, cut.y);
        pair("Size", cut.width(), cut.height());
        pair("OpacityOffset", cut.area.left, cut.area.top);
        if (cut.way.length() > 0) // the name follows who leans or leaps
            pair("Headtop", Stage::foot.x + cut.way.x * density,
                 Stage::foot.y + (cut.way.y - marks.head) * density);
        out << " Duraion=\"" << film.milliseconds / int(film.pictures.size()) << "\"/>\n";
    }
    out << "  </RelativeParams>\n  <AbsParams BodyWidth=\"" << marks.bodyWidth
        << "\"/>\n</tpxml>\n";
    // Errors stay set in the stream, so this one test also covers a file that couldn't be opened
    // and any earlier failed write.
    if (!out.flush()) throw std::runtime_error(file + " can't be written");
}

} // namespace

/** Saves the picture of the head, and of those who speak also the portrait. */
static void saveLikeness(const Workshop& workshop, const Entry& figure, const std::string& assets) {
    // Built at the first call and then shared by all figures.
    static const Studio studio(".");
    // A true result means that the likeness is done; only otherwise is the plain head painted.
    if (savePortraits(studio, figure, assets)) return;
    Canvas head(96, 96);
    workshop.portray(figure, head, Settings(figure).number("near", 70));
    saveHead(figure, head, assets);
}

/** The highest opaque row; light does not count. */
static int topOf(Picture& picture) {
    int top = picture.canvas.height();
    picture.canvas.eachPixel([&](int, int y, uint32_t pixel) {
        // Only an alpha above 200 counts as solid. Without such a pixel, top stays at the height
        // of the canvas, just below its last row.
        if (pixel >> 24 > 200) top = std::min(top, y);
    });
    return picture.top + top;
}

static Marks marksOf(Film& standing, const Settings& settings) {
    // From the foot up to the highest solid row, in units: a foot at 300, a top at 120 and a
    // density of 1.5 make 120. By default the head mark is then 123 and the hit mark 54.
    const double tall = (Stage::foot.y - topOf(standing.pictures.at(0))) / standing.density;
    return {tall + settings.number("above", 3), tall * settings.number("hit", 0.45),
            static_cast<int>(settings.number("shadow", 66) * settings.number("size", 1))};
}

/** Heroes and their companions stand in dialogs, too, where they are larger, so they get a detailed
 *  standing action. */
static std::optional<Film> closeUp(const Workshop& workshop, const Entry& figure) {
    const std::vector<const Entry*> moves = workshop.moves(figure);
    // Whether a figure has the cheering action decides if it gets the close view.
    const bool joins = std::any_of(moves.begin(), moves.end(),
                                   [](const Entry* move) { return move->name == "欢呼"; });
    if (!joins) return {};
    Entry near = figure;
    // Appended to a copy of the figure, so it overrides an earlier density, as Settings takes the
    // last field of a name.
    near.fields.emplace_back("density", "2.25");
    Film film = workshop.film(near, *moves.front());
    film.name = "近看";
    film.file = "near";
    return film;
}

void saveFigure(const Workshop& workshop, const Entry& figure, const std::string& assets) {
    std::vector<Film> films;
    for (const Entry* move : workshop.moves(figure)) films.push_back(workshop.film(figure, *move));
    const Settings settings(figure);
    // Measured once on the first film, so the first move has to be the standing one. All actions
    // share these marks, which keeps the name at one height when the action changes.
    const Marks marks = marksOf(films.at(0), settings);

    const std::string folder = "act/" + figure.name;
    fs::create_directories(assets + "/" + folder);
    // Makes one sheet for a group, but a separate description for each of its films, all naming
    // the same picture.
    const auto save = [&](const std::string& name, const std::vector<Film*>& group,
                          const Marks& points) {
        const Canvas sheet = pack(group);
        const std::string picture = name + ".png";
        // The many colours of rich clothes would cost three times the space above this loss.
        constexpr double kLoss = 5;
        sheet.save(assets + "/" + folder + "/" + picture, kLoss);
        for (const Film* film : group)
            describe(*film, sheet, picture, points,
                     assets + "/" + folder + "/" + film->file + ".tpxml");
    };
    // Groups the actions by use, so that a town only loads standing and running.
    std::vector<Film*> town, ready, fight, won;
    // The groups hold pointers into films, so that vector must be complete before this loop and
    // must not grow until the groups are saved.
    for (Film& film : films)
        (film.name == "待机" || film.name == "跑" ? town
         : film.name == "战斗待机"                ? ready
         : film.name == "欢呼"                    ? won
                                                  : fight)
            .push_back(&film);
    for (const auto& [name, group] : {std::pair{"town", town}, std::pair{"ready", ready},
                                      std::pair{"fight", fight}, std::pair{"won", won}})
        if (!group.empty()) save(name, group, marks);
    if (std::optional<Film> near = closeUp(workshop, figure)) {
        // The same marks fit in spite of the higher density, because they are in units and
        // describe multiplies them by the density of the film at hand.
        save(near->file, {&*near}, marks);
        // Comes after the groups are saved, since growing the vector may move the films they point
        // to. It puts the close view last in the act file.
        films.push_back(std::move(*near));
    }
    std::ofstream act(assets + "/" + folder + ".act");
    act << "<?xml version=\"1.0\" encoding=\"utf-8\"?>\n<actions>\n";
    int number = 0;
    // Numbers start at 1 and follow the order of the moves, not that of the groups. Paths are
    // written without the assets folder.
    for (const Film& film : films)
        act << "  <Action ID=\"" << ++number << "\" Name=\"" << film.name << "\" File=\"" << folder
            << '/' << film.file << ".tpxml\"/>\n";
    act << "</actions>\n";
    if (!act.flush()) throw std::runtime_error(folder + ".act can't be written");
    saveLikeness(workshop, figure, assets);
}

void saveEffect(const Entry& effect, const std::string& assets) {
    Film film = effectFilm(effect);
    // Actors get a file like those of figures, and a shadow that can't be seen.
    const bool actor = Settings(effect).has("actor");
    const std::string file = assets + "/effect/" + effect.name;
    // The name of an effect may contain folders, so they are created here, and the description
    // names only the file of the picture beside it.
    fs::create_directories(fs::path(file).parent_path());
    const Canvas sheet = pack({&film});
    sheet.save(file + ".png", Canvas::kInPassing);
    // Zero heights put the head and hit marks on the foot point.
    describe(film, sheet, fs::path(file).filename().string() + ".png", {0, 0, actor ? 1 : 0},
             file + ".tpxml");
    if (!actor) return;
    fs::create_directories(assets + "/act");
    std::ofstream act(assets + "/act/" + effect.name + ".act");
    act << "<?xml version=\"1.0\" encoding=\"utf-8\"?>\n<actions>\n  <Action ID=\"1\" "
           "Name=\"待机\" "
           "File=\"effect/"
        << effect.name << ".tpxml\"/>\n</actions>\n";
    if (!act.flush()) throw std::runtime_error(file + ".act can't be written");
}

// One row for each film and one column for each picture; foot is the distance from the top of a
// cell to the ground.
static void saveRows(const std::vector<Film>& films, int width, int height, double foot,
                     const std::string& file) {
    size_t longest = 0;
    // The film with the most pictures sets the width; shorter rows end in plain background.
    for (const Film& film : films) longest = std::max(longest, film.pictures.size());
    Canvas sample(width * static_cast<int>(longest), height * static_cast<int>(films.size()));
    sample.cover(palette::slate.mix(palette::jade, 0.25));
    for (size_t row = 0; row < films.size(); ++row)
        for (size_t column = 0; column < films[row].pictures.size(); ++column) {
            const Picture& picture = films[row].pictures[column];
            // Undoes the picture's offset on the stage, so that the foot point falls on the same
            // spot of each cell and movement between pictures stays visible. With cells of 230x250
            // and a foot at 226, row 1 and column 2 have it at (575, 476).
            sample.draw(picture.canvas, 1,
                        static_cast<double>(column) * width + width / 2 + picture.left -
                            Stage::foot.x,
                        static_cast<double>(row) * height + foot + picture.top - Stage::foot.y);
        }
    sample.save(file);
}

void saveSample(const Entry& effect, const std::string& file) {
    std::vector<Film> films;
    films.push_back(effectFilm(effect));
    // An effect gets 80 pixels below the foot point, while the figures further down get only 24.
    saveRows(films, 200, 220, 140, file);
}

void saveSample(const Workshop& workshop, const Entry& figure, const std::string& file) {
    std::vector<Film> films;
    for (const Entry* move : workshop.moves(figure)) films.push_back(workshop.film(figure, *move));
    saveRows(films, 230, 250, 226, file);
}

void saveCrowd(const Workshop& workshop, const std::vector<const Entry*>& figures,
               const std::string& file) {
    constexpr int high = 200, head = 90, across = 1130;
    const int columns = figures.size() > 5 ? 2 : 1;
    struct Moment {
        const char* action;
        double time, x;
    };
    // Each x is the middle of a pose within the figure's strip; the gaps widen towards the right,
    // and the face takes the end of the strip.
    constexpr Moment moments[] = {{"待机", 0, 90},
                                  {"跑", 120, 270},
                                  {"普攻", 410, 460},
                                  {"技能", 520, 680},
                                  {"死亡", 1000, 940}};
    Canvas sheet(across * columns, high * int(figures.size() + columns - 1) / columns);
    sheet.cover(palette::slate.mix(palette::jade, 0.25));
    for (size_t number = 0; number < figures.size(); ++number) {
        // Fills the strips row by row: with two columns, figure number 3 starts at (1130, 200).
        const double left = across * int(number % columns), top = high * int(number / columns);
        for (const Moment& moment : moments) {
            // The stage is twice as high as a row, so a pose can reach beyond its row without
            // being cut off. The pen starts at (200, 300), which lands at top + 172 on the sheet,
            // 28 pixels above the lower edge of the row.
            Canvas stage(2 * high, 2 * high);
            cairo_translate(stage.pen(), high, 1.5 * high);
            workshop.show(*figures[number], moment.action, moment.time, stage);
            sheet.draw(stage, 1, left + moment.x - high, top - 0.64 * high);
        }
        Canvas face(head, head);
        workshop.portray(*figures[number], face, Settings(*figures[number]).number("near", 70));
        sheet.draw(face, 1, left + across - head - 6, top + 20);
    }
    sheet.save(file);
}
