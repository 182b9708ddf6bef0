// Small states, each for one moment of play.
#pragma once
#include "protocol/names.h"
#include "ui/states/views/basic_states.h"

class AnimalController;
struct AssetArgs;

// The player walks up to a wild animal and shoots the slingshot. The character's state ends it.
class UIStateKickAnimal final : public UIStateDeafToTouches {
public:
    explicit UIStateKickAnimal(Ref<AnimalController> wildAnimal);
    ~UIStateKickAnimal() override;

    void Enter() override;
    bool HasCameraStateControl() const override { return true; }
    Ptr<SceneObject> GetViewTarget() const;

private:
    void WalkUpAndKick();
    const Ref<AnimalController> animalCtrl;
};

// One tank of the aquarium from close by, until the player presses the button that leads out.
class UIStateWaterTank final : public UIStateBase {
public:
    explicit UIStateWaterTank(Blueprint::FishHabitat habitat) : UIStateBase(UIState::WaterTank), habitat(habitat) {}
    void Enter() override;

private:
    const Blueprint::FishHabitat habitat;
};

// A treasure box opens over the dimmed town, and ends the state itself. It counts as a cinematic.
class UIStateTreasureBox final : public UIStateBase {
public:
    UIStateTreasureBox(Ref<AssetArgs> found, int32_t treasureBoxRef);
    ~UIStateTreasureBox() override;
    void Enter() override;

private:
    const Ref<AssetArgs> found;
    const int32_t treasureBoxRef;
};

// Three seconds of celebration over a building that has been upgraded. It counts as a cinematic.
class UIStateBuildingUpgradeFx final : public UIStateBase {
public:
    // For the answer that has upgraded it. Not at all when the player is out of its sight by the time he is free.
    static void Celebrate(Ptr<SceneObject> target, float height, bool gradeUp, Action<> nextFunc);

    // height: of the effect; 0: at the target's "position_SocialClick01". gradeUp: another effect, and no label.
    // nextFunc is to change the state; without one, or when it doesn't, the basic state follows.
    UIStateBuildingUpgradeFx(Ptr<SceneObject> target, float height, bool gradeUp, Action<> nextFunc)
        : UIStateBase(UIState::Cinematic), target(target), height(height), gradeUp(gradeUp),
          nextFunc(std::move(nextFunc)) {}

    void Enter() override;
    Routine Run() override;

private:
    void BuildingFX();
    void PlayEffect(const std::string& name, Vec3 position);

    const Ptr<SceneObject> target;
    const float height;
    const bool gradeUp;
    const Action<> nextFunc;
};
