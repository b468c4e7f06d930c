#pragma once

#include "tools/figures/costume.h"

/** The painted area of one picture. */
struct Picture {
    /** Copies the painted area of the stage, which may have a margin around its usual size. */
    explicit Picture(Canvas& stage, int margin = 0);

    int width() const { return area.right - area.left; }
    int height() const { return area.bottom - area.top; }

    Canvas canvas;
    int left, top;     // of the copied area, on the stage
    Canvas::Area area; // of the whole picture of the animation, on the stage
    int x = 0, y = 0;  // on the sheet
    Spot way;          // of the head since the action began, in units
};

/** The pictures of an action. All have the same foot point. */
struct Film {
    std::string name, file;
    int milliseconds = 0;
    double step = 0;       // in units
    double density = 1.25; // pixels of a unit
    std::vector<Picture> pictures;
};

/** The canvas on which figures are painted, in pixels. */
struct Stage {
    static constexpr int width = 640, height = 560;
    static constexpr Spot foot = {320, 400};
    static constexpr int margin = 200; // added for figures that are painted larger
    static constexpr double fade = 40; // light ends this far before the edges
};

/** The descriptions of the figures. */
class Workshop {
public:
    /** Reads the text files in the folder. */
    explicit Workshop(const std::string& folder);

    const std::vector<Entry>& figures() const { return people; }
    const std::vector<Entry>& effects() const { return lights; }
    /** The actions that the figure has. */
    std::vector<const Entry*> moves(const Entry& figure) const;
    Film film(const Entry& figure, const Entry& move) const;
    /** Paints a moment of an action, if the figure has it, with the foot point at the origin of the
     *  pen. */
    void show(const Entry& figure, const std::string& action, double moment, Canvas& canvas) const;

    /** Paints the standing figure so that the width shows this many units around its face. */
    void portray(const Entry& figure, Canvas& canvas, double reach) const;

private:
    class Actor;

    const Entry& find(const std::vector<Entry>& all, const Entry& asker,
                      const std::string& name) const;
    std::vector<const Entry*> parts(const Entry& figure) const;
    const Entry* stance(const Entry& figure) const;

    std::vector<Entry> plans, wardrobe, actions, people, lights;
};
