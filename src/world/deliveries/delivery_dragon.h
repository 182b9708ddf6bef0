#pragma once
#include "engine/object/component.h"
#include "engine/object/date_time.h"
#include "engine/object/enum_type.h"

class ClipPlayer;
class CreatureController;
struct BoatData;

// A dragon that carries the goods of one boat. It waits at the delivery pot while the boat is loaded, flies off with a
// lemur on its back, and lands again just when the boat's reward is due.
class DeliveryDragon final : public Component {
public:
    NESTED_ENUM(DragonState, None, Idle, Ready, Start, End, Hidden)
    Ptr<ClipPlayer> anim; // its model, with the clips idle01, ready01, start and end
    Ptr<SceneObject> seat;
    Ptr<SceneObject> fxIdle, fxStart, fxEnd;

    DragonState State() const { return state; }
    void Hide();
    void PlayIdle(bool noFade);
    void PlayArrive();
    void PlayReady();                    // takes off, but only in the states None and Idle
    void PlayDelivering(BoatData& boat); // shows the part of the dragon's trip that is due now

    void OnDisable() override;
    void OnDestroy() override { DespawnLemur(); }

private:
    void SetActive(bool active);
    void SetVisibleEffects(bool idle, bool start, bool end);
    void SpawnLemur(const std::string& clip);
    void DespawnLemur();
    void Stop();
    void ScheduleArrival(DateTime rewardAt);
    Routine TakeOff();
    Routine Land();
    float LengthOf(const std::string& clip) const;
    void SetAlpha(float alpha);

    DragonState state = DragonState::None;
    Ref<CreatureController> lemur;
};
