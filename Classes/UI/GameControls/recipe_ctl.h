#pragma once

#include "Classes/UI/Controller/list_cell.h"
#include "Classes/att/Forward.h"

#include <array>

namespace Hollowmere {

class CMenuTTFLabel;
class CTTFLabel;
class IconValueCtl;
class ItemIconCtl;

/** A recipe with its materials. The first button cooks it, the second one cooks it for ingots. */
class RecipeCtl : public ListCell {
public:
    static const LayoutNeeds kNeeds;
    static constexpr int kMaterials = 5; // water, rice, vegetables, fish, meat

    const LayoutNeeds* needs() const override { return &kNeeds; }
    /** Returns false for null. */
    bool initData(const RecipeAttribute* recipe);
    void setRecipeCounts(unsigned count);
    void setValidMaterial(int material, bool enough);
    void setVailedCook(bool possible);
    void setDirecctBtnVisible(bool visible);
    /** With false only the outline is shown, for a recipe that the player does not have yet. */
    void setKnown(bool known);
    unsigned qkOnNativeTouchEvent(pane::Vec2 point, unsigned event, pane::Touch* touch) override;
    uint32_t recipe() const { return recipe_; }

private:
    void btnCookCallback(pane::Object*) { cook(recipe_, false); }
    void btnCookDirectCallback(pane::Object*);
    static void cook(uint32_t recipe, bool forIngots);
    void showGain(const ItemAttribute& food);

    uint32_t recipe_ = 0;
    pane::Weak<CTTFLabel> name_, experience_, bonus_;
    pane::Weak<CMenuTTFLabel> cook_, cookDirect_;
    pane::Weak<IconValueCtl> count_;
    pane::Weak<ItemIconCtl> dish_;
    pane::Weak<pane::Node> unknown_;
    std::array<pane::Weak<IconValueCtl>, kMaterials> materials_;
};

} // namespace Hollowmere
