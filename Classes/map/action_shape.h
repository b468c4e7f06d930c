#pragma once

#include "Classes/map/shape.h"
#include "Classes/map/tpxml_animate.h"
#include "Classes/unit/Forward.h"
#include "engine/sprite.h"

#include <memory>
#include <unordered_map>

namespace Hollowmere {

/** The animated figure of somebody. Its act file lists named actions, each with a tpxml animation.
 *
 * One action plays at a time: in a loop, or once, after which the figure stands idle again. A
 * picture that comes late, when another action is wanted already, is ignored. With a unit bound to
 * it, the figure carries the unit's head label and effects along. */
class ActionShape : public Shape {
public:
    static constexpr uint64_t kClassID = 0x860C39AD50BD7DFD;
    static constexpr int cs_nBaseShadowWidth = 100; // points of the shadow's picture
    // Actions that every figure has.
    static constexpr char kIdle[] = "待机", kRun[] = "跑", kReady[] = "战斗待机", kHit[] = "挨打",
                          kDeath[] = "死亡", kStrike[] = "普攻";

    uint64_t get_ClassID() const override { return kClassID; }
    bool SerializeXml(XmlNode& node, int load) override;

    pane::Sprite* get_Sprite() const { return static_cast<pane::Sprite*>(get_Node()); }
    std::shared_ptr<QVUnit> get_Unit() const { return unit_.lock(); }
    void set_Unit(const std::shared_ptr<QVUnit>& unit) { unit_ = unit; }

    // Actions
    /** Goes on with the present action, or stands idle. */
    void set_SpriteFile(const XString& actFile, bool asynchronous);
    const XString& get_SpriteFile() const { return file_; }
    /** False, and the present action goes on, when the figure has no such action, or is to be hit
     *  while it does something once. The duration (ms) tells how late a one-time action may still
     *  begin; 0 takes that of its file. */
    bool set_ActName(const XString& name, bool looping, bool asynchronous, int milliseconds = 0);
    const XString& get_ActName() const { return act_.name; }
    /** Has the pictures loaded: of all actions, or only for standing and running. */
    void PrepareFile(bool all);
    /** Idle then means ready to fight. */
    void set_BattleStance(bool battle) { battleStance_ = battle; }

    // Looks
    void set_Visible(bool visible) override;
    void set_Location(pane::Vec2 location) override;
    float get_Scale() const { return scale_; }
    void set_Scale(float scale);
    bool get_Flip() const { return flipped_; }
    /** Faces left. */
    void SetFlip(bool flipped);
    void SetAnchor(float x, float y);
    /** A black silhouette. */
    void SetGray(bool gray);
    bool get_Gray() const { return gray_; }
    void SetBlendLighten(); // selected
    void SetBlendDefault();
    /** On the ground of that map. */
    void SetShadow(Scene* scene);
    /** On the sheet that the figure itself was added to. */
    void SetShadow();
    /** How wide the body is, in shadow widths; negative before it is known. */
    float get_ShadowScale() const { return shadowScale_; }
    void FadeOut();
    /** On the figure, and a copy of it on its shadow. */
    void RunAction(pane::Motion* motion);

    /** Its animation has come to that frame. */
    void OnFrame(const TpxmlAnimate::Frame& frame);
    /** From the lower left corner of the sprite, in its own points. */
    pane::Vec2 get_HitPoint() const { return hitPoint_; }
    /** How far above the location blows land. */
    float GetHitY() const;
    pane::Rect get_BoundBox() override;
    Hit HitTest(pane::Vec2 layerPoint) override;
    void UpdateScale(float layerScale) override;
    void Detach() override;
    void onEnter() override;
    void onExit() override;

protected:
    void CopyFrom(const Shape& other) override;
    void Reload() override;

private:
    struct Act {
        XString name;
        bool looping = false;
    };
    /** What was asked for last. Its document tells it from all others. */
    struct Request {
        REF<XmlParse> document;
        int64_t startTime;
        int milliseconds;
    };

    void load(bool asynchronous);
    bool readActions();
    bool apply(pane::Texture* texture, const Request& request);
    void play(TpxmlAnimate* animation);
    void applyLook();
    void addShadow(pane::Node* parent, bool onGround);
    void placeShadow();

    std::weak_ptr<QVUnit> unit_;
    XString file_;
    std::unordered_map<XString, XString, PYX::hash_string, PYX::equal_string> actions_; // files
    Act act_;                // the one that is wanted
    Act shown_;              // the one that plays until the picture of that has come
    REF<XmlParse> document_; // of the wanted one
    bool battleStance_ = false, lighten_ = false, gray_ = false, flipped_ = false;
    float scale_ = 1;
    float frameScale_ = 1; // how much larger than its texture the figure is meant to be
    pane::Vec2 hitPoint_;
    pane::Own<pane::Sprite> shadow_;
    bool shadowOnGround_ = false; // of a map, among those of others
    float shadowScale_ = -1;
};

} // namespace Hollowmere
