/*
 * Turns the entry of an effect into a film by painting its layers anew for one picture after the
 * other. A Layer converts the moment of the picture into its share of its own life, and its kind
 * selects the method that paints it. The layers of a picture share three canvases: light that adds
 * up on black, opaque parts behind it and parts in front. These are merged at the end, after the
 * light has received its bloom and its transparency. No state passes from picture to picture;
 * random shapes come from a seed that stays with the layer, so their draws have to keep their
 * order.
 */
#include "tools/figures/effect.h"

#include "tools/figures/brush.h"
#include "tools/painting/effects.h"
#include "tools/painting/noise.h"
#include "tools/painting/paths.h"
#include "tools/painting/trigrams.h"

#include <algorithm>
#include <cmath>
#include <numbers>

using namespace palette;

/** Paints a piece with an ink line around it, light from the upper left and a shadow at the lower
 *  right. */
static void lay(Canvas& canvas, const Path& path, const Paint& paint, const Colour& colour,
                double shade) {
    cairo_t* pen = canvas.pen();
    // The fill that follows covers the inner half of this stroke, so an opaque piece keeps an ink
    // line of width 1 around it. Stroking after the fill would eat into the piece.
    canvas.stroke(path, 2, colour.mix(night, 0.74));
    canvas.fill(path, paint);
    if (shade <= 0) return;
    // The path functions append to the current path of the pen, so leftovers have to go first. The
    // new path serves twice: it is measured here and becomes the clip below.
    cairo_new_path(pen);
    path(pen);
    double left, top, right, bottom;
    cairo_path_extents(pen, &left, &top, &right, &bottom);
    // Subtracts a shifted copy of the shape from the piece, which leaves its edge.
    const auto outside = [&](double x, double y) {
        // Puts the shifted shape and a slightly larger rectangle into one path. With the even-odd
        // rule their overlap counts twice and stays empty, so what is filled is the rectangle
        // without the shape. cairo_restore resets the translation but keeps the path, which is why
        // the rectangle isn't shifted.
        return [=, &path](cairo_t* target) {
            cairo_save(target);
            cairo_translate(target, x, y);
            path(target);
            cairo_restore(target);
            cairo_rectangle(target, left - 1, top - 1, right - left + 2, bottom - top + 2);
        };
    };
    cairo_save(pen);
    // Clipping uses the fill rule that is set at this moment, so it comes before the change to
    // even-odd. It also keeps the two fills below within the piece, and the restore at the end
    // removes both clip and rule.
    cairo_clip(pen);
    cairo_set_fill_rule(pen, CAIRO_FILL_RULE_EVEN_ODD);
    // With a shade of 2.4 the copy moves 2.4 to the left and 2.88 up, which leaves a dark strip at
    // the lower right. The next line shifts it by 0.84 and 1.08 the other way, for a thinner
    // bright strip at the upper left.
    canvas.fill(outside(-shade, -shade * 1.2), colour.mix(Colour(0x1a1440), 0.62).fade(0.5));
    canvas.fill(outside(shade * 0.35, shade * 0.45), white.fade(0.26));
    cairo_restore(pen);
}

namespace {

constexpr double pi = std::numbers::pi;
constexpr double kGround = 0.36; // height of a circle that lies on the ground

// Starts fast and slows down towards 1: a share of 0.5 already gives 0.875. The clamp lets callers
// multiply the share to finish early, so eased(share * 9) rests at 1 from a ninth of the life on,
// and a negative share gives 0.
double eased(double share) {
    const double left = 1 - std::clamp(share, 0.0, 1.0);
    return 1 - left * left * left;
}

// The range can fall as well as rise: {4, 1} at 0.5 gives 2.5. The share isn't clamped here, so a
// value outside 0 to 1 leads beyond the range.
double between(Spot range, double share) {
    return range.x + (range.y - range.x) * share;
}

/** Paints each pixel in the colour that belongs to its place, seen by the pen of the canvas. The
 *  function gets the place and what was painted there. */
template <typename ColourAt>
void colourEach(Canvas& canvas, const ColourAt& colourAt) {
    // The inverse of the pen's matrix leads from a pixel back to the units in which the effect is
    // described, so it has to be invertible. Adding 0.5 below takes the centre of the pixel
    // instead of its corner.
    cairo_matrix_t toPlace;
    cairo_get_matrix(canvas.pen(), &toPlace);
    cairo_matrix_invert(&toPlace);
    canvas.eachPixel([&](int column, int row, uint32_t& pixel) {
        double x = column + 0.5, y = row + 0.5;
        cairo_matrix_transform_point(&toPlace, &x, &y);
        pixel = toPixel(colourAt(Spot{x, y}, pixel));
    });
}

/** One moment of one layer of an effect. */
class Layer {
public:
    /** `shining` gets the light, which is added to the picture. `covering` gets opaque parts behind
     *  the light, `first` those in front of it. */
    Layer(Canvas& shining, Canvas& covering, Canvas& first, const Entry& source, uint32_t chances,
          double moment, bool loop)
        : light(shining), solid(covering), front(first), entry(source), line(source), seed(chances),
          again(loop) {
        // Maps the moment of the film to the life of this layer: a life from 0.25 to 0.75 has a
        // share of 0.5 at moment 0.5 and of -0.3 at moment 0.1. The two ends must differ, because
        // their distance is the divisor.
        const Spot life = line.spot("life", {0, 1});
        share = (moment - life.x) / (life.y - life.x);
        colour = colourOf(entry, line, line.text("colour", "white"));
        // Without an end colour both are the same, so mixing them changes nothing and the methods
        // needn't ask whether there is one.
        end = line.has("end") ? colourOf(entry, line, line.text("end")) : colour;
        at = line.spot("at");
    }

