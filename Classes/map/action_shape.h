#pragma once

#include "Classes/map/shape.h"
#include "Classes/map/tpxml_animate.h"
#include "Classes/unit/Forward.h"
#include "engine/sprite.h"

#include <memory>
#include <unordered_map>

namespace Hollowmere {

/** The animated figure of a unit. Its act file lists named actions, each with a tpxml animation.
 *
 *  One action plays at a time: in a loop, or once, after which the figure stands idle again. A
 *  picture that arrives after another action was requested is ignored. The head label and the
 *  effects of a unit that is bound to the figure follow the figure. */
class ActionShape : public Shape {
public:
    static constexpr uint64_t kClassID = 0x860C39AD50BD7DFD;
    static constexpr int cs_nBaseShadowWidth = 100; // points of the shadow's picture
    // Actions that every figure has.
    static constexpr char kIdle[] = "待机", kRun[] = "跑", kReady[] = "战斗待机", kHit[] = "挨打",
                          kDeath[] = "死亡", kStrike[] = "普攻";
    // Detailed pictures of standing heroes and buddies, for dialogs.
    static constexpr char kNear[] = "近看";

    uint64_t get_ClassID() const override { return kClassID; }
    bool SerializeXml(XmlNode& node, int load) override;

    pane::Sprite* get_Sprite() const { return static_cast<pane::Sprite*>(get_Node()); }
    std::shared_ptr<QVUnit> get_Unit() const { return unit_.lock(); }
    void set_Unit(const std::shared_ptr<QVUnit>& unit) { unit_ = unit; }

    // Actions
    /** Continues the present action, or stands idle. */
    void set_SpriteFile(const XString& actFile, bool asynchronous);
    const XString& get_SpriteFile() const { return file_; }
    /** Returns false, and the present action goes on, when the figure lacks the action, or when a
     *  hit would interrupt a one-time action. `milliseconds` limit how late a one-time action may
     *  still start; 0 takes the duration of its file. */
    bool set_ActName(const XString& name, bool looping, bool asynchronous, int milliseconds = 0);
    const XString& get_ActName() const { return act_.name; }
    /** Starts to load the pictures of all actions, or only those for standing and running. */
    void PrepareFile(bool all);
    /** In battle stance, the idle action is the one that is ready to fight. */
    void set_BattleStance(bool battle) { battleStance_ = battle; }

    // Looks
    void set_Visible(bool visible) override;
    void set_Location(pane::Vec2 location) override;
    float get_Scale() const { return scale_ * size_; }
    void set_Scale(float scale);
    /** The size among other figures of the same scale. */
    void set_Size(float size) { size_ = size; }
    bool get_Flip() const { return flipped_; }
    /** True: the figure faces left. */
    void SetFlip(bool flipped);
    void SetAnchor(float x, float y);
    /** Shows the figure as a black silhouette. */
    void SetGray(bool gray);
    bool get_Gray() const { return gray_; }
    /** Shows the figure pale and half transparent, as what is left of somebody. */
    void SetEcho(bool echo);
    void SetBlendLighten(); // for a selected figure
    void SetBlendDefault();
    bool get_Lighten() const { return lighten_; }
    /** Puts the shadow on the ground layer of that map. */
    void SetShadow(Scene* scene);
    /** Puts the shadow on the sheet that contains the figure. */
    void SetShadow();
    /** The width of the body in shadow widths; negative while it is unknown. */
    float get_ShadowScale() const { return shadowScale_; }
    /** Moves the shadow below the drawn figure, which may leap and lunge away from its place. */
    void KeepShadowBelow();
    void FadeOut();
    /** Runs the action on the figure, and a copy on its shadow. */
    void RunAction(pane::Motion* motion);

    /** Called when the animation reaches a frame. */
    void OnFrame(const TpxmlAnimate::Frame& frame);
    /** In points of the sprite, from its lower left corner. */
    pane::Vec2 get_HitPoint() const { return hitPoint_; }
    /** The height above the location at which hits land. */
    float GetHitY() const;
    /** The width of what stands on the ground, at a scale of 1; 0 when the file doesn't tell it. */
    int get_BodyWidth() const;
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
    /** The last request. Its document distinguishes it from earlier ones. */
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
    std::unordered_map<XString, XString, PYX::hash_string, PYX::equal_string> actions_; // by action
    Act act_;                // the requested action
    Act shown_;              // the action that plays until the requested one is loaded
    REF<XmlParse> document_; // document of the requested action
    bool battleStance_ = false, lighten_ = false, gray_ = false, echo_ = false, flipped_ = false;
    float scale_ = 1, size_ = 1;
    float frameScale_ = 1; // scale of the figure relative to its texture
    pane::Vec2 hitPoint_;
    pane::Own<pane::Sprite> shadow_;
    bool shadowOnGround_ = false; // the shadow lies on a map, among other shadows
    float shadowScale_ = -1;
};

} // namespace Hollowmere
