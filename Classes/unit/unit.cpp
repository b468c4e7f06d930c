/*
 * Ties a character's data to what the map shows of it. SetActionShape gives the unit its figure;
 * effects then hang on the figure's node, indicators on the head node above the name. ClearShow
 * takes away the figure, the effects and the label but keeps the indicator entries, whose nodes
 * ReloadIndicatorEffect attaches to the new head. Effects and indicators have one entry per key,
 * and adding under a used key replaces the old one.
 */
#include "Classes/unit/unit.h"

#include "Classes/map/action_shape.h"
#include "Classes/map/image_shape.h"
#include "Classes/map/scene_with_role.h"

namespace Hollowmere {

QVUnit::QVUnit(QVUnitClassify kind) : kind_(kind), head_(pane::Node::create()) {}

QVUnit::~QVUnit() {
    ClearShow();
}

XString QVUnit::get_Name() const {
    return attribute_ ? attribute_->Name : XString();
}

void QVUnit::update(float seconds) {
    QVNode::update(seconds);
    // The base update may have finished the unit, which must not move after that.
    if (get_LifeState() != kFinished) move_.update(seconds);
}

void QVUnit::OnFinalDestroy() {
    QVNode::OnFinalDestroy();
    // From here on get_Attribute returns null and get_Name an empty name.
    attribute_ = nullptr;
}

void QVUnit::SetActionShape(ActionShape* shape) {
    ClearNameLabel();
    shape_ = REF<ActionShape>::share(shape);
}

void QVUnit::ClearShow() {
    // The member is empty before the layer is called, while the local reference keeps the figure
    // alive until the end of this method.
    const auto shape = std::exchange(shape_, nullptr);
    if (Layer* layer = shape ? shape->GetOwnerLayer() : nullptr) layer->RemoveShape(shape.get());
    ClearAllEffect();
    scene_ = nullptr;
    ClearNameLabel();
    head_ = pane::Node::create(); // a new node, because the old one may have been faded out
}

// Effects

ImageShape* QVUnit::AddEffect(const char* name, const char* file, int place) {
    if (!shape_ || !shape_->get_Node() || !head_->visible()) return nullptr;
    constexpr int kInFront = 1000;
    pane::Node& figure = *shape_->get_Node();
    const REF<ImageShape> effect(new ImageShape);
    effect->set_SpriteFile(file);
    if (effect->get_Node()) figure.addChild(effect->get_Node(), kInFront);
    // The figure updates the effects' positions with each of its frames.
    if (place == kAtFoot) effect->set_Location(figure.anchorInPoints());
    if (place == kAtHit) effect->set_Location(shape_->get_HitPoint());
    if (place == kAtHead) effect->set_Location(head_->position());
    DelEffect(name);
    effects_[name] = {effect, place};
    shape_->UpdateScale(shape_->get_LayerScale()); // and that of its effects
    // The entry in effects_ keeps the effect alive, so callers should not use the pointer after
    // this name is deleted or added again.
    return effect.get();
}

void QVUnit::DelEffect(const char* name) {
    const auto found = effects_.find(name);
    if (found == effects_.end()) return;
    found->second.shape->Detach();
    effects_.erase(found);
}

void QVUnit::ClearAllEffect() {
    // The member is emptied first, so the loop runs over a separate map even if detaching changes
    // effects_.
    for (const auto& [name, effect] : std::exchange(effects_, {})) effect.shape->Detach();
}

// Indicators

ImageShape* QVUnit::AddIndicatorEffect(int id, const char* file, int z) {
    // The label's height is the indicator's offset, so no indicator can be added before the name
    // label exists.
    const pane::Node* name = head_->childByTag(kNameLabel);
    if (!name) return nullptr;
    const REF<ImageShape> indicator(new ImageShape);
    indicator->set_SpriteFile(file);
    if (indicator->get_Node()) head_->addChild(indicator->get_Node(), z);
    indicator->set_Location({0, name->contentSize().height});
    DelIndicatorEffect(id);
    indicators_[id] = {indicator, z};
    return indicator.get();
}

void QVUnit::DelIndicatorEffect(int id) {
    const auto found = indicators_.find(id);
    if (found == indicators_.end()) return;
    found->second.shape->Detach();
    indicators_.erase(found);
}

ImageShape* QVUnit::FindIndicatorEffect(int id) const {
    const auto found = indicators_.find(id);
    return found == indicators_.end() ? nullptr : found->second.shape.get();
}

void QVUnit::ReloadIndicatorEffect() {
    for (const auto& [id, indicator] : indicators_) {
        indicator.shape->Reload();
        // The stored z puts the node back at the depth that AddIndicatorEffect was given.
        if (indicator.shape->get_Node()) head_->addChild(indicator.shape->get_Node(), indicator.z);
    }
}

} // namespace Hollowmere
