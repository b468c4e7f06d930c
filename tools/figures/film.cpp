#include "tools/figures/film.h"

#include <algorithm>
#include <cmath>
#include <set>
#include <sstream>

static std::vector<std::string> words(const std::string& text) {
    std::istringstream stream(text);
    std::vector<std::string> all;
    for (std::string word; stream >> word;) all.push_back(word);
    return all;
}

/** Puts what the entry "like" tells below each action that is like another one. */
static void inherit(std::vector<Entry>& actions) {
    for (Entry& action : actions) {
        const Settings own(action);
        if (!own.has("like")) continue;
        const std::string way = own.text("like");
        const auto model = std::find_if(actions.begin(), actions.end(), [&](const Entry& other) {
            return other.kind == way && other.name == action.name;
        });
        if (model == actions.end()) throw SourceError(action.place, "nothing to be like");
        Fields fields = model->fields;
        fields.insert(fields.end(), action.fields.begin(), action.fields.end());
        // A joint that the action moves itself forgets what it did in the other one.
        std::set<std::string> moved;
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

Workshop::Workshop(const std::string& folder)
    : plans(ReadEntries(folder + "/bodies.txt")), wardrobe(ReadEntries(folder + "/wardrobe.txt")),
      actions(ReadEntries(folder + "/actions.txt")), people(ReadEntries(folder + "/figures.txt")),
      lights(ReadEntries(folder + "/effects.txt")) {
    inherit(actions);
}

const Entry& Workshop::find(const std::vector<Entry>& all, const Entry& asker,
                            const std::string& name) const {
    for (const Entry& entry : all)
        if (entry.name == name) return entry;
    throw SourceError(asker.place, "nobody knows \"" + name + "\"");
}

std::vector<const Entry*> Workshop::moves(const Entry& figure) const {
    // The figure's own ways come before those of its body.
    const std::vector<std::string> ways = words(Settings(figure).text("moves")),
                                   acts = words(Settings(figure).text("acts"));
    std::vector<const Entry*> moves;
    for (const std::string& way : ways)
        for (const Entry& action : actions)
            if (action.kind == way && action.name != "stance" &&
                (acts.empty() || std::find(acts.begin(), acts.end(), action.name) != acts.end()) &&
                std::none_of(moves.begin(), moves.end(),
                             [&](const Entry* other) { return other->name == action.name; }))
                moves.push_back(&action);
    // The others are measured by how it stands.
    std::stable_partition(moves.begin(), moves.end(),
                          [](const Entry* move) { return move->name == "待机"; });
    return moves;
}

Film Workshop::film(const Entry& figure, const Entry& source) const {
    const Settings settings(figure);
    const Rig rig(find(plans, figure, settings.text("body")), settings);
    std::vector<const Entry*> parts = {&figure};
    for (const std::string& part : words(settings.text("wears")))
        parts.push_back(&find(wardrobe, figure, part));
    Costume costume(rig, settings, parts);

    const Entry* stance = nullptr;
    for (const std::string& way : words(settings.text("moves")))
        for (const Entry& action : actions)
            if (!stance && action.kind == way && action.name == "stance") stance = &action;
    const Move move(source, rig, Settings(source).has("calm") ? nullptr : stance);

    const double size = settings.number("size", 1);
    Film film;
    film.name = move.name();
    film.file = Settings(source).text("file");
    film.milliseconds = move.milliseconds();
    film.step = move.step() * size;
    const double wind = Settings(source).number("wind");
    const double beat = Strand::beat * 1000;
    // Hair and cloth need some rounds until they swing as they always will.
    double time =
        move.loops() ? -move.milliseconds() * std::ceil(2400.0 / move.milliseconds()) : -600;
    for (Strand& strand : costume.strands()) strand.start(rig.posture(move.at(time)));
    for (int picture = 0; picture < move.frames(); ++picture) {
        // A loop's last picture leads to its first one; an action shows its end.
        const double shown = double(move.milliseconds()) * picture /
                             (move.loops() ? move.frames() : move.frames() - 1);
        for (; time < shown; time += beat)
            for (Strand& strand : costume.strands()) strand.step(rig.posture(move.at(time)), wind);
        const Posture posture = rig.posture(move.at(shown));
        std::vector<Posture> past;
        if (move.trail(shown) > 0.01)
            for (int age = 0; age <= 45; ++age)
                past.push_back(rig.posture(move.at(shown - age * 2)));
        Canvas canvas(Stage::width, Stage::height);
        cairo_translate(canvas.pen(), Stage::foot.x, Stage::foot.y);
        cairo_scale(canvas.pen(), film.density * size, film.density * size);
        costume.paint(canvas, {posture, past, move.face(shown), move.trail(shown)});
        film.pictures.push_back(std::move(canvas));
    }
    return film;
}