    // Outside its life a layer leaves the canvases as they are, so the methods below can rely on a
    // share from 0 to 1. This test comes before the kind is looked at, so an unknown kind is
    // reported at a moment when the layer is alive.
    void paint() {
        if (share < 0 || share > 1) return;
        if (entry.kind == "glow")
            glow();
        else if (entry.kind == "ring")
            ring();
        else if (entry.kind == "bits")
            bits();
        else if (entry.kind == "arc")
            arc();
        else if (entry.kind == "bolt")
            bolt();
        else if (entry.kind == "rune")
            rune();
        else if (entry.kind == "spikes")
            spikes();
        else if (entry.kind == "tongues")
            tongues();
        else if (entry.kind == "patch")
            patch();
        else if (entry.kind == "cracks")
            cracks();
        else if (entry.kind == "cut")
            cut();
        else if (entry.kind == "rays")
            rays();
        else if (entry.kind == "band")
            band();
        else if (entry.kind == "sign")
            sign();
        else if (entry.kind == "dusk")
            dusk();
        else if (entry.kind == "thing")
            thing();
        else
            throw SourceError(entry.place, "unknown layer " + entry.kind);
    }

private:
    /** The opacity: it rises fast and falls slowly; in a loop it only varies a little. */
    double strength(double now) const {
        // With the default fade of 0.5 the force is 0.5 at 0.05, full from 0.1 to 0.5, 0.5 again
        // at 0.75 and 0 at the end. In a loop it swings between 0.6 and 1 times the opacity, in
        // one full wave, so that the end meets the beginning.
        const double most = line.number("opacity", 1);
        if (again) return most * (0.8 + 0.2 * std::sin(now * 2 * pi));
        return most * std::min(now / 0.1, 1.0) *
               std::min((1 - now) / line.number("fade", 0.5), 1.0);
    }

    Colour tone(double now) const { return colour.mix(end, std::clamp(now, 0.0, 1.0)); }

    // The opacity sinks to 0 exactly at the radius, so the disc shows no rim. Radii that are tiny
    // or negative, and light too weak to see, are dropped before anything is painted.
    void shine(Spot spot, double radius, const Colour& tint, double force) {
        if (radius <= 0.2 || force <= 0.005) return;
        light.fill(disc(spot.x, spot.y, radius),
                   Paint::around(spot.x, spot.y, radius,
                                 {tint.mix(white, 0.6).fade(force), tint.fade(0.6 * force),
                                  tint.fade(0.2 * force), tint.fade(0.05 * force), tint.fade(0)}));
    }

    void glow() {
        // In a loop the size swings through one full sine wave between the two ends of its range,
        // so it returns to where it began. Otherwise it grows from the first to the second and
        // slows down.
        const double size =
            again ? between(line.spot("size", {40, 40}), 0.5 + 0.5 * std::sin(share * 2 * pi))
                  : between(line.spot("size", {10, 40}), eased(share));
        cairo_save(light.pen());
        // Moves to the spot before flattening, and then paints at the origin. In the other order
        // the scale would also shrink the distance of the spot from the ground.
        cairo_translate(light.pen(), at.x, at.y);
        cairo_scale(light.pen(), 1, line.number("flat", 1));
        shine({0, 0}, size, tone(share), strength(share));
        cairo_restore(light.pen());
    }

    void ring() {
        const double size = between(line.spot("size", {10, 60}), again ? share : eased(share));
        const double flat = line.number("flat", 1);
        // In a loop the size jumps back to its start when the share wraps around. This force is 0
        // at both ends, which hides the jump.
        const double force = again ? std::sin(share * pi) : strength(share);
        const Path path = oval(at.x, at.y, size, size * flat);
        const double thick = line.number("width", 6) * (again ? 1 : 1 - 0.7 * share);
        // Light is built up from a wide faint stroke, a narrower strong one and a thin white core.
        // Because they are added, the middle is brightest.
        light.stroke(path, thick * 2.4, tone(share).fade(0.3 * force));
        light.stroke(path, thick, tone(share).fade(0.8 * force));
        light.stroke(path, thick * 0.35, white.fade(0.8 * force));
    }

