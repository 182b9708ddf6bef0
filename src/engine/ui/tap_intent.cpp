/*
 * Sorts each tap into meant or ignored by comparing it with the run so far. Interpret ends the run
 * if necessary, judges the tap by the old state, and only then updates run_ and the last place.
 * OnWorldReacted and OnTapBecameDrag correct the record afterwards, so they have to come before
 * the next Interpret.
 */
#include "engine/ui/tap_intent.h"
#include <algorithm>

static constexpr double Pause = 0.5;

TapIntent::Meaning TapIntent::Interpret(const Tap& tap) {
    constexpr float samePlace = 40;
    const bool isOnTheSpot = !std::exchange(lastWasDrag_, false) && tap.way <= samePlace;
    // Uses the earliest possible time, so that a slow frame doesn't look like a pause: after a tap
    // at 10.0, one between 10.4 and 10.6 continues the run.
    if (!isOnTheSpot || tap.earliest - lastAt_ >= Pause) run_ = {};
    lastAt_ = tap.at;
    // Saved before Remember widens the run to the whole view, so that OnWorldReacted can undo just
    // that.
    viewBefore_ = run_.viewMeant;
    UpdateIgnoredButtons(tap, isOnTheSpot);
    // Has to be computed before lastPlace_ is overwritten below.
    const bool hasSlid = HasTargetSlidUnderFinger(tap),
               isWater = tap.on.behind.empty(); // the character can't walk on water
    const bool isMeant = IsMeant(tap) && !(hasSlid && isWater);
    if (tap.on.kind == TapTarget::World) {
        lastPlace_ = tap.on.place;
        lastPlaceAt_ = tap.at;
    }
    if (isMeant && hasSlid)
        Remember({.name = tap.on.behind, .view = tap.on.view});
    else if (isMeant)
        Remember(tap.on);
    else if (tap.on.kind == TapTarget::Button && tap.on.name != run_.meant) {
        run_.meant = tap.on.name; // keeps viewMeant, because the button may only be sliding past
        // Set only by the first tap on the button, as later ones find its name in run_.meant.
        // After a tap at 10.0, those before 10.5 are ignored without extending the wait.
        run_.buttonCountsFrom = tap.at + Pause;
    }
    if (!isMeant || std::ranges::count(ignored_, tap.on.widget, &Ignored::button)) return Nothing;
    return hasSlid ? Ground : Target;
}

// True if the player was aiming at the ground, and the moving view has brought something else to that position.
bool TapIntent::HasTargetSlidUnderFinger(const Tap& tap) const {
    constexpr float restingView = 0.3f; // cells per second; a slower view counts as resting
    const TapTarget& on = tap.on;
    const bool isBareGround = on.name == on.behind;
    if (on.kind != TapTarget::World || isBareGround || on.view != run_.viewMeant || on.name == run_.meant) return false;
    // slide is how far the ground has moved under the last tap's position, ownWay how far the
    // finger has moved from there.
    const float slide = Length(tap.leftBehind.place - lastPlace_), ownWay = Length(on.place - tap.leftBehind.place);
    const bool hasAimedAtIt = tap.leftBehind.name != on.name || ownWay > slide;
    return !hasAimedAtIt && slide > restingView * float(tap.at - lastPlaceAt_);
}

bool TapIntent::IsMeant(const Tap& tap) const {
    const TapTarget& on = tap.on;
    const bool isWorld = on.kind == TapTarget::World, isButton = on.kind == TapTarget::Button;
    if (!run_.meant || on.kind == TapTarget::Cover) return true;
    if (isWorld && on.view == run_.viewMeant) return true;
    if (run_.hasClosedMenu && (isWorld || on.kind == TapTarget::ClearBackdrop)) return true;
    // buttonCountsFrom is 0 for targets set by Remember, so repeated taps on those count at once.
    if (on.name == run_.meant) return tap.earliest >= run_.buttonCountsFrom;
    // The meant target is still where the last tap was, so the finger has moved to something else
    // on purpose.
    const bool isNeighbour = tap.leftBehind.name == run_.meant;
    return isNeighbour && (isButton || isWorld);
}

void TapIntent::Remember(const TapTarget& meant) {
    if (meant.kind == TapTarget::Cover && run_.meant) return; // the run's button will reappear after the cover
    // Keeps viewMeant as OnWorldReacted left it. Otherwise a second tap on the same object would
    // widen the run again.
    if (meant.kind == TapTarget::World && meant.name == run_.meant) return;
    if (meant.kind == TapTarget::ClearBackdrop)
        run_ = {.meant = meant.behind, .hasClosedMenu = true};
    else
        run_ = {.meant = meant.name};
    if (meant.kind == TapTarget::World) run_.viewMeant = meant.view;
}

void TapIntent::OnTapBecameDrag() { lastWasDrag_ = true; }

void TapIntent::OnWorldReacted() { run_.viewMeant = viewBefore_; }

// ---- ignoring taps on certain buttons

void TapIntent::Ignore(Ptr<SceneObject> button, double until) { ignored_.push_back({button, until, 0}); }

void TapIntent::IgnoreUntilCalm(Ptr<SceneObject> button, double pause) {
    ignored_.push_back({button, lastAt_ + pause, pause});
}

void TapIntent::UpdateIgnoredButtons(const Tap& tap, bool isOnTheSpot) {
    // Expired entries go before the rest are extended, or a pause would never end them. Destroyed
    // buttons go too, because a null entry would match taps on the world, whose widget is null.
    std::erase_if(
        ignored_, [&](auto& it) { return !it.button || it.until <= tap.earliest || (it.pause > 0 && !isOnTheSpot); });
    for (auto& it : ignored_)
        if (it.pause > 0) it.until = tap.at + it.pause;
}
