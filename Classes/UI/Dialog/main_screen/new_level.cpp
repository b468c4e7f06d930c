#include "Classes/UI/Dialog/main_screen/new_level.h"

#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Controller/node_util.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/Dialog/dungeons/dungeon_layer.h"
#include "Classes/UI/Dialog/main_screen/level_openings.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/GameControls/growing_number.h"
#include "Classes/UI/GameControls/text_colors.h"
#include "Classes/application/config.h"
#include "Classes/application/dialogs.h"
#include "Classes/att/role_attributes.h"
#include "Classes/battle/fight_actions.h"
#include "Classes/map/action_shape.h"
#include "Classes/map/scene_with_role.h"
#include "Classes/map/shape_function.h"
#include "Classes/rules/cemetery_rules.h"
#include "Classes/rules/opening_rules.h"
#include "Classes/unit/dressed_figure.h"
#include "Classes/unit/hero_unit.h"
#include "engine/loop.h"
#include "engine/motion_ease.h"
#include "engine/motion_flow.h"
#include "engine/motion_ready.h"
#include "engine/sprite.h"
#include "framework/translation.h"

#include <algorithm>

namespace Hollowmere {

/** Tags of what is only shown once the hero can use it. */
static constexpr int kPoints = 30, kForging = 40;
/** Tags of the former life and power, and of the arrows behind them. */
static constexpr int kBefore[] = {10, 11, 20, 21};

const LayoutNeeds NewLevel::kNeeds = NeedsOf<NewLevel>("ui/config/ui_config_new_level.xml")
                                         .part(1, &NewLevel::halo_)
                                         .part(2, &NewLevel::place_)
                                         .part(3, &NewLevel::ribbon_)
                                         .part(4, &NewLevel::level_)
                                         .part(5, &NewLevel::openings_)
                                         .part(6, &NewLevel::scenery_)
                                         .part(7, &NewLevel::middle_)
                                         .part(8, &NewLevel::growth_)
                                         .part(9, &NewLevel::gains_)
                                         .part(11, &NewLevel::life_)
                                         .part(14, &NewLevel::news_)
                                         .part(15, &NewLevel::opened_)
                                         .part(16, &NewLevel::waysBand_)
                                         .part(21, &NewLevel::power_)
                                         .part(kPoints, &NewLevel::points_)
                                         .part(kForging, &NewLevel::forging_);

NewLevel::Strength NewLevel::Strength::of(const QVHeroUnit& hero) {
    const BattleAttribute* record = hero.get_BattleAttribute();
    return {hero.get_Level(), record ? record->BD.Get(BattleData_MaxLife).total() : 0,
            hero.GetFormationFightPower()};
}

/** Texts take the width that they need, and each picture begins a group. A row that is too long for
 *  its band gets smaller. */
static void lineUp(pane::Node* row) {
    constexpr float kGap = 10, kBetweenGroups = 40, kLongest = 1100;
    if (!row) return;
    float end = 0;
    for (pane::Node* part : row->children()) {
        if (auto* label = dynamic_cast<CTTFLabel*>(part))
            label->setDimensions({});
        else if (end > 0)
            end += kBetweenGroups - kGap;
        const pane::Rect box = part->boundingBox();
        part->setPosition(part->position() + pane::Vec2{end - box.left(), 0});
        end += box.size.width + kGap;
    }
    row->setContentSize({end - kGap, row->contentSize().height});
    row->setScale(std::min(1.0f, kLongest / end));
}

/** On the hero, whom it follows when the camera moves, or in the middle if a page hides him. */
static void showLight(const QVHeroUnit& hero, bool isBanner) {
    constexpr pane::Vec2 kMiddle{640, 420};
    constexpr int kAboveAll = 0xA000000;
    const XString file = GameConfig::shared()->get_ConfigText("Scene/LvUpEffect");
    if (file.IsEmpty()) return;
    const CMainGameLayer* display = mainScreen();
    const ActionShape* figure = hero.GetActionShape();
    const pane::Node* body = figure ? figure->get_Node() : nullptr;
    pane::Node* stage = hero.get_Scene() ? hero.get_Scene()->get_EffectNode() : nullptr;
    const bool isInView = isBanner && display && !display->page();
    if (isInView && stage && body && body->running()) {
        const pane::Vec2 middle{body->contentSize().width / 2, body->contentSize().height / 2};
        const pane::Vec2 place = stage->toLocal(body->toWorld(middle));
        ShapeFunction::AddDelayRemoveShape(stage, file, place, kAboveAll, 1, false);
    } else if (pane::Node* screen = pane::Loop::shared().runningScreen()) {
        ShapeFunction::AddDelayRemoveShape(screen, file, kMiddle, kAboveAll, 1, false);
    }
}

NewLevel* NewLevel::showIn(pane::Node& node, const QVHeroUnit& hero, const Strength& before) {
    constexpr int kRound = 5; // levels
    auto* risen = makeFromLayout<NewLevel>(&node);
    if (!risen) return nullptr;
    const auto compare = [](const Row& row, int old, int now) {
        old = std::min(old, now); // a weaker team has other reasons than the level
        SetText(row[0], old);
        SetText(row[1], now);
        SetText(row[2], now > old ? "+" + PlainNumber(now - old) : XString());
    };
    const Strength now = Strength::of(hero);
    compare(risen->life_, before.life, now.life);
    compare(risen->power_, before.power, now.power);
    const int levels = now.level - before.level;
    SetText(risen->points_, "+" + PlainNumber(kSkillPointsOfLevel * levels));
    SetText(risen->forging_, "+" + PlainNumber(levels));
    if (!hero.HasHomeFunction(HomeFunc_Skills)) risen->leaveOut(kPoints);
    if (!hero.IsFuncOpened(functionOf(Feature::Forging))) risen->leaveOut(kForging);
    lineUp(risen->gains_);
    growNumber(risen->life_[1], before.life, now.life);
    growNumber(risen->power_[1], before.power, now.power);
    SetText(risen->level_, PYX::FormatTranslated("升到%d级", hero.get_Level()));
    const std::vector<LevelOpening> openings = OpeningsAt(hero, before.level);
    if (now.level / kRound > before.level / kRound)
        risen->showOpenings(openings);
    else
        risen->becomeBanner(openings);
    risen->celebrate(hero);
    showLight(hero, !risen->touchFlags());
    risen->scheduleUpdate();
    return risen;
}

void NewLevel::leaveOut(int gain) {
    for (const int part : {gain - 2, gain - 1, gain})
        if (gains_) gains_->removeChildByTag(part);
}

/** What the player still has to do for it. */
static XString wayTo(const LevelOpening& opening) {
    if (opening.missing) return PYX::FormatTranslated("再升%d级", opening.missing);
    if (!opening.mission.IsEmpty())
        return PYX::FormatTranslated("先做「%s」", opening.mission.c_str());
    return opening.kind == LevelOpening::Kind::Gift ? TR("可以领取") : TR("现在开放");
}

/** The picture of a button has a plate for a name at its foot; here, the name stands elsewhere.
 *  Returns false for other pictures. */
static bool cutOffPlate(pane::Sprite& picture, const LevelOpening& opening) {
    constexpr float kAbovePlate = 0.685f;
    if (opening.picture.Find("/main/") < 0) return false;
    const pane::Size whole = picture.contentSize();
    picture.setTextureRect({0, 0, whole.width, kAbovePlate * whole.height});
    return true;
}

/** Its picture, its name, and when it opens; what comes later is dim. Null when it can't be
 *  made. */
static pane::Node* makeTile(const LevelOpening& opening, pane::Node* owner) {
    constexpr float kFoot = 30, kBehindName = 50;
    constexpr pane::Vec2 kPicture{152, 86}; // within the frame
    constexpr pane::Rgb kDim{96, 108, 132};
    pane::Node* tile = UIXMLMgr::sharedUIXMLMgr()->createCommonCtrlByName("level_opening", owner);
    pane::Sprite* picture = pane::Sprite::create(opening.picture);
    if (!tile || !picture) return nullptr;
    const auto [width, height] = picture->contentSize();
    picture->setScale(std::min(kPicture.x / width, kPicture.y / height));
    picture->setAnchor({0.5f, 0});
    picture->setPosition(
        {tile->contentSize().width / 2, cutOffPlate(*picture, opening) ? kBehindName : kFoot});
    tile->addChild(picture, 1);
    SetShown(tile->childByTag(3), opening.kind == LevelOpening::Kind::Place);
    SetText(NodeUtil::getChildByTag<CTTFLabel>(*tile, 1), opening.name);
    auto* when = NodeUtil::getChildByTag<CTTFLabel>(*tile, 2);
    SetText(when, wayTo(opening));
    if (opening.missing)
        picture->setColor(kDim);
    else if (when && opening.mission.IsEmpty())
        when->setColor(text_colors::kGood);
    return tile;
}

void NewLevel::showOpenings(const std::vector<LevelOpening>& openings) {
    constexpr float kStep = 240, kScale = 1.22f;
    constexpr float kFade = 70; // of each end
    float x = -kStep * float(openings.size()) / 2;
    if (waysBand_ && !openings.empty()) {
        waysBand_->setContentSize({2 * (kFade - x), waysBand_->contentSize().height});
        waysBand_->setVisible(true);
    }
    for (const LevelOpening& opening : openings) {
        pane::Node* tile = openings_ ? makeTile(opening, openings_) : nullptr;
        if (!tile) return;
        tile->setScale(kScale);
        tile->setPosition({x + (kStep - kScale * tile->contentSize().width) / 2, 0});
        x += kStep;
    }
}

/** It hangs in the sky over the heads on the map or in a valley, and taps go through it. On any
 *  other page, only the ribbon has room below the title. */
void NewLevel::becomeBanner(const std::vector<LevelOpening>& openings) {
    constexpr float kSize = 0.8f, kRise = 224, kSmall = 0.5f, kBelowTitle = 90;
    setTouchFlags(0);
    for (pane::Node* part : {scenery_.get(), halo_.get(), place_.get()}) SetShown(part, false);
    if (gains_)
        for (const int tag : kBefore) gains_->removeChildByTag(tag);
    lineUp(gains_);
    if (!middle_) return;
    CMainGameLayer* display = mainScreen();
    const pane::Node* page = display ? display->page() : nullptr;
    const bool isOnPage = page && page != display->getDungeonLayer(true);
    const auto [x, y] = middle_->position();
    SetShown(growth_.get(), !isOnPage);
    hasNews_ = !isOnPage && nameOpened(openings);
    lasts_ = hasNews_ ? 2 * kBand : kBand;
    middle_->setScale(isOnPage ? kSmall : kSize);
    middle_->setPosition({x, isOnPage ? contentSize().height - kBelowTitle : y + kRise});
}

/** Leaves out what comes with later levels. There is room for a few openings; those that still want
 *  a quest come last, because it will tell them itself. Returns whether anything is left. */
bool NewLevel::nameOpened(std::vector<LevelOpening> openings) {
    constexpr float kPicture = 66;
    constexpr size_t kMost = 3;
    if (!opened_) return false;
    std::erase_if(openings, [](const LevelOpening& opening) { return opening.missing > 0; });
    std::ranges::stable_sort(
        openings, {}, [](const LevelOpening& opening) { return !opening.mission.IsEmpty(); });
    if (openings.size() > kMost) openings.resize(kMost, LevelOpening{});
    const auto add = [this](pane::Node* part) {
        if (!part) return;
        part->setAnchor({0.5f, 0.5f});
        part->setPosition({0, opened_->contentSize().height / 2});
        opened_->addChild(part);
    };
    const auto addText = [&](const char* style, const char* text) {
        pane::Node* label = UIXMLMgr::sharedUIXMLMgr()->createCommonCtrlByName(style, nullptr);
        SetText(dynamic_cast<CTTFLabel*>(label), text);
        add(label);
    };
    for (const LevelOpening& opening : openings) {
        pane::Sprite* picture = pane::Sprite::create(opening.picture);
        if (!picture) continue;
        const pane::Size size = picture->contentSize();
        picture->setScale(kPicture / size.height);
        cutOffPlate(*picture, opening);
        add(picture);
        addText("label_value", opening.name);
        addText(opening.mission.IsEmpty() ? "label_good" : "label_center", wayTo(opening));
    }
    lineUp(opened_);
    return !opened_->children().empty();
}

void NewLevel::celebrate(const QVHeroUnit& hero) {
    constexpr float kHaloRound = 20, kLanding = 0.25f; // seconds
    constexpr float kFigure = 1.55f, kFrom = 1.6f;     // scales
    if (place_) figure_.show(*place_, DressedFigure(hero), kCheer, {}, kFigure);
    if (halo_) halo_->run(pane::Forever::create(pane::rotateBy(kHaloRound, 360)));
    if (ribbon_) {
        ribbon_->setScale(kFrom);
        ribbon_->run(pane::Ease::create(pane::scaleTo(kLanding, 1, 1), pane::ease::rateIn, 2));
    }
}

/** When a story has hidden it before it was seen, it is seen in full length afterwards. A banner
 *  shows one band after the other, because two would cover the names in a valley. */
void NewLevel::update(float seconds) {
    age_ = parent() && parent()->visible() ? age_ + seconds : 0;
    if (hasNews_) {
        SetShown(growth_.get(), age_ < kBand);
        SetShown(news_.get(), age_ >= kBand);
    }
    if (const CMainGameLayer* display = mainScreen()) page_.find(*display);
}

/** After a fight, it is old news. */
void NewLevel::enter() {
    CommonLayer::enter();
    if (wasSeen()) lasts_ = 0;
}

/** On another page, a banner would hang over what is new there. */
bool NewLevel::isOver() const {
    const CMainGameLayer* display = mainScreen();
    const bool isBanner = !touchFlags();
    return age_ > lasts_ || (isBanner && display && page_.isLeft(*display));
}

/** The tap that has brought the level may be a double one. */
void NewLevel::leave() {
    if (wasSeen()) removeFromParent();
}

unsigned NewLevel::qkOnNativeTouchEvent(pane::Vec2 point, unsigned event, pane::Touch* touch) {
    if (event != kTouchClick) return CommonLayer::qkOnNativeTouchEvent(point, event, touch);
    const unsigned taken = event & touchFlags();
    leave();
    return taken;
}

} // namespace Hollowmere
