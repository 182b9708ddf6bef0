#pragma once
#include "engine/render/shader.h"
#include "engine/render/shader_values.h"

// What a surface looks like: a shader and the values for it.
class Material final : public ShaderValues {
public:
    explicit Material(std::string_view shader = "Custom/Prop") : shader_(&Shader::Find(shader)) {}

    std::string name;
    static const AssetKind Kind;
    const std::string& ShaderName() const { return shader_->name; }
    void SetShader(std::string_view name);
    int RenderQueue() const { return queue_ < 0 ? shader_->queue : queue_; }
    void SetRenderQueue(int queue) { queue_ = queue; } // -1: the shader's own

    // What painters need of all this, gathered after a change.
    struct Look {
        Ref<gfx::Image> texture;
        Vec2 offset, scale, speed; // of the texture; speed: in a second
        Color color, skin;
        Color rim; // the light on edges turned away; alpha 0 for none
        float cutoff = 0;
        uint32_t changes = 0;
        bool SharesDraw(const Look& o) const { // colour and place of the picture may differ from one to the next
            return texture == o.texture && skin == o.skin && rim == o.rim && cutoff == o.cutoff;
        }
    };
    const Look& Drawn() const;
    const Shader& DrawnWith() const { return *shader_; }

private:
    const Shader* shader_;
    int queue_ = -1;
    mutable Look look_;
};
