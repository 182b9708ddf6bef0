/*
 * Play and Stop fade a spinner that is created as a child object on first use, and switch the
 * button through its enabler. The button is usable again as soon as Stop is called, while the
 * spinner is still fading. Play can be called repeatedly: the fade starts again, but the spinner
 * is counted once.
 */
#include "ui/framework/effects/t_wait_sprite.h"
#include "engine/object/component_type.h"
#include "engine/object/per_game.h"
#include "engine/tween/tween.h"
#include "engine/ui/element.h"
#include "ui/framework/buttons/t_button_enabler.h"

COMPONENT(TWaitSprite, Component, (depth, offset, buttonEnabler))

namespace {
struct SpinnerCount final : Obj {
    int playing = 0;
};

PerGame<SpinnerCount> spinners;
}

int TWaitSprite::PlayingCount() { return spinners->playing; }

void TWaitSprite::OnDestroy() {
    Component::OnDestroy();
    // A spinner destroyed while playing must leave the total, or PlayingCount would stay too high.
    if (playing) --spinners->playing;
}

Ptr<SpriteView> TWaitSprite::Spinner() {
    if (targetWidget) return targetWidget;
    auto spinner = SceneObject::Create("__Wait", object);
    spinner->SetActive(false);
    spinner->position = offset;
    spinner->layer = object->layer;
    targetWidget = spinner->Add<SpriteView>();
    targetWidget->spriteName = "Loading2_01";
    targetWidget->depth = depth;
    targetWidget->ResizeToImage();
    return targetWidget;
}

void TWaitSprite::MarkPlaying(bool plays) {
    if (std::exchange(playing, plays) != plays) spinners->playing += plays ? 1 : -1;
    // Play and Stop both start a new fade after this. An old fade-out left running would
    // deactivate the spinner in the middle of the next wait.
    Tween::Cancel(tweenID);
    if (buttonEnabler) buttonEnabler->enableButton = !plays;
}

// Fades the spinner in slowly, so that it isn't noticeable during a short wait.
void TWaitSprite::Play() {
    auto spinner = Spinner();
    MarkPlaying(true);
    spinner->SetActive(true);
    spinner->color.a = 0;
    tweenID = Tween::Alpha(spinner->object, 1, 1, TweenType::easeInExpo);
}

void TWaitSprite::Stop() {
    auto spinner = Spinner();
    MarkPlaying(false);
    tweenID = Tween::Alpha(spinner->object, 0, 0.3f, TweenType::easeOutExpo, [=] { spinner->SetActive(false); });
}

void TWaitSprite::Update() {
    Component::Update();
    // Half a turn per second. Play has created targetWidget before `playing` can be true.
    if (playing) targetWidget->object->Rotate({0, 0, 1}, -180 * Time::delta);
}
