#pragma once

#include "Classes/att/Forward.h"
#include "Classes/att/battle_data.h"
#include "Classes/rules/home_buildings.h"
#include "Classes/rules/home_functions.h"
#include "framework/guid.h"

#include <array>
#include <vector>

namespace Hollowmere {

constexpr uint32_t kSeedQualities = 4; // of rice; vegetables have the same number

/** What grows from that row in the table of seeds. */
constexpr FoodMaterialClassify CropOf(uint32_t seed) {
    return seed < kSeedQualities ? Food_Rice : Food_Vegetables;
}

/** A field of the farm. */
struct FarmFieldUnit {
    enum FieldState : int32_t { kWild = 0, kEmpty = 1, kGrowing = 2, kRipe = 3 };
    static constexpr int32_t kNoSeed = -1;

    int SerializeXml(XmlNode& node, int load);

    int32_t Index = kNoSeed; // row in the table of seeds
    int32_t State = kWild;
};

struct HomeFarm {
    static constexpr size_t kMostFields = 4;
    static constexpr uint32_t kFeedings = 10; // feedings until the chicken lays its egg
    enum Chicken : int32_t { kHungry = 0, kHatching = 1, kEggReady = 2 };

    void SerializeXml(XmlNode& node, int load);
    bool HadFed(const XString& name) const; // today; ignores upper and lower case

    /** The next field that can be bought, or -1. */
    int GetExpandbleFieldIndex() const;
    // Prices in ingots
    int GetExpandFieldCost() const; // 0: no further field
    int GetRefreshCost(bool vip) const;
    /** The next net of the day; 0 while one of the `free` nets is left. */
    int GetNetCost(uint32_t free) const;

    std::vector<FarmFieldUnit> Fields;
    std::vector<XString> Fed;     // players whose chickens the hero has fed today
    std::vector<XString> Feeders; // players who have fed the hero's chicken
    uint32_t FeedCount = 0;
    uint32_t FeedAward = 0;
    int32_t ChickenState = kHungry;
    uint32_t NetsUsed = 0; // today, like the next two
    uint32_t SeedRefreshes = 0;
    uint32_t VipSeedRefreshes = 0;
    uint32_t RiceQuality = 0; // quality of the next seed, 0 to 3
    uint32_t VegetableQuality = 0;
};

struct HomeKitchen {
    static constexpr uint32_t kRaids = 10;      // raids a day
    static constexpr int kRefreshPrice = 10000; // paper money for new targets
    static constexpr int kClosePrice = 5000;    // paper money; keeps raiders away for a while
    static constexpr int kDishPrice = 100;      // ingots for each level of a dish without materials

    void SerializeXml(XmlNode& node, int load);
    bool HasMaterials(const RecipeAttribute& recipe) const;

    std::array<uint32_t, Food_Count> Materials{};
    uint32_t RaidsLeft = kRaids;
};

/** Two pages: forge stones and crystals. Each has seven bits: the free picking, two marks for a
 *  higher yield, four miners. */
struct HomeMine {
    static constexpr int32_t kAllWait = 0x3CF9; // value at the beginning of each day
    static constexpr int32_t kMarks = 0x306;    // the marks are kept until they are used
    static constexpr unsigned kBits = 14, kBitsOfPage = 7;

    void SerializeXml(XmlNode& node, int load);
    unsigned BombingsOf(unsigned page) const { return Bombings >> 16 * page & 0xFFFF; }

    uint32_t ForgeStones = 0;
    int32_t Bits = kAllWait;
    uint32_t Bombings = 0; // bombings today: 16 bits for each page
};

struct HomeSouls {
    void SerializeXml(XmlNode& node, int load);

    uint64_t SkySoulBit = 0, SkySoul2Bit = 0; // mask of open points for each page
    uint32_t SkySoul = 0;
    uint8_t EarthSoulBit = 0; // mask of the offers bought today
    uint32_t EarthSoul = 0;
    uint32_t EarthSoulLevel = 0;
};

/** The life souls of the hero or a buddy. */
struct QVLifeSoulUnit {
    static constexpr size_t kKinds = 7;

    int SerializeXml(XmlNode& node, int load);
    /** Returns true when the level has changed. */
    bool setLevExp(int kind, uint32_t level, uint32_t experience);
    void fillBattleData(BattleData& out) const;

    _GUID Identity; // zero: the hero
    uint32_t Level = 0;
    std::array<uint32_t, kKinds> Levels{}, Experiences{};
};

struct HomeLifeSouls {
    static constexpr int32_t kMostFree = 50;

    void SerializeXml(XmlNode& node, int load);

    uint32_t Amount = 0;
    int32_t FreeChances = 0;
    int32_t PaidPulls = 0; // today
    std::vector<QVLifeSoulUnit> Units;
};

/** The hero's ghost fire may train in any cemetery, and another player's may train in this one. */
struct HomeCemetery {
    void SerializeXml(XmlNode& node, int load);

    uint32_t FireLevel = 1;
    uint32_t FireExp = 0;
    uint32_t Phosphor = 0;   // free speed-ups
    uint32_t IngotsUsed = 0; // speed-ups for ingots, today
    uint32_t Saved = 0;      // experience that was not collected yet
    uint32_t MinutesLeft = 0;
    XString Host; // owner of the cemetery in which the fire trains; empty: none
    XString LastHost;
    XString Guest; // owner of the fire that trains here
    uint32_t GuestLevel = 0;
    uint32_t GuestSeconds = 0;
    uint32_t GuestSaved = 0;
    uint32_t GuestMinutes = 0;
};

/** A ceremony that trains one buddy. */
struct HomeTraining {
    void SerializeXml(XmlNode& node, int load);

    _GUID Buddy; // zero: none
    uint32_t TimeRow = 0, CostRow = 0;
    uint32_t Minutes = 0;
};

struct HomeQueues {
    void SerializeXml(XmlNode& node, int load);

    bool SecondOpen = false;
    int32_t Busy = 0; // bit n: queue n + 1
};

/** The complete state of a home, as its document contains it. It does not depend on a hero, so that
 *  client and server can use the same functions. */
struct HomeState {
    static constexpr size_t kBuildings = 6;

    HomeState();
    void SerializeState(XmlNode& node, int load);
    /** Resets the daily limits. */
    void BeginDay();

    /** Null for an invalid building. */
    const QVHomeMainFuncUnit* QueryMainFuncUnit(int building) const;
    /** Returns 0 while the hall's level has not opened the building. */
    int GetHomeMainFuncLev(int building) const;
    /** Returns 0 while the function is closed. */
    int GetHomeFuncData(int function) const;

    std::array<QVHomeMainFuncUnit, kBuildings> Buildings;
    HomeFarm Farm;
    HomeKitchen Kitchen;
    HomeMine Mine;
    HomeSouls Souls;
    HomeLifeSouls LifeSouls;
    HomeCemetery Cemetery;
    HomeTraining Training;
    HomeQueues Queues;
};

/** The price in ingots to end a waiting time at home. */
int HomeSpeedUpPrice(int64_t seconds);

} // namespace Hollowmere
