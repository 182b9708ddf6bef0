#pragma once
#include "world/objects/thing_controller.h"

class HelpCue;
class TreeData;
class TreeObject;

InstanceID IdOf(const TreeData& data);

// One fruit tree in the field, with the cue that asks a visitor for water and the picture of the friend who gave it.
// What is shown or played does nothing while the tree is not loaded.
class TreeController final : public ProductionController<TreeData, TreeObject> {
public:
    explicit TreeController(Ref<TreeData> data);
    int32_t RefId() const override;

    void SpawnSprout();     // shows it anew, growing out of the ground
    void ChangeTreeState(); // shows what Data says, when the tree has ended what it plays
    void OnShakeTree();
    void OnStrikeTree();
    void OnWiltTree();

    void SetHelpVisiable(bool mayHelp); // whether the player may water any tree of this town
    bool IsHelpCueVisible() const;
    void SetApiResponse(bool isWaiting); // for the answer to a watering: meanwhile the cue stays as it is
    void PlayHelpingFX(Action<> onEnd);  // the cue waters the tree, and goes; without one, `onEnd` runs at once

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
