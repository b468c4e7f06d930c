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
#include <optional>

namespace Hollowmere {

/** The dialog in which a new player chooses a hero. Three cards, one for each profession, move on
 *  an oval; the one in front is selected, with a male or a female figure. */
class RoleCreationLayer : public CommonLayer, public CTextFieldDelegate {
public:
    static const LayoutNeeds kNeeds;

    RoleCreationLayer();
    ~RoleCreationLayer() override;
    static RoleCreationLayer* create(pane::Node* scene);

    const LayoutNeeds* needs() const override { return &kNeeds; }
    /** Returns false when a required part or record is missing. */
    bool initialize();
    void keyBack() override;
    unsigned qkOnNativeTouchEvent(pane::Vec2 point, unsigned event, pane::Touch* touch) override;
    void onTextTooLong() override;
    /** Creates the hero if the press on the button has found no connection. */
    void onLoggedInAgain();

    /** If the name is invalid, tells the player why. */
    bool canCreateRole();
    void randNewName();
    /** One step: brings the next or the previous profession to the front. */
    void chgProfScroll(float seconds, bool backward);

private:
    static constexpr int kProfessions = 3;

    // The layout's callbacks
    void btnCallback(pane::Object* button);
    void btnClose(pane::Object*) { keyBack(); }
    void chgProfCallback(pane::Object* button);
    void chgToMaleCallback(pane::Object*) { changeSex(Sexuality_Male); }
    void chgToFemaleCallback(pane::Object*) { changeSex(Sexuality_Female); }
    void scrollLeftCallback(pane::Object*) { scroll(false); }
    void scrollRightCallback(pane::Object*) { scroll(true); }

    bool buildCards();
    void scroll(bool backward);
    void chooseProfession(int profession);
    void proposeName();
    void changeSex(SexualityClassify sex);
    void showChoice();
    void showPlace();
    void callbackDescLabel(bool shows);
    void callbackAnimationEnd();
    void updateProBtnState();
    void setProfAnimation(const XString& actFile, float fadeSeconds);
    void createRole();
    XString getNewName() const;
    XString getNewNameFromFile(const char* element) const;

    ProfLayerUnit* frontCard() const { return cards_[size_t(profession_ - 1)]; }

    SexualityClassify sex_ = Sexuality_Female;
    int profession_ = 1;
    int awaited_ = 0; // the profession to choose after the animation, or 0
    std::optional<SexualityClassify> awaitedSex_; // likewise
    XString roleName_;                            // the name at the last check
    XmlParse names_;
    bool awaitsLogin_ = false; // the button was pressed without a connection
    bool animating_ = false;   // choices wait until the figures stand
    bool slidAcross_ = false, slidRight_ = false;
    std::array<pane::Own<ProfLayerUnit>, kProfessions> cards_; // children of the carousel
    REF<ActionShape> figure_;

    pane::Weak<CTTFLabel> description_;
    pane::Weak<CommonSprite> picture_;
    pane::Weak<pane::Node> carousel_, figureFrame_;
    pane::Weak<pane::Node> manChosen_, womanChosen_; // marks on their buttons
    pane::Weak<CTextField> nameField_;
    std::array<pane::Weak<pane::MenuItem>, kProfessions> professionButtons_;
    std::array<pane::Weak<pane::Sprite>, 2 * kProfessions> portraits_; // first the male ones
    std::array<pane::Weak<pane::Sprite>, kProfessions> places_;
};

} // namespace Hollowmere
