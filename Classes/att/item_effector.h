#pragma once

#include "Classes/att/attributes.h"

#include <memory>

namespace Hollowmere {

class QVEquipableUnit;
class QVGoods;
enum ValueChangedEvent : int32_t;

/** What using an item does. Item records make theirs by class id; an id that nobody registered
 *  leaves an item that cannot be used. */
class ItemEffector : public AuxIUnknown<> {
public:
    static REF<ItemEffector> CreateEffector(uint64_t classId);
    static void RegisterEffectors();

    virtual REF<ItemEffector> Clone() const = 0;
    /** May run while the item list is being loaded: it must not look up other records. */
    virtual int SerializeXml(pyx_singlebyte::XmlNode& node, int load) = 0;
    /** 0: not now; 1: yes; -1: yes, and by itself as soon as the item arrives. */
    virtual int TestDoEffector(const QVEquipableUnit* unit,
                               const std::shared_ptr<QVGoods>& goods) const = 0;
    /** 0: done on the client, nothing is sent. */
    virtual int DoEffector(QVEquipableUnit* unit, const std::shared_ptr<QVGoods>& goods,
                           ValueChangedEvent event) = 0;
    virtual pyx_singlebyte::XString GetDescription() = 0;
    virtual bool RestoresStamina() const { return false; }

    LString desc;
    uint64_t ClassID = 0;
};

} // namespace Hollowmere
