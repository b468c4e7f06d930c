// Food materials, cooking, and raids on other kitchens.

#include "Classes/application/hold_player.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/application/payment.h"
#include "Classes/application/quiet_refusals.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/item_effectors.h"
#include "Classes/netpkt/keep_alive.h"
#include "Classes/netpkt/requests.h"
#include "Classes/rules/purchase_rules.h"
#include "Classes/subject/home_subject.h"
#include "Classes/unit/hero_unit.h"
#include "Classes/unit/vip.h"
#include "framework/translation.h"

namespace Hollowmere {

// Tells what the hero can cook or raid and sends the requests for it. The amounts lie in
// Kitchen.Materials, where ChgFoodMaterialAmount puts a new total and raises KitchenChanged; Cook
// only asks the server and leaves them as they are. TestCook serves both Cook and testCanCook,
// which tries the recipes in the backpack with refusals silenced. A raid first passes
// Kitchen_CheckMeCanRob and then remembers RaidsLeft, to find out later whether it was counted.
int QVHomeSubject::GetFoodMaterial(int material) const {
    return material >= 0 && material < Food_Count ? int(Kitchen.Materials[size_t(material)]) : 0;
}

bool QVHomeSubject::TestChgFoodMaterialAmount(int material, int change, bool checkStore) const {
    // The sum is made in 64 bits, so it cannot overflow. With 3 in store a change of -4 gives -1
    // and fails without a reason.
    if (material < 0 || material >= Food_Count || GetFoodMaterial(material) + int64_t(change) < 0)
        return false;
    // Only a gain can meet the limit of the store, so a change of 0 or less passes.
    return !checkStore || change < 1 || hasRoomFor(FoodMaterialClassify(material)) ||
           refuse(TR("食材存储量已满"));
}

// Takes the new total, not a difference.
void QVHomeSubject::ChgFoodMaterialAmount(int material, uint32_t amount, ValueChangedEvent how) {
    if (material < 0 || material >= Food_Count) return;
    const uint32_t old = std::exchange(Kitchen.Materials[size_t(material)], amount);
    // The unsigned difference wraps and the cast gives it its sign: from 7 to 5 listeners receive
    // -2.
    KitchenChanged(Kitchen_MaterialChanged, FoodMaterialClassify(material), int(amount - old), how);
}

/** Without materials a dish costs ingots, and requires a VIP level. */
static bool testDirectCooking(const QVHeroUnit& hero, const ItemAttribute& dish, bool pay) {
    const VipCapability* vip = VipOf(&hero);
    if (vip && vip->DirectCooking)
        return !pay ||
               hero.TestChgCurrency(Money_Ingots, -int64_t(dish.Level) * HomeKitchen::kDishPrice,
                                    false) ||
               refuse(TR(ShortageOf(Money_Ingots)));
    // If no VIP level is found, needed is 0 and the answer is false without a message.
    const int needed = VipLevelWith(&VipCapability::DirectCooking);
    return needed && refuse(PYX::FormatTranslated("VIP%d可以直接制作", needed));
}

// Clearing tip silences only the first two reasons. The later ones are still given, so a caller
// that wants silence also needs QuietRefusals.
bool QVHomeSubject::TestCook(uint32_t id, bool forIngots, bool pay, bool tip) const {
    const auto* recipe = theAtt.Find<RecipeAttribute>(id);
    if (!Owner || !recipe) return false;
    if (!GetHomeFuncData(HomeFunc_Cooking)) return tip && refuse(TR("功能尚未开放"));
    if (!forIngots && !Kitchen.HasMaterials(*recipe)) return tip && refuse(TR("食材不足"));
    const auto backpack = Owner->get_Wallet(Wallet_Backpack);
    ItemAttribute* const scroll = theAtt.Find<ItemAttribute>(recipe->guidRecipe);
    if (!backpack) return false;
    // The scroll itself must lie in the backpack; knowing the recipe's ID is not enough.
    if (!scroll || backpack->FindFirstSlot(scroll) < 0) return refuse(TR("未找到食谱"));
    if (!recipe->Food) return false;
    if (backpack->TestMergeItem(recipe->Food.get(), 1) != 0) return refuse(TR("背包空间不足"));
    // Materials were checked above, so only cooking for ingots has a further condition.
    return !forIngots || testDirectCooking(*Owner, *recipe->Food, pay);
}

bool QVHomeSubject::Cook(uint32_t recipe, bool forIngots) {
    return TestCook(recipe, forIngots, true, true) &&
           Request::Home(forIngots ? Home_CookDirectly : Home_Cook, int(recipe));
}

bool QVHomeSubject::testCanCook() const {
    constexpr int kRecipe = 6;
    // Must be a named object that lives through the loop, because TestCook can refuse at each
    // recipe.
    const QuietRefusals quiet(true); // nobody has asked, so nobody hears the reason
    if (!Owner) return false;
    for (const auto& goods : Owner->get_AllGoods(Wallet_Backpack)) {
        const RecipeAttribute* recipe = RecipeOf(goods.get());
        if (recipe && goods->Attribute->Classify == kRecipe && Kitchen.HasMaterials(*recipe) &&
            TestCook(recipe->ID, false, false, false))
            return true;
    }
    return false;
}

bool QVHomeSubject::Kitchen_CheckMeCanRob() const {
    if (!GetHomeFuncData(HomeFunc_Raids)) return refuse(TR("此功能尚未开放"));
    return Kitchen.RaidsLeft || refuse(TR("今天的掠夺次数已经用完了"));
}

bool QVHomeSubject::Kitchen_RobPlayer(unsigned target) {
    if (!Kitchen_CheckMeCanRob() || !holdPlayer(Request::RobKitchen(int(target)))) return false;
    // The number is copied now, before the answer can change it. With 3 left, finding 2 later
    // means that the raid was counted; finding 3 or more means that it was not. The subject is
    // looked up anew, so the callback does not rely on this object.
    TellIfMissed([left = Kitchen.RaidsLeft] {
        const auto home = heroSubject<QVHomeSubject>();
        if (!home || home->Kitchen.RaidsLeft >= left) return false;
        inform(TR("断线前那次抢食已经用掉"));
        return true;
    });
    return true;
}

bool QVHomeSubject::Kitchen_RefreshTarget(bool paid) {
    // Only the paid refresh needs paper money. A shortage offers a way to get some instead of a
    // plain refusal.
    if (paid && !canPay(HomeKitchen::kRefreshPrice, 0)) {
        GamePayment::shared()->notifyGetCopper(TR("纸钱数量不足，是否前往望乡台获取?"));
        return false;
    }
    return paid ? Request::Home(Home_RaidTargets, 1) : Request::HomeForFree(Home_RaidTargets, 0);
}

bool QVHomeSubject::Kitchen_AvoidRob() {
    return timers() && Request::Home(Home_AvoidRaids, 0);
}

bool QVHomeSubject::Kitchen_QueryFriendKitchenInfo(const XString& name) {
    return !name.IsEmpty() && Request::FriendKitchen(name);
}

bool QVHomeSubject::Kitchen_State(bool first) const {
    return secondsLeft(first ? TimePool_Kitchen1 : TimePool_Kitchen2) > 0;
}

} // namespace Hollowmere
