/*
 * Builds a costume from text entries and paints it for one moment of a motion. The constructor
 * flattens nested parts into one list of pieces, sorted by depth, and makes strands for whatever
 * hangs. Painting changes neither: it takes joints and limbs from the posture and the current
 * spots from the strands, which must have been started before. Solid pieces go onto a relief that
 * is lit by all visible lights together, and the finished figure is laid over the back lights and
 * trails, and under the front lights.
 */
#include "tools/figures/costume.h"

#include "tools/figures/brush.h"
#include "tools/painting/effects.h"
#include "tools/painting/paths.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <numbers>
#include <sstream>

using namespace palette;
constexpr double pi = std::numbers::pi;

/** A smooth line through the spots. */
static std::vector<Spot> smooth(const std::vector<Spot>& spots, int steps) {
    // A cubic curve through all the spots, whose slope at each one comes from its neighbours. Five
    // spots and 4 steps give 4 * 4 + 1 = 17 points.
    std::vector<Spot> line;
    const auto at = [&](size_t number, int offset) {
        const long last = static_cast<long>(spots.size()) - 1;
        // The first and the last spot stand in for missing neighbours. The sum has to be signed,
        // since number 0 with offset -1 would wrap around in size_t.
        return spots[static_cast<size_t>(std::clamp(static_cast<long>(number) + offset, 0L, last))];
    };
    for (size_t number = 0; number + 1 < spots.size(); ++number)
        for (int step = 0; step < steps; ++step) {
            const double t = static_cast<double>(step) / steps;
            const Spot a = at(number, -1), b = at(number, 0), c = at(number, 1), d = at(number, 2);
            // At t = 0 this is b. At t = 1 it would be c, which the next round adds as its own b.
            line.push_back((b * 2 + (c - a) * t + (a * 2 - b * 5 + c * 4 - d) * (t * t) +
                            (b * 3 - a - c * 3 + d) * (t * t * t)) *
                           0.5);
        }
    // The loop stops short of t = 1, so the last spot is still missing.
    line.push_back(spots.back());
    return line;
}

static double widthAt(const std::vector<double>& widths, double share) {
    // Widths are spread evenly over the line: 8,12,4 at share 0.75 gives place 1.5, and so 12 + (4
    // - 12) * 0.5 = 8. A single width holds for the whole line. The share must not be negative.
    const double place = share * static_cast<double>(widths.size() - 1);
    const size_t before = std::min(static_cast<size_t>(place), widths.size() - 1);
    const size_t after = std::min(before + 1, widths.size() - 1);
    return widths[before] +
           (widths[after] - widths[before]) * (place - static_cast<double>(before));
}

/** The spot at a fraction of the length of a line. */
static Spot along(const std::vector<Spot>& line, double share) {
    // The share counts points, not distance, so it is a true fraction of the length only where the
    // points are evenly spaced.
    const double place = std::clamp(share, 0.0, 1.0) * static_cast<double>(line.size() - 1);
    // Stopping at the last but one point keeps before + 1 valid at share 1. The line needs at
    // least two points.
    const size_t before = std::min(static_cast<size_t>(place), line.size() - 2);
    return line[before] + (line[before + 1] - line[before]) * (place - static_cast<double>(before));
}

/** The direction of a line there, with length 1. */
static Spot heading(const std::vector<Spot>& line, double share) {
    // Near the ends, along limits the share, so the direction comes from one side only. The lower
    // bound of the length avoids a division by zero where points coincide.
    const Spot way = along(line, share + 0.04) - along(line, share - 0.04);
    return way * (1 / std::max(way.length(), 0.001));
}

/** A line inside a tube from one fraction of its length to another; `aside` is 1 at its left edge,
 *  and -1 at its right one. */
static Path inside(const std::vector<Spot>& line, const std::vector<double>& widths, Spot range,
                   double aside) {
    // The line and the widths are held by reference, so the path has to be drawn while both still
    // exist. Without a current point, the first cairo_line_to starts the line.
    return [=, &line, &widths](cairo_t* pen) {
        constexpr int steps = 10;
        for (int step = 0; step <= steps; ++step) {
            const double share = range.x + (range.y - range.x) * step / steps;
            const Spot way = heading(line, share);
            // For a line that goes straight down, way is (0, 1), so a positive aside lies towards
            // greater x.
            const Spot spot =
                along(line, share) + Spot{way.y, -way.x} * (aside * widthAt(widths, share) / 2);
            cairo_line_to(pen, spot.x, spot.y);
        }
    };
}

