#pragma once
#include "characters/states/character_state_manager.h"
#include "characters/states/emotion_state.h"
#include "engine/physics/collider.h"
#include "foundation/go_action.h"
#include "protocol/names.h"
#include "world/objects/physical_object.h"
#include <map>

class CharacterState;
class TraitPropActionPoint;
using Orvo::E_CHARACTER_STATE;

namespace ReleasePropOptions {
enum { None = 0, SendSync = 1, MandatoryRelease = 2, FallOnGround = 4, FastMove = 8 };
}
struct Pose {
    Vec3 position, eulerAngles;
};

// A character: its machine of states, its place on a prop. Its operations stand in one .cpp per subject.
class CharacterBase : public PhysicalObject {
public:
    void Awake() override;
    void Start() override { UnoccupyProp(); }
    void Update() override;
    void OnDisable() override { UnoccupyProp(); }
    void OnDestroy() override;

    E_CHARACTER_STATE GetCurrentCharacterState() const;
    bool ChangeState(Ref<CharacterState> nextState, bool reset = false);
    void ChangeState(Ref<CharacterState> nextState, Action<> onFail);
    Ref<CharacterStateManager> GetCharacterStateManager() const { return stateManager; }

    // character_base_prop.cpp
    bool OccupyProp(Ptr<TraitPropActionPoint> traitActionPoint, Ptr<SceneObject> actionPoint);
    void UnoccupyProp();
    void ActivateRootCollider(bool active) { colliderOnRoot->SetEnabled(active); }
    bool IsPropTransformChanged(Ptr<TraitPropActionPoint> traitActionPoint) const;
    Pose GetEndActionPoint(Ptr<TraitPropActionPoint> traitActionPoint, Ptr<SceneObject> actionPoint) const;
    bool ReleasePropAndDoAction(Vec3 targetPos, Action<> actionHandler, int options); // false: the action will not run
    void CallAfterReleasePropHandler(Ref<GOAction<>> actionHandler, bool queue, bool fallOnGround);
    Ptr<TraitPropActionPoint> GetOccupyingProp() const { return occupyingProp; }

    E_EMOTION_STATE GetEmotionState() const { return emotion; }
    E_EMOTION_STATE emotion = E_EMOTION_STATE::DEFAULT; // TODO a machine of its own

    // TODO the clip player and the shadow; these remember what they were asked
    float ChangeCharacterAnimation(const std::string& clip, bool reset, bool allowSameAnim); // gives the clip's seconds
    std::map<std::string, float> clips;
    std::vector<std::string> played;
    bool shadow = true;

private:
    Ref<CharacterStateManager> stateManager;
    bool occupying = false; // also while the prop is gone already
    Ptr<TraitPropActionPoint> occupyingProp;
    Vec3 occupyingPropPosition, occupyingPropEulerAngles;
    Ptr<Collider> colliderOnRoot;
};

class PlayerCharacter : public CharacterBase {};
