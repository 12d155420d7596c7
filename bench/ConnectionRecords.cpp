// Compares turning messages into bytes and back with msgpack-cxx on the same data. "ratio" says how many times faster
// our code is. Both take turns, so that a busy machine slows both.

#include <benchmark/benchmark.h>

#include <chrono>
#include <random>

#include "ConnectionMsgpack.h"
#include "net/engine/CMessage.h"
#include "net/game/QuestInfos.h"
#include "net/game/ServerRecords.h"

using namespace archery;

namespace {

// Fills any record with plausible values.
class Filler {
public:
    // The list size applies to lists that lie directly in the outermost record; deeper ones get a
    // fixed length.
    explicit Filler(size_t listSize) : m_listSize(listSize) {}

    // Picks the branch at compile time and calls itself for the parts of a value, partly by way of
    // fillOther. Floating-point types are tested before arithmetic ones because they are both.
    template <class T>
    void fill(T& value) {
        if constexpr (HasFields<T>) {
            // The depth is 1 while the fields of the outermost record are filled, 2 in a record
            // within it, and so on.
            ++m_depth;
            forEachField(value, [this](std::string_view, auto& field) { fill(field); });
            --m_depth;
        } else if constexpr (std::is_same_v<T, DateTime>) {
            value = DateTime::fromUnixSeconds(1'700'000'000 + number());
        } else if constexpr (std::is_enum_v<T>) {
            value = static_cast<T>(number() % 4);
        } else if constexpr (std::is_floating_point_v<T>) {
            value = static_cast<T>(number()) / 100;
        } else if constexpr (std::is_arithmetic_v<T>) {
            // Narrow types keep what the cast leaves: 300 becomes 44 in a uint8_t.
            value = static_cast<T>(number());
        } else {
            fillOther(value);
        }
    }

private:
    int number() { return static_cast<int>(m_random() % 10'000); }

    void fillOther(std::string& text) { text = "Archer " + std::to_string(number()); }
    template <class T>
    void fillOther(std::optional<T>& value) {
        if (number() % 2) fill(value.emplace());
    }
    template <class T>
    void fillOther(std::shared_ptr<T>& record) {
        // From depth 4 on the pointer is left as it is, which ends the recursion for records that
        // contain their own type.
        if (m_depth < 4) fill(*(record = std::make_shared<T>()));
    }
    template <class T>
    void fillOther(std::vector<T>& list) {
        // With a list size of 20, a list has 20 elements at depth 1, three at depths 2 and 3, and
        // none below.
        list.resize(m_depth == 1 ? m_listSize : m_depth < 4 ? 3 : 0);
        for (T& element : list) fill(element);
    }
    template <class K, class V>
    void fillOther(OrderedMap<K, V>& map) {
        // Two equal keys would fall on the same entry, so the map can end up with fewer than
        // three.
        for (int i = 0; i < 3; ++i) fill(map[static_cast<K>(number())]);
    }

    const size_t m_listSize;
    int m_depth = 0;
    // The fixed seed gives a record type the same values in each run and from each new Filler.
    std::mt19937 m_random{7};
};

template <class Record>
Record filled(size_t listSize) {
    Record record;
    Filler(listSize).fill(record);
    return record;
}

struct Costs {
    double ours = 0;
    double msgpack = 0;
    size_t ourBytes = 0;
    size_t msgpackBytes = 0;
};

double seconds() {
    return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

// Times our encoding and decoding first, then the same work by msgpack-cxx. The byte counts are
// added after the last clock reading.
template <class Record>
void roundTrip(const Record& record, Costs& costs) {
    const double start = seconds();
    const CMessage sent = CMessage::FromProtocolData(record);
    const auto received = sent.ToProtocolData<Record>();
    benchmark::DoNotOptimize(received);
    const double middle = seconds();
    msgpack::sbuffer buffer;
    msgpack::pack(buffer, record);
    const auto other = std::make_shared<Record>();
    // The handle returned by unpack owns the decoded objects. It is a temporary that lives to the
    // end of this statement, so convert has to happen within it.
    msgpack::unpack(buffer.data(), buffer.size()).get().convert(*other);
    benchmark::DoNotOptimize(other);
    costs.ours += middle - start;
    costs.msgpack += seconds() - middle;
    costs.ourBytes += sent.Size();
    costs.msgpackBytes += buffer.size();
}

template <class... Records>
void compare(benchmark::State& state, const Records&... records) {
    Costs costs;
    for (auto _ : state) {
        // Only our share becomes the iteration's time. The time of msgpack-cxx goes into the ratio
        // alone: 6 ms against our 2 ms gives 3.
        const double before = costs.ours;
        (roundTrip(records, costs), ...);
        state.SetIterationTime(costs.ours - before);
    }
    const auto rounds = static_cast<double>(state.iterations());
    state.counters["ratio"] = costs.msgpack / costs.ours;
    state.counters["bytes"] = static_cast<double>(costs.ourBytes) / rounds;
    state.counters["msgpack_bytes"] = static_cast<double>(costs.msgpackBytes) / rounds;
}

void LoginNotices(benchmark::State& state) {
    // The records are filled before compare starts, so filling them is not timed.
    compare(state, filled<CNotifyTutorialStepInfo>(1), filled<CNotifyMoneyInfo>(1), filled<CNotifyBowInfos>(20),
            filled<CNotifyCharacterInfos>(8), filled<CNotifyCostumeInfos>(20), filled<CNotifyExpInfo>(1),
            filled<CNotifyAnimalInfos>(60), filled<CNotifyNickNameInfo>(1), filled<CNotifyVictoryChestInfos>(4),
            filled<CNotifyDuelChestInfo>(1), filled<CNotifyDailyGiftInfos>(4), filled<CNotifyDailyQuestInfos>(6),
            filled<CNotifyQuestPassTierInfos>(30), filled<CNotifyQuestPassSeasonInfo>(1));
}
BENCHMARK(LoginNotices)->UseManualTime();

void RankingPage(benchmark::State& state) {
    CSearchRankingRecordAck page = filled<CSearchRankingRecordAck>(1);
    auto& records = page.RankingRecordSearchResultInfo->RankingRecordInfos;
    // This list lies at depth 2, where Filler makes three elements whatever the list size, so it
    // is set to 100 here. The records are equal, since each comes from a new Filler with the same
    // seed.
    records.assign(100, nullptr);
    for (auto& record : records) record = std::make_shared<CRankingRecordInfo>(filled<CRankingRecordInfo>(1));
    compare(state, page);
}
BENCHMARK(RankingPage)->UseManualTime();

}  // namespace
