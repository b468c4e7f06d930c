/*
 * Paints portraits of figures from two lists of entries, one of parts to wear and one of people.
 * Studio::describe() merges a figure, its clothes, the person behind it and a mood into one entry,
 * the sitter, which the later steps consult for settings. Studio::portray() flattens the sitter's
 * parts into pieces through add(), sorts them by depth and has a Brush paint each on a layer of
 * its own. Each layer is softened, modelled and clipped before it joins the picture, so the order
 * within that loop matters, and light and the outer ink line follow at the end. The save functions
 * then scale finished paintings into heads, portraits, small guest pictures and a gallery sheet.
 */
#include "tools/figures/portrait.h"

#include "tools/figures/brush.h"
#include "tools/figures/portrait_face.h"
#include "tools/figures/portrait_hair.h"
#include "tools/figures/portrait_youth.h"
#include "tools/painting/effects.h"
#include "tools/painting/ink_line.h"
#include "tools/painting/paths.h"
#include "tools/painting/shine.h"

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <sstream>

namespace fs = std::filesystem;
using namespace palette;

/** A line of a part, at its place on the canvas. */
struct Studio::Piece {
    // Points into the wardrobe of the studio, so a piece must not outlive it.
    const Entry* line;
    cairo_matrix_t place;
    // The sorting key: pieces with a lower depth are painted first and end up underneath.
    double depth;
    // A copy for each piece, because a "put" line adds fields that hold only for the part it
    // brings in.
    Entry owner; // names the colours
};

// Splits at any white space, so doubled or trailing blanks give no empty words and an empty text
// gives an empty list.
static std::vector<std::string> words(const std::string& text) {
    std::istringstream stream(text);
    std::vector<std::string> all;
    for (std::string word; stream >> word;) all.push_back(word);
    return all;
}

static void append(Fields& fields, const Fields& more) {
    fields.insert(fields.end(), more.begin(), more.end());
}

Studio::Studio(const std::string& folder)
    : wardrobe(ReadEntries(folder + "/portrait_parts.txt")),
      people(ReadEntries(folder + "/portraits.txt")) {}

// Returns the first entry of this name, or null. The pointer leads into the given list and holds
// only as long as that list is unchanged.
const Entry* Studio::find(const std::vector<Entry>& all, const std::string& name) const {
    const auto found =
        std::find_if(all.begin(), all.end(), [&](const Entry& each) { return each.name == name; });
    return found == all.end() ? nullptr : &*found;
}

/** Another player's keeper always has the mood that ends its name: "guise1". */
static std::string guiseOf(const Entry& figure) {
    // The mood reaches from "guise" to the end of the name: "monkguise2" gives "guise2", and a
    // name without it gives an empty text.
    const size_t start = figure.name.find("guise");
    return start == std::string::npos ? "" : figure.name.substr(start);
}

/** Joins the fields of the figure, its clothes and the person; "wears" lists the known parts. */
Entry Studio::describe(const Entry& figure, const std::string& mood) const {
    // The person is looked up by the figure's own name first; "like" counts only if that fails.
    // Without a person, the figure's own fields decide and moods have no effect.
    const Entry* person = find(people, figure.name);
    if (!person)
        person = find(people, Settings(figure).text("like")); // the same one in other clothes
    const Settings own(person ? *person : figure);
    std::string list = Settings(figure).text("wears"), absent = own.text("without");
    // The person's "wears" replaces the list of the figure, which remains the fallback, while
    // "also" adds to whichever list was chosen.
    if (person) list = own.text("wears", list) + " " + own.text("also");
    std::vector<const Entry*> looks;
    // The guise comes before the mood, so the fields of the mood are appended after those of the
    // guise. A look the person doesn't have is left out silently.
    for (const std::string& name : {guiseOf(figure), mood})
        if (const Entry* look = person && !name.empty() ? find(person->parts, name) : nullptr)
            looks.push_back(look);
    for (const Entry* look : looks) {
        list += " " + Settings(*look).text("also");
        absent += " " + Settings(*look).text("without");
    }
    const std::vector<std::string> without = words(absent);
    Entry sitter = {figure.place, figure.kind, figure.name, {}, {}};
    std::string known;
    // The part "everybody" goes first for every figure. Names that the wardrobe lacks or that
    // "without" lists are dropped: from "robe hat" without "hat" remains "everybody robe", if the
    // wardrobe has both. A name given twice stays twice.
    for (const std::string& name : words("everybody " + list)) {
        const Entry* part = find(wardrobe, name);
        if (!part || std::find(without.begin(), without.end(), name) != without.end()) continue;
        append(sitter.fields, part->fields);
        known += name + " ";
    }
    // The fields go from general to particular: parts, figure, person, looks. The filtered "wears"
    // is appended last, behind any "wears" the figure or person brought along, since portray()
    // looks up its names without a check for null.
    append(sitter.fields, figure.fields);
    if (person) append(sitter.fields, person->fields);
    for (const Entry* look : looks) append(sitter.fields, look->fields);
    sitter.fields.emplace_back("wears", known);
    return sitter;
}

// The field may come from any source that describe() joins, so a worn part with a "likeness" is
// enough to make a figure known.
bool Studio::knows(const Entry& figure) const {
    const Entry sitter = describe(figure, {});
    return Settings(sitter).has("likeness");
}

