/*
 * Turns the gathered models into a finished frame. SceneRenderer::draw() first plans the draw
 * calls of all cameras and shadow maps and uploads them together, then draws the shadow maps, the
 * cameras with a target, and last those of the screen, which share one ScenePicture. The shaders
 * read one uniform block, filled in `scene` and uploaded before each group of draws, so a step
 * sees whatever earlier steps left in the fields it does not set. A new SceneAir spreads this work
 * over three frames if a recent picture can stay meanwhile.
 */
#include "engine/scene/SceneRenderer.h"

#include <epoxy/gl.h>

#include <cmath>
#include <cstring>
#include <glm/gtc/type_ptr.hpp>

#include "engine/object/World.h"
#include "engine/render/RenderTexture.h"
#include "engine/scene/SceneAir.h"
#include "engine/scene/SceneModels.h"
#include "engine/scene/SceneShaders.h"
#include "engine/scene/SceneShadows.h"

namespace engine {

namespace {

// The list is created on first use, so a pass can be added while the globals of other source files
// are still being initialized, in whatever order that happens.
std::vector<SceneRenderer::Pass>& passes() {
    static std::vector<SceneRenderer::Pass> all;
    return all;
}

// The uniform block "Scene" of the shaders, see SceneShaders.h.
struct SceneBlock {
    // Matched to the shader by position, not by name: toScreen is uView there. With nothing but
    // 4x4 matrices and Vec4, the std140 layout needs no padding; a Vec3 or float member would
    // shift what follows.
    Mat4 toScreen, toShadow;
    Vec4 eyeTime, lightLeaf, discHaze, sunExposure, above, below, hazeCool, hazeWarm, fog, water, mist, glow;
    Vec4 movingPart;
};

// Packs single numbers into the fourth component beside a colour or direction. The matrices,
// eyeTime and movingPart are left alone, as they belong to the view. The source is null for
// portraits and when there is no SceneAir.
void setAir(SceneBlock& block, const Model* source) {
    const auto value = [source](const char* name) { return SceneAir::valueOf(source, name); };
    block.lightLeaf = Vec4(value("light"), value("leafLight").x);
    block.discHaze = Vec4(value("disc"), value("hazePower").x);
    block.sunExposure = Vec4(value("sunColour"), value("exposure").x);
    block.above = Vec4(value("above"), 0);
    block.below = Vec4(value("below"), 0);
    block.hazeCool = Vec4(value("hazeCool"), 0);
    block.hazeWarm = Vec4(value("hazeWarm"), 0);
    block.fog = Vec4(value("fog"), 0);
    block.water = Vec4(value("water"), 0);
    block.mist = Vec4(value("mist"), 0);
    block.glow = Vec4(value("glow"), 0);
}

// "#version" must come first, and the switches must precede the code that tests them. Vertex parts
// are joined in the given order, so each can call functions of those before it, as the main
// functions call place(). The block numbers must match the binding points used for the buffers;
// uploadBlock() uses 0.
Shader makeShader(const char* switches, std::initializer_list<const char*> vertex, const char* fragment) {
    std::string start = std::string("#version 300 es\n") + switches + SceneShaders::Common, text = start;
    for (const char* part : vertex) text += part;
    Shader shader(text.c_str(), (start + fragment).c_str());
    shader.bindBlock("Scene", 0);
    shader.bindBlock("Joints", 1);
    return shader;
}

MeshProgram makeProgram(const std::string& switches, std::initializer_list<const char*> vertex, const char* fragment) {
    return {makeShader(switches.c_str(), vertex, fragment),
            makeShader((switches + "#define SKINNED\n").c_str(), vertex, fragment)};
}

// Looks for the names of software renderers anywhere in the renderer string, so details after the
// name do not matter. If the string is null, the result is Samples.
EdgeSmoothing smoothingOfCard() {
    const auto* name = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
    for (const char* processor : {"llvmpipe", "softpipe", "SwiftShader"})
        if (name && std::strstr(name, processor)) return EdgeSmoothing::Afterwards;
    return EdgeSmoothing::Samples;
}

}  // namespace

struct SceneRenderer::Impl {
    SceneModels models;
    SceneShadows shadows;
    ScenePicture screen, portrait;
    MeshProgram lit, water, sky, glow, cover, outline, depth;
    GpuObject block;
    EdgeSmoothing cardSmoothing{};
    SceneBlock scene;
    Counts counts;

