/*
 * Times reading a thousand small files by name from a numbered pack, against walking through a
 * plain zip with minizip. Made builds both archives on first use and keeps them for the rest of
 * the run, and both benchmarks call it before their loops, so that the writing is not timed. Names
 * and texts are the same in both archives, but the pack's contents are scrambled.
 */
#include "Classes/files/pack_files.h"
#include "Classes/rules/pack_scramble.h"
#include "benchmarks/row.h"
#include "tests/support/temporary_folder.h"
#include "tools/packs/zip_writer.h"

#include <minizip/unzip.h>

using namespace Hollowmere;

namespace {

constexpr int kFiles = 1000;

std::string Name(int i) {
    return "ui/config/layout_" + std::to_string(i) + ".xml";
}

/** A thousand layouts of 4 KB, in a numbered pack and in a plain archive. */
struct Archives {
    // Declared first, because both paths are built from it.
    TemporaryFolder folder;
    const std::string pack = folder / "pack.zip";
    const std::string plain = folder / "plain.zip";

    Archives() {
        ZipWriter packWriter(pack), plainWriter(plain);
        for (int i = 0; i < kFiles; ++i) {
            std::string text;
            for (int line = 0; text.size() < 4096; ++line)
                text += "<node t=\"" + std::to_string(i * line) + "\" pos=\"0,0\"/>\n";
            // The plain copy is written first, since scrambling changes the text in place.
            plainWriter.add(Name(i), text);
            ScramblePackFile(Name(i), reinterpret_cast<uint8_t*>(text.data()), text.size());
            packWriter.add(Name(i), text);
        }
        packWriter.finish();
        plainWriter.finish();
    }
};

const Archives& Made() {
    static const Archives archives;
    return archives;
}

void LookUp(benchmark::State& state) {
    const auto packs = std::make_shared<PackFiles>();
    packs->AddPak2_FileName_Zip(1, Made().pack.c_str());
    FileUtils* const files = FileUtils::sharedFileUtils();
    files->setPacks(packs);
    for (auto _ : state) {
        for (int i = 0; i < kFiles; ++i) {
            const FileBytes bytes(files->getFileData(Name(i).c_str(), "rb", false));
            if (!bytes) return state.SkipWithError("not found");
        }
    }
    files->ClosePak2FileSys();
}

/** Reads the files in their order in the archive, without searching. */
void ReadPlainZip(benchmark::State& state) {
    const unzFile zip = unzOpen64(Made().plain.c_str());
    // A text stops growing with the line that reaches 4,096 bytes, so 8,192 hold any file and one
    // read is enough.
    std::vector<char> bytes(8192);
    for (auto _ : state) {
        for (int found = unzGoToFirstFile(zip); found == UNZ_OK; found = unzGoToNextFile(zip)) {
            unzOpenCurrentFile(zip);
            unzReadCurrentFile(zip, bytes.data(), unsigned(bytes.size()));
            unzCloseCurrentFile(zip);
        }
    }
    unzClose(zip);
}

const Row kPacks("Read 1000 files from a pack", LookUp, "minizip", ReadPlainZip);

} // namespace