/** The outline of a long, soft shape along a line, between two fractions of its length. */
static Path tube(const std::vector<Spot>& line, const std::vector<double>& widths, Spot range,
                 double round) {
    // The edges are worked out now and copied into the path, which may therefore outlive the line
    // and the widths.
    std::vector<Spot> left, right;
    constexpr int steps = 16;
    Spot end, start;
    for (int step = 0; step <= steps; ++step) {
        const double share = range.x + (range.y - range.x) * step / steps;
        const Spot here = along(line, share), way = heading(line, share);
        const double half = widthAt(widths, std::clamp(share, 0.0, 1.0)) / 2;
        left.push_back(here + Spot{-way.y, way.x} * half);
        right.push_back(here + Spot{way.y, -way.x} * half);
        // A cuff begins with an almost straight edge, a limb is round.
        if (step == 0) start = here - way * (half * (range.x > 0 ? 0.15 : 1));
        // With round 0 the end is cut off straight, with 1 it bulges by half the width.
        if (step == steps) end = here + way * (half * round);
    }
    return [=](cairo_t* pen) {
        cairo_move_to(pen, left[0].x, left[0].y);
        for (const Spot& spot : left) cairo_line_to(pen, spot.x, spot.y);
        const auto bow = [&](Spot from, Spot over, Spot to) {
            // The middle of a cubic curve lies at 3/4 of the distance of its control points. With
            // the factor 1.3 that is 0.975 of the way to over, so the bow nearly touches it.
            const Spot middle = (from + to) * 0.5, out = over - middle;
            const Spot one = from + out * 1.3, other = to + out * 1.3;
            cairo_curve_to(pen, one.x, one.y, other.x, other.y, to.x, to.y);
        };
        bow(left.back(), end, right.back());
        for (auto spot = right.rbegin(); spot != right.rend(); ++spot)
            cairo_line_to(pen, spot->x, spot->y);
        bow(right.front(), start, left.front());
        cairo_close_path(pen);
    };
}

Costume::Costume(const Rig& bones, const Settings& settings, const std::vector<Entry>& all,
                 const std::vector<const Entry*>& parts)
    : rig(bones), figure(settings), wardrobe(all), aura(0),
      contour(settings.number("contour", 1.1)) {
    // The outermost mount changes nothing: depth 0, thickness 1, no joint of its own, and the
    // fields of the figure as owner. Its matrix has to be set to identity, because a zero matrix
    // would collapse all that is placed with it.
    Mount worn = {{}, {}, 0, 1, settings.line()};
    cairo_matrix_init_identity(&worn.place);
    for (const Entry* part : parts) addPart(*part, worn);
    // Pieces of equal depth keep the order of their entries, so a later one covers an earlier one.
    // Sorting is harmless to the strands, since a piece refers to them by their index in hanging.
    std::stable_sort(pieces.begin(), pieces.end(),
                     [](const Piece& one, const Piece& other) { return one.depth < other.depth; });
    static const Entry none;
    // The empty entry serves as the place for an error message only; the colour comes from the
    // figure or the palette.
    aura = colourOf(none, figure, "aura");
}

void Costume::addPart(const Entry& part, const Mount& mount) {
    // Strand names are local to each part.
    const std::map<std::string, int> outside = cords;
    // Names from the enclosing part stay visible here, so a nested part can hang on a strand of
    // the part that puts it. Names added inside vanish when the old map is restored.
    for (const Entry& line : part.parts) add(line, mount);
    cords = outside;
}

/** Adds another part of the wardrobe: moved, rotated, scaled, and in the colours of the line. */
void Costume::put(const Entry& line, const Mount& mount) {
    const auto part = std::find_if(wardrobe.begin(), wardrobe.end(),
                                   [&](const Entry& each) { return each.name == line.name; });
    if (part == wardrobe.end()) throw SourceError(line.place, "unknown part " + line.name);
    const Settings settings(line);
    Mount next = mount;
    const Spot at = settings.spot("at"), size = settings.spot("size", {1, 1});
    // Cairo applies the last change first: a point is scaled, then turned, then moved, and then
    // goes through the outer mount. Another order would scale or turn the offset too.
    cairo_matrix_translate(&next.place, at.x, at.y);
    cairo_matrix_rotate(&next.place, settings.number("turn") * pi / 180);
    cairo_matrix_scale(&next.place, size.x, size.y);
    // The outermost "on" wins: a part that is nested deeper stays on the joint of the part around
    // it.
    if (next.on.empty()) next.on = settings.text("on");
    // The depth uses the outer thickness, so "thin" squeezes what is inside the part but not its
    // own offset. With z 4 in a mount of thickness 0.5, the part moves by 2.
    next.depth += settings.number("z") * mount.thickness;
    next.thickness *= settings.number("thin", 1);
    // A value that names a field of the outer owner is replaced by what that field holds,
    // otherwise it stays as it is. If the outer owner has sash=jade, then trim=sash becomes
    // trim=jade, so colours pass down through nested parts.
    for (const auto& [name, value] : line.fields)
        next.owner.fields.emplace_back(name, Settings(mount.owner).text(value, value));
    addPart(*part, next);
}

