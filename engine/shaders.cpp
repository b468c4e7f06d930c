/*
 * Keeps a fixed table of shader programs, which are found by name or through two fixed accessors.
 * Nothing is compiled until `use` needs a program; `link` then builds it, and does so again
 * whenever the age of the GL context has changed, as the old names mean nothing in a new context.
 * All programs share one vertex shader and one head for the fragment shaders, so they take the
 * same attributes and uniforms. `use` has to come before `setColor`, because uniforms go to the
 * current program.
 */
#include "engine/shaders.h"

#include "engine/canvas.h"
#include "engine/gl_state.h"
#include "framework/log.h"

#include <GLES2/gl2.h>

#include <cstring>

namespace pane {
namespace {

// `u_map` holds the scale in xy and the offset in zw, which take view positions straight to clip
// space without a matrix.
constexpr char kVertexShader[] = R"(
attribute vec2 a_position;
attribute vec2 a_texCoord;
attribute vec4 a_color;
uniform vec4 u_map;
uniform float u_pointSize;
varying mediump vec2 v_texCoord;
varying lowp vec4 v_color;
void main() {
    gl_Position = vec4(a_position * u_map.xy + u_map.zw, 0.0, 1.0);
    gl_PointSize = u_pointSize;
    v_texCoord = a_texCoord;
    v_color = a_color;
})";

// Goes in front of each fragment source, so the extension line stays ahead of all declarations, as
// GLSL demands. `rimmed` looks at the alpha 2.5 pixels away on four sides: if one of them is
// transparent, the light colour replaces the given one. The derivatives turn pixels into texture
// distances, which keeps the rim equally wide at any scale. Without the extension the distances
// are 0, and only the pixel's own alpha counts.
constexpr char kFragmentHead[] = R"(
#extension GL_OES_standard_derivatives : enable
precision mediump float;
uniform sampler2D u_texture;
uniform vec4 u_color;
varying mediump vec2 v_texCoord;
varying lowp vec4 v_color;
float solid(vec2 away) { return texture2D(u_texture, v_texCoord + away).a; }
// The colour, with light along the outline of the drawing.
vec3 rimmed(vec3 color) {
    vec2 right = vec2(0.0), up = vec2(0.0);
#ifdef GL_OES_standard_derivatives
    right = 2.5 * dFdx(v_texCoord);
    up = 2.5 * dFdy(v_texCoord);
#endif
    float inside = min(min(solid(right), solid(-right)), min(solid(up), solid(-up)));
    return mix(vec3(0.66, 0.86, 0.92), color, inside);
}
)";

// The first two entries must stay in place, since `defaultProgram` and `lineProgram` take them by
// index. In the embers, `left` says how far a pixel is from burning away. At alpha 1 it is at
// least 1.26 - 0.96 = 0.30, above the 0.27 where the glow ends, so the drawing is untouched; at
// alpha 0 it is below 0 everywhere and nothing remains. At alpha 0.5, spots with `burnt` above
// 0.625 are gone and those at 0.5 glow fully. The spots follow screen pixels, so they stay put
// while a figure moves.
const Program programs[] = {
    {"ShaderPositionTextureColor",
     "void main() { gl_FragColor = texture2D(u_texture, v_texCoord) * v_color; }"},
    {"ShaderPosition_uColor", "void main() { gl_FragColor = u_color; }"},
    {"ShaderPositionTextureA8Color", R"(
void main() {
    vec3 color = rimmed(v_color.rgb);
    gl_FragColor = vec4(color, solid(vec2(0.0)) * v_color.a);
})"},
    // Like the one above, but the drawing can still be recognised.
    {"ShaderPositionTextureShade", R"(
void main() {
    vec4 texel = texture2D(u_texture, v_texCoord);
    vec3 dim = v_color.rgb + dot(texel.rgb, vec3(0.3, 0.59, 0.11)) * vec3(0.22, 0.34, 0.42);
    float drawn = smoothstep(0.45, 0.95, texel.a); // without the glow around flames
    gl_FragColor = vec4(mix(dim, rimmed(dim), 0.45), drawn * v_color.a);
})"},
    // A figure in the flash of a blow: only its darkest lines remain.
    {"ShaderPositionTextureFlash", R"(
void main() {
    vec4 texel = texture2D(u_texture, v_texCoord);
    float dark = dot(texel.rgb, vec3(0.3, 0.59, 0.11));
    gl_FragColor = vec4(v_color.rgb * smoothstep(-0.25, 0.5, dark), texel.a * v_color.a);
})"},
    // The more transparent, the more of the drawing has burnt away, like paper with glowing edges.
    {"ShaderPositionTextureEmbers", R"(
#ifdef GL_FRAGMENT_PRECISION_HIGH
precision highp float; // with fewer bits, distant pixels would share a place
#endif
float grain(vec2 place) {
    vec2 cell = mod(floor(place), 61.0), next = mod(cell + 1.0, 61.0);
    vec2 part = smoothstep(0.0, 1.0, fract(place));
    vec4 corners = vec4(cell.x, next.x, cell.x, next.x) * 0.3719 +
                   vec4(cell.y, cell.y, next.y, next.y) * 0.6173;
    vec4 value = fract(fract(corners) * (fract(corners * 1.7) + 7.13) * 5.31);
    return mix(mix(value.x, value.y, part.x), mix(value.z, value.w, part.x), part.y);
}
void main() {
    vec4 texel = texture2D(u_texture, v_texCoord);
    // Two sizes of spots, on turned grids, so that no edge follows the rows of pixels.
    float burnt = 0.68 * grain(mat2(0.80, 0.60, -0.60, 0.80) * gl_FragCoord.xy / 24.0) +
                  0.32 * grain(mat2(0.47, -0.88, 0.88, 0.47) * gl_FragCoord.xy / 10.0);
    float left = 1.32 * v_color.a - 0.06 - 0.96 * burnt;
    vec3 glow = mix(vec3(1.0, 0.36, 0.1), vec3(1.0, 0.86, 0.5), smoothstep(0.04, 0.14, left));
    vec3 color = mix(glow, texel.rgb * v_color.rgb, smoothstep(0.12, 0.27, left));
    gl_FragColor = vec4(color, texel.a * smoothstep(0.0, 0.1, left));
})"},
    {"ShaderPositionTextureDot3Color",
     "void main() {"
     "    vec4 texel = texture2D(u_texture, v_texCoord);"
     "    gl_FragColor = vec4(vec3(dot(texel.rgb, v_color.rgb)), texel.a * v_color.a);"
     "}"},
};

