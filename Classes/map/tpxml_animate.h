#pragma once

#include "engine/motion.h"
#include "engine/texture.h"
#include "framework/xml_document.h"

#include <vector>

namespace Hollowmere {

/** The path of the texture that the document of a tpxml file names, or empty. */
pyx_singlebyte::XString tpxmlTexturePath(const char* path, const pyx_singlebyte::XmlNode& root);
/** How long one round takes by the file. */
int tpxmlMilliseconds(const pyx_singlebyte::XmlNode& root);
/** The texture that the document of a tpxml file names; null when it can't be had. */
pane::Texture* loadTpxmlTexture(const char* path, const pyx_singlebyte::XmlNode& root);

/** Plays the frames that a tpxml file cuts from one texture, each with its own anchor.
 *
 * The file gives everything as fractions of the texture, measured from its upper left corner.
 * Either all frames last equally long, or each has its own time. */
class TpxmlAnimate : public pane::Span {
public:
    static constexpr int kLoopTag = -2; // of the action that repeats one on a sprite

    struct Frame {
        pane::Own<pane::Cutout> picture;
        pane::Vec2 anchor; // where the figure stands, as a fraction of the frame
        pane::Vec2 head;   // these in points from the frame's lower left corner
        pane::Vec2 hit;
        int milliseconds;
    };

    /** Null without a texture or frames. The file's own duration counts unless another is given. */
    static TpxmlAnimate* create(const pyx_singlebyte::XmlNode& root, pane::Texture* texture,
                                int milliseconds = -1);
    virtual bool InitFromXml(const pyx_singlebyte::XmlNode& root, pane::Texture* texture,
                             int milliseconds);

    /** On a sprite for ever, in place of the one before; the first frame shows at once. */
    void runForeverOn(pane::Node* sprite);

    const std::vector<Frame>& frames() const { return frames_; }
    /** How much larger than its texture the figure is meant to be. */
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
