/*
 * Turns text descriptions of figures and actions into painted pictures. The constructor of
 * Workshop loads the entries and resolves their "like" references; its methods then hand out
 * pointers into those vectors, so the Workshop must outlive them. For a film, a still or a
 * portrait, an Actor joins one figure with one action, lets hair and cloth settle, and paints. Its
 * strands carry state from moment to moment, so playUntil comes before paint, with moments that do
 * not go back.
 */
#include "tools/figures/film.h"

#include "tools/figures/brush.h"
#include "tools/painting/effects.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <set>
#include <sstream>

Picture::Picture(Canvas& stage, int margin)
    : canvas(1, 1), left(0), top(0), area(stage.painted(1)) {
    canvas = Canvas(std::max(width(), 1), std::max(height(), 1));
    canvas.draw(stage, 1, -area.left, -area.top);
    // The drawing above needs the edges on the enlarged stage. Taking the margin from all four
    // afterwards gives positions on the usual stage and keeps width and height: with a margin of
    // 200, edges 450 and 600 become 250 and 400.
    for (int* edge : {&area.left, &area.top, &area.right, &area.bottom}) *edge -= margin;
    left = area.left;
    top = area.top;
}

static std::vector<std::string> words(const std::string& text) {
    std::istringstream stream(text);
    std::vector<std::string> all;
    for (std::string word; stream >> word;) all.push_back(word);
    return all;
}

/** Adds the copied action below each entry with "like". */
static void inherit(std::vector<Entry>& actions) {
    // Entries are completed in file order, so a model that has "like" itself must stand earlier,
    // or its copied parts are not there yet.
    for (Entry& action : actions) {
        const Settings own(action);
        if (!own.has("like")) continue;
        const std::string way = own.text("like");
        // The value of "like" is a kind: the model is the entry of that kind with the same name as
        // this action.
        const auto model = std::find_if(actions.begin(), actions.end(), [&](const Entry& other) {
            return other.kind == way && other.name == action.name;
        });
        if (model == actions.end())
            throw SourceError(action.place, "like= names an unknown action");
        Fields fields = model->fields;
        fields.insert(fields.end(), action.fields.begin(), action.fields.end());
        // Joints that the action names replace their movement in the copied one.
        std::set<std::string> moved;
        // Names are collected over all keys, so one key that moves "hip" removes that joint from
        // each copied key. The same goes for "face" and "trail", which are fields of keys too.
        for (const Entry& key : action.parts)
            for (const auto& [name, value] : key.fields) moved.insert(name);
        for (Entry key : model->parts) {
            std::erase_if(key.fields,
                          [&](const auto& field) { return moved.contains(field.first); });
            action.parts.push_back(std::move(key));
        }
        action.fields = std::move(fields);
    }
}

/** For a figure that is "like" another one: copies its parts, without those in "without" and with
 *  those in "also". */
static void disguise(std::vector<Entry>& people) {
    for (auto figure = people.begin(); figure != people.end(); ++figure) {
        const Settings own(*figure);
        if (!own.has("like")) continue;
        // The search ends before the figure itself, so the model is already complete and chains of
        // "like" work from top to bottom.
        const auto model = std::find_if(people.begin(), figure, [&](const Entry& other) {
            return other.name == own.text("like");
        });
        if (model == figure) throw SourceError(figure->place, "like= names no figure above");
        const std::string wears = Settings(*model).text("wears");
        const std::vector<std::string> without = words(own.text("without"));
        Fields fields = model->fields;
        fields.insert(fields.end(), figure->fields.begin(), figure->fields.end());
        // A figure with its own "wears" keeps that list. Otherwise, a model that wears "hat coat
        // boots", with "hat" in "without" and "cape" in "also", gives "cape coat boots".
        if (!own.has("wears")) {
            std::string worn = own.text("also");
            for (const std::string& part : words(wears))
                if (std::find(without.begin(), without.end(), part) == without.end())
                    worn += " " + part;
            fields.emplace_back("wears", worn);
        }
        figure->parts.insert(figure->parts.begin(), model->parts.begin(), model->parts.end());
        figure->fields = std::move(fields);
    }
}

Workshop::Workshop(const std::string& folder)
    : plans(ReadEntries(folder + "/bodies.txt")), wardrobe(ReadEntries(folder + "/wardrobe.txt")),
      actions(ReadEntries(folder + "/actions.txt")), people(ReadEntries(folder + "/figures.txt")),
      lights(ReadEntries(folder + "/effects.txt")) {
    for (Entry& creature : ReadEntries(folder + "/creatures.txt"))
        wardrobe.push_back(std::move(creature));
    inherit(actions);
    disguise(people);
}

