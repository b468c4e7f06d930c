/*
 * Chooses the file that shows a fighter in its clothes or hat, and the matching portrait.
 * DressedFigure decides from the worn goods, and DressedPicture puts the name it finds into the
 * path of a picture. The two functions for anyone use these for units of the lead hero and InGuise
 * for others.
 */
#include "Classes/unit/dressed_figure.h"

#include "Classes/application/lead_hero.h"
#include "Classes/unit/equipable_unit.h"
#include "Classes/unit/goods.h"
#include "Classes/unit/guise.h"
#include "Classes/unit/hero_unit.h"
#include "framework/data_file.h"

#include <filesystem>

namespace Hollowmere {

using pyx_singlebyte::XString;

/** The name that a figure and its pictures share. */
static std::string nameOf(const XString& figure) {
    // Drops the folder and the extension: "act/fox.act" gives "fox".
    return std::filesystem::path(figure.c_str()).stem();
}

XString DressedFigure(const QVEquipableUnit& unit) {
    const BattleAttribute* record = unit.get_BattleAttribute();
    if (!record) return {};
    const std::string own = nameOf(record->Action);
    const auto clothes = unit.get_Goods(Wallet_Worn, QVEquipableUnit::kExteriorSlot);
    std::string dressed = clothes ? clothes->Attribute->ActFile.c_str() : "";
    const size_t wearer = dressed.find('*');
    if (wearer != std::string::npos) dressed.replace(wearer, 1, own);
    const XString inClothes = dressed.c_str();
    // A name made from a star must exist as a file, while a fixed name is returned without that
    // test. Clothes that give the unit's usual figure fall through to the hat.
    if (!inClothes.IsEmpty() && inClothes != record->Action &&
        (wearer == std::string::npos || hasDataFile(inClothes)))
        return inClothes;
    const XString inHat = ("act/" + own + "_hat.act").c_str();
    return unit.get_Goods(Wallet_Worn, kHatSlot) && hasDataFile(inHat) ? inHat : record->Action;
}

static bool isOwn(const QVEquipableUnit& unit) {
    // The first test keeps a unit without a master from counting as the player's own when
    // leadHero() is null.
    return unit.get_Master() && unit.get_Master() == leadHero();
}

XString FigureOfAnyone(const QVEquipableUnit& unit) {
    const BattleAttribute* record = unit.get_BattleAttribute();
    return isOwn(unit) || !record ? DressedFigure(unit) : InGuise(record->Action, unit.get_Name());
}

XString DressedPicture(const QVEquipableUnit& unit, const XString& picture) {
    const BattleAttribute* record = unit.get_BattleAttribute();
    if (!record) return picture;
    const std::string own = nameOf(record->Action);
    std::string dressed = picture.c_str();
    // With the figure "fox_hat", "head/fox_big.png" becomes "head/fox_hat_big.png". The slash ties
    // the match to the start of a name, and what follows the name is kept.
    const size_t name = dressed.rfind("/" + own);
    if (name == std::string::npos) return picture;
    dressed.replace(name + 1, own.size(), nameOf(DressedFigure(unit)));
    const XString file = dressed.c_str();
    return hasDataFile(file) ? file : picture;
}

XString PictureOfAnyone(const QVEquipableUnit& unit, const XString& picture) {
    return isOwn(unit) ? DressedPicture(unit, picture) : InGuise(picture, unit.get_Name());
}

} // namespace Hollowmere
