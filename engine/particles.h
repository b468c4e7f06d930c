#pragma once

#include "engine/canvas.h"
#include "engine/node.h"
#include "engine/texture.h"
#include "framework/xstring.h"

#include <vector>

namespace pane {

/** A particle effect such as fire, smoke or sparks, as a property list describes it.
 *
 *  The file's first `dict` holds pairs of `key` and value; `textureFileName` is relative to the
 *  file. The numbers are those of `Recipe`, by the same names. */
class Particles : public Node {
public:
    struct Recipe {
        float maxParticles = 100; // the highest number alive at once
        float lifespan = 1, lifespanVariance = 0;
        float duration = -1; // seconds in which particles are emitted; below 0 for ever
        float startSize = 32, startSizeVariance = 0, finishSize = 32;
        float startRed = 1, startGreen = 1, startBlue = 1, startAlpha = 1;
        float finishRed = 1, finishGreen = 1, finishBlue = 1, finishAlpha = 0;
        float angle = 90, angleVariance = 0; // degrees, counter-clockwise from the right
        float speed = 50, speedVariance = 0; // points a second
        float gravityX = 0, gravityY = 0;
        float sourceVarianceX = 0, sourceVarianceY = 0; // points around this node
        float additive = 0;                             // not 0: additive blending
    };

    /** Returns null when the file can't be read or its texture can't be loaded. */
    static Particles* create(const char* path);
    bool init(const char* path);
    /** The path of the texture that the file names, or empty. Used to load it in advance. */
    static pyx_singlebyte::XString texturePath(const char* path);

    Texture* texture() const { return texture_; }
    float startSize() const { return recipe_.startSize; }
    int alive() const { return int(particles_.size()); }
    void update(float seconds) override;
    void draw() override;

private:
    struct Particle {
        Vec2 position, velocity;
        float startSize;
        float age, lifespan;
    };
    Particle born() const;
    void runAhead();

    Own<Texture> texture_;
    Recipe recipe_;
    std::vector<Particle> particles_;
    std::vector<Vertex> corners_;
    float elapsed_ = 0;
    float due_ = 0; // particles to emit, with the fraction of the next one
};

} // namespace pane
