#pragma once
#include "ui/framework/layout/widget_holder.h"

enum class CharacterUI3D { ActionCue, QuestCue, RewardCue, Other };

// Holds a character's widgets and the icons above its head. They are disabled, enabled and destroyed together with the
// character.
class CharacterWidgetHolder : public WidgetHolderBase {
public:
    Ptr<WidgetBase> currentSpeak; // the character's current speech bubble

    void Hide(const std::string& widgetID); // also removes the widget from the holder
    void Despawn(const std::string& widgetID);

    // A character has at most one icon of each kind. A new icon replaces the old one, unless they are the same.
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
