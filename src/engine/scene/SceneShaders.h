/*
 * GLSL parts that are joined into programs: Common declares the uniforms, CornerPlace provides
 * place(), CornerLight provides the light and haze functions, and a part with main() ends each
 * stage. For models, the vertex stage computes one colour in shade and one in sun, already graded
 * and hazed, and the fragment stage mixes them by the two shadow maps. The macros SKINNED, COVER,
 * WATER and GLOW choose variants at compile time. PictureVertex and SmoothFragment stand apart:
 * they smooth a finished picture and use neither Common nor the other parts.
 */
#pragma once

// GLSL of the 3D scene; the code that uses it puts "#version" and #defines in front. Light is computed at the corners
// of faces, which is enough for small flat ones. Computed for each pixel, a whole frame took 1.6 times as long.

namespace engine::SceneShaders {

// Must match SceneBlock in SceneRenderer.cpp.
inline constexpr char Common[] = R"(
precision highp float;
layout(std140) uniform Scene {
    mat4 uView, uShadow;
    vec4 uEyeTime, uLightLeaf, uDiscHaze, uSunExposure, uAbove, uBelow, uHazeCool, uHazeWarm, uFog, uWater, uMist, uGlow;
    vec4 uMovingPart;
};
)";

// The world position of a corner: from the place of its whole mesh, or from the joints that it follows.
inline constexpr char CornerPlace[] = R"(
invariant gl_Position;  // some shapes are drawn twice, the first time for their depth alone
layout(location = 0) in vec3 aPosition;
layout(location = 1) in vec4 aNormal;
layout(location = 2) in vec4 aColour;
#ifdef SKINNED
layout(location = 6) in uvec4 aJoints;
layout(location = 7) in vec4 aWeights;
layout(std140) uniform Joints { vec4 uJoints[384]; };
#define ROW(i) (uJoints[aJoints.x * 3u + i] * aWeights.x + uJoints[aJoints.y * 3u + i] * aWeights.y + \
                uJoints[aJoints.z * 3u + i] * aWeights.z + uJoints[aJoints.w * 3u + i] * aWeights.w)
#else
layout(location = 3) in vec4 aRow0;
layout(location = 4) in vec4 aRow1;
layout(location = 5) in vec4 aRow2;
#endif
vec3 place(out vec3 normal) {
#ifdef SKINNED
    vec4 row0 = ROW(0u), row1 = ROW(1u), row2 = ROW(2u);
#else
    vec4 row0 = aRow0, row1 = aRow1, row2 = aRow2;
#endif
    vec4 l = vec4(aPosition, 1.0);
    normal = vec3(dot(row0.xyz, aNormal.xyz), dot(row1.xyz, aNormal.xyz), dot(row2.xyz, aNormal.xyz));
    return vec3(dot(row0, l), dot(row1, l), dot(row2, l));
}
)";

inline constexpr char CornerLight[] = R"(
vec3 grade(vec3 c) {
    c = 1.0 - exp(-c * uSunExposure.w);
    return pow(c, vec3(1.0 / 2.2));
}
vec4 haze(vec3 p) {
    vec3 v = p - uEyeTime.xyz;
    float d = length(v);
    float f = min(1.0 - exp(-pow(d * uFog.x, uFog.y)), uFog.z);
    float m = uMist.x * smoothstep(8.0, 45.0, d) * exp(-max(p.y - uMist.y, 0.0) / uMist.z);  // mist lies in the hollows
    f = 1.0 - (1.0 - f) * (1.0 - m);
    return vec4(mix(uHazeCool.rgb, uHazeWarm.rgb, pow(max(dot(v / d, uDiscHaze.xyz), 0.0), uDiscHaze.w)), f);
}
void light(vec3 albedo, float leaf, vec3 n, vec3 p, out vec3 shade, out vec3 lit) {
    vec3 v = normalize(p - uEyeTime.xyz);
    float ndl = dot(n, uLightLeaf.xyz);
    float sun = mix(max(ndl, 0.0), max(ndl * 0.55 + 0.45, 0.0), leaf * 0.8);
    float through = leaf * uLightLeaf.w * pow(max(dot(v, uLightLeaf.xyz) * 0.5 + 0.5, 0.0), 4.0);
    vec3 sky = mix(uBelow.rgb, uAbove.rgb, n.y * 0.5 + 0.5);
    vec3 full = albedo * uSunExposure.rgb * (sun + through * 0.6);
    // What turns away from the sun gets its leaf light with or without a shadow: no seams where the shadow map starts.
    shade = albedo * sky + full * (1.0 - smoothstep(0.0, 0.25, ndl)) * leaf;
    lit = max(shade, albedo * sky + full);
}
)";

