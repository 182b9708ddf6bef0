#pragma once
#include "engine/math/vec2.h"
#include "engine/object/component.h"
#include "engine/object/enum_type.h"

class AuthCtxVisitTown;
class CharacterBase;
class ClipPlayer;
class ClipState;
class ParticleSystem;

// Brings one character to the station, waits until the character stands on the platform, leaves again, and is
// destroyed. Its animation clips move it along x. It is only drawn between the ground's tunnels.
//   train->SetCharacter(character);   character->ChangeState(New<CharacterStateTrainRun>(train), /*reset=*/true);
class Train final : public Component {
public:
    NESTED_ENUM(E_TRAIN_STATE, NONE, ARRIVAL, STOP, DEPARTURE);
    E_TRAIN_STATE trainState = E_TRAIN_STATE::NONE; // set by ChangeState
    Ptr<SceneObject> socketObject;                  // where the passenger is
    Ptr<ParticleSystem> smokeEmitter;

    Train();
    ~Train() override;

    void ChangeState(E_TRAIN_STATE state);           // the train also enters ARRIVAL whenever it is enabled
    void SetCharacter(Ptr<CharacterBase> passenger); // the passenger is hidden until the train leaves the tunnel
    void VisitTown(Ref<AuthCtxVisitTown> context);   // leaves with the passenger, then logs in to that town
    void BypassStation() { bypassStation = true; }   // the train won't wait for its passenger

    void EnableSmoke(bool viaTunnel); // viaTunnel: the train is at a tunnel's mouth, so its lights are switched, too
    void DisableSmoke(bool viaTunnel);
    void ApplyLuminance(float pointLightValue, float glowValue);

    Ptr<SceneObject> GetTrainSocket() const { return socketObject; }
    Vec2 GetPassengerLogicPos() const;
    float GetPassengerHeight() const; // height of the floor under the passenger
    Vec2 GetBoardingLogicPos() const; // a random position on the platform
    Vec3 GetBoardingPhysicPos() const;

    void Awake() override;
    void OnEnable() override;
    void Start() override;
    void Update() override;
    void OnDestroy() override;

private:
    bool HasTunnels() const { return clipX.x != clipX.y; }
    void HideInsideTunnels();
    float ArrivalSecondsToSkip() const;
    Ref<ClipState> ClipOfState() const;
    float XAt(float time) const; // the train's x at that time of its current clip
    void SwitchSmokeAtTunnels();
    void PlayClipOfState();
    void SwitchLights(bool on);
    void LetPassengerOff();
    bool IsPassengerRiding() const;
    bool HasArrived() const;
    bool MayLeave() const;
    void FinishDeparture();
    void Vanish();

    Ptr<ClipPlayer> trainAnim;
    Ptr<CharacterBase> character;
    Ref<AuthCtxVisitTown> authCtx; // for the town that the passenger is travelling to
    float stateTimer = 0, stateLength = 0;
    bool inbound = false; // true: the train has brought its passenger, who has got off
    bool bypassStation = false;
    Vec2 clipX; // the range of x between the tunnels, where the train is drawn; both equal: no tunnels
};
