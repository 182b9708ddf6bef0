#pragma once
#include "engine/math/ray.h"
#include "engine/math/vec2.h"
#include "engine/object/component.h"
#include "engine/render/color.h"
#include "engine/render/frustum.h"
#include "engine/render/layer_mask.h"
#include "engine/render/rect.h"
#include "engine/render/render_texture.h"

// Looks along the z axis of its object and draws on the screen or on its target texture. Screen points are pixels from
// the lower left corner, viewport points go from 0 to 1. The z of both is the depth in front of the camera.
class Camera : public Component {
public:
    static Ptr<Camera> Main();             // the active camera marked `main`, or null
    static std::vector<Ptr<Camera>> All(); // all active cameras, in drawing order

    bool main = false;
    float fieldOfView = 60; // vertical, in degrees
    bool orthographic = false;
    float orthographicSize = 5; // half the height of the view
    float nearClip = 0.3f, farClip = 1000;
    gfx::Rect rect{0, 0, 1, 1}; // the part of the screen or target that it draws on, from 0 to 1; y points up
    LayerMask cullingMask;
    int depth = 0;      // cameras with a higher value draw later
    bool clears = true; // clears the colour as well as the depth
    Color background{0.62f, 0.82f, 0.93f};
    // Uses the Atmosphere's fog colour instead of `background`, so that the sky follows the time of day.
    bool hasFogBackground = false;
    Ref<RenderTexture> targetTexture;
    Color ambient{0.64f, 0.64f, 0.66f}; // the ambient light if IgnoresAtmosphere()

    // True for portraits and previews, which the Atmosphere's light, fog and snow don't affect.
    bool IgnoresAtmosphere() const { return targetTexture && !main; }
    Color Background() const;

    Vec3 WorldToViewport(Vec3 point) const; // a point behind the camera is mirrored, with a negative z
    Vec3 ViewportToWorld(Vec3 point) const;
    Vec3 WorldToScreen(Vec3 point) const { return ViewportToScreen(WorldToViewport(point)); }
    Vec3 ScreenToWorld(Vec3 point) const { return ViewportToWorld(ScreenToViewport(point)); }
    Vec3 ScreenToViewport(Vec3 point) const;
    Vec3 ViewportToScreen(Vec3 point) const;
    Ray ViewportToRay(Vec3 point) const; // the ray begins at the near plane
    Ray ScreenToRay(Vec3 point) const { return ViewportToRay(ScreenToViewport(point)); }
    gfx::Rect PixelRect() const; // in pixels, with y pointing up
    float Aspect() const;
    // Returns half the width and height of the view at that depth, for a field of view of `degrees`.
    Vec2 HalfViewSize(float depth, float degrees) const;
    Frustum ViewFrustum() const;
    float SizeInPixels(const Bounds& b) const; // roughly how large `b` appears on the screen
    // Returns whether a simpler mesh is enough for an object with these bounds, because it looks smaller than `pixels`.
    // On a screen of the lowest quality, this is also true for larger objects.
    bool IsSimplerMeshEnough(const Bounds& b, float pixels) const;

    // Draws on the target texture immediately. Does nothing if there is no target texture or no Display.
    void Render();

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    Vec2 HalfViewSize(float depth) const { return HalfViewSize(depth, fieldOfView); }
    static inline std::vector<Camera*> on_;
};