// The first entry with the name wins. An unknown name is reported at the place of the asker, which
// holds the reference.
const Entry& Workshop::find(const std::vector<Entry>& all, const Entry& asker,
                            const std::string& name) const {
    for (const Entry& entry : all)
        if (entry.name == name) return entry;
    throw SourceError(asker.place, "unknown name \"" + name + "\"");
}

std::vector<const Entry*> Workshop::moves(const Entry& figure) const {
    // The groups of actions that the figure names have precedence over those of its body.
    const std::vector<std::string> ways = words(Settings(figure).text("moves")),
                                   acts = words(Settings(figure).text("acts"));
    std::vector<const Entry*> moves;
    // An action is left out if an earlier group has given one with its name. "stance" is a rest
    // posture for stance() to look up, not an action to show. Without "acts", the other names are
    // all allowed.
    for (const std::string& way : ways)
        for (const Entry& action : actions)
            if (action.kind == way && action.name != "stance" &&
                (acts.empty() || std::find(acts.begin(), acts.end(), action.name) != acts.end()) &&
                std::none_of(moves.begin(), moves.end(),
                             [&](const Entry* other) { return other->name == action.name; }))
                moves.push_back(&action);
    // The standing action is first, because the others are measured by it.
    std::stable_partition(moves.begin(), moves.end(),
                          [](const Entry* move) { return move->name == "待机"; });
    return moves;
}

/** A moving figure in its costume. */
class Workshop::Actor {
public:
    // Members are initialised in the order of their declaration below, which must stay: the rig
    // needs settings and body, and the costume and the move need the rig. With "calm" there is no
    // stance, so joints rest at zero turns.
    Actor(const Workshop& workshop, const Entry& figure, const Entry& source)
        : settings(figure), body(workshop.find(workshop.plans, figure, settings.text("body"))),
          rig(body, settings), costume(rig, settings, workshop.wardrobe, workshop.parts(figure)),
          move(source, rig, Settings(source).has("calm") ? nullptr : workshop.stance(figure)),
          wind(Settings(source).number("wind")), breeze(Settings(source).number("breeze")),
          size(settings.number("size", 1)) {
        // Hair and cloth need some repetitions until their movement is periodic.
        time = move.loops() ? -move.milliseconds() * std::ceil(2400.0 / move.milliseconds()) : -600;
        // For a loop of 1000 ms, time is now -3000, three whole rounds before 0. Other actions
        // start at -600, where Move::at() holds their first posture.
        for (Strand& strand : costume.strands()) strand.start(rig.posture(move.at(time)));
    }

    // Advances the strands in fixed steps. Time does not run back, so an earlier moment changes
    // nothing and callers must ask in rising order.
    void playUntil(double moment) {
        for (; time < moment; time += Strand::beat * 1000) {
            const Posture posture = rig.posture(move.at(time));
            // Each round of the action has one gust, so that the first picture follows the last.
            const double gust = std::sin(time / move.milliseconds() * 2 * std::numbers::pi);
            // The share of the breeze runs from 0 to 1: with a wind of 10 and a breeze of 4, the
            // force lies between 6 and 10.
            for (Strand& strand : costume.strands())
                strand.step(posture, wind - breeze * (1 + gust) / 2);
        }
    }

    /** The middle of the face, from the foot point. */
    Spot face(double moment) const {
        const Settings plan(body);
        const int joint = rig.find(settings.text("looks", plan.text("looks")));
        const cairo_matrix_t head = rig.posture(move.at(moment)).places[static_cast<size_t>(joint)];
        return applied(head, settings.spot("looks_at", plan.spot("at"))) * size;
    }

    /** Paints a moment, with the foot point at the origin of the pen. */
    void paint(Canvas& canvas, double moment) const {
        // A visible trail gets 46 postures, back to 90 ms before the moment. Before the start of
        // an action that does not loop, they repeat its first posture.
        std::vector<Posture> past;
        if (move.trail(moment) > 0.01)
            for (int age = 0; age <= 45; ++age)
                past.push_back(rig.posture(move.at(moment - age * 2)));
        cairo_scale(canvas.pen(), size, size);
        const Posture now = rig.posture(move.at(moment));
        const Costume::Moment shown = {now, past, move.face(moment), move.trail(moment)};
        // The reflection goes first, so that the figure is painted over it.
        if (settings.has("mirror")) reflect(canvas, now, shown);
        costume.paint(canvas, shown);
    }

