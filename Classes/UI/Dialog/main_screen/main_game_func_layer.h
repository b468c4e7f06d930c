#pragma once

#include "Classes/UI/Controller/common_layer.h"
#include "Classes/UI/Dialog/main_screen/effect_queue.h"
#include "Classes/UI/Dialog/main_screen/gains_line.h"
#include "Classes/UI/Dialog/main_screen/new_level.h"
#include "Classes/UI/Dialog/main_screen/opened_box.h"
#include "Classes/UI/GameControls/icon_value_ctl.h"
#include "Classes/unit/Forward.h"
#include "framework/delegate.h"
#include "framework/xstring.h"

#include <array>
#include <optional>
#include <utility>
#include <vector>

namespace Hollowmere {

enum FormationEvent : int32_t;
enum GuildEvent : int32_t;
enum HeroStateClassify : int32_t;
enum HomeFuncEvent : int32_t;
enum HomeMainFuncClassify : int32_t;

/** A layer above the heads-up display, which tells what has happened to the hero: changes of his
 *  values stand side by side on one line, and large effects follow each other above it.
 *
 *  Gains and losses have their own rows. When all rows are in use, the first one is reused. Changes
 *  of the same thing by one deed are added up. */
class CMainGameFuncLayer : public CommonLayer {
public:
    static const LayoutNeeds kNeeds;
    /** Null when its layout can't be built. */
    static CMainGameFuncLayer* create(pane::Node* parent);
    /** The layer of the main scene; null when there is none. */
    static CMainGameFuncLayer* shared();

    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;

    void setValueCtlData(ValueIconShow kind, const XString& text, bool rising);
    void setValueCtlData(ItemAttribute* item, int count);
    /** The next change of that value is not shown. */
    void setValueIconShow(ValueIconShow kind) { silent_ = kind; }
    /** Plays an effect once in the middle of the screen, after those that are playing. */
    void showEffect(const char* file, float scale);
    void update(float seconds) override;
    /** Whether a notice has to wait, because a change or a large sign is shown. Changes that could
     *  be read already make room for it. */
    bool keepsNoticeWaiting();
    /** The same for the answer to a tap: it takes the place of changes that were told before. */
    bool keepsAnswerWaiting();
    /** Whether a new level is celebrated, or will be in a moment. */
    bool isCelebrating() const { return effects_.isCelebrating(); }
    /** The goods that come next are presented as the contents of this box. */
    void openBox(ItemAttribute& box) { box_.open(box); }

private:
    static constexpr size_t kRows = 6; // rows for gains, and the same number for losses
    /** What a row shows; the name is empty if amounts can't be added. */
    struct Change {
        XString thing;
        int amount = 0;
        float age = 0; // seconds
    };

    void listenTo(QVHeroUnit& hero);
    IconValueCtl* findNullCtl(bool rising);
    /** Returns the row that already shows the thing, or a free one, and the amount to show. */
    std::pair<IconValueCtl*, int> addUp(const XString& thing, int change, bool rising);
    int takeBack(const XString& thing, bool rising);
    void setAnimation(IconValueCtl& row, bool rising);
    /** `next` is a row that will be put on the line. */
    GainsLine::Place placeOfGains(const IconValueCtl* next = nullptr);
    bool isSilent(ValueIconShow kind);
    void showSum(ValueIconShow kind, const XString& thing, int change, XString (*write)(int));
    void showChange(ValueIconShow kind, int change);
    void showStatistic(int kind, int amount);

    void onMoneyChanged(MoneyClassify kind, int amount, int change);
    void markRechargeReturn(int ingots);
    void OnHeroValueChanged(SingleValueClassify kind, int value, int change);
    void onLevel(int level);
    void celebrateLevel(float seconds);
    void onCompanionLevel(unsigned unit, int level);
    void onFightPowerChanged(int power, int change);
    void onHomeFuncChanged(HomeMainFuncClassify building, HomeFuncEvent event, int value,
                           int change);
    void OnGoodsChanged(const QVWallet& wallet, int value);
    void OnFormationChanged(FormationEvent event, int place);
    void onHeroStateChanged(HeroStateClassify state, int value);
    void OnGuildChanged(GuildEvent event, int value);

    std::array<pane::Weak<IconValueCtl>, 2 * kRows> rows_; // first the rows for gains
    std::array<Change, 2 * kRows> changes_;
    GainsLine line_;
    EffectQueue effects_;
    bool isBesideSign_ = false; // the line of gains
    float toldFor_ = 0;         // seconds since the last change was put on the line
    float searchedFor_ = 0;     // seconds since the place of the line was searched
    pane::Weak<pane::NinePatch> band_;
    pane::Weak<pane::Node> stage_; // of the effects
    int level_ = 0;
    std::optional<NewLevel::Strength> before_; // of a new level that was not celebrated yet
    NewLevel::Strength atLastLevel_;           // or at the login
    float risenFor_ = 0;                       // seconds since then
    pane::Weak<NewLevel> newLevel_;
    OpenedBox box_;
    ValueIconShow silent_ = ValueIcon_TextOnly; // TextOnly: none
    std::vector<PYX::Subscription> subscriptions_;
};

} // namespace Hollowmere
