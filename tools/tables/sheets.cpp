#include "tools/tables/sheets.h"

#include "framework/data_file.h"

#include <filesystem>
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

void WriteTables(const World& world, const std::string& file, const std::string& package) {
    for (const Sheet& sheet : ReadSheets(file)) {
        std::ofstream csv(package + "/db/csv/" + sheet.name + ".csv");
        for (const auto& row : sheet.rows) csv << Join(world, sheet, row, ',') << '\n';
        if (!csv.flush()) throw SourceError(sheet.place, sheet.name + " cannot be written");
    }
}

void WriteSettings(const World& world, const std::string& file, const std::string& package) {
    const std::string name = std::filesystem::path(file).stem();
    pyx_singlebyte::XmlParse document;
    document.set_Name(name.c_str());
    for (const Sheet& sheet : ReadSheets(file)) {
        std::string text;
        for (const auto& row : sheet.rows)
            text += (text.empty() ? "" : ",") + Join(world, sheet, row, '&');
        document.AddNode(sheet.name.c_str())->set_Text(text.c_str());
    }
    Hollowmere::SaveXmlToFile(document, (package + "/db/" + name + ".xml").c_str());
}
