#pragma once

#include "Classes/map/back_scene.h"
#include "Classes/map/camera.h"
#include "Classes/map/layer.h"

#include <array>

namespace Hollowmere {

/** A map: eight layers of shapes, shown on a node of its owner (the host), whose content size is
 *  the size of the view.
 *
 *  A map must be attached before it is loaded, because shapes need attached layers. The owner
 *  updates the map in every frame and tells it when the host enters or leaves the stage. */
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
    /** Starts to load the resources that a scene file lists. False when it lists none. */
    static bool PrepareLoadScene(const XString& path);

    /** Null for an invalid index. */
    Layer* get_Layer(int index) const;
    /** Null when there is none; an empty name never matches. */
    Shape* FindShapeByName(int layer, const XString& name) const;
    /** The front-most figure of a unit that is opaque at this point, or null. */
    ActionShape* HitTest(pane::Vec2 world) const;
    /** The same for a finger: also accepts the mark above a character, a small margin around it and
     *  the gaps between its limbs. */
    ActionShape* FindTouched(pane::Vec2 world) const;
    void set_AllLayerScale(float scale);
    float get_AllLayerScale() const;

    // The view. Offsets are the position of its lower left corner in world units.
    pane::Node* get_Host() const { return host_; }
    pane::Size get_ViewSize() const; // empty without a host
    pane::Size get_SceneSize() const { return size_; }
    void set_SceneSize(pane::Size size);
    pane::Vec2 get_Offset() const { return offset_; }
    void set_Offset(pane::Vec2 offset);
    /** Limits the offset so that a view zoomed about its middle stays within the map. */
    void SetOffsetNotCross(pane::Vec2 offset, float zoom);
    /** The offset that centres the view on the point, as far as the map's edges allow. */
    pane::Vec2 GetCameraOffset(pane::Vec2 point) const;
    void SetCameraOffset(pane::Vec2 point);
    void SetCameraMiddle();
    /** Moves the map with a finger, and the camera with it. */
    void Drag(pane::Vec2 by);
    /** Moves the view to the camera, if there is one. */
    void UpdateCamera();
    Camera* get_Camera() const { return camera_.get(); }
    void set_Camera(const REF<Camera>& camera);

    const XString& get_FilePath() const { return path_; }

    // From the file
    pane::Vec2 BattleOrigin{640, 128};
    pane::Vec2 BornLocation; // position of arriving heroes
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
