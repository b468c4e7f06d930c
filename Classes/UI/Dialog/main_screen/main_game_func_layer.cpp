#include "Classes/UI/Dialog/main_screen/main_game_func_layer.h"

#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Controller/money_text.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/Dialog/main_screen/level_gains.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/GameControls/main_func_btn.h"
#include "Classes/UI/GameControls/value_names.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/lead_hero.h"
#include "Classes/att/attribute_content.h"
#include "Classes/map/shape_function.h"
#include "Classes/subject/formations_subject.h"
#include "Classes/subject/guild_subject.h"
#include "Classes/subject/hero_states_subject.h"
#include "Classes/subject/home_subject.h"
#include "Classes/unit/hero_unit.h"
#include "engine/motion_ease.h"
#include "engine/motion_flow.h"
#include "engine/motion_ready.h"
#include "engine/text_layout.h"
#include "framework/log.h"
#include "framework/translation.h"

namespace Hollowmere {

using pane::Vec2;

namespace {

constexpr int kFirstRow = 100; // tag
constexpr int kFloat = 1;      // tag of a motion

XString number(int value) {
    XString text;
    text.Format("%d", value);
    return text;
}

template <class Row>
const Row* rowAt(const std::vector<Row>& rows, int place) {
    return place < 0 ? nullptr : RowOrLast(rows, size_t(place));
}

} // namespace

const LayoutNeeds CMainGameFuncLayer::kNeeds =
    NeedsOf<CMainGameFuncLayer>("ui/config/ui_config_main_func.xml")
        .part(200, &CMainGameFuncLayer::effects_)
        .part(201, &CMainGameFuncLayer::sign_);

CMainGameFuncLayer* CMainGameFuncLayer::create(pane::Node* parent) {
    return makeFromLayout<CMainGameFuncLayer>(parent);
}

bool CMainGameFuncLayer::initAfterCreate() {
    for (size_t i = 0; i < rows_.size(); ++i) {
        auto* row = UIXMLMgr::sharedUIXMLMgr()->createNodeFromCommonCtlName<IconValueCtl>(
            "value_icon_info", this);
        if (!row) {
            PYX::Log("CMainGameFuncLayer::initAfterCreate cannot create IconValueCtl");
            break;
        }
        row->setTag(kFirstRow + int(i));
        reorderChild(row, kFirstRow + int(i));
        if (i < kRows) row->setAnchor({0.5f, 0.5f});
        row->setVisible(false);
        rows_[i] = row;
    }
    if (const auto hero = leadHero()) listenTo(*hero);
    return true;
}

// Rows

IconValueCtl* CMainGameFuncLayer::findNullCtl(bool rising) {
    const auto first = rows_.begin() + (rising ? 0 : kRows);
    for (auto row = first; row != first + kRows; ++row)
        if (*row && !(*row)->visible()) return *row;
    return *first;
}

std::pair<IconValueCtl*, int> CMainGameFuncLayer::addUp(const XString& thing, int change,
                                                        bool rising) {
    const size_t first = rising ? 0 : kRows;
    for (size_t i = first; i < first + kRows; ++i)
        if (rows_[i] && rows_[i]->visible() && !thing.IsEmpty() && changes_[i].thing == thing)
            return {rows_[i], changes_[i].amount += change};
    IconValueCtl* row = findNullCtl(rising);
    if (row) changes_[size_t(row->tag() - kFirstRow)] = {thing, change};
    return {row, change};
}

/** Whether the next change of that value shall not be shown, which this call ends. */
bool CMainGameFuncLayer::isSilent(ValueIconShow kind) {
    if (kind != silent_ || kind == ValueIcon_TextOnly) return false;
    silent_ = ValueIcon_TextOnly;
    return true;
}

static void write(IconValueCtl& row, ValueIconShow kind, const XString& text) {
    row.initData(kind, 0);
    row.setString(text);
    row.checkChangeFontSize();
}

void CMainGameFuncLayer::setValueCtlData(ValueIconShow kind, const XString& text, bool rising) {
    if (isSilent(kind) || text.IsEmpty()) return;
    IconValueCtl* row = addUp("", 0, rising).first;
    if (!row) return;
    write(*row, kind, text);
    setAnimation(*row, kind, rising);
}

void CMainGameFuncLayer::showSum(ValueIconShow kind, const XString& thing, int change,
                                 XString (*text)(int)) {
    if (isSilent(kind)) return;
    const auto [row, sum] = addUp(thing, change, change > 0);
    if (!row) return;
    write(*row, kind, text(sum));
    setAnimation(*row, kind, change > 0);
}

void CMainGameFuncLayer::setValueCtlData(ItemAttribute* item, int count) {
    if (!item) return;
    const auto [row, sum] = addUp(item->Name, count, true);
    if (!row) return;
    row->initData(ValueIcon_TextOnly, 0);
    row->checkChangeFontSize(); // the row may have shown the fight power, in larger letters
    row->initData(item, sum, nullptr);
    setAnimation(*row, ValueIcon_TextOnly, true);
}

/** The part of a row that is filled: the layout leaves room for all kinds of pictures. */
static std::pair<float, float> filledPart(const IconValueCtl& row) {
    enum { kAmount = 1, kPicture = 2, kThing = 3, kPower = 15 };
    const auto shown = [&row](int tag) {
        const pane::Node* part = row.childByTag(tag);
        return part && part->visible();
    };
    const auto* amount = NodeUtil::getChildByTag<CTTFLabel>(row, kAmount);
    if (!amount) return {0, row.contentSize().width};
    constexpr float kLongest = 400, kPowerWidth = 108;
    const float text = amount->boundingBox().left();
    const float left = shown(kPower) ? -kPowerWidth : shown(kPicture) || shown(kThing) ? 0 : text;
    return {
        left,
        text +
            pane::measureText(amount->text(), amount->font(), amount->fontSize(), kLongest).width};
}

void CMainGameFuncLayer::putOnSign(IconValueCtl& row) {
    constexpr float kLargest = 0.85f, kGap = 32, kFrame = 130;
    constexpr float kLeast = 360, kRoom = 620, kMost = 1000; // widths: of the sign, on it, unscaled
    constexpr float kStays = 1.4f, kFades = 0.3f;
    std::erase_if(onSign_, [&row](IconValueCtl* old) { return old == &row || !old->visible(); });
    onSign_.push_back(&row);
    const auto widthOf = [](const IconValueCtl& one) {
        const auto [left, right] = filledPart(one);
        return right - left + kGap;
    };
    float width = -kGap;
    for (const IconValueCtl* one : onSign_) width += widthOf(*one);
    for (; width > kMost && onSign_.size() > 1; onSign_.erase(onSign_.begin())) {
        width -= widthOf(*onSign_.front());
        onSign_.front()->setVisible(false);
    }
    const float scale = std::min(kLargest, kRoom / width);
    const auto show = [](pane::Node& node) {
        node.stopMotionByTag(kFloat);
        node.setVisible(true);
        pane::Motion* motion =
            pane::Sequence::create({pane::delay(kStays), pane::fadeOut(kFades), pane::hide()});
        motion->setTag(kFloat);
        node.run(motion);
    };
    const pane::Size size = contentSize();
    const float middle = size.height - mainScreen()->gainsDepth();
    float x = (size.width - width * scale) / 2;
    for (IconValueCtl* one : onSign_) {
        const pane::Size whole = one->contentSize();
        one->setScale(scale);
        one->setOpacity(255);
        one->setPosition({x + (one->anchor().x * whole.width - filledPart(*one).first) * scale,
                          middle + (one->anchor().y - 0.5f) * whole.height * scale});
        x += widthOf(*one) * scale;
        show(*one);
    }
    if (!sign_) return;
    sign_->setContentSize({std::max(width * scale + kFrame, kLeast), sign_->contentSize().height});
    sign_->setPosition(
        {size.width / 2, middle + (sign_->anchor().y - 0.5f) * sign_->contentSize().height});
    sign_->setOpacity(255);
    show(*sign_);
}

void CMainGameFuncLayer::setAnimation(IconValueCtl& row, ValueIconShow kind, bool rising) {
    const int place = row.tag() - kFirstRow;
    const pane::Size size = contentSize();
    Vec2 start, way;
    float scale = 1, growth = 1, rate = 10;
    const auto* display = mainScreen();
    if (display && display->hasOpenDialogs()) return putOnSign(row);
    if (rising) {
        constexpr Vec2 kStep{20, 75};
        start = Vec2{size.width * 0.3f, size.height * 0.3f} + kStep * float(place);
        way = {0, 100};
        if (kind != ValueIcon_PowerRise) {
            growth = 2.5f;
            scale = kStep.y / (row.contentSize().height * growth); // grown rows must not overlap
        }
        rate = 20;
    } else {
        constexpr Vec2 kStep{20, -40};
        start = Vec2{20, 250} + kStep * float(place - int(kRows));
        way = {0, -100};
        if (kind != ValueIcon_PowerFall) scale = -kStep.y / row.contentSize().height;
    }
    row.stopMotionByTag(kFloat); // the end of the old action would hide the new text
    row.setScale(scale);
    row.setOpacity(0);
    row.setVisible(true);
    pane::Span* move = pane::moveTo(0.3f, start + way);
    if (!rising) move = pane::Ease::create(move, pane::ease::rateOut, rate);
    pane::Motion* motion = pane::Sequence::create(
        {pane::place(start),
         pane::Together::create(
             {pane::Ease::create(pane::scaleBy(0.3f, growth, growth), pane::ease::rateOut, rate),
              pane::fadeIn(0.3f), move}),
         pane::delay(0.5f), pane::fadeOut(0.5f), pane::hide()});
    motion->setTag(kFloat);
    row.run(motion);
}

void CMainGameFuncLayer::showEffect(const char* file, float scale) {
    constexpr int kEffectZ = 1000;
    if (!effects_) return;
    const pane::Size size = effects_->contentSize();
    effects_->removeAllChildren();
    ShapeFunction::AddDelayRemoveShape(effects_, file, {size.width / 2, size.height / 2}, kEffectZ,
                                       scale, false);
}

// Events of the hero

void CMainGameFuncLayer::listenTo(QVHeroUnit& hero) {
    const auto add = [this](PYX::Subscription subscription) {
        subscriptions_.push_back(std::move(subscription));
    };
    constexpr auto kSilent = ValueChanged_Silent;
    add(hero.CurrencyChanged.subscribe(
        [this](MoneyClassify kind, int amount, int change, ValueChangedEvent event) {
            if (event != kSilent) onMoneyChanged(kind, amount, change);
        }));
    add(hero.SingleValueChanged.subscribe(
        [this](SingleValueClassify kind, int value, int change, ValueChangedEvent event) {
            if (event != kSilent) OnHeroValueChanged(kind, value, change);
            // For a level, the third number is the unit.
            if (event != kSilent && kind == SingleValue_HeroLevel && change == 0)
                if (const auto leader = leadHero()) LevelGains::showIn(*this, *leader);
        }));
    if (const auto& home = hero.get_Home()) {
        add(home->KitchenChanged.subscribe(
            [this](int, int material, int change, ValueChangedEvent event) {
                if (event != kSilent && change && material >= 0 && material <= 4)
                    showChange(ValueIconShow(ValueIcon_Water + material), change);
            }));
        add(home->HomeFuncChanged.subscribe([this](HomeMainFuncClassify building,
                                                   HomeFuncEvent event, int value, int change,
                                                   const XString&, ValueChangedEvent how) {
            if (how != kSilent) onHomeFuncChanged(building, event, value, change);
        }));
    }
    for (WalletClassify kind :
         {Wallet_Backpack, Wallet_Gems, Wallet_GhostSouls, Wallet_MagicEquipment})
        if (const auto wallet = hero.get_Wallet(kind))
            add(wallet->WalletChanged.subscribe(
                [this](QVWallet* from, WalletEvent event, int value, ValueChangedEvent how) {
                    if (how != kSilent && event == Wallet_StackChanged)
                        OnGoodsChanged(*from, value);
                }));
    if (const auto& formation = hero.get_Formation())
        add(formation->FormationChanged.subscribe(
            [this](FormationEvent event, int place, int) { OnFormationChanged(event, place); }));
    if (const auto& states = hero.get_HeroState())
        add(states->StateChanged.subscribe(
            [this](HeroStateClassify state, int value, int) { onHeroStateChanged(state, value); }));
    if (const auto& guild = hero.get_Guild())
        add(guild->GuildChanged.subscribe(
            [this](GuildEvent event, int value, const XString&) { OnGuildChanged(event, value); }));
}

void CMainGameFuncLayer::showChange(ValueIconShow kind, int change) {
    showSum(kind, number(kind), change, [](int sum) -> XString { return MoneyConvert(sum); });
}

void CMainGameFuncLayer::onMoneyChanged(MoneyClassify kind, int amount, int change) {
    if (amount > 0 && change) showChange(ValueIconShow(kind), change);
    if (kind == Money_Ingots) markRechargeReturn(amount);
}

/** Highlights the treasure bowl while the hero can pay its next step. */
void CMainGameFuncLayer::markRechargeReturn(int ingots) {
    CMainGameLayer* display = mainScreen();
    MainFuncBtn* bowl = display ? display->findButton(buttonOf(Feature::TreasureBowl)) : nullptr;
    const auto hero = leadHero();
    if (!bowl || !hero) return;
    const auto& steps = theAtt.NewbieReturnCharge;
    const int price = hero->NewbieEndTime && hero->NewbieCharge < steps.size()
                          ? steps[hero->NewbieCharge].Gold
                          : 0;
    bowl->setRunAction(price && ingots >= price);
}

void CMainGameFuncLayer::OnHeroValueChanged(SingleValueClassify kind, int value, int change) {
    if (!change) return;
    const auto show = [&](ValueIconShow icon) { showSum(icon, number(icon), change, number); };
    if (kind == SingleValue_Stamina) show(ValueIcon_Stamina);
    if (kind == SingleValue_BuddyRankExp) show(ValueIcon_Prestige);
    if (kind == SingleValue_SkillPoints) show(ValueIcon_SkillPoints);
    if (kind == SingleValue_FormationPower) onFightPowerChanged(value, change);
}

void CMainGameFuncLayer::onFightPowerChanged(int power, int change) {
    if (power <= 0) return;
    showSum(change > 0 ? ValueIcon_PowerRise : ValueIcon_PowerFall, "power", change,
            [](int sum) { return sum > 0 ? "+" + number(sum) : number(sum); });
    if (CMainGameLayer* display = mainScreen()) display->setFightPower(power);
}

void CMainGameFuncLayer::showStatistic(int kind, int amount) {
    const auto [row, sum] = addUp(StatisticName(kind), amount, amount >= 0);
    if (!row) return;
    XString text;
    text.Format(sum ? "%s %+d" : "%s +0%%", StatisticName(kind), sum);
    write(*row, ValueIcon_TextOnly, text);
    setAnimation(*row, ValueIcon_TextOnly, amount >= 0);
}

void CMainGameFuncLayer::onHomeFuncChanged(HomeMainFuncClassify building, HomeFuncEvent event,
                                           int value, int change) {
    const auto hero = leadHero();
    switch (event) {
    case Home_BuildingRose: {
        const auto opened = hero && hero->get_Home()
                                ? hero->get_Home()->GetOpenFuncByLevel(building, value)
                                : HomeFunc_None;
        const XString* name =
            opened == HomeFunc_None ? nullptr : rowAt(theAtt.Home_OpenFunc_Name, opened);
        if (name && *name != "0")
            setValueCtlData(ValueIcon_TextOnly, PYX::FormatTranslated("%s 开启", name->c_str()),
                            true);
        break;
    }
    case Home_ForgeStones:
        showChange(ValueIcon_ForgeStones, change);
        break;
    case Home_SkySoul:
        showChange(ValueIcon_SkySoul, change);
        break;
    case Home_Phosphor:
        showChange(ValueIcon_Phosphor, change);
        break;
    case Home_EarthSoul:
        if (change) showChange(ValueIcon_EarthSoul, change);
        break;
    case Home_LifeSoul:
        if (change) showChange(ValueIcon_LifeSoul, change);
        break;
    case Home_SkySoulPoint:
    case Home_SkySoul2Point: {
        const auto* point =
            rowAt(event == Home_SkySoulPoint ? theAtt.SkySoul_BD : theAtt.SkySoul2_BD, value);
        if (point && point->Kind) showStatistic(point->Kind, point->Value);
        break;
    }
    case Home_Statistic:
        if (value >= 1 && value <= 23) showStatistic(value, change);
        break;
    default:
        break;
    }
}

void CMainGameFuncLayer::OnGoodsChanged(const QVWallet& wallet, int value) {
    constexpr int kPieces = 256;
    if (value < 0) return;
    if (const auto goods = wallet[size_t(value / kPieces)])
        setValueCtlData(goods->Attribute.get(), value % kPieces);
}

void CMainGameFuncLayer::OnFormationChanged(FormationEvent event, int place) {
    const auto hero = leadHero();
    if (event != Formation_Learned || !hero || !hero->get_Formation()) return;
    const XString name = hero->get_Formation()->GetFormationName(place);
    if (!name.IsEmpty())
        setValueCtlData(ValueIcon_TextOnly, PYX::FormatTranslated("%s 开启", name.c_str()), true);
}

void CMainGameFuncLayer::onHeroStateChanged(HeroStateClassify state, int value) {
    CMainGameLayer* display = mainScreen();
    if (!display || state < 0 || state > HeroState_MoreExperience) return;
    if (value)
        display->addBuff(unsigned(state));
    else
        display->delBuff(unsigned(state));
}

void CMainGameFuncLayer::OnGuildChanged(GuildEvent event, int value) {
    if (event == Guild_ContributionChanged && value)
        setValueCtlData(ValueIcon_Contribution, number(value), value > 0);
    if (event != Guild_LotteryPrize) return;
    // The lottery shows its prize in its own dialog.
    for (const auto& [prize, icon] : kGuildPrizeKinds)
        if (value % 16 == prize) silent_ = ValueIconShow(icon);
}

} // namespace Hollowmere