/** Whether there is a picture of somebody known in this mood: in other clothes, who speaks and
 *  fights, or another player, who only fights. */
static bool shown(const std::string& mood, const Entry& dressed) {
    return guiseOf(dressed).empty() ? mood != "stands" : mood == "fierce";
}

// Lists the moods in the order of the person's entry, without the neutral one, which callers add
// themselves. A mute figure without an entry of its own gets no moods, though describe() still
// finds its person through "like".
std::vector<std::string> Studio::moods(const Entry& figure) const {
    std::vector<std::string> names;
    const Settings own(figure);
    const Entry* person = find(people, figure.name);
    const bool dressed = !person && !own.has("mute"); // somebody known in other clothes
    if (dressed) person = find(people, own.text("like"));
    if (!person) return names;
    // Guises are left out because describe() applies them by the figure's name, not on request.
    // The filter by shown() concerns only those who borrow their person through "like".
    for (const Entry& line : person->parts)
        if (line.kind == "mood" && !line.name.starts_with("guise") &&
            (!dressed || shown(line.name, figure)))
            names.push_back(line.name);
    return names;
}

Studio::Face Studio::face(const Entry& figure) const {
    const Entry sitter = describe(figure, {});
    const Settings settings(sitter);
    // Without "looks_to" the centre lies a little right of and above the place of the face: {205,
    // 196} with the default 26 gives {209, 170}. The mood is left empty, so the section is the
    // same for all moods.
    const Spot head = settings.spot("face_at", {205, 196});
    return {settings.spot("looks_to", head + Spot{4, -settings.number("above", 26)}),
            settings.number("close", 206)};
}

namespace {

// A point passes through the inner matrix first and the outer one second; swapping them would turn
// and scale around the wrong origin.
cairo_matrix_t joined(const cairo_matrix_t& inner, const cairo_matrix_t& outer) {
    cairo_matrix_t both;
    cairo_matrix_multiply(&both, &inner, &outer);
    return both;
}

// Cairo applies the latest change to a point first, so a point is scaled, then turned, then moved
// to its place. Positive degrees turn clockwise on the canvas, because y grows downwards.
cairo_matrix_t placeOf(Spot at, double degrees, Spot size) {
    cairo_matrix_t place;
    cairo_matrix_init_translate(&place, at.x, at.y);
    cairo_matrix_rotate(&place, degrees * 3.14159265 / 180);
    cairo_matrix_scale(&place, size.x, size.y);
    return place;
}

// Reads a cubic curve as x and y of its start, two control points and end. Any other count than 8
// numbers throws an error with the place of the line, so a missing field is reported too.
Curve curveOf(const Settings& line, const char* name) {
    const std::vector<double> numbers = line.numbers(name);
    if (numbers.size() != 8)
        throw SourceError(line.line().place, std::string(name) + " needs the x and y of 4 points");
    Curve curve;
    for (size_t i = 0; i < 4; ++i) curve.points[i] = {numbers[2 * i], numbers[2 * i + 1]};
    return curve;
}

// The numbers are copied into the path because it runs later, when the caller's list may be gone.
// They are taken in fours, and a remainder of less than four is ignored.
Path ovals(const std::vector<double>& numbers) {
    return [numbers](cairo_t* pen) {
        for (size_t i = 0; i + 3 < numbers.size(); i += 4) {
            // Starts afresh, so that no line joins an oval to the end of whatever was drawn before
            // it.
            cairo_new_sub_path(pen);
            oval(numbers[i], numbers[i + 1], numbers[i + 2], numbers[i + 3])(pen);
        }
    };
}

// Multiplies all four bytes alike, since premultiplied colours have to shrink together with their
// alpha. The share must lie between 0 and 1, as a larger one could spill into the next byte.
// Fractions are cut off: 255 at 0.5 becomes 127.
uint32_t faded(uint32_t pixel, double share) {
    uint32_t result = 0;
    for (int shift = 0; shift < 32; shift += 8)
        result |= static_cast<uint32_t>((pixel >> shift & 255) * share) << shift;
    return result;
}

/** Paints one line of a part on its own layer. */
class Brush {
public:
    // Keeps references only, so the layer and both settings have to outlive the brush. Without an
    // "end" the second colour is the first, mixed by 0.22 with night, which gives shapes a
    // gradient by default.
    Brush(Canvas& layer, const Settings& line, const Settings& person)
        : layer(layer), line(line), person(person), colour(tint("colour", "trim")),
          end(line.has("end") ? tint("end", "") : colour.mix(night, 0.22)) {}

    // Does the main painting of a piece. The methods crease() and melt() stand apart because
    // portray() has to blur or model the layer before it calls them.
    void work() {
        const std::string& kind = line.line().kind;
        if (kind == "shape") return shape();
        if (kind == "limb") return limb();
        if (kind == "hair") return hair();
        if (kind == "locks") return locks();
        if (kind == "tufts") return tufts();
        if (kind == "fold") return fold();
        if (kind == "trim") return trim();
        if (kind == "weave") return weave();
        if (kind == "light") return light();
        if (kind == "face")
            return person.has("young") ? paintYouth(layer, person) : paintFace(layer, person);
        if (kind == "eye") return eye();
        throw SourceError(line.line().place, "unknown piece \"" + kind + "\"");
    }

private:
    // The line's field holds the name of a colour, or `other` stands in for it; the name is then
    // resolved with both the line and its wearer, so one part can take different colours on
    // different people.
    Colour tint(const char* field, const char* other) const {
        return colourOf(line.line(), person, line.text(field, other));
    }

