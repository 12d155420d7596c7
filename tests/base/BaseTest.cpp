/*
 * Checks the engine's basic tools: dates, references, signals, the log, files, settings and
 * singletons. The tests don't build on each other's results, but the log's listener is shared by
 * the whole process, so a test that replaces it puts the former one back. Tests that write files
 * use a temporary folder named after the process id, so that parallel runs don't meet, and delete
 * it at the end.
 */
#include <gtest/gtest.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include "engine/base/DateTime.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/SettingsStore.h"
#include "engine/base/Signal.h"
#include "engine/base/Singleton.h"

using namespace engine;

TEST(DateTime, ParsesTheFormsPeopleWrite) {
    const DateTime expected = DateTime::fromParts(2026, 1, 31, 13, 5);
    // All four forms mean the same second: 1:05 PM is 13:05, missing seconds count as 0, and
    // blanks around the text are ignored.
    for (const char* text : {"2026-01-31 13:05", "2026/1/31 13:05:00", "1/31/2026 1:05 PM", " 2026-01-31T13:05:00 "})
        EXPECT_EQ(DateTime::parse(text), expected) << text;
    // Parsing checks the calendar as well as the form: February has no 30th day, and hour 13
    // contradicts PM.
    for (const char* text : {"", "2026-02-30", "2026-01-31 25:00", "2026-01-31 13:05 PM", "yesterday", "2026-01"})
        EXPECT_EQ(DateTime::parse(text), std::nullopt) << text;
    EXPECT_EQ(expected.text(), "2026-01-31 13:05:00");
    // A tick is 100 ns, counted from the start of the year 1. The Unix epoch lies at
    // 621355968000000000, and this date is 1700000000 seconds later, which adds 17000000000000000.
    EXPECT_EQ(DateTime::fromParts(2023, 11, 14, 22, 13, 20).ticks, 638355968000000000);
    // A sum beyond the last date stops at MaxTicks; it neither wraps round nor throws.
    EXPECT_EQ((DateTime{DateTime::MaxTicks} + TimeSpan::seconds(5)).ticks, DateTime::MaxTicks);
}

TEST(Ref, IsNullOnceItsTargetIsDestroyed) {
    auto target = std::make_unique<Tracked>();
    const Ref<Tracked> ref = target.get();
    const Ref<Tracked> copy = ref;
    EXPECT_TRUE(copy);
    // Destroying the target empties every Ref to it, also one copied from another Ref. Using such
    // a Ref throws, where a plain pointer would read freed memory.
    target.reset();
    EXPECT_FALSE(ref);
    EXPECT_THROW((void)copy->isAlive(), MissingReference);
}

TEST(Signal, ListenersMayBeAddedAndRemovedDuringACall) {
    Signal<std::string&> signal;
    Tracked first, second;
    auto third = std::make_unique<Tracked>();
    // In the first call, "a" writes 1, removes "b" and destroys the owner of "c" before their
    // turn, so neither runs. "late" is added during the call and has to wait for the next one.
    signal.add(&first, "a", [&](std::string& out) {
        out += "1";
        signal.remove(&second, "b");
        signal.add(&first, "late", [](std::string& late) { late += "L"; });
        third.reset();
    });
    signal.add(&second, "b", [](std::string& out) { out += "2"; });
    signal.add(third.get(), "c", [](std::string& out) { out += "3"; });
    signal.add(&second, "d", [](std::string& out) { out += "4"; });
    // The same owner and name replace the former listener, so 5 is written and 4 is not. The calls
    // therefore give "15" and "15L".
    signal.add(&second, "d", [](std::string& out) { out += "5"; });

    std::string order;
    signal(order);
    signal(order);
    EXPECT_EQ(order, "1515L");
}

