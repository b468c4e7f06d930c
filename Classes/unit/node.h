#pragma once

#include <cstdint>
#include <memory>
#include <vector>

namespace Hollowmere {

/** Base of the model's objects. They end in two steps: `Destroy` marks the object, its next
 *  `update` finishes it. The memory is released by the last shared pointer. */
class QVObject {
public:
    enum LifeState : int32_t { kFinished = 0, kAlive = 1, kDestroying = 2 };

    QVObject() = default;
    QVObject(const QVObject&) = delete;
    QVObject& operator=(const QVObject&) = delete;
    virtual ~QVObject() = default;

    LifeState get_LifeState() const { return lifeState_; }
    void Destroy();
    /** May finish the object: overrides call the base class first and then check the life state. */
    virtual void update(float seconds);

protected:
    virtual void OnDestroy() = 0;
    virtual void OnFinalDestroy() = 0;

private:
    LifeState lifeState_ = kAlive;
};

/** An object with children, which it updates and ends with itself. The newest child is first. */
class QVNode : public QVObject {
public:
    ~QVNode() override;
    QVNode* get_Parent() const { return parent_; }
    int get_ChildCount() const { return int(children_.size()); }
    /** Returns false for a child that has a parent. */
    bool AddChild(const std::shared_ptr<QVNode>& child);
    void DeleteChild(QVNode* child);
    void ClearAllChild();
    void update(float seconds) override;

protected:
    void OnDestroy() override;
    void OnFinalDestroy() override;
    virtual void OnAddChild(const std::shared_ptr<QVNode>&) {}
    virtual void OnDelChild(QVNode*) {}

private:
    QVNode* parent_ = nullptr;
    std::vector<std::shared_ptr<QVNode>> children_;
};

} // namespace Hollowmere