    Path path() const {
        const Path ways = outline(line.text("path"));
        return line.has("oval") ? both(ways, ovals(line.numbers("oval"))) : ways;
    }

    void shape() {
        const Path way = path();
        // With a "line" width the path is only stroked in the plain colour; it gets neither the
        // ink rim nor the gradient below.
        if (const double thick = line.number("line"); thick > 0)
            return layer.stroke(way, thick, colour);
        // The path is laid out once just to measure it, because the gradient has to span its
        // bounds. Clearing the pen first keeps older path remains from widening them.
        cairo_new_path(layer.pen());
        way(layer.pen());
        double left, top, right, bottom;
        cairo_path_extents(layer.pen(), &left, &top, &right, &bottom);
        // The stroke is twice as wide as the ink, since the fill that follows covers its inner
        // half: with 2.4 the stroke is 4.8 wide and 2.4 stay visible outside.
        if (const double ink = line.number("ink", 2.4); ink > 0)
            layer.stroke(way, 2 * ink, colour.mix(Colour(0x140a18), 0.78));
        layer.fill(way, line.has("across") ? Paint::across(left, right, {colour, end})
                                           : Paint::down(top, bottom, {colour, end}));
    }

    // The filled shape comes first as the ground, and the strands with their shine are painted
    // over it along the same path.
    void hair() {
        shape();
        paint(layer,
              {path(), line.spot("crown", {8, -108}), line.number("bulge", 0.7),
               line.number("shine", -78), line.number("gloss", 1)},
              colour);
    }

    /** A fan of locks, from one curve to another. */
    void locks() {
        // Without a "to", every lock starts from the same curve, and they differ only by sag,
        // chance, width and tone.
        const Curve from = curveOf(line, "from"), to = line.has("to") ? curveOf(line, "to") : from;
        const int count = static_cast<int>(line.number("count", 1));
        const std::vector<double> width = line.numbers("width", {16});
        const double rough = line.number("rough", 2);
        // The seed is the line's position in its source, so repeated runs scatter the locks in the
        // same way, while moving the line to another row changes them.
        Chance chance(static_cast<uint32_t>(line.line().place.line));
        for (int number = 0; number < count; ++number) {
            // Runs from 0 at the first lock to 1 at the last; a single lock takes 0, which avoids
            // a division by zero.
            const double share = count > 1 ? double(number) / (count - 1) : 0;
            Curve way = from.mix(to, share);
            // A parabola that is 0 for both outer locks and the full sag for the middle one. With
            // a sag of 10, a share of 0.25 gives 7.5. The tip gets all of it, the control point
            // before it 0.6.
            const double sag = line.number("sag") * 4 * share * (1 - share);
            way.points[2].y += 0.6 * sag;
            way.points[3].y += sag;
            // Starts at 1, so chance never moves the root and the locks stay attached where the
            // curves put them.
            for (size_t i = 1; i < 4; ++i)
                way.points[i] = way.points[i] +
                                Spot{chance.between(-rough, rough), chance.between(-rough, rough)};
            const Colour tone = colour.mix(end, share).mix(white, chance.between(0, 0.05));
            // The width goes evenly from the first number to the last: 20 and 10 with five locks
            // give 20, 17.5, 15, 12.5 and 10. A single number keeps it constant.
            paint(layer,
                  {way, width[0] + (width.back() - width[0]) * share,
                   line.number("gloss", 0.7) * person.number("gleam", 1), line.has("blunt"),
                   line.has("smooth"), line.has("sprouts")},
                  tone, chance);
        }
    }

    /** Short fur all over the way from one curve to another. Upper tufts lie on lower ones. */
    void tufts() {
        const Curve from = curveOf(line, "from"), to = curveOf(line, "to");
        const int count = static_cast<int>(line.number("count", 100));
        const double length = line.number("length", 0.14), rough = line.number("rough", 3);
        Chance chance(static_cast<uint32_t>(line.line().place.line));
        // Counts down, so the tufts at the far end are painted first and those nearer the
        // beginning cover their roots.
        for (int number = count; number > 0; --number) {
            // Leaves room for a whole tuft: with a length of 0.14 the first one runs from 0.86 to
            // 1, so none asks for a part beyond the end of the curve.
            const double start = (1 - length) * number / count;
            Curve way = from.mix(to, chance.between(0, 1)).part(start, start + length);
            for (size_t i = 1; i < 4; ++i)
                way.points[i] = way.points[i] +
                                Spot{chance.between(-rough, rough), chance.between(-rough, rough)};
            const Colour tone =
                colour.mix(chance.between(0, 1) < 0.5 ? white : end, chance.between(0, 0.16));
            // The remainder of 3 gives two of three tufts the setting that locks() takes from
            // "smooth", so the fur isn't uniform.
            paint(layer, {way, line.number("width", 5), 0.2, false, number % 3 > 0, true}, tone,
                  chance);
        }
    }

