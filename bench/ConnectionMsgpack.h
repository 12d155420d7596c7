/*
 * Specialises the pack and convert adaptors of msgpack-cxx for records, enums, DateTime and
 * OrderedMap. The two directions mirror each other: forEachField visits the fields in the same
 * order for writing and reading, so position alone ties a value to its field. Each field goes back
 * to the library, which picks the adaptor for its type, and so records can nest. The
 * specialisations must be visible before code that packs or converts such a type.
 */
#pragma once

// Lets msgpack-cxx read and write our records (structs with FIELDS) in its usual form: an array of the field values.

#define MSGPACK_NO_BOOST
#include <msgpack.hpp>

#include "engine/base/DateTime.h"
#include "engine/base/Fields.h"
#include "engine/base/OrderedMap.h"

namespace msgpack {
// The adaptors have to stand in the library's own versioned namespace, because a template can only
// be specialised in a namespace that encloses it.
MSGPACK_API_VERSION_NAMESPACE(MSGPACK_DEFAULT_API_NS) {
    namespace adaptor {

    template <class T>
    struct pack<T, std::enable_if_t<engine::HasFields<T>>> {
        template <class Stream>
        packer<Stream>& operator()(packer<Stream>& out, const T& record) const {
            out.pack_array(engine::fieldCount<T>());
            engine::forEachField(record, [&](std::string_view, const auto& field) { out.pack(field); });
            return out;
        }
    };
    template <class T>
    struct convert<T, std::enable_if_t<engine::HasFields<T>>> {
        const msgpack::object& operator()(const msgpack::object& in, T& record) const {
            // The count must match exactly: four values for a record of five fields throw before
            // any field is changed. This also keeps the pointer below from running past the array.
            if (in.type != type::ARRAY || static_cast<int>(in.via.array.size) != engine::fieldCount<T>())
                throw type_error();
            const msgpack::object* next = in.via.array.ptr;
            engine::forEachField(record, [&](std::string_view, auto& field) { (next++)->convert(field); });
            return in;
        }
    };

    template <class T>
    struct pack<T, std::enable_if_t<std::is_enum_v<T>>> {
        template <class Stream>
        packer<Stream>& operator()(packer<Stream>& out, T value) const {
            return out.pack(static_cast<std::underlying_type_t<T>>(value));
        }
    };
    template <class T>
    struct convert<T, std::enable_if_t<std::is_enum_v<T>>> {
        const msgpack::object& operator()(const msgpack::object& in, T& value) const {
            // A value that is no integer or does not fit the underlying type throws, but a number
            // without an enumerator is accepted.
            value = static_cast<T>(in.as<std::underlying_type_t<T>>());
            return in;
        }
    };

    template <>
    struct pack<engine::DateTime> {
        template <class Stream>
        packer<Stream>& operator()(packer<Stream>& out, engine::DateTime time) const {
            return out.pack(time.ticks);
        }
    };
    template <>
    struct convert<engine::DateTime> {
        const msgpack::object& operator()(const msgpack::object& in, engine::DateTime& time) const {
            in.convert(time.ticks);
            return in;
        }
    };

    template <class K, class V>
    struct pack<engine::OrderedMap<K, V>> {
        template <class Stream>
        packer<Stream>& operator()(packer<Stream>& out, const engine::OrderedMap<K, V>& map) const {
            out.pack_map(static_cast<uint32_t>(map.size()));
            for (const auto& [key, value] : map) out.pack(key).pack(value);
            return out;
        }
    };
    template <class K, class V>
    struct convert<engine::OrderedMap<K, V>> {
        const msgpack::object& operator()(const msgpack::object& in, engine::OrderedMap<K, V>& map) const {
            if (in.type != type::MAP) throw type_error();
            // The map is not cleared first, so entries it already holds stay.
            for (uint32_t i = 0; i < in.via.map.size; ++i)
                in.via.map.ptr[i].val.convert(map[in.via.map.ptr[i].key.as<K>()]);
            return in;
        }
    };

    }  // namespace adaptor
}  // MSGPACK_API_VERSION_NAMESPACE
}  // namespace msgpack
