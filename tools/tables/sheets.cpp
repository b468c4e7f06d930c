#include "tools/tables/sheets.h"

#include "framework/data_file.h"

#include <fstream>

namespace {

std::string Quoted(const std::string& cell) {
    if (cell.find_first_of(",\"\n") == cell.npos) return cell;
    std::string quoted = "\"";
    for (const char byte : cell) quoted += byte == '"' ? "\"\"" : std::string(1, byte);
    return quoted + '"';
}

std::string Join(const World& world, const Sheet& sheet, const std::vector<std::string>& row,
                 char separator) {
    std::string line;
    for (const std::string& cell : row) {
        if (&cell != &row.front()) line += separator;
        const std::string text = world.Resolve(sheet.place, cell);
        line += separator == ',' ? Quoted(text) : text;
    }
    return line;
}

} // namespace

Places WriteTables(const World& world, const std::vector<std::string>& files,
                   const std::string& package) {
    std::map<std::string, Sheet> tables;
    for (const std::string& file : files) {
        for (Sheet& sheet : ReadSheets(file)) {
            const auto [table, isNew] = tables.try_emplace(sheet.name, sheet);
            if (isNew) continue;
            auto& rows = table->second.rows;
            if (sheet.rows.empty() || sheet.rows[0] != rows[0])
                throw SourceError(sheet.place, sheet.name + " has a different header elsewhere");
            rows.insert(rows.end(), sheet.rows.begin() + 1, sheet.rows.end());
            auto& places = table->second.places;
            places.insert(places.end(), sheet.places.begin() + 1, sheet.places.end());
        }
    }
    Places places(world);
    for (const auto& [name, sheet] : tables) {
        std::ofstream csv(package + "/db/csv/" + name + ".csv");
        for (const auto& row : sheet.rows) csv << Join(world, sheet, row, ',') << '\n';
        if (!csv.flush()) throw SourceError(sheet.place, name + " cannot be written");
        places.AddRows(name, sheet.places);
    }
    return places;
}

void WriteSettings(Places& places, const std::vector<std::string>& files,
                   const std::string& document, const std::string& package) {
    pyx_singlebyte::XmlParse settings;
    settings.set_Name(document.c_str());
    for (const std::string& file : files) {
        for (const Sheet& sheet : ReadSheets(file)) {
            if (settings.FindFirstNode(sheet.name.c_str()))
                throw SourceError(sheet.place, sheet.name + " is defined twice");
            std::string text;
            for (const auto& row : sheet.rows)
                text += (text.empty() ? "" : ",") + Join(places.Sources(), sheet, row, '&');
            std::vector<Place> rows = sheet.places;
            rows.insert(rows.begin(), sheet.place); // settings have no header row
            places.AddRows(sheet.name, std::move(rows));
            settings.AddNode(sheet.name.c_str())->set_Text(text.c_str());
        }
    }
    Hollowmere::SaveXmlToFile(settings, (package + "/db/" + document + ".xml").c_str());
}
