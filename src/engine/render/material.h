#pragma once
#include "engine/render/shader.h"
#include "engine/render/shader_values.h"

// What a surface looks like: a shader and the values for it. These are drawn; all others are only kept:
//   _MainTex                  the picture, with its offset and scale; _SpeedX and _SpeedY move it
//   _ExprTex, _SecondaryTex   a picture in its place: a face's sheet, a player's head
//   _UVOffset                 shifts the picture's left half by x, y and its right half by z, w: the eyes, the mouth
//   _OccupantTex              tints by the world's cells: pixel At(width / 2 + x, height / 2 + z) is that of the cell x, z
//   _Color, _Alpha, _Share    _TintColor multiplies too, doubled: grey changes nothing. _SkinTint colours a model's skin
//   _Cutoff                   in place of the shader's own
//   _RimColor                 with a shader that has `rim`, or the keyword RIMLIGHT_ON
//   _Snow                     how much lies on it, whatever the weather
//   _XRange                   with a shader that has `clipsX`
class Material final : public ShaderValues {
public:
    explicit Material(std::string_view shader = "Custom/Prop") : shader_(&Shader::Find(shader)) {}

    std::string name;
    static const AssetKind Kind;
    const std::string& ShaderName() const { return shader_->name; }
    void SetShader(std::string_view name);
    int RenderQueue() const { return queue_ < 0 ? shader_->queue : queue_; }
    void SetRenderQueue(int queue) { queue_ = queue; } // -1: the shader's own
    void DrawOverFaintBody(); // does nothing unless it is clear: a faint thing's body would hide that

    // What painters need of all this, gathered after a change.
    struct Look {
        Ref<gfx::Image> texture, cellMap;
        Vec2 offset, scale, speed; // of the texture; speed: in a second
        Vec4 halves;               // the shifts of its left and right half
        Vec2 xRange;               // both equal: all is drawn
        Color color, skin;
        Color rim; // the light on edges turned away; alpha 0 for none
        float cutoff = 0;
        float snow = -1; // below 0: as the weather is
        uint32_t changes = 0;
        bool SharesDraw(const Look& o) const { // colour and place of the picture may differ from one to the next
            return this == &o ||
                   (texture == o.texture && skin == o.skin && rim == o.rim && cutoff == o.cutoff &&
                       cellMap == o.cellMap && halves == o.halves && xRange == o.xRange && snow == o.snow);
        }
    };
    const Look& Drawn() const;
    const Shader& DrawnWith() const { return *shader_; }

private:
    const Shader* shader_;
    int queue_ = -1;
    mutable Look look_;
};