    /** Many small particles, such as sparks, snow, petals or flames. */
    void bits() {
        // Starting from the same seed in each picture gives particle number n the same birth,
        // direction, distance and size throughout the film; only its age changes. The draws in the
        // loop must therefore not depend on the share.
        Chance chance(seed);
        const int count = static_cast<int>(line.number("count", 12));
        const double scatter = line.number("scatter", 0.25), turn = line.number("angle"),
                     spread = line.number("spread", 360), fall = line.number("fall"),
                     spin = line.number("spin"), streak = line.number("streak");
        const Spot area = line.spot("area"), size = line.spot("size", {4, 1}),
                   reach = line.spot("reach", {30, 70});
        const bool covers = line.number("solid") != 0;
        const Path shape = line.has("path") ? remembered(line.text("path")) : Path();
        for (int number = 0; number < count; ++number) {
            const double born = chance.between(0, 1);
            // An even spread uses fixed steps: with a count of 4 and 360 degrees around an angle
            // of 0 the particles fly to -180, -90, 0 and 90 degrees. Otherwise the direction is
            // random within the spread, centred on the angle.
            const double away = (turn + spread * (line.number("even") != 0
                                                      ? static_cast<double>(number) / count - 0.5
                                                      : chance.between(-0.5, 0.5))) *
                                pi / 180;
            const double far = chance.between(reach.x, reach.y), large = chance.between(0.7, 1.2);
            const Spot start =
                at + Spot{area.x * chance.between(-1, 1), area.y * chance.between(-1, 1)};
            const double tilt = chance.between(0, 360);
            // In a loop the births shift the phase, and a share of 1 equals 0, so the film closes.
            // Otherwise they delay the start: with a scatter of 0.25 the earliest particle lives
            // from 0 to 0.75 and the latest from 0.25 to 1. The scatter has to stay below 1.
            double age =
                again ? std::fmod(share + born, 1.0) : (share - born * scatter) / (1 - scatter);
            // Skipping is possible from here on, because the random numbers of this particle have
            // been drawn. An earlier exit would hand them to the next one, which would then jump
            // between pictures.
            if (age < 0 || age > 1) continue;
            // The place at a certain age, as a function so that the streak can also ask for an
            // earlier one. The fall grows with the square of the age, like gravity, and reaches
            // its full value at the end of the life.
            const auto where = [&](double when) {
                const double gone = far * (again ? when : eased(when));
                // An angle of 0 points up.
                return start +
                       Spot{std::sin(away) * gone, -std::cos(away) * gone + fall * when * when};
            };
            const Spot spot = where(age);
            const double grown = between(size, age) * large;
            // Each particle rises and fades by its own age, in the first tenth and the last 40
            // percent, so the force of the whole layer isn't used here.
            const double force = line.number("opacity", 1) * std::min(age / 0.1, 1.0) *
                                 std::min((1 - age) / 0.4, 1.0);
            if (grown <= 0) continue;
            if (streak > 0) {
                // The tail is where the particle was a little earlier: a streak of 2 looks back by
                // 0.12 of its life. A young particle has its tail at its starting point.
                const Spot tail = where(std::max(age - 0.06 * streak, 0.0));
                light.stroke(::line(tail.x, tail.y, spot.x, spot.y), grown * 2,
                             tone(age).fade(0.35 * force));
                light.stroke(::line(tail.x, tail.y, spot.x, spot.y), grown * 0.8,
                             tone(age).mix(white, 0.6).fade(force));
            } else if (shape) {
                // With `point` the shape is turned to its direction of departure. Otherwise it
                // starts at a random tilt and tumbles by `spin` degrees during its life.
                const double degrees =
                    line.number("point") != 0 ? away * 180 / pi : tilt + spin * age;
                const Path placed = moved(shape, spot.x, spot.y, grown, degrees);
                // An opaque shape is at full cover from a force of 0.625 on, since 0.625 * 1.6 is
                // 1, so it stays solid for longer than a shining one. The latter gets a weak halo
                // of 12 times its size instead.
                if (covers)
                    lay(solid, placed, tone(age).fade(std::min(force * 1.6, 1.0)), tone(age), 1.4);
                else {
                    light.fill(placed, tone(age).fade(0.85 * force));
                    shine(spot, grown * 12, tone(age), 0.3 * force);
                }
            } else {
                shine(spot, grown, tone(age), force);
            }
        }
    }

    /** The trace of a blow: a crescent that follows its front end. Its outer edge is bright;
     *  inwards and backwards it dissolves into streaks. */
    void arc() {
        // Head and tail run over the same range, the tail 0.45 behind. At a share of 0.3 the head
        // is at 0.88 and the tail at 0.17; the head arrives at about 0.59. When the tail has
        // nearly caught up, at about 0.73, the trace is gone.
        const double speed = share * 1.7, head = eased(speed), tail = eased(speed - 0.45);
        if (head - tail < 0.01) return;
        const Spot range = line.spot("angle", {-150, 60});
        // Continuing that example, the range from -150 to 60 gives a start of about -114 degrees
        // and a length of about 150. The length is negative if the range runs backwards, which the
        // code below takes into account.
        const double start = between(range, tail), length = between(range, head) - start;
        const double size = line.number("size", 70), flat = line.number("flat", 0.6),
                     thick = line.number("width", 26) * std::min((head - tail) * 2.2, 1.0),
                     turn = line.number("turn") * pi / 180, force = strength(share);
        Canvas body = solid.blank(), edge = solid.blank();
        const auto crescent = [&](Canvas& sheet, const auto& tint) {
            colourEach(sheet, [&](Spot spot, uint32_t) {
                const Spot way = spot - at;
                // Turns the place back and stretches its height, so that the flattened, tilted
                // ellipse becomes a circle around the origin and can be measured by radius and
                // angle. The flatness must not be 0.
                const double x = way.x * std::cos(turn) + way.y * std::sin(turn),
                             y = (way.y * std::cos(turn) - way.x * std::sin(turn)) / flat;
                const double radius = std::hypot(x, y);
                if (radius > size * 1.05 || radius < size - thick) return Colour(0, 0);
                const double beyond = std::atan2(y, x) * 180 / pi - start;
                const double ahead = length > 0 ? beyond : -beyond;
                // Wraps the angle to 0 to 360 degrees before dividing. With a start of -114 and a
                // length of 150, an angle of 0 is at 0.76 of the trace, while one 10 degrees
                // behind the start becomes 350 / 150 and is rejected as above 1.
                const double along = (ahead - 360 * std::floor(ahead / 360)) / std::abs(length);
                if (along > 1) return Colour(0, 0);
                // The crescent is pointed at both ends and widest at about 0.65 of its length,
                // nearer to the head. The next line measures the depth from 0 at the outer edge to
                // 1 at the inner one; its lower limit avoids a division by 0 at the points.
                const double wide = thick * std::sin(pi * std::pow(along, 1.6));
                return tint(along, (size - radius) / std::max(wide, 0.1), radius);
            });
        };
        crescent(body, [&](double along, double inwards, double radius) {
            // The noise changes quickly with the radius and slowly along the blow, so its grains
            // are drawn out into streaks that follow the movement.
            const double streaks =
                noise(static_cast<float>(radius * 0.3), static_cast<float>(along * 3), seed);
            const double cover = ramp(-0.05, 0.06, inwards) * (1 - ramp(0.1, 1, inwards)) *
                                 ramp(0, 0.6, along) * (0.55 + 0.9 * streaks);
            return colour.mix(end, ramp(0.1, 0.7, inwards)).fade(std::min(cover, 1.0) * force);
        });
        crescent(edge, [&](double along, double inwards, double) {
            // A narrow bell curve just inside the outer edge: full at a depth of 0.08 and down to
            // 0.37 at 0.2. It weakens towards the tail.
            const double bright =
                std::exp(-std::pow((inwards - 0.08) / 0.12, 2)) * ramp(0, 0.7, along);
            return colour.mix(white, 0.8).fade(bright * force);
        });
        (line.number("solid") != 0 ? solid : light).draw(body);
        // The edge shines even if the body was painted as an opaque part.
        light.draw(edge);
    }

