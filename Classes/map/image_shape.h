#pragma once

#include "Classes/map/shape.h"
#include "Classes/map/sway.h"
#include "engine/sprite.h"

#include <optional>

namespace Hollowmere {

/** A still picture, a part of a picture described by a "pic" file, or an endless tpxml
 *  animation. */
class ImageShape : public Shape {
public:
    static constexpr uint64_t kClassID = 0xCF00A0DA50B59577;

    uint64_t get_ClassID() const override { return kClassID; }
    bool SerializeXml(XmlNode& node, int load) override;

    pane::Sprite* get_Sprite() const { return static_cast<pane::Sprite*>(get_Node()); }
    /** An animation is shown once, without its first seconds. Call it before the file is set. */
    void playOnce(float first) { onceFrom_ = first; }
    /** Also sets the size to that of the picture. */
    void set_SpriteFile(const XString& file);
    const XString& get_SpriteFile() const { return file_; }
    void Reload() override;
    /** The duration of one round in ms; 0 for a still picture. Known as soon as the file is set. */
    int get_Duration() const { return milliseconds_; }

    void set_AnchorPoint(pane::Vec2 anchor);
    /** The size before the layer's scale. 0 takes the size of the picture. */
    void set_ShowSize(pane::Size size);
    void set_ConstantScale(float scale);
    float get_ConstantScale() const { return constantScale_; }
    void set_MirrorX(bool mirrored);
    void set_MirrorY(bool mirrored);
    /** With true the picture is shown in its own size. */
    void set_IgnoreShow(bool ignore);
    float get_Scale() const;
    void set_Scale(float scale);

    pane::Rect get_BoundBox() override;
    Hit HitTest(pane::Vec2 layerPoint) override;
    void UpdateScale(float layerScale) override;
    void onEnter() override;

protected:
    void CopyFrom(const Shape& other) override;

private:
    void load(bool automaticSize);
    void show(pane::Texture* texture, const pane::Rect& part, const XmlParse* animation);

    XString file_;
    pane::Vec2 anchor_{0.5f, 0.5f};
    pane::Size showSize_;
    pane::Size picture_; // size of the picture or of the first frame; empty until it is loaded
    float constantScale_ = 1;
    float frameScale_ = 1; // scale of an animation relative to its texture
    bool mirrorX_ = false, mirrorY_ = false, ignoreShow_ = false;
    int milliseconds_ = 0;
    std::optional<float> onceFrom_; // seconds; an animation without this value is repeated
    Sway sway_;
};

} // namespace Hollowmere
