/*
 * Removes a character's widgets, and creates and removes the icons above its head. Widgets are
 * kept in `ui2Ds` by their ID and icons in `ui3Ds` by their kind, so a widget and an icon never
 * compete for an entry.
 */
#include "characters/attachments/character_widget_holder.h"
#include "engine/object/component_type.h"
#include "ui/framework/widget_base.h"

COMPONENT(CharacterWidgetHolder, Component)

void CharacterWidgetHolder::Hide(const std::string& widgetID) {
    if (auto held = At(ui2Ds, widgetID)) held->Get<WidgetBase>()->Hide();
    ui2Ds.erase(widgetID);
}

void CharacterWidgetHolder::Despawn(const std::string& widgetID) {
    DestroyNow(At(ui2Ds, widgetID));
    ui2Ds.erase(widgetID);
}

Ptr<SceneObject> CharacterWidgetHolder::SpawnActionCue() {
    return SpawnCue({int(CharacterUI3D::ActionCue), "_ActionCue", "Action Cue"});
}

Ptr<SceneObject> CharacterWidgetHolder::SpawnQuestCue(bool isQuestion) {
    return SpawnCue(QuestCue(int(CharacterUI3D::QuestCue), isQuestion));
}

Ptr<SceneObject> CharacterWidgetHolder::SpawnRewardCue(bool isCoin) {
    constexpr int Kind = int(CharacterUI3D::RewardCue);
    constexpr float Height = 2.4f;
    // Coin and star share one kind, so showing one replaces the other.
    return SpawnCue(
        isCoin ? Cue{Kind, "_RewardCoin", "ICON_3D_Coin", Height} : Cue{Kind, "_RewardExp", "ICON_3D_Star", Height});
}

Ptr<SceneObject> CharacterWidgetHolder::SpawnOther3DObject(const std::string& name, const std::string& resource) {
    return SpawnCue({int(CharacterUI3D::Other), name, resource});
}

void CharacterWidgetHolder::DestroyAll() {
    // Both maps are emptied before anything is destroyed, so code that runs during the destruction
    // finds no entries and can't disturb the loop.
    for (auto& [id, widget] : std::exchange(ui2Ds, {})) DestroyNow(widget);
    for (auto& [kind, cue] : std::exchange(ui3Ds, {})) Destroy(cue);
}
