#include "Classes/UI/Dialog/BigMap/big_map.h"
#include "Classes/UI/Dialog/SceneMainGame/main_game_layer.h"
#include "Classes/application/connections.h"
#include "Classes/application/content.h"
#include "Classes/application/dialogs.h"
#include "Classes/att/switch_scene_effector.h"
#include "Classes/att/xml_fields.h"
#include "Classes/map/scene_with_role.h"
#include "Classes/netpkt/common_records.h"
#include "Classes/unit/hero_unit.h"
#include "Classes/unit/populace_unit.h"

namespace Hollowmere {

namespace {

enum : uint16_t { kUseFunction = 77, kTravel = 123 };

void travel(const PopulaceFunction_SwitchScene_Effector& way, const QVHeroUnit& hero,
            const QVPopulaceUnit& gate) {
    CMainGameLayer* display = GameDialogs::shared()->get_MainGameLayer();
    if (hero.get_Scene() && hero.get_Scene()->get_FilePath() == way.Scene) {
        if (display) display->openOrCloseBigMap(false);
        return;
    }
    const BigMap* world = display ? display->getBigMap(true) : nullptr;
    GameConnections::shared()->netSend(
        kTravel, NetPacket_IntString(int32_t(gate.get_UnitId()),
                                     world ? world->get_TargetCommand() : XString()));
}

} // namespace

void PopulaceFunctionEffector::RegisterEffectors() {
    auto& factory = PYXFactoryT<uint64_t, PopulaceFunctionEffector>::GetInstance();
    factory.Register(PopulaceFunction_SwitchScene_Effector::kClassID,
                     PYXFactoryCreatorImplT<PopulaceFunction_SwitchScene_Effector,
                                            PopulaceFunctionEffector>::sm_Factory,
                     "切换场景");
}

// All functions

int PopulaceFunctionEffector::CheckInteraction(const std::shared_ptr<QVHeroUnit>& hero) const {
    constexpr int kOffered = 0, kRefused = -1;
    constexpr unsigned kProfessions = 32;
    if (!hero || hero->get_Level() < R_Level) return kRefused;
    const unsigned profession = unsigned(hero->get_HeroAttribute()->Profession);
    if (profession >= kProfessions || !(R_Prof >> profession & 1)) return kRefused;
    const bool known =
        !R_Mission || hero->IsMissionCompleted(R_Mission) || hero->HoldsMission(R_Mission);
    return known ? kOffered : kRefused;
}

bool PopulaceFunctionEffector::OnInteraction(const std::shared_ptr<QVHeroUnit>& hero,
                                             const std::shared_ptr<QVPopulaceUnit>& unit) const {
    if (CheckInteraction(hero) != 0 || !unit) return false;
    GameConnections::shared()->netSend(kUseFunction,
                                       NetPacket_IntInt(int32_t(unit->get_UnitId()), Index));
    return true;
}

// The way to another map

REF<PopulaceFunctionEffector> PopulaceFunction_SwitchScene_Effector::Clone() const {
    return REF<PopulaceFunctionEffector>(new PopulaceFunction_SwitchScene_Effector(*this));
}

int PopulaceFunction_SwitchScene_Effector::SerializeXml(pyx_singlebyte::XmlNode& node, int load) {
    PopulaceFunctionEffector::SerializeXml(node, load);
    XmlFields fields(node, load);
    fields("Scene", Scene);
    fields.Pair("Location", Location[0], Location[1]);
    fields("Assemble", Assemble);
    fields("FreeSwitch", FreeSwitch);
    return 1;
}

bool PopulaceFunction_SwitchScene_Effector::OnInteraction(
    const std::shared_ptr<QVHeroUnit>& hero, const std::shared_ptr<QVPopulaceUnit>& unit) const {
    if (CheckInteraction(hero) != 0 || !unit) return false;
    if (FreeSwitch) return PopulaceFunctionEffector::OnInteraction(hero, unit);
    const REF<PopulaceFunction_SwitchScene_Effector> way(
        new PopulaceFunction_SwitchScene_Effector(*this));
    GameContent::shared()->CheckAndDownloadAssemble(Assemble.c_str(),
                                                    [=](const XString&, bool isThere) {
                                                        if (isThere) travel(*way, *hero, *unit);
                                                    });
    return true;
}

} // namespace Hollowmere
