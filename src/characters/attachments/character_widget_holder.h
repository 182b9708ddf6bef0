#pragma once
#include "ui/framework/layout/widget_holder.h"

enum class CharacterUI3D { ActionCue, QuestCue, RewardCue, Other };

// Keeps the widgets of a character and the marks above its head. They go off, come back and end with it.
class CharacterWidgetHolder : public WidgetHolderBase {
public:
    Ptr<WidgetBase> currentSpeak; // what it says now

    void Hide(const std::string& widgetID); // and forgets it
    void Despawn(const std::string& widgetID);

    // One mark of each kind: another takes its place, the same one stays.
    Ptr<SceneObject> SpawnActionCue();
    Ptr<SceneObject> SpawnQuestCue(bool isQuestion);
    Ptr<SceneObject> SpawnRewardCue(bool isCoin);
    Ptr<SceneObject> SpawnOther3DObject(const std::string& name, const std::string& resource);
    Ptr<SceneObject> GetUI3D(CharacterUI3D kind) const { return At(ui3Ds, int(kind)); }
    void Despawn(CharacterUI3D kind) { DespawnCue(int(kind)); }
    void DestroyAll();

    void OnDisable() override { SetAllActive(false); }
    void OnDestroy() override { DestroyAll(); }
};
