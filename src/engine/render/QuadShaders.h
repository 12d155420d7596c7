/*
 * Draws pictures and glyphs with one program, so that both fit into the same call. The vertex
 * shader divides texels by the size of the texture that isText selects; the fragment shader
 * multiplies the tinted colour by the picture and mask opacity, or by the glyph's coverage. All
 * colours are premultiplied, so a single factor fades colour and opacity together.
 */
#pragma once

// The shaders for the quads of the interface.

namespace engine::QuadShaders {

// The locations have to match describeVertices(). Texel 64 in a texture 256 wide becomes 0.25.
// v_isText is flat and not blended between corners, so all four need the same value.
inline constexpr const char* Vertex = R"(#version 300 es
uniform mat4 u_toFrame;
uniform vec4 u_tint;
uniform sampler2D u_picture;
uniform sampler2D u_glyphs;
layout(location = 0) in vec2 a_position;
layout(location = 1) in vec2 a_texel;
layout(location = 2) in vec4 a_colour;
layout(location = 3) in float a_isText;
out vec2 v_place;
out vec4 v_colour;
flat out float v_isText;
void main() {
    gl_Position = u_toFrame * vec4(a_position, 0.0, 1.0);
    v_place = a_texel / vec2(a_isText > 0.5 ? textureSize(u_glyphs, 0) : textureSize(u_picture, 0));
    v_colour = a_colour * u_tint;
    v_isText = a_isText;
}
)";

// Pictures are mostly drawn a little smaller than they are: the bias of -0.5 keeps them crisp.
inline constexpr const char* Fragment = R"(#version 300 es
precision mediump float;
uniform sampler2D u_picture;
uniform sampler2D u_mask;
uniform sampler2D u_glyphs;
uniform bool u_hasMask;
uniform highp vec2 u_clipCentre;
uniform highp vec2 u_clipHalf;
uniform vec2 u_clipSlope;
in highp vec2 v_place;
in vec4 v_colour;
flat in float v_isText;
out vec4 o_colour;
void main() {
    highp vec2 inside = (u_clipHalf - abs(gl_FragCoord.xy - u_clipCentre)) * u_clipSlope;
    vec4 colour = v_colour * clamp(min(inside.x, inside.y), 0.0, 1.0);
    if (v_isText > 0.5) {
        colour *= texture(u_glyphs, v_place).r;
    } else {
        colour *= texture(u_picture, v_place, -0.5);
        if (u_hasMask) colour *= texture(u_mask, v_place).a;
    }
    o_colour = colour;
}
)";

}  // namespace engine::QuadShaders