    // The three widths belong to the beginning, the middle and the end. A list with fewer numbers
    // throws, because at() checks the range.
    void fold() {
        const std::vector<double> width = line.numbers("width", {1, 8, 0});
        layer.fill(taper(curveOf(line, "way"), width.at(0), width.at(1), width.at(2)), colour);
    }

    /** A part of an arm, round at the joints. With a cuff it ends as an open sleeve. */
    void limb() {
        // Where the pose puts it, from this share of the way on.
        const Curve way = curveOf(person, "way").part(line.number("from"), 1);
        // These are half widths: taper() gets them doubled, while the discs at the joints use them
        // as radii. So 26 makes a beginning 52 wide with a matching round end.
        const std::vector<double> width = line.numbers("width", {26, 24, 20});
        const Spot from = way.points.front(), to = way.points.back();
        const double cuff = line.number("cuff"), last = width.at(2);
        // The open end seen at a slant: an oval as high as the arm is thick but only 0.3 as deep,
        // turned into the direction in which the arm ends.
        const Path opening = moved(oval(0, 0, last * 0.3, last), to.x, to.y, 1, angleAtEnd(way));
        const Path parts[] = {taper(way, 2 * width[0], 2 * width.at(1), 2 * last),
                              disc(from.x, from.y, width[0]),
                              cuff > 0 ? opening : disc(to.x, to.y, last)};
        // All outlines are drawn before any fill. The fills then hide the ink between taper and
        // joints, and one common outline is left.
        for (const Path& part : parts) layer.stroke(part, 2.4, colour.mix(Colour(0x140a18), 0.78));
        for (const Path& part : parts) layer.fill(part, colour);
        for (const double part : line.numbers("straps", {})) strap(way, width[1], part);
        if (line.has("creases") && !bare()) creases(way, width[1], line.number("creases"));
        // Only an open sleeve goes on from here: its border first, then the dark inside over the
        // inner half of that border.
        if (cuff <= 0) return;
        border(opening, cuff, tint("", "trim"));
        layer.fill(opening, end.mix(night, 0.6));
    }

public:
    /** The sharp bottom of a fold whose sides are soft. */
    void crease() {
        // Follows the same way as fold() but much thinner: the default middle of 8 shrinks to
        // 2.08. It has to be painted after the blur, which would wash out so thin a line.
        const Curve way = curveOf(line, "way");
        const std::vector<double> width = line.numbers("width", {1, 8, 0});
        layer.fill(taper(way, width.at(0) * 0.1, width.at(1) * 0.26, width.at(2) * 0.1),
                   colour.mix(night, 0.15).fade(0.8));
    }

    /** Fades the beginning of a limb into the one before it, so that the joint shows no edge. */
    void melt() {
        // Takes the whole way of the pose, not the part cut off by "from", because the joint to
        // hide lies at its beginning.
        const Curve way = curveOf(person, "way");
        const Spot course = way.points[1] - way.points[0];
        const double length = std::hypot(course.x, course.y), half = line.numbers("width").at(0);
        // Goes half the arm's width along the way. Both spots are then taken to device space with
        // the layer's transformation, because eachPixel() counts in pixels.
        Spot from = way.points[0], to = from + course * (half / length);
        cairo_user_to_device(layer.pen(), &from.x, &from.y);
        cairo_user_to_device(layer.pen(), &to.x, &to.y);
        const Spot along = to - from;
        const double square = along.x * along.x + along.y * along.y;
        layer.eachPixel([&](int x, int y, uint32_t& pixel) {
            if (pixel == 0) return;
            // The position along the arm, 0 at the joint and 1 half a width further. With a half
            // width of 26 the ramp reaches from 11.7 before the joint to 13 past it.
            const double place = ((x - from.x) * along.x + (y - from.y) * along.y) / square;
            pixel = faded(pixel, ramp(-0.45, 0.5, place));
        });
    }

private:
    /** A strap around the arm, at this part of the way. */
    void strap(const Curve& way, double half, double part) {
        // The normal times the half width leads from the middle of the arm to its edge, so the
        // band spans exactly from side to side.
        const Spot across = way.normal(part) * half, one = way.at(part) - across,
                   other = way.at(part) + across;
        // The global function has to be named with its scope, because the member `line` hides it
        // here.
        const Path band = ::line(one.x, one.y, other.x, other.y);
        layer.stroke(band, 8, end.mix(night, 0.5));
        // Narrower than the dark stroke beneath, which leaves a rim of 1.5 on each side.
        layer.stroke(band, 5, tint("", "trim").mix(colour, 0.35));
    }

    /** Whether the arm has no sleeve but the colour of the skin. */
    bool bare() const {
        // Compares the resulting pixels rather than the names, so a sleeve that is given the
        // skin's colour in another way counts as bare. Anyone with "wide" counts as sleeved.
        return !person.has("wide") && toPixel(tint("", "sleeve")) == toPixel(tint("", "skin"));
    }

