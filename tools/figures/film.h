#pragma once

#include "tools/figures/costume.h"

/** The painted area of one picture. */
struct Picture {
    /** Takes it from the stage. */
    explicit Picture(Canvas& stage);

    int width() const { return area.right - area.left; }
    int height() const { return area.bottom - area.top; }

    Canvas canvas;
    int left, top;     // of the canvas on the stage
    Canvas::Area area; // that the animation shows of the stage
    int x = 0, y = 0;  // on the sheet
};

/** Pictures that show one action, all painted around the same foot point. */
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
};

/** The sources that figures are made from. */
class Workshop {
public:
    /** Reads the texts in the folder. */
    explicit Workshop(const std::string& folder);

    const std::vector<Entry>& figures() const { return people; }
    const std::vector<Entry>& effects() const { return lights; }
    /** The actions that the figure has. */
    std::vector<const Entry*> moves(const Entry& figure) const;
    Film film(const Entry& figure, const Entry& move) const;
    /** Paints one moment of an action, if the figure has it, with its foot point at the pen's 0,0.
     */
    void show(const Entry& figure, const std::string& action, double moment, Canvas& canvas) const;

    /** Paints the figure standing, so near that this many units fill the width, with its face in
     * the middle of a square at the top. A close view goes where the figure's own line says that
     * its face is. */
    enum View { kHalf, kClose };
    void portray(const Entry& figure, Canvas& canvas, double reach, View view) const;

private:
    class Actor;

    const Entry& find(const std::vector<Entry>& all, const Entry& asker,
                      const std::string& name) const;
    std::vector<const Entry*> parts(const Entry& figure) const;
    const Entry* stance(const Entry& figure) const;

    std::vector<Entry> plans, wardrobe, actions, people, lights;
};
