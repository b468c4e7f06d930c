#pragma once

#include "Classes/UI/Controller/callback_node.h"
#include "engine/node.h"

#include <array>
#include <functional>
#include <string>
#include <type_traits>
#include <vector>

namespace Hollowmere {

/** What the code of a class expects of its layout, told once: the class finds its parts and its
 *  callbacks through this table, and a test compares every table with its layout.
 *
 *     const LayoutNeeds BagLayer::kNeeds = NeedsOf<BagLayer>("ui/config/ui_config_bag.xml")
 *         .part(1001, &BagLayer::title_)
 *         .part(1010, &BagLayer::slots_) // an array takes 1010, 1011 ...
 *         .callback("btnSell", &BagLayer::onSell);
 *
 * The source is a layout file, or the name of a common template for a control made from one. */
class LayoutNeeds {
public:
    struct Part {
        int tag;
        /** Stores the node, or null when it is of another kind; answers whether it fits. */
        std::function<bool(pane::Node& owner, pane::Node* found)> bind;
    };
    struct Named {
        std::string name;
        MenuCallback function;
    };

    explicit LayoutNeeds(const char* source) : source_(source) {}
    /** The finished table; only these are listed in `all`. */
    LayoutNeeds(LayoutNeeds&& built);
    LayoutNeeds(const LayoutNeeds&) = delete;
    LayoutNeeds& operator=(const LayoutNeeds&) = delete;
    ~LayoutNeeds();

    const std::string& source() const { return source_; }
    const std::vector<Part>& parts() const { return parts_; }
    const std::vector<Named>& callbacks() const { return callbacks_; }

    /** Fills the owner's members; logs each part that is missing or of another kind. */
    void bind(pane::Node& owner) const;
    MenuCallback callback(const char* name) const;

    static const std::vector<const LayoutNeeds*>& all();

protected:
    std::string source_;
    std::vector<Part> parts_;
    std::vector<Named> callbacks_;
    const LayoutNeeds* base_ = nullptr;
};

/** Makes the table of class T. */
template <class T>
class NeedsOf : public LayoutNeeds {
public:
    using LayoutNeeds::LayoutNeeds;

    template <class Control>
    NeedsOf&& part(int tag, Control* T::*member) && {
        parts_.push_back({tag, [member](pane::Node& owner, pane::Node* found) {
                              Control*& place = static_cast<T&>(owner).*member;
                              place = dynamic_cast<Control*>(found);
                              return place != nullptr;
                          }});
        return std::move(*this);
    }
    /** One tag after the other. */
    template <class Control, size_t count>
    NeedsOf&& part(int firstTag, std::array<Control*, count> T::*member) && {
        for (size_t i = 0; i < count; ++i)
            parts_.push_back({firstTag + int(i), [member, i](pane::Node& owner, pane::Node* found) {
                                  Control*& place = (static_cast<T&>(owner).*member)[i];
                                  place = dynamic_cast<Control*>(found);
                                  return place != nullptr;
                              }});
        return std::move(*this);
    }
    NeedsOf&& callback(const char* name, void (T::*function)(pane::Object*)) && {
        callbacks_.push_back({name, static_cast<MenuCallback>(function)});
        return std::move(*this);
    }
    /** What the base class expects is expected here too. */
    NeedsOf&& with(const LayoutNeeds& base) && {
        base_ = &base;
        return std::move(*this);
    }
};

} // namespace Hollowmere
