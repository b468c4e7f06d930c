#pragma once

#include "Classes/att/battle_data.h"
#include "Classes/unit/Forward.h"
#include "framework/xstring.h"

#include <memory>
#include <unordered_map>
#include <vector>

namespace Hollowmere {

class QVSubject;

/** Subjects by name, in the order in which they were added. Each name exists once. */
class SubjectSet {
public:
    std::shared_ptr<QVSubject> Find(const char* name) const;
    /** Initialises the subject. False when the name exists already or the initialisation fails. */
    bool Add(const std::shared_ptr<QVSubject>& subject, QVHeroUnit* owner, uint32_t dirtyBit,
             QVSubject* parent);
    const std::vector<std::shared_ptr<QVSubject>>& List() const { return list_; }
    void Clear();

private:
    std::unordered_map<XString, std::shared_ptr<QVSubject>, PYX::hash_string, PYX::equal_string>
        byName_;
    std::vector<std::shared_ptr<QVSubject>> list_;
};

/** The client's copy of one feature of the hero: its missions, its home, the arena...
 *
 *  It is created by name, loaded from a document of the server and then changed by the server's
 *  messages. Actions have two functions: `TestX` checks and tells the player why not, `X` calls it
 *  and sends the request; the state changes when the server answers. */
class QVSubject {
public:
    QVSubject() = default;
    QVSubject(const QVSubject&) = delete;
    QVSubject& operator=(const QVSubject&) = delete;
    virtual ~QVSubject() = default;

    /** The feature's name for the server and the program. */
    virtual const char* get_SubjectName() const = 0;
    /** If it returns false, the hero drops the subject. Overrides call the base class first. */
    virtual bool Initialize(QVHeroUnit* owner, uint32_t dirtyBit, QVSubject* parent);
    /** Reads (load != 0) or writes the state. Reading may call listeners. */
    virtual int SerializeXml(XmlNode& node, int load) = 0;
    /** Finds other subjects and subscribes to their events. Called when the subject was created,
     *  and again when the whole hero is loaded; the second call must have no further effect. */
    virtual void FinishSerializeXml() {}

    // Events of the hero
    virtual void OnOwnerLevelChanged(int level) {}
    virtual void OnOwnerExteriorChanged(uint32_t itemId) {}
    virtual void OnOwnerCostGold(int gold) {}
    /** A buddy takes over the progress of another. */
    virtual void BuddyInherit(const std::shared_ptr<QVEquipableUnit>& receiver,
                              const std::shared_ptr<QVEquipableUnit>& giver) {}
    /** Called when the hero ends; dialogs may still hold the subject. */
    virtual void OnOwnerDestroyed();

    /** Sets or clears the feature's marks on the main screen. */
    virtual void SetAni() {}

    virtual int get_NumMinor() const { return 0; }
    /** Counted from 0; empty for an invalid index. */
    virtual std::shared_ptr<QVSubject> get_MinorSubject(int index) const { return {}; }

    /** Call it after changing the statistics below: the next frame updates the hero's sum. */
    virtual void StrikeDirty();
    std::shared_ptr<QVHeroUnit> get_Master() const;

    BattleData OwnerBD; // statistics for the hero only
    BattleData TeamBD;  // statistics for the hero and each buddy
    uint32_t DirtyBit = 0;
    QVHeroUnit* Owner = nullptr; // null before Initialize and after the hero's end
    QVSubject* Parent = nullptr; // set when this is a part of another subject
};

/** A subject with parts that are subjects, too. They live as long as it does. */
class QVMajorSubject : public QVSubject {
public:
    bool AddSubject(const std::shared_ptr<QVSubject>& minor);
    /** The part of that name; created and finished if it is missing. */
    std::shared_ptr<QVSubject> EnableSubject(const char* name);

    int SerializeXml(XmlNode& node, int load) override;
    void OnOwnerLevelChanged(int level) override;
    void OnOwnerDestroyed() override;
    int get_NumMinor() const override { return int(minors_.List().size()); }
    std::shared_ptr<QVSubject> get_MinorSubject(int index) const override;

private:
    SubjectSet minors_;
};

} // namespace Hollowmere
