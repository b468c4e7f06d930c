/*
 * Shows one VIP level at a time: its allowances as text, the goods of its gift and whether that
 * gift can be taken. Opening the page, pressing a level button and a change of the hero's taken
 * gifts all lead to setInfo, which stores the level in shown_ for the other methods. describe
 * builds the text and records where pictures belong, and showMarks places them once the text has
 * been set. While the page is visible, changes of the hero's values refresh the header and the
 * state of the gift.
 */
#include "Classes/UI/Dialog/payments/new_vip_layer.h"

#include "Classes/UI/Controller/common_grid.h"
#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/container_layers.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/GameControls/activity_unit_btn.h"
#include "Classes/UI/GameControls/gift_grid.h"
#include "Classes/UI/GameControls/item_icon_ctl.h"
#include "Classes/UI/GameControls/obstacle.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/payment.h"
#include "Classes/att/attribute_content.h"
#include "engine/sprite.h"
#include "engine/text_layout.h"
#include "framework/bits.h"
#include "framework/log.h"
#include "framework/translation.h"

#include <algorithm>

namespace Hollowmere {

namespace {

enum VipDescKind { kGift = 19, kLastKind = 29 };
constexpr size_t kMostLines = 30;

/** The lowest reached level whose gift is left, or else the other one. */
unsigned levelWithGift(const QVHeroUnit& hero, unsigned other) {
    // Bit number level in VipGifts is set once that gift is taken. At VIP 3 with bits 1 and 3 set
    // the result is 2; at VIP 0 the loop does not run and other is returned.
    for (int level = 1; level <= hero.get_SingleValue(SingleValue_VipLevel); ++level)
        if (!PYX::HasBit(hero.get_SingleValue(SingleValue_VipGifts), unsigned(level)))
            return unsigned(level);
    return other;
}

} // namespace

const LayoutNeeds CNewVipLayer::kNeeds = NeedsOf<CNewVipLayer>("ui/config/ui_config_new_vip.xml")
                                             .part(8, &CNewVipLayer::levels_)
                                             .part(10, &CNewVipLayer::levelButtons_)
                                             .part(11, &CNewVipLayer::text_)
                                             .part(12, &CNewVipLayer::shownLevel_)
                                             .part(13, &CNewVipLayer::gifts_)
                                             .part(17, &CNewVipLayer::textScroll_)
                                             .part(20, &CNewVipLayer::taken_)
                                             .part(21, &CNewVipLayer::take_)
                                             .part(22, &CNewVipLayer::lamps_)
                                             .part(23, &CNewVipLayer::softEdge_)
                                             .part(24, &CNewVipLayer::takeButton_)
                                             .callback("btnCharge", &CNewVipLayer::btnCharge)
                                             .callback("btnGetGift", &CNewVipLayer::btnGetGift);

bool CNewVipLayer::initAfterCreate() {
    const std::pair<pane::Node*, int> needed[] = {
        {levels_.get(), 8}, {levelButtons_.get(), 10}, {gifts_.get(), 13}};
    // initBtns and setInfo use these three parts without a check, so a missing one ends the setup
    // before either is called.
    for (const auto& [part, tag] : needed)
        if (!part) {
            PYX::Log("CVIPLayer::initAfterCreate faild : cannot find node by tag[%d]", tag);
            return true;
        }
    // The header must find its parts before reset fills them, and the buttons must exist before
    // setInfo marks the chosen one.
    header_.find(*this);
    initBtns();
    reset();
    if (const auto hero = leadHero())
        setInfo(unsigned(hero->get_SingleValue(SingleValue_VipLevel)));
    return true;
}

void CNewVipLayer::setVisible(bool visible) {
    CommonFullScreenFuncLayer::setVisible(visible);
    const auto hero = visible ? leadHero() : nullptr;
    if (hero) {
        reset(); // the player may have recharged meanwhile
        // Opens at the lowest level whose gift is still waiting; with none left, the level shown
        // last stays.
        setInfo(levelWithGift(*hero, shown_));
        scrollToLevel();
    }
    ofValues_ =
        hero ? hero->SingleValueChanged.subscribe({this, &CNewVipLayer::onSingleValueChanged})
             : PYX::Subscription();
}

void CNewVipLayer::onSingleValueChanged(SingleValueClassify kind, int, int, ValueChangedEvent) {
    if (kind == SingleValue_VipLevel || kind == SingleValue_TotalGold) reset();
    if (kind == SingleValue_VipLevel) showTaking();
    if (kind != SingleValue_VipGifts) return;
    // The set of taken gifts has changed, so the page moves to the lowest one waiting. With levels
    // 1 to 3 reached and bit 1 newly set, level 2 is shown.
    setInfo(levelWithGift(*leadHero(), shown_));
    scrollToLevel();
}

void CNewVipLayer::btnCharge(pane::Object* button) {
    GamePayment::shared()->onRechargeCallback(button);
}

void CNewVipLayer::btnGetGift(pane::Object*) {
    if (const auto hero = leadHero()) hero->AwardVipGift(shown_);
}

// The levels

void CNewVipLayer::initBtns() {
    // Entry 0 belongs to level 0 and gets no button, so a table of 13 entries yields the levels 1
    // to 12.
    for (unsigned level = 1; level < theAtt.VipCapabilities.size(); ++level) {
        auto* button = UIXMLMgr::sharedUIXMLMgr()->createNodeFromCommonCtlName<ActivityUnitBtn>(
            "activity_btn1", this);
        if (!button) return;
        XString title;
        title.Format("  VIP%u", level);
        button->setDataAndType(title, level);
        button->setVipPic(int(level));
        // Level n sits in slot n - 1; scrollToLevel relies on this to find the button again.
        levelButtons_->addUnit(button, level - 1, int(level), false);
        button->setListener({this, &CNewVipLayer::onVipUnitClicked});
    }
    levelButtons_->placeUnits(true);
    levels_->setContentSize(levelButtons_->contentSize());
    levels_->updateDefaultOffset();
}

void CNewVipLayer::scrollToLevel() {
    const auto& buttons = levelButtons_->units();
    if (shown_ == 0 || shown_ > buttons.size()) return;
    if (auto* button = dynamic_cast<ActivityUnitBtn*>(buttons[shown_ - 1]))
        scrollTo(*levels_, *button);
}

void CNewVipLayer::onVipUnitClicked(pane::Object* title) {
    const auto* pressed = dynamic_cast<pane::Node*>(title);
    // The listener receives the pressed title, a child of the button, so the button is its parent.
    const auto* button = pressed ? dynamic_cast<ActivityUnitBtn*>(pressed->parent()) : nullptr;
    if (button) setInfo(button->type());
}

void CNewVipLayer::setInfo(unsigned level) {
    // A hero at VIP 0 sees level 1; this also gives describe an entry below the shown one to
    // compare with.
    level = std::max(level, 1u);
    if (level >= theAtt.VipCapabilities.size() || !text_) return;
    shown_ = level;
    for (pane::Node* unit : levelButtons_->units())
        if (auto* button = dynamic_cast<ActivityUnitBtn*>(unit))
            button->setChosen(button->type() == level);
    const auto hero = leadHero();
    const VipCapability& grants = theAtt.VipCapabilities[level];
    // describe indexes Gifts with the same gift index and no check of its own, so it must not be
    // reached with a short list or without a hero.
    if (!hero || hero->GetVIPGiftIndex() >= grants.Gifts.size()) return;

    std::vector<Mark> marks;
    const XString text = describe(level, grants, marks);
    text_->setText(text);
    if (textScroll_) {
        textScroll_->fitText(*text_);
        const bool isLonger = textScroll_->contentSize().height > textScroll_->viewSize().height;
        if (isLonger) {
            text_->setText(text + "\n"); // scrolls the end above the soft edge
            textScroll_->fitText(*text_);
        }
        SetShown(softEdge_, isLonger);
        textScroll_->updateDefaultOffset();
    }
    // Follows the last setText, because the pictures are placed from the height of the finished
    // text. The added line break is at the end and leaves the recorded offsets valid.
    showMarks(marks);
    SetText(shownLevel_, level);
    XString lamps;
    lamps.Format("ui/image/function/vip/lamps%u.png", level);
    lampsPicture_.loadInto(lamps_.get(), lamps, "CNewVipLayer::setInfo cannot find texture");

    gifts_->clear();
    for (const auto& [item, count] : ContentsOf(grants.Gifts[hero->GetVIPGiftIndex()])) {
        auto* icon = UIXMLMgr::sharedUIXMLMgr()->createNodeFromCommonCtlName<ItemIconCtl>(
            "common_item_icon", this);
        if (!icon) break;
        icon->setIconClassify(ItemIcon_Display);
        icon->setDescLayerParent(parent());
        icon->setItemAtt(item, unsigned(AmountWon(item, count)));
        const auto place = unsigned(gifts_->units().size());
        gifts_->addUnit(icon, place, int(place), false);
    }
    gifts_->placeUnits(true);
    constexpr size_t kWithRoom = 4;
    // Up to four goods keep their full size; from five on the icons shrink to 0.8.
    gifts_->setScale(gifts_->units().size() > kWithRoom ? 0.8f : 1);
    showTaking();
}

void CNewVipLayer::showTaking() {
    const auto hero = leadHero();
    if (!hero) return;
    const bool taken = PYX::HasBit(hero->get_SingleValue(SingleValue_VipGifts), shown_);
    SetShown(taken_, taken);
    SetShown(take_, !taken);
    const bool isReached = hero->get_SingleValue(SingleValue_VipLevel) >= int(shown_);
    // An empty reason stands for a reached level. At VIP 3 with level 5 on display, the text names
    // 5 as the level needed.
    enableUnless(takeButton_.get(),
                 isReached ? pyx_singlebyte::XString()
                           : PYX::FormatTranslated("需要达到VIP%d级才可领取该礼包", int(shown_)));
}

/** Draws the pictures of the allowances in front of their lines, and light behind new ones. */
void CNewVipLayer::showMarks(const std::vector<Mark>& marks) {
    constexpr float kSide = 26;
    text_->removeAllChildren();
    const float height = text_->contentSize().height;
    const float line = pane::lineHeight(text_->font(), text_->fontSize());
    for (const Mark& mark : marks) {
        pane::Sprite* picture = pane::Sprite::create(mark.picture);
        if (!picture) continue;
        // Measuring the text above with the label's own width counts wrapped lines as well, so a
        // long line pushes the later pictures down.
        const std::string above = text_->text().substr(0, mark.above);
        const float top =
            pane::measureText(above, text_->font(), text_->fontSize(), text_->contentSize().width)
                .height;
        // Positions count from the bottom of the label. With a height of 200, 60 of text above and
        // lines of 20, the middle of the line is at 130.
        const float y = height - top - line / 2;
        picture->setScale(kSide / picture->contentSize().height);
        picture->setPosition({kSide / 2, y});
        text_->addChild(picture);
        pane::Sprite* light =
            mark.isNew ? pane::Sprite::create("ui/image/function/vip/new_line.png") : nullptr;
        if (!light) continue;
        light->setPosition({text_->contentSize().width / 2, y});
        text_->addChild(light, -1);
    }
}

/** The order: special allowances, allowances that are new at this level, then increased ones. */
XString CNewVipLayer::describe(unsigned level, const VipCapability& grants,
                               std::vector<Mark>& marks) const {
    const auto& levels = theAtt.VipCapabilities;
    // level must be at least 1, or the index of the entry before would wrap around; setInfo
    // ensures it.
    const VipCapability &before = levels[level - 1], &first = levels.front();
    XString text =
        PYX::FormatTranslated("累计充值 %d 元宝成为 VIP%d\n", grants.TotalGold, int(level));
    text += TR("（充值兑换比例为￥1=10元宝）");
    const auto addLine = [&text](const XString& line) {
        text += "\n";
        text += line;
    };
    const auto addAllowance = [&](const VipCapabilityDesc& line, const XString& words,
                                  bool isNew = true) {
        // Recorded before addLine appends its line break, so the offset covers the lines above and
        // nothing of this line.
        marks.push_back({size_t(text.GetLength()), line.Picture, isNew});
        addLine(words);
    };
    const auto& lines = theAtt.VipCapabilityDescs;
    const size_t count = std::min(lines.size(), kMostLines);
    const auto each = [&](const auto& show) {
        for (size_t line = count; line-- > 0;) show(lines[line]);
    };

    const auto hero = leadHero();
    const auto* gift = theAtt.Find<ItemAttribute>(grants.Gifts[hero->GetVIPGiftIndex()]);
    const XString special = grants.GetStrValueForDesc(VipDesc_Text);
    each([&](const VipCapabilityDesc& line) {
        if (line.Kind == kGift && gift) addLine(gift->Desc.Translate());
    });
    each([&](const VipCapabilityDesc& line) {
        if (line.Kind == VipDesc_Text && !special.IsEmpty())
            addAllowance(line, PYX::FormatGiven(line.Format, "%s", special.c_str()));
    });
    // The first pass takes allowances that were 0 a level earlier, the second those that had
    // another value.
    for (const bool isNew : {true, false})
        each([&](const VipCapabilityDesc& line) {
            if (line.Kind == kGift || line.Kind == VipDesc_Text || line.Kind > kLastKind) return;
            const auto kind = VipDescClassify(line.Kind);
            const int value = grants.GetValueForDesc(kind), old = before.GetValueForDesc(kind);
            // Lists what this level changes. With 0 at level 0, a step from 0 to 3 is new, one
            // from 3 to 5 is increased, and 5 after 5 is left out.
            if (value == 0 || value == first.GetValueForDesc(kind) || value == old) return;
            if ((old == 0) == isNew)
                addAllowance(line, PYX::FormatGiven(line.Format, "%d", value), isNew);
        });
    // Unchanged allowances are not listed above, so a closing line refers to the lower levels.
    // Level 2 names VIP1 alone, level 5 gives the range 1 to 4, and level 1 has none below.
    if (level == 2) addLine(TR("包含VIP1特权"));
    if (level > 2) addLine(PYX::FormatTranslated("包含VIP1-%d特权", int(level) - 1));
    if (!grants.ClosingText.IsEmpty()) addLine(grants.ClosingText);
    return text;
}

} // namespace Hollowmere
