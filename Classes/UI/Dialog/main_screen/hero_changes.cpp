/*
 * Turns the signals of the hero into what the player sees: lines of changes, contents for the box,
 * cards for large steps, and marks on the main screen. listenTo() subscribes to the hero and to
 * those of his wallets, home, formation, states and guild that exist. The handlers sort out what
 * is not worth telling, and pass the rest on, mostly through tellAmount(), tellGoods() and
 * tellOpening(), to the layer, or to celebrate(). Changes of money, values, goods and the home
 * that are marked as silent are dropped before they reach a handler.
 */
#include "Classes/UI/Dialog/main_screen/hero_changes.h"

#include "Classes/UI/Controller/money_text.h"
#include "Classes/UI/Dialog/main_screen/growth_card.h"
#include "Classes/UI/Dialog/main_screen/main_game_func_layer.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/main_screen/voices.h"
#include "Classes/UI/GameControls/growing_number.h"
#include "Classes/UI/GameControls/main_func_btn.h"
#include "Classes/UI/GameControls/value_names.h"
#include "Classes/application/config.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/later.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/att/attribute_content.h"
#include "Classes/rules/opening_rules.h"
#include "Classes/subject/formations_subject.h"
#include "Classes/subject/guild_subject.h"
#include "Classes/subject/hero_states_subject.h"
#include "Classes/subject/home_subject.h"
#include "Classes/unit/hero_unit.h"
#include "framework/translation.h"

#include <utility>