    /** A straight cut: it opens from one end to the other and closes again. */
    void cut() {
        constexpr double kOpening = 3; // as often it could open in its time
        const double size = line.number("size", 80),
                     opened = eased(std::min(share * kOpening, 1.0));
        // The width shrinks from the start, while the cut is still opening: a width of 8 is down
        // to about 2.8 at half of its life.
        const double thick = line.number("width", 8) * std::pow(1 - share, 1.5);
        cairo_t* pen = light.pen();
        cairo_save(pen);
        cairo_translate(pen, at.x, at.y);
        cairo_rotate(pen, line.number("turn") * pi / 180);
        const auto slit = [=](double part) {
            return [=](cairo_t* way) {
                // The tip travels from -size to size and the belly stays halfway between the start
                // and the tip: with a size of 80, half opened, the tip is at 0 and the belly at
                // -40. The curve reaches three quarters of the height of its control points.
                const double tip = -size + 2 * size * opened, middle = (tip - size) / 2;
                cairo_move_to(way, -size, 0);
                cairo_curve_to(way, middle, -thick * part, middle, -thick * part, tip, 0);
                cairo_curve_to(way, middle, thick * part, middle, thick * part, -size, 0);
                cairo_close_path(way);
            };
        };
        const double force = strength(share);
        light.fill(slit(2.4), tone(share).fade(0.3 * force));
        light.fill(slit(1.3), tone(share).fade(0.7 * force));
        light.fill(slit(0.6), white.fade(force));
        cairo_restore(pen);
    }

    void bolt() {
        // Changes its path a few times.
        const double jumps = line.number("jumps", 3);
        // The path stays the same within a step and changes with the next: 3 jumps change it at a
        // third and two thirds of the life. The factor keeps a later step of one layer from
        // repeating the path of a layer a few lines below.
        Chance chance(seed + static_cast<uint32_t>(share * jumps) * 77);
        // The light falls from 1 to 0.4 within a step and flashes up again with the new path.
        const double flicker = 1 - 0.6 * std::fmod(share * jumps, 1.0);
        const Spot to = line.spot("to", {0, 0}), way = to - at;
        // A direction across the bolt, of length 1. The lower limit avoids a division by 0 if both
        // ends are the same spot.
        const Spot side = Spot{-way.y, way.x} * (1 / std::max(way.length(), 1.0));
        std::vector<Spot> spots;
        constexpr int parts = 9;
        for (int part = 0; part <= parts; ++part) {
            // The first and the last spot aren't displaced, so the bolt meets its ends exactly.
            const double off =
                part == 0 || part == parts ? 0 : chance.between(-1, 1) * line.number("wild", 14);
            spots.push_back(at + way * (static_cast<double>(part) / parts) + side * off);
        }
        const auto path = [&](cairo_t* pen) {
            // In an empty path cairo_line_to starts a line like cairo_move_to, so the first spot
            // needs no special case.
            for (const Spot& spot : spots) cairo_line_to(pen, spot.x, spot.y);
            // Branches end in the air.
            for (const size_t root : {3u, 6u}) {
                const Spot out = spots[root] + way * 0.16 + side * (root == 3 ? 26 : -24);
                cairo_move_to(pen, spots[root].x, spots[root].y);
                cairo_line_to(pen, out.x, out.y);
            }
        };
        const double thick = line.number("width", 5), force = strength(share) * flicker;
        light.stroke(path, thick * 4, tone(share).fade(0.25 * force));
        light.stroke(path, thick * 1.6, tone(share).fade(0.8 * force));
        light.stroke(path, thick * 0.7, white.fade(force));
    }

    /** A circle of trigrams on the ground. */
    void rune() {
        // Opens from 60 percent to its full size within the first third of its life; in a loop it
        // keeps its size.
        const double size = again ? line.number("size", 60)
                                  : line.number("size", 60) * (0.6 + 0.4 * eased(share * 3));
        const double force = strength(share), flat = line.number("flat", 0.4);
        cairo_t* pen = light.pen();
        cairo_save(pen);
        cairo_translate(pen, at.x, at.y);
        // The circle is drawn in units in which its full radius is 60, with the rings at 58 and
        // 42; this scale brings it to its size and lays it on the ground.
        cairo_scale(pen, size / 60, size / 60 * flat);
        const int signs = static_cast<int>(line.number("count", 8));
        // A loop turns by exactly one petal, 45 degrees with 8 of them, after which the star looks
        // the same and the film can start again. Otherwise it makes a quarter turn.
        const double turn = (again ? 2 * pi / signs : pi / 2) * share;
        const auto draw = [&](const Path& path, double thick) {
            light.stroke(path, thick * 2.6, tone(share).fade(0.25 * force));
            light.stroke(path, thick, tone(share).mix(white, 0.35).fade(force));
        };
        draw(disc(0, 0, 58), 2.6);
        draw(disc(0, 0, 42), 1.6);
        // In a loop only the petals turn, from one to the next, because all signs differ.
        cairo_rotate(pen, turn);
        draw(star(0, 0, 42, 33, signs), 1.4);
        // Takes the turn back before the signs are drawn. Outside a loop it stays, so the signs go
        // round with the petals.
        if (again) cairo_rotate(pen, -turn);
        draw(disc(0, 0, 15), 1.4);
        static const Path halves = outline("M0 -15 C9 -15 9 0 0 0 C-9 0 -9 15 0 15");
        draw(halves, 1.4);
        for (int sign = 0; sign < signs; ++sign) {
            const double angle = 2 * pi * sign / signs;
            // A radius of 50 is the middle between the two outer rings. The extra 90 degrees turn
            // the sign to the centre: at the top, where the angle is 270, the sum is 360 and it
            // stands upright.
            draw(moved(stretched(trigram(sign + 2), 0, 0, 12, 8), 50 * std::cos(angle),
                       50 * std::sin(angle), 1, angle * 180 / pi + 90),
                 1.3);
        }
        cairo_restore(pen);
    }

