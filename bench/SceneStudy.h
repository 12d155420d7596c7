/*
 * Draws a copy of all models that are shown when it is constructed. The constructor puts their
 * vertices into one buffer and notes for each mesh its range there and the places where it stands.
 * draw() then renders the shadow maps and the picture, pass by pass: lookThrough() uploads the
 * shader block and sets the culling planes, and drawMesh() uploads the matrices of the visible
 * places and draws them with one instanced call. These steps share m_block, m_planes and the
 * buffers bound at the start of draw(), so their order matters. An OpenGL context and a current
 * SceneAir must exist before construction.
 */
#pragma once

// A minimal renderer for the picture of a hunting ground; SceneBench compares the engine with it. It uses the engine's
// shaders, shadow maps and edge smoothing, but no scene objects, joints or materials: all vertices lie in one buffer,
// and skinned meshes are posed only once.

#include <epoxy/gl.h>

#include <map>
#include <string>
#include <vector>

#include "engine/model/ModelView.h"
#include "engine/render/Camera.h"
#include "engine/scene/SceneAir.h"
#include "engine/scene/ScenePicture.h"
#include "engine/scene/SceneShaders.h"
#include "engine/scene/SceneShadows.h"

namespace engine {

class SceneStudy {
public:
    // Copies everything that is shown at this moment.
    SceneStudy() {
        std::vector<ModelVertex> corners;
        for (const ModelView* view : ModelView::shown()) add(*view, corners);
        makeBuffers(corners);
        readAir(SceneAir::current()->source());
        m_shadows.size = 2048;
        // glUniform changes the program in use, so use() has to come first. The program keeps both
        // values, which is why draw() never sets them again.
        m_lit.use();
        glUniform1i(m_lit.uniform("uMoving"), 1);
        glUniform1f(m_lit.uniform("uTexel"), 1.0f / float(m_shadows.size));
    }

    // `turn` places the archer, who turns with the camera.
    void draw(const Camera& camera, const Mat4& turn, const Rect& screen, EdgeSmoothing smoothing) {
        // GLM stores matrices by columns. Transposed, the first three vectors in memory are the
        // rows that the vertex attributes read.
        m_turn = glm::transpose(turn);
        glBindVertexArray(m_layout);
        // The uploads in drawMesh() and lookThrough() go to whatever is bound here.
        // glBindBufferBase also sets the general binding that glBufferData uses.
        glBindBuffer(GL_ARRAY_BUFFER, m_placeBuffer);
        glBindBufferBase(GL_UNIFORM_BUFFER, 0, m_blockBuffer);
        // The shadows of still things are drawn again only when setLight() returns true, those of
        // moving things for every picture.
        if (m_shadows.setLight(Vec3(m_block.air[0]))) drawShadow(true);
        drawShadow(false);

        m_picture.begin(screen.size(), smoothing, Vec4(0));
        m_shadows.bind();
        m_block.toShadow = m_shadows.toMap();
        m_block.movingPart = m_shadows.movingPart();
        // These fields must be filled before lookThrough(), which uploads the whole block.
        // drawAll() also reads the eye position from it.
        m_block.eyeTime = Vec4(camera.object().position(), 0);
        lookThrough(camera.projection(screen.width / screen.height) * camera.view());
        drawAll("lit", m_lit);
        drawAll("water", m_water);
        drawAll("unlit", m_sky);
        glEnable(GL_BLEND);
        // Adds light without passing 1: a glow of 0.5 over 0.5 gives 0.5 + 0.5 * (1 - 0.5) = 0.75.
        // It is drawn last and without depth test, so it lies over everything.
        glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_COLOR);
        glDisable(GL_DEPTH_TEST);
        drawAll("glow", m_glow);
        glDisable(GL_BLEND);
        m_picture.show(0, screen);
    }

private:
    // The matrix is stored transposed, ready for upload; center and radius form the sphere in
    // world space that is tested against the view.
    struct Place {
        Mat4 rows;
        Vec3 center;
        float radius;
    };
    struct Mesh {
        // Refers to the characters without copying them, so the text it was made from has to
        // outlive the study.
        std::string_view material;
        int first, count;
        bool castsShadow, isStill, isArcher;
        std::vector<Place> places;
    };
    // Holds only matrices and four-part vectors, so it has no gaps: 2 * 64 + 13 * 16 = 336 bytes.
    struct Block {  // as in the shaders
        Mat4 toScreen, toShadow;
        Vec4 eyeTime, air[11], movingPart;
    };

