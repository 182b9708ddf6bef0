#pragma once
#include "engine/render/gl/mesh_buffer.h"
#include "engine/render/gl/scene_shader.h"
#include "engine/render/gl/shader_warm_up.h"
#include "engine/render/gl/target.h"
#include "engine/render/renderer.h"

namespace gfx {
class Device;

// Draws what cameras see. Items that look alike are drawn in one call, even if their colours and positions differ.
class ScenePainter {
public:
    explicit ScenePainter(Device& device); // `device` must outlive this
    ~ScenePainter();
    ScenePainter(const ScenePainter&) = delete;
    void Paint(Target& screen);              // draws for all cameras, those with a target texture first
    void PaintTexture(const Camera& camera); // draws on the camera's target texture

private:
    struct Sorted {
        uint64_t key;
        uint32_t index;
    };
    void WarmUpNextShader();
    // Textures are drawn upside down, because their first row is the top one.
    void Paint(const Camera& camera, Target& target, bool upsideDown);
    void Collect(const Camera& camera);
    void UploadCameraValues(const Camera& camera, bool upsideDown);
    void Use(const SceneShader::Frame& frame);
    void Sort(const Camera& camera);
    void FillInstances();
    void PrepareTarget(const Camera& camera, Target& target, bool upsideDown);
    void DrawItems();
    void Use(const Material& material);
    void DrawDepthOnly(size_t i);
    void DrawBatch(size_t first, size_t end); // draws items of `order_` that look alike

    Device& device_;
    SceneShader shader_;
    GLuint frame_ = 0;
    float snow_ = 0; // this and `shaderDetail_` are for the current camera
    int shaderDetail_ = 0;
    ShaderWarmUp warmUp_;
    // These lists are members only to reuse their memory.
    std::vector<DrawItem> items_;
    std::vector<Sorted> order_;
    std::vector<MeshBuffer::Instance> instances_;
};
}
