/*
 * Loads a ground's model, bakes a navigation mesh from it and reads three preset documents into
 * plain structs. The constructor does all of this, and the model has to come first because the
 * mesh is baked from it. Afterwards the public members are there to be read, nearestCourse picks a
 * way to flee, and distanceToGround compares a place with the triangles of the model rather than
 * with the baked mesh.
 */
#pragma once

// A shipped hunting ground and the places in its presets where animals appear, wander and flee.

#include "engine/base/Files.h"
#include "engine/base/Json.h"
#include "engine/base/Letters.h"
#include "engine/navigation/NavMesh.h"

namespace engine {

class HuntingGround {
public:
    // The extents are half sizes: the box reaches from center - extents to center + extents.
    struct Area {
        Vec3 center, extents;
    };
    struct Home {
        std::string name;
        Vec3 place;
        Area around;              // the animal appears somewhere in it
        std::vector<Area> walks;  // relative to where it appeared
    };
    // A quadratic curve that leaves start in the direction of bend and arrives at end, without
    // touching bend unless the three lie in line.
    struct Course {
        Vec3 start, bend, end;
        // Takes 0 to 5. at(0) is start and at(5) is end; at(2) has t = 0.4 and mixes 0.36 start +
        // 0.48 bend + 0.16 end.
        Vec3 at(int fifths) const {
            const float t = static_cast<float>(fifths) / 5;
            return (1 - t) * (1 - t) * start + 2 * t * (1 - t) * bend + t * t * end;
        }
    };
    struct Preset {
        std::vector<Home> homes;
        std::vector<Course> courses;

        // Compares only where courses start, not how near they pass. There must be at least one
        // course, since the result of the search is dereferenced.
        const Course& nearestCourse(Vec3 from) const {
            return *std::ranges::min_element(courses, {},
                                             [&](const Course& c) { return horizontalDistance(c.start, from); });
        }
    };

    explicit HuntingGround(const std::string& name) {
        // Folders are in lower case while file names keep their capitals: MapLake is read from
        // maplake/MapLake_hunt.glb and maplakepreset/MapLakePreset1.obj.json.
        const std::string key = lowerCase(name);
        const fs::path bundles = fs::path(SOURCE_DIR) / "content/bundles";
        model = Model::parse(readFile(bundles / key / (name + "_hunt.glb")).value(), name);
        mesh = NavMesh::parse(NavMesh::bake(*model), name);
        for (const char* number : {"1", "2", "3"})
            addPreset(
                parseJson(readFile(bundles / (key + "preset") / (name + "Preset" + number + ".obj.json")).value()));
    }

    static float horizontalDistance(Vec3 a, Vec3 b) { return glm::distance(Vec2(a.x, a.z), Vec2(b.x, b.z)); }

    // How far a place is above or below the ground that the player sees.
    float distanceToGround(Vec3 at) const {
        const auto ground = static_cast<size_t>(model->findNode("ground"));
        const ModelMesh& mesh = model->meshes[static_cast<size_t>(model->nodes[ground].mesh)];
        // Stays at 1000 when no triangle lies above or below the place, so such a place fails any
        // sensible limit.
        float nearest = 1000;
        for (size_t i = 0; i < mesh.vertices.size(); i += 3) {
            const Vec3 a = mesh.vertices[i].position, b = mesh.vertices[i + 1].position - a,
                       c = mesh.vertices[i + 2].position - a, p = at - a;
            // Solves p = u * b + v * c in x and z. With b = (4, 1, 0), c = (0, 0, 4) and p = (1,
            // 2, 1), size is 16, u and v are 0.25, the surface is at 0.25 and the distance is
            // 1.75. For an upright triangle size is 0, and the comparisons below reject the
            // infinite or undefined u and v.
            const float size = b.x * c.z - b.z * c.x;
            const float u = (p.x * c.z - p.z * c.x) / size, v = (b.x * p.z - b.z * p.x) / size;
            if (u >= -1e-4f && v >= -1e-4f && u + v <= 1.0001f)
                nearest = std::min(nearest, std::abs(p.y - u * b.y - v * c.y));
        }
        return nearest;
    }

    std::shared_ptr<Model> model;
    std::shared_ptr<NavMesh> mesh;
    std::vector<Preset> presets;

private:
    static Vec3 vector(const json::value& numbers) {
        return {numbers.at(0).to_number<float>(), numbers.at(1).to_number<float>(), numbers.at(2).to_number<float>()};
    }
    static Area area(const json::value& box) { return {vector(box.at("center")), vector(box.at("extents"))}; }
    // The result points into the document, which must outlive its use.
    static const json::array& childrenOf(const json::value& object, std::string_view name) {
        for (const json::value& child : object.at("children").as_array())
            if (child.at("name").as_string() == name) return child.at("children").as_array();
        throw std::runtime_error("no object " + std::string(name));
    }

    void addPreset(const json::value& document) {
        Preset& preset = presets.emplace_back();
        for (const json::value& course : childrenOf(document, "Courses")) {
            // The first child is the start, and its own first child gives the bend relative to it.
            // The second child is the end.
            const json::value &first = course.at("children").at(0), &last = course.at("children").at(1);
            const Vec3 start = vector(first.at("pos"));
            preset.courses.push_back(
                {start, start + vector(first.at("children").at(0).at("pos")), vector(last.at("pos"))});
        }
        for (const json::value& home : childrenOf(document, "Spawns")) {
            // A spawn with children is only a group, and its children are the homes.
            if (!home.as_object().contains("children"))
                addHome(preset, home);
            else
                for (const json::value& tutorialHome : home.at("children").as_array()) addHome(preset, tutorialHome);
        }
    }

    static void addHome(Preset& preset, const json::value& object) {
        const json::value& data = object.at("components").at(0).at("data");
        Home& home = preset.homes.emplace_back();
        home.name = object.at("name").as_string();
        home.place = vector(object.at("pos"));
        home.around = area(data.at("m_WalkBounds"));
        for (const json::value& zone : data.at("m_listWalkIdles").as_array())
            home.walks.push_back(area(zone.at("IdlwWalkBounds")));
    }
};

}  // namespace engine
