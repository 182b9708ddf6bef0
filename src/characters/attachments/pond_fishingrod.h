#pragma once
#include "characters/attachments/fishingrod.h"

class PondFishController;
class PondFishObject;
enum class E_POND_FISH_STATE;

// The rod for the pond's fishing contest. Its callers cast it, spawn the fish and turn its wheel. The rod moves the
// cork and colours the line according to its tension. Depending on the wheel and the fish, it makes the character pull
// or release the line (character_state_pond_fishing.h). When the character leaves these states, the rod is put away,
// and its fish is removed unless it is swimming away.
class PondFishingrod final : public RodWithCork {
public:
    static Ptr<PondFishingrod> Of(Ptr<CharacterBase> character); // null: the character holds no such rod
    static bool IsFishing(Orvo::E_CHARACTER_STATE state);

    void DropCork(Vec3 place, Ptr<SceneObject> fishingSpotFX); // the effect, if any, follows the cork
    void AttachFishObject(int32_t fishRefID, Vec3 pondFishSpawnPoint);
    // Attaches the fish to the cork, so that both are pulled out. If there is none yet, creates one from `fishRefID`.
    void Hook(int32_t fishRefID);

    Ptr<PondFishObject> GetFishObject() const; // null: the fish hasn't appeared yet, or has left
    E_POND_FISH_STATE GetFishState() const;
    bool IsFishAround() const;  // whether the fish is circling the cork
    bool CanPressWheel() const; // whether the fish is on the line
    void PressWheel();
    void ReleaseWheel() { wheelPressed = false; }
    void SetTension(float share) { tension = share; } // the line's tension, from 0 to 100

    void Update() override;
    void OnDestroy() override;

private:
    struct CorkMove {
        Vec3 target;
        float speed;
    };
    Routine FloatCork();
    bool IsCastOver() const;
    void PullOrReleaseLine();
    CorkMove NextCorkMove() const;
    void ShowTension();

    Ref<PondFishController> pondFishController;
    Ptr<SceneObject> fishingSpotFX;
    Vec3 corkTargetPos;           // where the cork was dropped
    float floatingHeight = 0;     // the cork's height after it has settled
    bool wheelControlled = false; // the wheel has been pressed at least once
    bool wheelPressed = false, hookFish = false;
    bool wasFishing = false; // whether the character was fishing in the last frame
    float tension = 1;
};