/** The scale factor of the mount. */
static double growth(const cairo_matrix_t& place) {
    // The root of the determinant's size is one mean factor for lengths: scaling by 2 and 0.5
    // gives 1. A mirrored mount gives a positive factor as well.
    return std::sqrt(std::abs(place.xx * place.yy - place.xy * place.yx));
}

/** A strand in the coordinates of the joint on which its part is mounted. */
static Entry hung(Entry line, const cairo_matrix_t& place, bool inside) {
    const Settings settings(line);
    const double size = growth(place);
    const double angle = settings.number("angle") * pi / 180;
    // The angle goes through the matrix as a direction, since turning, mirroring and uneven
    // scaling all change it; atan2 then reads it back, with 0 pointing down.
    Spot way = {std::sin(angle), std::cos(angle)};
    cairo_matrix_transform_distance(&place, &way.x, &way.y);
    // On a strand of its own part the spot is just scaled, because the end of that strand supplies
    // the position.
    const Spot at = inside ? settings.spot("at") * size : applied(place, settings.spot("at"));
    // A negative determinant means a mirror image. The curl is added to the angle link by link, so
    // it has to change its sign there.
    const bool mirrored = place.xx * place.yy < place.xy * place.yx;
    std::string widths;
    for (const double width : settings.numbers("width", {8}))
        widths += (widths.empty() ? "" : ",") + std::to_string(width * size);
    const Fields changed = {{"at", std::to_string(at.x) + "," + std::to_string(at.y)},
                            {"angle", std::to_string(std::atan2(way.x, way.y) * 180 / pi)},
                            {"curl", std::to_string(settings.number("curl") * (mirrored ? -1 : 1))},
                            {"length", std::to_string(settings.number("length", 20) * size)},
                            {"width", widths}};
    // The new values are appended behind the old ones of the same name, so this counts on Settings
    // reading the last of them.
    line.fields.insert(line.fields.end(), changed.begin(), changed.end());
    return line;
}

/** Ovals from four numbers each: the middle, and the radii. */
static Path ovals(const std::vector<double>& numbers) {
    return [numbers](cairo_t* pen) {
        // An incomplete group at the end is ignored, and an empty list adds nothing, so a shape
        // can do without ovals.
        for (size_t one = 0; one + 3 < numbers.size(); one += 4)
            oval(numbers[one], numbers[one + 1], numbers[one + 2], numbers[one + 3])(pen);
    };
}

static Relief::Frame frameOf(const Path& path) {
    // The path is run on a scratch canvas just to measure it. The result is the middle and half
    // the size, at least 0.1 each way, so a flat or empty path still has a frame that is not zero.
    const Canvas sheet(1, 1);
    path(sheet.pen());
    double left, top, right, bottom;
    cairo_path_extents(sheet.pen(), &left, &top, &right, &bottom);
    return {(left + right) / 2, (top + bottom) / 2, std::max((right - left) / 2, 0.1),
            std::max((bottom - top) / 2, 0.1)};
}

