#pragma once

#include "Classes/subject/subject.h"

namespace Hollowmere {

/** Counts the hero's purchases of limited goods. */
class QVStoreSubject : public QVSubject {
public:
    struct LimitGoods {
        uint32_t goodsID = 0;
        uint32_t validToday = 0;
        uint32_t current = 0;
        uint64_t timeLeft = 0;
    };

    const char* get_SubjectName() const override { return "Store"; }
    int SerializeXml(XmlNode& node, int load) override;

    void InsertLimitGoods(const LimitGoods& goods);
    /** Null for goods without a limit. Valid until the next change. */
    const LimitGoods* GetLimitGoodsInfo(uint32_t goodsID) const;

private:
    std::vector<LimitGoods> goods_;
};

} // namespace Hollowmere
