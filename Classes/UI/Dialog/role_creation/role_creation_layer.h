#pragma once

#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/common_layer.h"
#include "Classes/UI/Controller/common_sprites.h"
#include "Classes/UI/Controller/text_field.h"
#include "Classes/UI/Dialog/role_creation/prof_layer_unit.h"
#include "Classes/map/action_shape.h"
#include "engine/menu.h"
#include "framework/xml_document.h"

#include <array>

namespace Hollowmere {

/** Where a new player chooses who to be. Three cards, one for each profession, turn on an oval; the
 *  one in front is the choice, with a man or a woman. */
class RoleCreationLayer : public CommonLayer, public CTextFieldDelegate {
public:
    static const LayoutNeeds kNeeds;

    RoleCreationLayer();
    ~RoleCreationLayer() override;
    static RoleCreationLayer* create(pane::Node* scene);

    const LayoutNeeds* needs() const override { return &kNeeds; }
    /** False when something is missing without which nobody can be made. */
    bool initialize();
    void keyBack() override;
    unsigned qkOnNativeTouchEvent(pane::Vec2 point, unsigned event, pane::Touch* touch) override;
    void onTextTooLong() override;

    /** Tells the player what is wrong with the name. */
    bool canCreateRole();
    void randNewName();
    /** One step: the next profession comes to the front, or the one before. */
    void chgProfScroll(float seconds, bool backward);

private:
    static constexpr int kProfessions = 3;

    // The layout's callbacks
    void btnCallback(pane::Object* button);
    void chgProfCallback(pane::Object* button);
    void chgToMaleCallback(pane::Object*) { changeSex(Sexuality_Male); }
    void chgToFemaleCallback(pane::Object*) { changeSex(Sexuality_Female); }
    void scrollLeftCallback(pane::Object*) { scroll(false); }
    void scrollRightCallback(pane::Object*) { scroll(true); }

    bool buildCards();
    void scroll(bool backward);
    void changeSex(SexualityClassify sex);
    void showChoice();
    void callbackDescLabel(bool shows);
    void onCardInFront();
    void callbackAnimationEnd() { animating_ = false; }
    void updateProBtnState();
    void setProfAnimation(const XString& actFile, float fadeSeconds);
    void createRole();
    XString getNewName() const;
    XString getNewNameFromFile(const char* element) const;

    ProfLayerUnit* frontCard() const { return cards_[size_t(profession_ - 1)]; }

    SexualityClassify sex_ = Sexuality_Female;
    int profession_ = 1;
    XString roleName_; // as it was checked last
    XmlParse names_;
    bool animating_ = false; // nobody can choose meanwhile
    bool slidAcross_ = false, slidRight_ = false;
    std::array<pane::Own<ProfLayerUnit>, kProfessions> cards_; // below the carousel
    REF<ActionShape> figure_;

    pane::Weak<CTTFLabel> description_;
    pane::Weak<CommonSprite> picture_;
    pane::Weak<pane::Node> carousel_, figureFrame_;
    pane::Weak<pane::Node> manChosen_, womanChosen_; // marks on their buttons
    pane::Weak<CTextField> nameField_;
    std::array<pane::Weak<pane::MenuItem>, kProfessions> professionButtons_;
    std::array<pane::Weak<pane::Sprite>, 2 * kProfessions> portraits_; // the men first
};

} // namespace Hollowmere
