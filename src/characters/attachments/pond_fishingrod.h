#pragma once
#include "characters/attachments/fishingrod.h"

class PondFishController;
class PondFishObject;
enum class E_POND_FISH_STATE;

// The rod of the pond's contest. Others cast it, call the fish and turn its wheel; it moves the cork, colours the line by
// its tension, and lets its holder pull or give line as the wheel and the fish demand
// (character_state_pond_fishing.h). When the holder is taken out of these states, the rod puts itself away; its fish goes
// with it, unless it is swimming off.
class PondFishingrod final : public RodWithCork {
public:
    static Ptr<PondFishingrod> Of(Ptr<CharacterBase> character); // null: it holds none
    static bool IsFishing(Orvo::E_CHARACTER_STATE state);

    void DropCork(Vec3 place, Ptr<SceneObject> fishingSpotFX); // the effect, if any, then stays below the cork
    void AttachFishObject(int32_t fishRefID, Vec3 pondFishSpawnPoint);
    void Hook(int32_t fishRefID); // the fish hangs on the cork, and comes out with it. Without one, it is of that row

    Ptr<PondFishObject> GetFishObject() const; // null: none has come, or it has gone
    E_POND_FISH_STATE GetFishState() const;
    bool IsFishAround() const;  // it circles the cork
    bool CanPressWheel() const; // it hangs on the line
    void PressWheel();
    void ReleaseWheel() { wheelPressed = false; }
    void SetTension(float share) { tension = share; } // of the line, from 0 to 100

    void Update() override;
    void OnDestroy() override;

private:
    struct CorkMove {
        Vec3 target;
        float speed;
    };
    Routine FloatCork();
    bool IsComingIn() const;
    void SteerHolder();
    CorkMove NextCorkMove() const;
    void ShowTension();

    Ref<PondFishController> pondFishController;
    Ptr<SceneObject> fishingSpotFX;
    Vec3 corkTargetPos;           // where it was dropped
    float floatingHeight = 0;     // of the cork, once it has settled
    bool wheelControlled = false; // the wheel has been pressed
    bool wheelPressed = false, hookFish = false;
    bool wasFishing = false; // its holder, in the last frame
    float tension = 1;
};
