/*
 * Times checking, reading and writing of one generated 5 MB text, the last two against RapidJSON.
 * Inventory builds the text once, and all benchmarks share it. The reading benchmarks make a new
 * document in each pass, so its release is timed too; the writing ones parse once before the loop
 * and time only the output.
 */
#include "benchmarks/row.h"
#include "framework/json.h"

#include <rapidjson/document.h>
#include <rapidjson/stringbuffer.h>
#include <rapidjson/writer.h>
#include <string>

namespace {

/** 5 MB of JSON: the goods of an app store. */
const std::string& Inventory() {
    static const std::string inventory = [] {
        std::string text = "[";
        char row[256];
        // Rows are added until the text has 5,000,000 bytes. snprintf returns the length without
        // the closing zero, so exactly the row is appended. Row 250 has 2500 in its title, the
        // price 50.5 and the amount 2500.
        for (int id = 1; text.size() < 5'000'000; ++id)
            text.append(row, size_t(snprintf(row, sizeof row,
                                             "{\"productId\":\"goods.%d\",\"title\":\"元宝 %d\","
                                             "\"description\":\"可在商店购买\",\"price\":%d.5,"
                                             "\"amount\":%d,\"offered\":true},\n",
                                             id, id * 10, id % 100, id * 10)));
        // Every row ends in a comma, so a last value has to follow to keep the array valid.
        text += "0]";
        return text;
    }();
    return inventory;
}

void Parse(benchmark::State& state) {
    for (auto _ : state) {
        JSON_Parser parser;
        if (!parser.Parse(512, Inventory())) return state.SkipWithError("malformed");
    }
}

void Read(benchmark::State& state) {
    for (auto _ : state) {
        JsonAccessor document;
        if (!document.Parse(Inventory().data(), int(Inventory().size())))
            return state.SkipWithError("malformed");
    }
}

void ReadWithRapidJson(benchmark::State& state) {
    for (auto _ : state) {
        rapidjson::Document document;
        if (document.Parse(Inventory().data(), Inventory().size()).HasParseError())
            return state.SkipWithError("malformed");
    }
}

void Write(benchmark::State& state) {
    JsonAccessor document;
    document.Parse(Inventory().data(), int(Inventory().size()));
    for (auto _ : state) benchmark::DoNotOptimize(document.ToJsonString(-1));
}

void WriteWithRapidJson(benchmark::State& state) {
    rapidjson::Document document;
    document.Parse(Inventory().data(), Inventory().size());
    for (auto _ : state) {
        // A new buffer in each pass, so that its growth counts.
        rapidjson::StringBuffer buffer;
        rapidjson::Writer<rapidjson::StringBuffer> writer(buffer);
        document.Accept(writer);
    }
}

// Without a reference, because RapidJSON decodes all texts while it parses, and this does not.
const Row kParsing("Check 5 MB of JSON and find its values", Parse);
// Values are reference-counted, so each one has its own block of memory.
const Row kReading("Make a document of 5 MB of JSON", Read, "RapidJSON", ReadWithRapidJson);
const Row kWriting("Write 5 MB of JSON", Write, "RapidJSON", WriteWithRapidJson);

} // namespace
