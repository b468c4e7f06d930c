/*
 * Holds what the dialogs for repeating a fight have in common: the check before it, the picture of
 * the foe, and the list of goods. MayFightAgain runs through the conditions and ends either in a
 * yes, or in a no that may come with a message or an offer to buy more fights. ShowFoe and
 * ShowDrops fill parts that the calling dialog owns and put up with a missing clearing or list.
 */
#include "Classes/UI/Dialog/dungeons/fight_again.h"

#include "Classes/UI/Controller/common_layer.h"
#include "Classes/UI/Controller/common_page_scroll.h"
#include "Classes/UI/Controller/node_util.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/GameControls/icon_picture.h"
#include "Classes/UI/GameControls/item_icon_ctl.h"
#include "Classes/UI/GameControls/standing_figure.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/populace_functions.h"
#include "Classes/battle/fight_request.h"
#include "Classes/map/action_shape.h"
#include "Classes/subject/dungeons_subject.h"
#include "Classes/unit/hero_unit.h"
#include "Classes/unit/populace_unit.h"
#include "engine/sprite.h"
#include "framework/data_file.h"
#include "framework/path.h"
#include "framework/translation.h"

#include <algorithm>

namespace Hollowmere {

using pyx_singlebyte::XString;

static bool HasRoomForGoods(CommonLayer& dialog, const QVHeroUnit& hero) {
    // A single free slot is enough. A hero without a backpack is treated like one whose backpack
    // is full.
    const auto bag = hero.get_Wallet(Wallet_Backpack);
    if (bag && bag->get_FreeSlots() > 0) return true;
    tell(&dialog, TR("背包没有多余的空间存放物品\n请先清理背包，然后再继续"), nullptr,
         {.title = TR("背包满了"), .picture = "ui/image/icon/item/bag3.png", .isBadNews = true});
    return false;
}

/** Buys more fights for ingots, after a question. */
static void BuyChallenges(CommonLayer& dialog, const std::shared_ptr<QVPopulaceUnit>& monster) {
    constexpr int kPrice = kChallengePrice;
    askToPay(&dialog,
             PYX::FormatTranslated("挑战次数已用完,要花费%d元宝重置该怪物挑战次数吗?", kPrice),
             kPrice, {"BuyChallenge/Value", TR("购买副本挑战次数")},
             [monster] {
                 const auto schedule = heroSubject<QVBattleSchedule>();
                 if (schedule && monster->get_Scene())
                     schedule->BuyChallenge(FightRequest::SceneOf(*monster), monster->BID);
             },
             {.yes = TR("购  买"),
              .title = TR("再战一场"),
              .picture = monster->get_PopulaceAttribute()->HeadIcon});
}

bool MayFightAgain(CommonLayer& dialog, const std::shared_ptr<QVPopulaceUnit>& monster) {
    const auto hero = leadHero();
    // The order matters: each condition is tested only when those before it hold, so the player
    // hears of a full backpack before the cost is looked at, and fights are offered for sale only
    // when nothing else is in the way.
    if (!hero || !monster || !monster->get_Scene() || !HasRoomForGoods(dialog, *hero) ||
        !FightRequest::CanPay(*hero, *monster))
        return false;
    if (CountChallenges(*monster)) return true;
    // Buying waits for the answer of the player, so this call still returns false. The fight has
    // to be asked for again afterwards.
    BuyChallenges(dialog, monster);
    return false;
}

int CountChallenges(const QVPopulaceUnit& monster) {
    const auto schedule = heroSubject<QVBattleSchedule>();
    // A missing entry reaches ChallengesLeft as null, which is not the same as an entry with a
    // count of 0.
    const uint32_t* won =
        schedule ? schedule->FindSweepable(FightRequest::SceneOf(monster), monster.BID) : nullptr;
    return ChallengesLeft(won, monster.MaxChallenge);
}

/** Shows the place of the fight behind the clearing. An elite dungeon has the view of its twin. */
static void showPlace(pane::Node& clearing, const QVPopulaceUnit& monster) {
    constexpr int kView = 21;
    auto* view = NodeUtil::getDeepChildByTag<pane::Sprite>(&clearing, kView);
    if (!view || !monster.get_Scene()) return;
    XString scene = FightRequest::SceneOf(monster);
    if (QVBattleSchedule::IsEliteDungeon(scene))
        scene = QVBattleSchedule::GetSameStepDungeonFile(scene, true);
    XString picture;
    picture.Format("ui/image/zone/%s.jpg", _pyxFileGetTitleA(scene).c_str());
    // Without a picture for this scene the view keeps the one that it has.
    if (hasDataFile(picture)) replacePicture(*view, picture);
}

void ShowFoe(StandingFigure& figure, pane::Node* clearing, const QVPopulaceUnit& monster) {
    constexpr pane::Vec2 kFeet{140, 62}; // in the picture of the clearing
    constexpr float kBody = 105, kWide = 244, kLeast = 1.1f, kMost = 2.2f;
    ActionShape* onMap = monster.GetActionShape();
    const PopulaceAttribute* record = monster.get_PopulaceAttribute();
    if (!clearing || !record) return;
    showPlace(*clearing, monster);
    // Dividing by the scale on the map gives the size of the figure at scale 1, so a monster that
    // is drawn large there does not come out small here.
    const float body = onMap ? onMap->GetHitY() / onMap->get_Scale() : 0;
    const float width = onMap ? onMap->get_BoundBox().size.width / onMap->get_Scale() : 0;
    // A body of 70 asks for 105 / 70 = 1.5. The limit for the width comes last and may go below
    // kLeast: at a width of 244 the scale is 1 at most. A size of 0 counts as 1, which avoids a
    // division by zero and leaves kMost as the result when both are missing.
    figure.show(*clearing, record->Action, "待机", kFeet,
                std::min(std::clamp(kBody / std::max(body, 1.f), kLeast, kMost),
                         kWide / std::max(width, 1.f)));
}

bool ShowDrops(CommonPageScroll* list, const REF<PopulaceFunctionEffector>& battle) {
    // The items are collected even when there is no list, because the result depends on them. A
    // null battle, or one of another kind, leaves them empty.
    std::vector<_GUID> items;
    if (auto* drops = dynamic_cast<PopulaceFunction_Battle_Effector*>(battle.get()))
        drops->GetAllDropItem(items);
    if (list) {
        list->clear();
        for (const _GUID& item : items) AddItemIcon(list, theAtt.Find<ItemAttribute>(item), 0);
        list->placePages(true, false, 0);
    }
    return !items.empty();
}

void AddItemIcon(CommonPageScroll* list, ItemAttribute* item, unsigned amount) {
    auto* icon = list && item
                     ? UIXMLMgr::sharedUIXMLMgr()->createNodeFromCommonCtlName<ItemIconCtl>(
                           "common_item_icon", list)
                     : nullptr;
    // An item without a record, a missing list and a layout that cannot be made all end here, and
    // nothing is added.
    if (!icon) return;
    icon->setIconClassify(ItemIcon_Display);
    icon->setItemAtt(item, amount);
    list->addUnit(icon, CommonPageScroll::kAppend, false, false);
}

} // namespace Hollowmere
