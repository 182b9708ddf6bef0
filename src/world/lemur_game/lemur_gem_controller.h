#pragma once
#include "engine/object/date_time.h"
#include "world/objects/model_holder.h"
#include "world/pickups/pickup_controller.h"

class LemurGemData;

// A gem grows out of the ground, shakes when its time is nearly up, and shrinks away.
class LemurGemObject final : public ModelHolder {
public:
    bool IsAlive = true; // it can still be struck
    bool IsBroken = false;

    void SetDisappearTime(DateTime disappearAt, TimeSpan alertTime);
    // One stroke of a pickaxe. Each player breaks a gem for himself, so only the own strokes leave their marks.
    void OnMySmash(bool broken, bool isMine);

private:
    void OnModelLoaded() override;
    void OnFreeResource() override;
    void ShowCracks(bool cracked);
    void Shake();
    void Vanish();

    Ptr<SceneObject> whole, cracked; // of its model, once that is loaded
};

class LemurGemController final : public WildPickupController {
public:
    explicit LemurGemController(Ref<LemurGemData> data); // shows it, while the player is outdoors
    ~LemurGemController() override;

    const Ref<LemurGemData> Data;
    Ptr<LemurGemObject> Object; // null while it is not loaded

    bool IsAlive() const; // it stays long enough to be worth loading
    void OnLoad() override;
    void OnFree() override;
};
