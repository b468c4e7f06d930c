/*
 * Checks the data of a package and returns descriptions of the faults, so an empty result means
 * that none were found. FaultsOf passes the files in db to a Check, which gathers GUIDs and the
 * places that mention them, and compares both at the end. EmptyTables, StarsWithoutSky and
 * PeopleElsewhere examine the tables in the global theAtt, which the first two reload.
 * MissingFiles searches the text of files for the names of others, and returns each missing file
 * with a place that names it.
 */
#include "tools/tables/check.h"

#include "Classes/att/attribute_content.h"
#include "Classes/att/feature_attributes.h"
#include "Classes/att/mission_attributes.h"
#include "Classes/att/populace_attribute.h"
#include "Classes/att/skill_attribute.h"
#include "framework/data_file.h"
#include "framework/guid.h"
#include "framework/whole_file.h"

#include <algorithm>
#include <filesystem>
#include <map>
#include <regex>
#include <set>

namespace {

using pyx_singlebyte::XmlNode;

// Read all files before calling Faults, because a file may refer to records in one that is read
// later.
class Check {
public:
    void ReadDocument(const std::string& file) {
        pyx_singlebyte::XmlParse document;
        if (!document.Parse(PYX::WholeFile(file).c_str())) return Fault(file, "is malformed");
        // An ID has to be unique only within its file, whereas guids_ covers all files.
        std::set<std::string> ids;
        for (const auto& record : document.get_Children()) {
            if (!record->FindAttrib("Guid")) continue;
            const std::string name = record->FindAttribValue("Name").c_str();
            const std::string guid = record->FindAttribValue("Guid").c_str();
            // A malformed GUID isn't inserted, so it can't serve as the target of a reference.
            if (!_String2Guid(guid.c_str()) || !guids_.insert(guid).second)
                Fault(file, name + " has no GUID of its own");
            if (!ids.insert(record->FindAttribValue("ID").c_str()).second)
                Fault(file, name + " has no ID of its own");
        }
        // Includes the GUIDs of the records themselves, which do no harm as they are in guids_.
        Collect(file, document);
    }

    void ReadTable(const std::string& file) {
        const std::string text = PYX::WholeFile(file);
        Hollowmere::CSVRows rows;
        Hollowmere::LoadCSVFromString(rows, text.data(), int(text.size()));
        // Row 0 is the header, so a table needs at least two rows.
        if (rows.size() < 2) Fault(file, "has no rows");
        for (size_t i = 0; i < rows.size(); ++i) {
            const std::string line = "row " + std::to_string(i);
            const bool blank = std::all_of(rows[i].begin(), rows[i].end(),
                                           [](const auto& cell) { return cell.IsEmpty(); });
            // Tested first, so that a blank row isn't reported as short too. A row without any
            // cells also counts as blank. Rows may be longer than the header.
            if (blank)
                Fault(file, line + " is blank");
            else if (rows[i].size() < rows[0].size())
                Fault(file, line + " is shorter than the header");
        }
        Collect(file, text);
    }

    // Adds the unresolved references to faults_, so a second call would report them twice. The
    // comparison is exact: a reference in other letter case than the record's Guid names no
    // record.
    std::vector<std::string> Faults() {
        for (const auto& [file, guid] : references_)
            if (!guids_.count(guid)) Fault(file, guid + " names no record");
        return faults_;
    }

private:
    void Fault(const std::string& file, const std::string& what) {
        faults_.push_back(std::filesystem::path(file).filename().string() + ": " + what);
    }
    // Finds GUIDs anywhere in the text, so a cell or an attribute may hold several of them.
    void Collect(const std::string& file, const std::string& text) {
        static const std::regex kGuid("[0-9A-Fa-f]{8}(-[0-9A-Fa-f]{4}){3}-[0-9A-Fa-f]{12}");
        for (std::sregex_iterator found(text.begin(), text.end(), kGuid), end; found != end;
             ++found)
            references_.emplace_back(file, found->str());
    }
    // Visits the text and attributes of the node, then all its descendants.
    void Collect(const std::string& file, const XmlNode& node) {
        Collect(file, node.get_Text().c_str());
        for (const auto& attribute : node.get_Attributes()) Collect(file, attribute.value.c_str());
        for (const auto& child : node.get_Children()) Collect(file, *child);
    }

    std::set<std::string> guids_;
    std::vector<std::pair<std::string, std::string>> references_;
    std::vector<std::string> faults_;
};

} // namespace

std::vector<std::string> FaultsOf(const std::string& package) {
    Check check;
    // The order of the files is unspecified, and so is that of the faults.
    for (const auto& entry : std::filesystem::recursive_directory_iterator(package + "/db")) {
        if (entry.path().extension() == ".xml") check.ReadDocument(entry.path());
        if (entry.path().extension() == ".csv") check.ReadTable(entry.path());
    }
    return check.Faults();
}

