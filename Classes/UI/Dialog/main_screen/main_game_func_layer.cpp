#include "Classes/UI/Dialog/main_screen/main_game_func_layer.h"

#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Controller/money_text.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/Dialog/fights/fight_result_layer.h"
#include "Classes/UI/Dialog/main_screen/growth_card.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/main_screen/main_game_scene.h"
#include "Classes/UI/Dialog/main_screen/message_place.h"
#include "Classes/UI/Dialog/main_screen/result_show.h"
#include "Classes/UI/Dialog/messages/tip_info_layer.h"
#include "Classes/UI/Dialog/missions/mission_animate_layer.h"
#include "Classes/UI/GameControls/main_func_btn.h"
#include "Classes/UI/GameControls/value_names.h"
#include "Classes/application/config.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/application/scenes.h"
#include "Classes/att/attribute_content.h"
#include "Classes/rules/opening_rules.h"
#include "Classes/subject/formations_subject.h"
#include "Classes/subject/guild_subject.h"
#include "Classes/subject/hero_states_subject.h"
#include "Classes/subject/home_subject.h"
#include "Classes/unit/hero_unit.h"
#include "framework/log.h"
#include "framework/translation.h"

#include <algorithm>
#include <utility>

namespace Hollowmere {

namespace {

constexpr int kFirstRow = 100;   // tag
constexpr float kOneDeed = 0.6f; // seconds in which changes are added up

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
        .part(200, &CMainGameFuncLayer::stage_)
        .part(201, &CMainGameFuncLayer::band_);

CMainGameFuncLayer* CMainGameFuncLayer::create(pane::Node* parent) {
    return makeFromLayout<CMainGameFuncLayer>(parent);
}

CMainGameFuncLayer* CMainGameFuncLayer::shared() {
    const GameScenes* scenes = GameScenes::shared();
    const MainGameScene* scene = scenes ? scenes->get_MainGameScene() : nullptr;
    return scene ? scene->get_MainGameFuncLayer() : nullptr;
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
    effects_.setStage(stage_.get());
    line_.setBand(band_.get());
    scheduleUpdate();
    if (const auto hero = leadHero()) listenTo(*hero);
    return true;
}

/** Some goods don't lie in the backpack. The hero is told once where they are. */
static void tellPlace(const char* kind, const XString& text) {
    const auto hero = leadHero();
    if (!hero) return;
    const XString key = XString("Places/") + PYX::ProfileKey(hero->get_Name()).c_str() + "_" + kind;
    GameConfig* config = GameConfig::shared();
    if (config->get_ProfileNumber(key) != 0) return;
    config->set_ProfileText(key, "1");
    inform(text, 5);
}

/** The first food may come before the house is open, and waits there. */
static void tellOfFood() {
    CMainGameLayer* display = mainScreen();
    const MainFuncBtn* home = display ? display->findButton(buttonOf(Feature::Home)) : nullptr;
    if (home && home->getValid())
        tellPlace("Food", TR("食材都送回自宅的厨房了"));
    else
        tellPlace("EarlyFood", TR("食材先寄在阿灯那儿，等你有了厨房再下锅"));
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
    constexpr float kNewDeed = 1.2f; // seconds after which a change begins a new line
    if (visible() && toldFor_ > kNewDeed) line_.end();
    const size_t first = rising ? 0 : kRows;
    IconValueCtl* row = nullptr;
    for (size_t i = first; i < first + kRows && !row; ++i) {
        if (!rows_[i] || !rows_[i]->visible() || thing.IsEmpty() || changes_[i].thing != thing)
            continue;
        row = rows_[i];
        if (changes_[i].age < kOneDeed) change += changes_[i].amount;
    }
    if (!row) row = findNullCtl(rising);
    if (row) changes_[size_t(row->tag() - kFirstRow)] = {thing, change};
    return {row, change};
}

/** Hides the row that tells of this thing; returns its amount if that belongs to the same deed. */
int CMainGameFuncLayer::takeBack(const XString& thing, bool rising) {
    for (size_t i = rising ? 0 : kRows, end = i + kRows; i < end; ++i) {
        if (!rows_[i] || !rows_[i]->visible() || changes_[i].thing != thing) continue;
        line_.remove(*rows_[i]);
        return changes_[i].age < kOneDeed ? changes_[i].amount : 0;
    }
    return 0;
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
    setAnimation(*row, rising);
}

void CMainGameFuncLayer::showSum(ValueIconShow kind, const XString& thing, int change,
                                 XString (*text)(int)) {
    if (isSilent(kind)) return;
    const auto [row, sum] = addUp(thing, change, change > 0);
    if (!row) return;
    write(*row, kind, text(sum));
    setAnimation(*row, change > 0);
}

void CMainGameFuncLayer::setValueCtlData(ItemAttribute* item, int count) {
    if (!item) return;
    const auto [row, sum] = addUp(item->Name, count, true);
    if (!row) return;
    row->initData(ValueIcon_TextOnly, 0);
    row->checkChangeFontSize(); // the row may have shown the fight power, in larger letters
    row->initData(item, sum, nullptr);
    setAnimation(*row, true);
}

void CMainGameFuncLayer::setAnimation(IconValueCtl& row, bool rising) {
    if (!rising && newLevel_) return line_.remove(row); // what it cost is not celebrated
    toldFor_ = 0;
    line_.put(row, rising, placeOfGains(&row));
}

/** In the place of messages; on the map, beside the sign of an effect until the line ends. */
GainsLine::Place CMainGameFuncLayer::placeOfGains(const IconValueCtl* next) {
    constexpr float kBesideSign = 126; // above the middle, because signs have their place there
    constexpr float kBelowLevel = 316;
    CMainGameLayer* display = mainScreen();
    const float middle = contentSize().width / 2;
    if (newLevel_) return {{middle, contentSize().height / 2 - kBelowLevel}, 760, 0.8f, -44, true};
    const bool isOverMap = !display || display->showsHeroPanel();
    isBesideSign_ = isOverMap && (effects_.isPlaying() || (isBesideSign_ && line_.isShown()));
    if (isBesideSign_ || !display)
        return {{middle, contentSize().height / 2 + kBesideSign}, 760, 0.8f, -44, true};
    const bool isSmall = display->hasOpenDialogs() || !isOverMap;
    if (!isSmall) return {display->messagePlace(), 560, 0.8f, 44, true};
    constexpr float kScale = 0.62f, kWidest = 900, kLine = 36;
    const MessagePlace place = placeForMessage(
        *display, std::min(line_.widthWith(next) * kScale, kWidest), /* wraps */ true);
    return {place.middle, place.isAtTop ? kRoomBesideTitle : kWidest, kScale,
            place.isAtTop ? -kLine : kLine, isOverMap};
}

bool CMainGameFuncLayer::keepsNoticeWaiting() {
    constexpr float kRead = 0.5f; // seconds; what the same deed has brought comes within less
    if (!visible()) return false;
    if (effects_.isPlaying()) return true;
    if (line_.isShown() && toldFor_ > kRead && TipInfoLayer::isNew()) line_.end();
    return line_.isShown();
}

bool CMainGameFuncLayer::keepsAnswerWaiting() {
    if (visible() && line_.isShown() && TipInfoLayer::isNew()) line_.end();
    return visible() && line_.isShown();
}

void CMainGameFuncLayer::showEffect(const char* file, float scale) {
    effects_.add(file, scale);
    line_.moveTo(placeOfGains());
}

static bool playsResult(const pane::Node* dialog) {
    const auto* show = dialog->visible() ? dynamic_cast<const ResultShow*>(dialog) : nullptr;
    return show && show->isPlaying();
}

/** Whether a panel shows what the hero has won, so that the line would only repeat it. */
static bool showsLoot(CMainGameLayer& display) {
    const pane::Node* panel = display.getFightResultLayer(true);
    return panel && panel->running() && panel->visible();
}

/** Nothing lies over a story or a guide, or tells the end of a show. What has been told shortly
 *  before is told again after it. */
void CMainGameFuncLayer::update(float seconds) {
    auto* display = mainScreen();
    const auto* story = display ? display->getMissionAnimateLayer(true) : nullptr;
    const bool isFree = !(story && story->visible()) && !(display && display->isGuideOpen()) &&
                        !(display && std::ranges::any_of(display->children(), playsResult));
    for (Change& change : changes_) change.age += seconds;
    toldFor_ += seconds;
    box_.update(seconds);
    if (display) display->placeNews();
    const GrowthCard* card = GrowthCard::shown();
    const bool isOnCard = card && card->tellsGains() && display && display->hasOpenDialogs();
    if (isOnCard || box_.isFilling() || (display && showsLoot(*display))) line_.end();
    if (isFree && visible()) {
        if (!display || !showsLoot(*display)) celebrateLevel(seconds);
        constexpr float kSearchAgain = 0.3f; // seconds; the search looks at the whole screen
        if (newLevel_) {
            searchedFor_ = kSearchAgain; // when the level has left, the line moves at once
            return line_.prolong(placeOfGains());
        }
        searchedFor_ += seconds;
        if (line_.isShown() && searchedFor_ > kSearchAgain) {
            searchedFor_ = 0;
            line_.moveTo(placeOfGains());
        }
        return effects_.update(seconds);
    }
    setVisible(isFree);
    if (!isFree) effects_.wait();
    line_.prolong(placeOfGains());
}

// Events of the hero

void CMainGameFuncLayer::listenTo(QVHeroUnit& hero) {
    const auto add = [this](PYX::Subscription subscription) {
        subscriptions_.push_back(std::move(subscription));
    };
    constexpr auto kSilent = ValueChanged_Silent;
    level_ = hero.get_Level();
    add(hero.CurrencyChanged.subscribe(
        [this](MoneyClassify kind, int amount, int change, ValueChangedEvent event) {
            if (event != kSilent) onMoneyChanged(kind, amount, change);
        }));
    add(hero.SingleValueChanged.subscribe(
        [this](SingleValueClassify kind, int value, int change, ValueChangedEvent event) {
            if (event != kSilent) OnHeroValueChanged(kind, value, change);
            // For a level, the third number is the unit.
            if (event == kSilent || kind != SingleValue_HeroLevel) return;
            change == 0 ? onLevel(value) : onCompanionLevel(unsigned(change), value);
        }));
    if (const auto& home = hero.get_Home()) {
        add(home->KitchenChanged.subscribe(
            [this](int, int material, int change, ValueChangedEvent event) {
                if (event == kSilent || !change || material < 0 || material > 4) return;
                showChange(ValueIconShow(ValueIcon_Water + material), change);
                if (change > 0) tellOfFood();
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
    if (change > 0) box_.add({nullptr, kind, change});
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

void CMainGameFuncLayer::onLevel(int level) {
    const auto hero = leadHero();
    const int before = std::exchange(level_, level);
    if (!hero || level <= before || before_) return;
    before_ = atLastLevel_.power ? atLastLevel_ : NewLevel::Strength::of(*hero);
    before_->level = before;
    risenFor_ = 0;
    effects_.setCelebrating(true);
}

/** The statistics of the new level follow at the end of the frame in which it was reached. */
void CMainGameFuncLayer::celebrateLevel(float seconds) {
    constexpr float kComplete = 0.2f;
    const auto hero = leadHero();
    risenFor_ += seconds;
    // The line of gains must leave in the same frame: it would lie on the dialog below.
    if (newLevel_ && newLevel_->isOver()) newLevel_->removeFromParent();
    if (before_ && hero && risenFor_ > kComplete) {
        newLevel_ = NewLevel::showIn(*this, *hero, *before_);
        before_.reset();
        atLastLevel_ = NewLevel::Strength::of(*hero);
        for (size_t i = kRows; i < rows_.size(); ++i)
            if (rows_[i] && rows_[i]->visible()) line_.remove(*rows_[i]);
    } else if (!before_ && !newLevel_ && effects_.isCelebrating()) {
        effects_.setCelebrating(false);
        line_.end();
    }
}

void CMainGameFuncLayer::onCompanionLevel(unsigned unit, int level) {
    const auto hero = leadHero();
    const auto companion = hero ? hero->get_EquipableUnit(unit) : nullptr;
    IconValueCtl* row = companion ? addUp(companion->get_Name(), 0, true).first : nullptr;
    if (!row) return;
    write(*row, ValueIcon_TextOnly,
          PYX::FormatTranslated("%s升到%d级", companion->get_Name().c_str(), level));
    setAnimation(*row, true);
}

void CMainGameFuncLayer::onFightPowerChanged(int power, int change) {
    const auto hero = leadHero();
    if (hero && !atLastLevel_.power) atLastLevel_ = NewLevel::Strength::of(*hero);
    if (CMainGameLayer* display = mainScreen(); display && power > 0) display->setFightPower(power);
    if (power <= 0 || before_ || newLevel_) return; // a new level tells it itself
    change += takeBack("power", change < 0);
    if (change)
        showSum(change > 0 ? ValueIcon_PowerRise : ValueIcon_PowerFall, "power", change,
                [](int sum) { return sum > 0 ? "+" + number(sum) : number(sum); });
}

void CMainGameFuncLayer::showStatistic(int kind, int amount) {
    const auto [row, sum] = addUp(StatisticName(kind), amount, amount >= 0);
    if (!row) return;
    XString text;
    text.Format(sum ? "%s %+d" : "%s +0%%", StatisticName(kind), sum);
    write(*row, ValueIcon_TextOnly, text);
    setAnimation(*row, amount >= 0);
}

/** A level of a building that opens something. */
static void celebrateHome(HomeMainFuncClassify building, int level, const XString& opened) {
    static constexpr const char* kPictures[] = {"altar",      "crop3", "stove",
                                                "sky_spirit", "vein0", "grave"};
    const XString* name = rowAt(theAtt.Home_Func_Name, building);
    if (!name || size_t(building) >= std::size(kPictures)) return;
    celebrate({.title = PYX::FormatTranslated("%s %d级", name->c_str(), level),
               .note = PYX::FormatTranslated("%s 开启", opened.c_str()),
               .picture = PYX::FormatGiven("ui/image/home/%s.png", "%s", kPictures[building])});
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
        if (name && *name != "0") {
            setValueCtlData(ValueIcon_TextOnly, PYX::FormatTranslated("%s 开启", name->c_str()),
                            true);
            celebrateHome(building, value, *name);
        }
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
    const auto goods = wallet[size_t(value / kPieces)];
    if (!goods) return;
    setValueCtlData(goods->Attribute.get(), value % kPieces);
    const int level = OpeningLevel(Feature::Gems);
    const auto hero = leadHero();
    if (wallet.get_Classify() == Wallet_Gems && hero && hero->get_Level() < level)
        tellPlace("Gems", PYX::FormatTranslated("宝石都收在宝石匣里，%d级就能镶", level));
    box_.add({goods->Attribute.get(), ValueIcon_TextOnly, value % kPieces});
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
