// The actions of tips

#include "Classes/UI/Dialog/companions/recruits.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/messages.h"
#include "Classes/subject/home_subject.h"
#include "Classes/unit/hero_unit.h"
#include "Classes/unit/tipinfo.h"
#include "framework/translation.h"

namespace Hollowmere {

namespace {

// Pages of the activity list
enum { kLevelGiftPage = 3, kLoginGiftPage = 10, kTotalLoginGiftPage = 11 };

using Display = DialogCatalogue;
using Hero = const QVHeroUnit;
using Entry = const QVTipinfoEntry;

/** Opens the dialog for the unit that the tip's parameter gives. */
template <auto open>
void openForUnit(Display& display, Hero& hero, Entry& entry) {
    // An id that belongs to none of the hero's equipable units opens the dialog with 0.
    const auto unit = hero.get_EquipableUnit(_String2Guid(entry.param));
    (display.*open)(unit ? unit->RankId : 0);
}

// The target is a template argument, so that each instance is a plain function whose pointer fits
// Kind::open; the unused parameters are there for the same signature.
template <auto open>
void openDialog(Display& display, Hero&, Entry&) {
    (display.*open)();
}

template <HomeFuncClassify page>
void openFarm(Display& display, Hero&, Entry&) {
    display.openFarmDialog(page);
}

template <int kind>
void openActivity(Display& display, Hero&, Entry&) {
    display.openActivityListDialog(nullptr, kind);
}

void openRecruits(Display& display, Hero&, Entry&) {
    OpenRecruits(display);
}

// One row of the table. A kind that tells but has no action ends with its message box; a kind with
// an action but no box opens its dialog straight away.
struct Kind {
    const char* name;
    bool tells = false;          // shows the text, if any, in a message box before the action
    const char* title = nullptr; // title of that box if the tip has none
    void (*open)(Display&, Hero&, Entry&) = nullptr;
};

// Lives as long as the program, so the executors and message boxes may keep references to its
// rows.
constexpr Kind kKinds[] = {
    {"BuddyPrestige", false, nullptr, openDialog<&Display::openBuddyRankDialog>},
    {"BuddyRank", false, nullptr, openRecruits},
    {"BuyEquip", false, nullptr, openForUnit<&Display::openEquipForgeDialg>},
    {"ForgeEquip", false, nullptr, openForUnit<&Display::openEquipForgeDialg>},
    {"EquipGem", false, nullptr, openForUnit<&Display::openEquipGemDialg>},
    {"DeployFormat", false, nullptr, openDialog<&Display::openFormationDialog>},
    {"AthleticsAward", true, "竞技场"},
    {"SystemAward", true},
    {"GhostFireEnd", false, nullptr, openDialog<&Display::openCemeteryDialog>},
    {"Hunt", false, nullptr, openFarm<HomeFunc_Hunting>},
    {"PlantRipe", false, nullptr, openFarm<HomeFunc_Fields>},
    {"GoldEgg", false, nullptr, openFarm<HomeFunc_None>},
    {"SkySoulOpen", false, nullptr, openDialog<&Display::openSkySoulDialog>},
    {"SystemGift", true, nullptr, openDialog<&Display::openVIPDialog>},
    {"FriendBattle", true},
    {"RedeemCode", true},
    {"GlobalBossAward", true, "百鬼夜行"},
    {"BuddyTrain", false, nullptr, openDialog<&Display::openBuddyTrainDialog>},
    {"ShowBackpack", true, nullptr, openDialog<&Display::openEquipKitbagDialog>},
    {"LevelGift", true, nullptr, openActivity<kLevelGiftPage>},
    {"LoginGift", true, nullptr, openActivity<kLoginGiftPage>},
    {"TotalLoginGift", true, nullptr, openActivity<kTotalLoginGiftPage>},
    {"GetRankReward", true, nullptr, openDialog<&Display::openBuddyRankDialog>},
};

void open(const Kind& kind, Hero& hero, Entry& entry) {
    // The main screen is looked up only now, because the player may answer the message box much
    // later; without one nothing opens.
    Display* display = mainScreen();
    if (display && kind.open) kind.open(*display, hero, entry);
}

void follow(const Kind& kind, QVHeroUnit& hero, Entry& entry) {
    // Comes before any box, so the tip counts as executed even if the player then declines to go
    // there.
    hero.get_Tipinfo().ExecuteTipinfo(entry.id);
    // Without a text there is nothing to ask, so the action runs at once; a kind without an action
    // then does nothing more.
    if (!kind.tells || entry.text.IsEmpty()) return open(kind, hero, entry);
    // A title in the table is used whenever there is one; the tip's own title serves the other
    // kinds.
    const char* title = kind.title ? TR(kind.title) : entry.title.c_str();
    if (!kind.open) {
        tell(entry.text, title);
        return;
    }
    // The entry is captured by value, because the answer comes after this call has returned and
    // the caller's entry may be gone by then.
    ask(hero.get_Master(), entry.text, [&kind, &hero, entry] { open(kind, hero, entry); },
        {.yes = TR("去看看"), .no = TR("等会儿"), .title = title});
}

} // namespace

QVTipinfoEntry::Executor ExecutorOf(const XString& name) {
    // The name has to match exactly. For an unknown name the result is empty, which callers must
    // test before calling it; TipinfoBtn::activate does so and shows the text instead.
    for (const Kind& kind : kKinds)
        if (name == kind.name)
            return [&kind](QVHeroUnit& hero, Entry& entry) { follow(kind, hero, entry); };
    return {};
}

} // namespace Hollowmere
