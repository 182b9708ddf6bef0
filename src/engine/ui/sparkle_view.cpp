/*
 * Simulates and draws short-lived sparks inside a widget. Play and Update add them through Emit,
 * Update moves and removes them, and Draw derives their size from their age.
 */
#include "engine/ui/sparkle_view.h"
#include "engine/object/component_type.h"
#include <numbers>

COMPONENT(SparkleView, Element, (spriteName, rate, burst, lifetime, sparkSize, speed, gravity, colors))

float SparkleView::Between(Vec2 range) { return std::uniform_real_distribution(range.x, range.y)(random_); }

void SparkleView::Emit() {
    gfx::Rect box = Box();
    Vec2 place{Between({box.x, box.x + box.w}), Between({box.y, box.y + box.h})};
    Vec2 outwards = Normalized(place - Vec2{box.x + box.w / 2, box.y + box.h / 2});
    Color own = colors.empty() ? Color() : colors[random_() % colors.size()];
    // Braces evaluate from left to right, so reordering these draws changes every later spark.
    sparks_.push_back({place, outwards * Between(speed), Between(sparkSize), Between(lifetime), 0, own});
}

void SparkleView::Play() {
    for (int i = 0; i < burst; ++i) Emit();
}

void SparkleView::Update() {
    for (auto& spark : sparks_) {
        spark.age += Time::delta;
        spark.velocity.y -= gravity * Time::delta;
        spark.place += spark.velocity * Time::delta;
    }
    // Removal at the full lifetime keeps the age ratio in Draw below 1.
    std::erase_if(sparks_, [](auto& spark) { return spark.age >= spark.lifetime; });
    // The fraction is carried over: a rate of 30 at 60 frames per second emits one spark every
    // second frame.
    for (due_ += rate * Time::delta; due_ >= 1; --due_) Emit();
}

void SparkleView::Draw(gfx::Canvas& canvas, gfx::Rect, Color tint) const {
    if (sparks_.empty()) return;
    auto& sprite = gfx::Sprites->Get(spriteName);
    for (auto& spark : sparks_) {
        // Grows from nothing to full size at a quarter of the lifetime, where the root is 0.5,
        // then shrinks more slowly to nothing.
        float side = spark.size * std::sin(std::sqrt(spark.age / spark.lifetime) * std::numbers::pi_v<float>);
        gfx::Rect box{spark.place.x - side / 2, spark.place.y - side / 2, side, side};
        canvas.Draw(sprite, box, tint * spark.color, {.kind = gfx::SpriteKind::Simple});
    }
}
