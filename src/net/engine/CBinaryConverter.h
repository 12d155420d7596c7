#pragma once

// Converts records with FIELDS to payload bytes and back: the fields in their order, little-endian, without names.
//
//   bool, integers, floats, enumerations   their own width
//   DateTime                               its ticks, 8 bytes
//   std::optional<value>                   flag byte (1 = none), then the value
//   std::shared_ptr<record>                flag byte (1 = null), then the fields
//   std::string                            int32 byte count, then UTF-8
//   std::vector, OrderedMap                int32 count, then the elements
//
// Received payloads are not trusted. When a payload ends early, the remaining fields keep their defaults, since peers
// of other versions may know fewer fields. Impossible counts, dates outside the calendar, infinite numbers, too many
// records and records nested too deeply make the whole record fail.

#include <bit>
#include <cmath>
#include <cstring>
#include <limits>
#include <memory>
#include <optional>
#include <stdexcept>
#include <type_traits>

#include "engine/base/DateTime.h"
#include "engine/base/Fields.h"
#include "engine/base/OrderedMap.h"
#include "net/engine/Bytes.h"

namespace archery {

using namespace engine;

static_assert(std::endian::native == std::endian::little, "records are copied as they lie in memory");

namespace wire {

constexpr int MaxDepth = 32;        // records inside records
constexpr int MaxRecords = 20'000;  // in one message; storing N records takes up to N * N comparisons

struct BadRecord : std::runtime_error {
    using std::runtime_error::runtime_error;
};

template <class T>
inline constexpr bool isPlain = std::is_arithmetic_v<T> || std::is_enum_v<T> || std::is_same_v<T, DateTime>;

// ---- sizes: known before writing, so that a record is written into one exact buffer

template <class T>
struct Format;  // types without a specialization cannot be sent

template <class T>
requires isPlain<T>
struct Format<T> {
    static constexpr size_t MinSize = sizeof(T);
    static constexpr size_t size(const T&) { return sizeof(T); }
    static void write(uint8_t*& out, const T& value) {
        std::memcpy(out, &value, sizeof(T));
        out += sizeof(T);
    }
    template <class Reader>
    static void read(Reader& in, T& value) {
        if constexpr (std::is_same_v<T, bool>) {
            value = in.template read<uint8_t>() != 0;
        } else if constexpr (std::is_same_v<T, DateTime>) {
            value.ticks = in.template read<int64_t>();
            if (value.ticks < 0 || value.ticks > DateTime::MaxTicks) throw BadRecord("date out of range");
        } else {
            value = in.template read<T>();
            if constexpr (std::is_floating_point_v<T>)
                if (!std::isfinite(value)) throw BadRecord("number is not finite");
        }
    }
};

template <class T>
size_t sizeOf(const T& value) {
    return Format<T>::size(value);
}
template <class T>
void write(uint8_t*& out, const T& value) {
    Format<T>::write(out, value);
}

// ---- reading

class Reader {
public:
    explicit Reader(ByteView bytes) : m_at(bytes.data()), m_end(bytes.data() + bytes.size()) {}

    size_t left() const { return static_cast<size_t>(m_end - m_at); }

    // Returns the next value, or 0 when the payload ends before it. Then all later values are 0, too.
    template <class T>
    T read() {
        T value{};
        if (left() < sizeof(T)) {
            m_at = m_end;
            return value;
        }
        std::memcpy(&value, m_at, sizeof(T));
        m_at += sizeof(T);
        return value;
    }

    const uint8_t* readBytes(size_t count) {
        const uint8_t* start = m_at;
        m_at += count;
        return start;
    }

    // False when the flag says "none" or is missing.
    bool readPresence() { return left() > 0 && read<uint8_t>() != 1; }

    size_t readCount(size_t minElementSize) {
        const auto count = read<int32_t>();
        if (count < 0 || static_cast<size_t>(count) > left() / minElementSize) throw BadRecord("invalid element count");
        return static_cast<size_t>(count);
    }

    template <class Record>
    void readFields(Record& record) {
        if (++m_depth > MaxDepth) throw BadRecord("records nested too deeply");
        if (++m_records > MaxRecords) throw BadRecord("too many records");
        forEachField(record, [this](std::string_view, auto& field) {
            Format<std::remove_reference_t<decltype(field)>>::read(*this, field);
        });
        --m_depth;
    }

