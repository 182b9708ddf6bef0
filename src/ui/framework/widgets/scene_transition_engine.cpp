/*
 * Runs one number between 0 and 1.25 through a tween, and turns it into the radius of the hole.
 * FadeOut shows its message only when the hole is closed, and both directions report their end
 * through onFinish.
 */
#include "ui/framework/widgets/scene_transition_engine.h"
#include "engine/object/component_type.h"
#include "engine/tween/tween.h"
#include "engine/ui/element.h"
#include "ui/framework/widgets/iris_curtain.h"

COMPONENT(SceneTransitionEngine, Component)

static constexpr float openTime = 1.25f;

// From 0, closed, to openTime. The opening reaches the corners after a second; beyond them it moves twice as fast.
void SceneTransitionEngine::Move(float from, float to, Action<> onFinish) {
    SetActive(true);
    // Both formulas give 1 at sec = 1, so the radius doesn't jump. Fully open, it is 2 * 1.25 - 1
    // = 1.5.
    Action<float> show = [SELF](float sec) { curtain->radius = sec < 1 ? sec : 2 * sec - 1; };
    show(from);
    Tween::Value(object, from, to, openTime, {}, show, std::move(onFinish));
}

void SceneTransitionEngine::FadeOut(std::string message, Action<> onFinish) {
    progress->SetActive(false);
    Move(openTime, 0, [SELF, message, onFinish] {
        text->text = message;
        closedAt = Time::now;
        progress->Get<Element>()->color.a = 0;
        progress->SetActive(true);
        Tween::Alpha(progress, 1, 0.3f);
        onFinish();
    });
}

void SceneTransitionEngine::FadeIn(Action<> onFinish) {
    Tween::Alpha(progress, 0, 0.3f);
    Move(0, openTime, std::move(onFinish));
}

void SceneTransitionEngine::Update() {
    Component::Update();
    // Cycles through 0 to 3 dots, three steps a second: after 0.7 seconds, 2.1 is cut to 2 dots.
    ellipsis->text = std::string(size_t((Time::now - closedAt) * 3) % 4, '.');
}
