/*
 * Builds, fills and places the texts, bar and icons that hang over a QVUnit on the map. The parts
 * are children of head_ and are found again by tag, so the code tests whether a part exists.
 * makeLabel creates the text labels and hangs head_ on the figure's node, SetNameLabel fills them,
 * and stackLabel computes the positions from the current sizes. Whatever changes the size of a
 * part, the lean or the lift must therefore be followed by stackLabel. Name colour, blood ratio
 * and VIP mark are kept in fields, so they can be set before the labels exist.
 */
#include "Classes/UI/Controller/anchor_frames.h"
#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/application/config.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/world.h"
#include "Classes/map/action_shape.h"
#include "Classes/map/scene_with_role.h"
#include "Classes/map/shape_function.h"
#include "Classes/rules/life_bar.h"
#include "Classes/subject/guild_subject.h"
#include "Classes/unit/hero_unit.h"
#include "engine/nine_patch.h"
#include "engine/progress.h"
#include "framework/path.h"
#include "framework/translation.h"

#include <algorithm>
#include <cmath>

// The label above a unit's head, from bottom to top: state icons, blood bar, name, guild or number
// of attacks, and the mark of a high VIP level.

namespace Hollowmere {

using pane::Node;
using pane::Sprite;
using pane::Vec2;

namespace {

constexpr int kLabelZ = 1;
constexpr float kHalfIcon = 16;        // half the width of the profession's icon
constexpr float kFighterFontSize = 17; // fighters stand close together
constexpr float kLargestGrowth = 1.2f; // of names on tablets
constexpr Vec2 kBottomMiddle{0.5f, 0};

XString config(const char* format, int number) {
    return GameConfig::shared()->get_ConfigText(PYX::FormatGiven(format, "%d", number));
}

CTTFLabel* labelOf(const Node& head, int tag) {
    return static_cast<CTTFLabel*>(head.childByTag(tag));
}

/** Sets the text with a small margin around it. */
void write(CTTFLabel& label, const XString& text) {
    constexpr float kAir = 4;
    // The box of the former text has to go first, otherwise contentSize would give that box back
    // instead of the size of the new text.
    label.setDimensions({});
    label.setText(text);
    const pane::Size natural = label.contentSize();
    label.setDimensions({natural.width + kAir, natural.height + kAir});
}

/** Names stand before lit windows and signs: a soft strip behind them keeps them readable. */
void shadeName(Node& head, uint8_t opacity) {
    auto* shade = static_cast<pane::NinePatch*>(head.childByTag(QVUnit::kNameShade));
    if (!shade) {
        shade = pane::NinePatch::create("ui/image/common/mark/name_shade.png", {}, {44, 19, 8, 2});
        if (!shade) return;
        head.addChild(shade, kLabelZ - 1, QVUnit::kNameShade);
    }
    shade->setOpacity(opacity);
}

Node* load(const XString& file, Vec2 anchor) {
    if (file.IsEmpty()) return nullptr;
    if (!strcasecmp(_pyxFileGetExtA(file), "tpxml")) return ShapeFunction::CreateFromTpxml(file);
    Sprite* sprite = Sprite::create(file);
    if (sprite) sprite->setAnchor(anchor);
    return sprite;
}

} // namespace

// Returns true when the set of labels exists and hangs on the present figure. The labels are built
// once, but head_ moves over when the shape has a new node, so SetNameLabel and SetAttackLimit
// call this before they touch a label.
bool QVUnit::makeLabel() {
    if (!shape_ || !shape_->get_Node() || shape_->get_Flags() & Shape::kNoLabel) return false;
    Node& figure = *shape_->get_Node();
    if (!head_->childByTag(kNameLabel)) {
        static constexpr std::pair<int, const char*> kLabels[] = {
            {kNameLabel, "common_label_UnitName"},
            {kGuildLabel, "common_label_GuildName"},
            {kAttackLimitLabel, "common_label_AttackLimit"},
        };
        for (const auto& [tag, common] : kLabels) {
            auto* label =
                UIXMLMgr::sharedUIXMLMgr()->createNodeFromCommonCtlName<CTTFLabel>(common, head_);
            if (!label) return false;
            label->setFontSize(std::round(label->fontSize() * growthOfWindows(kLargestGrowth)));
            label->setAnchor(kBottomMiddle);
            label->setZ(kLabelZ);
            label->setTag(tag);
        }
        SetNameColor(nameColor_);
        for (const StateIcon& state : stateIcons_) head_->addChild(state.icon);
    }
    if (head_->parent() != &figure) {
        head_->removeFromParent(false);
        figure.addChild(head_);
        head_->setScaleX(std::abs(head_->scaleX()));
        // While the figure's picture is loaded, its name has no place. The first frame gives it
        // one.
        constexpr Vec2 kOutOfSight{0, -10000};
        if (shape_->get_Sprite() && !shape_->get_Sprite()->texture())
            head_->setPosition(kOutOfSight);
        shape_->UpdateScale(shape_->get_LayerScale()); // adjusts the label to the figure
    }
    // The label for the number of attacks is created last, so its presence shows that no creation
    // failed. After a failure half way, the name label exists and the next call skips the block
    // above.
    return head_->childByTag(kAttackLimitLabel);
}

void QVUnit::SetNameLabel(bool showBlood) {
    showsBlood_ = showBlood;
    if (!makeLabel()) return;
    if (showBlood || bloodKnown_) AddLableBlood();
    if (showBlood && !head_->childByTag(kProfessionIcon)) addProfessionIcon();
    // The font size must be set before write measures the text below.
    if (showBlood) labelOf(*head_, kNameLabel)->setFontSize(kFighterFontSize);
    const XString guild = GetGuildName();
    write(*labelOf(*head_, kNameLabel), get_Name());
    write(*labelOf(*head_, kGuildLabel), guild.IsEmpty() ? guild : "<" + guild + ">");
    refreshGuildColors();
    // Other players must not hide whom the hero has business with.
    constexpr uint8_t kFaint = 205;
    const auto hero = leadHero();
    const bool isPasserBy = get_Classify() == Unit_Player && !showBlood &&
                            !(hero && hero->get_Name() == get_Name()); // on a map in a dialog
    for (const int tag : {kNameLabel, kGuildLabel})
        labelOf(*head_, tag)->setOpacity(isPasserBy ? kFaint : 255);
    if (!showBlood) shadeName(*head_, isPasserBy ? kFaint : 255);
    showMark(kVipIcon, "NameLabel/vip%d", {1, 0});
    showMark(kTopVipIcon, "NameLabel/vipTop%d", kBottomMiddle);
    stackLabel();
}

void QVUnit::showMark(int tag, const char* key, Vec2 anchor) {
    // The old mark goes first, so a hidden or missing one leaves nothing behind. The name label
    // must exist, because its height is read below.
    head_->removeChildByTag(tag);
    const bool hidden = GameWorld::shared()->get_HidesVip();
    Node* mark = hidden ? nullptr : load(config(key, vipMark_), anchor);
    if (!mark) return;
    const float line = head_->childByTag(kNameLabel)->contentSize().height;
    // Shrinks a mark that is higher than the name: 40 high beside a name of 20 gives a scale of
    // 0.5. Lower marks keep their size.
    if (mark->contentSize().height > line) mark->setScale(line / mark->contentSize().height);
    head_->addChild(mark, kLabelZ, tag);
}

void QVUnit::addProfessionIcon() {
    const auto* role = dynamic_cast<const RoleAttribute*>(get_Attribute());
    if (!role) return;
    Sprite* icon = Sprite::create(config("fightscene/ProfessionIcon%d", role->Profession));
    if (!icon) icon = Sprite::create("ui/image/login/createrole/prof01.png");
    if (!icon || icon->contentSize().width <= 0) return;
    icon->setAnchor(kBottomMiddle);
    icon->setScale(2 * kHalfIcon / icon->contentSize().width);
    head_->addChild(icon, kLabelZ, kProfessionIcon);
}

// Empties head_ and detaches it, while the node itself and the stored values stay. With the name
// label gone, the next makeLabel creates the labels again.
void QVUnit::ClearNameLabel() {
    head_->removeAllChildren();
    head_->removeFromParent();
}

void QVUnit::LeanLabel(int side) {
    leansTo_ = side;
    stackLabel();
}

void QVUnit::set_LabelLift(float lift) {
    labelLift_ = lift;
    stackLabel();
}

pane::Rect QVUnit::get_LabelBox() const {
    const Node* name = head_->childByTag(kNameLabel);
    const Node* blood = head_->childByTag(kBloodBar);
    if (!name || !shape_ || !shape_->get_Sprite()) return {};
    const Sprite& figure = *shape_->get_Sprite();
    const pane::Size text = name->contentSize();
    const pane::Size bar = blood ? blood->contentSize() : pane::Size{};
    // The bar is wider than a short name. The margin keeps two names from reading as one; at the
    // sides it is wider, so that a name gives way before somebody who runs has reached it.
    constexpr float kMargin = 6, kAside = 16;
    // The left side keeps room for the profession's icon, whether or not there is one. With a name
    // 100 wide and a bar of 80, left is max(50 + 32, 40) + 16 = 98 and right is 50 + 16 = 66.
    const float left = std::max(text.width / 2 + 2 * kHalfIcon, bar.width / 2) + kAside;
    const float right = std::max(text.width, bar.width) / 2 + kAside;
    const Vec2 way = head_->position() - figure.anchorInPoints();
    const Vec2 head{way.x * figure.scaleX(), way.y * figure.scaleY()};
    // stackLabel has added the lift to the name's position. Subtracting it here makes the box
    // independent of the lift, and subtracting the bar's height lets the box begin at the bottom
    // of the bar.
    const Vec2 corner = name->position() - Vec2{left, bar.height + labelLift_};
    return {shape_->get_Location() + head + corner,
            {left + right, text.height + bar.height + kMargin}};
}

/** How far the label must move aside, so that it does not overlap that of an opponent. */
float QVUnit::asideOfOpponent(const Node& name) const {
    constexpr float kBetween = 90; // half of the way between two who fight
    const Node* blood = head_->childByTag(kBloodBar);
    const float bar = blood ? blood->contentSize().width / 2 : 0;
    const float text = name.contentSize().width / 2;
    // Half widths up to 90 need no shift. Leaning left, a half width of 110 gives 90 - 110 = -20.
    // Leaning right, the icon to the left of the name counts too: half a text of 80 gives 80 + 32
    // - 90 = 22.
    if (leansTo_ < 0) return std::min(0.f, kBetween - std::max(bar, text));
    if (leansTo_ > 0) return std::max(0.f, std::max(bar, text + 2 * kHalfIcon) - kBetween);
    return 0;
}

/** Places the parts above each other. */
void QVUnit::stackLabel() {
    Node* name = head_->childByTag(kNameLabel);
    if (!name) return;
    const float aside = asideOfOpponent(*name);
    const auto place = [this, aside](int tag, Vec2 point) {
        if (Node* part = head_->childByTag(tag)) part->setPosition(point + Vec2{aside, labelLift_});
    };
    float y = 0;
    const Node* blood = head_->childByTag(kBloodBar);
    if (blood) {
        // With icons 20 high the bar stands at 20. If the bar is 8 high, the name starts at 28,
        // and after a name of 24 the guild follows at 52.
        if (!stateIcons_.empty()) y = stateIcons_[0].icon->contentSize().height;
        place(kBloodBar, {0, y});
        y += blood->contentSize().height;
    }
    const float left = -name->contentSize().width / 2;
    place(kNameLabel, {0, y});
    if (Node* shade = head_->childByTag(kNameShade)) {
        constexpr float kWider = 44, kHigher = 16; // its edges are transparent
        const pane::Size text = name->contentSize();
        shade->setContentSize({text.width + kWider, text.height + kHigher});
        // The name's position already contains the shift aside and the lift, so going through
        // place would add them twice.
        shade->setPosition(name->position() + Vec2{0, text.height / 2});
    }
    place(kVipIcon, {left, y});
    // The icon is anchored at its middle, so it moves left by half its width. For a name 100 wide
    // its centre is at -66, and it ends at -50, where the name begins.
    place(kProfessionIcon, {left - kHalfIcon, y});
    y += name->contentSize().height;
    place(kGuildLabel, {0, y});
    if (const Node* limit = head_->childByTag(kAttackLimitLabel)) {
        const auto& words = limit->children(); // they stand before the numbers
        // The words reach beyond the label's left edge. If they begin at -30, before is 30 and the
        // label moves 15 to the right, which centres words and numbers together.
        const float before = words.empty() ? 0 : -(*words.begin())->boundingBox().left();
        place(kAttackLimitLabel, {before / 2, y});
    }
    if (const Node* guild = head_->childByTag(kGuildLabel)) y += guild->contentSize().height;
    place(kTopVipIcon, {0, y});
}

void QVUnit::SetAttackLimit(unsigned limit, unsigned count) {
    // Other kinds of units ignore the call. The count stands before the limit: a count of 2 with a
    // limit of 5 gives 2/5. A limit of 0 hides the label.
    if (kind_ != Unit_Populace || !makeLabel()) return;
    XString text;
    text.Format("%u/%u", count, limit);
    write(*labelOf(*head_, kNameLabel), get_Name());
    write(*labelOf(*head_, kAttackLimitLabel), text);
    head_->childByTag(kAttackLimitLabel)->setVisible(limit != 0);
    stackLabel();
}

// Colours

void QVUnit::SetNameColor(uint32_t rgb) {
    nameColor_ = rgb;
    CTTFLabel* name = labelOf(*head_, kNameLabel);
    // A colour of 0 leaves the label as it is. 0xFF8040 becomes red 255, green 128 and blue 64,
    // because each cast keeps the lowest byte.
    if (name && rgb) name->setColor({uint8_t(rgb >> 16), uint8_t(rgb >> 8), uint8_t(rgb)});
}

void QVUnit::RefreshGuildColor() {
    CTTFLabel* label = labelOf(*head_, kGuildLabel);
    const auto hero = leadHero();
    const XString guild = GetGuildName();
    if (!label || !hero || guild.IsEmpty()) return;
    const XString color = GameConfig::shared()->get_ConfigText(
        guild == hero->GetGuildName() ? "SceneName/SelfGuildColor" : "SceneName/OtherGuildColor");
    const unsigned long rgb = strtoul(color, nullptr, 16);
    label->setColor({uint8_t(rgb >> 16), uint8_t(rgb >> 8), uint8_t(rgb)});
}

/** The colour of a guild's name depends on whether it is the player's own guild. */
void QVUnit::refreshGuildColors() {
    RefreshGuildColor();
    const auto hero = leadHero();
    // When this unit is the hero, the comparison with his guild may turn out differently for
    // everybody, so the units on the scene are coloured again.
    if (!scene_ || !hero || hero->get_Name() != get_Name()) return;
    for (const auto& [id, unit] : scene_->get_Units()) unit->RefreshGuildColor();
}

// Blood

void QVUnit::AddLableBlood() {
    if (!shape_ || head_->childByTag(kBloodBar)) return;
    constexpr const char* kPicture = "ui/image/function/fight/bloodheart2.png";
    constexpr pane::Rgb kEmpty{50, 60, 80};
    Sprite *picture = Sprite::create(kPicture), *track = Sprite::create(kPicture);
    if (!picture || !track) return;
    auto* bar = pane::ProgressBar::create(picture);
    track->setColor(kEmpty);
    track->setAnchor({0, 0});
    bar->addChild(track, -1);
    bar->setAnchor(kBottomMiddle);
    bar->setMidpoint({0, 0});
    bar->setPercentage(bloodRatio_ * 100);
    head_->addChild(bar, kLabelZ, kBloodBar);
    stackLabel();
}

void QVUnit::showBlood(float percentage) {
    if (Node* bar = head_->childByTag(kBloodBar))
        static_cast<pane::ProgressBar*>(bar)->setPercentage(percentage);
}

void QVUnit::RefreshBlood(int current, int maximum) {
    // Moves an existing bar without storing the value, unlike the overload with a ratio. A maximum
    // of 0 or less is ignored.
    if (maximum > 0) showBlood(LifeBar(current, maximum, current > 0));
}

void QVUnit::RefreshBlood(float ratio) {
    // The ratio is stored even if there is no bar yet, so that AddLableBlood can start from it.
    bloodKnown_ = true;
    bloodRatio_ = ratio;
    showBlood(ratio * 100);
}

void QVUnit::set_VipMark(int level) {
    constexpr int kHighest = 31;
    // Keeps the lowest five bits, a range from 0 to 31. The picture changes with the next
    // SetNameLabel, which calls showMark.
    vipMark_ = level & kHighest;
}

Vec2 QVUnit::GetNamePos() const {
    const Node* name = head_->childByTag(kNameLabel);
    return name ? head_->position() + name->position() : Vec2();
}

// State icons

void QVUnit::AddBuffer(int state) {
    constexpr int kGood = 0x80; // flag of states that help
    for (const StateIcon& shown : stateIcons_)
        if (shown.state == state) return;
    // The flag selects the entry and is removed from the number: 0x85 reads Buffer/b5, whereas 5
    // reads Buffer/b5-.
    Sprite* icon = Sprite::create(state & kGood ? config("Buffer/b%d", state & ~kGood)
                                                : config("Buffer/b%d-", state));
    if (!icon) return;
    head_->addChild(icon);
    stateIcons_.push_back({state, icon});
    SortBuffer();
}

bool QVUnit::DelBuffer(int state) {
    const auto shown = std::find_if(stateIcons_.begin(), stateIcons_.end(),
                                    [=](const StateIcon& icon) { return icon.state == state; });
    if (shown == stateIcons_.end()) return false;
    shown->icon->removeFromParent();
    stateIcons_.erase(shown);
    SortBuffer();
    return true;
}

void QVUnit::SortBuffer() {
    if (!stateIcons_.empty()) {
        const pane::Size size = stateIcons_[0].icon->contentSize();
        // Centres the row: three icons 20 wide start at 20 * (1 - 3) / 2 = -20 and stand at -20, 0
        // and 20. The first icon's size is used for the whole row.
        float x = size.width * (1 - float(stateIcons_.size())) / 2;
        for (const StateIcon& state : stateIcons_) {
            state.icon->setPosition({x, size.height / 2});
            x += size.width;
        }
    }
    // Also needed when the last icon is gone, because the bar and the parts above it then move
    // down.
    stackLabel();
}

} // namespace Hollowmere
