// Fishing rods.
#pragma once
#include "engine/object/component.h"
#include "protocol/names.h"

class CharacterBase;
class ClipPlayer;
class FishFlockController;
class FishObject;
class LineRenderer;

// The base of the rods for open water and for the pond: a cork and its line. The component is on the object that holds
// the rod's model, and is destroyed when the rod is put away. The cork then returns to the pool with the model.
class RodWithCork : public Component {
public:
    Ptr<CharacterBase> actor; // the character that holds the rod

    static void PutAway(Ptr<CharacterBase> character, bool playAnim); // does nothing if the character holds no rod
    Vec3 GetCorkPosition() const { return corkObject->WorldPosition(); }
    static void PlayFxEffect(Vec3 physic_pos); // plays a splash

    void Awake() override;
    void OnDestroy() override;

protected:
    static Ptr<SceneObject> RightHandItemOf(Ptr<CharacterBase> character); // null: the right hand is empty

    bool IsCorkAttached() const { return isAttached; }
    void DetachCork(Vec3 place); // puts the cork there immediately, upright and with its line
    void AttachCork();           // hides the line; the cork flies back to the rod with whatever is attached to it
    // Moves the cork one frame's step towards `place`, upright and turned by `angle` degrees. The line follows.
    void UpdateCorkPosition(Vec3 place, float angle, float speed);

    Ptr<SceneObject> corkObject;
    Ptr<LineRenderer> lineRenderer;

private:
    void SetCorkFloating(bool on);

    Ptr<SceneObject> fishingrodRoot, rodTip;
    Vec3 restPosition; // where the cork hangs on the rod, relative to fishingrodRoot
    Quat restRotation;
    bool isAttached = true;
};

// The rod for the river and the sea. It spawns the fish and moves the cork according to the character's state. It
// changes that state when the fish bites, leaves or is pulled in (character_state_fishing.h). If the character leaves
// these states early, the rod is put away.
class Fishingrod final : public RodWithCork {
public:
    static Ptr<Fishingrod> Of(Ptr<CharacterBase> character); // null: the character holds no such rod
    static bool IsFishing(Orvo::E_CHARACTER_STATE state);

    // targetFishRefID: the row of the fish that will be caught; 0: the fish that bites gets away.
    void DropCork(Vec3 corkTargetPos, int32_t targetFishRefID, Blueprint::FishHabitat habitat);
    bool CanFishTimeStart() const; // whether the fish that will bite is circling the cork

    // Adds the rod's clips to each of its parts that has its own ClipPlayer, and sets their normal speed.
    static void InitAnimation(Ptr<SceneObject> fishrodObject);
    static void SetAnimationSpeed(Ptr<ClipPlayer> animation, float speed); // affects all clips; `animation` may be null

    void Update() override;
    void OnDestroy() override;

private:
    void UpdateCorkOnWater(Orvo::E_CHARACTER_STATE state);
    void UpdateCorkOnRod(Orvo::E_CHARACTER_STATE state);
    Vec3 NextCorkPosition(Orvo::E_CHARACTER_STATE state);
    void ReactToTargetFish();
    void FishFight();
    void EndFight();
    void FishDisappear();
    void RemoveTargetAndDismissFlock();

    Ref<FishFlockController> flockController; // null unless there are fish at the cork
    Ptr<FishObject> targetFish;
    int32_t targetFishRefID = 0;
    Vec3 corkTargetPos; // where the cork has landed
    float animTimer = 0;
    float corkAngle = 0;
    float nibbleTime = 0; // how long the fish circles before it bites
    bool wasCast = false;
    Orvo::E_CHARACTER_STATE lastState = {}; // the character's latest fishing state
};
