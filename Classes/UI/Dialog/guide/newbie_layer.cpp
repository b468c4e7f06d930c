#include "Classes/UI/Dialog/guide/newbie_layer.h"

#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/Dialog/fights/fight_layer.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/application/dialogs.h"
#include "Classes/att/attribute_content.h"
#include "Classes/battle/fight_scene.h"
#include "engine/motion_ease.h"
#include "engine/motion_flow.h"
#include "engine/motion_ready.h"

namespace Hollowmere {

namespace {

constexpr int kSlideMark = 21000, kFlying = 21001; // optional parts of a page
constexpr int kHelpButton = 222222;                // tag in the explained dialog
constexpr int kAboveAll = 900000000;
constexpr int kFirstFightGuide = 47; // this guide pauses the fight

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
    return true;
}

void CNewbieLayer::setPage(CommonLayer* guided, unsigned page, unsigned section) {
    m_pGuided = guided;
    m_unCol = page;
    m_unRow = section;
}

unsigned CNewbieLayer::qkOnNativeTouchEvent(pane::Vec2 point, unsigned event, pane::Touch* touch) {
    const unsigned answer = event & touchFlags();
    if (event == (m_bSlide ? kTouchSlideEnd : kTouchClick)) turnTo(m_unCol + 1);
    if (event == kKeyBack) keyBack();
    return answer;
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
    pane::Node* flying = NodeUtil::getDeepChildByTag(this, kFlying);
    if (!help || !flying) return actionEnd();
    const pane::Vec2 place = flying->parent()->toLocal(help->toWorld({}));
    flying->run(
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
    if (guide == kFirstFightGuide) fight.unscheduleUpdate();
    return made;
}

void CNewbieLayer::turnInFight() {
    closing_ = true;
    FightScene* fight = FightScene::around(this);
    if (fight && !createForFight(m_nGuideId, m_unCol + 1, *fight) && m_nGuideId == kFirstFightGuide)
        fight->scheduleUpdate();
    keepForThisFrame();
    removeFromParent();
}

} // namespace Hollowmere