    /** Ice or stone that comes out of the ground. */
    void spikes() {
        Chance chance(seed);
        const int count = static_cast<int>(line.number("count", 7));
        const double wide = line.number("size", 60), tall = line.number("tall", 70);
        for (int number = 0; number < count; ++number) {
            // Spreads the spikes from -1 to 1; a single one stands in the middle, which also
            // avoids a division by 0. The same value makes the outer ones shorter, later and more
            // slanted.
            const double place = count > 1 ? 2.0 * number / (count - 1) - 1 : 0;
            const double height = tall * (1.1 - 0.6 * std::abs(place)) * chance.between(0.75, 1.15);
            const double late = 0.12 * std::abs(place);
            // A spike needs a fifth of the life to come up, so the middle one stands at 0.2 and
            // the outermost at 0.32. In the last quarter they sink back together.
            const double up = eased((share - late) * 5) * std::clamp((1 - share) / 0.25, 0.0, 1.0);
            if (up <= 0.02) continue;
            const double half = line.number("width", 11) * chance.between(0.8, 1.2);
            const Spot foot = at + Spot{place * wide, chance.between(-3, 5)};
            const Spot top = foot + Spot{place * height * 0.45, -height * up};
            const auto path = [=](cairo_t* pen) {
                cairo_move_to(pen, foot.x - half, foot.y);
                cairo_line_to(pen, top.x - half * 0.3, top.y + height * 0.25 * up);
                cairo_line_to(pen, top.x, top.y);
                cairo_line_to(pen, top.x + half * 0.5, top.y + height * 0.35 * up);
                cairo_line_to(pen, foot.x + half, foot.y);
                cairo_close_path(pen);
            };
            lay(solid, path, Paint::down(top.y, foot.y, {end, colour}), colour, 2.4);
            solid.fill(
                [=](cairo_t* pen) {
                    // The bright left face shares its corners with the outline above, so a change
                    // to one of the two has to be made in the other as well.
                    cairo_move_to(pen, top.x, top.y);
                    cairo_line_to(pen, foot.x - half * 0.1, foot.y);
                    cairo_line_to(pen, foot.x - half, foot.y);
                    cairo_line_to(pen, top.x - half * 0.3, top.y + height * 0.25 * up);
                    cairo_close_path(pen);
                },
                white.fade(0.28));
        }
    }

    /** Flames, water or mist: licks that rise from the ground, melt into each other and come off.
     *  They are hot at the heart and end in another colour. */
    void tongues() {
        Chance chance(seed);
        const int count = static_cast<int>(line.number("count", 7));
        const double wide = line.number("size", 50), tall = line.number("tall", 110),
                     lean = line.number("lean", 0.15), waves = line.number("sway", 1.5);
        Canvas sheet = solid.blank(); // how hot it is at each place
        // Overlapping drops add up their opacity, which lets neighbouring licks melt into one hot
        // area. Colours come later, from the sum.
        cairo_set_operator(sheet.pen(), CAIRO_OPERATOR_ADD);
        for (int number = 0; number < count; ++number) {
            const double place = count > 1 ? 2.0 * number / (count - 1) - 1 : 0;
            const double height = tall * (1.1 - 0.6 * std::abs(place)) * chance.between(0.75, 1.2);
            const double late = chance.between(0, 0.18), phase = chance.between(0, 1);
            const double half = line.number("width", 16) * chance.between(0.85, 1.2);
            // A late lick still ends with the others: its age runs from 0 at its delay to 1 at the
            // end. Before that it is negative, which gives a height of 0 and skips the lick below.
            const double age = (share - late) / (1 - late);
            const double up = eased(age * 3.5), gone = std::clamp((age - 0.5) / 0.5, 0.0, 1.0);
            if (up <= 0.03 || gone >= 0.97) continue;
            const Spot foot = at + Spot{place * (wide + lean * height * gone),
                                        5 * (1 - std::abs(place)) - height * 0.5 * gone};
            const double high = height * up * (1 - 0.6 * gone);
            constexpr int kDrops = 36;
            for (int drop = 0; drop < kDrops; ++drop) {
                const double part = static_cast<double>(drop) / (kDrops - 1);
                // A wave that travels along the lick. It is multiplied by the height below, so the
                // foot stays in place while the tip sways.
                const double bend = std::sin((share * waves + phase + part * 0.7) * 2 * pi);
                const double x = foot.x + place * lean * high * part + bend * half * 0.8 * part,
                             y = foot.y - high * part;
                // The outline of a lick: it bulges at about a quarter of its height and narrows to
                // a tip, where just 0.14 of the half width remains.
                const double round = std::sin(pi * std::pow(0.06 + 0.94 * part, 0.55));
                const double radius = half * (1 - gone * 0.6) * (1.25 * round + 0.14);
                // The heat of a drop is proportional to the distance between drops and inverse to
                // their radius, so a tall lick with sparse drops gets about as hot as a short,
                // dense one. A height of 110 and a radius of 16 give 0.12 at the foot.
                const double heat =
                    std::min(0.62 * high / kDrops / radius, 0.4) * (1 - 0.45 * part) * (1 - gone);
                sheet.fill(
                    disc(x, y, radius),
                    Paint::around(x, y, radius,
                                  {white.fade(heat), white.fade(0.55 * heat), white.fade(0)}));
            }
        }
        colourEach(sheet, [&](Spot spot, uint32_t pixel) {
            if (pixel == 0) return Colour(0, 0);
            // The noise is stretched upwards, and the share shifts it so that the veins rise while
            // the film runs.
            const double veins = cloudNoise(static_cast<float>(spot.x * 0.11),
                                            static_cast<float>(spot.y * 0.03 + share * 5), seed, 2);
            // The topmost byte is the opacity that the drops have added up. The veins vary this
            // heat, from which the colour follows: the end colour where it is cool, then the main
            // one, then nearly white.
            const double heat = (pixel >> 24) / 255.0 * (0.15 + 1.6 * veins);
            return end.mix(colour, ramp(0.12, 0.6, heat))
                .mix(white, 0.85 * ramp(0.55, 1.1, heat))
                .fade(ramp(0.02, 0.36, heat));
        });
        solid.draw(sheet, line.number("opacity", 0.95));
        // A quarter is also added to the light, so that the flames take part in the bloom.
        light.draw(sheet, 0.25);
    }

