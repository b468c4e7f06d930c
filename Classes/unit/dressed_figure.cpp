#include "Classes/unit/dressed_figure.h"

#include "Classes/unit/equipable_unit.h"
#include "Classes/unit/goods.h"
#include "framework/data_file.h"

#include <filesystem>

namespace Hollowmere {

using pyx_singlebyte::XString;

XString DressedFigure(const QVEquipableUnit& unit) {
    const BattleAttribute* record = unit.get_BattleAttribute();
    if (!record) return {};
    const auto goods = unit.get_Goods(Wallet_Worn, QVEquipableUnit::kExteriorSlot);
    const std::string worn = goods ? goods->Attribute->ActFile.c_str() : "";
    if (worn.empty()) return record->Action;
    const size_t wearer = worn.find('*');
    if (wearer == std::string::npos) return worn.c_str();
    const std::string own = std::filesystem::path(record->Action.c_str()).stem();
    const XString file = (worn.substr(0, wearer) + own + worn.substr(wearer + 1)).c_str();
    return FileBytes(getFileData(file, "rb", false)) ? file : record->Action;
}

} // namespace Hollowmere