void Costume::add(const Entry& source, const Mount& mount) {
    static const std::map<std::string, Piece::Kind> kinds = {
        {"shape", Piece::shape}, {"tube", Piece::tube},   {"strand", Piece::strand},
        {"skirt", Piece::skirt}, {"light", Piece::light}, {"trail", Piece::trail}};
    // A nested part comes back to this method through put and addPart, with the mount changed,
    // until just drawable pieces are left.
    if (source.kind == "put") return put(source, mount);
    const auto kind = kinds.find(source.kind);
    if (kind == kinds.end()) throw SourceError(source.place, "unknown piece " + source.kind);
    // A piece on a strand of its own part has the size of the part, but the position of the strand.
    const std::string own = Settings(source).text("on");
    const bool inside = cords.contains(own);
    // The mount's joint replaces the one that the piece names, unless the piece hangs on a strand
    // known here.
    const std::string& on = inside || mount.on.empty() ? own : mount.on;
    const bool moved = !mount.on.empty();
    cairo_matrix_t base = mount.place;
    const double size = growth(base);
    // The end of the strand gives position and direction when painting, so of the mount just the
    // scale is kept; otherwise the part would be moved twice.
    if (inside) cairo_matrix_init_scale(&base, size, size);
    const Entry line =
        moved && kind->second == Piece::strand ? hung(source, mount.place, inside) : source;

    const Settings settings(line), owner(mount.owner);
    Piece piece;
    piece.kind = kind->second;
    // The depth of a light does not depend on the depth of its part.
    piece.depth = settings.number("z");
    if (piece.kind != Piece::light) piece.depth = mount.depth + piece.depth * mount.thickness;
    // A piece on a strand needs no joint, because place looks at the cord first. The 0 is just a
    // valid index.
    if (const auto cord = cords.find(on); cord != cords.end()) {
        piece.cord = cord->second;
        piece.joint = 0;
    } else {
        piece.joint = static_cast<size_t>(rig.find(on));
    }
    if (piece.kind == Piece::shape) {
        const Path path = both(remembered(settings.text("path")), ovals(settings.numbers("oval")));
        // The mount is applied once, here, so painting needs just the matrix of the joint or
        // strand. The frame is measured afterwards, in the same coordinates.
        piece.path = moved ? placed(path, base) : path;
        piece.frame = frameOf(piece.path);
    }
    piece.matter = matterOf(settings.text("colour"));
    piece.colour = colourOf(line, owner, settings.text("colour", "aura"));
    piece.end = settings.has("end") ? colourOf(line, owner, settings.text("end")) : piece.colour;
    piece.widths = settings.numbers("width", {8});
    // For tubes and strands this is a range of their length, the whole by default. For lights and
    // trails it is a spot, which is why those two are converted by the mount below.
    piece.from = settings.spot(
        "from", piece.kind == Piece::tube || piece.kind == Piece::strand ? Spot{0, 1} : Spot{});
    piece.to = settings.spot("to");
    if (piece.kind == Piece::light || piece.kind == Piece::trail) {
        piece.from = applied(base, piece.from);
        piece.to = applied(base, piece.to);
        piece.widths[0] *= size;
    }
    piece.line = settings.number("line") * size;
    piece.shade = settings.number("shade", 2.6) * size;
    piece.round = settings.number("round", piece.kind == Piece::tube ? 0 : 1);
    piece.pearls = static_cast<int>(settings.number("pearls"));
    piece.opacity = settings.number("opacity", 1);
    piece.glow = settings.number("glow") * size;
    piece.flat = settings.number("flat") != 0;
    // A trail is a flash by nature: it is hidden unless the moment has a trail.
    piece.flash = settings.number("flash") != 0 || piece.kind == Piece::trail;
    piece.faces = settings.text("when", owner.text("when"));
    // This is the index that the next strand will get. A skirt adds two, so its back edge has this
    // index and its front edge the one after it.
    piece.hanging = hanging.size();
    if (piece.kind == Piece::strand) {
        // Just a named strand can carry other pieces, and only pieces that come after it in the
        // part.
        if (!line.name.empty()) cords[line.name] = static_cast<int>(hanging.size());
        hanging.emplace_back(settings, static_cast<int>(piece.joint));
    } else if (piece.kind == Piece::skirt) {
        // The back and the front edge hang like two strands.
        for (const double side : {-1.0, 1.0}) {
            // Both edges come from the same line, with opposite offset and angle: width 20 and
            // flare 12 give -10 and -12 for the back, 10 and 12 for the front. Both need the same
            // number of links, because paintSkirt pairs their spots by index.
            Entry edge = line;
            edge.fields.emplace_back("at", std::to_string(piece.widths[0] / 2 * side) + "," +
                                               std::to_string(settings.spot("at").y));
            edge.fields.emplace_back("angle", std::to_string(settings.number("flare", 12) * side));
            edge.fields.emplace_back("links", "4");
            hanging.emplace_back(Settings(edge), static_cast<int>(piece.joint));
        }
    }
    pieces.push_back(std::move(piece));
}

cairo_matrix_t Costume::place(const Piece& piece, const Moment& moment) const {
    if (piece.cord < 0) return moment.posture.places[piece.joint];
    const std::vector<Spot>& spots = hanging[static_cast<size_t>(piece.cord)].spots();
    // The last link sets the direction, so what hangs at the end swings along. A link that points
    // straight down gives no rotation.
    const Spot end = spots.back(), way = end - spots[spots.size() - 2];
    cairo_matrix_t place;
    cairo_matrix_init_translate(&place, end.x, end.y);
    cairo_matrix_rotate(&place, std::atan2(-way.x, way.y));
    return place;
}