// The shadow is looked up 0.02 away from the surface along the normal, so that a face does not
// shadow itself. Haze is mixed in after grade(), so its colours are display values. The cover
// colour is raised to 2.2 first because grade() undoes that. With aLook.y at 0, vShade and vLit
// are both the plain cover colour, and neither shadow nor haze shows. With aLook.z at 1, a surface
// facing the eye keeps a quarter of its opacity, and one seen edge-on keeps all of it.
inline constexpr char LitVertex[] = R"(
out vec3 vShadow, vShade, vLit;
#ifdef COVER  // a material in place of the model's own look
layout(location = 8) in vec4 aCover;
layout(location = 9) in vec3 aLook;  // x: replaces the model's colour, not a tint; y: lit; z: clear but at the rims
out float vOpacity;
#endif
void main() {
    vec3 n, p = place(n);
    n = normalize(n);
    vec3 albedo = aColour.rgb;
#ifdef COVER
    vec3 cover = pow(aCover.rgb, vec3(2.2));
    albedo = mix(albedo * cover, cover, aLook.x);
#endif
    gl_Position = uView * vec4(p, 1.0);
    vShadow = (uShadow * vec4(p + n * 0.02, 1.0)).xyz;
    vec3 shade, lit;
    light(albedo, aColour.a, n, p, shade, lit);
    vec4 h = haze(p);
    vShade = mix(grade(shade), h.rgb, h.a);
    vLit = mix(grade(lit), h.rgb, h.a);
#ifdef COVER
    vShade = mix(aCover.rgb, vShade, aLook.y);
    vLit = mix(aCover.rgb, vLit, aLook.y);
    vOpacity = aCover.a * mix(1.0, 1.0 - 0.75 * abs(dot(n, normalize(p - uEyeTime.xyz))), aLook.z);
#endif
}
)";

inline constexpr char LitFragment[] = R"(
precision highp sampler2DShadow;
uniform sampler2DShadow uStill, uMoving;
uniform float uTexel;
in vec3 vShadow, vShade, vLit;
out vec4 colour;
#ifdef COVER
in float vOpacity;
#else
const float vOpacity = 1.0;
#endif
void main() {
    float s = texture(uStill, vShadow + vec3(-0.9, -0.4, 0) * uTexel) + texture(uStill, vShadow + vec3(0.4, -0.9, 0) * uTexel) +
              texture(uStill, vShadow + vec3(0.9, 0.4, 0) * uTexel) + texture(uStill, vShadow + vec3(-0.4, 0.9, 0) * uTexel);
    colour = vec4(mix(vShade, vLit, min(s * 0.25, texture(uMoving, vec3(vShadow.xy * uMovingPart.x + uMovingPart.yz, vShadow.z)))), vOpacity);
}
)";

