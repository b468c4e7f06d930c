#pragma once

#include "Classes/map/back_scene.h"
#include "Classes/map/camera.h"
#include "Classes/map/layer.h"

#include <array>

namespace Hollowmere {

/** A map: eight layers of shapes behind each other, shown on a node of its owner, whose content
 * size is the view.
 *
 * It is attached first and then loaded: shapes only come to be on attached layers. Its owner steps
 * it in every frame and tells it when the host enters or leaves the stage. */
class Scene : public BackScene {
public:
    Scene();
    ~Scene() override;

    void AttachScene(pane::Node* host) override;
    void DetachScene() override;
    /** On failure the scene is detached. */
    bool LoadScene(const XString& path) override;
    virtual bool SerializeXml(XmlNode& node, int load);
    virtual void update(float seconds) { UpdateCamera(); }
    void onEnter() override;
    void onExit() override;
    /** Starts to load what a scene file says that it needs. False when it says nothing. */
    static bool PrepareLoadScene(const XString& path);

    /** Null for an index that is none. */
    Layer* get_Layer(int index) const;
    /** Null when there is none; nothing has an empty name. */
    Shape* FindShapeByName(int layer, const XString& name) const;
    /** The foremost figure of a unit that is opaque there, or null. */
    ActionShape* HitTest(pane::Vec2 world) const;
    /** The same for a finger: a little room around people on the map belongs to them, and so do the
     *  gaps between their limbs. */
    ActionShape* FindTouched(pane::Vec2 world) const;
    void set_AllLayerScale(float scale);
    float get_AllLayerScale() const;

    // The view. Offsets are those of its lower left corner, in world units.
    pane::Node* get_Host() const { return host_; }
    pane::Size get_ViewSize() const; // none without a host
    pane::Size get_SceneSize() const { return size_; }
    void set_SceneSize(pane::Size size);
    pane::Vec2 get_Offset() const { return offset_; }
    void set_Offset(pane::Vec2 offset);
    /** Keeps a view that is enlarged about its middle within the map. */
    void SetOffsetNotCross(pane::Vec2 offset, float zoom);
    /** Of a view with that point in its middle, or as near as the map reaches. */
    pane::Vec2 GetCameraOffset(pane::Vec2 point) const;
    void SetCameraOffset(pane::Vec2 point);
    void SetCameraMiddle();
    /** Follows the camera, if there is one. */
    void UpdateCamera();
    Camera* get_Camera() const { return camera_.get(); }
    void set_Camera(const REF<Camera>& camera);

    const XString& get_FilePath() const { return path_; }

    // From the file
    pane::Vec2 BattleOrigin{640, 128};
    pane::Vec2 BornLocation; // where heroes arrive
    int32_t Classify = 0;
    XString SceneName; // translated
    XString DependAssemble;
    std::vector<uint32_t> DependMission;
    int32_t MinLevel = 0, MaxLevel = 0;
    XString Music;

private:
    std::array<std::unique_ptr<Layer>, MapLayer_Count> layers_;
    REF<Camera> camera_;
    pane::Vec2 offset_;
    pane::Size size_{1280, 720};
    XString path_;
    pane::Node* host_ = nullptr;
};

} // namespace Hollowmere
