// Small states, each for one moment of play.
#pragma once
#include "protocol/names.h"
#include "ui/states/views/basic_states.h"

class AnimalController;
struct AssetArgs;

// The player walks up to a wild animal and shoots at it with the slingshot. CharacterStateKickWildAnimal ends this
// state.
class UIStateKickAnimal final : public UIStateBlockingTouches {
public:
    explicit UIStateKickAnimal(Ref<AnimalController> wildAnimal);
    ~UIStateKickAnimal() override;

    void Enter() override;
    bool HasCameraStateControl() const override { return true; }
    Ptr<SceneObject> GetViewTarget() const;

private:
    void WalkUpAndShoot();
    const Ref<AnimalController> animalCtrl;
};

// Shows one tank of the aquarium up close, until the player presses the exit button.
class UIStateWaterTank final : public UIStateBase {
public:
    explicit UIStateWaterTank(Blueprint::FishHabitat habitat) : UIStateBase(UIState::WaterTank), habitat(habitat) {}
    void Enter() override;

private:
    const Blueprint::FishHabitat habitat;
};

// Shows a treasure box opening in front of the dimmed town. The box ends this state. The state's ID is Cinematic.
class UIStateTreasureBox final : public UIStateBase {
public:
    UIStateTreasureBox(Ref<AssetArgs> found, int32_t treasureBoxRef);
    ~UIStateTreasureBox() override;
    void Enter() override;

private:
    const Ref<AssetArgs> found;
    const int32_t treasureBoxRef;
};

// Celebrates a building's upgrade for three seconds. The state's ID is Cinematic.
class UIStateBuildingUpgradeFx final : public UIStateBase {
public:
    // Called when the response to the upgrade arrives. Enters the state as soon as that interrupts neither the player nor
    // a tutorial, unless the building is gone or the player is indoors by then.
    static void EnterWhenFree(Ptr<SceneObject> target, float height, bool gradeUp, Action<> nextFunc);

    // height: the effect's height above the target. 0: the effect is at the target's child "position_SocialClick01", if
    // there is one. gradeUp: shows a different effect, without a label. nextFunc runs at the end and can change the
    // state. If it doesn't, or is null, the UI returns to the basic state.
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