TEST(Log, WarningsThatPeersCauseAreLimited) {
    int lines = 0;
    const auto former = log::setListener([&](log::Level, std::string_view) { ++lines; });
    for (int i = 0; i < 1'000; ++i) log::throttledWarning("a stranger at the door");
    log::setListener(former);
    // Only 20 of the 1000 equal warnings reach the listener, so a peer that repeats its mistake
    // cannot fill the log.
    EXPECT_EQ(lines, 20);
}

TEST(Signal, AThrowingListenerDoesNotStopTheOthers) {
    log::setMinimumLevel(log::Level::Error);
    std::string logged;
    const auto former = log::setListener([&](log::Level, std::string_view line) { logged += line; });
    Signal<int> signal;
    Tracked owner;
    int sum = 0;
    signal.add(&owner, "first", [](int) { throw std::runtime_error("a fault"); });
    signal.add(&owner, "second", [&](int value) { sum += value; });
    // Listeners may throw things that are not a std::exception, and may have no owner or name.
    signal.add(nullptr, [](int) { throw 7; });
    signal.add(&owner, "last", [&](int value) { sum += 10 * value; });
    // A signal returns true if a listener has thrown. The two others still ran: 1 + 10 * 1 = 11.
    EXPECT_TRUE(signal(1));
    log::setListener(former);
    EXPECT_EQ(sum, 11);
    EXPECT_NE(logged.find("first: a fault"), std::string::npos) << logged;
    EXPECT_NE(logged.find("AThrowingListenerDoesNotStopTheOthers"), std::string::npos)
        << "the log must say where the listener was added: " << logged;
    signal.remove(&owner, "first");
    // The listener added without owner and name is found under nullptr and the empty name.
    signal.remove(nullptr, "");
    EXPECT_FALSE(signal(1)) << "no failing listener is left";
}

TEST(PendingCall, MayBeSetAgainByItsOwnCallee) {
    PendingCall<> call;
    int calls = 0;
    // invoke must clear the call before it runs the function, or the function set from inside
    // would be lost. The first invoke counts 1, the second runs the inner function and makes it
    // 11, and the third finds nothing to call.
    call = [&] {
        ++calls;
        call = [&] { calls += 10; };
    };
    call.invoke();
    EXPECT_EQ(calls, 1);
    call.invoke();
    call.invoke();
    EXPECT_EQ(calls, 11);
}

TEST(Files, UnsafeNamesAreRejected) {
    for (const char* good : {"UI/Card/TextureCard", "Flag/us", "a b.png"})
        EXPECT_TRUE(isSafeResourceName(good)) << good;
    for (const char* bad : {"", "/etc/passwd", "a/../b", "..", "a//b", "a/", "a\\b", "a\nb"})
        EXPECT_FALSE(isSafeResourceName(bad)) << bad;
    EXPECT_TRUE(isSafeFileName("12.refs"));
    EXPECT_FALSE(isSafeFileName("../12.refs"));
    EXPECT_FALSE(isSafeFileName(".hidden"));
    // The explicit length keeps the zero byte and the "b" in the name; as a plain C string it
    // would end after "a" and look harmless.
    EXPECT_FALSE(isSafeFileName({"a\0b", 3})) << "the system would open the file \"a\"";
}

TEST(Files, UnfinishedFilesOfAKilledProgramAreDeleted) {
    const fs::path folder = fs::temp_directory_path() / ("files_test_" + std::to_string(::getpid()));
    const fs::path file = folder / "player.json";
    fs::create_directories(folder);
    // The child is killed in the middle of writing, which leaves a real unfinished file behind.
    // This must happen in another process, since the signal ends the one that writes.
    const int child = ::fork();
    if (child == 0) {
        const rlimit small{10, 10};
        ::setrlimit(RLIMIT_FSIZE, &small);  // writing more than 10 bytes now ends the process
        writeFile(file, std::string(100, 'x'));
        ::_exit(0);
    }
    int status = 0;
    ::waitpid(child, &status, 0);
    ASSERT_TRUE(WIFSIGNALED(status));
    ASSERT_FALSE(fs::is_empty(folder));
    // An unfinished file could belong to a writer still at work, so the leftovers are made an hour
    // old to count as abandoned.
    for (const auto& entry : fs::directory_iterator(folder))
        fs::last_write_time(entry, fs::file_time_type::clock::now() - std::chrono::hours(1));

    EXPECT_TRUE(writeFile(file, "whole"));
    // One entry means that the new file is there and that writing it has deleted the leftover.
    EXPECT_EQ(std::distance(fs::directory_iterator(folder), {}), 1);
    EXPECT_EQ(readFile(file), "whole");
    fs::remove_all(folder);
}

TEST(SettingsStore, SurvivesARestartAndABrokenFile) {
    const fs::path folder = fs::temp_directory_path() / ("settings_test_" + std::to_string(::getpid()));
    const fs::path file = folder / "player.json";
    {
        // The inner block ends the first store before the second one reads the file, as a restart
        // would.
        SettingsStore store(file);
        store.setInt("PlayerPrefsBGMOption", 0);
        store.setText("name", "Ægir \"the\" archer");
    }
    SettingsStore again(file);
    EXPECT_EQ(again.getInt("PlayerPrefsBGMOption", 1), 0);
    EXPECT_EQ(again.getText("name"), "Ægir \"the\" archer");
    // A text where a number is wanted gives the caller's default, not an error.
    EXPECT_EQ(again.getInt("name", 7), 7);

    log::setMinimumLevel(log::Level::Error);
    writeFile(file, "{\"name\": ");
    // The cut JSON counts as no settings at all, and the file is set aside as ".broken" so that
    // its content isn't lost.
    EXPECT_EQ(SettingsStore(file).getText("name", "none"), "none");
    EXPECT_TRUE(fs::exists(file.string() + ".broken"));
    fs::remove_all(folder);
}

namespace {
struct Counter {
    int value = 0;
};
}  // namespace

TEST(Singleton, IsMadeOnceAndAgainAfterDestruction) {
    Singleton<Counter>::Instance().value = 3;
    EXPECT_EQ(Singleton<Counter>::Instance().value, 3);
    destroySingletons();
    EXPECT_FALSE(Singleton<Counter>::exists());
    // The 0 shows that a new Counter was made; the old one held 3.
    EXPECT_EQ(Singleton<Counter>::Instance().value, 0);
}
