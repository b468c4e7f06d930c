#pragma once

#include "Classes/UI/Controller/Forward.h"
#include "Classes/UI/GameControls/picture_request.h"
#include "Classes/att/Forward.h"
#include "engine/node.h"
#include "framework/xml_document.h"

#include <array>
#include <climits>

namespace Hollowmere {

enum ValueChangedEvent : int32_t;

/** The part of the main screen that shows the hero: portrait, level and values, and the icons of
 *  its temporary states. */
class HeroPanel {
public:
    void setLevel(int level);
    void setStamina(unsigned current, unsigned most);
    void setMoney(int amount);
    void setGold(int ingots);
    /** Ignored while `current` exceeds `needed`, because the new level has not arrived yet. */
    void setExp(unsigned current, unsigned needed);
    void setFightPower(int power);
    void setVip(int level);
    /** The badge of a VIP level; empty when it has none. */
    pyx_singlebyte::XString getVipPicture(int level) const;
    void setHead(ProfessionClassify profession, SexualityClassify sex);

    /** Shows the present states of the hero. */
    void initBuff();
    // Invalid states are ignored.
    void addBuff(unsigned state) { setBuff(state, true); }
    void delBuff(unsigned state) { setBuff(state, false); }

protected:
    static constexpr int kBuffs = 8;

    HeroPanel() = default;
    ~HeroPanel() = default;
    /** Returns false when the badges can't be read. */
    bool loadBadges();
    void OnMoneyChanged(MoneyClassify kind, int amount, int change, ValueChangedEvent event);
    void btn_buff_explain(pane::Object* icon);

    pane::Weak<CTTFLabel> level_, stamina_, money_, gold_, experience_, power_;
    pane::Weak<CProgressTimer> experienceBar_;
    pane::Weak<CommonSprite> badge_, portrait_;
    std::array<pane::Weak<pane::Node>, kBuffs> buffs_;

private:
    void setBuff(unsigned state, bool on);
    void ShowBuff();

    pyx_singlebyte::XmlParse badges_;
    PictureRequest badgePicture_, portraitPicture_;
    std::array<bool, kBuffs> helps_{};
    int shownPower_ = INT_MAX; // the first power is not counted up
};

} // namespace Hollowmere