void Costume::paint(Relief& relief, const Piece& piece, const Moment& moment) const {
    if (piece.kind == Piece::skirt) return paintSkirt(relief, piece, moment);
    Canvas& canvas = relief.colours();
    Path path;
    std::vector<Spot> line;
    cairo_matrix_t mounted;
    // The form holds a pointer to mounted, which is therefore declared outside the branch, so that
    // it still exists when the relief is laid.
    Relief::Form form = {piece.matter, piece.shade, nullptr, piece.frame};
    if (piece.kind == Piece::shape) {
        mounted = place(piece, moment);
        form.place = &mounted;
        path = placed(piece.path, mounted);
    } else {
        // A limb has three spots: its start, its bend and its end. The midpoints of both bones are
        // added so that the curve stays near the bones and rounds off just around the bend.
        const auto& limb = moment.posture.limbs[piece.joint];
        line = piece.kind == Piece::strand ? smooth(hanging[piece.hanging].spots(), 3)
                                           : smooth({limb[0], (limb[0] + limb[1]) * 0.5, limb[1],
                                                     (limb[1] + limb[2]) * 0.5, limb[2]},
                                                    4);
        path = piece.pearls > 0 ? pearlsOn(line, piece)
                                : tube(line, piece.widths, piece.from, piece.round);
    }
    // A piece with a line width is drawn as a stroke, without filling, relief or folds.
    if (piece.line > 0) {
        canvas.stroke(path, piece.line, piece.colour.fade(piece.opacity));
        return;
    }
    // The extents are measured where the piece now stands, so its gradient runs from its top to
    // its bottom on the picture, however the limb is turned.
    cairo_new_path(canvas.pen());
    path(canvas.pen());
    double left, top, right, bottom;
    cairo_path_extents(canvas.pen(), &left, &top, &right, &bottom);
    const Paint paint =
        Paint::down(top, bottom, {piece.colour.fade(piece.opacity), piece.end.fade(piece.opacity)});
    if (piece.flat)
        canvas.fill(path, paint);
    else
        relief.lay(path, paint, piece.colour, form);
    // Folds and locks belong to a shaded, solid surface, and they are drawn after it because they
    // lie on top.
    if (piece.shade <= 0 || piece.flat || piece.pearls > 0) return;
    if (piece.kind == Piece::strand) drawLocks(canvas, piece, line);
    if (piece.kind == Piece::tube && piece.matter == Matter::cloth)
        drawCreases(canvas, piece, line);
}

/** A string of pearls in place of a solid strand. */
Path Costume::pearlsOn(const std::vector<Spot>& line, const Piece& piece) {
    // Each pearl sits in the middle of its own section: 4 pearls lie at 0.125, 0.375, 0.625 and
    // 0.875, and none at the very ends.
    std::vector<Spot> spots;
    for (int number = 0; number < piece.pearls; ++number)
        spots.push_back(along(line, (number + 0.5) / piece.pearls));
    const double radius = piece.widths[0] / 2;
    return [=](cairo_t* pen) {
        for (const Spot& spot : spots) disc(spot.x, spot.y, radius)(pen);
    };
}

/** A sleeve or a trouser leg gathers at the bend of the limb, more on its inner side. */
void Costume::drawCreases(Canvas& canvas, const Piece& piece, const std::vector<Spot>& line) const {
    constexpr double kBroad = 12; // narrower limbs show no folds
    if (*std::max_element(piece.widths.begin(), piece.widths.end()) < kBroad) return;
    // Creases need the bend, at 0.5, and room around it. A tube that starts after 0.1 or ends
    // before 0.7 is too short for that.
    if (piece.from.x > 0.1 || piece.from.y < 0.7) return; // a cuff
    const Colour dark = inkOf(piece.colour).fade(0.5), light = piece.colour.mix(white, 0.5);
    const auto fold = [&](double from, double to, double side, double reach) {
        const auto at = [&](double share, double aside) {
            const Spot way = heading(line, share);
            return along(line, share) +
                   Spot{way.y, -way.x} * (aside * widthAt(piece.widths, share) / 2);
        };
        // A crease starts close to the edge and runs inward with a kink in the middle. The tip may
        // cross the centre line: with side 1 and reach -0.1 it ends just beyond it.
        const Spot root = at(from, side * 0.94), middle = at((from + to) / 2, side * 0.4),
                   tip = at(to, side * reach), lift = {0.5, -1};
        // The light line is shifted up a little and drawn first, so the dark one stays whole where
        // they overlap. The parameter line hides the function of that name, hence the "::".
        canvas.stroke(
            both(::line(root.x + lift.x, root.y + lift.y, middle.x + lift.x, middle.y + lift.y),
                 ::line(middle.x + lift.x, middle.y + lift.y, tip.x, tip.y)),
            0.8, light.fade(0.35));
        canvas.stroke(both(::line(root.x, root.y, middle.x, middle.y),
                           ::line(middle.x, middle.y, tip.x, tip.y)),
                      1, dark);
    };
    // Two creases meet near the bend on one side, and the two on the other side keep away from it.
    fold(0.44, 0.54, 1, -0.1);
    fold(0.54, 0.62, 1, 0.1);
    fold(0.3, 0.42, -1, 0.1);
    fold(0.66, 0.76, -1, 0);
}

