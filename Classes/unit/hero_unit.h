#pragma once

#include "Classes/unit/chat.h"
#include "Classes/unit/equipable_unit.h"
#include "Classes/unit/hero_awards.h"
#include "Classes/unit/hero_buddies.h"
#include "Classes/unit/hero_subjects.h"
#include "Classes/unit/hero_values.h"
#include "Classes/unit/tipinfo.h"

namespace Hollowmere {

/** The player's hero. Each base class is one part of it, and is described in its own header.
 *
 * The hero is loaded in pages: the hero itself with its document, its buddies, the wallets and the
 * subjects. The client requests each page when the one before has arrived; FinishLoad is called
 * after the last one. Each login creates a new hero, so listeners keep the token of their
 * subscription. */
class QVHeroUnit : public QVEquipableUnit,
                   public HeroValues,
                   public HeroSubjects,
                   public HeroBuddies,
                   public HeroAwards {
public:
    /** Creates an empty hero, which commands itself. */
    static std::shared_ptr<QVHeroUnit> make();
    QVHeroUnit();
    ~QVHeroUnit() override;

    // Loading
    /** Loads the basic data; false when the tables lack such heroes. */
    bool Load(const NetPacket_LoadHero& packet);
    bool PrepareLoad(ProfessionClassify profession, SexualityClassify sex);
    /** Reads the hero's document. */
    void SerializeXml(XmlNode& document);
    /** Called after the last page. Returns false, and does nothing, for an empty hero. */
    bool FinishLoad();
    /** True while pages are missing. */
    bool get_Loading() const { return loading_; }

    /** The unit whose equipment the dialogs show: 0 is the hero, n its n-th buddy. */
    unsigned curEquipUnitIndex = 0;

    const HeroAttribute* get_HeroAttribute() const { return hero_.get(); }
    SexualityClassify get_Sex() const;
    /** Secrets: the first one allows a return without a login; the background service uses the
     *  second one to ask for awards. */
    const _GUID& get_HeroGuid() const { return guid_; }
    const _GUID& get_AwardToken() const { return awardToken_; }

    // On the map
    /** Walks to the target and tells the server; `onArrival` then runs on the figure. */
    virtual void MoveAndSend(pane::Vec2 target, pane::Finite* onArrival);
    void update(float seconds) override;

    // Queries
    int get_MaxExp() const;
    /** Whether a function of the main screen is open. */
    bool IsFuncOpened(unsigned function) const;
    // While the feature is not loaded, these return false.
    bool IsMissionCompleted(uint32_t mission) const;
    bool HoldsMission(uint32_t mission) const;
    bool HasHomeFunction(int function) const;
    /** The sum for all units in the battle formation. */
    int GetFormationFightPower() const;
    void FormationFigtPowerChange() {}
    /** The index of this hero's gift among those of a VIP level; 6 and more: none. */
    unsigned GetVIPGiftIndex() const;
    /** The first goods in the backpack that restore stamina. */
    std::shared_ptr<QVGoods> FindStaminaGoods() const;
    XString GetGuildName() override;

    void set_UsingSkill(SkillAttribute* skill);
    void AddExp(unsigned exp) override;
    unsigned get_Exp() const override { return unsigned(get_SingleValue(SingleValue_Experience)); }
    void OnWalletChanged(int rankId, WalletClassify wallet, int slot) override;
    /** Shows the running events on the main screen. */
    void ShowEventStates();

    // Requests
    void ServerSimpleInfo();
    void SynchAllBattleSchedule();

    // Tips and chat
    QVTipinfo& get_Tipinfo() { return tips_; }
    QVBaseChat& get_Chat(ChatType type) { return *chats_[type]; }
    /** This and the following functions ignore invalid types. */
    void Chat_sayMsg(ChatType type, const XString& text, const XString& target);
    void Chat_receivedNewMsg(const ChatMessage& message);

protected:
    void OnFinalDestroy() override;
    void onVipLevelChanged() override;

private:
    REF<HeroAttribute> hero_; // shared by all heroes of that kind
    _GUID guid_;
    _GUID awardToken_;
    bool loading_ = true;
    QVTipinfo tips_;
    std::array<std::unique_ptr<QVBaseChat>, kChatTypes> chats_;
};

} // namespace Hollowmere
