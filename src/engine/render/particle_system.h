#pragma once
#include "engine/render/renderer.h"

// Small pictures that fly up, fall and fade: smoke, sparkles, rain. The first ones come with the Update after Play, so an
// effect may be placed after it was made.
class ParticleSystem : public Renderer {
public:
    bool emits = true, loop = true;
    bool playsAtOnce = true;   // whenever it comes on; false: it waits for Play
    bool autoDestruct = false; // its object goes when the last particle has gone
    float duration = 5;        // seconds for which it emits, and after which it begins anew when it loops
    float minEmission = 10, maxEmission = 10; // particles a second
    int burst = 0;                            // that come at once when it begins
    int maxParticles = 1000;
    Vec3 area;                               // of the box in which they begin
    Vec3 velocity{0, 1, 0}, spread{1, 0, 1}; // spread: how far each may differ, either way
    float gravity = 0;
    Vec2 lifetime{1, 2}, size{0.2f, 0.3f}; // least and most
    float growth = 0;                      // by how much they are larger at their end
    Color startColor, endColor{1, 1, 1, 0};

    void Play();
    void Stop(); // those under way finish
    void Clear();
    bool IsPlaying() const { return emitting_ || !particles_.empty(); }
    size_t Count() const { return particles_.size(); }

    void Update() override;
    Bounds WorldBounds() const override;
    void Collect(const Camera& camera, std::vector<DrawItem>& items) const override;

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    struct Particle {
        Vec3 place, velocity;
        float age, lifetime, size;
    };
    float Random(); // 0 to 1: the same in every run, so that pictures can be compared
    void Emit(int count);
    std::vector<Particle> particles_;
    bool emitting_ = false, burstDue_ = false, played_ = false;
    float time_ = 0, due_ = 0;
    uint32_t random_ = 1;
};
