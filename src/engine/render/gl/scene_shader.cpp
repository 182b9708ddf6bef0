#include "engine/render/gl/scene_shader.h"
#include "engine/render/material.h"
#include <string>

namespace gfx {
static const char* const frameBlock = R"(
layout(std140) uniform Frame {
    mat4 viewProjection;
    vec4 eye, sunDirection, sun, sky, equator, ground, fogColor, lamps[16];
    vec2 wind, shadowFall;
    float tremblingAmplitude, tremblingPhase, fogStart, fogLength, fogDensity;
    int fogMode, lampCount;
};
)";
static const char* const sceneVertexShader = R"(
layout(location = 0) in vec3 aPlace;
layout(location = 1) in vec3 aNormal;
layout(location = 2) in vec2 aUv;
layout(location = 3) in vec4 aColor;
layout(location = 4) in vec4 iRow0;
layout(location = 5) in vec4 iRow1;
layout(location = 6) in vec4 iRow2;
layout(location = 7) in vec4 iColor;
layout(location = 8) in vec4 iPicture;
uniform vec4 uRim, uSkin, uHalves;
uniform float uSnow;
out vec2 vUv; out vec4 vColor; out float vFog;
#if defined(CELL_MAP) || defined(CLIP_X)
out vec2 vGround;
#endif

void main() {
    vec4 p = vec4(aPlace, 1.0);
    vec3 place = vec3(dot(iRow0, p), dot(iRow1, p), dot(iRow2, p));
#ifdef SWAYS
    float height = max(place.y - iRow1.w, 0.0);
    float trembling = tremblingAmplitude * sin(tremblingPhase + place.x + 0.6 * place.z);
    place.xz += wind * height * (0.05 * height + 0.1 * trembling);
#endif
#ifdef FALLS
    place.y = iRow1.w + iRow1.y * aPlace.y; // it stays flat on the ground while its thing leans over
    vec3 outwards = normalize(vec3(dot(iRow0.xyz, aNormal), dot(iRow1.xyz, aNormal), dot(iRow2.xyz, aNormal)));
    // Nearly all or nothing: the outline would get a dent where it follows by half.
    float follows = clamp(8.0 * dot(outwards.xz, shadowFall) / max(length(shadowFall), 1e-4), 0.0, 1.0);
    place.xz += shadowFall * follows * aUv.x * length(vec3(iRow0.x, iRow1.x, iRow2.x));
    place += 0.08 * normalize(eye.xyz - place); // it also falls on paths
#endif
    gl_Position = viewProjection * vec4(place, 1.0);
#if defined(CELL_MAP) || defined(CLIP_X)
    vGround = place.xz;
#endif
    vColor = aColor * iColor;
    if (uSkin.a > 0.5) vColor = vec4(vColor.rgb * mix(uSkin.rgb, vec3(1.0), aColor.a), iColor.a);
#ifdef LIT
    vec3 normal = normalize(vec3(dot(iRow0.xyz, aNormal), dot(iRow1.xyz, aNormal), dot(iRow2.xyz, aNormal)));
    vec3 light = mix(equator.rgb, normal.y > 0.0 ? sky.rgb : ground.rgb, abs(normal.y));
#ifdef SOFT
    light = mix(light, sky.rgb, 0.5) + sun.rgb * (0.42 + 0.3 * dot(normal, sunDirection.xyz));
#else
    for (float snow = uSnow; snow > 0.0; snow = 0.0) { // without a graphics card an `if` costs as much as its body
        float lies = 0.6 + clamp(2.0 * (vColor.g - vColor.r), 0.0, 0.4); // all on grass; paths and red roofs still show
        vColor.rgb = mix(vColor.rgb, vec3(0.97, 0.98, 1.0) * iColor.rgb, snow * lies * smoothstep(0.2, 0.6, normal.y));
    }
    light += sun.rgb * max(dot(normal, sunDirection.xyz), 0.0);
#endif
    for (int i = 0; i < lampCount; ++i) {
        vec4 lamp = lamps[2 * i]; // lamps[i] alone would have drivers unroll the loop, which then costs as much by day
        vec3 way = lamp.xyz - place;
        float near = max(1.0 - length(way) * lamp.w, 0.0);
        light += lamps[2 * i + 1].rgb * near * near * max(dot(normal, normalize(way)), 0.0);
    }
    vColor.rgb *= light;
#ifdef RIM
    float edge = 1.0 - max(dot(normal, normalize(eye.xyz - place)), 0.0);
    vColor.rgb += uRim.rgb * uRim.a * edge * edge;
#endif
#endif
    float depth = gl_Position.w;
    if (fogMode == 0) vFog = 0.0;
    else if (fogMode == 1) vFog = clamp((depth - fogStart) / fogLength, 0.0, 1.0);
    else vFog = 1.0 - exp(-pow(max(depth, 0.0) * fogDensity, float(fogMode - 1))); // exponential, or that squared
#ifdef PICTURED
    vUv = aUv * iPicture.xy + iPicture.zw + (aUv.x < 0.5 ? uHalves.xy : uHalves.zw);
    vUv.y = 1.0 - vUv.y; // pictures begin at the top
#endif
})";
static const char* const sceneFragmentShader = R"(
in vec2 vUv; in vec4 vColor; in float vFog;
uniform sampler2D uPicture; uniform float uCutoff;
#if defined(CELL_MAP) || defined(CLIP_X)
in vec2 vGround;
uniform sampler2D uCellMap; uniform vec4 uXRange;
#endif
out vec4 oColor;
void main() {
    oColor = vColor;
#ifdef CLIP_X
    if (vGround.x < uXRange.x || vGround.x > uXRange.y) discard;
#endif
#ifdef CELL_MAP
    ivec2 cells = textureSize(uCellMap, 0);
    oColor *= texelFetch(uCellMap, clamp(ivec2(floor(vGround + 0.5)) + cells / 2, ivec2(0), cells - 1), 0);
#endif
#ifdef PICTURED
    oColor *= texture(uPicture, vUv);
#endif
#ifdef CUTOFF
    if (oColor.a < uCutoff) discard;
#endif
    oColor.rgb = mix(oColor.rgb, fogColor.rgb, vFog);
})";

