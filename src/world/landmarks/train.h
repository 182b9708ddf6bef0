#pragma once
#include "engine/math/vec2.h"
#include "engine/object/component.h"
#include "engine/object/enum_type.h"

class AuthCtxVisitTown;
class CharacterBase;
class ClipPlayer;
class ClipState;
class ParticleSystem;

// Brings one character to the station, waits until he stands on the platform, leaves and destroys itself. Its clips move
// it along x; it is drawn only between the ground's tunnels.
//   train->SetCharacter(character);   character->ChangeState(New<CharacterStateTrainRun>(train), /*reset=*/true);
class Train final : public Component {
public:
    NESTED_ENUM(E_TRAIN_STATE, NONE, ARRIVAL, STOP, DEPARTURE);
    E_TRAIN_STATE trainState = E_TRAIN_STATE::NONE; // set by ChangeState
    Ptr<SceneObject> socketObject;                  // where the passenger is
    Ptr<ParticleSystem> smokeEmitter;

    Train();
    ~Train() override;

    void ChangeState(E_TRAIN_STATE state);           // it arrives by itself when it is made
    void SetCharacter(Ptr<CharacterBase> passenger); // who is hidden until it comes out of the tunnel
    void VisitTown(Ref<AuthCtxVisitTown> context);   // leaves with its passenger, and then logs in at that town
    void BypassStation() { bypassStation = true; }   // it doesn't wait for its passenger

    void EnableSmoke(bool viaTunnel); // at a tunnel's mouth also its lights
    void DisableSmoke(bool viaTunnel);
    void ApplyLuminance(float pointLightValue, float glowValue);

    Ptr<SceneObject> GetTrainSocket() const { return socketObject; }
    Vec2 GetPassengerLogicPos() const;
    float GetPassengerHeight() const; // of the floor there
    Vec2 GetBoardingLogicPos() const; // on the platform, another place each time
    Vec3 GetBoardingPhysicPos() const;

    void Awake() override;
    void OnEnable() override;
    void Start() override;
    void Update() override;
    void OnDestroy() override;

private:
    bool HasTunnels() const { return clipX.x != clipX.y; }
    void CutOffInTunnels();
    float SecondsBehindTunnel() const;
    Ref<ClipState> ClipOfState() const;
    float PlaceAt(float time) const; // of its state
    void NoticeTunnels();
    void PlayClipOfState();
    void SwitchLights(bool on);
    void LetPassengerOff();
    bool IsPassengerRiding() const;
    bool HasArrived() const;
    bool MayLeave() const;
    void EndJourney();
    void Vanish();

    Ptr<ClipPlayer> trainAnim;
    Ptr<CharacterBase> character;
    Ref<AuthCtxVisitTown> authCtx; // of the town for which the player leaves
    float stateTimer = 0, stateLength = 0;
    bool inbound = false; // its passenger has got off
    bool bypassStation = false;
    Vec2 clipX; // between the tunnels; both equal: there are none
};
