#pragma once
#include "engine/object/date_time.h"
#include "world/objects/model_holder.h"
#include "world/pickups/pickup_controller.h"

class LemurGemData;

// A gem. It grows out of the ground, shakes when its time is nearly up, and then shrinks away.
class LemurGemObject final : public ModelHolder {
public:
    bool IsAlive = true; // players can still hit the gem
    bool IsBroken = false;

    void SetDisappearTime(DateTime disappearAt, TimeSpan alertTime);
    // Shows a hit with a pickaxe. Each player breaks their own copy of the gem, so others' hits leave no cracks here.
    void OnMySmash(bool broken, bool isMine);

private:
    void OnModelLoaded() override;
    void OnFreeResource() override;
    void SetCracked(bool cracked);
    void Shake();
    void Vanish();

    Ptr<SceneObject> whole, cracked; // parts of the model; null until it is loaded
};

class LemurGemController final : public WildPickupController {
public:
    explicit LemurGemController(Ref<LemurGemData> data); // also shows the gem if the player is outdoors
    ~LemurGemController() override;

    const Ref<LemurGemData> Data;
    Ptr<LemurGemObject> Object; // null while the gem isn't loaded

    bool IsAlive() const; // whether the gem stays long enough to be worth loading
    void OnLoad() override;
    void OnFree() override;
};
