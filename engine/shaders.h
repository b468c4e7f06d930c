#pragma once

#include "engine/geometry.h"

namespace pane {

/** Maps design points to GL's range from -1 to 1. */
struct ViewMap {
    float scaleX = 0, scaleY = 0, offsetX = 0, offsetY = 0;
    bool operator==(const ViewMap&) const = default;
};

/** A shader program. Linked when it is first used, and again after a lost context. */
class Program {
public:
    Program(const char* name, const char* fragment) : name_(name), fragment_(fragment) {}

    const char* name() const { return name_; }
    /** Makes it the current one. */
    void use(const ViewMap& map) const;
    void setColor(Rgba color) const;

private:
    void link() const;

    const char* name_;
    const char* fragment_;
    struct Linked {
        unsigned name = 0, contextAge = 0;
        int map = -1, color = -1, pointSize = -1;
        ViewMap mapped;
    };
    mutable Linked linked_;
};

const Program& defaultProgram();
const Program& lineProgram();

} // namespace pane
