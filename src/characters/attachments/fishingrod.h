// The rods that characters fish with.
#pragma once
#include "engine/object/component.h"
#include "protocol/names.h"

class CharacterBase;
class ClipPlayer;
class FishFlockController;
class FishObject;
class LineRenderer;

// What the rod of the open water and that of the pond share: the cork and its line. It stands on the holder of the
// rod's model, and ends when the rod is put away; the cork then goes back with the model.
class RodWithCork : public Component {
public:
    Ptr<CharacterBase> actor; // who holds it

    static void PutAway(Ptr<CharacterBase> character, bool playAnim); // does nothing when it holds no rod
    Vec3 GetCorkPosition() const { return corkObject->WorldPosition(); }
    static void PlayFxEffect(Vec3 physic_pos); // a splash

    void Awake() override;
    void OnDestroy() override;

protected:
    static Ptr<SceneObject> HolderOfRod(Ptr<CharacterBase> character); // of whatever its right hand holds, or null

    bool IsAttached() const { return isAttached; }
    void DetachCork(Vec3 place); // it lies there at once, upright and on its line
    void AttachCork();           // the line goes, and the cork flies back to the rod with whatever hangs on it
    // One step of a frame: upright towards the place, turned by `angle` degrees. The line follows.
    void UpdateCorkPosition(Vec3 place, float angle, float speed);

    Ptr<SceneObject> corkObject;
    Ptr<LineRenderer> lineRenderer;

private:
    void ShowOnWater(bool on);

    Ptr<SceneObject> fishingrodRoot, rodTip;
    Vec3 restPosition; // of the cork, within fishingrodRoot
    Quat restRotation;
    bool isAttached = true;
};

// The rod for the river and the sea. It calls the fish, moves the cork as its holder's state says, and takes the holder
// on to the next state when the fish bites, leaves or is pulled in (character_state_fishing.h). When the holder is taken
// out of these states halfway, the rod puts itself away.
class Fishingrod final : public RodWithCork {
public:
    static Ptr<Fishingrod> Of(Ptr<CharacterBase> character); // null: it holds none
    static bool IsFishing(Orvo::E_CHARACTER_STATE state);

    // targetFishRefID: the row of the fish that will be caught; 0: the one that bites gets away.
    void DropCork(Vec3 corkTargetPos, int32_t targetFishRefID, Blueprint::FishHabitat habitat);
    bool CanFishTimeStart() const; // the fish that will bite circles the cork

    // For a rod whose parts have clip players of their own: each gets the clips of the root's, at their usual speed.
    static void InitAnimation(Ptr<SceneObject> fishrodObject);
    static void SetAnimationSpeed(Ptr<ClipPlayer> animation, float speed); // of all its clips; it may be null

    void Update() override;
    void OnDestroy() override;

private:
    void UpdateOnWater(Orvo::E_CHARACTER_STATE state);
    void UpdateOnRod(Orvo::E_CHARACTER_STATE state);
    Vec3 NextCorkPosition(Orvo::E_CHARACTER_STATE state);
    void WatchTargetFish();
    void FishFight();
    void FishTake();
    void FishDisappear();
    void EndFlock();

    Ref<FishFlockController> flockController; // from the drop until its fish have been sent away or stored
    Ptr<FishObject> targetFish;
    int32_t targetFishRefID = 0;
    Vec3 corkTargetPos; // where it has landed
    float animTimer = 0;
    float corkAngle = 0;
    float nibbleTime = 0; // for which the fish circles before it bites
    bool wasCast = false;
    Orvo::E_CHARACTER_STATE lastState = {}; // of the holder, at the end of the last frame
};
