#pragma once
#include "engine/render/shader.h"
#include "engine/render/shader_values.h"

// Defines what a surface looks like: a shader, and values for it. In the scene, only these values have an effect:
//   _MainTex                  the texture, with its offset and scale; _SpeedX and _SpeedY scroll it
//   _ExprTex, _SecondaryTex   replace that texture: the expressions of a face, a player's head
//   _UVOffset                 shifts the texture's left half (the eyes) by x, y and its right half (the mouth) by z, w
//   _OccupantTex              tints the cells of the world: pixel At(width / 2 + x, height / 2 + z) is cell x, z
//   _Color, _Alpha, _Share    the colour, and two factors for its alpha
//   _TintColor                multiplies the colour by twice its own value, so that grey changes nothing
//   _SkinTint                 the colour of a model's skin
//   _Cutoff                   replaces the shader's `cutoff`
//   _RimColor                 used if the shader has `rim`, or with the keyword RIMLIGHT_ON
//   _Snow                     how much snow lies on the surface, regardless of the weather
//   _XRange                   used if the shader has `clipsX`
class Material final : public ShaderValues {
public:
    explicit Material(std::string_view shader = "Custom/Prop") : shader_(&Shader::Find(shader)) {}

    std::string name;
    static const AssetKind Kind;
    const std::string& ShaderName() const { return shader_->name; }
    void SetShader(std::string_view name);
    int RenderQueue() const { return queue_ < 0 ? shader_->queue : queue_; }
    void SetRenderQueue(int queue) { queue_ = queue; } // -1: the shader's own
    // If the shader IsAlwaysTransparent(), draws this after faint materials, which would otherwise hide it.
    void QueueAfterFaintMaterials();

    // The values as painters need them, updated after each change.
    struct Look {
        Ref<gfx::Image> texture, cellMap;
        Vec2 offset, scale, speed; // how the texture is placed, and how far it moves per second
        Vec4 halves;               // the offsets of the texture's left and right half
        Vec2 xRange;               // the part of the world's x axis where it is drawn; both ends equal: everywhere
        Color color, skin;
        Color rim; // the light on edges that face away from the camera; alpha 0: none
        float cutoff = 0;
        float snow = -1; // negative: depends on the weather
        uint32_t changes = 0;
        // True if one call can draw both looks. Only the colour and the texture's offset, scale and speed may differ.
        bool SharesDraw(const Look& o) const {
            return this == &o ||
                   (texture == o.texture && skin == o.skin && rim == o.rim && cutoff == o.cutoff &&
                       cellMap == o.cellMap && halves == o.halves && xRange == o.xRange && snow == o.snow);
        }
    };
    const Look& CurrentLook() const;
    const Shader& GetShader() const { return *shader_; }

private:
    const Shader* shader_;
    int queue_ = -1;
    mutable Look look_;
};
