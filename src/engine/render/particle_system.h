#pragma once
#include "engine/render/renderer.h"

// Emits small images that rise, fall and fade: smoke, sparkles, rain. The first particles appear in the Update after
// Play, so that an effect can be positioned after it has been created.
class ParticleSystem : public Renderer {
public:
    bool emits = true, loop = true;
    bool playsAtOnce = true;                  // plays whenever it becomes active; false: waits for Play
    bool autoDestruct = false;                // destroys its object when the last particle has disappeared
    float duration = 5;                       // emits for this many seconds; then stops or, if it loops, begins again
    float minEmission = 10, maxEmission = 10; // particles per second
    int burst = 0;                            // additional particles whenever it begins or loops
    int maxParticles = 1000;
    Vec3 area;                               // size of the box in which particles appear
    Vec3 velocity{0, 1, 0}, spread{1, 0, 1}; // spread: how far the velocity can deviate, in both directions
    float gravity = 0;
    Vec2 lifetime{1, 2}, size{0.2f, 0.3f}; // minimum and maximum
    float growth = 0;                      // how much particles grow over their lifetime; 1: to twice their size
    Color startColor, endColor{1, 1, 1, 0};

    void Play();
    void Stop(); // existing particles stay for the rest of their lifetime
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
    float Random(); // 0 to 1; the same numbers in every run, so that screenshots can be compared
    void Emit(int count);
    std::vector<Particle> particles_;
    bool emitting_ = false, burstDue_ = false, played_ = false;
    float time_ = 0, due_ = 0;
    uint32_t random_ = 1;
};
