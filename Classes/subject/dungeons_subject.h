#pragma once

#include "Classes/rules/dungeons_rules.h"
#include "Classes/subject/subject.h"
#include "framework/delegate.h"

#include <map>

namespace Hollowmere {

/** The hero's progress in the dungeons: the battles won on each map.
 *
 *  Maps are identified by their file names without folder; the names are not case-sensitive. The
 *  elite twin of "d1.scene" is "d12.scene". */
class QVBattleSchedule : public QVMajorSubject {
public:
    using Entries = DungeonProgress;

    /** `scene` is the map's file name in lower case. */
    PYX::MultDelegate<void(QVBattleSchedule*, const XString& scene, const Entries&)>
        ScheduleChanged;

    const char* get_SubjectName() const override { return "BattleSchedule"; }
    int SerializeXml(XmlNode& node, int load) override;

    /** Null for a map without progress. */
    const Entries* QueryScheduleScene(const XString& scene) const;
    /** The battle's entry, or null. Valid until the next change. */
    const uint32_t* FindSweepable(const XString& scene, unsigned battle) const;
    int GetSweepableAttakNum(const XString& scene, unsigned battle) const;
    bool BattleCopyOpened(const XString& scene) const;
    /** Whether all enemies of the map were beaten; the chest does not count. */
    bool BattleCopyFinished(const XString& scene) const;
    static bool IsEliteDungeon(const XString& scene);
    /** The file of the ordinary or the elite twin; empty when the file is no map. */
    static XString GetSameStepDungeonFile(const XString& scene, bool ordinary);

    // Changes by the server
    void SetScheduleScene(const XString& scene, const Entries& entries);
    /** Called before the server sends everything again; no listener is called. */
    void Clear() { scenes_.clear(); }
    void AddScene(const XString& scene, const Entries& entries);

    /** Whether the number of fights can be reset for ingots. */
    bool Test_OnBuyChallege(const uint32_t* entry, bool pay) const;
    bool BuyChallenge(const XString& scene, unsigned battle);

private:
    std::map<XString, Entries> scenes_;
};

} // namespace Hollowmere
