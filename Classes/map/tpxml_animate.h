#pragma once

#include "engine/motion.h"
#include "engine/texture.h"
#include "framework/xml_document.h"

#include <vector>

namespace Hollowmere {

/** The path of the texture that a tpxml document names, or empty. */
pyx_singlebyte::XString tpxmlTexturePath(const char* path, const pyx_singlebyte::XmlNode& root);
/** The duration of one round according to the file. */
int tpxmlMilliseconds(const pyx_singlebyte::XmlNode& root);
/** The texture that a tpxml document names; null when it can't be loaded. */
pane::Texture* loadTpxmlTexture(const char* path, const pyx_singlebyte::XmlNode& root);

/** Plays the frames that a tpxml file cuts from one texture, each with its own anchor.
 *
 *  The file gives all lengths as fractions of the texture, measured from its upper left corner.
 *  Either all frames have the same duration, or each has its own. */
class TpxmlAnimate : public pane::Span {
public:
    static constexpr int kLoopTag = -2; // tag of the action that repeats an animation on a sprite

    struct Frame {
        pane::Own<pane::Cutout> picture;
        pane::Vec2 anchor; // position of the figure's feet, as a fraction of the frame
        pane::Vec2 head;   // head and hit: in points from the frame's lower left corner
        pane::Vec2 hit;
        int milliseconds;
    };

    /** Null without a texture or frames. `milliseconds` above 0 replace the file's duration. */
    static TpxmlAnimate* create(const pyx_singlebyte::XmlNode& root, pane::Texture* texture,
                                int milliseconds = -1);
    virtual bool InitFromXml(const pyx_singlebyte::XmlNode& root, pane::Texture* texture,
                             int milliseconds);

    /** Repeats the animation on a sprite for ever, instead of the previous one. Starts at once. */
    void runForeverOn(pane::Node* sprite);
    /** Shows the animation without its first seconds; the last picture stays. */
    void runOnceOn(pane::Node* sprite, float first);

    const std::vector<Frame>& frames() const { return frames_; }
    /** The scale of the figure relative to its texture. */
    float scale() const { return scale_; }
    int stepLength() const { return stepLength_; }

    void update(float progress) override;
    pane::Motion* copy() override;

protected:
    void setMilliseconds(int total);
    virtual void show(const Frame& frame);

private:
    const Frame& frameAt(float progress) const;

    std::vector<Frame> frames_;
    int stepLength_ = 0;
    int milliseconds_ = 0;
    bool timesFrames_ = false;
    float scale_ = 1;
};

} // namespace Hollowmere
