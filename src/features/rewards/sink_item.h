#pragma once
#include "engine/tween/tween_curve.h"
#include "engine/ui/element.h"
#include "protocol/names.h"

// What the player has just spent in the town: its icon pops up, and sinks away. Its maker sets the fields before it starts.
class SinkItem final : public Component {
public:
    static constexpr char Id[] = "Sink Item"; // for WidgetManager::Spawn

    std::string value; // the amount
    bool useCoin = false;
    float startDelayInSec = 0;
    int64_t fxID = 0; // of the changes that wait for it: released once, however it ends. 0: none

    TweenType accelCurveType = TweenType::easeInQuad;
    float speed = 1;              // of the sinking, which takes 1 / speed seconds
    std::string scaleCurve;       // of the pop, from 0 to 1
    float scaleSpeed = 1;         // of the pop, which takes 1 / scaleSpeed seconds
    float finalizeTimeOffset = 0; // it ends so much of the sinking early, and then stays so many seconds

    void SetItemTexture(Ref<gfx::Image> texture, Blueprint::StuffType) { icon->texture = std::move(texture); }
    void SetFinalizeHandler(Action<> handler) { finalizeHandler = std::move(handler); } // not when it is cut short

    void Start() override { StartRoutine(Play()); }
    void OnDestroy() override { ReleaseChanges(); }

private:
    Routine Play();
    Routine Sink();
    Routine DoFinalize(float destroyDelay);
    void ReleaseChanges();

    Child<SceneObject> view{"Child"}, coin{"Child/Coin"};
    Child<TextureView> icon{"Child/Icon"};
    Child<TextLabel> label{"Child/Label"};
    Action<> finalizeHandler;
};
