#pragma once
#include "world/objects/thing_controller.h"

class HelpCue;
class TreeData;
class TreeObject;

InstanceID IdOf(const TreeData& data);

// A fruit tree outdoors, with the mark that asks a visitor for water and the portrait of the player who has watered it.
// Functions that show or play something do nothing while the tree isn't loaded.
class TreeController final : public ProductionController<TreeData, TreeObject> {
public:
    explicit TreeController(Ref<TreeData> data);
    int32_t RefId() const override;

    void SpawnSprout();     // shows the tree again, growing out of the ground
    void ChangeTreeState(); // shows the current Data, as soon as the queued animations have ended
    void OnShakeTree();
    void OnStrikeTree();
    void OnWiltTree();

    void SetHelpVisiable(bool mayHelp); // `mayHelp`: the player may water trees in this town
    bool IsHelpCueVisible() const;
    // Keeps the mark as it is while the player is waiting for the response to a watering.
    void SetHelpCueFrozen(bool isWaiting);
    // Plays the mark's watering animation, removes the mark, and calls `onEnd`. Without a mark, calls `onEnd`
    // immediately.
    void PlayHelpingFX(Action<> onEnd);

    void OnLoad() override;
    void OnFree() override;

private:
    Ptr<ModelHolder> CreateHolder() override;
    ModelRef Model() const override;
    void SetNeedHelp();
    void SetHelpedUser();

    bool isUseHelp = false;
    Ptr<HelpCue> helpCue;
    Ptr<SceneObject> helperWidget;
};