int SceneShader::FeaturesOf(const Material& material) {
    const Shader& shader = material.GetShader();
    auto& look = material.CurrentLook();
    int features = shader.unlit ? 0 : Lit;
    if (shader.sways) features |= Sways;
    if (look.texture) features |= Pictured;
    if (look.texture && look.cutoff > 0) features |= Cutoff;
    if (look.rim.a > 0 || shader.soft) features |= Rim; // faces (soft) always have it, because they light up often
    if (shader.soft) features |= Soft;
    if (shader.shadow) features |= Falls;
    if (look.cellMap) features |= CellMap;
    if (look.xRange.x != look.xRange.y) features |= ClipX;
    return features;
}

const Program& SceneShader::With(int features) {
    auto known = programs_.find(features);
    if (known != programs_.end()) return known->second;
    std::string head;
    for (auto [feature, name] : {std::pair(Pictured, "PICTURED"), std::pair(Lit, "LIT"), std::pair(Rim, "RIM"),
             std::pair(Sways, "SWAYS"), std::pair(CellMap, "CELL_MAP"), std::pair(ClipX, "CLIP_X"),
             std::pair(Soft, "SOFT"), std::pair(Cutoff, "CUTOFF"), std::pair(Falls, "FALLS")})
        if (features & feature) head += std::string("#define ") + name + "\n";
    head += frameBlock;
    return programs_.try_emplace(features, (head + sceneVertexShader).c_str(), (head + sceneFragmentShader).c_str())
        .first->second;
}
}
