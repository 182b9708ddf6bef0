/*
 * Runs short-lived icons from Start to their own destruction. RisingIcon::Start launches the
 * virtual Play, which waits for Rise, releases the changes queued under fxID and then schedules
 * the destruction. OnDestroy releases them too, which covers an icon that is cut short.
 * FloatingBonus replaces Play, so its changes wait until OnDestroy.
 */
#include "features/rewards/floating_icons.h"
#include "engine/object/component_type.h"
#include "engine/tween/tween.h"
#include "features/rewards/asset_changeset_manager.h"

COMPONENT(RisingIcon, Component, (child))
COMPONENT(FloatingExp, RisingIcon)
COMPONENT(FloatingFieldPoint, RisingIcon)
COMPONENT(FloatingBonus, RisingIcon, (startDelayInSec))
COMPONENT(FloatingCoin, Component, (duration))
COMPONENT(FloatingRuby, FloatingCoin)

void RisingIcon::Start() {
    Component::Start();
    StartRoutine(Play());
}

void RisingIcon::OnDestroy() {
    Component::OnDestroy();
    ReleaseQueuedChanges();
}

// Zeroes fxID while reading it, so that OnDestroy passes 0 after Play has already released the ID.
void RisingIcon::ReleaseQueuedChanges() { AssetChangesetManager::Instance().UnassignFX(std::exchange(fxID, 0)); }

Routine RisingIcon::Rise() {
    child->SetActive(true);
    // The steps 10, 8, 6, 4 and 2 slow the icon down over five frames, 30 units in total.
    for (float step = 10; step > 0; step -= 2) { // UI units per frame
        child->position.y += step;
        YIELD();
    }
}

Routine RisingIcon::Play() {
    constexpr float SecondsAtTheTop = 1.5f;
    YIELD(StartRoutine(Rise())); // in its own routine, so that the queued changes are released even if Rise throws
    ReleaseQueuedChanges();
    Destroy(object, SecondsAtTheTop);
}

Routine FloatingBonus::Play() { // doesn't call the base function, because this icon also bounces and fades
    constexpr float BounceSeconds = 0.5f, SecondsAtTheTop = 0.8f, FadeSeconds = 0.2f;
    child->SetActive(false);
    if (startDelayInSec > 0) YIELD(WaitForSeconds(startDelayInSec));
    child->scale = {};
    // Not awaited, so the icon grows while Rise moves it.
    Tween::Scale(child, {1, 1, 1}, BounceSeconds, TweenType::easeOutBounce);
    YIELD(Rise());
    Tween::Alpha(child, 0, FadeSeconds, TweenType::easeInQuad, [whole = object] {
        Destroy(whole);
    }).Delay(SecondsAtTheTop);
}

void FloatingCoin::Start() {
    Component::Start();
    Destroy(object, duration);
}
