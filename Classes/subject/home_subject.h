#pragma once

#include "Classes/subject/material_stores.h"
#include "Classes/subject/subject.h"
#include "framework/delegate.h"

namespace Hollowmere {

/** What the buildings of the home offer. */
enum HomeFuncClassify : int32_t {
    HomeFunc_Cooking = 2,
    HomeFunc_Skills = 5,
    HomeFunc_Fields = 10,
    HomeFunc_Hunting = 12,
    HomeFunc_Fishing = 13,
    HomeFunc_SkySoul = 21,
    HomeFunc_EarthSoul = 22,
    HomeFunc_LifeSoul = 23,
    HomeFunc_GhostFire = 29,
    HomeFunc_ForgeStones = 32,
    HomeFunc_None = 35,
};

enum HomeMainFuncClassify : int32_t {
    Home_Hall = 0,
    Home_Farm = 1,
    Home_Kitchen = 2,
    Home_SoulHouse = 3,
    Home_Workshop = 4,
    Home_Cemetery = 5,
};

/** What happens at home, as the server numbers it. */
enum HomeFuncEvent : int32_t {
    Home_BuildingRose = 0,
    Home_ForgeStones = 19,
    Home_SkySoulPoint = 20, // opened; value: its row
    Home_SkySoul2Point = 21,
    Home_SkySoul = 22,
    Home_EarthSoul = 24,
    Home_LifeSoul = 30,
    Home_Phosphor = 45,
    Home_Statistic = 54, // value: its kind
};

class QVHomeSubject : public QVSubject, public ForgeStoneStore {
public:
    PYX::MultDelegate<void(HomeMainFuncClassify, HomeFuncEvent, int value, int change,
                           const XString& name, ValueChangedEvent)>
        HomeFuncChanged;
    /** Materials of the kitchen: 0 water, 1 rice, 2 vegetables, 3 fish, 4 meat. */
    PYX::MultDelegate<void(int event, int material, int change, ValueChangedEvent)> KitchenChanged;

    /** What a building offers from that level on. */
    virtual HomeFuncClassify GetOpenFuncByLevel(HomeMainFuncClassify building, int level) const {
        return HomeFunc_None;
    }
    /** 0 while the function is not open. */
    virtual int GetHomeFuncData(HomeFuncClassify function) const = 0;
    virtual int GetHomeMainFuncLev(HomeMainFuncClassify building) const { return 0; }
    /** Materials as above. */
    virtual int GetFoodMaterial(int material) const { return 0; }
    /** Whether there is room for more of one, or as much of it as is taken. */
    virtual bool TestChgFoodMaterialAmount(int material, int change, bool tip) const {
        return false;
    }
    /** Values of the cemetery, by the events that tell their changes. */
    virtual int Cemetery_GetData(int value) const { return 0; }
    /** Whether the recipe can be cooked, with its materials or for ingots. */
    virtual bool TestCook(uint32_t recipe, bool forIngots, bool pay, bool tip) const {
        return false;
    }
    virtual bool Cook(uint32_t recipe, bool forIngots) { return false; }
    /** A life soul can be strengthened, or all free draws of one have come together. */
    virtual bool get_LifeSoulWaits() const { return false; }
    /** The buddy in the training ceremony; zero for none. */
    virtual const _GUID& get_TrainedBuddy() const = 0;
};

} // namespace Hollowmere