    void add(const ModelView& view, std::vector<ModelVertex>& corners) {
        const Model& model = *view.model;
        const ModelView::Sphere bounds = view.bounds();
        std::map<int, size_t> made;  // by mesh; the ground shows some meshes in many places
        for (size_t i = 0; i < model.nodes.size(); ++i) {
            const ModelNode& node = model.nodes[i];
            if (node.mesh < 0 || node.isHidden) continue;
            const ModelMesh& mesh = model.meshes[size_t(node.mesh)];
            // The size is the index that the mesh gets if it is new. A mesh used by three nodes
            // thus yields one entry in m_meshes with three places.
            const auto [known, isNew] = made.try_emplace(node.mesh, m_meshes.size());
            if (isNew) {
                m_meshes.push_back({mesh.material, int(corners.size()), int(mesh.vertices.size()),
                                    node.layer != "GroundObject", view.isStatic, view.object().name == "Player"});
                for (const ModelVertex& corner : mesh.vertices)
                    corners.push_back(mesh.isSkinned ? skinned(corner, view) : corner);
            }
            const Mat4 place = view.object().worldMatrix() * view.nodeMatrices()[i];
            // Skinned vertices are already in world space and need no further matrix. For the
            // others the radius grows with the length of the matrix's first column, which fits
            // uniform scaling: scale 2 turns 1.5 into 3.
            m_meshes[known->second].places.push_back(mesh.isSkinned ? Place{Mat4(1), bounds.center, bounds.radius}
                                                                    : Place{glm::transpose(place),
                                                                            Vec3(place * Vec4(mesh.center, 1)),
                                                                            mesh.radius * glm::length(Vec3(place[0]))});
        }
    }

    // Moves a skinned vertex to where its joints are now.
    static ModelVertex skinned(ModelVertex corner, const ModelView& view) {
        // Blends the matrices of four joints by weights stored as bytes: 255, 0, 0, 0 takes the
        // first joint alone, 128 and 127 mix two almost equally.
        Mat4 place(0);
        for (int k = 0; k < 4; ++k) {
            const ModelJoint& joint = view.model->joints[corner.joints[k]];
            place +=
                view.nodeMatrices()[size_t(joint.node)] * joint.inverseBindMatrix * (float(corner.weights[k]) / 255);
        }
        place = view.object().worldMatrix() * place;
        const Vec3 normal = glm::mat3(place) * Vec3(corner.normal[0], corner.normal[1], corner.normal[2]);
        for (int axis = 0; axis < 3; ++axis) corner.normal[axis] = int8_t(normal[axis]);
        corner.position = Vec3(place * Vec4(corner.position, 1));
        return corner;
    }

