/*
 * Grows a mark on a nest point and shrinks it away again. Both directions share one object and one
 * tween, so a change of direction first cancels the running tween.
 */
#include "world/effects/cue_attraction.h"
#include "core/resources/resource_helper.h"
#include "engine/object/component_type.h"
#include "engine/tween/tween.h"

COMPONENT(CueAttraction, Component)

static constexpr float CueTime = 0.5f;

void CueAttraction::AppearCue(Ptr<SceneObject> nestPoint) {
    if (std::exchange(show, true) && cue) return;
    Tween::Cancel(tweenID);
    // A mark that is still shrinking is reused and grows back from its present size.
    if (cue)
        cue->SetParent(nestPoint);
    else {
        cue = ResourceHelper::SpawnTemplate(E_BUNDLE_TYPE::FX, "ICON_3D_EnvPointA01", nestPoint);
        cue->scale = {};
    }
    tweenID = Tween::Scale(cue, {1, 1, 1}, CueTime, TweenType::easeOutCubic);
}

void CueAttraction::DisappearCue() {
    if (!std::exchange(show, false) || !cue) return;
    Tween::Cancel(tweenID);
    tweenID = Tween::Scale(cue, {}, CueTime, TweenType::easeInCubic, [gone = cue] { DestroyNow(gone); });
}
