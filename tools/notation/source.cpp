/*
 * Reads two line-based text formats: entries nested by indentation, and tables of rows and cells.
 * Both readers get their lines from ForEachLine, which counts skipped lines too, so that each
 * place names the real line of the file. ReadEntries keeps values as text, while ReadSheets also
 * expands repetitions and uses Unroll to replace progressions by numbers.
 */
#include "tools/notation/source.h"

#include <cmath>
#include <fstream>
#include <functional>
#include <regex>

namespace {

std::string_view Trim(std::string_view text) {
    // Removing the carriage return lets files with Windows line ends work. The result is a view
    // into the caller's text, so it mustn't outlive that.
    const size_t first = text.find_first_not_of(" \r");
    if (first == text.npos) return {};
    return text.substr(first, text.find_last_not_of(" \r") + 1 - first);
}

/** Calls the function for each line that is neither empty nor a comment. */
void ForEachLine(const std::string& file,
                 const std::function<void(const Place&, const std::string&)>& receive) {
    std::ifstream stream(file);
    if (!stream) throw SourceError({file, 0}, "cannot be read");
    Place place{file};
    for (std::string line; std::getline(stream, line);) {
        ++place.line;
        const std::string_view text = Trim(line);
        // The line is passed on untrimmed, because ReadEntries needs its indentation. A # further
        // inside the line is data.
        if (!text.empty() && text[0] != '#') receive(place, line);
    }
}

Entry ParseEntry(const Place& place, const std::string& line) {
    // A field begins at the start of the line or after a space, so a value may contain spaces.
    // "person Ann Lee act=sit down Scale=2" has the kind person, the name "Ann Lee", and the
    // fields act, "sit down", and Scale, "2".
    static const std::regex kField(R"((?:^| )([A-Za-z_][A-Za-z_0-9]*)=)");
    Entry entry{place, {}, {}, {}, {}};
    std::sregex_iterator field(line.begin(), line.end(), kField), end;
    const std::string head(Trim(line.substr(0, field == end ? line.size() : field->position())));
    const size_t space = std::min(head.find(' '), head.size());
    entry.kind = head.substr(0, space);
    entry.name = Trim(std::string_view(head).substr(space));
    while (field != end) {
        const std::string name = (*field)[1];
        const size_t value = field->position() + field->length();
        // This moves on to the next field, whose start ends the value, so the name and the start
        // of the value have to be read before.
        const size_t next = ++field == end ? line.size() : field->position();
        entry.fields.emplace_back(name, Trim(line.substr(value, next - value)));
    }
    return entry;
}

/** Rounds to three significant digits, because players see these numbers. */
long long Round(double value) {
    if (std::abs(value) < 1000) return std::llround(value);
    // The unit is the place of the third digit: for 12345 it is 100, which gives 123 units and
    // thus 12300. The return above also keeps zero away from the logarithm.
    const double unit = std::pow(10, std::floor(std::log10(std::abs(value))) - 2);
    return std::llround(std::round(value / unit) * unit);
}

// The sign of the second number is separate from the operator, so "100..+-5" counts down.
const std::regex kCurve(R"((-?[0-9]+(?:\.[0-9]+)?)\.\.([+*])(-?[0-9]+(?:\.[0-9]+)?))");

struct Repetition {
    int count;
    std::string text;
};

/** Parses "5x text": the text is repeated five times. */
Repetition Repeated(const std::string& text) {
    static const std::regex kTimes(R"(^ *([0-9]+)x( |$))");
    std::smatch times;
    // The x has to be followed by a space or the end, so a word such as "5xa" stays text. "5x"
    // alone repeats an empty text.
    if (!std::regex_search(text, times, kTimes)) return {1, text};
    return {std::stoi(times[1]), times.suffix()};
}

} // namespace

std::vector<Entry> ReadEntries(const std::string& file) {
    Entry root;
    // The entries that are still open, each with the least indentation of its parts. After a line
    // indented by 2, its parts need at least 3, so another line with 2 closes it and becomes its
    // sibling. The root is never removed.
    std::vector<std::pair<size_t, Entry*>> above = {{0, &root}};
    ForEachLine(file, [&](const Place& place, const std::string& line) {
        const size_t indent = line.find_first_not_of(' ');
        while (above.size() > 1 && above.back().first > indent) above.pop_back();
        Entry entry = ParseEntry(place, line);
        Entry& parent = *above.back().second;
        if (entry.kind.empty()) { // more fields of the line above
            parent.fields.insert(parent.fields.end(), entry.fields.begin(), entry.fields.end());
            return;
        }
        std::vector<Entry>& siblings = parent.parts;
        siblings.push_back(std::move(entry));
        // More deeply indented lines belong to this one. The pointer is valid until the next
        // sibling is added.
        above.emplace_back(indent + 1, &siblings.back());
    });
    // A member isn't moved automatically on return, so without this the whole tree would be
    // copied.
    return std::move(root.parts);
}

std::vector<Sheet> ReadSheets(const std::string& file) {
    static const std::regex kInside(R"((^| )[0-9]+x( |$))");
    std::vector<Sheet> sheets;
    ForEachLine(file, [&](const Place& place, const std::string& line) {
        if (line[0] == '[') {
            sheets.push_back({place, line.substr(1, line.find(']') - 1), {}, {}});
            return;
        }
        if (sheets.empty()) throw SourceError(place, "a row before the first [table]");
        // Repeated rows count downwards; repeated cells, which are never the first, to the right.
        const auto [count, row] = Repeated(line);
        for (int step = 0; step < count; ++step) {
            std::vector<std::string> cells;
            for (const std::string& cell : Split(row, '|')) {
                const auto [times, text] = cells.empty() ? Repetition{1, cell} : Repeated(cell);
                // What is left after the repetition was cut off must not contain another one, as
                // in "2x 3x a", or it would silently end up as text in the table.
                if (std::regex_search(text, kInside))
                    throw SourceError(place, "only a row or a cell can begin with a repetition");
                // A repeated cell counts by its own copies, any other by the row. "2x 1..+1|3x
                // 5..+5" gives the rows 1, 5, 10, 15 and 2, 5, 10, 15.
                for (int i = 0; i < times; ++i)
                    cells.emplace_back(Trim(Unroll(text, times > 1 ? i : step)));
            }
            sheets.back().rows.push_back(std::move(cells));
            sheets.back().places.push_back(place);
        }
    });
    return sheets;
}

std::string Unroll(std::string_view text, int step) {
    std::string unrolled;
    const char* rest = text.data();
    const char* const end = rest + text.size();
    for (std::cmatch curve; std::regex_search(rest, end, curve, kCurve); rest = curve[0].second) {
        const double start = std::stod(curve[1]), change = std::stod(curve[3]);
        unrolled.append(rest, curve[0].first);
        // Sums become whole numbers, products also keep only three digits: "100..*1.5" is 759 at
        // step 5 and 1140 at step 6.
        unrolled += std::to_string(curve[2] == "+" ? std::llround(start + step * change)
                                                   : Round(start * std::pow(change, step)));
    }
    return unrolled.append(rest, end);
}

std::vector<std::string> Split(std::string_view text, char separator) {
    std::vector<std::string> pieces;
    // The comparison includes the size, so that "a|" gives an empty second piece and an empty text
    // gives one empty piece.
    for (size_t start = 0; start <= text.size();) {
        const size_t end = std::min(text.find(separator, start), text.size());
        pieces.emplace_back(text.substr(start, end - start));
        start = end + 1;
    }
    return pieces;
}