    struct View {
        const Camera* camera;
        Mat4 toScreen;
        Vec3 eye;
        Vec2 size;  // of the picture, in pixels
        SceneModels::Draws draws;
    };
    std::vector<View> views;
    SceneModels::Draws stillShadow, movingShadow;
    bool isShadowOld = true;   // the map of still things must be drawn again
    Ref<const SceneAir> land;  // the SceneAir that is shown or prepared
    uint64_t landStart = 0;    // the frame in which it is first shown
    uint64_t lastShown = 0;    // the latest frame with a picture

    void prepare();
    void uploadBlock();
    void plan(const Rect& screen);
    void drawShadow(SceneModels::Draws draws, bool ofStillThings);
    void drawView(const View& view, bool isPortrait);
    void drawPortrait(const View& view, EdgeSmoothing edges);
    void drawCovered(const View& view);
    void drawOutlines(const View& view);
    void draw(SceneModels::Draws draws, SceneModels::Kind kind, const MeshProgram& program);
    void drawGlow(const View& view);
    bool show(uint32_t target, const Rect& area);
    uint64_t framesUntilShown(const SceneAir* air);
};

SceneRenderer::SceneRenderer() : m_impl(std::make_unique<Impl>()) {}
SceneRenderer::~SceneRenderer() = default;

bool SceneRenderer::addPass(Pass pass) {
    passes().push_back(pass);
    return true;
}

const SceneRenderer::Counts& SceneRenderer::counts() const {
    return m_impl->counts;
}

// Runs at the first picture rather than in the constructor, since it needs a current OpenGL
// context. lit.rigid marks that it is done, so later changes of s_useSmallShadowMap have no
// effect.
void SceneRenderer::Impl::prepare() {
    if (lit.rigid) return;
    shadows.size = s_useSmallShadowMap ? 1024 : 2048;
    using namespace SceneShaders;
    lit = makeProgram("", {CornerPlace, CornerLight, LitVertex}, LitFragment);
    water = makeProgram("#define WATER\n", {CornerPlace, CornerLight, PlainVertex}, PlainFragment);
    sky = makeProgram("", {CornerPlace, CornerLight, PlainVertex}, PlainFragment);
    glow = makeProgram("#define GLOW\n", {CornerPlace, CornerLight, PlainVertex}, PlainFragment);
    cover = makeProgram("#define COVER\n", {CornerPlace, CornerLight, LitVertex}, LitFragment);
    outline = makeProgram("", {CornerPlace, OutlineVertex}, PlainFragment);
    depth = makeProgram("", {CornerPlace, DepthVertex}, DepthFragment);
    // Uniforms stay with their program, so setting them once is enough. These four read the shadow
    // maps, from texture units 0 and 1.
    for (const Shader* shader : {&lit.rigid, &lit.skinned, &cover.rigid, &cover.skinned}) {
        shader->use();
        glUniform1i(shader->uniform("uStill"), 0);
        glUniform1i(shader->uniform("uMoving"), 1);
        glUniform1f(shader->uniform("uTexel"), 1.0f / static_cast<float>(shadows.size));
    }
    GLuint name = 0;
    glGenBuffers(1, &name);
    block = {name, [](uint32_t buffer) { glDeleteBuffers(1, &buffer); }};
    cardSmoothing = smoothingOfCard();
}

void SceneRenderer::Impl::uploadBlock() {
    // This also binds the buffer to the general GL_UNIFORM_BUFFER target, which glBufferData
    // needs. Draw calls issued earlier keep the values they were issued with.
    glBindBufferBase(GL_UNIFORM_BUFFER, 0, block.name());
    glBufferData(GL_UNIFORM_BUFFER, sizeof(scene), &scene, GL_STREAM_DRAW);
}

// Adds to the counts. Passes that write just depth or stencil call models.draw() directly and so
// are not counted.
void SceneRenderer::Impl::draw(SceneModels::Draws draws, SceneModels::Kind kind, const MeshProgram& program) {
    const SceneModels::Counts drawn = models.draw(draws, kind, program);
    counts.triangles += drawn.triangles;
    counts.draws += drawn.draws;
}

void SceneRenderer::Impl::drawShadow(SceneModels::Draws draws, bool ofStillThings) {
    // The depth shader places corners with uView, so the light's projection takes the camera's
    // place here. drawView() and drawGlow() set their own again.
    scene.toScreen = ofStillThings ? shadows.projection() : shadows.movingProjection();
    uploadBlock();
    shadows.begin(ofStillThings);
    counts.shadowTriangles += models.drawShadow(draws, depth).triangles;
    shadows.end();
}

// Draws what a material covers. If it is transparent, only its nearest surface shows, over what is behind the model.
void SceneRenderer::Impl::drawCovered(const View& view) {
    using Kind = SceneModels::Kind;
    draw(view.draws, Kind::Covered, cover);
    // Lays down the nearest depth without colour. The second drawing then passes GL_LEQUAL at that
    // depth alone, which hides the model's own rear surfaces. This needs identical positions from
    // both programs, hence the invariant gl_Position in CornerPlace.
    glColorMask(GL_FALSE, GL_FALSE, GL_FALSE, GL_FALSE);
    models.draw(view.draws, Kind::SeeThrough, depth);
    glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
    glEnable(GL_BLEND);
    // Alpha has its own factors so that a portrait's transparent background gathers coverage:
    // opacity 0.5 over 0 gives 0.5, where GL_SRC_ALPHA would give 0.25.
    glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    draw(view.draws, Kind::SeeThrough, cover);
    glDisable(GL_BLEND);
}

// Marks the shapes in the stencil buffer, then draws them slightly shifted to all sides, but not over the marks.
void SceneRenderer::Impl::drawOutlines(const View& view) {
    using Kind = SceneModels::Kind;
    // Without the depth test, outlines also show through things in front, and the depth buffer
    // stays as it was. The stencil buffer must be 0 beforehand; begin() clears it, and draw() does
    // so between cameras.
    glDisable(GL_DEPTH_TEST);
    glEnable(GL_STENCIL_TEST);
    glColorMask(GL_FALSE, GL_FALSE, GL_FALSE, GL_FALSE);
    glStencilFunc(GL_ALWAYS, 1, 1);
    glStencilOp(GL_KEEP, GL_KEEP, GL_REPLACE);
    models.draw(view.draws, Kind::Outline, depth);
    glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
    glStencilFunc(GL_EQUAL, 0, 1);
    glStencilOp(GL_KEEP, GL_KEEP, GL_KEEP);
    const float width = view.size.y / 300;  // in pixels
    for (int side = 0; side < 8; ++side) {
        const float angle = glm::radians(side * 45.0f);
        // The screen spans 2 units in clip space, hence the factor 2. At 1920 x 1080 the width is
        // 3.6 pixels, so side 0 shifts by 3.6 * 2 / 1920 = 0.00375 in x.
        glVertexAttrib3f(SceneModels::LookAttribute, std::cos(angle) * width * 2 / view.size.x,
                         std::sin(angle) * width * 2 / view.size.y, 0);
        draw(view.draws, Kind::Outline, outline);
    }
    glDisable(GL_STENCIL_TEST);
    glEnable(GL_DEPTH_TEST);
}

// Solid things come first, so that the depth test can drop the sky behind them. See-through models
// follow the sky because they blend with what is already there, and the passes come last, against
// the finished depth.
void SceneRenderer::Impl::drawView(const View& view, bool isPortrait) {
    scene.toScreen = view.toScreen;
    scene.toShadow = isPortrait ? Mat4(0) : shadows.toMap();  // a portrait gets no shadows
    scene.movingPart = isPortrait ? Vec4(0) : shadows.movingPart();
    scene.eyeTime = Vec4(view.eye, gameClock().time);
    uploadBlock();
    shadows.bind();
    glEnable(GL_DEPTH_TEST);
    glDepthFunc(GL_LEQUAL);
    glDepthMask(GL_TRUE);
    glDisable(GL_CULL_FACE);
    glDisable(GL_BLEND);
    using Kind = SceneModels::Kind;
    draw(view.draws, Kind::Lit, lit);
    draw(view.draws, Kind::Water, water);
    draw(view.draws, Kind::Sky, sky);
    drawCovered(view);
    if (models.has(view.draws, Kind::Outline)) drawOutlines(view);
    glDepthMask(GL_FALSE);
    for (const Pass pass : passes()) pass({*view.camera, view.toScreen, view.eye});
    // Must be on again before the next camera, because glClear leaves the depth buffer alone while
    // the mask is off.
    glDepthMask(GL_TRUE);
}

void SceneRenderer::Impl::drawGlow(const View& view) {
    scene.toScreen = view.toScreen;
    scene.eyeTime = Vec4(view.eye, 0);
    uploadBlock();
    glEnable(GL_BLEND);
    // Each colour fills a share of what is missing to white: 0.5 over 0.8 gives 0.5 + 0.8 * 0.5 =
    // 0.9.
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_COLOR);  // never brighter than white
    glDisable(GL_DEPTH_TEST);
    draw(view.draws, SceneModels::Kind::Glow, glow);
    glDisable(GL_BLEND);
}

