/*
 * Links the hero's signals to the layer that shows changes. After listenTo() the private handlers
 * run whenever the hero changes; tellGain() lets a caller send a gain the same way without a
 * signal.
 */
#pragma once

#include "Classes/UI/Dialog/main_screen/growth_card.h"
#include "Classes/UI/GameControls/Forward.h"
#include "Classes/att/classify.h"
#include "Classes/subject/Forward.h"
#include "Classes/unit/Forward.h"
#include "framework/delegate.h"

#include <vector>

namespace Hollowmere {

class CMainGameFuncLayer;
// The base type lets these enums be used by value here without their headers. It has to agree with
// the full definitions.
enum FormationEvent : int32_t;
enum GuildEvent : int32_t;
enum HeroStateClassify : int32_t;
enum HomeFuncEvent : int32_t;
enum HomeMainFuncClassify : int32_t;

/** Listens to the hero, and says what the layer of changes tells of him. */
class HeroChanges {
public:
    explicit HeroChanges(CMainGameFuncLayer& layer) : layer_(layer) {}
    void listenTo(QVHeroUnit& hero);
    /** For a gain that the server has not announced. */
    void tellGain(const GrownThing::Content& gain);

private:
    void listenToHome(QVHomeSubject& home);
    void tellAmount(ValueIconShow kind, int change);
    void tellGoods(const REF<ItemAttribute>& item, int count);
    void tellOpening(const char* name);

    void onMoneyChanged(MoneyClassify kind, int amount, int change);
    void onValueChanged(SingleValueClassify kind, int value, int change);
    void onCompanionLevel(unsigned unit, int level);
    void onFightPowerChanged(int power, int change);
    void onBuildingRose(HomeMainFuncClassify building, int level);
    void onHomeChanged(HomeMainFuncClassify building, HomeFuncEvent event, int value, int change);
    void onGoodsChanged(const QVWallet& wallet, int value);
    void onFormationChanged(FormationEvent event, int place);
    void onGuildChanged(GuildEvent event, int value);

    // Only referred to, so the layer has to outlive this object.
    CMainGameFuncLayer& layer_;
    // Their lambdas hold the address of this object, so it must stay where it is while signals can
    // arrive.
    std::vector<PYX::Subscription> subscriptions_;
};

} // namespace Hollowmere
