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

// Shows a gain that pops up where it was earned, and flies to where it is counted. Set its fields in the frame in which
// it is created:
//   auto coins = Magnet::Spawn<MagnetCoin>(slot);
//   coins->SetAmount(50);
//   assets->CoinFxID = coins->AssignFX();
// However it ends, it releases its ID and lowers the HUD button that it has raised. It plays its sound and calls its
// handler only when it lands or has no destination. Its positions are in UI units, relative to the centre of the
// screen. It flies in front of any screen that the player opens in the meantime, but behind popups that dim everything
// else, such as questions.
class Magnet : public Component {
public:
    template<class Kind> static Ptr<Kind> Spawn(Vec2 point, float startDelayInSec = 0) { // throws without a UI root
        return As<Kind>(Spawn(Kind::Id, point, startDelayInSec));
    }
    template<class Kind> static Ptr<Kind> Spawn(Ptr<SceneObject> view) { return Spawn<Kind>(ScreenPointOf(view)); }
    template<class Kind = Magnet> static bool IsAnyFlying() { return bool(Screen()->GetInChildren<Kind>(true)); }
    // Moves all current magnets behind `screen`, so that it can be read.
    static void SendAllBehind(const LayerPanel& screen);

    // ---- set by the code that creates the magnet
    int64_t fxID = 0;           // queued changes wait until this ID is released; 0: none
    float startDelayInSec = 0;  // the magnet stays invisible during this delay
    Ptr<SceneObject> targetObj; // replaces the usual destination; only its position when the magnet appears counts
    int64_t AssignFX();         // sets fxID to a new ID and returns it
    void SetFinalizeHandler(Action<> handler) { finalizeHandler = std::move(handler); }
    void SetItemTexture(Ref<gfx::Image> texture);

    // ---- set by the magnet's template
    Ptr<SceneObject> view;          // everything visible
    Ptr<SceneObject> iconTransform; // what is scaled and rotated
    std::string scaleCurve;         // a file in assets/curves: the icon's size while it pops up
    float scaleSpeed = 1;           // it pops up within 1 / scaleSpeed seconds
    float speed = 1;                // it flies for 1 / speed seconds
    TweenType accelCurveType = TweenType::linear;
    Vec2 controlPointOffset1;     // control point of the curved path, relative to its start
    float rotationSpeed = 0;      // degrees over the whole flight
    float finalizeTimeOffset = 0; // it lands early by this fraction of the flight, then stays for this many seconds

    void Start() override;
    void OnDisable() override; // destroys the magnet, because it couldn't continue later
    void OnDestroy() override;

protected:
    // ---- overridden by each kind
    virtual bool FindTarget(); // finds the destination when the magnet appears; false: there is none
    virtual bool FindTargetOnHud(HUDPlaces& /*hud*/) { return false; } // called by FindTarget if targetObj is null
    virtual Routine Appear() { return Intro(); }                       // runs before the flight
    virtual std::optional<Vec2> Destination(); // called every frame; nullopt: the magnet lands where it is
    virtual void OnFlightStep(float /*progress*/) {}
    virtual void OnLanded() { Call(std::exchange(finalizeHandler, nullptr)); }
    virtual void OnFinished() {} // called when the magnet disappears after landing
    virtual bool StartsByItself() const { return true; }

    // ---- used by the overrides
    // Follow, FlyTo and RaiseHudButton always return true, so that overrides can return their result.
    bool Follow(Ptr<SceneObject> target); // flies to the target even if it moves
    bool FlyTo(Vec2 point);
    bool RaiseHudButton(HUDPlaces& hud, HUDPlace place); // shows the button in front of all screens and follows it
    Routine Play();
    Routine Intro();
    void ScaleIcon(float progress);
    static Vec2 ScreenPointOf(Ptr<SceneObject> widget);

private:
    static Ptr<SceneObject> Screen();
    static Ptr<Magnet> Spawn(const std::string& templateName, Vec2 point, float startDelayInSec);
    Routine Fly();
    Routine DoFinalize(float destroyDelay);
    void Release();

    Ptr<SceneObject> targetTransform;
    Vec2 targetPosition; // the last known position of targetTransform
    Ptr<HUDPlaces> raisedOn;
    HUDPlace raisedPlace = {};
    Ptr<SceneObject> raisedButton;
    Ref<Curve> scaleKeys;
    Action<> finalizeHandler;
    bool hasDestination = false; // FindTarget has found a destination
    bool isReleased = false;
};
