#pragma once

#include "Classes/att/battle_data.h"
#include "Classes/unit/Forward.h"
#include "framework/xstring.h"

#include <memory>
#include <unordered_map>
#include <vector>

namespace Hollowmere {

class QVSubject;

/** Subjects by name, each name once, in the order in which they came. */
class SubjectSet {
public:
    std::shared_ptr<QVSubject> Find(const char* name) const;
    /** Initialises the subject. False when the name is taken or the subject refuses. */
    bool Add(const std::shared_ptr<QVSubject>& subject, QVHeroUnit* owner, uint32_t dirtyBit,
             QVSubject* parent);
    const std::vector<std::shared_ptr<QVSubject>>& List() const { return list_; }
    void Clear();

private:
    std::unordered_map<XString, std::shared_ptr<QVSubject>, PYX::hash_string, PYX::equal_string>
        byName_;
    std::vector<std::shared_ptr<QVSubject>> list_;
};

/** The client's copy of one feature of the hero: its quests, its home, the arena...
 *
 * It is made by name, loaded from a document of the server and then changed by the server's
 * messages. What the player may do is checked in pairs: `TestX` tells why not, `X` asks it and
 * sends the request; the state changes when the server answers. */
class QVSubject {
public:
    QVSubject() = default;
    QVSubject(const QVSubject&) = delete;
    QVSubject& operator=(const QVSubject&) = delete;
    virtual ~QVSubject() = default;

    /** The name under which the server and the program know the feature. */
    virtual const char* get_SubjectName() const = 0;
    /** False makes the hero refuse the subject. Who overrides it calls the base first. */
    virtual bool Initialize(QVHeroUnit* owner, uint32_t dirtyBit, QVSubject* parent);
    /** Reads (load != 0) or writes the state. Nobody is told. */
    virtual int SerializeXml(XmlNode& node, int load) = 0;
    /** The place to look for other subjects and to listen to them. Called when the subject was
     *  made, and again when the whole hero is loaded: the second time must change nothing. */
    virtual void FinishSerializeXml() {}

    // What happens to the hero
    virtual void OnOwnerLevelChanged(int level) {}
    virtual void OnOwnerExteriorChanged(uint32_t itemId) {}
    virtual void OnOwnerCostGold(int gold) {}
    /** One buddy takes over what another has become. */
    virtual void BuddyInherit(const std::shared_ptr<QVEquipableUnit>& receiver,
                              const std::shared_ptr<QVEquipableUnit>& giver) {}
    /** It ends; dialogs may still hold the subject. */
    virtual void OnOwnerDestroyed();

    /** Sets or clears the feature's marks on the main screen. */
    virtual void SetAni() {}

    virtual int get_NumMinor() const { return 0; }
    /** Counted from 0; empty where there is none. */
    virtual std::shared_ptr<QVSubject> get_MinorSubject(int index) const { return {}; }

    /** The statistics below have changed: the hero counts them again in the next frame. */
    virtual void StrikeDirty();
    std::shared_ptr<QVHeroUnit> get_Master() const;

    BattleData OwnerBD; // what the feature gives the hero
    BattleData TeamBD;  // what it gives the hero and each of its buddies
    uint32_t DirtyBit = 0;
    QVHeroUnit* Owner = nullptr; // null before the hero has it, and after the hero's end
    QVSubject* Parent = nullptr; // of a part of another subject
};

/** A subject with parts that are subjects themselves. They live as long as it does. */
class QVMajorSubject : public QVSubject {
public:
    bool AddSubject(const std::shared_ptr<QVSubject>& minor);
    /** The part of that name, made and finished when it is missing. */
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
