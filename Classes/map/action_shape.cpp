/*
 * Draws a figure whose act file maps action names to animation files. A request is noted in `act_`
 * and `document_` first; once its texture is there, `apply` checks that no newer request has
 * replaced it, and `play` starts the animation and notes it in `shown_`. If no animation comes of
 * it, `act_` returns to `shown_`. The sprite exists only while the figure is on stage, so file,
 * action, scale and tints are kept in fields, from which `load` sets up a new sprite.
 */
#include "Classes/map/action_shape.h"

#include "Classes/att/skill_attribute.h"
#include "Classes/att/xml_fields.h"
#include "Classes/map/action_shape_animate.h"
#include "Classes/map/image_shape.h"
#include "Classes/map/scene.h"
#include "Classes/map/shape_actions.h"
#include "Classes/map/shape_function.h"
#include "Classes/unit/unit.h"
#include "engine/clock.h"
#include "engine/motion_flow.h"
#include "engine/motion_ready.h"
#include "framework/data_file.h"

#include <algorithm>
#include <cstdlib>

namespace Hollowmere {

namespace {

constexpr char kShadowPicture[] = "fx/shadow/shade.png";
constexpr char kRingPicture[] = "ui/image/formation/place_chosen.png";
constexpr int kLargestTexture = 2048;
constexpr uint8_t kShade = 170; // a silhouette lets some of its ghost light through
constexpr uint8_t kEcho = 165;
constexpr pane::Rgb kPlain{255, 255, 255}, kBlack{0, 0, 0}, kPale{165, 205, 255};

/** A selected figure keeps its colours and stands in a ring of light, which follows its shadow. */
void ringTheFeet(pane::Sprite& shadow, bool lit) {
    constexpr int kRing = 1;
    constexpr float kWider = 1.6f; // than the shadow
    // The ring is made when first needed and found by its tag afterwards. As a child of the shadow
    // it moves and scales with it: for a shadow 100 points wide and a ring picture of 200, its own
    // scale is 0.8.
    pane::Node* ring = shadow.childByTag(kRing);
    if (!ring && lit && (ring = pane::Sprite::create(kRingPicture))) {
        const pane::Size size = shadow.contentSize();
        ring->setScale(kWider * size.width / ring->contentSize().width);
        ring->setPosition({size.width / 2, size.height / 2});
        shadow.addChild(ring, 1, kRing);
    }
    if (ring) ring->setVisible(lit);
}

} // namespace

bool ActionShape::SerializeXml(XmlNode& node, int load) {
    Shape::SerializeXml(node, load);
    XmlFields fields(node, load);
    fields("m_strFile", file_);
    fields("ActName", act_.name);
    fields("Scale", scale_);
    fields("MirrorX", flipped_);
    if (!load) return true;
    // Zero and negative scales become 1 as well; mirroring is left to `flipped_`.
    if (scale_ < 0.00001f) scale_ = 1;
    this->load(true);
    return true;
}

void ActionShape::CopyFrom(const Shape& other) {
    Shape::CopyFrom(other);
    const auto& figure = static_cast<const ActionShape&>(other);
    // The unit, `size_`, the tints and the shadow are not taken over here. The actions need no
    // copying, because `load` reads them from the file.
    scale_ = figure.scale_;
    flipped_ = figure.flipped_;
    battleStance_ = figure.battleStance_;
    file_ = figure.file_;
    load(true);
}

void ActionShape::set_SpriteFile(const XString& actFile, bool asynchronous) {
    if (file_ == actFile) return;
    file_ = actFile;
    load(asynchronous);
}

void ActionShape::Reload() {
    load(true);
}

void ActionShape::load(bool asynchronous) {
    // A negative value makes `play` measure the body again for the new file.
    shadowScale_ = -1;
    if (!readActions()) return;
    showNode(pane::Sprite::create());
    // `act_` must be empty before the request below, or `set_ActName` would take the action for
    // one that is already playing and leave the new sprite bare.
    const XString before = std::exchange(act_, {}).name;
    shown_ = {};
    if (!set_ActName(before, true, asynchronous)) set_ActName(kIdle, true, asynchronous);
    applyLook();
    if (const auto unit = get_Unit()) unit->SetNameLabel(unit->get_ShowsBlood());
}

bool ActionShape::readActions() {
    XmlParse document;
    if (file_.IsEmpty() || !LoadXmlFromFile(document, file_, true, true)) return false;
    // Cleared only after the new document has been read, so that a failed read keeps the former
    // actions. If a name occurs twice, the later entry wins.
    actions_.clear();
    for (XmlNode* element : document.Elements()) {
        ActionAttribute action;
        action.SerializeXml(*element, 1);
        actions_[action.Name] = action.File;
    }
    return true;
}

bool ActionShape::set_ActName(const XString& name, bool looping, bool asynchronous,
                              int milliseconds) {
    // While a strike plays once, `act_.looping` is false and a hit is refused; while the figure
    // runs or stands in a loop, the hit is accepted.
    if (name.IsEmpty() || (name == kHit && !act_.looping)) return false;
    // A looping request for the current action lets it go on undisturbed, whereas a one-time
    // request starts it anew.
    if (name == act_.name && looping) return true;
    const auto action = actions_.find(name);
    if (action == actions_.end()) return false;
    if (!get_Sprite()) { // the map is not on stage; `load` will continue with it
        // A one-time action is not kept, since `load` would later request it as a loop.
        if (looping) act_ = {name, looping};
        return looping;
    }
    const XString& file = action->second;
    // Each request gets a document of its own, so that `apply` can tell even two requests for the
    // same action apart.
    const REF<XmlParse> document(new XmlParse);
    if (!file.view().ends_with("tpxml") || !LoadXmlFromFile(*document, file, true, true))
        return false;

    act_ = {name, looping};
    document_ = document;
    // The time is taken before the texture is loaded, so that loading counts towards the delay
    // that `apply` checks.
    const Request request{document, pane::Clock::milliseconds(), milliseconds};
    const XString path = tpxmlTexturePath(file, *document);
    if (asynchronous) {
        AsynchLoadTexture(path, [=, this](pane::Texture* texture) { apply(texture, request); });
        return true;
    }
    auto& textures = pane::TextureStore::shared();
    const pane::Own<pane::Texture> texture = textures.load(path);
    const bool tooLarge =
        texture && std::max(texture->width(), texture->height()) > kLargestTexture;
    // A picture with a side above the limit, such as 4096 by 512, leaves the store again and is
    // passed on as null. A side of exactly 2048 is accepted.
    if (tooLarge) textures.remove(path);
    return apply(tooLarge ? nullptr : texture.get(), request);
}

bool ActionShape::apply(pane::Texture* texture, const Request& request) {
    if (!get_Sprite() || request.document != document_) return false; // replaced by a newer request
    const int duration =
        request.milliseconds > 0 ? request.milliseconds : tpxmlMilliseconds(*request.document);
    // A one-time action of 600 ms requested at 1000 is dropped if its picture arrives at 1700,
    // because 1600 has passed. Loops are never late.
    const bool late = !act_.looping && request.startTime + duration < pane::Clock::milliseconds();
    TpxmlAnimate* animation =
        late ? nullptr : ActionShapeAnimate::create(this, *request.document, texture);
    if (!animation) {
        // The sprite still plays the former action, so `act_` has to name it again. Otherwise hits
        // could be refused on account of an action that never started.
        act_ = shown_;
        return false;
    }
    play(animation);
    return true;
}

void ActionShape::play(TpxmlAnimate* animation) {
    shown_ = act_;
    frameScale_ = animation->scale();
    // Tested before `looping`, because `load` requests the former action as a loop and a dead
    // figure must not fall over and over.
    if (act_.name == kDeath) { // falls once and remains lying
        get_Sprite()->stopMotionByTag(TpxmlAnimate::kLoopTag);
        animation->setTag(TpxmlAnimate::kLoopTag);
        get_Sprite()->run(animation);
        animation->update(0);
    } else if (act_.looping) {
        animation->runForeverOn(get_Sprite());
    } else {
        get_Sprite()->stopMotionByTag(TpxmlAnimate::kLoopTag);
        // The stance is read now, so a change during the action doesn't affect which idle action
        // follows it.
        pane::Sequence* once = pane::Sequence::create(
            {animation, SetActionShapeActAction::create(this, battleStance_ ? kReady : kIdle)});
        once->setTag(TpxmlAnimate::kLoopTag);
        get_Sprite()->run(once);
        once->update(0);
    }
    // Measured once per `load`, so that the shadow keeps its size from action to action. A body
    // width of 80 gives 0.8; without one, a frame 120 wide at a frame scale of 0.5 gives 0.6.
    if (shadowScale_ < 0) {
        const int body = get_BodyWidth();
        const float frame = animation->frames()[0].picture->rect().size.width;
        shadowScale_ = (body > 0 ? float(body) : frame * frameScale_) / cs_nBaseShadowWidth;
    }
    UpdateScale(get_LayerScale());
}

void ActionShape::PrepareFile(bool all) {
    for (const auto& [name, file] : actions_) {
        if (!all && name != kIdle && name != kRun) continue;
        if (name == kNear) continue; // only dialogs show them
        XmlParse document;
        if (!LoadXmlFromFile(document, file, true, true)) return;
        pane::TextureStore::shared().loadAsync(tpxmlTexturePath(file, document));
    }
}

void ActionShape::OnFrame(const TpxmlAnimate::Frame& frame) {
    hitPoint_ = frame.hit;
    const auto unit = get_Unit();
    if (!unit) return;
    if (unit->get_HeadNode()) unit->get_HeadNode()->setPosition(frame.head);
    for (const auto& [name, effect] : unit->get_Effects())
        effect.shape->set_Location(effect.place == QVUnit::kAtHit ? frame.hit
                                   : effect.place == QVUnit::kAtHead
                                       ? frame.head
                                       : get_Sprite()->anchorInPoints());
}

void ActionShape::set_Visible(bool visible) {
    Shape::set_Visible(visible);
    if (shadow_) shadow_->setVisible(visible);
    const auto unit = get_Unit();
    if (!unit) return;
    unit->ClearAllEffect();
    if (unit->get_HeadNode()) unit->get_HeadNode()->setVisible(visible);
}

void ActionShape::FadeOut() {
    if (pane::Sprite* sprite = get_Sprite()) {
        sprite->setProgram(pane::programByName("ShaderPositionTextureEmbers"));
        sprite->run(pane::fadeOut(2));
    }
    if (shadow_) shadow_->setVisible(false);
    const auto unit = get_Unit();
    if (!unit) return;
    unit->ClearAllEffect();
    if (unit->get_HeadNode()) unit->get_HeadNode()->setVisible(false);
}

void ActionShape::RunAction(pane::Motion* motion) {
    if (!get_Sprite() || !motion) return;
    get_Sprite()->run(motion);
    if (shadow_) shadow_->run(motion->copy());
}

void ActionShape::set_Location(pane::Vec2 location) {
    Shape::set_Location(location);
    placeShadow();
}

void ActionShape::set_Scale(float scale) {
    scale_ = scale;
    UpdateScale(get_LayerScale());
}

void ActionShape::SetFlip(bool flipped) {
    if (flipped_ == flipped) return;
    flipped_ = flipped;
    UpdateScale(get_LayerScale());
}

void ActionShape::SetAnchor(float x, float y) {
    if (get_Sprite()) get_Sprite()->setAnchor({x, y});
}

void ActionShape::SetGray(bool gray) {
    // `applyLook` sets the opacity only for a silhouette or an echo, so it is restored here on
    // leaving. The old value of `gray_` is needed for that, hence the test before the assignment.
    if (gray_ && !gray && get_Sprite()) get_Sprite()->setOpacity(255);
    gray_ = gray;
    applyLook();
}

void ActionShape::SetEcho(bool echo) {
    if (echo_ && !echo && get_Sprite()) get_Sprite()->setOpacity(255);
    echo_ = echo;
    applyLook();
}

void ActionShape::SetBlendLighten() {
    lighten_ = true;
    applyLook();
}

void ActionShape::SetBlendDefault() {
    lighten_ = false;
    applyLook();
}

void ActionShape::applyLook() {
    pane::Sprite* sprite = get_Sprite();
    if (!sprite) return;
    // A silhouette takes precedence over an echo when both are set, and it also hides the ring.
    sprite->setColor(gray_ ? kBlack : echo_ ? kPale : kPlain);
    if (gray_ || echo_) sprite->setOpacity(gray_ ? kShade : kEcho);
    sprite->setProgram(gray_ ? pane::programByName("ShaderPositionTextureShade") : nullptr);
    if (shadow_) ringTheFeet(*shadow_, lighten_ && !gray_);
}

void ActionShape::SetShadow(Scene* scene) {
    if (scene) addShadow(scene->get_Layer(MapLayer_Ground)->get_Node(), true);
}

void ActionShape::SetShadow() {
    // If the figure has no sprite, or its parent is not a sheet, the cast gives null and
    // `addShadow` leaves everything as it was.
    pane::Node* parent = get_Sprite() ? get_Sprite()->parent() : nullptr;
    addShadow(dynamic_cast<pane::Sheet*>(parent), false);
}

void ActionShape::addShadow(pane::Node* parent, bool onGround) {
    if (flags_ & kNoShadow || !parent) return;
    if (shadow_) shadow_->removeFromParent();
    shadow_ = pane::Sprite::create(kShadowPicture);
    if (!shadow_) return;
    shadowOnGround_ = onGround;
    shadow_->setVisible(get_Visible());
    parent->addChild(shadow_, 0);
    placeShadow();
    ringTheFeet(*shadow_, lighten_ && !gray_);
    UpdateScale(get_LayerScale());
}

void ActionShape::placeShadow() {
    if (!shadow_) return;
    shadow_->setPosition(get_Location());
    // The same offset for each figure keeps the shadows in the order of their figures: order 300
    // becomes 1048876.
    if (shadowOnGround_) shadow_->setZ(get_ZOrder() + 0x100000);
}

void ActionShape::KeepShadowBelow() {
    if (shadow_ && get_Sprite())
        shadow_->setPosition({get_Sprite()->position().x, get_Location().y});
}

void ActionShape::UpdateScale(float layerScale) {
    pane::Sprite* sprite = get_Sprite();
    if (!sprite) return;
    // `shown` includes the frame scale, but the shadow is sized from `figure`, since
    // `shadowScale_` already describes the drawn body. With a scale of 1, a layer scale of 0.5, a
    // frame scale of 2 and a shadow scale of 0.8, the sprite gets 1 and the shadow 0.54.
    const float figure = get_Scale() * layerScale, shown = figure * frameScale_;
    constexpr float kSpread = 1.35f; // it is seen around the feet
    if (shadow_) shadow_->setScale(kSpread * figure * (shadowScale_ > 0 ? shadowScale_ : 1));
    sprite->setScaleX(flipped_ ? -shown : shown);
    sprite->setScaleY(shown);
    const auto unit = get_Unit();
    // A scale of 0 would lead to a division by zero below.
    if (!unit || shown == 0) return;
    if (pane::Node* head = unit->get_HeadNode()) { // not scaled, so that it can be read
        // The inverse keeps the sign, so the label of a flipped figure isn't mirrored: -0.5 on the
        // sprite and -2 on the head give 1.
        head->setScaleX(1 / sprite->scaleX());
        head->setScaleY(1 / sprite->scaleY());
    }
    for (const auto& [name, effect] : unit->get_Effects())
        effect.shape->set_ConstantScale(1 / frameScale_);
}

float ActionShape::GetHitY() const {
    const float foot = get_Sprite() ? get_Sprite()->anchorInPoints().y : 0;
    // A hit point at 150 with the foot at 30 is 120 points up in the sprite; at a frame scale of
    // 0.5, other scales being 1, the result is 60.
    return (hitPoint_.y - foot) * get_Scale() * frameScale_ * get_LayerScale();
}

int ActionShape::get_BodyWidth() const {
    const XmlNode* params = document_ ? document_->FindFirstNode("AbsParams") : nullptr;
    return params ? atoi(params->FindAttribValue("BodyWidth")) : 0;
}

pane::Rect ActionShape::get_BoundBox() {
    return get_Sprite() ? ShapeFunction::BoundBox(*get_Sprite()) : box_;
}

Shape::Hit ActionShape::HitTest(pane::Vec2 layerPoint) {
    if (flags_ & kUntouchable) return kOutside;
    return ShapeFunction::HitTestByTexture(layerPoint, get_Location(), get_Sprite(),
                                           get_BoundBox());
}

void ActionShape::Detach() {
    // The shadow hangs on the ground layer or the sheet, not on the sprite, so it has to be
    // removed separately.
    if (shadow_) shadow_->removeFromParent();
    shadow_ = {};
    Shape::Detach();
}

void ActionShape::onEnter() {
    if (get_Sprite()) return;
    load(true);
    if (const auto unit = get_Unit()) unit->ReloadIndicatorEffect();
}

void ActionShape::onExit() {
    // The file and the action stay in their fields, from which `onEnter` rebuilds the sprite.
    dropNode();
    if (const auto unit = get_Unit()) unit->ClearNameLabel();
}

} // namespace Hollowmere
