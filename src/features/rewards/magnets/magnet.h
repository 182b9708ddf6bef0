#pragma once
#include "engine/animation/curve.h"
#include "engine/math/vec2.h"
#include "engine/object/component.h"
#include "engine/tween/tween_curve.h"
#include <optional>

namespace gfx {
class Image;
}
class HUDPlaces;
class LayerPanel;
enum class HUDPlace;

// A gain that pops up where it was earned, and flies to where it is counted. Its maker fills it in the frame of its making:
//   auto coins = Magnet::Spawn<MagnetCoin>(slot);
//   coins->SetAmount(50);
//   assets->CoinFxID = coins->AssignFX();
// However it ends, it gives its id back and lowers the button that it has raised. Only when it lands, or finds nothing to
// fly to, does it sound and call its handler. Its points are in units from the centre of the screen.
// It flies over whatever screen the player opens meanwhile, but behind a popup that dims all else, as a question does.
class Magnet : public Component {
public:
    template<class Kind> static Ptr<Kind> Spawn(Vec2 point, float startDelayInSec = 0) { // throws without a screen
        return As<Kind>(Spawn(Kind::Id, point, startDelayInSec));
    }
    template<class Kind> static Ptr<Kind> Spawn(Ptr<SceneObject> view) { return Spawn<Kind>(PointOf(view)); }
    template<class Kind = Magnet> static bool IsAnyUnderWay() { return bool(Screen()->GetInChildren<Kind>(true)); }
    static void LetAllPassBehind(const LayerPanel& screen); // those that are there now: it tells something

    // ---- its maker's
    int64_t fxID = 0;           // of the changes that wait for it; 0: none
    float startDelayInSec = 0;  // unseen
    Ptr<SceneObject> targetObj; // in place of the kind's own goal: where this stands when the magnet appears
    int64_t AssignFX();         // takes a new id
    void SetFinalizeHandler(Action<> handler) { finalizeHandler = std::move(handler); }
    void SetItemTexture(Ref<gfx::Image> texture); // of its icon

    // ---- its template's
    Ptr<SceneObject> view;          // all that is seen of it
    Ptr<SceneObject> iconTransform; // what grows and turns
    std::string scaleCurve;         // of assets/curves: the icon's size while it pops up
    float scaleSpeed = 1;           // the popping takes 1 / scaleSpeed seconds
    float speed = 1;                // and the flight 1 / speed
    TweenType accelCurveType = TweenType::linear;
    Vec2 controlPointOffset1;     // from its start: what pulls its way into a bow
    float rotationSpeed = 0;      // degrees in the whole flight
    float finalizeTimeOffset = 0; // it lands so much of its flight early, and stays so many seconds

    void Start() override;
    void OnDisable() override; // it could not go on, so it goes
    void OnDestroy() override;

protected:
    // ---- what a kind says
    virtual bool SetUp();                                      // when it appears. False: there is nothing to fly to
    virtual bool SetUpOn(HUDPlaces& /*hud*/) { return false; } // what SetUp does without a targetObj
    virtual Routine Appear() { return Intro(); }               // between that and the flight
    virtual std::optional<Vec2> Destination();                 // at every step; none: it lands where it is
    virtual void OnFlightStep(float /*progress*/) {}
    virtual void OnLanded() { Call(std::exchange(finalizeHandler, nullptr)); }
    virtual void OnGone() {} // after it has landed and stayed
    virtual bool StartsByItself() const { return true; }

    // ---- what it says it with. These give true, for SetUp
    bool Follow(Ptr<SceneObject> target); // also when it moves
    bool FlyTo(Vec2 point);
    bool Raise(HUDPlaces& hud, HUDPlace place); // and follows it
    Routine Play();
    Routine Intro();
    void ScaleIcon(float progress);
    static Vec2 PointOf(Ptr<SceneObject> widget);

private:
    static Ptr<SceneObject> Screen();
    static Ptr<Magnet> Spawn(const std::string& templateName, Vec2 point, float startDelayInSec);
    Routine Fly();
    Routine DoFinalize(float destroyDelay);
    void Release();

    Ptr<SceneObject> targetTransform;
    Vec2 targetPosition; // where that was last seen
    Ptr<HUDPlaces> raisedOn;
    HUDPlace raisedPlace = {};
    Ptr<SceneObject> raisedButton;
    Ref<Curve> scaleKeys;
    Action<> finalizeHandler;
    bool hasGoal = false; // it has been set up, and found one
    bool isReleased = false;
};
