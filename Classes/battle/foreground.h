#pragma once

#include "Classes/unit/battle_unit.h"
#include "engine/node.h"

#include <memory>

namespace Hollowmere {

/** Effects lie on a layer above all figures. As a child of an effect, this node draws once more
 *  what the effect must not cover: the face and the name of the struck fighter, and those who stand
 *  before him. */
class Foreground : public pane::Node {
public:
    static Foreground* create(const std::shared_ptr<QVBattleUnit>& struck) {
        return pane::pooled<Foreground>(struck);
    }
    bool init(const std::shared_ptr<QVBattleUnit>& struck);
    void visit() override;

private:
    std::weak_ptr<QVBattleUnit> struck_;
};

} // namespace Hollowmere