    // A string that is cut off is read as empty, and so is everything after it.
    void readText(std::string& text) {
        const auto count = read<int32_t>();
        text.clear();
        if (count <= 0) return;
        if (static_cast<size_t>(count) > left())
            m_at = m_end;
        else
            text.assign(reinterpret_cast<const char*>(readBytes(static_cast<size_t>(count))),
                        static_cast<size_t>(count));
    }

private:
    const uint8_t* m_at;
    const uint8_t* m_end;
    int m_depth = 0;
    int m_records = 0;
};

inline void writeCount(uint8_t*& out, size_t count) {
    if (count > static_cast<size_t>(std::numeric_limits<int32_t>::max())) throw BadRecord("too many elements");
    write(out, static_cast<int32_t>(count));
}

template <>
struct Format<std::string> {
    static constexpr size_t MinSize = 4;
    static size_t size(const std::string& text) { return 4 + text.size(); }
    static void write(uint8_t*& out, const std::string& text) {
        writeCount(out, text.size());
        if (!text.empty()) std::memcpy(out, text.data(), text.size());
        out += text.size();
    }
    static void read(Reader& in, std::string& text) { in.readText(text); }
};

template <class T>
struct Format<std::optional<T>> {
    static_assert(isPlain<T>, "nullable records are shared_ptr, texts and lists have no null");
    static constexpr size_t MinSize = 1;
    static size_t size(const std::optional<T>& value) { return value ? 1 + sizeof(T) : 1; }
    static void write(uint8_t*& out, const std::optional<T>& value) {
        wire::write(out, static_cast<uint8_t>(!value));
        if (value) wire::write(out, *value);
    }
    static void read(Reader& in, std::optional<T>& value) {
        value.reset();
        if (in.readPresence()) Format<T>::read(in, value.emplace());
    }
};

template <HasFields T>
size_t sizeOfFields(const T& record) {
    size_t sum = 0;
    forEachField(record, [&](std::string_view, const auto& field) { sum += sizeOf(field); });
    return sum;
}
template <HasFields T>
void writeFields(uint8_t*& out, const T& record) {
    forEachField(record, [&](std::string_view, const auto& field) { write(out, field); });
}

template <class T>
struct Format<std::shared_ptr<T>> {
    static constexpr size_t MinSize = 1;
    static size_t size(const std::shared_ptr<T>& record) { return record ? 1 + sizeOfFields(*record) : 1; }
    static void write(uint8_t*& out, const std::shared_ptr<T>& record) {
        wire::write(out, static_cast<uint8_t>(!record));
        if (record) writeFields(out, *record);
    }
    static void read(Reader& in, std::shared_ptr<T>& record) {
        record.reset();
        if (!in.readPresence()) return;
        record = std::make_shared<T>();
        in.readFields(*record);
    }
};

template <class T>
struct Format<std::vector<T>> {
    static constexpr size_t MinSize = 4;
    static constexpr bool IsBlock = isPlain<T> && !std::is_same_v<T, DateTime>;
    static_assert(!std::is_same_v<T, bool>, "lists of bool are not supported");

    static size_t size(const std::vector<T>& list) {
        if constexpr (isPlain<T>) return 4 + list.size() * sizeof(T);
        size_t sum = 4;
        for (const T& element : list) sum += sizeOf(element);
        return sum;
    }
    static void write(uint8_t*& out, const std::vector<T>& list) {
        writeCount(out, list.size());
        if constexpr (IsBlock) {
            if (!list.empty()) std::memcpy(out, list.data(), list.size() * sizeof(T));
            out += list.size() * sizeof(T);
        } else {
            for (const T& element : list) wire::write(out, element);
        }
    }
    static void read(Reader& in, std::vector<T>& list) {
        const size_t count = in.readCount(Format<T>::MinSize);
        list.clear();
        list.resize(count);
        if constexpr (IsBlock) {
            if (count > 0) std::memcpy(list.data(), in.readBytes(count * sizeof(T)), count * sizeof(T));
        } else {
            for (T& element : list) Format<T>::read(in, element);
        }
    }
};

template <class K, class V>
struct Format<OrderedMap<K, V>> {
    static constexpr size_t MinSize = 4;
    static size_t size(const OrderedMap<K, V>& map) {
        size_t sum = 4;
        for (const auto& [key, value] : map) sum += sizeOf(key) + sizeOf(value);
        return sum;
    }
    static void write(uint8_t*& out, const OrderedMap<K, V>& map) {
        writeCount(out, map.size());
        for (const auto& [key, value] : map) {
            wire::write(out, key);
            wire::write(out, value);
        }
    }
    static void read(Reader& in, OrderedMap<K, V>& map) {
        const size_t count = in.readCount(Format<K>::MinSize + Format<V>::MinSize);
        map.clear();
        map.reserve(count);
        for (size_t i = 0; i < count; ++i) {
            K key{};
            Format<K>::read(in, key);
            Format<V>::read(in, map[key]);
        }
    }
};

[[noreturn]] void throwDeserializeError(const std::type_info& type, std::string_view reason);

}  // namespace wire

// The payload of a whole message: a flag byte (0, a message is never null) and the record's fields.
class CBinaryConverter {
public:
    template <HasFields Record>
    static size_t Size(const Record& record) {
        return 1 + wire::sizeOfFields(record);
    }

    // Writes exactly Size(record) bytes.
    template <HasFields Record>
    static void Write(const Record& record, uint8_t* out) {
        *out++ = 0;
        wire::writeFields(out, record);
    }

    template <HasFields Record>
    static Bytes Serialize(const Record& record) {
        Bytes bytes(Size(record));
        Write(record, bytes.data());
        return bytes;
    }

    // Returns null when the payload is empty or marked as null. Throws a runtime_error for an invalid payload.
    template <HasFields Record>
    static std::shared_ptr<Record> Deserialize(ByteView payload) {
        try {
            wire::Reader in(payload);
            std::shared_ptr<Record> record;
            wire::Format<std::shared_ptr<Record>>::read(in, record);
            return record;
        } catch (const wire::BadRecord& error) {
            wire::throwDeserializeError(typeid(Record), error.what());
        }
    }
};

}  // namespace archery