/** Hair falls in locks with a glossy spot, and broad cloth in folds. */
void Costume::drawLocks(Canvas& canvas, const Piece& piece, const std::vector<Spot>& line) const {
    const double widest = *std::max_element(piece.widths.begin(), piece.widths.end());
    const bool hair = piece.matter == Matter::hair;
    // Narrow strands have no room for separate lines; hair gets them from width 9, other matter
    // from 17.
    if (widest < (hair ? 9 : 17)) return;
    const Colour dark = inkOf(piece.colour).fade(0.6), light = piece.colour.mix(white, 0.45);
    // Locks further from the centre start a little lower: 0.202 for 0.42, but 0.165 for -0.05.
    for (const double aside : {0.42, -0.05, -0.5})
        canvas.stroke(inside(line, piece.widths, {0.16 + 0.1 * std::abs(aside), 0.86}, aside), 1.1,
                      dark);
    // The three highlights together form a slanted band: the one at 0.66 begins at 0.16 of the
    // length, the one at -0.28 at 0.217.
    if (hair)
        for (const double aside : {0.66, 0.2, -0.28})
            canvas.stroke(
                inside(line, piece.widths, {0.2 - 0.06 * aside, 0.4 - 0.08 * aside}, aside), 1.7,
                light.fade(0.5));
    else
        canvas.stroke(inside(line, piece.widths, {0.2, 0.95}, 0.2), 1.8, light.fade(0.25));
}

void Costume::paintSkirt(Relief& relief, const Piece& piece, const Moment& moment) const {
    // These are copies, so the push of the legs shapes the picture but does not feed back into the
    // movement of the strands.
    std::vector<Spot> back = hanging[piece.hanging].spots(),
                      front = hanging[piece.hanging + 1].spots();
    // The legs push the skirt outward.
    for (size_t number = 0; number < rig.joints().size(); ++number) {
        if (rig.joints()[number].kind != Joint::leg) continue;
        const auto& leg = moment.posture.limbs[number];
        // Link 0 is left out, so the waist stays where the joint holds it.
        for (size_t link = 1; link < back.size(); ++link)
            for (int bone = 0; bone < 2; ++bone) {
                const Spot upper = leg[static_cast<size_t>(bone)],
                           lower = leg[static_cast<size_t>(bone) + 1];
                // Finds where the bone crosses the height of the front spot. The minimum of 0.5
                // avoids a division by zero for a level bone, and bones that do not reach this
                // height are skipped.
                const double share = (front[link].y - upper.y) / std::max(lower.y - upper.y, 0.5);
                if (share < 0 || share > 1) continue;
                const double x = upper.x + (lower.x - upper.x) * share;
                // Each edge keeps at least 6 units away from the bone. For a bone from (2, 0) to
                // (10, 20) and a front spot at height 10, x is 6: the front goes to 12 or more,
                // the back to 0 or less.
                front[link].x = std::max(front[link].x, x + 6);
                back[link].x = std::min(back[link].x, x - 6);
            }
    }
    const std::vector<Spot> one = smooth(back, 3), other = smooth(front, 3);
    const Spot hem = (one.back() + other.back()) * 0.5;
    const double sag = 4;
    const Path path = [&](cairo_t* pen) {
        cairo_move_to(pen, one[0].x, one[0].y);
        for (const Spot& spot : one) cairo_line_to(pen, spot.x, spot.y);
        // Both control points lie below the hem by the sag, so the middle of the hem hangs 3/4 of
        // it, 3 units, lower.
        cairo_curve_to(pen, one.back().x * 0.6 + hem.x * 0.4, hem.y + sag,
                       other.back().x * 0.6 + hem.x * 0.4, hem.y + sag, other.back().x,
                       other.back().y);
        for (auto spot = other.rbegin(); spot != other.rend(); ++spot)
            cairo_line_to(pen, spot->x, spot->y);
        cairo_close_path(pen);
    };
    relief.lay(path, Paint::down(one[0].y, hem.y, {piece.colour, piece.end}), piece.colour,
               {piece.matter, piece.shade});
    Canvas& canvas = relief.colours();
    cairo_t* pen = canvas.pen();
    // The clip keeps folds and border within the outline. It would also cut off later drawing on
    // this canvas, so it has to end with the cairo_restore below.
    cairo_save(pen);
    cairo_new_path(pen);
    path(pen);
    cairo_clip(pen);
    // A spot on the cloth: from the waist (0) to the hem (1), and from the back to the front.
    const auto on = [&](double down, double share) {
        // The row is valid for both edges, since they have equally many points.
        const double place = down * static_cast<double>(one.size() - 1);
        const size_t row = std::min(static_cast<size_t>(place), one.size() - 2);
        const double part = place - static_cast<double>(row);
        const Spot left = one[row] + (one[row + 1] - one[row]) * part,
                   right = other[row] + (other[row + 1] - other[row]) * part;
        // The added drop is the same cubic as the hem curve: halfway across the hem it gives 3 * 4
        // * 0.25 = 3. It fades to nothing at the waist, so the border follows the hem and folds
        // bend with it.
        return left + (right - left) * share + Spot{0, 3 * sag * share * (1 - share) * down};
    };
    for (const double fold : {0.16, 0.36, 0.57, 0.79}) {
        // The tops lie nearer the middle than the bottoms, so the folds fan out: the fold at 0.16
        // starts at 0.18.
        const double lean = (fold - 0.5) * 0.06;
        canvas.fill(
            [&](cairo_t* target) {
                const Spot top = on(0.12, fold - lean), left = on(1, fold - 0.06),
                           right = on(1, fold + 0.035);
                cairo_move_to(target, top.x, top.y);
                // The wedge goes 1 unit past the hem so that no gap shows there; the clip trims
                // the rest.
                cairo_line_to(target, left.x, left.y + 1);
                cairo_line_to(target, right.x, right.y + 1);
                cairo_close_path(target);
            },
            inkOf(piece.colour).fade(0.55));
        const Spot top = on(0.25, fold + 0.06), end = on(1, fold + 0.1);
        canvas.stroke(::line(top.x, top.y, end.x, end.y), 1.5,
                      piece.colour.mix(white, 0.4).fade(0.5));
    }
    if (piece.line > 0) {
        // The border: a broad band and a thin one, with stitches between them if there is room.
        const Colour trim = colourOf({}, figure, "trim");
        const double length = hem.y - one[0].y;
        const auto border = [&](double above) {
            return [&, above](cairo_t* target) {
                for (int step = 0; step <= 12; ++step) {
                    // The distance above the hem is turned into a share of the height. The minimum
                    // of 1 prevents a division by zero when the skirt is blown level.
                    const Spot spot = on(1 - above / std::max(length, 1.0), step / 12.0);
                    cairo_line_to(target, spot.x, spot.y);
                }
            };
        };
        // The dark band is wider and comes first, so it shows as an edge around the trim.
        canvas.stroke(border(0.7), piece.line + 0.8, inkOf(trim));
        canvas.stroke(border(0.2), piece.line, trim);
        // The stitches at 5.4 and the thin band at 8.6 above the hem need height, so a short skirt
        // gets just the broad band.
        if (length > 22) {
            for (int stitch = 0; stitch < 7; ++stitch) {
                const Spot spot = on(1 - 5.4 / length, (stitch + 0.5) / 7);
                canvas.fill(star(spot.x, spot.y, 1.7, 0.9, 4), trim.mix(white, 0.25));
            }
            canvas.stroke(border(8.6), 0.9, trim);
        }
    }
    cairo_restore(pen);
}

