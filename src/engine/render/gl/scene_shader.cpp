/*
 * Turns the features of a material into a compiled program. FeaturesOf packs what a material's
 * shader and current look need into bits. With uses these bits as the key of its cache, and to
 * choose which #ifdef parts of the two GLSL sources are compiled. The vertex shader places the
 * instances and computes light, snow and fog per vertex, so that the fragment shader only combines
 * interpolated values with textures. Both read the block `Frame`, which has the layout of
 * SceneShader::Frame.
 */
#include "engine/render/gl/scene_shader.h"
#include "engine/render/material.h"
#include <string>

namespace gfx {
// The members must have the same order and types as those of SceneShader::Frame, because std140
// fixes their offsets. lamps[16] holds MostLamps times two vectors. The sizes agree: 64 + 112 +
// 256 + 16 + 28 = 476 bytes, which alignas(16) rounds up to 480 in the struct.
static const char* const frameBlock = R"(
layout(std140) uniform Frame {
    mat4 viewProjection;
    vec4 eye, sunDirection, sun, sky, equator, ground, fogColor, lamps[16];
    vec2 wind, shadowFall;
    float tremblingAmplitude, tremblingPhase, fogStart, fogLength, fogDensity;
    int fogMode, lampCount;
};
)";
// iRow0 to iRow2 are the rows of the instance's matrix, so iRow1.w is the height of the object's
// origin. Swaying grows with the height above it and leaves the foot in place: at height 2 without
// trembling, a vertex moves by wind * 2 * 0.1. Snow changes vColor before the light is multiplied
// in, otherwise it would stay bright in the dark. Fog mode 1 is linear: depth 20 with start 10 and
// length 40 gives 0.25. Modes 2 and 3 use the exponents 1 and 2.
static const char* const sceneVertexShader = R"(
layout(location = 0) in vec3 aPosition;
layout(location = 1) in vec3 aNormal;
layout(location = 2) in vec2 aUv;
layout(location = 3) in vec4 aColor;
layout(location = 4) in vec4 iRow0;
layout(location = 5) in vec4 iRow1;
layout(location = 6) in vec4 iRow2;
layout(location = 7) in vec4 iColor;
layout(location = 8) in vec4 iUvTransform;
uniform vec4 uRim, uSkin, uHalfOffsets;
uniform float uSnow;
out vec2 vUv; out vec4 vColor; out float vFog;
#if defined(CELL_MAP) || defined(CLIP_X)
out vec2 vWorldXZ;
#endif

