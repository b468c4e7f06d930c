/*
 * Times reading and writing a table of XML with the game's XmlParse and with pugixml. All four
 * functions use the text that Table() builds on its first call. The reading functions make a new
 * document in each iteration, so its destruction counts as well; the writing ones parse once
 * before the loop and time only the output.
 */
#include "benchmarks/row.h"
#include "framework/file.h"
#include "framework/xml_document.h"

#include <pugixml.hpp>
#include <string>

namespace {

/** 5 MB of records as the game's tables have them. */
const std::string& Table() {
    // If Read runs first, the text is built inside its loop, but during the warm-up, which the
    // figures leave out.
    static const std::string table = [] {
        std::string text = "<ItemAttribute>\r\n";
        char row[512];
        for (int id = 1; text.size() < 5'000'000; ++id) {
            // snprintf returns the full length even if it has to cut the text, so a record must
            // stay below 512 bytes. Names and GUIDs differ in each record, while icons repeat
            // after 300 and descriptions after 500.
            text.append(
                row, size_t(snprintf(row, sizeof row,
                                     "\t<Item ID=\"%d\" Guid=\"%08X-EF01-abcd-0A0B-0C0D0E0F1A1B\" "
                                     "Name=\"物品%d\" Level=\"%d\" Quality=\"%d\" Price=\"%d\" "
                                     "Stack=\"99\" Bind=\"True\" Icon=\"ui/icon/item_%d.png\" "
                                     "Describe=\"攻击 &lt;%d&gt;&lf;可在商店出售\" />\r\n",
                                     id, unsigned(id) * 2654435761u, id, id % 100, id % 6,
                                     id * 7 % 5000, id % 300, id % 500)));
        }
        return text + "</ItemAttribute>\r\n";
    }();
    return table;
}

void Read(benchmark::State& state) {
    for (auto _ : state) {
        pyx_singlebyte::XmlParse document;
        if (!document.Parse(Table().data(), uint32_t(Table().size())))
            return state.SkipWithError("malformed");
    }
}

void ReadWithPugixml(benchmark::State& state) {
    for (auto _ : state) {
        pugi::xml_document document;
        if (!document.load_buffer(Table().data(), Table().size()))
            return state.SkipWithError("malformed");
    }
}

void Write(benchmark::State& state) {
    pyx_singlebyte::XmlParse document;
    document.Parse(Table().data(), uint32_t(Table().size()));
    for (auto _ : state) {
        // A new file for each iteration, like the new Buffer of the reference, so neither side
        // profits from memory of the previous round.
        VMemFile file;
        file.Open(nullptr, 0);
        document.Write(file, 0);
    }
}

void WriteWithPugixml(benchmark::State& state) {
    struct Buffer : pugi::xml_writer {
        std::string text;
        // pugixml delivers the output in pieces, so each has to be appended.
        void write(const void* data, size_t size) override {
            text.append(static_cast<const char*>(data), size);
        }
    };
    pugi::xml_document document;
    document.load_buffer(Table().data(), Table().size());
    for (auto _ : state) {
        Buffer buffer;
        document.save(buffer);
    }
}

// Most of the time is spent on reference-counted strings: each different text gets one, which
// outlives the document.
const Row kReading("Read a 5 MB table of XML", Read, "pugixml", ReadWithPugixml);
const Row kWriting("Write a 5 MB table of XML", Write, "pugixml", WriteWithPugixml);

} // namespace