// Needs setAir() first, because the shadow direction comes from scene.lightLeaf. All ranges are
// planned before the single uploadPlan(), and nothing may be drawn from them earlier. Layers seen
// only by cameras with a target are left out of the moving shadows, since portraits show none.
void SceneRenderer::Impl::plan(const Rect& screen) {
    models.startPlan();
    views.clear();
    uint32_t seen = 0;
    for (const Camera* camera : Camera::allByDepth()) {
        const RenderTexture* const target = camera->target.get();
        const Vec2 size = target ? Vec2(target->width(), target->height()) : screen.size();
        View view{camera, camera->projection(size.x / size.y) * camera->view(), camera->object().position(), size, {}};
        view.draws = models.plan(view.toScreen, view.eye, camera->cullingMask);
        views.push_back(view);
        if (!target) seen |= camera->cullingMask;
    }
    isShadowOld |= shadows.setLight(Vec3(scene.lightLeaf));
    stillShadow = isShadowOld ? models.planShadow(shadows.projection(), ~0u, true) : SceneModels::Draws{};
    SceneModels::Area area;
    for (const View& view : views)
        if (!view.camera->target) models.addMoving(view.toScreen, view.camera->cullingMask, shadows.toMap(), area);
    shadows.setMovingPart(area.low, area.high);
    movingShadow = models.planShadow(shadows.movingProjection(), seen, false);
    models.uploadPlan();
}

