/*
 * Builds a frame animation from a tpxml document's XML and plays it on a sprite. InitFromXml turns
 * the file's fractions into cutouts, anchors and points; while the motion runs, update picks a
 * frame for the progress and show puts it on the target. create returns null unless at least one
 * frame remains, and frameAt relies on that.
 */
#include "Classes/map/tpxml_animate.h"

#include "Classes/map/text_values.h"
#include "engine/motion_flow.h"
#include "engine/sprite.h"
#include "framework/path.h"

#include <algorithm>
#include <cstdlib>

namespace Hollowmere {

using pane::Size;
using pane::Vec2;
using pyx_singlebyte::XmlNode;
using pyx_singlebyte::XString;

static Vec2 pointOf(const XmlNode& node, const char* name) {
    return readPoint(node.FindAttribValue(name));
}

// The "/../" cancels the tpxml file's own name: "map/a.tpxml" with the File "b.png" gives
// "map/b.png". An empty name stays empty instead of becoming a folder.
XString tpxmlTexturePath(const char* path, const XmlNode& root) {
    const XString file = root.FindAttribValue("File");
    return file.IsEmpty() ? file : _pyxFileFixupPathA(XString(path) + "/../" + file);
}

pane::Texture* loadTpxmlTexture(const char* path, const XmlNode& root) {
    return pane::TextureStore::shared().load(tpxmlTexturePath(path, root));
}

static int millisecondsOf(const XmlNode& frame) {
    return std::max(0, atoi(frame.FindAttribValue("Duraion"))); // misspelt in the files
}

int tpxmlMilliseconds(const XmlNode& root) {
    const XmlNode* params = root.FindFirstNode("RelativeParams");
    if (!params) return 0;
    int64_t total = atoi(params->FindAttribValue("Duration"));
    // Without a common duration the frames' own are summed, in 64 bits so that large values can't
    // overflow. Frames of 100 and 200 give 300; frames without times give 1 through the clamp.
    if (total <= 0) {
        total = 0;
        for (const XmlNode* frame : params->Elements()) total += millisecondsOf(*frame);
    }
    return int(std::clamp<int64_t>(total, 1, INT32_MAX));
}

TpxmlAnimate* TpxmlAnimate::create(const XmlNode& root, pane::Texture* texture, int milliseconds) {
    auto* animation = new TpxmlAnimate;
    animation->autorelease();
    return animation->InitFromXml(root, texture, milliseconds) ? animation : nullptr;
}

bool TpxmlAnimate::InitFromXml(const XmlNode& root, pane::Texture* texture, int milliseconds) {
    const XmlNode* params = root.FindFirstNode("RelativeParams");
    const auto elements = params ? params->Elements() : std::vector<XmlNode*>();
    if (!texture || elements.empty()) return false;
    const Size whole = texture->size();
    const Vec2 foot = pointOf(*params, "Footstep"), head = pointOf(*params, "Headtop"),
               hit = pointOf(*params, "Hitpoint"), box = pointOf(*params, "Box");
    const float extraScale = float(atof(params->FindAttribValue("Scale")));

    // Must agree with tpxmlMilliseconds: where that function sums the frames, frameAt has to walk
    // through their times.
    timesFrames_ = atoi(params->FindAttribValue("Duration")) <= 0;
    scale_ = box.x / whole.width * (extraScale != 0 ? extraScale : 1);
    // The negated test also replaces NaN, which scale_ <= 0 would let through.
    if (!(scale_ > 0)) scale_ = 1;
    stepLength_ = int(box.x * float(atof(params->FindAttribValue("Step"))));

    frames_.clear();
    for (const XmlNode* node : elements) {
        const Vec2 corner = pointOf(*node, "Locate"), size = pointOf(*node, "Size"),
                   offset = pointOf(*node, "OpacityOffset");
        // Turns the file's top-down fractions into points above the frame's lower left corner.
        // With a texture 512 high, size 0.25, offset 0.125 and a point at 0.25, y is (0.25 -
        // 0.125) * 512 = 64.
        const auto inFrame = [&](Vec2 point) {
            return Vec2{(point.x - offset.x) * whole.width,
                        (size.y - (point.y - offset.y)) * whole.height};
        };
        const Size points{size.x * whole.width, size.y * whole.height};
        if (!(points.width > 0 && points.height > 0)) continue;
        Frame frame;
        frame.picture = pane::Cutout::create(
            texture, {{corner.x * whole.width, corner.y * whole.height}, points});
        const Vec2 stands = inFrame(foot);
        frame.anchor = {stands.x / points.width, stands.y / points.height};
        frame.head =
            inFrame(node->FindAttribValue("Headtop").IsEmpty() ? head : pointOf(*node, "Headtop"));
        frame.hit = inFrame(hit);
        frame.milliseconds = millisecondsOf(*node);
        frames_.push_back(std::move(frame));
    }
    setMilliseconds(milliseconds > 0 ? milliseconds : tpxmlMilliseconds(root));
    return !frames_.empty();
}

void TpxmlAnimate::runForeverOn(pane::Node* sprite) {
    sprite->stopMotionByTag(kLoopTag);
    pane::Forever* loop = pane::Forever::create(this);
    loop->setTag(kLoopTag);
    sprite->run(loop);
    update(0);
}

void TpxmlAnimate::runOnceOn(pane::Node* sprite, float first) {
    sprite->run(this);
    step(0); // the first step always counts 0 seconds
    step(first);
}

void TpxmlAnimate::setMilliseconds(int total) {
    milliseconds_ = total;
    setDuration(float(total) / 1000);
}

// Equal times: of 4 frames, progress 0.5 selects index 2, and 1 gives 4, clamped to 3. Own times
// of 100 and 200 with progress 0.5 of 300: 150 - 100 leaves 50, so the second is shown; a
// remainder of 0 still belongs to the earlier frame.
const TpxmlAnimate::Frame& TpxmlAnimate::frameAt(float progress) const {
    const int count = int(frames_.size());
    if (!timesFrames_) return frames_[std::clamp(int(float(count) * progress), 0, count - 1)];
    int left = int(float(milliseconds_) * progress);
    for (const Frame& frame : frames_) {
        left -= frame.milliseconds;
        if (left < 1) return frame;
    }
    return frames_.back();
}

void TpxmlAnimate::update(float progress) {
    show(frameAt(progress));
}

void TpxmlAnimate::show(const Frame& frame) {
    auto* sprite = dynamic_cast<pane::Sprite*>(target());
    if (!sprite) return;
    sprite->setCutout(frame.picture);
    sprite->setAnchor(frame.anchor);
}

// The twin is a plain TpxmlAnimate, so a subclass with its own show needs its own copy too.
// setMilliseconds also sets the duration of the base class.
pane::Motion* TpxmlAnimate::copy() {
    auto* twin = new TpxmlAnimate;
    twin->autorelease();
    twin->frames_ = frames_;
    twin->stepLength_ = stepLength_;
    twin->timesFrames_ = timesFrames_;
    twin->scale_ = scale_;
    twin->setMilliseconds(milliseconds_);
    return twin;
}

} // namespace Hollowmere
