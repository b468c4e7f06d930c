#pragma once

#include "Classes/UI/Controller/full_screen_layer.h"
#include "Classes/subject/guild_subject.h"
#include "Classes/unit/hero_buddies.h"

namespace Hollowmere {

class CommonPageScroll;

/** The equipment of the hero and its buddies. Each unit has a page: first the hero, then the
 *  buddies in the battle formation, then the others.
 *
 *  The unit of the visible page is also the one that the other dialogs about equipment use. */
class CEquipLayer : public CommonFullScreenFuncLayer {
public:
    static const LayoutNeeds kNeeds;

    CEquipLayer() { m_nNewbieGuideId = 2; }
    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;
    void setVisible(bool visible) override;
    void onBuddyEquipPageChanged(unsigned page);

private:
    void OnBuddyChanged(const std::shared_ptr<QVBuddyUnit>& buddy, BuddyEvent event, int value);
    void OnGuildChanged(GuildEvent, int, const XString&);
    void updateBuddyUnits();
    bool showUnit(unsigned place, const std::shared_ptr<QVEquipableUnit>& unit);

    pane::Weak<CommonPageScroll> pages_;
    PYX::Subscription buddies_, guild_;
};

/** The equipment of another player and its buddies. */
class CTargetEquipLayer : public CommonFullScreenFuncLayer {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;
    bool showTargetEquip(const std::shared_ptr<QVPlayerUnit>& player);
    void clearContent();
    void onBuddyEquipPageChanged(unsigned page);

private:
    pane::Weak<CommonPageScroll> pages_;
};

} // namespace Hollowmere