// Water, sky and glow: the final colours are computed at the corners, without shadows. Sky and glow move with the
// camera.
inline constexpr char PlainVertex[] = R"(
out vec3 vColour;
void main() {
    vec3 unused, p = place(unused);
#ifdef WATER
    gl_Position = uView * vec4(p, 1.0);
    vec3 v = normalize(p - uEyeTime.xyz);
    // every facet rocks a little, by a phase of its own
    float a = aColour.a * 40.0 + uEyeTime.w * 1.7;
    vec3 n = normalize(vec3(-0.12 * sin(a), 1.0, 0.12 * cos(a * 1.3)));
    vec3 r = reflect(v, n);
    float fresnel = 0.06 + 0.50 * pow(1.0 - max(dot(-v, n), 0.0), 4.0);
    vec3 sky = mix(uHazeCool.rgb, uHazeWarm.rgb, pow(max(dot(r, uDiscHaze.xyz), 0.0), uDiscHaze.w)) *
               (1.0 - 0.5 * clamp(r.y * 1.8, 0.0, 1.0));
    // the sun's glitter on the water: only some facets reflect it
    float glitter = pow(max(dot(normalize(r.xz), normalize(uDiscHaze.xz)), 0.0), 90.0) * (0.25 + 0.75 * step(0.1, sin(a * 2.1)));
    vec4 h = haze(p);
    vColour = mix(mix(uWater.rgb, sky, fresnel * 0.9), h.rgb, h.a * 0.8) + (uHazeWarm.rgb - 0.25) * glitter * 0.6;
#else
    gl_Position = uView * vec4(p + uEyeTime.xyz, 1.0);
#ifdef GLOW
    vColour = uGlow.rgb * aColour.a;
#else
    vColour = pow(aColour.rgb, vec3(1.0 / 2.2));
#endif
#endif
}
)";
// Shared by water, sky, glow and outlines. Their vertex shaders must deliver vColour ready for
// display, since nothing is graded here.
inline constexpr char PlainFragment[] = R"(
in vec3 vColour;
out vec4 colour;
void main() { colour = vec4(vColour, 1.0); }
)";

// Serves the shadow maps as well as the depth and stencil steps in the camera's view. Its position
// must be computed exactly as in LitVertex, or parts of see-through models would fail the depth
// test when drawn the second time.
inline constexpr char DepthVertex[] = R"(
void main() {
    vec3 unused;
    gl_Position = uView * vec4(place(unused), 1.0);
}
)";
// Depth and stencil are written without any help from the shader. The colour would be undefined,
// so drawCovered() and drawOutlines() switch off colour writes while they use it.
inline constexpr char DepthFragment[] = "void main() {}";

// The same shape, shifted a little by aAside.
inline constexpr char OutlineVertex[] = R"(
layout(location = 8) in vec4 aCover;
layout(location = 9) in vec3 aAside;
out vec3 vColour;
void main() {
    vec3 unused;
    gl_Position = uView * vec4(place(unused), 1.0);
    gl_Position.xy += aAside.xy * gl_Position.w;
    vColour = aCover.rgb;
}
)";

// Builds one triangle from the vertex numbers, without any vertex buffer. Vertices 0, 1 and 2 get
// vAt (0,0), (2,0) and (0,2) and land at (-1,-1), (3,-1) and (-1,3). This covers the whole
// viewport, within which vAt runs from 0 to 1.
inline constexpr char PictureVertex[] = R"(
out vec2 vAt;
void main() {
    vAt = vec2(gl_VertexID & 1, gl_VertexID >> 1) * 2.0;
    gl_Position = vec4(vAt * 2.0 - 1.0, 0, 1);
}
)";
// Softens edges along their own direction.
inline constexpr char SmoothFragment[] = R"(
uniform sampler2D uPicture;
uniform vec2 uPixel;
in vec2 vAt;
out vec4 colour;
void main() {
    vec4 c = texture(uPicture, vAt);
    const vec4 w = vec4(0.3, 0.6, 0.1, 1.0);
    float nw = dot(texture(uPicture, vAt + vec2(-0.5, 0.5) * uPixel), w), ne = dot(texture(uPicture, vAt + vec2(0.5, 0.5) * uPixel), w);
    float sw = dot(texture(uPicture, vAt + vec2(-0.5, -0.5) * uPixel), w), se = dot(texture(uPicture, vAt + vec2(0.5, -0.5) * uPixel), w);
    float lo = min(min(nw, ne), min(sw, se)), hi = max(max(nw, ne), max(sw, se));
    if (hi - lo > 0.04) {
        vec2 d = vec2(sw + se - nw - ne, nw + sw - ne - se);
        d = clamp(d / (min(abs(d.x), abs(d.y)) + 0.02), -6.0, 6.0) * uPixel;
        vec4 a = 0.5 * (texture(uPicture, vAt - d / 6.0) + texture(uPicture, vAt + d / 6.0));
        vec4 b = 0.5 * a + 0.25 * (texture(uPicture, vAt - d * 0.5) + texture(uPicture, vAt + d * 0.5));
        float l = dot(b, w);
        c = l < lo || l > hi ? a : b;
    }
    colour = c;
}
)";

}  // namespace engine::SceneShaders
