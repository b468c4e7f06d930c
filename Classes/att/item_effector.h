#pragma once

#include "Classes/att/attributes.h"

#include <memory>

namespace Hollowmere {

class QVEquipableUnit;
class QVGoods;
enum ValueChangedEvent : int32_t;

/** The effect of using an item. Item records create theirs by class id; an item with an unknown id
 *  can't be used. */
class ItemEffector : public AuxIUnknown<> {
public:
    static REF<ItemEffector> CreateEffector(uint64_t classId);
    static void RegisterEffectors();

    virtual REF<ItemEffector> Clone() const = 0;
    /** May run while the list of items is loaded, so it must not look up other records. */
    virtual int SerializeXml(pyx_singlebyte::XmlNode& node, int load) = 0;
    /** 0: not usable now; 1: usable; -1: usable, and used automatically when the item arrives. */
    virtual int TestDoEffector(const QVEquipableUnit* unit,
                               const std::shared_ptr<QVGoods>& goods) const = 0;
    /** 0: done by the client alone, no request is sent. */
    virtual int DoEffector(QVEquipableUnit* unit, const std::shared_ptr<QVGoods>& goods,
                           ValueChangedEvent event) = 0;
    virtual pyx_singlebyte::XString GetDescription() = 0;
    virtual bool RestoresStamina() const { return false; }

    LString desc;
    uint64_t ClassID = 0;
};

} // namespace Hollowmere