    /** Cloth that gathers on the inner side of an elbow, which is at this part of the way. Wedges
     *  of shade run from there around the arm, each with a lit edge. */
    void creases(const Curve& way, double half, double elbow) {
        // `at` and `to` are distances from the elbow in shares of the way. `across` is the
        // sideways end in half widths, negative for the outer side, and `width` is the thickness
        // of the wedge.
        constexpr struct {
            double at, to, across, width;
        } folds[] = {
            {0.05, 0.2, -0.5, 7}, {0.14, 0.42, -0.3, 8}, {0.3, 0.68, 0, 6}, {0.56, 0.9, 0.2, 5}};
        const Spot along = way.points[3] - way.points[0], out = way.at(0.5) - way.points[0];
        // The cross product tells to which side the middle of the way bulges; the inner side of
        // the bend is the opposite one. A straight way gives 0 and takes 1.
        const double inner = along.x * out.y - along.y * out.x > 0 ? -1 : 1;
        // The wedges start outside the arm and are blurred, so they are painted apart and cut to a
        // copy of what the layer already shows.
        Canvas inside = layer.blank(), mask = layer.blank();
        mask.draw(layer);
        const auto spot = [&](double part, double across) {
            // The absolute value lets one table serve both halves of an arm: with the elbow at 1,
            // a part of 0.05 lies at 0.95, with the elbow at 0 it lies at 0.05. Either way the
            // folds lead away from the elbow.
            const double place = std::abs(elbow - part);
            return way.at(place) + way.normal(place) * (half * across * inner);
        };
        for (const auto& fold : folds) {
            const double middle = (fold.at + fold.to) / 2;
            const Curve shade = {{spot(fold.at, 1.08), spot(fold.at + 0.02, 0.7),
                                  spot(middle, 0.4 + fold.across / 2), spot(fold.to, fold.across)}};
            Curve light = shade;
            // Shifts the light up and to the right, by 2.1 and 3.85 for a width of 7. The shade is
            // painted afterwards and covers most of it, which leaves the lit edge.
            for (Spot& point : light.points)
                point = point + Spot{fold.width * 0.3, -fold.width * 0.55};
            inside.fill(taper(light, fold.width, fold.width * 0.5, 0),
                        colour.mix(white, 0.25).fade(0.22));
            inside.fill(taper(shade, fold.width * 1.4, fold.width * 0.7, 0),
                        end.mix(night, 0.34).fade(0.42));
        }
        blur(inside, 1.1 * kFine);
        inside.keepInside(mask);
        layer.draw(inside);
    }

    // The last control point and the end give the direction in which a cubic curve arrives.
    static double angleAtEnd(const Curve& way) {
        const Spot course = way.points[3] - way.points[2];
        return std::atan2(course.y, course.x) * 180 / 3.14159265;
    }

    void trim() { border(path(), line.number("width", 18), colour); }

    /** An embroidered border along a line. */
    void border(const Path& way, double width, const Colour& cloth) {
        cairo_t* pen = layer.pen();
        cairo_save(pen);
        // Flat caps keep the bands from reaching beyond the ends of the way. The saved state
        // brings back cap and dashes for whatever is painted next.
        cairo_set_line_cap(pen, CAIRO_LINE_CAP_BUTT);
        layer.stroke(way, width + 2.4, cloth.mix(Colour(0x140a18), 0.78));
        layer.stroke(way, width, cloth);
        const Colour thread = line.has("thread") ? tint("thread", "") : cloth.mix(white, 0.45);
        layer.stroke(way, width * 0.82, thread.fade(0.8));
        // Covers the middle of the thread, which leaves a thin line along each edge: 0.06 of the
        // width, or 1.08 for a border of 18.
        layer.stroke(way, width * 0.7, cloth.mix(night, 0.12));
        cairo_set_line_cap(pen, CAIRO_LINE_CAP_ROUND);
        // Dashes of almost no length with round caps become dots. For a width of 18 they are 11.17
        // apart, and the two strokes below make rings 7.02 wide with a core of 3.28.
        const double dot = width * 0.26, gap[] = {0.01, width * 0.62};
        cairo_set_dash(pen, gap, 2, -width * 0.3);
        layer.stroke(way, dot * 1.5, thread.fade(0.9));
        layer.stroke(way, dot * 0.7, cloth.mix(night, 0.3));
        cairo_restore(pen);
    }

    /** A woven pattern, repeated in shifted rows. */
    void weave() {
        const Path motif = path();
        const double size = line.number("size", 26);
        // Covers the entire canvas without regard to the garment; portray() cuts a weave to the
        // piece below it. Rows are half a size apart and odd ones shift by half a size, so columns
        // start at -1 to fill the left edge. The motif is scaled as if drawn for a size of 20.
        for (int row = 0; row * size * 0.5 < Studio::height; ++row)
            for (int column = -1; column * size < Studio::width; ++column)
                layer.stroke(
                    moved(motif, (column + 0.5 * (row % 2)) * size, row * size * 0.5, size / 20),
                    line.number("width", 0.9), colour);
    }

    void light() {
        const Spot at = line.spot("at");
        shine(layer, at.x, at.y, line.number("width", 40), colour, 1);
    }

    void eye() {
        const Spot at = line.spot("at"), size = line.spot("size", {14, 11});
        // The last value is the side of the face: -1 left of "middle", otherwise 1, also for an
        // eye exactly on it.
        paintEye(layer, person, {at, size.x, size.y, at.x < line.number("middle", 8) ? -1 : 1});
    }

