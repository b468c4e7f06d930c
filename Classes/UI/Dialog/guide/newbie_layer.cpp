#include "Classes/UI/Dialog/guide/newbie_layer.h"

#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/Dialog/fights/fight_layer.h"
#include "Classes/UI/Dialog/guide/guide_words_place.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/GameControls/copy_layer.h"
#include "Classes/UI/GameControls/guide_light.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/quiet_refusals.h"
#include "Classes/att/attribute_content.h"
#include "Classes/battle/fight_scene.h"
#include "engine/motion_ease.h"
#include "engine/motion_flow.h"
#include "engine/motion_ready.h"

#include <algorithm>
#include <cmath>

namespace Hollowmere {

namespace {

// Optional parts of a page
constexpr int kSlideMark = 21000, kWords = 21001, kLight = 21002, kShade = 21003, kOpen = 21004;
constexpr int kHelpButton = 222222; // tag in the explained dialog
constexpr int kAboveAll = 900000000;

/** The guides of the first fights are read before the first blow. */
bool pausesFight(int guide) {
    return std::ranges::count(CNewbieLayer::kFightGuides, guide) > 0;
}

pane::Finite* flyTo(pane::Vec2 place) {
    constexpr float kSeconds = 0.4f;
    return pane::Together::create(
        {pane::scaleTo(kSeconds, -0.44f, 0.47f), pane::skewTo(kSeconds, {0, 2}),
         pane::rotateTo(kSeconds, 61), pane::fadeOut(kSeconds),
         pane::Ease::create(pane::bezierTo(kSeconds, {800, 350}, {560, 800}, place),
                            pane::ease::sineOut)});
}

pane::Finite* wiggle() {
    return pane::Sequence::create({pane::delay(0.45f), pane::rotateTo(0.07f, 30),
                                   pane::rotateTo(0.07f, 0), pane::rotateTo(0.05f, -30),
                                   pane::rotateTo(0.05f, 0)});
}

} // namespace

const LayoutNeeds CNewbieLayer::kNeeds = NeedsOf<CNewbieLayer>("ui/config/newbie/main_2.xml")
                                             .callback("nextpage", &CNewbieLayer::btnNext)
                                             .callback("prepage", &CNewbieLayer::btnPrevious);

bool CNewbieLayer::initAfterCreate() {
    m_bSlide = NodeUtil::getDeepChildByTag(this, kSlideMark);
    isOpen_ = childByTag(kOpen);
    light_ = NodeUtil::getDeepChildByTag<GuideLight>(this, kLight);
    // A click on the words turns the page, unless it hits one of the buttons in them.
    if (pane::Node* words = childByTag(kWords))
        words->setTouchFlags(kTouchReachable | kTouchChildren);
    return true;
}

void CNewbieLayer::explain(pane::Node* screen) {
    explained_ = screen;
    if (!screen) return;
    scheduleUpdate();
    update(0);
}

void CNewbieLayer::update(float seconds) {
    constexpr float kSettled = 0.5f; // the dialog opens and fills its lists meanwhile
    if (!explained_ || closing_) return;
    const pane::Rect lit = light_ ? light_->shineInto(*explained_) : pane::Rect{};
    if (lit == lit_ && age_ > kSettled) return;
    lit_ = lit;
    age_ += seconds;
    if (pane::Node* shade = childByTag(kShade)) shade->setVisible(lit.empty());
    placeWords();
}

/** The words leave free what they explain, and the rest of its dialog as far as possible. */
void CNewbieLayer::placeWords() {
    constexpr float kAllLit = 250000; // what hiding all of it costs, as an area
    pane::Node* words = childByTag(kWords);
    if (!words) return;
    if (light_ ? light_->movesWords() : !m_bChain) {
        const float area = std::max(lit_.size.width * lit_.size.height, 1.0f);
        std::vector<SparedArea> spared{{lit_, kAllLit / area}};
        for (const pane::Node* dialog : explainedDialogs()) SpareContents(*dialog, *this, spared);
        words->setPosition(PlaceWords(words->contentSize(), contentSize(), spared).origin +
                           words->anchorInPoints());
    }
    if (light_ && !lit_.empty()) light_->pointAt(lit_, words->boundingBox());
}

/** The guided dialog and the panels beside it; none for a guide to the main screen itself. */
std::vector<pane::Node*> CNewbieLayer::explainedDialogs() const {
    std::vector<pane::Node*> dialogs;
    if (!m_pGuided || m_pGuided->parent() != explained_) return dialogs;
    const auto& all = explained_->children();
    std::copy_if(std::ranges::find(all, m_pGuided.get()), all.end(), std::back_inserter(dialogs),
                 [this](const pane::Node* node) { return node != this; });
    return dialogs;
}

void CNewbieLayer::setPage(CommonLayer* guided, unsigned page, unsigned section) {
    m_pGuided = guided;
    m_unCol = page;
    m_unRow = section;
    explain(mainScreen());
}

unsigned CNewbieLayer::qkOnNativeTouchEvent(pane::Vec2 point, unsigned event, pane::Touch* touch) {
    const unsigned answer = event & touchFlags();
    // Who has pulled at something below the page wants to go on, too.
    if (event == kTouchSlideEnd || (event == kTouchClick && !m_bSlide)) {
        const bool follows = event == kTouchClick && touch && canTry(point);
        turnTo(m_unCol + 1);
        if (follows && closing_) tryExplained(*touch);
    }
    if (event == kKeyBack) keyBack();
    return answer;
}

/** The words may cover a part of the light. */
bool CNewbieLayer::canTry(pane::Vec2 point) const {
    const pane::Node* words = childByTag(kWords);
    const bool isLit = light_ && light_->canBeTried() && lit_.contains(point);
    return !m_bChain && !closing_ && (isOpen_ || isLit) &&
           !(words && words->boundingBox().contains(point));
}

/** The player does what the last page has told: the control below it gets the tap, too. */
void CNewbieLayer::tryExplained(pane::Touch& touch) {
    const pane::Own<pane::Node> screen = explained_.get();
    actionEnd(); // at once: the flying page would cover the control
    if (!screen) return;
    const auto send = [&touch](pane::Node& node, unsigned event) {
        return node.qkDisptchTouchEvent(node.toLocal(touch.location()), event, &touch,
                                        kChildrenFirst);
    };
    const QuietRefusals quiet(isOpen_); // most players only want to close the page
    const pane::Own<pane::Node> pressed = send(*screen, kTouchPress);
    if (!pressed) return;
    if (!isOpen_ || dynamic_cast<CopyLayer*>(pressed.get())) send(*pressed, kTouchClick);
    if (pressed->visible())
        pressed->qkOnNativeTouchEvent(pressed->toLocal(touch.location()), kTouchLeave, &touch);
}

void CNewbieLayer::btnPrevious(pane::Object*) {
    if (m_unCol > 0) turnTo(m_unCol - 1);
}

void CNewbieLayer::turnTo(unsigned page) {
    if (closing_) return;
    if (m_bChain) return turnInFight();
    if (CMainGameLayer* display = mainScreen())
        display->openNewbieGuidLayer(m_pGuided, false, page, m_unRow);
}

void CNewbieLayer::close() {
    if (std::exchange(closing_, true)) return;
    CMainGameLayer* display = mainScreen();
    // A help button directly below the main screen belongs to one of its dialogs.
    pane::Node* help = m_pGuided && m_pGuided != display
                           ? NodeUtil::getDeepChildByTag(m_pGuided, kHelpButton)
                           : nullptr;
    pane::Node* words = NodeUtil::getDeepChildByTag(this, kWords);
    if (!help || !words) return actionEnd();
    const pane::Vec2 place = words->parent()->toLocal(help->toWorld({}));
    words->run(
        pane::Sequence::create({flyTo(place), pane::call({this, &CNewbieLayer::actionEnd})}));
    help->run(wiggle());
}

void CNewbieLayer::actionEnd() {
    if (CMainGameLayer* display = mainScreen()) display->openNewbieGuidLayer(nullptr, true, 0, 0);
}

// Guides during a fight

CNewbieLayer* CNewbieLayer::createForFight(int guide, unsigned page, FightScene& fight) {
    const NewbieConfigAtt* row = RowOrLast(theAtt.NewbieConfigs, size_t(guide));
    if (!row || page >= row->Pages[0].size()) return nullptr;
    auto* made = UIXMLMgr::sharedUIXMLMgr()->createLayerWithXmlByPath<CNewbieLayer>(
        row->Pages[0][page], fight.get_FightLayer());
    if (!made) return nullptr;
    fight.get_FightLayer()->reorderChild(made, kAboveAll);
    made->m_bChain = true;
    made->m_nGuideId = guide;
    made->setPage(nullptr, page, 0);
    made->explain(fight.get_FightLayer());
    if (pausesFight(guide)) {
        fight.unscheduleUpdate();
        fight.get_FightLayer()->setSecs(0);
    }
    return made;
}

void CNewbieLayer::turnInFight() {
    closing_ = true;
    FightScene* fight = FightScene::around(this);
    if (fight && !createForFight(m_nGuideId, m_unCol + 1, *fight) && pausesFight(m_nGuideId)) {
        fight->scheduleUpdate();
        fight->get_FightLayer()->Begin();
    }
    keepForThisFrame();
    removeFromParent();
}

} // namespace Hollowmere
