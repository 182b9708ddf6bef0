/*
 * Shows a cost that pops up, then sinks and fades out. Play runs Sink and then DoFinalize, which
 * releases the queued changes, destroys the object and calls the handler.
 */
#include "features/rewards/sink_item.h"
#include "engine/animation/curve.h"
#include "engine/object/component_type.h"
#include "features/rewards/asset_changeset_manager.h"
#include <cmath>

COMPONENT(SinkItem, Component, (accelCurveType, speed, scaleCurve, scaleSpeed, finalizeTimeOffset))

Routine SinkItem::Play() {
    YIELD(StartRoutine(Sink())); // in its own routine, so that DoFinalize runs even if Sink throws
    YIELD(DoFinalize(std::abs(finalizeTimeOffset)));
}

Routine SinkItem::Sink() {
    constexpr float Depth = 30; // UI units
    view->SetActive(false);
    if (startDelayInSec > 0) YIELD(WaitForSeconds(startDelayInSec));
    view->SetActive(true);
    coin->SetActive(useCoin);
    // A value of "50" is shown as "-50", and an empty one without the sign.
    label->text = value.empty() ? "" : "-" + value;

    auto pop = Curve::Load(scaleCurve);
    for (float t = 0; t < 1;) {
        t = std::min(t + Time::delta * scaleSpeed, 1.f);
        icon->object->scale = Vec3{1, 1, 1} * pop->Evaluate(t);
        YIELD();
    }
    for (float t = 0;;) {
        t = std::min(t + Time::delta * speed, 1.f);
        view->position = {0, -TweenCurve(accelCurveType, 0, Depth, t), 0};
        icon->color.a = label->color.a = coin->Get<Element>()->color.a = 1 - t;
        // With an offset of 0.2, sinking stops at 0.8, when the opacity is down to 0.2. The object
        // is destroyed 0.2 seconds later.
        if (t >= 1 - std::abs(finalizeTimeOffset)) break;
        YIELD();
    }
}

Routine SinkItem::DoFinalize(float destroyDelay) {
    // Comes before the handler, so that the changes are released even if the handler throws.
    ReleaseQueuedChanges();
    Destroy(object, destroyDelay);
    Call(std::exchange(finalizeHandler, nullptr));
    co_return;
}

void SinkItem::ReleaseQueuedChanges() {
    if (fxID != 0) AssetChangesetManager::Instance().UnassignFX(std::exchange(fxID, 0));
}