std::vector<std::string> EmptyTables() {
    using namespace Hollowmere;
    theAtt.Reload(true, true, true);
    theAtt.LoadAllAttribute();

// These macros use the name in the code as the name in the message too, so the two can't differ. A
// new table is checked only after it has been added to the list.
#define LIST(Record)                                                                               \
    { #Record, theAtt.List < Record>().Records().size() }
#define TABLE(member)                                                                              \
    { #member, theAtt.member.size() }
    const std::pair<const char*, size_t> sizes[] = {
        LIST(HeroAttribute),
        LIST(ItemAttribute),
        LIST(PopulaceAttribute),
        LIST(FormationIntensifyAttribute),
        LIST(SkillAttribute),
        LIST(MissionAttribute),
        LIST(BuddyAttribute),
        LIST(ZoneAttribute),
        LIST(BattleNpcAttribute),
        LIST(ItemDropSumListAttribute),
        LIST(ItemSetAttribute),
        LIST(TreasureItemSetAttribute),
        LIST(RecipeAttribute),
        LIST(DinnerAttribute),
        LIST(HellroadAttribute),
        LIST(AthleticsAwardAttribute),
        LIST(GlobalBossAttribute),
        LIST(MissionAnimateAttribute),
        LIST(MissionDailyAttribute),
        LIST(MissionDailyAwardAttribute),
        LIST(ItemCompoundAttribute),
        LIST(StoreGoodsAttribute),
        TABLE(BuddyRanks),
        TABLE(VipCapabilities),
        TABLE(HeroLevels),
        TABLE(VipCapabilityDescs),
        TABLE(MainBtnOpenRules),
        TABLE(ActivityLists),
        TABLE(Foods),
        TABLE(NewbieConfigs),
        TABLE(TextInfoDescs),
        TABLE(SkillUpLevs),
        TABLE(EarthSoulBDs),
        TABLE(LoginAwards),
        TABLE(LevelGifts),
        TABLE(TotalLoginGifts),
        TABLE(ChargeReturns),
        TABLE(BuddyRankGifts),
        TABLE(LifeSoulUpLevs),
        TABLE(GhostSoulExps),
        TABLE(GuildLotteries),
        TABLE(GuildLevels),
        TABLE(GhostSoulForges),
        TABLE(GhostSoulCombines[0]),
        TABLE(GhostSoulCombines[1]),
        TABLE(GhostSoulCombines[2]),
        TABLE(TipInfos),
        TABLE(HometownCostGold),
        TABLE(HometownExchangeCopper),
        TABLE(BuyStamina),
        TABLE(RefreshDinner),
        TABLE(HomeHuntData),
        TABLE(FarmPlantData),
        TABLE(MinerData),
        TABLE(SkySoul_BD),
        TABLE(SkySoul2_BD),
        TABLE(EarthSoulBuys),
        TABLE(LifeSoul_BD),
        TABLE(Buddy_Train_Data),
        TABLE(NewbieReturnCharge),
        TABLE(GuildContributions),
        TABLE(MonthlyCards),
        {"the ghost-soul activity", theAtt.GhostSoulActivity.duration},
    };
#undef TABLE
#undef LIST
    std::vector<std::string> empty;
    // The activity at the end of the list has a duration in place of a number of rows, so it
    // counts as empty when that is 0.
    for (const auto& [name, size] : sizes)
        if (!size) empty.push_back(std::string(name) + " is empty when the game loads it");
    return empty;
}

std::vector<std::string> StarsWithoutSky(const std::string& package) {
    using Hollowmere::theAtt;
    constexpr size_t kStars = 8;
    theAtt.Reload(true, true, true);
    const size_t stars = theAtt.SkySoul_BD.size() + theAtt.SkySoul2_BD.size();
    std::vector<std::string> faults;
    // Each page shows 8 stars, and a page is needed if the ones before it can't hold all. For 17
    // stars, page 3 is needed as 16 < 17, but page 4 is not, as 24 exceeds 17. Without stars, no
    // page is needed.
    for (size_t page = 1; (page - 1) * kStars < stars; ++page) {
        const std::string name =
            "ui/config/home/ui_config_home_skysoul_unit" + std::to_string(page) + ".xml";
        if (!std::filesystem::exists(package + "/" + name))
            faults.push_back(std::to_string(stars) + " sky souls need " + name);
    }
    return faults;
}

// Doesn't load theAtt, unlike the two functions above, so it checks the records that are there
// when it is called.
std::vector<std::string> PeopleElsewhere(const std::string& package) {
    std::vector<std::string> faults;
    for (const auto& person : Hollowmere::theAtt.List<Hollowmere::PopulaceAttribute>().Records())
        for (const Hollowmere::PopulaceNavigate& place : person->Navigate) {
            const auto [x, y] = place.Location;
            if (!x && !y) continue; // anywhere on this map
            const std::string location = std::to_string(x) + ";" + std::to_string(y);
            // Both attributes must be in the same tag, as [^>]* can't pass its end, and Location
            // must come before Populace. The scene has to spell the GUID as _Guid2StringA does.
            const std::regex figure("Location=\"" + location + "\"[^>]* Populace=\"" +
                                    _Guid2StringA(person->Guid).c_str() + '"');
            const std::string scene = place.Scene.c_str();
            if (!std::regex_search(PYX::WholeFile(package + "/scene/" + scene), figure))
                faults.push_back(person->Name.c_str() + (" does not stand at " + location) +
                                 " in " + scene + ", as his Navigate says");
        }
    return faults;
}

/** The file, and the record at that position of its text if it has a name. */
static std::string placeOf(const std::filesystem::path& file, const std::string& text,
                           size_t position) {
    static constexpr std::string_view kRecord = "\n\t<", kName = " Name=\"";
    // A record is a tag on a new line after exactly one tab, so tags that are nested more deeply
    // are passed over on the way back.
    const size_t record = text.rfind(kRecord, position);
    const size_t name = record == text.npos ? record : text.find(kName, record);
    // Also true if there is no record or no name, because npos is the greatest size_t. A name
    // behind the end of the tag belongs to a nested element.
    if (name >= text.find('>', record)) return file;
    const size_t begin = name + kName.size();
    return file.string() + ": " + text.substr(begin, text.find('"', begin) - begin);
}

/** Checks the files that XML files in ui/image name relative to their own folder. */
static void addMissingBeside(const std::string& package,
                             std::map<std::string, std::string>& missing) {
    // A name with a slash doesn't match, so only files in the same folder are looked up. The \b
    // rejects attributes whose names merely end in File.
    static const std::regex kFile("\\bFile=\"([^\"/]+)\"");
    for (const auto& entry : std::filesystem::recursive_directory_iterator(package + "/ui/image")) {
        if (entry.path().extension() != ".xml") continue;
        const std::string text = PYX::WholeFile(entry.path());
        for (std::sregex_iterator found(text.begin(), text.end(), kFile), end; found != end;
             ++found) {
            const auto file = entry.path().parent_path() / (*found)[1].str();
            // Both paths are relative to the package, like those that MissingFiles enters in the
            // same map.
            if (!std::filesystem::exists(file))
                missing.emplace(std::filesystem::relative(file, package),
                                std::filesystem::relative(entry.path(), package));
        }
    }
}

/** A "*" in the name of a figure stands for that of its wearer: one such file is enough. */
static bool isThere(const std::filesystem::path& file) {
    const std::string name = file.filename();
    const size_t wearer = name.find('*');
    if (wearer == std::string::npos) return std::filesystem::exists(file);
    const std::filesystem::directory_iterator all(file.parent_path());
    return std::any_of(begin(all), end(all), [&](const auto& each) {
        // Only the part after the "*" is compared: "*_walk.png" is satisfied by any file in that
        // folder whose name ends in "_walk.png".
        return each.path().filename().string().ends_with(name.substr(wearer + 1));
    });
}

// A name has to start with one of the listed folders, not preceded by a letter, digit or slash, so
// the end of a longer path isn't taken for one. In "effect/a(1,2).png,effect/b.png" the first
// comma is inside parentheses and belongs to the name, while the second separates two names. A "%"
// can't be part of a name, so patterns such as "ui/a%d.png" are skipped.
std::map<std::string, std::string> MissingFiles(const std::string& package) {
    // Commas separate names, but a name may contain parentheses with commas.
    static const std::regex kFile(R"~((^|[^\w/])((act|config|db|effect|scene|sound|ui)/)~"
                                  R"~((\([^)"]*\)|[^\s"<>;,&|%(])+\.[a-z0-9]+))~");
    // Maps each missing file to the first place found that names it, as emplace doesn't replace an
    // entry.
    std::map<std::string, std::string> missing;
    for (const char* folder : {"/db", "/config", "/ui/config"}) {
        for (const auto& entry : std::filesystem::recursive_directory_iterator(package + folder)) {
            if (!entry.is_regular_file()) continue;
            const std::string text = PYX::WholeFile(entry.path());
            // The position of the match lets placeOf search backwards for the record that contains
            // it.
            for (std::sregex_iterator found(text.begin(), text.end(), kFile), end; found != end;
                 ++found)
                if (!isThere(package + "/" + (*found)[2].str()))
                    missing.emplace((*found)[2],
                                    placeOf(std::filesystem::relative(entry.path(), package), text,
                                            size_t(found->position())));
        }
    }
    // Comes last, so a place that was found above is kept if both name the same file.
    addMissingBeside(package, missing);
    return missing;
}
