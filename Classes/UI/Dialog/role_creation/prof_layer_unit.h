#pragma once

#include "Classes/UI/Controller/common_layer.h"
#include "Classes/att/classify.h"
#include "engine/sprite.h"
#include "framework/xstring.h"

#include <array>

namespace Hollowmere {

/** A card of role creation: a profession with a male and a female figure. One of them is shown, the
 *  other is hidden behind it. */
class ProfLayerUnit : public CommonLayer {
public:
    struct ProfUnit {
        pane::Own<pane::Sprite> figure; // a child
        pyx_singlebyte::XString description;
        pyx_singlebyte::XString actFile;
        pyx_singlebyte::XString picture;
    };
    enum Index { kMale = 0, kFemale = 1 };

    /** Null when one of its heroes has no record. */
    static ProfLayerUnit* create(int profession, SexualityClassify sex) {
        return pane::pooled<ProfLayerUnit>(profession, sex);
    }
    bool init(int profession, SexualityClassify sex);
    using CommonLayer::init;

    void setRoleSprite(Index index, pane::Sprite* figure);
    /** Draws the visible figure above the other. */
    void reorderSex();
    /** Exchanges the two figures. */
    void chgSex(pane::Link<> whenDone);
    /** The same at once, while the card isn't seen. */
    void setSex(SexualityClassify sex);
    SexualityClassify getSex() const { return male_ ? Sexuality_Male : Sexuality_Female; }

    const pyx_singlebyte::XString& getProfDesc() const { return shown().description; }
    const pyx_singlebyte::XString& getActFile() const { return shown().actFile; }
    const pyx_singlebyte::XString& getProfDescImgFile() const { return shown().picture; }

    /** The figures keep their colours. */
    void setColor(pane::Rgb) override {}

private:
    void place(pane::Sprite& figure);
    const ProfUnit& shown() const { return units_[male_ ? kMale : kFemale]; }
    const ProfUnit& hidden() const { return units_[male_ ? kFemale : kMale]; }

    bool male_ = true;
    std::array<ProfUnit, 2> units_;
};

} // namespace Hollowmere
