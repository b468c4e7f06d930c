/*
 * Paints the icons of equipment, one for each piece and stage of material. A symbol supplies the
 * parts of a stage, and the material supplies their colours, lines and spots. Each part is filled
 * or stroked, then textured or cut like a jewel; the finished thing gets an aura, perhaps flames,
 * and glints on its tile. The room at the end makes a picture for each pair of symbol and stage.
 */
#include "tools/pictures/equipment.h"

#include "tools/painting/effects.h"
#include "tools/painting/noise.h"
#include "tools/painting/paths.h"
#include "tools/painting/shine.h"
#include "tools/pictures/gallery.h"

#include <cmath>
#include <cstring>
#include <span>

using namespace palette;

namespace {

struct Dye {
    Colour light, dark;
};

/** Parallel lines across a material. */
struct Hatching {
    double degrees, distance, thickness;
    double wave; // how far the lines swing
    Colour colour;
};

/** Spots that are scattered over a material. */
struct Spots {
    int count;
    double size;
    Colour colour;
};

// The three dyes go to parts by their stuff, jewel colours the parts of light, and aura the halo
// behind the whole thing. The defaults let an entry stop after its lines.
struct Material {
    Dye body, fittings, cloth;
    Colour jewel, aura;
    std::vector<Hatching> lines;
    std::vector<Spots> spots = {};
    bool burns = false;
};

/** From bamboo to the everlasting flame: each is richer than the one before. */
const std::vector<Material>& materials() {
    // An entry's place is its stage minus one, so a material put in between moves all later
    // stages. Within an entry, later lines lie on top of earlier ones.
    static const std::vector<Material> list = {
        // bamboo
        {{0xdfe28a, 0x71893a},
         {0xe2c07e, 0x7c5a30},
         {0xb98650, 0x5a3a22},
         white,
         0x9ab86a,
         {{0, 19, 3, 0, Colour(0x3f5520, 0.85)},
          {0, 19, 1.6, 0, Colour(0xf6f7b8, 0.9)},
          {90, 5, 0.8, 0.6, Colour(0x4c6426, 0.45)}}},
        // vine
        {{0xd99a55, 0x6a3b1c},
         {0x9fd06a, 0x3c6a2c},
         {0x86b455, 0x35592a},
         white,
         0xc58a4a,
         {{45, 9, 4, 0.8, Colour(0x43220f, 0.8)}, {-45, 9, 3.4, 0.8, Colour(0xf3c382, 0.75)}}},
        // copper
        {{0xffb072, 0x9c431d},
         {0xffe0a0, 0xa0602a},
         {0xd8503a, 0x7a1f18},
         white,
         0xff9a50,
         {{-8, 8, 2.2, 2.6, Colour(0x6a260e, 0.6)}, {-8, 8, 1.6, 2.6, Colour(0xffdcb4, 0.7)}},
         {{5, 4.5, Colour(0x4fc09c, 0.55)}}},
        // blue iron
        {{0x9fc4d8, 0x21425c},
         {0xe4ecee, 0x6f818c},
         {0x3f86c8, 0x1c3f70},
         0x6fd8ff,
         0x6fb4e0,
         {{70, 7, 1.8, 2.6, Colour(0xd8f2ff, 0.7)}, {70, 7, 2.4, 2.6, Colour(0x0f2840, 0.6)}}},
        // cold silver
        {{0xffffff, 0x7d9fc0},
         {0x9fdcff, 0x2f6fb8},
         {0x5aa0f0, 0x1f4a9c},
         0x58c8ff,
         0xbfe8ff,
         {{25, 8, 1.4, 0, Colour(0x4f7ba6, 0.6)}, {-35, 11, 1.4, 0, Colour(0x4f7ba6, 0.5)}},
         {{18, 2.4, white}}},
        // moon jade
        {{0xeafff0, 0x3fa883},
         {0xffe9a8, 0xb8742a},
         {0xfffbe8, 0xb9c8a8},
         0xfff2b0,
         0x7dffc4,
         {{30, 13, 4, 5, Colour(0xffffff, 0.55)}, {30, 13, 1.2, 5, Colour(0x1f7458, 0.55)}}},
        // dark gold
        {{0xffe27a, 0xb06a0c},
         {0xb07cf0, 0x3d1a70},
         {0x8a52d0, 0x34165e},
         0xd890ff,
         0xffc848,
         {{0, 10, 1.8, 3.4, Colour(0x7a3f04, 0.75)}, {0, 10, 1.2, 3.4, Colour(0xfff8cc, 0.9)}}},
        // a fallen star
        {{0x7a6cc0, 0x120e2c},
         {0xd8f4ff, 0x5580c4},
         {0x5a48b0, 0x1b1440},
         0x7ff4ff,
         0x8a7cff,
         {{62, 17, 1.8, 5, Colour(0x6ff0ff, 0.95)}},
         {{22, 1.8, white}, {12, 2.6, Colour(0xc8a0ff)}}},
        // dragon bone
        {{0xfffbe8, 0xb89a70},
         {0xff7a52, 0x7c1414},
         {0xd83226, 0x6a0f12},
         0xff4a2a,
         0xff6a4a,
         {{8, 9, 2.2, 1.6, Colour(0x8a6238, 0.7)}, {80, 21, 1.4, 5, Colour(0xe03a1c, 0.9)}}},
        // everlasting flame
        {{0xfffce0, 0xff8a1c},
         {0xffffff, 0xe8a02a},
         {0xff5a30, 0xa81a10},
         white,
         0xffb030,
         {{84, 9, 3, 3, Colour(0xfff6a8, 0.9)}, {84, 9, 1.6, 3, Colour(0xe8420c, 0.6)}},
         {},
         true},
    };
    return list;
}

void hatch(Canvas& canvas, const Hatching& lines) {
    // Half the diagonal of the 96 px field is 68, so lines that reach 90 from the centre cover the
    // corners at every angle.
    constexpr double kReach = 90;
    canvas.stroke(moved(
                      [&lines](cairo_t* pen) {
                          // All lines form one path and are stroked once, so a translucent colour
                          // does not double where they touch. The term with y shifts the wave from
                          // line to line.
                          for (double y = -kReach; y <= kReach; y += lines.distance)
                              for (double x = -kReach; x <= kReach; x += 4)
                                  (x == -kReach ? cairo_move_to : cairo_line_to)(
                                      pen, x, y + lines.wave * std::sin(x * 0.16 + y * 0.7));
                      },
                      48, 48, 1, lines.degrees),
                  lines.thickness, lines.colour);
}

void texture(Canvas& layer, const Material& material) {
    Canvas pattern = layer.blank();
    for (const Hatching& lines : material.lines) {
        hatch(pattern, lines);
        cairo_translate(pattern.pen(), 0.8, 1.6); // the next lines are the light beside the first
    }
    // The shifts above add up: after two sets of lines the spots sit 1.6 px further right and 3.2
    // px lower. The fixed seed repeats the same scatter for every part.
    Chance chance(11);
    for (const Spots& spots : material.spots)
        for (int spot = 0; spot < spots.count; ++spot)
            pattern.fill(disc(chance.between(0, 96), chance.between(0, 96),
                              spots.size * chance.between(0.4, 1)),
                         spots.colour);
    // The layer is the mask here, so the part has to be painted on it before its texture.
    pattern.keepInside(layer);
    layer.draw(pattern);
}

const Dye& dyeOf(Stuff stuff, const Material& material) {
    static const Dye wood = {0xb07a48, 0x4a2b18}, ink = {0x4a5b6c, 0x0f1d30},
                     fur = {0xffffff, 0xb9bfc8}, coin = {0xffd48a, 0xa05a22};
    switch (stuff) {
    case Stuff::gold:
        return material.fittings;
    case Stuff::red:
        return material.cloth;
    case Stuff::wood:
        return wood;
    case Stuff::ink:
        return ink;
    case Stuff::paper:
        return fur;
    case Stuff::bone:
        return coin;
    // Shade, steel and light land here too; paintPart then replaces what it gets with mixtures of
    // its own.
    default:
        return material.body;
    }
}

/** Two of the four facets of a jewel: one in the light, the other one in the dark. */
void cut(Canvas& layer, const Path& shape) {
    double left, top, right, bottom;
    cairo_new_path(layer.pen());
    shape(layer.pen());
    cairo_path_extents(layer.pen(), &left, &top, &right, &bottom);
    Canvas facets = layer.blank();
    const double x = (left + right) / 2, y = (top + bottom) / 2;
    // Only the upper left and the lower right quarter of the box around the shape are tinted. The
    // other two keep the gradient below, which makes four facets.
    facets.fill(box(left, top, x - left, y - top), white.fade(0.6));
    facets.fill(box(x, y, right - x, bottom - y), night.fade(0.3));
    facets.keepInside(layer);
    layer.draw(facets);
}

void paintPart(Canvas& layer, const Part& part, const Path& shape, const Material& material) {
    Dye dye = dyeOf(part.stuff, material);
    if (part.stuff == Stuff::shade)
        dye = {dye.light.mix(dye.dark, 0.65), dye.dark.mix(night, 0.5)};
    else if (part.stuff == Stuff::steel)
        dye = {white, dye.light.mix(white, 0.3)};
    else if (part.stuff == Stuff::light)
        dye = {material.jewel.mix(white, 0.75), material.jewel.mix(night, 0.18)};
    const Paint paint = litFrom(shape, layer.pen(), dye.light, dye.dark);
    if (part.thickness > 0)
        layer.stroke(shape, part.thickness, paint);
    else
        layer.fill(shape, paint);
    if (part.stuff == Stuff::main) texture(layer, material);
    // Facets suit straight edges, so a stroked part, or one whose shape holds a capital C, the
    // curve command, stays smooth. So does a part marked as twice.
    const bool hasCorners = part.thickness == 0 && !std::strchr(part.shape, 'C');
    if (part.stuff == Stuff::light && hasCorners && !part.twice) cut(layer, shape);
}

/** Tongues of flame that rise from the thing. */
void flames(Canvas& canvas, const Canvas& thing) {
    Canvas fire = canvas.blank();
    // The outermost tongue comes first: step 5 is lifted 13 px and has one sixth of yellow, step 1
    // is lifted 2.6 px and has five sixths. The brightest colour thus ends on top, next to the
    // thing.
    for (int step = 5; step >= 1; --step)
        fire.draw(silhouette(thing, Colour(0xff5a14).mix(0xffe680, 1 - step / 6.0)), 0.75, 0,
                  -2.6 * step);
    fray(fire, 7, 9, 5);
    blur(fire, 1.4);
    canvas.draw(fire);
}

void equipmentIcon(Canvas& canvas, const Equipment& symbol, int stage, const Colour& light) {
    // The stage must lie between 1 and the length of the list, as it becomes an index without a
    // test.
    const Material& material = materials()[size_t(stage - 1)];
    paintTile(canvas, light, stage >= 7);
    // The margin of 9.6 keeps the centre in place: 9.6 + 0.8 * 48 = 48. The shift has to be set
    // before the scale, or it would shrink too.
    constexpr double kMargin = 48 * (1 - kEquipmentScale);
    Canvas thing = canvas.blank();
    cairo_translate(thing.pen(), kMargin, kMargin);
    cairo_scale(thing.pen(), kEquipmentScale, kEquipmentScale);
    paintParts(thing, partsOf(symbol, stage), symbol.degrees,
               [&material](Canvas& layer, const Part& part, const Path& shape) {
                   paintPart(layer, part, shape, material);
               });
    cairo_identity_matrix(thing.pen());
    Canvas aura = silhouette(thing, material.aura);
    blur(aura, 6);
    // The aura grows from 0.38 at stage 1 and is held at 1 from stage 9, where the sum would be
    // 1.02.
    canvas.draw(aura, std::min(1.0, 0.3 + stage * 0.08));
    Canvas scene = canvas.blank();
    if (material.burns) flames(scene, thing);
    scene.draw(thing);
    // Cuts thing and flames at the outline of the tile. The aura is on the canvas already and is
    // not cut by this.
    Canvas inside = canvas.blank();
    inside.fill(kTile, white);
    scene.keepInside(inside);
    canvas.draw(scene);
    constexpr std::pair<double, double> kGlints[] = {{70, 26}, {24, 62}, {62, 72}};
    // Stages 1 to 3 get no glint, 4 to 6 one, 7 to 9 two and stage 10 all three, with sizes 9, 7
    // and 5. A stage above 12 would need a fourth place.
    for (int number = 0; number < (stage - 1) / 3; ++number)
        glint(canvas, kGlints[number].first, kGlints[number].second, 9 - number * 2);
}

} // namespace

