/*
 * Keeps the list of enabled cameras and converts points between the world, the viewport and the
 * screen. The conversions share two measures: PixelRect gives the camera's area in pixels, and
 * HalfViewSize gives the extent of the view at a depth. Picking rays, the culling frustum and the
 * choice of simpler meshes build on the same two, so a change to either affects them all.
 */
#include "engine/render/camera.h"
#include "engine/object/component_type.h"
#include "engine/render/atmosphere.h"
#include "engine/render/graphics.h"
#include "engine/render/screen.h"
#include <numbers>

namespace gfx {
FIELDS(Rect, x, y, w, h)
}
COMPONENT(Camera, Component,
    (main, fieldOfView, orthographic, orthographicSize, nearClip, farClip, rect, cullingMask, depth, clears, background,
        hasFogBackground, ambient))

void Camera::OnEnable() { on_.push_back(this); }

void Camera::OnDisable() { std::erase(on_, this); }

Ptr<Camera> Camera::Main() {
    // The list is in the order of enabling, so of several active cameras marked `main` the one
    // enabled first wins.
    for (auto* c : on_)
        if (c->main) return c;
    return nullptr;
}

std::vector<Ptr<Camera>> Camera::All() {
    std::vector<Ptr<Camera>> all(on_.begin(), on_.end());
    // The sort is stable: cameras of equal depth keep the order in which they were enabled.
    std::ranges::stable_sort(all, {}, [](auto& c) { return c->depth; });
    return all;
}

Color Camera::Background() const { return hasFogBackground ? Atmosphere->fogColor : background; }

gfx::Rect Camera::PixelRect() const {
    float width = float(targetTexture ? targetTexture->width : Screen->width);
    float height = float(targetTexture ? targetTexture->height : Screen->height);
    return {rect.x * width, rect.y * height, rect.w * width, rect.h * height};
}

float Camera::Aspect() const {
    auto r = PixelRect();
    // An area without height counts as square, which avoids a division by 0.
    return r.h > 0 ? r.w / r.h : 1;
}

Vec2 Camera::HalfViewSize(float at, float degrees) const {
    // Dividing by 360 instead of 180 halves the angle: 60 degrees at depth 10 give tan(30°) * 10,
    // about 5.8. An orthographic view has the same size at any depth.
    float up = orthographic ? orthographicSize : std::tan(degrees * std::numbers::pi_v<float> / 360) * at;
    return {up * Aspect(), up};
}

Vec3 Camera::WorldToViewport(Vec3 point) const {
    Vec3 seen = Inverse(object->WorldRotation()) * (point - object->WorldPosition());
    if (seen.z == 0) seen.z = 1e-6f; // avoids a division by 0
    Vec2 half = HalfViewSize(seen.z);
    return {0.5f + seen.x / half.x / 2, 0.5f + seen.y / half.y / 2, seen.z};
}

Vec3 Camera::ViewportToWorld(Vec3 p) const {
    Vec2 half = HalfViewSize(p.z);
    Vec3 seen{(p.x * 2 - 1) * half.x, (p.y * 2 - 1) * half.y, p.z};
    return object->WorldPosition() + object->WorldRotation() * seen;
}

Vec3 Camera::ScreenToViewport(Vec3 p) const {
    auto r = PixelRect();
    return {(p.x - r.x) / r.w, (p.y - r.y) / r.h, p.z};
}

Vec3 Camera::ViewportToScreen(Vec3 p) const {
    auto r = PixelRect();
    return {r.x + p.x * r.w, r.y + p.y * r.h, p.z};
}

Ray Camera::ViewportToRay(Vec3 p) const {
    Vec3 from = ViewportToWorld({p.x, p.y, nearClip});
    // Orthographic rays are parallel. In perspective they spread from the camera's position
    // through the point on the near plane.
    return {from, orthographic ? object->Forward() : Normalized(from - object->WorldPosition())};
}

Frustum Camera::ViewFrustum() const {
    Vec3 eye = object->WorldPosition(), ahead = object->Forward(), right = object->Right(), up = object->Up();
    Vec2 half = HalfViewSize(1);
    // The normals point into the view, so a point inside has a positive distance from the plane.
    auto through = [](Vec3 point, Vec3 normal) { return Frustum::Plane{normal, -Dot(normal, point)}; };
    auto side = [&](Vec3 outwards, float reach) {
        // In perspective the side planes pass through the eye, and `reach` is the half size at
        // depth 1, which sets their slope.
        return orthographic ? through(eye + outwards * reach, -outwards)
                            : through(eye, Normalized(ahead * reach - outwards));
    };
    return {{side(right, half.x), side(-right, half.x), side(up, half.y), side(-up, half.y),
                through(eye + ahead * nearClip, ahead), through(eye + ahead * farClip, -ahead)},
        Atmosphere->shadowFall};
}

float Camera::SizeInPixels(const Bounds& b) const {
    Vec3 size = b.Size();
    // Something beside or behind the camera would have a tiny or negative depth, so the near plane
    // is the minimum.
    float depth = Dot(b.Center() - object->WorldPosition(), object->Forward());
    return std::max({size.x, size.y, size.z}) / HalfViewSize(std::max(depth, nearClip)).y / 2 * PixelRect().h;
}

bool Camera::IsSimplerMeshEnough(const Bounds& b, float pixels) const {
    constexpr float atLowestQuality = 4;
    // Only drawing on the screen follows its quality. There, a limit of 100 pixels becomes 400.
    const bool isLowest = !targetTexture && Screen->quality == 0;
    return SizeInPixels(b) < pixels * (isLowest ? atLowestQuality : 1);
}

void Camera::Render() { Call(Graphics::render, *this); }
