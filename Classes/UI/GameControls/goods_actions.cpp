#include "Classes/UI/GameControls/goods_actions.h"

#include "Classes/application/lead_hero.h"
#include "Classes/unit/hero_unit.h"

namespace Hollowmere {

std::shared_ptr<QVEquipableUnit> ShownUnit() {
    const auto hero = leadHero();
    return hero ? hero->get_EquipableUnit(hero->curEquipUnitIndex) : nullptr;
}

bool LiesInItsPlace(const std::shared_ptr<QVGoods>& goods) {
    const auto unit = ShownUnit();
    return unit && goods && unit->get_Goods(goods->PacketWallet, goods->PacketSlot) == goods;
}

std::shared_ptr<QVGoods> StackNow(const std::shared_ptr<QVGoods>& goods) {
    const auto unit = ShownUnit();
    if (!unit || !goods || !goods->Attribute->StackEnable) return goods;
    const auto now = unit->get_Goods(goods->PacketWallet, goods->PacketSlot);
    return now && now->Attribute == goods->Attribute ? now : goods;
}

bool SendForGoods(const std::shared_ptr<QVGoods>& goods, uint8_t operation) {
    if (!LiesInItsPlace(goods)) return false;
    ShownUnit()->sendUse(goods->PacketSlot, goods->PacketWallet, operation);
    return true;
}

} // namespace Hollowmere