namespace Hollowmere {

// Null for a negative place, which the cast would otherwise turn into a huge index. A place beyond
// the end is left to RowOrLast().
template <class Row>
static const Row* rowAt(const std::vector<Row>& rows, int place) {
    return place < 0 ? nullptr : RowOrLast(rows, size_t(place));
}

/** Some goods don't lie in the backpack. The hero is told once where they are. */
static void tellPlace(const char* kind, const XString& text) {
    const auto hero = leadHero();
    if (!hero) return;
    // The key holds the hero's name and the kind, so each hero is told once for each kind. A
    // number other than 0 under it means that he knows already.
    const XString key = XString("Places/") + PYX::ProfileKey(hero->get_Name()).c_str() + "_" + kind;
    GameConfig* config = GameConfig::shared();
    if (config->get_ProfileNumber(key) != 0) return;
    config->set_ProfileText(key, "1");
    inform(text, 5);
}

/** The first food may come before the house is open, and waits there. Water is for the farm. */
static void tellOfFood(bool isWater) {
    CMainGameLayer* display = mainScreen();
    const MainFuncBtn* home = display ? display->findButton(buttonOf(Feature::Home)) : nullptr;
    const bool hasHome = home && home->getValid();
    // The early texts have keys of their own. A hero who was told that his food waits is therefore
    // told once more when the house is open.
    if (isWater)
        tellPlace(hasHome ? "Water" : "EarlyWater",
                  hasHome ? TR("水都送回自宅的农田了") : TR("水先寄在阿灯那儿，等你有了农田再浇"));
    else
        tellPlace(hasHome ? "Food" : "EarlyFood",
                  hasHome ? TR("食材都送回自宅的厨房了")
                          : TR("食材先寄在阿灯那儿，等你有了厨房再下锅"));
}

/** Presents a thing that exists only once, after everything else that the deed has brought. */
static void presentUnique(const REF<ItemAttribute>& item) {
    constexpr float kAskAgain = 0.5f; // seconds
    // Without both turns it tries again every half second until it gets them. The lambda holds its
    // own REF, so the item lives on after the caller has returned.
    if (!takeTurn(Voice::Card) || !takeTurn(Voice::Notice))
        return callLater(kAskAgain, [item] { presentUnique(item); });
    celebrate(
        {.title = item->Name, .note = item->Desc.Translate(), .goods = QVGoods::make(item->ID)});
}

static void markState(HeroStateClassify state, bool on) {
    CMainGameLayer* display = mainScreen();
    // Only states from 0 to HeroState_MoreExperience reach the display. The test for negative ones
    // has to come before the cast to unsigned.
    if (!display || state < 0 || state > HeroState_MoreExperience) return;
    if (on)
        display->addBuff(unsigned(state));
    else
        display->delBuff(unsigned(state));
}

// To be called once for a hero: subscriptions are only added here, so a second call would have
// every change told twice.
void HeroChanges::listenTo(QVHeroUnit& hero) {
    const auto add = [this](PYX::Subscription subscription) {
        subscriptions_.push_back(std::move(subscription));
    };
    add(hero.CurrencyChanged.subscribe(
        [this](MoneyClassify kind, int amount, int change, ValueChangedEvent event) {
            if (event != ValueChanged_Silent) onMoneyChanged(kind, amount, change);
        }));
    add(hero.SingleValueChanged.subscribe(
        [this](SingleValueClassify kind, int value, int change, ValueChangedEvent event) {
            if (event != ValueChanged_Silent) onValueChanged(kind, value, change);
        }));
    // Only these four wallets are watched, and in them only changes of a stack.
    for (WalletClassify kind :
         {Wallet_Backpack, Wallet_Gems, Wallet_GhostSouls, Wallet_MagicEquipment})
        if (const auto wallet = hero.get_Wallet(kind))
            add(wallet->WalletChanged.subscribe(
                [this](QVWallet* from, WalletEvent event, int value, ValueChangedEvent how) {
                    if (how != ValueChanged_Silent && event == Wallet_StackChanged)
                        onGoodsChanged(*from, value);
                }));
    if (const auto& home = hero.get_Home()) listenToHome(*home);
    if (const auto& formation = hero.get_Formation())
        add(formation->FormationChanged.subscribe(
            [this](FormationEvent event, int place, int) { onFormationChanged(event, place); }));
    if (const auto& states = hero.get_HeroState())
        add(states->StateChanged.subscribe(
            [](HeroStateClassify state, int value, int) { markState(state, value != 0); }));
    if (const auto& guild = hero.get_Guild())
        add(guild->GuildChanged.subscribe(
            [this](GuildEvent event, int value, const XString&) { onGuildChanged(event, value); }));
}

void HeroChanges::tellAmount(ValueIconShow kind, int change) {
    // Only a gain goes into the box; the line below it gets losses too.
    if (change > 0) layer_.box().add({nullptr, kind, change});
    // The text is passed as a function, because it depends on the sum and not on this change
    // alone.
    layer_.changes().tellSum(kind, PlainNumber(kind), change,
                             [](int sum) -> XString { return MoneyConvert(sum); });
}

void HeroChanges::tellOpening(const char* name) {
    layer_.changes().tell(ValueIcon_TextOnly, PYX::FormatTranslated("%s 开启", name), true);
}

// Values

/** Highlights the treasure bowl while the hero can pay its next step. */
static void markTreasureBowl(int ingots) {
    CMainGameLayer* display = mainScreen();
    MainFuncBtn* bowl = display ? display->findButton(buttonOf(Feature::TreasureBowl)) : nullptr;
    const auto hero = leadHero();
    if (!bowl || !hero) return;
    const auto& steps = theAtt.NewbieReturnCharge;
    // A price of 0 means that there is no next step: the hero has no end time, or has taken all
    // steps. The size is tested before the row is read.
    const int price = hero->NewbieEndTime && hero->NewbieCharge < steps.size()
                          ? steps[hero->NewbieCharge].Gold
                          : 0;
    // Without the test of the price, a price of 0 would count as affordable with any amount. At a
    // price of 500, 499 ingots are too few and 500 are enough.
    bowl->setRunAction(price && ingots >= price);
}

void HeroChanges::onMoneyChanged(MoneyClassify kind, int amount, int change) {
    // The cast needs the kinds of money to have the same numbers as their icons.
    if (amount > 0 && change) tellAmount(ValueIconShow(kind), change);
    if (kind == Money_Ingots) markTreasureBowl(amount);
}

void HeroChanges::onValueChanged(SingleValueClassify kind, int value, int change) {
    // For a level, `change` is no difference: 0 stands for the hero himself, any other number for
    // a companion. This has to come before the test for no change, which would swallow the hero's
    // own rise.
    if (kind == SingleValue_HeroLevel) // the third number is the unit
        return change == 0 ? layer_.rise(value) : onCompanionLevel(unsigned(change), value);
    if (!change) return;
    const auto tell = [&](ValueIconShow icon) {
        layer_.changes().tellSum(icon, PlainNumber(icon), change, PlainNumber);
    };
    if (kind == SingleValue_Stamina) tell(ValueIcon_Stamina);
    if (kind == SingleValue_BuddyRankExp) tell(ValueIcon_Prestige);
    // Lamps are told only when they are gained, and skill points only once the home has its
    // function for skills.
    if (kind == SingleValue_SkyLamps && change > 0) tell(ValueIcon_SkyLamps);
    const auto hero = leadHero();
    const bool learns = hero && hero->HasHomeFunction(HomeFunc_Skills);
    if (kind == SingleValue_SkillPoints && learns) tell(ValueIcon_SkillPoints);
    if (kind == SingleValue_FormationPower) onFightPowerChanged(value, change);
}

void HeroChanges::onCompanionLevel(unsigned unit, int level) {
    const auto hero = leadHero();
    const auto companion = hero ? hero->get_EquipableUnit(unit) : nullptr;
    // The unit may not be found, and without it there is no name to write.
    if (!companion) return;
    const XString name = companion->get_Name();
    layer_.changes().tell(ValueIcon_TextOnly,
                          PYX::FormatTranslated("%s升到%d级", name.c_str(), level), true, name);
    layer_.cheerSoon();
}

void HeroChanges::onFightPowerChanged(int power, int change) {
    // Runs for every change, even if the new power is 0 or less and neither the display nor the
    // line is touched.
    layer_.noteStrength();
    if (power <= 0) return;
    if (CMainGameLayer* display = mainScreen()) display->setFightPower(power);
    if (!layer_.isCelebrating()) layer_.changes().tellPower(change); // a new level tells it itself
}

// The home

void HeroChanges::listenToHome(QVHomeSubject& home) {
    subscriptions_.push_back(home.KitchenChanged.subscribe(
        [this](int, int material, int change, ValueChangedEvent event) {
            // The range also guards the sum below, which has to stay within the icons of the
            // materials.
            if (event == ValueChanged_Silent || !change || material < 0 || material > 4) return;
            const bool isWater = material == Food_Water; // it has no picture
            // The icons follow ValueIcon_Water in the order of the materials, so material 2 gets
            // ValueIcon_Water + 2. An icon put in between would shift the pictures.
            if (!isWater) tellAmount(ValueIconShow(ValueIcon_Water + material), change);
            if (change > 0) tellOfFood(isWater);
        }));
    subscriptions_.push_back(home.HomeFuncChanged.subscribe(
        [this](HomeMainFuncClassify building, HomeFuncEvent event, int value, int change,
               const XString&, ValueChangedEvent how) {
            if (how != ValueChanged_Silent) onHomeChanged(building, event, value, change);
        }));
}

/** A level of a building that opens something. */
static void celebrateBuilding(HomeMainFuncClassify building, int level, const XString& opened) {
    // In the order of HomeMainFuncClassify: building 2 gets the stove. A new building needs its
    // picture at the same place.
    static constexpr const char* kPictures[] = {"altar",      "crop3", "stove",
                                                "sky_spirit", "vein0", "grave"};
    const XString* name = rowAt(theAtt.Home_Func_Name, building);
    // rowAt() has ruled out negative numbers when the size is compared, so the cast is exact. The
    // names and the pictures may differ in number, hence the second test.
    if (!name || size_t(building) >= std::size(kPictures)) return;
    celebrate({.title = PYX::FormatTranslated("%s %d级", name->c_str(), level),
               .note = PYX::FormatTranslated("%s 开启", opened.c_str()),
               .picture = PYX::FormatGiven("ui/image/home/%s.png", "%s", kPictures[building])});
}

void HeroChanges::onBuildingRose(HomeMainFuncClassify building, int level) {
    const auto home = heroSubject<QVHomeSubject>();
    const auto opened = home ? home->GetOpenFuncByLevel(building, level) : HomeFunc_None;
    const XString* name =
        opened == HomeFunc_None ? nullptr : rowAt(theAtt.Home_OpenFunc_Name, opened);
    // A level that opens nothing ends here; the table may also say so with the name "0".
    if (!name || *name == "0") return;
    tellOpening(name->c_str());
    celebrateBuilding(building, level, *name);
}

void HeroChanges::onHomeChanged(HomeMainFuncClassify building, HomeFuncEvent event, int value,
                                int change) {
    // What `value` means depends on the event: the new level of a building, the row of a sky soul
    // point, or the kind of a statistic, whose amount is in `change`.
    switch (event) {
    case Home_BuildingRose:
        return onBuildingRose(building, value);
    case Home_ForgeStones:
        return tellAmount(ValueIcon_ForgeStones, change);
    case Home_SkySoul:
        return tellAmount(ValueIcon_SkySoul, change);
    case Home_Phosphor:
        return tellAmount(ValueIcon_Phosphor, change);
    case Home_EarthSoul:
        if (change) tellAmount(ValueIcon_EarthSoul, change);
        break;
    case Home_LifeSoul:
        if (change) tellAmount(ValueIcon_LifeSoul, change);
        break;
    case Home_SkySoulPoint:
    case Home_SkySoul2Point: {
        // Each of the two events has its own table. A row whose Kind is 0 brings no statistic and
        // is passed over.
        const auto* point =
            rowAt(event == Home_SkySoulPoint ? theAtt.SkySoul_BD : theAtt.SkySoul2_BD, value);
        if (point && point->Kind) layer_.changes().tellStatistic(point->Kind, point->Value);
        break;
    }
    case Home_Statistic:
        if (value >= 1 && value <= 23) layer_.changes().tellStatistic(value, change);
        break;
    default:
        break;
    }
}

// Others

void HeroChanges::onGoodsChanged(const QVWallet& wallet, int value) {
    constexpr int kPieces = 256;
    if (value < 0) return;
    // One number holds the place and the count, as place * 256 + count: 515 is 2 * 256 + 3, three
    // pieces at place 2. A negative one would become a huge place through the cast.
    const auto goods = wallet[size_t(value / kPieces)];
    if (goods && goods->Attribute) tellGoods(goods->Attribute, value % kPieces);
}

void HeroChanges::tellGoods(const REF<ItemAttribute>& item, int count) {
    layer_.changes().tell(*item, count);
    const int level = OpeningLevel(Feature::Gems);
    const auto hero = leadHero();
    // Only below the opening level: if gems open at 30, a hero of level 29 still gets the text and
    // one of level 30 does not.
    if (item->Wallet == Wallet_Gems && hero && hero->get_Level() < level)
        tellPlace("Gems", PYX::FormatTranslated("宝石都收在宝石匣里，%d级就能镶", level));
    layer_.box().add({item.get(), ValueIcon_TextOnly, count});
    // Comes last, so that the line and the box have the item before its card asks for a turn.
    if (item->DisableAbandon) presentUnique(item);
}

void HeroChanges::tellGain(const GrownThing::Content& gain) {
    // The bare pointer becomes a REF first, because presentUnique() may hold the item until its
    // turn comes.
    if (gain.item)
        tellGoods(REF<ItemAttribute>::share(gain.item), gain.count);
    else
        tellAmount(gain.value, gain.count);
}

void HeroChanges::onFormationChanged(FormationEvent event, int place) {
    const auto formation = heroSubject<QVFormationSubject>();
    if (event != Formation_Learned || !formation) return;
    const XString name = formation->GetFormationName(place);
    // A formation without a name would leave a gap in the text.
    if (!name.IsEmpty()) tellOpening(name);
}

static void celebrateGuild() {
    // The guild is asked for its name only after HasGuild() has confirmed that there is one.
    if (const auto guilds = heroSubject<QVGuildSubject>(); guilds && guilds->HasGuild())
        celebrate({.title = guilds->GetGuild()->Name,
                   .note = TR("从今天起，活动页里\n每天能上一次供"),
                   .picture = "ui/image/guild/altar.png"});
}

void HeroChanges::onGuildChanged(GuildEvent event, int value) {
    if (event == Guild_Joined) celebrateGuild();
    // Here `value` itself is the change: 0 is left out, and the sign tells a gain from a loss.
    if (event == Guild_ContributionChanged && value)
        layer_.changes().tell(ValueIcon_Contribution, PlainNumber(value), value > 0);
}

} // namespace Hollowmere