// GL joins the sources into one text, in the order given. The compile status isn't queried here: a
// shader with an error makes the program fail to link, which `link` reports.
unsigned compile(unsigned kind, std::initializer_list<const char*> sources) {
    const unsigned shader = glCreateShader(kind);
    glShaderSource(shader, int(sources.size()), sources.begin(), nullptr);
    glCompileShader(shader);
    return shader;
}

} // namespace

const Program* programByName(const char* name) {
    for (const Program& program : programs)
        if (name && std::strcmp(program.name(), name) == 0) return &program;
    return nullptr;
}

const Program& defaultProgram() {
    return programs[0];
}
const Program& lineProgram() {
    return programs[1];
}

void Program::link() const {
    // Forgets the uniform locations and the map along with the old program, so that `use` compares
    // with a fresh state.
    linked_ = {};
    linked_.name = glCreateProgram();
    // Noted even if linking fails below; otherwise each `use` would compile and log again.
    linked_.contextAge = gl::contextAge();
    const unsigned shaders[] = {compile(GL_VERTEX_SHADER, {kVertexShader}),
                                compile(GL_FRAGMENT_SHADER, {kFragmentHead, fragment_})};
    for (const unsigned shader : shaders) {
        glAttachShader(linked_.name, shader);
        glDeleteShader(shader); // the program keeps the shader until it is deleted
    }
    const char* attributes[] = {"a_position", "a_texCoord", "a_color"};
    // Locations only take effect at the next link, so they are bound before it. With the same
    // three numbers in every program, the vertex layout needn't change with the program.
    for (int i = 0; i < 3; ++i) glBindAttribLocation(linked_.name, i, attributes[i]);
    glLinkProgram(linked_.name);

    int linked = 0;
    glGetProgramiv(linked_.name, GL_LINK_STATUS, &linked);
    if (!linked) {
        char reason[512] = "";
        glGetProgramInfoLog(linked_.name, sizeof reason, nullptr, reason);
        PYX::Log("Program %s does not link: %s", name_, reason);
    }
    // A uniform that a program doesn't use has location -1, which GL ignores when it is set. Most
    // of the programs have no use for `u_color`, for example.
    linked_.map = glGetUniformLocation(linked_.name, "u_map");
    linked_.color = glGetUniformLocation(linked_.name, "u_color");
    linked_.pointSize = glGetUniformLocation(linked_.name, "u_pointSize");
}

void Program::use(const ViewMap& map) const {
    if (linked_.contextAge != gl::contextAge()) link();
    // The program must be current before its uniforms are set below.
    gl::useProgram(linked_.name);
    // GL keeps uniforms with each program, so an unchanged map needn't be sent again, even if
    // other programs were used in between. The point size never changes and simply goes along with
    // the map.
    if (linked_.mapped == map) return;
    linked_.mapped = map;
    glUniform4f(linked_.map, map.scaleX, map.scaleY, map.offsetX, map.offsetY);
    glUniform1f(linked_.pointSize, 1);
}

void Program::setColor(Rgba color) const {
    // Bytes become fractions: 255 is 1 and 51 is 0.2.
    glUniform4f(linked_.color, color.r / 255.f, color.g / 255.f, color.b / 255.f, color.a / 255.f);
}

} // namespace pane
