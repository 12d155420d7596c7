/*
 * Turns a mesh into one block of bytes and back: a header with the counts, then the corners,
 * polygons, places and faces as raw memory. parse() must read the arrays in the order in which
 * bytes() writes them. It checks the counts against the size before it copies the arrays, and then
 * their content, so that what it returns holds no index out of range.
 */
#include "engine/navigation/NavMeshData.h"

#include <algorithm>
#include <cmath>
#include <cstring>

#include "engine/base/Need.h"

namespace engine {

namespace {

// Copied to the file as it lies in memory, so a changed field changes the format.
struct Header {
    char kind[4] = {'N', 'A', 'V', '1'};
    uint32_t corners = 0, polygons = 0, places = 0, faces = 0;
    Vec3 low, high;
    float cell;
};

template <class T>
void write(std::string& bytes, const T* items, size_t count) {
    bytes.append(reinterpret_cast<const char*>(items), count * sizeof(T));
}

template <class T>
void read(const char*& from, std::vector<T>& items, size_t count) {
    // Reads without a check of its own: parse() has to compare the counts with the size first.
    items.resize(count);
    std::memcpy(static_cast<void*>(items.data()), from, count * sizeof(T));
    from += count * sizeof(T);
}

bool isPlace(Vec3 v) {
    return std::ranges::all_of(&v.x, &v.x + 3, [](float n) { return std::abs(n) < 1e5f; });  // false for NaN
}

void check(const NavMeshData::Polygon& polygon, const Header& header) {
    // Corners behind the first None are ignored, whereas all neighbours are checked.
    const auto* const end = std::find(polygon.corners, std::end(polygon.corners), NavMeshData::None);
    need(end - polygon.corners >= 3, "a polygon has fewer than three corners");
    need(std::all_of(polygon.corners, end, [&](uint16_t corner) { return corner < header.corners; }) &&
             std::ranges::all_of(polygon.neighbours,
                                 [&](uint16_t next) { return next == NavMeshData::None || next < header.polygons; }),
         "a polygon refers to missing corners or neighbours");
}

}  // namespace

std::string NavMeshData::bytes() const {
    Header header;
    header.corners = static_cast<uint32_t>(corners.size() / 2);
    header.polygons = static_cast<uint32_t>(polygons.size());
    header.places = static_cast<uint32_t>(places.size());
    header.faces = static_cast<uint32_t>(faces.size());
    header.low = low, header.high = high, header.cell = cell;
    std::string bytes;
    write(bytes, &header, 1);
    write(bytes, corners.data(), corners.size());
    write(bytes, polygons.data(), polygons.size());
    write(bytes, places.data(), places.size());
    write(bytes, faces.data(), faces.size());
    return bytes;
}

NavMeshData NavMeshData::parse(const std::string& bytes) {
    Header header;
    need(bytes.size() >= sizeof header, "not a navigation mesh");
    std::memcpy(&header, bytes.data(), sizeof header);
    need(std::equal(header.kind, std::end(header.kind), Header().kind), "not a navigation mesh");
    // None must stay free as a mark, so an index of 0xffff may not occur. The limits also keep the
    // sum of the sizes from overflowing, and the exact comparison rejects files that are cut off
    // or have bytes left over.
    need(header.corners < None && header.polygons > 0 && header.polygons < 0x8000 && header.places < 1'000'000 &&
             header.faces > 0 && header.faces < 1'000'000 &&
             bytes.size() == sizeof header + header.corners * 2 * sizeof(uint16_t) + header.polygons * sizeof(Polygon) +
                                 header.places * sizeof(Vec3) + header.faces * sizeof(Face),
         "invalid counts or wrong file size");
    need(isPlace(header.low) && isPlace(header.high) && glm::all(glm::lessThanEqual(header.low, header.high)) &&
             header.cell >= 0.01f && header.cell <= 10,
         "invalid bounds or cell size");

    NavMeshData data;
    data.low = header.low, data.high = header.high, data.cell = header.cell;
    const char* from = bytes.data() + sizeof header;
    read(from, data.corners, header.corners * 2);
    read(from, data.polygons, header.polygons);
    read(from, data.places, header.places);
    read(from, data.faces, header.faces);

    for (const Polygon& polygon : data.polygons) check(polygon, header);
    // Odd entries are z. One cell is tolerated, as the grid need not end exactly at `high`: with
    // 10 m and cells of 0.3 m, 34 lies at 10.2 m and passes, 35 at 10.5 m does not.
    for (size_t i = 0; i < data.corners.size(); ++i)
        need(data.corners[i] * data.cell <= (i % 2 ? data.high.z - data.low.z : data.high.x - data.low.x) + data.cell,
             "a corner is outside the bounds");
    for (const Vec3& place : data.places)
        need(isPlace(place) && glm::all(glm::lessThanEqual(data.low, place)) &&
                 glm::all(glm::lessThanEqual(place, data.high)),
             "a face is outside the bounds");
    // Also rejects a file without places, since there is at least one face.
    for (const Face& face : data.faces)
        need(std::ranges::all_of(face.corners, [&](uint32_t corner) { return corner < header.places; }),
             "a face refers to missing corners");
    return data;
}

}  // namespace engine