// Draws what a camera with a target sees, always in clear light from behind the camera's shoulder.
void SceneRenderer::Impl::drawPortrait(const View& view, EdgeSmoothing edges) {
    setAir(scene, nullptr);
    // Turns a direction fixed to the camera into the world. The last 0 removes the light that
    // shines through leaves. draw() has to call setAir() again after the portraits, because this
    // overwrites the land's light.
    scene.lightLeaf = Vec4(view.camera->object().rotation() * glm::normalize(Vec3(-0.5f, 0.7f, -0.7f)), 0);
    portrait.begin(view.size, edges, Vec4(0));
    drawView(view, true);
    view.camera->target->draw([this, &view] {
        // The target binds a framebuffer of its own before this runs, so its name is asked for
        // here.
        GLint frame = 0;
        glGetIntegerv(GL_FRAMEBUFFER_BINDING, &frame);
        portrait.show(static_cast<uint32_t>(frame), {0, 0, view.size.x, view.size.y});
    });
}

bool SceneRenderer::Impl::show(uint32_t target, const Rect& area) {
    screen.show(target, area);
    lastShown = gameClock().frame;
    glBindVertexArray(0);
    return true;
}

// Returns the number of frames until a new land can be shown. Creating it, drawing its shadows and showing it take a
// frame each, because together they would cause a hitch. Meanwhile the former picture stays, if there is one.
uint64_t SceneRenderer::Impl::framesUntilShown(const SceneAir* air) {
    // If the last picture is from frame 99 and a new land appears in frame 100, landStart is 102
    // and frames 100, 101 and 102 return 2, 1 and 0. show() keeps lastShown current during the
    // wait, so yet another land starts a new wait. After a gap without pictures the former one is
    // out of date, and the result is 0 at once.
    const uint64_t now = gameClock().frame;
    if (air && land != air) {
        const bool hasFormer = lastShown > 0 && now <= lastShown + 1;
        land = air;
        landStart = hasFormer ? now + 2 : now;
    }
    return landStart > now ? landStart - now : 0;
}

