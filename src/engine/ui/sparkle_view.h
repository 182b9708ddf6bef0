#pragma once
#include "engine/ui/element.h"
#include <random>

// Particles among the widgets, drawn at its own depth like any of them. They begin anywhere in its box, fly outwards,
// and twinkle away. It plays whenever it is switched on; `burst` of them come at once, and `rate` each second.
class SparkleView final : public Element {
public:
    SpriteName spriteName;
    float rate = 0;
    int burst = 0;
    Vec2 lifetime{0.6f, 1.1f}, sparkSize{16, 32}, speed{0, 20}; // least and most
    float gravity = 0;
    std::vector<Color> colors; // each takes one of them; none: the widget's own

    void Play(); // another burst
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
    std::minstd_rand random_; // the same in every run, so that pictures can be compared
};
