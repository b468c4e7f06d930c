#pragma once

#include "tools/scenery/thing.h"

#include <array>
#include <memory>

/** The files that maps share, by name. */
struct Files {
    std::map<std::string, std::function<Canvas()>> pictures; // the extension sets the format
    std::map<std::string, std::string> texts;
};

/** A still picture on a layer. */
struct Sprite {
    std::string file;
    Spot place, anchor;
    int bias = 0; // in the drawing order
    bool mirrored = false;
    double scale = 1;
    std::string name = ""; // of a place on the world map
    struct Sway {
        Spot way = {};
        double turn = 0, fade = 0, seconds = 0, phase = 0;
        bool passes = false;
    } sway = {}; // as in Classes/map/sway.h
};

/** A person, a monster, a chest or a bystander. */
struct Figure {
    Spot place;
    Entry entry;
};

/** Particles that fall, rise or drift. */
struct Weather {
    std::string file;
    Spot place;
    bool behind = false; // behind the houses, else in front of everything on its layer
};

/** A map with the contents of its eight layers. */
struct Stage {
    static constexpr int kWidth = 1280, kHeight = 720;   // of the view
    static constexpr int kWidest = 1708, kHighest = 960; // on phones of 21:9 and tablets of 4:3
    enum { sky, far, mist, near, ground, people, plants, foreground };
    static constexpr std::array<double, 8> kDistance = {10000, 800, 400, 200, 100, 100, 100, 25};

    struct Layer {
        std::string background;
        double scale = 1;
        std::vector<Sprite> sprites;
        std::vector<Weather> weather;
    };

    Entry entry;
    std::string file; // scene/FILE.scene
    Spot size;
    std::array<Layer, 8> layers;
    std::vector<Figure> figures;
    std::shared_ptr<Terrain> terrain;

    /** How far the pictures of a small map continue at each side, for long phones. The ground of a
     *  fight is enlarged there instead. */
    double aside() const { return find(entry, "fine") ? 0 : std::max(0.0, (kWidest - size.x) / 2); }
    /** The folder of the pictures for this map and its battle ground. */
    std::string pictures() const { return text(entry, "pictures", file); }
};

/** Sets up the map and adds the pictures that it shows. */
Stage setStage(const Descriptions& all, const Entry& map, Files& files);

/** The pictures of the layers behind the ground. */
void addBackdrop(const Descriptions& all, Stage& stage, double horizon, Files& files);

/** Weather over the ground, which is as large as `area`, or over its points; it may fall from the
 *  map's top. */
std::vector<Weather> addWeather(const Entry& weather, Spot area, double top, Files& files);
