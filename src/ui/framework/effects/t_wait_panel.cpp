/*
 * Play puts the panel in front of what it covers, turns its collider on at once and fades it in;
 * Stop fades it out and then turns it off. Each playing panel counts once in a total for the game,
 * which drops as soon as Stop is called, before the fade ends.
 */
#include "ui/framework/effects/t_wait_panel.h"
#include "engine/object/component_type.h"
#include "engine/object/per_game.h"
#include "engine/tween/tween.h"

COMPONENT(TWaitPanel, Component, (belowPanel))

namespace {
struct WaitCount final : Obj {
    int playing = 0;
};

PerGame<WaitCount> count;
}

int TWaitPanel::PlayingCount() { return count->playing; }

void TWaitPanel::Awake() {
    Component::Awake();
    Cover(false);
}

void TWaitPanel::OnDestroy() {
    Component::OnDestroy();
    MarkPlaying(false);
}

void TWaitPanel::MarkPlaying(bool plays) {
    // Only a real change alters the total, so repeated calls and OnDestroy can't count a panel
    // twice.
    if (std::exchange(playing, plays) != plays) count->playing += plays ? 1 : -1;
}

void TWaitPanel::Cover(bool on) {
    panel->SetEnabled(on);
    sprite->SetActive(on);
    collider->SetActive(on);
}

int TWaitPanel::DepthOfCoveredPanel() const {
    if (belowPanel) return belowPanel->depth;
    int highest = 0;
    for (auto& below : object->GetAllInChildren<LayerPanel>())
        if (below != panel) highest = std::max(highest, below->depth);
    if (highest) return highest;
    auto around = object->Parent() ? object->Parent()->GetInParents<LayerPanel>() : nullptr;
    return around ? around->depth : 0;
}

void TWaitPanel::Play() {
    if (playing) return;
    MarkPlaying(true);
    // A fade-out from an earlier Stop would otherwise hide the panel again when it completes.
    Tween::Cancel(tweenID);
    panel->depth = DepthOfCoveredPanel() + 1;
    panel->alpha = 0;
    Cover(true);
    tweenID = Tween::Alpha(object, 1, 1, TweenType::easeInExpo);
}

void TWaitPanel::Stop() {
    // A panel that isn't playing is hidden without a fade, even if the fade of an earlier Stop is
    // still running.
    if (!playing) return Cover(false);
    MarkPlaying(false);
    Tween::Cancel(tweenID);
    tweenID = Tween::Alpha(object, 0, 0.3f, TweenType::easeOutExpo, [SELF] { Cover(false); });
}

Ref<Disposable> TWaitPanel::Bind(Stream<bool> switcher) {
    return switcher.Subscribe(this, [this](bool waits) { waits ? Play() : Stop(); });
}
