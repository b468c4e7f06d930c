/*
 * Couples a particle effect to a map shape: effect name, anchor and scale are stored here, and the
 * node that shows them is created later, when the texture is loaded.
 */
#pragma once

#include "Classes/map/shape.h"

namespace Hollowmere {

/** A particle effect of the engine, such as fire or smoke, on a map. */
class ParticleShape : public Shape {
public:
    static constexpr uint64_t kClassID = 0x6DBA452850BF246E;

    uint64_t get_ClassID() const override { return kClassID; }
    bool SerializeXml(XmlNode& node, int load) override;

    void set_ParticleSysFile(const XString& file);
    void set_AnchorPoint(pane::Vec2 anchor);
    float get_Scale() const { return scale_; }
    void set_Scale(float scale);

    Hit HitTest(pane::Vec2 layerPoint) override;
    void UpdateScale(float layerScale) override;
    void onEnter() override;

protected:
    void CopyFrom(const Shape& other) override;
    void Reload() override;

private:
    void show(pane::Texture* texture, const XString& path);

    XString file_;
    // As a fraction of the box; this default puts the shape's origin in its middle.
    pane::Vec2 anchor_{0.5f, 0.5f};
    float scale_ = 1;
};

} // namespace Hollowmere