    void makeBuffers(const std::vector<ModelVertex>& corners) {
        glGenVertexArrays(1, &m_layout);
        glBindVertexArray(m_layout);
        for (GLuint* buffer : {&m_cornerBuffer, &m_placeBuffer, &m_blockBuffer}) glGenBuffers(1, buffer);
        glBindBuffer(GL_ARRAY_BUFFER, m_cornerBuffer);
        glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(corners.size() * sizeof(ModelVertex)), corners.data(), GL_STATIC_DRAW);
        // GL_TRUE scales integers to the unit range, so a normal byte of 127 and a colour part of
        // 65535 both arrive as 1. Floats are unaffected.
        const auto attribute = [](GLuint index, GLint parts, GLenum type, size_t stride, size_t at) {
            glEnableVertexAttribArray(index);
            glVertexAttribPointer(index, parts, type, GL_TRUE, GLsizei(stride), reinterpret_cast<void*>(at));
        };
        attribute(0, 3, GL_FLOAT, sizeof(ModelVertex), offsetof(ModelVertex, position));
        attribute(1, 4, GL_BYTE, sizeof(ModelVertex), offsetof(ModelVertex, normal));
        attribute(2, 4, GL_UNSIGNED_SHORT, sizeof(ModelVertex), offsetof(ModelVertex, color));
        // An attribute remembers the buffer bound when its pointer is set, so the switch must come
        // between the two groups.
        glBindBuffer(GL_ARRAY_BUFFER, m_placeBuffer);
        // Attributes 3 to 5 read the rows at bytes 0, 16 and 32 of each 64-byte matrix and advance
        // once per instance. The last row is skipped, being 0 0 0 1 for a placement.
        for (GLuint row = 0; row < 3; ++row) {
            attribute(3 + row, 4, GL_FLOAT, sizeof(Mat4), row * sizeof(Vec4));
            glVertexAttribDivisor(3 + row, 1);
        }
    }

    void readAir(const Model* ground) {
        size_t i = 0;
        for (const char* name :
             {"light", "disc", "sunColour", "above", "below", "hazeCool", "hazeWarm", "fog", "water", "mist", "glow"})
            m_block.air[i++] = Vec4(SceneAir::valueOf(ground, name), 0);
        // The three single numbers go into the unused w of the first three entries. This has to
        // follow the loop above, which writes 0 there.
        i = 0;
        for (const char* name : {"leafLight", "hazePower", "exposure"})
            m_block.air[i++].w = SceneAir::valueOf(ground, name).x;
    }

    static Shader shader(const char* switches, const char* vertex, const char* fragment) {
        using namespace SceneShaders;
        // GLSL wants the version first, and the switches must precede the code that tests them.
        const std::string start = std::string("#version 300 es\n") + switches + Common;
        Shader made((start + CornerPlace + CornerLight + vertex).c_str(), (start + fragment).c_str());
        made.bindBlock("Scene", 0);
        return made;
    }

    // Must run before any drawMesh() of a pass, since it sets the planes used there. A shadow pass
    // leaves those of the light, so draw() calls it again for the camera.
    void lookThrough(const Mat4& toScreen) {
        m_block.toScreen = toScreen;
        m_planes = Camera::planesOf(toScreen);
        glBufferData(GL_UNIFORM_BUFFER, sizeof m_block, &m_block, GL_STREAM_DRAW);
    }

    void drawShadow(bool ofStillThings) {
        m_shadows.begin(ofStillThings);
        lookThrough(m_shadows.projection());
        m_depth.use();
        for (const Mesh& mesh : m_meshes)
            if (mesh.material == "lit" && mesh.castsShadow && mesh.isStill == ofStillThings) drawMesh(mesh, Vec3(0));
        m_shadows.end();
    }

    void drawAll(std::string_view material, const Shader& shader) {
        shader.use();
        const bool isFar = material == "unlit" || material == "glow";  // moves with the camera
        for (const Mesh& mesh : m_meshes)
            if (mesh.material == material) drawMesh(mesh, isFar ? Vec3(m_block.eyeTime) : Vec3(0));
    }

    // `moved` shifts only the sphere for culling; the uploaded matrices stay as they are. The
    // archer's stored matrix is replaced by m_turn, which fits skinned vertices only if the pivot
    // was unturned when they were copied.
    void drawMesh(const Mesh& mesh, Vec3 moved) {
        m_seen.clear();
        for (const Place& place : mesh.places)
            if (Camera::isInside(m_planes, place.center + moved, place.radius))
                m_seen.push_back(mesh.isArcher ? m_turn : place.rows);
        if (m_seen.empty()) return;
        // Replaces the whole content, and draws already issued keep the former one. With 40 of 300
        // places visible, 40 * 64 = 2560 bytes go up.
        glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(m_seen.size() * sizeof(Mat4)), m_seen.data(), GL_STREAM_DRAW);
        glDrawArraysInstanced(GL_TRIANGLES, mesh.first, mesh.count, GLsizei(m_seen.size()));
    }

    // These initialisers compile the shaders before the constructor's body runs, so the context
    // must already be current.
    Shader m_lit = shader("", SceneShaders::LitVertex, SceneShaders::LitFragment);
    Shader m_water = shader("#define WATER\n", SceneShaders::PlainVertex, SceneShaders::PlainFragment);
    Shader m_sky = shader("", SceneShaders::PlainVertex, SceneShaders::PlainFragment);
    Shader m_glow = shader("#define GLOW\n", SceneShaders::PlainVertex, SceneShaders::PlainFragment);
    Shader m_depth = shader("", SceneShaders::DepthVertex, SceneShaders::DepthFragment);
    SceneShadows m_shadows;
    ScenePicture m_picture;
    GLuint m_layout = 0, m_cornerBuffer = 0, m_placeBuffer = 0, m_blockBuffer = 0;  // freed with the window
    std::vector<Mesh> m_meshes;
    // Kept between calls so that its memory is reused.
    std::vector<Mat4> m_seen;
    Block m_block;
    Camera::Planes m_planes;
    Mat4 m_turn{1};
};

}  // namespace engine