void main() {
    vec4 local = vec4(aPosition, 1.0);
    vec3 position = vec3(dot(iRow0, local), dot(iRow1, local), dot(iRow2, local)); // in the world
#ifdef SWAYS
    float height = max(position.y - iRow1.w, 0.0);
    float trembling = tremblingAmplitude * sin(tremblingPhase + position.x + 0.6 * position.z);
    position.xz += wind * height * (0.05 * height + 0.1 * trembling);
#endif
#ifdef SHADOW
    position.y = iRow1.w + iRow1.y * aPosition.y; // the shadow stays flat on the ground, even if its object leans
    // Moves the vertices on the side away from the sun, by aUv.x per unit of shadowFall. The others stay at the object's
    // foot. The transition is steep, because a vertex that moved only halfway would dent the outline.
    vec3 outwards = normalize(vec3(dot(iRow0.xyz, aNormal), dot(iRow1.xyz, aNormal), dot(iRow2.xyz, aNormal)));
    float weight = clamp(8.0 * dot(outwards.xz, shadowFall) / max(length(shadowFall), 1e-4), 0.0, 1.0);
    position.xz += shadowFall * weight * aUv.x * length(vec3(iRow0.x, iRow1.x, iRow2.x));
    position += 0.08 * normalize(eye.xyz - position); // towards the camera, otherwise paths would hide the shadow
#endif
    gl_Position = viewProjection * vec4(position, 1.0);
#if defined(CELL_MAP) || defined(CLIP_X)
    vWorldXZ = position.xz;
#endif
    vColor = aColor * iColor;
    // In opaque materials, for which uSkin.a is 1, vertices with alpha 0 get the skin colour.
    if (uSkin.a > 0.5) vColor = vec4(vColor.rgb * mix(uSkin.rgb, vec3(1.0), aColor.a), iColor.a);
#ifdef LIT
    vec3 normal = normalize(vec3(dot(iRow0.xyz, aNormal), dot(iRow1.xyz, aNormal), dot(iRow2.xyz, aNormal)));
    vec3 light = mix(equator.rgb, normal.y > 0.0 ? sky.rgb : ground.rgb, abs(normal.y));
#ifdef SOFT
    light = mix(light, sky.rgb, 0.5) + sun.rgb * (0.42 + 0.3 * dot(normal, sunDirection.xyz));
#else
    // This loop runs at most once. It replaces an `if`, because without a graphics card, the body of an `if` takes time
    // even when the condition is false.
    for (float snow = uSnow; snow > 0.0; snow = 0.0) {
        // Snow covers grass completely, but the colours of paths and red roofs remain visible.
        float cover = 0.6 + clamp(2.0 * (vColor.g - vColor.r), 0.0, 0.4);
        vColor.rgb = mix(vColor.rgb, vec3(0.97, 0.98, 1.0) * iColor.rgb, snow * cover * smoothstep(0.2, 0.6, normal.y));
    }
    light += sun.rgb * max(dot(normal, sunDirection.xyz), 0.0);
#endif
    for (int i = 0; i < lampCount; ++i) {
        // Each lamp has two elements: its position with 1 / range, and its colour. In an array of structs, the index
        // would be `i` itself. Drivers would then unroll the loop, and it would take just as long without any lamps.
        vec4 lamp = lamps[2 * i];
        vec3 toLamp = lamp.xyz - position;
        float closeness = max(1.0 - length(toLamp) * lamp.w, 0.0);
        light += lamps[2 * i + 1].rgb * closeness * closeness * max(dot(normal, normalize(toLamp)), 0.0);
    }
    vColor.rgb *= light;
#ifdef RIM
    float edge = 1.0 - max(dot(normal, normalize(eye.xyz - position)), 0.0);
    vColor.rgb += uRim.rgb * uRim.a * edge * edge;
#endif
#endif
    float depth = gl_Position.w;
    if (fogMode == 0) vFog = 0.0;
    else if (fogMode == 1) vFog = clamp((depth - fogStart) / fogLength, 0.0, 1.0);
    else vFog = 1.0 - exp(-pow(max(depth, 0.0) * fogDensity, float(fogMode - 1))); // exponential or exponential squared
#ifdef TEXTURED
    // The halves can be moved separately, because in the texture of a face they contain the eyes and the mouth.
    vUv = aUv * iUvTransform.xy + iUvTransform.zw + (aUv.x < 0.5 ? uHalfOffsets.xy : uHalfOffsets.zw);
    vUv.y = 1.0 - vUv.y; // the first row of a texture is its top row
#endif
})";
// The centre of the cell map lies at the world's origin, and cells are centred on whole
// coordinates: in a map 64 cells wide, x = -3.4 is rounded to -3 and reads column 29. Positions
// outside the map get the nearest cell at its border. The cutoff is tested after all factors are
// multiplied in, so the alpha of vertices, cells and texture counts. Fog comes last and leaves
// alpha unchanged.
static const char* const sceneFragmentShader = R"(
in vec2 vUv; in vec4 vColor; in float vFog;
uniform sampler2D uTexture; uniform float uCutoff;
#if defined(CELL_MAP) || defined(CLIP_X)
in vec2 vWorldXZ;
uniform sampler2D uCellMap; uniform vec4 uXRange;
#endif
out vec4 oColor;
void main() {
    oColor = vColor;
#ifdef CLIP_X
    if (vWorldXZ.x < uXRange.x || vWorldXZ.x > uXRange.y) discard;
#endif
#ifdef CELL_MAP
    ivec2 cells = textureSize(uCellMap, 0);
    oColor *= texelFetch(uCellMap, clamp(ivec2(floor(vWorldXZ + 0.5)) + cells / 2, ivec2(0), cells - 1), 0);
#endif
#ifdef TEXTURED
    oColor *= texture(uTexture, vUv);
#endif
#ifdef CUTOFF
    if (oColor.a < uCutoff) discard;
#endif
    oColor.rgb = mix(oColor.rgb, fogColor.rgb, vFog);
})";

// Materials with equal results share a program. For example, a lit material with a texture and a
// cutoff gives 2 + 1 + 128 = 131.
int SceneShader::FeaturesOf(const Material& material) {
    const Shader& shader = material.GetShader();
    auto& look = material.CurrentLook();
    int features = shader.unlit ? 0 : Lit;
    if (shader.sways) features |= Sways;
    if (look.texture) features |= Textured;
    // Without a texture the cutoff is ignored, so the program contains no alpha test.
    if (look.texture && look.cutoff > 0) features |= Cutoff;
    if (look.rim.a > 0 || shader.soft) features |= Rim; // characters (soft) always have it, because they light up often
    if (shader.soft) features |= Soft;
    if (shader.shadow) features |= Shadow;
    if (look.cellMap) features |= CellMap;
    // A range whose ends are equal means that nothing is clipped.
    if (look.xRange.x != look.xRange.y) features |= ClipX;
    return features;
}

// Compiles a program when its features are first requested. The returned reference stays valid as
// long as this SceneShader, because a std::map doesn't move its elements when others are added.
const Program& SceneShader::With(int features) {
    auto known = programs_.find(features);
    if (known != programs_.end()) return known->second;
    std::string head;
    // A new feature must be added here too. Otherwise its bit would lead to a separate program
    // with the same code as before.
    for (auto [feature, name] : {std::pair(Textured, "TEXTURED"), std::pair(Lit, "LIT"), std::pair(Rim, "RIM"),
             std::pair(Sways, "SWAYS"), std::pair(CellMap, "CELL_MAP"), std::pair(ClipX, "CLIP_X"),
             std::pair(Soft, "SOFT"), std::pair(Cutoff, "CUTOFF"), std::pair(Shadow, "SHADOW")})
        if (features & feature) head += std::string("#define ") + name + "\n";
    // The #define lines come before the sources, because #ifdef only sees what was defined above
    // it.
    head += frameBlock;
    return programs_.try_emplace(features, (head + sceneVertexShader).c_str(), (head + sceneFragmentShader).c_str())
        .first->second;
}
}