    // The order of these members matters: they are initialised as declared, and the colours at the
    // end are found through `line` and `person`.
    Canvas& layer;
    const Settings &line, &person;
    Colour colour, end;
};

} // namespace

// Walks through the lines of a part and follows each "put" into another part, with place, depth
// and owner handed down. It only collects; nothing is painted yet.
void Studio::add(const Entry& part, const cairo_matrix_t& place, double depth, const Entry& owner,
                 std::vector<Piece>& pieces) const {
    double last = depth;
    for (const Entry& line : part.parts) {
        const Settings settings(line);
        // Conditions ask the wearer, including the fields that outer "put" lines have added. A
        // skipped line doesn't change the depth of the lines after it.
        if (settings.has("unless") && Settings(owner).has(settings.text("unless"))) continue;
        if (settings.has("if") && !Settings(owner).has(settings.text("if"))) continue;
        // "z" counts from the depth of the whole part, not from the line before, and holds until
        // the next "z". In a part at depth 2, a "z" of 3 gives 5, a line without one stays at 5,
        // and a "z" of -1 gives 1.
        if (settings.has("z")) last = depth + settings.number("z");
        if (line.kind != "put") {
            pieces.push_back({&line, place, last, owner});
            continue;
        }
        const Entry* other = find(wardrobe, line.name);
        if (!other) throw SourceError(line.place, "unknown part \"" + line.name + "\"");
        // The additions go into a copy, so they reach the part put here and its own parts but not
        // the following lines.
        Entry wearer = owner;
        append(wearer.fields, line.fields);
        const Spot size = settings.spot("size", {1, 1});
        // The place of the inner part comes first and that of the outer one second, so it moves,
        // turns and grows with the part that contains it.
        add(*other, joined(placeOf(settings.spot("at"), settings.number("turn"), size), place),
            last, wearer, pieces);
    }
}

/** The moon shines from above, a lantern from the side, and the dark of the valley begins at the
 *  hips: the face is the brightest place. */
static void bathe(Canvas& picture) {
    const Colour moonlight(0xb0d0ff), lamplight(0xffb070), dark(0x34305c);
    // Cuts the light to the figure before blending, so that the empty background stays empty. The
    // operator is set back because later painting on this canvas expects ordinary covering.
    const auto lay = [&picture](const Paint& paint, cairo_operator_t blending) {
        Canvas light = picture.blank();
        light.cover(paint);
        light.keepInside(picture);
        cairo_set_operator(picture.pen(), blending);
        picture.draw(light);
        cairo_set_operator(picture.pen(), CAIRO_OPERATOR_OVER);
    };
    // Multiplying with white changes nothing, so the darkening grows from nothing at 330 to its
    // full strength at 570.
    lay(Paint::down(330, 570, {white, white.mix(dark, 0.2), white.mix(dark, 0.8)}),
        CAIRO_OPERATOR_MULTIPLY);
    lay(Paint::around(90, 110, 260, {moonlight.fade(0.5), moonlight.fade(0)}),
        CAIRO_OPERATOR_SOFT_LIGHT);
    lay(Paint::around(400, 390, 250, {lamplight.fade(0.75), lamplight.fade(0)}),
        CAIRO_OPERATOR_OVERLAY);
}

