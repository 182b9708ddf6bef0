#pragma once
#include "engine/math/ray.h"
#include "engine/math/vec2.h"
#include "engine/object/component.h"
#include "engine/render/color.h"
#include "engine/render/frustum.h"
#include "engine/render/layer_mask.h"
#include "engine/render/rect.h"
#include "engine/render/render_texture.h"

// An eye in the scene. It looks along the z axis of its object, and draws on the screen or on its target texture.
// Screen points are pixels from the lower left corner, viewport points go from 0 to 1; their z is the depth before the eye.
class Camera : public Component {
public:
    static Ptr<Camera> Main();             // the one marked `main` that is on
    static std::vector<Ptr<Camera>> All(); // that are on, in the order of drawing

    bool main = false;
    float fieldOfView = 60; // degrees from the lower to the upper edge
    bool orthographic = false;
    float orthographicSize = 5; // from the middle to the upper edge
    float nearClip = 0.3f, farClip = 1000;
    gfx::Rect rect{0, 0, 1, 1}; // its part of the screen or target, y up
    LayerMask cullingMask;
    int depth = 0;      // higher ones draw later
    bool clears = true; // the colour too, not only what stands before what
    Color background{0.62f, 0.82f, 0.93f};
    bool backgroundOfFog = false; // the Atmosphere's fog colour in place of `background`: a sky that follows the day
    Ref<RenderTexture> targetTexture;
    Color ambient{0.64f, 0.64f, 0.66f}; // the light from all sides, while it stands apart

    // It draws a portrait or a preview, which the Atmosphere's night and fog don't reach.
    bool StandsApart() const { return targetTexture && !main; }
    Color Background() const;

    Vec3 WorldToViewport(Vec3 point) const; // behind the eye it is mirrored and has a negative depth
    Vec3 ViewportToWorld(Vec3 point) const;
    Vec3 WorldToScreen(Vec3 point) const { return ViewportToScreen(WorldToViewport(point)); }
    Vec3 ScreenToWorld(Vec3 point) const { return ViewportToWorld(ScreenToViewport(point)); }
    Vec3 ScreenToViewport(Vec3 point) const;
    Vec3 ViewportToScreen(Vec3 point) const;
    Ray ViewportToRay(Vec3 point) const; // from the near plane on
    Ray ScreenToRay(Vec3 point) const { return ViewportToRay(ScreenToViewport(point)); }
    gfx::Rect PixelRect() const; // y up
    float Aspect() const;
    // From the middle of the picture to its right and upper edges, at a depth before the eye, with that field of view.
    Vec2 HalfView(float depth, float degrees) const;
    Frustum Sight() const;
    float PixelsOf(const Bounds& b) const; // how high it is on the screen, roughly

    void Render(); // once, now; without a graphics card nothing is drawn

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    Vec2 HalfView(float depth) const { return HalfView(depth, fieldOfView); }
    static inline std::vector<Camera*> on_;
};
