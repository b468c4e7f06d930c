#pragma once

#include "Classes/UI/Controller/callback_node.h"
#include "engine/node.h"

#include <array>
#include <functional>
#include <string>
#include <type_traits>
#include <vector>

namespace Hollowmere {

/** The class to which a pointer member refers. */
template <class Pointer>
struct PointedControl;
template <class Control>
struct PointedControl<Control*> {
    using type = Control;
};
template <class Control>
struct PointedControl<pane::Weak<Control>> {
    using type = Control;
};

/** The parts and callbacks that a class expects of its layout. The class finds them through this
 *  table, and a test compares every table with its layout.
 *
 *     const LayoutNeeds BagLayer::kNeeds = NeedsOf<BagLayer>("ui/config/ui_config_bag.xml")
 *         .part(1001, &BagLayer::title_)
 *         .part(1010, &BagLayer::slots_) // an array takes 1010, 1011 ...
 *         .callback("btnSell", &BagLayer::onSell);
 *
 * The members are weak pointers (pane::Weak<CTTFLabel> title_): a part that is removed reads as
 * null. The source is a layout file, or the name of a common template for a control made from one.
 */
class LayoutNeeds {
public:
    struct Part {
        int tag;
        /** Whether the node, which may be null, has the class that the code needs. */
        bool (*fits)(pane::Node* found);
        /** Stores the node in the owner's member; null when it has a different class. */
        std::function<void(pane::Node& owner, pane::Node* found)> bind;
    };
    struct Named {
        std::string name;
        MenuCallback function;
    };

    explicit LayoutNeeds(const char* source) : source_(source) {}
    /** Takes over the finished table; only these are listed in `all`. */
    LayoutNeeds(LayoutNeeds&& built);
    LayoutNeeds(const LayoutNeeds&) = delete;
    LayoutNeeds& operator=(const LayoutNeeds&) = delete;
    ~LayoutNeeds();

    const std::string& source() const { return source_; }
    const std::vector<Part>& parts() const { return parts_; }
    const std::vector<Named>& callbacks() const { return callbacks_; }
    const LayoutNeeds* base() const { return base_; }

    /** Sets the owner's members; logs each part that is missing or has a different class. */
    void bind(pane::Node& owner) const;
    MenuCallback callback(const char* name) const;

    static const std::vector<const LayoutNeeds*>& all();

protected:
    std::string source_;
    std::vector<Part> parts_;
    std::vector<Named> callbacks_;
    const LayoutNeeds* base_ = nullptr;
};

/** Builds the table of class T. */
template <class T>
class NeedsOf : public LayoutNeeds {
public:
    using LayoutNeeds::LayoutNeeds;

    /** The member may belong to a base class. */
    template <class Pointer, class Owner>
    NeedsOf&& part(int tag, Pointer Owner::*member) && {
        add<Pointer>(tag, [member](T& owner) -> Pointer& { return owner.*member; });
        return std::move(*this);
    }
    /** Consecutive tags. */
    template <class Pointer, size_t count, class Owner>
    NeedsOf&& part(int firstTag, std::array<Pointer, count> Owner::*member) && {
        for (size_t i = 0; i < count; ++i)
            add<Pointer>(firstTag + int(i),
                         [member, i](T& owner) -> Pointer& { return (owner.*member)[i]; });
        return std::move(*this);
    }
    NeedsOf&& callback(const char* name, void (T::*function)(pane::Object*)) && {
        callbacks_.push_back({name, static_cast<MenuCallback>(function)});
        return std::move(*this);
    }
    /** Adds the table of the base class. */
    NeedsOf&& with(const LayoutNeeds& base) && {
        base_ = &base;
        return std::move(*this);
    }

private:
    template <class Pointer, class Place>
    void add(int tag, Place place) {
        using Control = typename PointedControl<Pointer>::type;
        parts_.push_back(
            {tag, [](pane::Node* found) { return dynamic_cast<Control*>(found) != nullptr; },
             [place](pane::Node& owner, pane::Node* found) {
                 place(static_cast<T&>(owner)) = dynamic_cast<Control*>(found);
             }});
    }
};

} // namespace Hollowmere
