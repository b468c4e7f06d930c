#pragma once

#include "Classes/UI/Controller/list_cell.h"
#include "Classes/UI/GameControls/picture_request.h"
#include "framework/xstring.h"

namespace pane {
class ScrollView;
class Sprite;
} // namespace pane

namespace Hollowmere {

class CMenuTTFLabel;

/** A button in a list of pages: activities, VIP levels, rankings. Its listener receives the button,
 *  which is a child of this control. */
class ActivityUnitBtn : public ListCell {
public:
    using XString = pyx_singlebyte::XString;

    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    /** `layout` is the layout of its page. */
    void setData(int kind, const char* title, const char* icon, const char* layout);
    void setDataAndType(const char* title, unsigned type);
    void setIcon(const char* path);
    void setVipPic(int level);
    /** The button of the open page has a frame and a bright title. */
    void setChosen(bool chosen) override;
    void setListener(pane::Link<pane::Object*> listener);

    int kind() const { return kind_; }
    unsigned type() const { return type_; }
    const XString& title() const { return title_; }
    const XString& layout() const { return layout_; }
    XString fetchedFile; // a file that the page needs first

private:
    void showTitle(const char* title);
    void putTitleBesideIcon();

    int kind_ = 0;
    unsigned type_ = 0;
    XString title_, layout_;
    pane::Weak<CMenuTTFLabel> button_;
    pane::Weak<pane::Sprite> icon_, vip_;
    PictureRequest iconPicture_, vipPicture_;
};

/** Brings the button into the middle of its column, as far as the column can be scrolled. */
void scrollTo(pane::ScrollView& column, const ActivityUnitBtn& button);

} // namespace Hollowmere