    /** Something large, made of pieces, that flies to its spots, one after the other. Where it
     *  lands it springs back once. */
    void thing() {
        const std::vector<double> spots = line.numbers("spots", {0, 0, 0});
        const double lands = line.number("lands", 0.3), later = line.number("later", 0.06);
        // The numbers come in threes: x, y and the angle in degrees at rest. An incomplete group
        // at the end is ignored.
        for (size_t number = 0; number + 2 < spots.size(); number += 3) {
            const double age = share - later * static_cast<double>(number) / 3;
            if (age <= 0) continue;
            // Squaring makes the piece accelerate until it lands: halfway through the flight it
            // has covered a quarter of the way. After that, one half wave lifts it by `spring` and
            // puts it down again.
            const double fallen = std::pow(std::min(age / lands, 1.0), 2),
                         after = std::clamp((age - lands) / 0.14, 0.0, 1.0);
            const Spot goal = at + Spot{spots[number], spots[number + 1]};
            const Spot spot = goal + line.spot("from") * (1 - fallen) +
                              Spot{0, -line.number("spring", 8) * std::sin(after * pi)};
            const double large = between(line.spot("size", {1, 1}), fallen),
                         degrees = spots[number + 2] + line.number("turn") * (1 - fallen);
            const double force =
                std::min(age / 0.05, 1.0) * std::clamp((1 - share) / 0.2, 0.0, 1.0);
            // The pieces are joined on a sheet of their own and fade together. Faded one by one,
            // they would show through each other.
            Canvas sheet = solid.blank();
            for (const Entry& part : entry.parts) paintPiece(sheet, part, spot, large, degrees);
            solid.draw(sheet, force);
        }
    }

    static void paintPiece(Canvas& sheet, const Entry& part, Spot spot, double large,
                           double degrees) {
        const Settings piece(part);
        const Colour tint = colourOf(part, piece, piece.text("colour", "white"));
        const Path path = moved(remembered(piece.text("path")), spot.x, spot.y, large, degrees);
        // Here `line` and `flat` select the manner of painting by being present; with `flat` its
        // value plays no role. Widths and shading grow with the size, so the look of the thing
        // doesn't change in flight.
        if (piece.has("line"))
            sheet.stroke(path, piece.number("line") * large, tint);
        else if (piece.has("flat"))
            sheet.fill(path, tint);
        else
            lay(sheet, path, tint, tint, 3 * large);
    }

    /** Darkness with soft edges, which covers what is behind it. */
    void dusk() {
        const Spot size = line.spot("size", {100, 100});
        const double force = line.number("opacity", 0.6);
        cairo_t* pen = solid.pen();
        cairo_save(pen);
        cairo_translate(pen, at.x, at.y);
        // Paints a round gradient that this scale flattens to the wanted height, so the soft edge
        // follows the ellipse. The width must not be 0. The darkness has the same force during its
        // whole life.
        cairo_scale(pen, 1, size.y / size.x);
        solid.fill(disc(0, 0, size.x), Paint::around(0, 0, size.x,
                                                     {colour.fade(force), colour.fade(force),
                                                      colour.fade(0.8 * force), colour.fade(0)}));
        cairo_restore(pen);
    }

    /** What remains on the ground: scorched earth, ice or a puddle. Its edge is torn, and it fades
     *  slowly. */
    void patch() {
        const double size = line.number("size", 80) * (0.5 + 0.5 * eased(share * 9));
        const double force = line.number("opacity", 0.8) * std::min(share / 0.04, 1.0) *
                             std::min((1 - share) / 0.5, 1.0);
        Canvas sheet = solid.blank();
        colourEach(sheet, [&](Spot spot, uint32_t) {
            const Spot way = spot - at;
            // In these units the patch is a circle of radius 1, however large it has grown. The
            // noise uses them too, so its pattern grows with the patch instead of sliding under
            // it.
            const double x = way.x / size, y = way.y / size / kGround;
            const double far = std::hypot(x, y);
            if (far > 1.2) return Colour(0, 0);
            const auto grains = [&](double fine, uint32_t layer) {
                return cloudNoise(static_cast<float>(x * fine), static_cast<float>(y * fine),
                                  seed + layer, 3);
            };
            // The noise tears the edge: with a grain of 0.5 the depth is 0.375 at half the radius,
            // which is fully covered, and -0.125 at the radius itself, which is dry.
            const double depth = 1.25 - far - 0.75 * grains(3.2, 0); // below 0 is dry ground
            const double wear = grains(9, 1);
            return colour.mix(end, ramp(0.1, 0.9, far + 0.5 * wear - 0.2))
                .mix(white, 0.16 * ramp(0.62, 0.75, wear))
                .fade(ramp(0.02, 0.3, depth) * force);
        });
        solid.draw(sheet);
    }

