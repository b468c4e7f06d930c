#pragma once

#include "Classes/rules/dungeons_rules.h"
#include "Classes/subject/subject.h"
#include "framework/delegate.h"

#include <map>

namespace Hollowmere {

/** The hero's progress in the dungeons: for each map the battles won there.
 *
 * Maps are named by their files; folders and capitals make no difference. The elite twin of
 * "d1.scene" is "d12.scene". */
class QVBattleSchedule : public QVMajorSubject {
public:
    using Entries = DungeonProgress;

    /** The map is named as above, in small letters. */
    PYX::MultDelegate<void(QVBattleSchedule*, const XString& scene, const Entries&)>
        ScheduleChanged;

    const char* get_SubjectName() const override { return "BattleSchedule"; }
    int SerializeXml(XmlNode& node, int load) override;

    /** Null for a map without progress. */
    const Entries* QueryScheduleScene(const XString& scene) const;
    /** The battle's entry, or null. Good until the next change. */
    const uint32_t* FindSweepable(const XString& scene, unsigned battle) const;
    int GetSweepableAttakNum(const XString& scene, unsigned battle) const;
    bool BattleCopyOpened(const XString& scene) const;
    /** All who can be fought there were, but for the chest. */
    bool BattleCopyFinished(const XString& scene) const;
    static bool IsEliteDungeon(const XString& scene);
    /** The file of the ordinary twin, or of the elite one; empty for what is no map. */
    static XString GetSameStepDungeonFile(const XString& scene, bool ordinary);

    // What the server says
    void SetScheduleScene(const XString& scene, const Entries& entries);
    /** Everything is sent anew; nobody is told. */
    void Clear() { scenes_.clear(); }
    void AddScene(const XString& scene, const Entries& entries);

    /** The battle can be fought again as often as at first, for ingots. */
    bool Test_OnBuyChallege(const uint32_t* entry, bool pay) const;
    bool BuyChallenge(const XString& scene, unsigned battle);

private:
    std::map<XString, Entries> scenes_;
};

} // namespace Hollowmere
