#pragma once
#include "engine/tween/tween_curve.h"
#include "engine/ui/element.h"
#include "protocol/names.h"

// Shows what the player has just spent: its icon pops up, then sinks and fades. Set its fields before it starts.
class SinkItem final : public Component {
public:
    static constexpr char Id[] = "Sink Item"; // for WidgetManager::Spawn

    std::string value; // the amount
    bool useCoin = false;
    float startDelayInSec = 0;
    int64_t fxID = 0; // queued changes wait until this ID is released, which always happens exactly once; 0: none

    TweenType accelCurveType = TweenType::easeInQuad;
    float speed = 1;              // it sinks for 1 / speed seconds
    std::string scaleCurve;       // a file in assets/curves: the icon's size while it pops up
    float scaleSpeed = 1;         // it pops up within 1 / scaleSpeed seconds
    float finalizeTimeOffset = 0; // it ends early by this fraction of the sinking, then stays for this many seconds

    void SetItemTexture(Ref<gfx::Image> texture, Blueprint::StuffType) { icon->texture = std::move(texture); }
    // `handler` is called once the item has sunk, but not if it is destroyed before that.
    void SetFinalizeHandler(Action<> handler) { finalizeHandler = std::move(handler); }

    void Start() override { StartRoutine(Play()); }
    void OnDestroy() override { ReleaseQueuedChanges(); }

private:
    Routine Play();
    Routine Sink();
    Routine DoFinalize(float destroyDelay);
    void ReleaseQueuedChanges();

    Child<SceneObject> view{"Child"}, coin{"Child/Coin"};
    Child<TextureView> icon{"Child/Icon"};
    Child<TextLabel> label{"Child/Label"};
    Action<> finalizeHandler;
};