static const Room equipment([]() -> Pictures {
    static constexpr Colour kQualities[] = {0x8cb4c8, 0x45b06c, 0x3f8ce0, 0x9a62dc, 0xf09230};
    static constexpr int kOrdinary[] = {1, 2, 3, 4, 5, 6, 7, 8, 9, 10}, kMagic[] = {3, 4, 6, 8, 10};
    Pictures pictures;
    // The number in a name counts the list and is not the stage: magic equipment 1 has stage 3,
    // and 5 has stage 10. The five qualities spread evenly, so each serves two of ten ordinary
    // stages but one magic stage. The painters keep a reference to their symbol, which therefore
    // has to outlive the pictures.
    const auto add = [&pictures](const Equipment& symbol, std::span<const int> stages) {
        for (size_t number = 0; number < stages.size(); ++number)
            pictures.push_back(
                {"icon/item/" + std::string(symbol.name) + std::to_string(number + 1), 96, 96,
                 "equipment, by its material",
                 [&symbol, stage = stages[number],
                  light = kQualities[number * std::size(kQualities) / stages.size()]](
                     Canvas& canvas) { equipmentIcon(canvas, symbol, stage, light); }});
    };
    for (const Equipment& symbol : ordinaryEquipment()) add(symbol, kOrdinary);
    for (const Equipment& symbol : magicEquipment()) add(symbol, kMagic);
    return pictures;
});