    /** Jagged lines from a point, on the ground or, with `flat=1`, in the air. They glow and cool
     *  down. */
    void cracks() {
        Chance chance(seed);
        const int count = static_cast<int>(line.number("count", 7)), parts = 6;
        const double size = line.number("size", 90), flat = line.number("flat", kGround),
                     wild = line.number("wild", 0.22), thick = line.number("width", 5);
        const double grown = eased(share * 9), force = strength(share);
        for (int number = 0; number < count; ++number) {
            const double start =
                2 * pi * (number + chance.between(-wild, wild)) / count + line.number("turn");
            const double far = size * chance.between(1 - 2 * wild, 1) * grown;
            std::vector<Spot> left, right;
            for (int part = 0; part <= parts; ++part) {
                const double along = static_cast<double>(part) / parts,
                             angle = start + chance.between(-wild, wild) * (part > 0);
                const Spot way{std::cos(angle), std::sin(angle) * flat};
                // A crack is `width` wide at its root and runs out to a point. The spots on both
                // sides lie across its direction.
                const double half = thick * (1 - along) * 0.5;
                left.push_back(at + way * (far * along) + Spot{-way.y, way.x} * half);
                right.push_back(at + way * (far * along) - Spot{-way.y, way.x} * half);
            }
            const auto path = [&](cairo_t* pen) {
                for (const Spot& spot : left) cairo_line_to(pen, spot.x, spot.y);
                // Goes out along one side and back along the other in reverse, so the outline
                // doesn't cross itself. The test comes before the decrement, because the unsigned
                // index can't go below 0.
                for (size_t spot = right.size(); spot-- > 0;)
                    cairo_line_to(pen, right[spot].x, right[spot].y);
                cairo_close_path(pen);
            };
            if (line.number("solid", 1) != 0) solid.stroke(path, 3.5, end.fade(0.8 * force));
            light.stroke(path, 3, tone(share * 0.6).fade(0.35 * force));
            light.fill(path, tone(share * 0.8).mix(white, 0.5 * (1 - share)).fade(force));
        }
    }

    /** Wedges of light around a point, long and short in turn. */
    void rays() {
        const int count = static_cast<int>(line.number("count", 12));
        const double size = between(line.spot("size", {40, 100}), eased(share * 2));
        // A width of 1 would make the wedges touch. With 12 rays and 0.5 each covers 15 of its 30
        // degrees.
        const double force = strength(share), half = pi / count * line.number("width", 0.5);
        cairo_save(light.pen());
        cairo_translate(light.pen(), at.x, at.y);
        cairo_scale(light.pen(), 1, line.number("flat", 1));
        for (int number = 0; number < count; ++number) {
            const double angle = 2 * pi * number / count + line.number("spin") * share * pi / 180;
            // Long and short alternate all the way round if the count is even; with an odd one two
            // long rays meet.
            const double length = number % 2 ? size * 0.72 : size;
            light.fill(
                [=](cairo_t* pen) {
                    cairo_move_to(pen, 0, 0);
                    cairo_arc(pen, 0, 0, length, angle - half, angle + half);
                    cairo_close_path(pen);
                },
                Paint::around(0, 0, length,
                              {colour.fade(force), colour.mix(end, 0.5).fade(0.8 * force),
                               end.fade(0.5 * force), end.fade(0)}));
        }
        cairo_restore(light.pen());
    }

    /** A ribbon that unrolls in front of the light, so that a word on it can be read anywhere. Its
     *  ends are folded behind it. */
    void band() {
        const Spot size = line.spot("size", {150, 36});
        // The size holds half the width and half the height, so {150, 36} is a ribbon of 300 by
        // 72. It is unrolled after a sixth of its life.
        const double wide = size.x * eased(share * 6), high = size.y;
        const double drop = high * 0.28, fold = high * 0.55, tail = high * 1.1;
        const Colour dark = colour.mix(night, 0.55);
        const auto polygon = [this](std::initializer_list<Spot> corners) {
            // Copies the corners into a vector, because the list in the call is gone by the time
            // the path is drawn.
            return [this, all = std::vector<Spot>(corners)](cairo_t* pen) {
                for (const Spot corner : all) cairo_line_to(pen, at.x + corner.x, at.y + corner.y);
                cairo_close_path(pen);
            };
        };
        const auto plate = [&](double inset) {
            // Keeps the inner line from turning inside out while the ribbon is still narrower than
            // the inset.
            const double x = std::max(wide - inset, 0.0), y = high - inset;
            return polygon({{-x, -y}, {x, -y}, {x, y}, {-x, y}});
        };
        Canvas sheet = front.blank();
        for (const double side : {1, -1}) {
            // The tails begin under the ribbon, hang a little lower and have a notch at their end.
            // They are painted before the plate, which hides their inner parts.
            const double inner = side * (wide - fold), outer = side * (wide + tail);
            const auto tip = polygon({{inner, drop - high},
                                      {outer, drop - high},
                                      {outer - side * high * 0.6, drop},
                                      {outer, drop + high},
                                      {inner, drop + high}});
            sheet.stroke(tip, 7, night);
            sheet.fill(tip,
                       Paint::down(at.y - high, at.y + high + drop, {dark, dark.mix(night, 0.5)}));
            sheet.stroke(tip, 2, end.mix(dark, 0.35));
            sheet.fill(polygon({{inner, high}, {side * wide, high}, {inner, high + drop}}),
                       dark.mix(night, 0.75));
        }
        sheet.stroke(plate(0), 8, night);
        sheet.fill(plate(0),
                   Paint::down(at.y - high, at.y + high, {colour.mix(white, 0.12), colour, dark}));
        sheet.stroke(plate(0), 3, end);
        sheet.stroke(plate(7), 1.2, end.fade(0.55));
        // The finished ribbon fades as a whole in the last fifth, so the hidden folds don't shine
        // through.
        front.draw(sheet, std::clamp((1 - share) / 0.2, 0.0, 1.0));
    }