void Costume::paintLight(Canvas& canvas, const Piece& piece, const Moment& moment) const {
    Spot spot = applied(place(piece, moment), piece.from);
    double radius = piece.widths[0];
    if (piece.kind == Piece::strand) {
        const std::vector<Spot>& spots = hanging[piece.hanging].spots();
        // A glowing strand is lit from its middle spot, with the glow as radius, instead of from
        // its joint.
        spot = spots[spots.size() / 2];
        radius = piece.glow;
    }
    const double strength = piece.opacity * (piece.flash ? moment.trail : 1);
    canvas.fill(disc(spot.x, spot.y, radius),
                Paint::around(spot.x, spot.y, radius,
                              {piece.colour.mix(white, 0.5).fade(strength),
                               piece.colour.fade(0.5 * strength),
                               piece.colour.fade(0.16 * strength), piece.colour.fade(0)}));
}

/** The trace of a weapon in the air. */
void Costume::paintTrail(Canvas& canvas, const Piece& piece, const Moment& moment) const {
    const auto& past = moment.past;
    if (past.empty()) return;
    const std::shared_ptr<cairo_pattern_t> mesh(cairo_pattern_create_mesh(), cairo_pattern_destroy);
    const auto fresh = [&](size_t age) {
        // Age 0 is the newest posture and gets 1, the oldest gets 0. With a single posture the
        // loop below does not run, so this never divides by zero.
        return 1 - static_cast<double>(age) / static_cast<double>(past.size() - 1);
    };
    for (size_t age = 0; age + 1 < past.size(); ++age) {
        const auto at = [&](size_t when, bool tip) {
            // The older the trace, the shorter it is: only the part near the tip remains.
            const Spot root =
                piece.from + (piece.to - piece.from) * (0.3 + 0.55 * (1 - fresh(when)));
            return applied(past[when].places[piece.joint], tip ? piece.to : root);
        };
        // One patch spans two neighbouring postures. The corners go around it: 0 and 1 belong to
        // the younger one, 2 and 3 to the older, 1 and 2 are at the tip. The colours below depend
        // on this order.
        const Spot corners[] = {at(age, false), at(age, true), at(age + 1, true),
                                at(age + 1, false)};
        cairo_mesh_pattern_begin_patch(mesh.get());
        cairo_mesh_pattern_move_to(mesh.get(), corners[0].x, corners[0].y);
        // Three lines are enough, because ending the patch closes its fourth side.
        for (const int corner : {1, 2, 3})
            cairo_mesh_pattern_line_to(mesh.get(), corners[corner].x, corners[corner].y);
        for (unsigned corner = 0; corner < 4; ++corner) {
            const double young = fresh(corner < 2 ? age : age + 1);
            const bool tip = corner == 1 || corner == 2;
            const Colour tone = piece.colour.mix(white, (tip ? 0.6 : 0) * young);
            // The opacity falls with age and is 0.3 as strong at the inner end. Neighbouring
            // patches share these values at their common edge, so no seam shows.
            cairo_mesh_pattern_set_corner_color_rgba(
                mesh.get(), corner, tone.red, tone.green, tone.blue,
                std::pow(young, 1.2) * (tip ? 1 : 0.3) * moment.trail);
        }
        cairo_mesh_pattern_end_patch(mesh.get());
    }
    // The trace gets canvases of its own, so blurring does not touch what is already painted. A
    // wide, blurred copy goes below the sharper one as its shine.
    Canvas air = canvas.blank();
    cairo_set_source(air.pen(), mesh.get());
    cairo_paint(air.pen());
    Canvas shine = air.blank();
    shine.draw(air);
    blur(shine, 5);
    blur(air, 0.7);
    canvas.draw(shine, 0.8);
    canvas.draw(air);
}

