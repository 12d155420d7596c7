// Compares loading the design tables with only unzipping them, and finding a row with std::unordered_map. Both sides
// take turns within one run. "ratio" is our time divided by theirs and should not exceed "allowed".

#include <benchmark/benchmark.h>
#include <stdlib.h>

#include <chrono>
#include <random>

#include "../tests/protocol/tables/ZipFile.h"
#include "data/tables/AnimalTables.h"
#include "data/tables/CFileCompressor.h"
#include "data/tables/CReferenceManager.h"
#include "data/tables/TableParser.h"
#include "data/tables/ZipReader.h"
#include "engine/base/Files.h"

namespace {

using namespace archery;

// The packer, the test archives and both readers have to agree on this one.
const std::string Password = "a password";

// Keeps the time of the fastest round, which other programs on the machine have disturbed least.
class Stopwatch {
public:
    template <class Work>
    void time(Work work) {
        const auto start = std::chrono::steady_clock::now();
        work();
        seconds = std::min(seconds, std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count());
    }

    // Starts far above any real round, so the first one always replaces it.
    double seconds = 1e9;
};

// Runs the project's packer on the shipped content and reads the result back as text by table. The
// process id in the file name keeps simultaneous runs apart.
TableTexts gameTables() {
    const fs::path archive = fs::temp_directory_path() / ("tables" + std::to_string(getpid()));
    setenv("HUNT_TABLE_PASSWORD", Password.c_str(), 1);
    // The packer's output is sent to the error stream, so it does not mix with the benchmark's
    // results on standard output.
    if (system(("'" BINARY_DIR "/packer' --tables '" SOURCE_DIR "/content' " + archive.string() + " >&2").c_str()) != 0)
        exit(1);
    TableTexts texts;
    CFileCompressor::ExtractToDataStrings(readFile(archive).value(), Password, texts);
    fs::remove(archive);
    return texts;
}

// Repeats every row under new keys. Tables whose keys have fewer than 32 bits stay as they are.
TableTexts repeated(TableTexts texts, int times) {
    const auto hasRoom = [](const std::string& name) {
// Expands to one comparison per reference table, such as "RefAnimal" for Animal, and returns
// whether its key type has at least four bytes. Names that match no table count as having no room.
#define TABLE(Name, KeyType, KeyColumn, Kind) \
    if (name == "Ref" #Name) return sizeof(Ref##Name##Table::Key) >= sizeof(int32_t);
        REFERENCE_TABLES(TABLE)
#undef TABLE
        return false;
    };
    // A record's key is the text before its first ';', and each copy gets 100 + i appended: with
    // times = 3, key 7 is joined by 7101 and 7102. The three digits keep copies of different
    // numeric keys apart, but a 32-bit key must not exceed about two million. Every record needs a
    // ';', since substr throws without one.
    for (auto& [name, text] : texts) {
        if (!hasRoom(name)) continue;
        std::string all = text;
        for (int i = 1; i < times; ++i)
            for (Pieces records(text, "##"); const auto record = records.next();)
                all += "##" + std::string(record->substr(0, record->find(';'))) + std::to_string(100 + i) +
                       std::string(record->substr(record->find(';')));
        // Only now may the text change: the loop reads its records from it, and so never copies a
        // copy.
        text = std::move(all);
    }
    return texts;
}

void loadAgainstUnzip(benchmark::State& state) {
    // Built once and outside the timed parts, so packing does not count for either side.
    const std::string archive = test::zipFile(repeated(gameTables(), static_cast<int>(state.range(0))), Password);
    Stopwatch ours, theirs;
    for (auto _ : state) {
        theirs.time([&] {
            const ZipReader zip(archive, Password);
            for (size_t i = 0; i < zip.count(); ++i) benchmark::DoNotOptimize(zip.read(i, 1u << 30));
        });
        // A new store for each round, so that every load starts from nothing; creating and
        // destroying it is not timed.
        CReferenceManager store;
        ours.time([&] {
            if (!store.Load(archive, Password)) state.SkipWithError("the archive does not load");
        });
    }
    state.counters["ratio"] = ours.seconds / theirs.seconds;
    state.counters["allowed"] = 3;
    state.counters["load_ms"] = ours.seconds * 1000;
}
// The argument is the number of times each row occurs: the tables as shipped, then a hundredfold.
BENCHMARK(loadAgainstUnzip)->Arg(1)->Arg(100)->Unit(benchmark::kMillisecond);

void findAgainstUnorderedMap(benchmark::State& state) {
    CReferenceManager store;
    store.Load(test::zipFile(repeated(gameTables(), static_cast<int>(state.range(0))), Password), Password);
    // Points to rows inside the store, which therefore must not be loaded again while the map is
    // used.
    std::unordered_map<int32_t, const CRefAnimal*> map;
    map.reserve(store.GetRefAnimals().size());
    std::vector<int32_t> keys;
    for (const CRefAnimal& animal : store.GetRefAnimals()) {
        map.emplace(animal.AnimalID, &animal);
        keys.push_back(animal.AnimalID);
    }
    while (keys.size() < 1000) keys.insert(keys.end(), keys.begin(), keys.begin() + store.GetRefAnimals().size());
    // The fixed seed gives the same order in every run. All keys come from the table, so only
    // successful searches are measured.
    std::shuffle(keys.begin(), keys.end(), std::minstd_rand(1));
    Stopwatch ours, theirs;
    for (auto _ : state) {
        theirs.time([&] {
            // One timed round covers at least 1,000 searches, as a single one would be too short
            // for the clock.
            for (const int32_t key : keys) {
                const auto found = map.find(key);
                benchmark::DoNotOptimize(found == map.end() ? nullptr : found->second);
            }
        });
        ours.time([&] {
            for (const int32_t key : keys) benchmark::DoNotOptimize(store.FindRefAnimal(key));
        });
    }
    state.counters["ratio"] = ours.seconds / theirs.seconds;
    // Only reported next to the ratio; nothing here fails when it is exceeded.
    state.counters["allowed"] = 1.2;
}
BENCHMARK(findAgainstUnorderedMap)->Arg(1)->Arg(100);

}  // namespace