    /** Paints the reflection of a figure with "mirror": upside down, below the hips. */
    void reflect(Canvas& canvas, const Posture& now, const Costume::Moment& shown) const {
        Canvas image = canvas.blank();
        costume.paint(image, shown);
        Canvas tint = canvas.blank();
        tint.cover(colourOf({}, settings, settings.text("mirror")).fade(0.5));
        tint.keepInside(image);
        image.draw(tint);
        double x = 0, line = now.places[static_cast<size_t>(rig.find("hip"))].y0;
        cairo_t* pen = canvas.pen();
        // The hip height must be converted to pixels while the pen still has its scale.
        cairo_user_to_device(pen, &x, &line);
        cairo_save(pen);
        // The image is placed by pixels, without the pen's transformation. Row y lands at 2 * line
        // - y: with the hips at 300, row 260 comes to 340.
        cairo_identity_matrix(pen);
        cairo_translate(pen, 0, 2 * line);
        cairo_scale(pen, 1, -1);
        cairo_set_source_surface(pen, cairo_get_target(image.pen()), 0, 0);
        cairo_paint_with_alpha(pen, 0.85);
        cairo_restore(pen);
    }

    const Settings settings;
    const Entry& body;
    const Rig rig;
    Costume costume;
    const Move move;
    const double wind, breeze, size;

private:
    double time;
};

std::vector<const Entry*> Workshop::parts(const Entry& figure) const {
    std::vector<const Entry*> parts = {&figure};
    for (const std::string& part : words(Settings(figure).text("wears")))
        parts.push_back(&find(wardrobe, figure, part));
    return parts;
}

// Takes the first "stance" in the order of the groups in "moves". Null means that joints without
// keys rest at zero turns.
const Entry* Workshop::stance(const Entry& figure) const {
    for (const std::string& way : words(Settings(figure).text("moves")))
        for (const Entry& action : actions)
            if (action.kind == way && action.name == "stance") return &action;
    return nullptr;
}

Film Workshop::film(const Entry& figure, const Entry& source) const {
    Actor actor(*this, figure, source);
    const Move& move = actor.move;
    Film film;
    film.name = move.name();
    film.file = Settings(source).text("file");
    film.milliseconds = move.milliseconds();
    film.step = move.step() * actor.size;
    film.density = actor.settings.number("density", film.density);
    if (film.name == "待机") film.density = actor.settings.number("stand_density", film.density);
    // Fighters are shown enlarged. Between their quick blows, that would be seen.
    constexpr double kEnlarged = 1.6;
    if (film.name == "战斗待机" || film.name == "欢呼") film.density *= kEnlarged;
    // A density above the default gets more room: 1.25 * 1.6 = 2 enlarges the stage from 640 x 560
    // to 1040 x 960. The foot point shifts by the margin, and Picture takes it off again.
    const int margin = film.density > Film().density ? Stage::margin : 0;
    // With 1000 ms and 4 frames, a loop is painted at 0, 250, 500 and 750, another action at 0,
    // 333, 667 and 1000. The lower limit of 1 avoids a division by zero for a single frame.
    for (int picture = 0; picture < move.frames(); ++picture) {
        // The last frame of a loop is one step before its end; other actions include their end.
        const double moment = double(move.milliseconds()) * picture /
                              std::max(move.loops() ? move.frames() : move.frames() - 1, 1);
        actor.playUntil(moment);
        Canvas canvas(Stage::width + 2 * margin, Stage::height + 2 * margin);
        cairo_translate(canvas.pen(), Stage::foot.x + margin, Stage::foot.y + margin);
        cairo_scale(canvas.pen(), film.density, film.density);
        actor.paint(canvas, moment);
        keepLightInside(canvas, Stage::fade);
        film.pictures.emplace_back(canvas, margin);
        if (!move.loops()) film.pictures.back().way = actor.face(moment) - actor.face(0);
    }
    return film;
}

void Workshop::show(const Entry& figure, const std::string& action, double moment,
                    Canvas& canvas) const {
    const std::vector<const Entry*> all = moves(figure);
    const auto move = std::find_if(all.begin(), all.end(),
                                   [&](const Entry* each) { return each->name == action; });
    if (move == all.end()) return;
    Actor actor(*this, figure, **move);
    actor.playUntil(moment);
    actor.paint(canvas, moment);
}

void Workshop::portray(const Entry& figure, Canvas& canvas, double reach) const {
    // The standing action comes first in moves() if the figure has it. Without any action, at()
    // throws.
    Actor actor(*this, figure, *moves(figure).at(0));
    actor.playUntil(0);
    const Spot centre = actor.face(0);
    // Dividing by the size cancels the scale that paint() applies, so large and small figures fill
    // the same share of the picture.
    const double scale =
        canvas.width() / (reach * Settings(actor.body).number("wide", 1) * actor.size);
    cairo_t* pen = canvas.pen();
    // Half the width serves both directions, so the face is as far from the top as from the sides.
    cairo_translate(pen, canvas.width() / 2.0, canvas.width() / 2.0);
    cairo_scale(pen, scale, scale);
    cairo_translate(pen, -centre.x, -centre.y);
    actor.paint(canvas, 0);
}