/** A face has one or more words, and shows the pieces that have any of them in `when`. */
static bool shows(const std::string& face, const std::string& when) {
    std::istringstream words(face);
    // A word matches anywhere in the text of "when", so one word must not be contained in another
    // unless both should match. An empty face shows none of the pieces that have a "when".
    for (std::string word; std::getline(words, word, ',');)
        if (when.find(word) != std::string::npos) return true;
    return false;
}

void Costume::paint(Canvas& canvas, const Moment& moment) const {
    Relief relief(canvas);
    const auto seen = [&](const Piece& piece) {
        return (!piece.flash || moment.trail > 0.01) &&
               (piece.faces.empty() || shows(moment.face, piece.faces));
    };
    for (const Piece& piece : pieces) {
        if (!seen(piece)) continue;
        if (piece.kind == Piece::light && piece.depth < 0) paintLight(canvas, piece, moment);
        if (piece.kind == Piece::trail) paintTrail(canvas, piece, moment);
        // This counts on the solid kinds standing before light in the enumeration. Back lights and
        // trails go straight to the canvas, so the figure, which is laid on it later, covers them.
        if (piece.kind < Piece::light) paint(relief, piece, moment);
    }
    // Front and back lights alike shine on the relief, 1.8 times as far as their own radius. This
    // has to wait until all solid pieces are laid.
    std::vector<Relief::Lamp> lamps;
    for (const Piece& piece : pieces)
        if (piece.kind == Piece::light && seen(piece)) {
            const Spot spot = applied(place(piece, moment), piece.from);
            lamps.push_back({spot.x, spot.y, 1.8 * piece.widths[0], piece.colour,
                             piece.opacity * (piece.flash ? moment.trail : 1)});
        }
    Canvas& body = relief.lit(lamps);
    double scale = 1, none = 0;
    // The edges below are measured in pixels, so this finds how many one unit of the figure takes.
    cairo_user_to_device_distance(canvas.pen(), &scale, &none);

    const Canvas::Area area = body.painted(0);
    // The figure is cut out to the painted area, so the effects below need not process the whole
    // canvas. An empty figure still gets a canvas of 1 by 1.
    Canvas figurine(std::max(area.right - area.left, 1), std::max(area.bottom - area.top, 1));
    figurine.draw(body, 1, -area.left, -area.top);

    // A soft dark edge makes the figure stand out against any background.
    Canvas silhouette = figurine.blank();
    silhouette.cover(night);
    silhouette.keepInside(figurine);
    const double far = contour * scale;
    // Eight faint copies, 45 degrees apart, make a ring, and the figure drawn later hides their
    // inner part. Offsets are rounded to half pixels: contour 1.1 at scale 2 is 2.2 pixels, which
    // becomes 2 to the side.
    for (int side = 0; side < 8; ++side)
        canvas.draw(silhouette, 0.28, area.left + std::round(far * std::cos(side * 0.7854) * 2) / 2,
                    area.top + std::round(far * std::sin(side * 0.7854) * 2) / 2);

    // The lanterns behind the figure, and its own aura, light its right edge.
    Canvas rim = figurine.blank();
    rim.cover(aura.mix(0xffc07a, 0.45).mix(white, 0.2));
    rim.keepInside(figurine);
    // Cutting with the figure moved left and down leaves a thin strip along its right and upper
    // edges.
    rim.keepOutside(figurine, -1.25 * scale, 0.75 * scale);
    figurine.draw(rim, 0.75);
    // The opacity applies to the finished figure as a whole, so pieces that lie below others do
    // not show through when it is faded.
    canvas.draw(figurine, figure.number("opacity", 1), area.left, area.top);
    // Glows and front lights come last, so the figure and its dark edge do not dim them.
    for (const Piece& piece : pieces)
        if ((piece.glow > 0 || (piece.kind == Piece::light && piece.depth >= 0)) && seen(piece))
            paintLight(canvas, piece, moment);
}
