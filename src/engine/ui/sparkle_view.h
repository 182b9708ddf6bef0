#pragma once
#include "engine/ui/element.h"
#include <random>

// Emits particles at its own depth, between other widgets. They appear anywhere in its box, fly outwards, and shrink
// away. Whenever the widget is enabled, it emits `burst` particles immediately, and then `rate` per second.
class SparkleView final : public Element {
public:
    SpriteName spriteName;
    float rate = 0;
    int burst = 0;
    Vec2 lifetime{0.6f, 1.1f}, sparkSize{16, 32}, speed{0, 20}; // minimum and maximum
    float gravity = 0;
    std::vector<Color> colors; // each particle has one of them; empty: the colour of the widget

    void Play(); // emits another burst
    size_t Count() const { return sparks_.size(); }

    void OnEnable() override { Play(); }
    void OnDisable() override { sparks_.clear(); }
    void Update() override;
    void Draw(gfx::Canvas& canvas, gfx::Rect box, Color tint) const override;

private:
    struct Spark {
        Vec2 place, velocity;
        float size, lifetime, age;
        Color color;
    };
    float Between(Vec2 range);
    void Emit();

    std::vector<Spark> sparks_;
    float due_ = 0;
    std::minstd_rand random_; // the same numbers in every run, so that screenshots can be compared
};
