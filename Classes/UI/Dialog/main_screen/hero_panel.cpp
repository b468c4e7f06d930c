/*
 * Writes the hero's level, stamina, money, experience and power into the labels of a panel, and
 * shows his portrait, his VIP badge and the icons of his states. The setters write straight into
 * the parts. Only the power and the states are remembered: the next growth starts from
 * shownPower_, and ShowBuff() lays out the icons anew from helps_ after each change. loadBadges()
 * has to run before setVip(), which finds no picture otherwise.
 */
#include "Classes/UI/Dialog/main_screen/hero_panel.h"

#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/common_sprites.h"
#include "Classes/UI/Controller/progress_timer.h"
#include "Classes/UI/GameControls/growing_number.h"
#include "Classes/UI/GameControls/text_colors.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/application/world.h"
#include "Classes/att/attribute_content.h"
#include "Classes/subject/hero_states_subject.h"
#include "Classes/unit/dressed_figure.h"
#include "Classes/unit/hero_unit.h"
#include "engine/motion_flow.h"
#include "engine/motion_ready.h"
#include "framework/data_file.h"
#include "framework/translation.h"

#include <ctime>
#include <utility>

namespace Hollowmere {

namespace {

// The icon of state n has the tag 6001 + n, from which btn_buff_explain() gets the state back.
constexpr int kFirstBuff = 6001; // tag of the first icon
constexpr int kMoneyFlash = 1;   // tag of a motion

XString number(int value) {
    XString text;
    text.Format("%d", value);
    return text;
}

/** Formats values from `limit` on in ten-thousands. */
XString shortened(int value, int limit) {
    // The division drops the rest: with a limit of 100000, 99999 is written in full and 123456
    // becomes 12万.
    return value < limit ? number(value) : PYX::FormatTranslated("%d万", value / 10000);
}

/** Lets the label flash, because the value has decreased. */
void flash(CTTFLabel* label) {
    if (!label) return;
    constexpr pane::Rgb kWhite{255, 255, 255}, kUsual{255, 249, 217};
    std::vector<pane::Finite*> steps;
    // Six steps of 0.2 seconds. The last must be kUsual, or the label would keep a signal colour.
    for (pane::Rgb color : {text_colors::kGood, text_colors::kBad, kWhite, text_colors::kGood,
                            text_colors::kBad, kUsual})
        steps.push_back(pane::tintTo(0.2f, color));
    // Two flashes at once would tint against each other. The new one also ends in kUsual, so
    // breaking off the old one leaves no wrong colour.
    label->stopMotionByTag(kMoneyFlash);
    pane::Motion* motion = pane::Sequence::create(steps);
    motion->setTag(kMoneyFlash);
    label->run(motion);
}

XString timeToStr(uint64_t seconds) {
    const time_t time = time_t(seconds);
    tm local{};
    localtime_r(&time, &local);
    // A tm counts its years from 1900 and its months from 0.
    return PYX::FormatTranslated("%d年%d月%d日 %d时%d分", local.tm_year + 1900, local.tm_mon + 1,
                                 local.tm_mday, local.tm_hour, local.tm_min);
}

} // namespace

// Values

void HeroPanel::setLevel(int level) {
    SetText(level_, level);
}

void HeroPanel::setStamina(unsigned current, unsigned most) {
    XString text;
    text.Format("%u/%u", current, most);
    SetText(stamina_, text);
}

void HeroPanel::setMoney(int amount) {
    SetText(money_, shortened(amount, 100000));
}

void HeroPanel::setGold(int ingots) {
    // Ingots are written in full for longer than paper money: 250000 stay as they are here, but
    // read 25万 in setMoney().
    SetText(gold_, shortened(ingots, 10000000));
}

void HeroPanel::setExp(unsigned current, unsigned needed) {
    // Keeps out a division by 0 and shares above 100 percent; the label and the bar then stay as
    // they were.
    if (!needed || needed < current) return;
    const float percentage = float(current) / float(needed) * 100;
    XString text;
    text.Format("%.2f%%", percentage);
    // 1 of 3 reads 33.33%, while 3 of 3 shows the text for the highest level instead of 100.00%.
    SetText(experience_, current == needed ? TR("满级") : text.c_str());
    if (experienceBar_) experienceBar_->growTo(percentage);
}

void HeroPanel::setFightPower(int power) {
    // Takes the old power as the start and stores the new one in the same step: after 1000, a call
    // with 1200 grows from 1000 to 1200.
    growNumber(power_, std::exchange(shownPower_, power), power);
}

void HeroPanel::OnMoneyChanged(MoneyClassify kind, int amount, int change, ValueChangedEvent) {
    if (kind == Money_Paper) setMoney(amount);
    if (kind == Money_Ingots) setGold(amount);
    if (change < 0 && kind == Money_Paper) flash(money_);
    if (change < 0 && kind == Money_Ingots) flash(gold_);
}

// Pictures

bool HeroPanel::loadBadges() {
    return LoadXmlFromFile(badges_, "ui/config/vip.xml", false, true);
}

XString HeroPanel::getVipPicture(int level) const {
    const auto badges = badges_.Elements();
    // The level is the place of the element in the file, counted from 0, so the order there
    // matters. Levels outside give an empty path, which hides the badge in setVip().
    if (level < 0 || size_t(level) >= badges.size()) return {};
    return badges[size_t(level)]->FindAttribValue("file");
}

void HeroPanel::setVip(int level) {
    if (!badge_) return;
    const XString picture = GameWorld::shared()->get_HidesVip() ? XString() : getVipPicture(level);
    badge_->setVisible(!picture.IsEmpty());
    if (picture.IsEmpty())
        badgePicture_.drop(); // its arrival would show the badge again
    else
        badgePicture_.loadInto(badge_, picture, "cannot load the VIP badge");
}

void HeroPanel::setHead(ProfessionClassify profession, SexualityClassify sex) {
    for (const auto& hero : theAtt.List<HeroAttribute>().Records()) {
        // The first record with both the profession and the sex counts. If none fits, the portrait
        // stays as it is.
        if (hero->Profession != profession || hero->Sex != sex) continue;
        const auto own = leadHero();
        portraitPicture_.loadInto(
            portrait_, own ? DressedPicture(*own, hero->MainHeadIcon) : hero->MainHeadIcon,
            "cannot load the hero's portrait");
        return;
    }
}

// States of the hero

void HeroPanel::initBuff() {
    const auto hero = leadHero();
    if (!hero || !hero->get_HeroState()) return;
    const auto& states = hero->get_HeroState()->get_States();
    for (unsigned state = 0; state < states.size(); ++state)
        setBuff(state, states[state].value != 0);
}

void HeroPanel::setBuff(unsigned state, bool on) {
    // States without a place in helps_ are ignored, so initBuff() may pass on a longer list.
    if (state >= helps_.size()) return;
    helps_[state] = on;
    ShowBuff();
}

void HeroPanel::ShowBuff() {
    constexpr float kFirstX = 20, kStep = 50;
    float x = kFirstX;
    // Ends at the first missing icon, so buffs_ has to be filled from the front. Hidden icons take
    // no room: if only states 0 and 2 are on, they stand at 20 and 70.
    for (size_t i = 0; i < buffs_.size() && buffs_[i]; ++i) {
        buffs_[i]->setVisible(helps_[i]);
        if (!helps_[i]) continue;
        buffs_[i]->setPosition({x, buffs_[i]->position().y});
        x += kStep;
    }
}

void HeroPanel::btn_buff_explain(pane::Object* icon) {
    const auto* pressed = dynamic_cast<pane::Node*>(icon);
    const auto hero = leadHero();
    if (!pressed || !hero || !hero->get_HeroState()) return;
    const int state = pressed->tag() - kFirstBuff;
    if (state < 0 || state >= kBuffs) return;
    if (state > HeroState_MoreExperience) {
        // The keys count from 1, the states from 0: state 5 would ask for BUFF6.
        const XString key = "BUFF" + number(state + 1);
        inform(__language_translate_utf8(key));
        return;
    }
    const auto [left, until] = hero->get_HeroState()->get_States()[size_t(state)];
    // With nothing left and no end time the state is off, and there is nothing to explain.
    if (left <= 0 && !until) return;
    XString text;
    if (state == HeroState_SavesStamina)
        text = left < 1 ? XString(TR("副本战斗中将不消耗任何体力值"))
                        : PYX::FormatTranslated("减少%d点体力消耗", left);
    else
        text = left < 1 ? PYX::FormatTranslated("副本战斗中将额外获得30%%倍经验")
                        : PYX::FormatTranslated("在下%d次副本战斗中将额外获得30%%经验", left);
    if (until) text += PYX::FormatTranslated(",有效时间至\n%s", timeToStr(until).c_str());
    tell(hero, text, nullptr, {.title = TR("好处在身")});
}

} // namespace Hollowmere
