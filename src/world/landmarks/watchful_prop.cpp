/*
 * Turns changes of the game's state into calls of Refresh. Subscriptions made in Watch, level-ups
 * and time triggers only set ViewIsDirty; the stream set up in Awake then refreshes the prop once
 * per frame at most. The subscriptions in the bag are renewed on loading and dropped on disabling.
 */
#include "world/landmarks/watchful_prop.h"
#include "core/events/world_event_manager.h"
#include "core/game/game_manager.h"
#include "core/game/server_clock.h"
#include "engine/object/component_type.h"
#include "world/effects/cue_bird_nest.h"
#include "world/effects/tip_icon_manager.h"
#include "world/objects/go_helper.h"
#include "world/traits/trait_time_trigger.h"

COMPONENT(WatchfulProp, Component)

static void StopTimeTriggers(const WatchfulProp& prop) {
    if (auto trigger = prop.Get<TraitTimeTrigger>()) trigger->StopAll();
}

void WatchfulProp::Awake() {
    ViewIsDirty.AsStream().OnlyTrue().OncePerFrame().Subscribe(this, [this](bool) {
        // Cleared before Refresh, so that a change made during Refresh can set it again.
        ViewIsDirty = false;
        if (!GameManager->IsTownActive()) return;
        // Must come before Refresh, which may call RefreshAt; afterwards it would stop the new
        // triggers too.
        StopTimeTriggers(*this);
        Refresh();
    });
}

void WatchfulProp::OnEnable() {
    if (GameManager->IsMapToolMode()) return;
    GameManager->TownScenePhase.Subscribe(WhileOn(), [this](TownScenePhase phase) {
        if (phase != TownScenePhase::Loaded) return;
        // Without this, a second Loaded phase would subscribe everything twice.
        watched.Clear();
        RefreshOn(WorldEventManager::Instance().OnLevelUpAsObservable());
        Watch();
        ViewIsDirty = true;
    });
}

void WatchfulProp::OnDisable() {
    watched.Clear();
    StopTimeTriggers(*this);
}

void WatchfulProp::RefreshAt(DateTime serverTime) {
    if (serverTime >= ServerClock->Now())
        GetOrAdd<TraitTimeTrigger>()->Run(serverTime, GOAction<>::New(object)->OnLive([SELF] { ViewIsDirty = true; }));
}

void WatchfulProp::SetTipAndBirdVisible(Blueprint::TipIconType tip, bool show) {
    if (show) {
        TipIconManager::Instance().Show(tip, object);
        Get<CueBirdNest>()->AppearBird(GOHelper::FindChild(object, "NestSocket"));
    } else {
        TipIconManager::Instance().Hide(tip);
        Get<CueBirdNest>()->DisappearBird();
    }
}