Canvas Studio::portray(const Entry& figure, const std::string& mood) const {
    const Entry sitter = describe(figure, mood);
    const Settings person(sitter);
    // Narrows the body only sideways; the height depends on "body_size" alone.
    const double build = person.number("build", person.has("lashes") ? 0.9 : 1);
    // The chest turns around the neck.
    const double scale = person.number("body_size", 1);
    const Spot neck = {205, 284}, moved = person.spot("neck_at", neck);
    // Moves the neck to the origin, scales and leans there, then puts it at "neck_at". By default
    // that is where it was, so the neck stays fixed while the rest changes around it.
    const cairo_matrix_t body =
                             joined(placeOf(neck * -1, 0, {1, 1}),
                                    placeOf(moved, person.number("lean"), {build * scale, scale})),
                         head = placeOf(person.spot("face_at", {205, 196}), person.number("nod", 2),
                                        person.spot("head", {1.2, 1.2}));
    // Hair and hats stand off from the skull. Moustaches and spectacles stay with mouth and eyes.
    const double volume = person.number("hair_size", 1);
    // The head's origin is the place of the face, so "hair_size" enlarges around it before the
    // head's own turn and scale apply.
    const cairo_matrix_t hair = joined(placeOf({0, 0}, 0, {volume, volume}), head),
                         features = joined(placeOf(featuresAt(person), 0, {1, 1}), hair);
    std::vector<Piece> pieces;
    for (const std::string& name : words(person.text("wears"))) {
        const Entry& part = *find(wardrobe, name);
        const Settings kind(part);
        // The first match decides: "on_face" prevails over "on_head", and a part with neither goes
        // on the body. A likeness on the head uses the matrix without "hair_size", so larger hair
        // doesn't enlarge the face.
        add(part,
            kind.has("on_face")    ? features
            : !kind.has("on_head") ? body
            : kind.has("likeness") ? head
                                   : hair,
            0, sitter, pieces);
    }
    // Has to be stable: pieces of equal depth keep the order of the "wears" list and of the lines
    // in a part, which decides what covers what.
    std::stable_sort(pieces.begin(), pieces.end(),
                     [](const Piece& one, const Piece& other) { return one.depth < other.depth; });

    Canvas picture(int(width * kFine), int(height * kFine));
    cairo_scale(picture.pen(), kFine, kFine);
    // The last layer that was neither inside nor flat. Folds, weaves and other inside pieces are
    // cut to it, so they have to follow their garment directly in the sorted order, and several in
    // a row share the same one.
    Canvas below = picture.blank();
    for (const Piece& piece : pieces) {
        const Settings line(*piece.line), owner(piece.owner);
        Canvas layer = picture.blank();
        // Adds the piece's place to the fine scale, so brushes work in the coordinates of their
        // part.
        cairo_transform(layer.pen(), &piece.place);
        Brush(layer, line, owner).work();
        if (const double soft = line.number("soft"); soft > 0) blur(layer, soft * kFine);
        // A soft fold gets its sharp bottom only now, after the blur. Softness of 2 or less leaves
        // the fold without one.
        if (piece.line->kind == "fold" && line.number("soft") > 2)
            Brush(layer, line, owner).crease();
        const bool inside =
            line.has("inside") || piece.line->kind == "weave" || piece.line->kind == "fold";
        const bool flat = inside || piece.line->kind == "face" || piece.line->kind == "eye" ||
                          piece.line->kind == "light" || line.has("flat");
        // Solid pieces are modelled with a reach of 7 unless they say otherwise; flat ones need a
        // "round" of their own to be modelled at all.
        if (const double reach = line.number("round", flat ? 0 : 7); reach > 0)
            model(layer, reach, line.number("deep", 0.8));
        // Comes after the modelling, so that the fade also takes away the ink and shading around
        // the joint.
        if (line.has("joint")) Brush(layer, line, owner).melt();
        if (inside) layer.keepInside(below);
        // A translucent piece is laid on without a shadow. Others cast one of 5 by default, the
        // face included, though it counts as flat otherwise.
        if (const double opacity = line.number("opacity", 1); opacity < 1)
            picture.draw(layer, opacity);
        else
            cast(picture, layer, line.number("shadow", flat && piece.line->kind != "face" ? 0 : 5));
        // Moves the layer away, so this has to be its last use in the loop.
        if (!inside && !line.has("flat")) below = std::move(layer);
    }
    const Colour aura = colourOf(sitter, person, "aura");
    bathe(picture);
    lightEdge(picture, 2.6, {-0.95, -0.3}, aura.mix(Colour(0xa8c8ff), 0.55).fade(0.5));
    lightEdge(picture, 2.2, {0.9, 0.25}, Colour(0xffb060).fade(0.4));
    // The outline goes on last, so neither the coloured lights nor the lit edges tint it.
    inkLine(picture, 3.2 * kFine, Colour(0x20101c));
    return picture;
}

/** Scales a part of a painting into a picture. */
static void show(const Canvas& painting, Canvas& picture, Spot from, double scale) {
    cairo_t* pen = picture.pen();
    cairo_save(pen);
    // The painting has kFine pixels for each unit. Dividing by it makes one unit of the painting
    // `scale` units of the picture, on top of any scale the pen already has.
    cairo_scale(pen, scale / kFine, scale / kFine);
    cairo_translate(pen, -from.x * kFine, -from.y * kFine);
    cairo_surface_t* source = cairo_get_target(painting.pen());
    cairo_set_source_surface(pen, source, 0, 0);
    cairo_pattern_set_filter(cairo_get_source(pen), CAIRO_FILTER_GOOD);
    cairo_paint(pen);
    cairo_restore(pen);
}

/** Fades the sides and the lower end, because cuts would be visible. Who `stands` on the lower edge
 *  of the screen is cut there anyway. */
static void fadeEnds(Canvas& picture, bool stands) {
    // Someone who stands gets a height of 1, and even the lowest row then has a share of 1, so
    // only the sides fade.
    const double low = stands ? 1 : picture.height() * 0.1, aside = picture.width() * 0.05;
    picture.eachPixel([&](int x, int y, uint32_t& pixel) {
        const double edge = std::min(x, picture.width() - 1 - x) / aside;
        // The nearest edge decides. In a picture 400 wide the sides fade over 20 pixels: column 0
        // vanishes, column 10 keeps half and column 20 is untouched.
        const double share = std::min({1.0, (picture.height() - y) / low, edge});
        if (share >= 1 || pixel == 0) return;
        pixel = faded(pixel, share);
    });
}

static Canvas framed(const Entry& figure, const Canvas& head) {
    const Colour aura = colourOf(figure, Settings(figure), "aura");
    Canvas picture(96, 96), frame(96, 96);
    const Path shape = box(4, 4, 88, 88, 8);
    picture.cover(Paint::around(
        58, 34, 74, {aura.mix(white, 0.12).mix(slate, 0.25), aura.mix(ink, 0.62), ink}));
    picture.draw(head);
    frame.fill(shape, white);
    // Cuts background and head to the rounded box. The rim is stroked afterwards, so its outer
    // half isn't cut off.
    picture.keepInside(frame);
    picture.stroke(shape, 1.5, night);
    return picture;
}