    /** A sign or a word that appears with a jump, or floats in a loop. */
    void sign() {
        double large = line.number("size", 1), rise = 0;
        double force = 1;
        if (again) {
            rise = line.number("bob", 4) * std::sin(share * 2 * pi);
        } else {
            // With the default `from` the sign shrinks from 2.2 times its size to 1 by a share of
            // 0.16. The added half wave is 0 at both ends of this landing.
            const double landed = std::min(share / 0.16, 1.0);
            // Shrinks from a larger size and ends with a small bounce.
            large *= line.number("from", 2.2) + (1 - line.number("from", 2.2)) * eased(landed) +
                     (share < 0.3 ? 0.12 * std::sin(landed * pi) : 0);
            force = std::min(landed * 1.5, 1.0) * std::clamp((1 - share) / 0.2, 0.0, 1.0);
        }
        const Path raw = line.has("text") ? lettering(line.text("text"), 0, 0, 40)
                                          : remembered(line.text("path"));
        const Path path = moved(raw, at.x, at.y - rise, large, line.number("turn"));
        Canvas sheet = front.blank();
        const double reach = 22 * large;
        const Paint paint = Paint::down(at.y - rise - reach, at.y - rise + reach, {end, colour});
        // The stroke widens the sign, whose lines would be too thin to stand out from a town.
        sheet.stroke(path, 9, night.mix(colour, 0.15).fade(0.9));
        sheet.stroke(path, 2, paint);
        sheet.fill(path, paint);
        front.draw(sheet, force);
    }

    // The canvases and the entry belong to the caller and must outlive the layer, which is painted
    // right after it is made.
    Canvas &light, &solid, &front;
    const Entry& entry;
    const Settings line;
    const uint32_t seed;
    const bool again;
    double share;
    Colour colour = 0, end = 0;
    Spot at;
};

/** Converts light on black to a transparent picture. */
void setFree(Canvas& light) {
    // Cairo stores colours multiplied by their opacity, so no channel may exceed it. The brightest
    // channel is the smallest opacity that fits: 0x804020 gets 0x80, and black becomes fully
    // transparent.
    light.eachPixel([](int, int, uint32_t& pixel) {
        const uint32_t red = pixel >> 16 & 255, green = pixel >> 8 & 255, blue = pixel & 255;
        pixel = std::max({red, green, blue}) << 24 | (pixel & 0xffffff);
    });
}

} // namespace

Film effectFilm(const Entry& effect) {
    const Settings settings(effect);
    Film film;
    film.name = film.file = effect.name;
    film.milliseconds = static_cast<int>(settings.number("time", 600));
    const double density = settings.number("density", 0.8);
    // The scale changes the density noted in the film but not the painting: 0.8 at a scale of 2 is
    // noted as 0.4.
    film.density = density / settings.number("scale", 1);
    const int margin = density > 1 ? Stage::margin : 0;
    const int count = static_cast<int>(settings.number("frames", 12));
    const bool loop = settings.number("loop") != 0;
    for (int picture = 0; picture < count; ++picture) {
        // A loop of 12 starts at 0 and stops at 11/12, since 1 would repeat the first picture.
        // Otherwise the middle of each interval is taken, from 0.04 to 0.96, which avoids the
        // ends, where many layers are invisible.
        const double moment = (picture + (loop ? 0 : 0.5)) / count;
        Canvas light(Stage::width + 2 * margin, Stage::height + 2 * margin);
        // The origin of the layers is at the foot of the stage. The shift is in pixels and thus
        // comes before the scale.
        cairo_translate(light.pen(), Stage::foot.x + margin, Stage::foot.y + margin);
        cairo_scale(light.pen(), density, density);
        Canvas solid = light.blank(), front = light.blank();
        cairo_set_operator(light.pen(), CAIRO_OPERATOR_ADD);
        // Lines that are added elsewhere in the file don't change the effect.
        for (const Entry& layer : effect.parts)
            Layer(light, solid, front, layer,
                  static_cast<uint32_t>(layer.place.line - effect.place.line), moment, loop)
                .paint();
        // A blurred copy is added to the light. This happens while it is still light on black,
        // before the conversion to transparency; the radius follows the density, so the bloom is
        // equally wide in the units of the effect.
        Canvas bloom = light.blank();
        bloom.draw(light);
        blur(bloom, 5 * density);
        light.draw(bloom, 0.7);
        setFree(light);
        // The order decides what covers what: the light lies over the opaque parts, and the front
        // parts cover both.
        solid.draw(light);
        solid.draw(front);
        keepLightInside(solid, Stage::fade);
        film.pictures.emplace_back(solid, margin);
    }
    // All pictures get the same size, because the game measures an effect by its first picture.
    Canvas::Area all = {Stage::width, Stage::height, 0, 0};
    // The area starts inside out, so the first picture with content replaces it and later ones
    // widen it. Empty pictures are left out, because they have no extent to contribute.
    for (const Picture& picture : film.pictures)
        if (picture.width() > 0)
            all = {std::min(all.left, picture.area.left), std::min(all.top, picture.area.top),
                   std::max(all.right, picture.area.right),
                   std::max(all.bottom, picture.area.bottom)};
    for (Picture& picture : film.pictures) picture.area = all;
    return film;
}
