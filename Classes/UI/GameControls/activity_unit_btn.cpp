/*
 * Fills one button in a column of pages with its title, its icon or VIP picture, and the look of a
 * chosen or unchosen entry. setData remembers kind, title and layout for the page and then shows
 * title and icon, whereas setDataAndType keeps a type and hides the icon. Pictures are loaded
 * through one request object each, so icon and VIP picture do not share a request.
 */
#include "Classes/UI/GameControls/activity_unit_btn.h"

#include "Classes/UI/Controller/common_buttons.h"
#include "Classes/UI/GameControls/text_colors.h"
#include "Classes/application/config.h"
#include "engine/label.h"
#include "engine/scroll.h"
#include "engine/sprite.h"
#include "engine/text_layout.h"

#include <algorithm>

namespace Hollowmere {

namespace {
constexpr int kGround = 12;
constexpr const char* kNoPicture = "ActivityUnitBtn::asynchIconShow cannot find texture";
} // namespace

const LayoutNeeds ActivityUnitBtn::kNeeds = NeedsOf<ActivityUnitBtn>("activity_btn")
                                                .part(10, &ActivityUnitBtn::button_)
                                                .part(11, &ActivityUnitBtn::icon_)
                                                .part(13, &ActivityUnitBtn::vip_);

void ActivityUnitBtn::showTitle(const char* title) {
    if (!button_) return;
    button_->setString(title);
    button_->setVisible(true);
}

void ActivityUnitBtn::setData(int kind, const char* title, const char* icon, const char* layout) {
    kind_ = kind;
    title_ = title;
    layout_ = layout;
    showTitle(title);
    setIcon(icon);
}

void ActivityUnitBtn::setIcon(const char* path) {
    if (icon_) icon_->setVisible(true);
    // An empty path requests nothing: the icon is visible with the picture it already has.
    if (*path) iconPicture_.loadInto(icon_, path, kNoPicture);
    putTitleBesideIcon();
}

/** Titles of different lengths begin below each other. */
void ActivityUnitBtn::putTitleBesideIcon() {
    constexpr float kBesideIcon = 74;
    auto* title = button_ ? dynamic_cast<pane::Label*>(button_->label()) : nullptr;
    if (!title) return;
    const float length = pane::measureText(title->text(), title->font(), title->fontSize()).width;
    // Half of the label's unused width is taken off, so that the text and not its box begins at
    // 74. With a box of 200, a text of 120 gives x = 74 - 40 = 34, and a text of 160 gives 54.
    title->setPosition({kBesideIcon - (title->dimensions().width - length) / 2, 0});
}

void ActivityUnitBtn::setDataAndType(const char* title, unsigned type) {
    type_ = type;
    showTitle(title);
    if (icon_) icon_->setVisible(false);
}

void ActivityUnitBtn::setVipPic(int level) {
    XString path;
    path.Format("ui/image/function/vip/rights/v%d.png", level);
    vipPicture_.loadInto(vip_, path, kNoPicture);
}

void ActivityUnitBtn::setChosen(bool chosen) {
    constexpr pane::Rgb kDim{178, 164, 132};
    if (button_) button_->setColor(chosen ? text_colors::kChosen : kDim);
    const XString path = GameConfig::shared()->get_ConfigText(chosen ? "Activity/SelectFrame"
                                                                     : "Activity/UnSelectFrame");
    Node* ground = childByTag(kGround);
    // Without a ground in the layout or a configured path, the present frame stays.
    if (ground && !path.IsEmpty())
        NodeUtil::ChangeSprite9Image(ground, this, this, {6, 6, {}, {}}, path,
                                     ground->contentSize());
}

void ActivityUnitBtn::setListener(pane::Link<pane::Object*> listener) {
    if (button_) button_->setCallback(listener);
}

void scrollTo(pane::ScrollView& column, const ActivityUnitBtn& button) {
    const pane::Size size = button.contentSize();
    const pane::Vec2 middle =
        column.container()->toLocal(button.toWorld({size.width / 2, size.height / 2}));
    // In a view 400 high, a button whose middle is at 900 asks for 200 - 900 = -700. If the lowest
    // offset is -600, the column stops there and the button is off the middle.
    const float offset = column.viewSize().height / 2 - middle.y;
    column.setContentOffset({0, std::clamp(offset, column.minOffset().y, column.maxOffset().y)});
}

} // namespace Hollowmere
