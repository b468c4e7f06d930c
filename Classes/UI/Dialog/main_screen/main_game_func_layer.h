#pragma once

#include "Classes/UI/Controller/common_layer.h"
#include "Classes/UI/GameControls/icon_value_ctl.h"
#include "Classes/unit/Forward.h"
#include "engine/nine_patch.h"
#include "framework/delegate.h"
#include "framework/xstring.h"

#include <array>
#include <utility>
#include <vector>

namespace Hollowmere {

enum FormationEvent : int32_t;
enum GuildEvent : int32_t;
enum HeroStateClassify : int32_t;
enum HomeFuncEvent : int32_t;
enum HomeMainFuncClassify : int32_t;

/** A layer above the heads-up display: shows changes of the hero's values, and effects.
 *
 *  Gains move up and losses move down, each in their own rows. When all rows are in use, the first
 *  one is reused. A change of a thing whose row is still visible is added to it.
 *
 *  Over a dialog, the rows stand side by side on a sign in front of the dialog's title. The sign
 *  lets taps through. */
class CMainGameFuncLayer : public CommonLayer {
public:
    static const LayoutNeeds kNeeds;
    /** Null when its layout can't be built. */
    static CMainGameFuncLayer* create(pane::Node* parent);

    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;

    void setValueCtlData(ValueIconShow kind, const XString& text, bool rising);
    void setValueCtlData(ItemAttribute* item, int count);
    /** The next change of that value is not shown. */
    void setValueIconShow(ValueIconShow kind) { silent_ = kind; }
    /** Plays an effect once in the middle of the screen. */
    void showEffect(const char* file, float scale);

private:
    static constexpr size_t kRows = 6; // rows for gains, and the same number for losses
    /** What a row shows; the name is empty if amounts can't be added. */
    struct Change {
        XString thing;
        int amount = 0;
    };

    void listenTo(QVHeroUnit& hero);
    IconValueCtl* findNullCtl(bool rising);
    /** Returns the row that already shows the thing, or a free one, and the amount to show. */
    std::pair<IconValueCtl*, int> addUp(const XString& thing, int change, bool rising);
    void setAnimation(IconValueCtl& row, ValueIconShow kind, bool rising);
    void putOnSign(IconValueCtl& row);
    bool isSilent(ValueIconShow kind);
    void showSum(ValueIconShow kind, const XString& thing, int change, XString (*write)(int));
    void showChange(ValueIconShow kind, int change);
    void showStatistic(int kind, int amount);

    void onMoneyChanged(MoneyClassify kind, int amount, int change);
    void markRechargeReturn(int ingots);
    void OnHeroValueChanged(SingleValueClassify kind, int value, int change);
    void onFightPowerChanged(int power, int change);
    void onHomeFuncChanged(HomeMainFuncClassify building, HomeFuncEvent event, int value,
                           int change);
    void OnGoodsChanged(const QVWallet& wallet, int value);
    void OnFormationChanged(FormationEvent event, int place);
    void onHeroStateChanged(HeroStateClassify state, int value);
    void OnGuildChanged(GuildEvent event, int value);

    std::array<pane::Weak<IconValueCtl>, 2 * kRows> rows_; // first the rows for gains
    std::array<Change, 2 * kRows> changes_;
    std::vector<IconValueCtl*> onSign_; // the latest one last
    pane::Weak<pane::NinePatch> sign_;
    pane::Weak<pane::Node> effects_;
    ValueIconShow silent_ = ValueIcon_TextOnly; // TextOnly: none
    std::vector<PYX::Subscription> subscriptions_;
};

} // namespace Hollowmere
