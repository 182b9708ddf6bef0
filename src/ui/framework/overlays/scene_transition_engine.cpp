/*
 * Animates the curtain's radius and, while the curtain is closed, a spinner with a message.
 * FadeOut and FadeIn both go through Move, which hides the message first. FadeOut shows it again
 * once the curtain has closed, and FadeIn deactivates the whole object once it has opened.
 * isPlaying therefore stays true from the start of FadeOut to the end of FadeIn.
 */
#include "ui/framework/overlays/scene_transition_engine.h"
#include "engine/object/component_type.h"
#include "engine/tween/tween.h"
#include "engine/ui/element.h"
#include "ui/framework/overlays/iris_curtain.h"

COMPONENT(SceneTransitionEngine, Component, (loadingSprites))

static constexpr float progressFadeTime = 0.3f;

void SceneTransitionEngine::FadeOut(std::string text, Action<> onFinish) {
    message = std::move(text);
    Move(false, [SELF, onFinish] {
        ShowProgress();
        Call(onFinish);
    });
}

void SceneTransitionEngine::FadeIn(Action<> onFinish) {
    Move(true, [SELF, onFinish] {
        // The state is settled before the callback runs, because the callback may destroy this
        // object, as UISceneTransition's does.
        isPlaying = false;
        SetActive(false);
        Call(onFinish);
    });
}

void SceneTransitionEngine::Move(bool opens, Action<> onFinish) {
    // With the current constants seenTime is 1 / 1 = 1 s and openTime is 1 + 0.5 / 2 = 1.25 s. At
    // 1 s both branches of `show` give radius 1, so there is no jump, and at 1.25 s the radius is
    // 2 * 1.25 - 1 = 1.5, which is SafeRadius.
    constexpr float seenTime = VisibleRadius / FadeSpeed;
    constexpr float openTime = seenTime + (SafeRadius - VisibleRadius) / (2 * FadeSpeed);
    Action<float> show = [SELF](float sec) { // seconds since the curtain began to open
        curtain->radius = FadeSpeed * (sec < seenTime ? sec : 2 * sec - seenTime);
    };
    isPlaying = true;
    SetActive(true);
    HideProgress();
    // Closing plays the same curve backwards, from openTime to 0, so the fast part comes first.
    float from = opens ? 0 : openTime;
    // Sets the first radius now, so that the curtain isn't seen with an old one before the tween
    // starts.
    show(from);
    Tween::Value(object, from, openTime - from, openTime, {}, show, std::move(onFinish));
}

void SceneTransitionEngine::ShowProgress() {
    shownAt = Time::now;
    progress->SetActive(true);
    UpdateSprite();
    UpdateText();
    // A fade-out that is still running would work against this one and deactivate the message at
    // its end.
    Tween::CancelAll(progress->object);
    Tween::Alpha(progress->object, 1, progressFadeTime);
}

void SceneTransitionEngine::HideProgress() {
    Tween::CancelAll(progress->object);
    // Deactivated only after the fade, so Update keeps the spinner and the dots moving until they
    // are gone.
    Tween::Alpha(progress->object, 0, progressFadeTime, {}, [SELF] { progress->SetActive(false); });
}

void SceneTransitionEngine::Update() {
    Component::Update();
    if (!progress->object->ActiveSelf()) return;
    UpdateSprite();
    UpdateText();
}

void SceneTransitionEngine::UpdateSprite() {
    size_t count = loadingSprites.size();
    // With 4 sprites, 0.6 s after the start gives 2.4, so sprite 2 is shown. An empty list leaves
    // the sprite as it is.
    if (count) loadingSprite->spriteName = loadingSprites[size_t((Time::now - shownAt) * double(count)) % count];
}

// Adds the animated dots after the text without moving it.
void SceneTransitionEngine::UpdateText() {
    loadingText->text = message;
    // Goes through 0, 1, 2 and 3 dots, a third of a second each: after 0.7 s, 2.1 gives two dots.
    ellipsisText->text = std::string(size_t((Time::now - shownAt) * 3) % 4, '.');
    ellipsisText->object->position.x = loadingText->TextSize().x / 2;
}
