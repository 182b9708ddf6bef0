/*
 * Simulates particles in world space and turns each of them into one draw item that faces the
 * camera. Play arms the emission, Update first moves what exists and then emits, and Collect and
 * WorldBounds only read the result. Emit converts place and velocity to world space once, so
 * particles don't follow their object afterwards.
 */
#include "engine/render/particle_system.h"
#include "engine/object/component_type.h"
#include "engine/render/camera.h"
#include "engine/render/meshes/shapes.h"

COMPONENT(ParticleSystem, Renderer,
    (emits, loop, playsAtOnce, autoDestruct, duration, minEmission, maxEmission, burst, maxParticles, area, velocity,
        spread, gravity, lifetime, size, growth, startColor, endColor))

void ParticleSystem::OnEnable() {
    Renderer::OnEnable();
    if (playsAtOnce) Play();
}

void ParticleSystem::OnDisable() {
    Renderer::OnDisable();
    Stop();
    Clear();
    played_ = false;
}

// Restarts the clock and the burst but keeps the existing particles, so a looping effect continues
// without a gap.
void ParticleSystem::Play() {
    emitting_ = burstDue_ = played_ = true;
    time_ = due_ = 0;
}

void ParticleSystem::Stop() { emitting_ = false; }

void ParticleSystem::Clear() { particles_.clear(); }

// An xorshift generator. A state of 0 would stay 0 for ever, so `random_` starts at 1. Only the
// upper 24 bits are used, which a float holds exactly, so the result stays below 1.
float ParticleSystem::Random() {
    random_ ^= random_ << 13;
    random_ ^= random_ >> 17;
    random_ ^= random_ << 5;
    return float(random_ >> 8) / float(1 << 24);
}

void ParticleSystem::Emit(int count) {
    auto off = [&](Vec3 reach) {
        float x = Random() * 2 - 1, y = Random() * 2 - 1, z = Random() * 2 - 1;
        return Vec3{x * reach.x, y * reach.y, z * reach.z};
    };
    auto between = [&](Vec2 range) { return std::lerp(range.x, range.y, Random()); };
    for (; emits && count > 0 && int(particles_.size()) < maxParticles; --count)
        particles_.push_back({object->ToWorld(off(area * 0.5f)), object->DirectionToWorld(velocity + off(spread)), 0,
            between(lifetime), between(size)});
}

void ParticleSystem::Update() {
    // With autoDestruct, the check at the end must run even if nothing is left to move.
    if (particles_.empty() && !emitting_ && !autoDestruct) return;
    for (auto& p : particles_) {
        p.age += Time::delta;
        p.velocity.y -= gravity * Time::delta;
        p.place += p.velocity * Time::delta;
    }
    std::erase_if(particles_, [](auto& p) { return p.age >= p.lifetime; });
    if (emitting_) {
        if (std::exchange(burstDue_, false)) Emit(burst);
        time_ += Time::delta;
        // `due_` carries the fraction over to the next frame: 0.7 + 0.5 = 1.2 emits one particle
        // and keeps 0.2. Particles that maxParticles prevents aren't made up for later.
        due_ += std::lerp(minEmission, maxEmission, Random()) * Time::delta;
        Emit(int(due_));
        due_ -= std::floor(due_);
        if (time_ >= duration) loop ? Play() : Stop();
    }
    // Without `played_`, an effect that still waits for its first Play would be destroyed.
    if (autoDestruct && played_ && !IsPlaying()) Destroy(object);
}

Bounds ParticleSystem::WorldBounds() const {
    if (particles_.empty()) return {};
    Bounds all;
    for (auto& p : particles_) all.Include(p.place);
    Vec3 edge = Vec3{1, 1, 1} * std::max(size.x, size.y) * (1 + growth);
    return {all.min - edge, all.max + edge};
}

// Moves a card closer to the camera by `distance`, without changing how large it looks. Otherwise soft particles would
// be cut off where they touch something, mostly the ground.
static Matrix MovedTowardsCamera(Matrix card, float distance, const Camera& camera) {
    Vec3 eye = camera.object->WorldPosition(), ahead = camera.object->Forward();
    if (camera.orthographic) {
        card.origin -= ahead * distance;
        return card;
    }
    constexpr float closest = 0.2f; // relative to the original distance
    // Scaling the card and its offset from the eye by the same factor keeps its apparent size: at
    // depth 10 and distance 1, both become 0.9 of what they were. The lower limits prevent a
    // division by zero and keep the card from reaching the eye.
    float depth = Dot(card.origin - eye, ahead), part = std::max(1 - distance / std::max(depth, 0.01f), closest);
    return {card.x * part, card.y * part, card.z, eye + (card.origin - eye) * part};
}

void ParticleSystem::Collect(const Camera& camera, std::vector<DrawItem>& items) const {
    if (materials.empty() || !materials[0]) return;
    const Mesh& mesh = materials[0]->CurrentLook().texture ? Shapes::Card() : Shapes::Dot();
    Vec3 right = camera.object->Right(), up = camera.object->Up(), ahead = camera.object->Forward();
    for (auto& p : particles_) {
        float part = p.age / p.lifetime, size = p.size * (1 + growth * part);
        Matrix place{right * size, up * size, ahead, p.place - up * (size / 2)};
        items.push_back({&mesh, 0, materials[0].get(), MovedTowardsCamera(place, size, camera),
            Lerp(startColor, endColor, part), sortingOrder});
    }
}
