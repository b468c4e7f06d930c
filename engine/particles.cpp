/*
 * Simulates a cloud of short-lived textured squares and draws it as one batch of quads. `init`
 * fills the recipe from the file, loads the texture and, for an endless effect, simulates one
 * lifespan in advance before it asks for updates. Each `update` moves the living particles,
 * removes the expired ones and then emits new ones through `born`. `draw` changes nothing in the
 * simulation: it derives size and colour from each particle's age and rebuilds `corners_` from
 * scratch.
 */
#include "engine/particles.h"

#include "framework/data_file.h"
#include "framework/path.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <numbers>

namespace pane {

using pyx_singlebyte::XString;

namespace {

using Recipe = Particles::Recipe;

constexpr float kMostParticles = 2000;

// The keys that `init` accepts, each with its member and lower limit; the upper limit of 10000 is
// the same for all. The limit of `lifespan` is above 0 because `update` divides by it.
constexpr struct {
    const char* key;
    float Recipe::*value;
    float least;
} fields[] = {
    {"maxParticles", &Recipe::maxParticles, 0},
    {"lifespan", &Recipe::lifespan, 0.01f},
    {"lifespanVariance", &Recipe::lifespanVariance, 0},
    {"duration", &Recipe::duration, -1},
    {"startSize", &Recipe::startSize, 0},
    {"startSizeVariance", &Recipe::startSizeVariance, 0},
    {"finishSize", &Recipe::finishSize, 0},
    {"startRed", &Recipe::startRed, 0},
    {"startGreen", &Recipe::startGreen, 0},
    {"startBlue", &Recipe::startBlue, 0},
    {"startAlpha", &Recipe::startAlpha, 0},
    {"finishRed", &Recipe::finishRed, 0},
    {"finishGreen", &Recipe::finishGreen, 0},
    {"finishBlue", &Recipe::finishBlue, 0},
    {"finishAlpha", &Recipe::finishAlpha, 0},
    {"angle", &Recipe::angle, -360},
    {"angleVariance", &Recipe::angleVariance, 0},
    {"speed", &Recipe::speed, -10000},
    {"speedVariance", &Recipe::speedVariance, 0},
    {"gravityX", &Recipe::gravityX, -10000},
    {"gravityY", &Recipe::gravityY, -10000},
    {"sourceVarianceX", &Recipe::sourceVarianceX, 0},
    {"sourceVarianceY", &Recipe::sourceVarianceY, 0},
    {"additive", &Recipe::additive, 0},
};

/** Passes each pair of key and value in the file to `take`. */
template <class Take>
void readList(const char* path, Take take) {
    pyx_singlebyte::XmlParse list;
    if (!Hollowmere::LoadXmlFromFile(list, path, true, true)) return;
    const pyx_singlebyte::XmlNode* dict = list.FindFirstNode("dict");
    if (!dict) return;
    const auto children = dict->Elements();
    // Children count in twos, key first. A last key without a value is left out, and `take` is
    // never called when the file or its `dict` is missing.
    for (size_t i = 0; i + 1 < children.size(); i += 2)
        take(children[i]->get_Text().view(), children[i + 1]->get_Text());
}

/** A random number between minus and plus the variance. Particles need new ones in each frame, so
 *  they have their own sequence: that of the game doesn't depend on the number of frames. */
float vary(float variance) {
    // One sequence serves all effects. `erand48` gives 0 up to but not including 1, so 0.75 with a
    // variance of 10 becomes 5.
    static unsigned short sequence[3] = {};
    return variance * float(erand48(sequence) * 2 - 1);
}

uint8_t channel(float start, float finish, float progress) {
    // The limit applies after the interpolation, so a start of 0 and a finish of 2 is at full
    // strength from half the lifespan on. It also keeps the product within a byte: 0.5 becomes
    // 127, as the fraction is cut off.
    return uint8_t(std::clamp(std::lerp(start, finish, progress), 0.f, 1.f) * 255);
}

} // namespace

Particles* Particles::create(const char* path) {
    return pooled<Particles>(path);
}

XString Particles::texturePath(const char* path) {
    XString texture;
    readList(path, [&](std::string_view key, const XString& text) {
        // The file's own name is left again by `..`: `fx/fire.plist` and `spark.png` make
        // `fx/fire.plist/../spark.png`, which means `fx/spark.png`.
        if (key == "textureFileName") texture = _pyxFileFixupPathA(XString(path) + "/../" + text);
    });
    return texture;
}

bool Particles::init(const char* path) {
    readList(path, [this](std::string_view key, const XString& text) {
        for (const auto& field : fields) {
            const float value = strtof(text, nullptr);
            // Infinite values and NaN are refused, because NaN would pass through `clamp`
            // unchanged. Text without a number counts as 0 and is then raised to the field's lower
            // limit if need be. A key that occurs twice keeps its last usable value.
            if (key == field.key && std::isfinite(value))
                recipe_.*field.value = std::clamp(value, field.least, 10000.f);
        }
    });
    recipe_.maxParticles = std::min(recipe_.maxParticles, kMostParticles);
    texture_ = TextureStore::shared().load(texturePath(path));
    // This needs the finished recipe, including the limit on `maxParticles` above.
    if (recipe_.duration < 0) runAhead();
    scheduleUpdate();
    return texture_;
}

// Makes a particle in this node's own coordinates. An angle of 90 and a speed of 50 give a
// velocity of (0, 50), straight up.
Particles::Particle Particles::born() const {
    const float angle =
        (recipe_.angle + vary(recipe_.angleVariance)) * std::numbers::pi_v<float> / 180;
    const float speed = recipe_.speed + vary(recipe_.speedVariance);
    // A variance may exceed its base value, so size and lifespan are limited again here; `draw`
    // divides by the particle's lifespan.
    return {{vary(recipe_.sourceVarianceX), vary(recipe_.sourceVarianceY)},
            {std::cos(angle) * speed, std::sin(angle) * speed},
            std::max(0.f, recipe_.startSize + vary(recipe_.startSizeVariance)),
            0,
            std::max(0.01f, recipe_.lifespan + vary(recipe_.lifespanVariance))};
}

/** Snow has fallen before somebody looks. */
void Particles::runAhead() {
    constexpr float kStep = 0.1f, kMostSteps = 100;
    // Long lifespans get longer steps, which bounds the work at about 100 updates: a lifespan of 2
    // s takes steps of 0.1 s, one of 50 s takes steps of 0.5 s.
    const float step = std::max(kStep, recipe_.lifespan / kMostSteps);
    for (float passed = 0; passed < recipe_.lifespan; passed += step) update(step);
}

void Particles::update(float seconds) {
    for (Particle& particle : particles_) {
        particle.age += seconds;
        // The velocity changes first and the new one moves the particle: 50 upwards with a gravity
        // of -100 becomes 40 after 0.1 s, a move of 4.
        particle.velocity = particle.velocity + Vec2{recipe_.gravityX, recipe_.gravityY} * seconds;
        particle.position = particle.position + particle.velocity * seconds;
    }
    // Removal comes before emission, so that the expired make room for new ones in the same call,
    // and before drawing, so that the progress in `draw` stays below 1.
    std::erase_if(particles_,
                  [](const Particle& particle) { return particle.age >= particle.lifespan; });

    elapsed_ += seconds;
    // After the duration nothing is emitted any more, but the living particles go on until they
    // expire.
    if (recipe_.duration >= 0 && elapsed_ > recipe_.duration) return;
    const float room = recipe_.maxParticles - float(particles_.size());
    // The rate replaces a full set once per lifespan: 100 particles of 2 s are 50 a second, or
    // 0.83 in 1/60 s. The first one thus appears in the second frame, and 0.67 is carried over.
    // The limit to `room` keeps a long frame from exceeding the maximum and stops a debt from
    // building up while the effect is full.
    due_ = std::min(due_ + seconds * recipe_.maxParticles / recipe_.lifespan, room);
    for (; due_ >= 1; --due_) particles_.push_back(born());
}

void Particles::draw() {
    corners_.clear();
    for (const Particle& particle : particles_) {
        const float progress = particle.age / particle.lifespan;
        const float size = std::lerp(particle.startSize, recipe_.finishSize, progress);
        const Rgba color{channel(recipe_.startRed, recipe_.finishRed, progress),
                         channel(recipe_.startGreen, recipe_.finishGreen, progress),
                         channel(recipe_.startBlue, recipe_.finishBlue, progress),
                         channel(recipe_.startAlpha, recipe_.finishAlpha, progress)};
        // The corners go bottom left, bottom right, top left, top right, around the particle's
        // centre. The picture's vertical coordinate runs the other way, hence `1 - up`.
        for (const float up : {0.f, 1.f})
            for (const float right : {0.f, 1.f})
                corners_.push_back({particle.position.x + (right - 0.5f) * size,
                                    particle.position.y + (up - 0.5f) * size, right, 1 - up,
                                    color});
    }
    toView(corners_.data(), int(corners_.size()), drawTransform());
    Canvas::shared().quads(texture_, corners_.data(), int(corners_.size() / 4),
                           recipe_.additive != 0 ? kAdditive : Blend{});
    Node::draw();
}

} // namespace pane