/** The whole face, in the upper part: lists write the name across the foot of the picture. */
static Canvas headOf(const Studio& studio, const Entry& figure, const Canvas& painting) {
    constexpr double kAround = 1.46, kAbove = 0.45; // shares of the picture
    Canvas head(96, 96);
    const Studio::Face face = studio.face(figure);
    // A reach of 206 gives a square of about 301 units, shrunk to 96 pixels. The centre of the
    // face lands in the middle across and at 0.45 of the height, about 43 pixels down.
    const double side = face.reach * kAround;
    show(painting, head, face.at - Spot{0.5, kAbove} * side, 96 / side);
    return head;
}

void saveHead(const Entry& figure, const Canvas& head, const std::string& assets) {
    const std::string folder = assets + "/ui/image/head/";
    fs::create_directories(folder);
    framed(figure, head).save(folder + figure.name + ".png");
}

/** Half as large, for the many faces around a table: full portraits take too long to decode. */
static void saveGuest(const Entry& figure, const Canvas& portrait, const std::string& assets) {
    Canvas small(portrait.width() / 2, portrait.height() / 2);
    cairo_scale(small.pen(), 0.5, 0.5);
    cairo_set_source_surface(small.pen(), cairo_get_target(portrait.pen()), 0, 0);
    // The filter belongs to the source pattern, so it can be set only after the source.
    cairo_pattern_set_filter(cairo_get_source(small.pen()), CAIRO_FILTER_GOOD);
    cairo_paint(small.pen());
    const std::string folder = assets + "/ui/image/guest/";
    fs::create_directories(folder);
    small.save(folder + figure.name + ".png");
}

// Returns false and writes nothing for a figure without a likeness. Otherwise it saves the neutral
// picture under the plain name and each mood with a suffix, such as "_fierce".
bool savePortraits(const Studio& studio, const Entry& figure, const std::string& assets) {
    if (!studio.knows(figure)) return false;
    const Colour aura = colourOf(figure, Settings(figure), "aura");
    std::vector<std::string> moods = studio.moods(figure);
    // The neutral painting goes first, as the head and the guest picture are made from it alone.
    moods.insert(moods.begin(), "");
    for (const std::string& mood : moods) {
        const Canvas painting = studio.portray(figure, mood);
        const std::string suffix = mood.empty() ? "" : "_" + mood;
        if (mood.empty()) saveHead(figure, headOf(studio, figure, painting), assets);
        // Somebody mute needs only the head, so the loop ends before any portrait is painted.
        if (Settings(figure).has("mute")) break;
        constexpr double size = Studio::density;
        Canvas portrait(int(Studio::width * size), int(Studio::height * size));
        // From here on the glow and the painting are placed in the units of the studio, whatever
        // the density of the saved picture is.
        cairo_scale(portrait.pen(), size, size);
        portrait.fill(
            disc(200, 220, 200),
            Paint::around(200, 220, 200, {aura.fade(0.42), aura.fade(0.16), aura.fade(0)}));
        show(painting, portrait, {0, 0}, 1);
        keepLightInside(portrait, 60);
        // Follows the glow and the figure, so both fade together; the guest picture made from this
        // portrait inherits the fade.
        fadeEnds(portrait, mood == "stands");
        const std::string folder = assets + "/ui/image/portrait/";
        fs::create_directories(folder);
        portrait.save(folder + figure.name + suffix + ".png");
        if (mood.empty()) saveGuest(figure, portrait, assets);
    }
    return true;
}

void saveGallery(const Studio& studio, const std::vector<const Entry*>& figures,
                 const std::string& file) {
    // One cell for each picture: a figure's neutral one, then its moods, so they stand side by
    // side in reading order.
    std::vector<std::pair<const Entry*, std::string>> known;
    for (const Entry* figure : figures) {
        if (!studio.knows(*figure)) continue;
        known.emplace_back(figure, "");
        for (const std::string& mood : studio.moods(*figure)) known.emplace_back(figure, mood);
    }
    const int columns = std::min<int>(5, int(known.size()));
    // Rounds up, so a last row that isn't full still gets its space: 12 pictures in 5 columns make
    // 3 rows.
    const int rows = (int(known.size()) + columns - 1) / columns;
    Canvas sheet(columns * Studio::width, rows * Studio::height);
    sheet.cover(slate.mix(dusk, 0.4));
    for (size_t number = 0; number < known.size(); ++number) {
        // The remainder gives the column and the whole quotient the row: number 7 in 5 columns is
        // in column 2 of row 1, both counted from 0.
        const double left = double(int(number) % columns) * Studio::width,
                     top = double(int(number) / columns) * Studio::height;
        const auto& [figure, mood] = known[number];
        const Canvas painting = studio.portray(*figure, mood);
        // A negative starting point shifts the painting right and down into its cell.
        show(painting, sheet, {-left, -top}, 1);
        sheet.draw(framed(*figure, headOf(studio, *figure, painting)), 1, left + 4, top + 4);
    }
    sheet.save(file);
}