bool SceneRenderer::draw(const Rect& screen) {
    Impl& self = *m_impl;
    self.isShadowOld |= self.models.gather();  // also without cameras: it releases a ground that is gone
    if (Camera::allByDepth().empty()) return false;
    GLint frame = 0;
    Vec4 background;  // the haze; without a SceneAir the colour with which the screen was cleared
    glGetIntegerv(GL_FRAMEBUFFER_BINDING, &frame);
    glGetFloatv(GL_COLOR_CLEAR_VALUE, glm::value_ptr(background));

    self.prepare();
    self.counts = {};
    const auto target = static_cast<GLuint>(frame);
    const SceneAir* const air = SceneAir::current();
    const uint64_t wait = self.framesUntilShown(air);
    // Nothing is planned in this frame, but isShadowOld keeps a change reported by gather() until
    // the still map is drawn.
    if (wait == 2) return self.show(target, screen);
    setAir(self.scene, air ? air->source() : nullptr);
    if (air) background = Vec4(Vec3(self.scene.hazeCool), 1);
    self.plan(screen);
    if (self.isShadowOld) self.drawShadow(self.stillShadow, true);
    self.isShadowOld = false;
    if (wait == 1) return self.show(target, screen);
    self.drawShadow(self.movingShadow, false);

    const EdgeSmoothing edges = smoothing.value_or(self.cardSmoothing);
    const Impl::View* first = nullptr;
    // Portraits use framebuffers of their own, so they are finished before the screen's picture is
    // bound by begin().
    for (const Impl::View& view : self.views)
        if (view.camera->target) self.drawPortrait(view, edges);
    setAir(self.scene, air ? air->source() : nullptr);
    for (const Impl::View& view : self.views) {
        if (view.camera->target) continue;
        if (first) {
            // Later cameras draw over the colours of the earlier ones, but are not hidden by their
            // depth.
            glClear(GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
        } else {
            self.screen.begin(screen.size(), edges, background);
            first = &view;
        }
        self.drawView(view, false);
        if (first == &view) self.drawGlow(view);  // the sun must not shine through what later cameras draw
    }
    if (first) return self.show(target, screen);
    glBindFramebuffer(GL_FRAMEBUFFER, target);  // a portrait's frame buffer may still be bound
    glBindVertexArray(0);
    return false;
}

}  // namespace engine
