#pragma once
#include "engine/object/component.h"
#include <map>

class WidgetBase;

enum class CharacterUI3D { ActionCue, QuestCue, RewardCue, Other };

// Keeps the widgets of a character and the marks above its head. They go off, come back and end with it.
class CharacterWidgetHolder : public Component {
public:
    static constexpr char AvatarLocator[] = "Avatar Locator Widget", FriendLocator[] = "Friend Locator Widget";

    Ptr<WidgetBase> currentSpeak; // what it says now

    // One of the two locators, which hears the messages AttachTo and SetVisitorID; null for any other id.
    Ptr<WidgetBase> Show(const std::string& widgetID);
    Ptr<WidgetBase> Show(const std::string& widgetID, int64_t visitorID);
    void Hide(const std::string& widgetID); // and forgets it
    void Despawn(const std::string& widgetID);

    // One mark of each kind: another takes its place, the same one stays.
    Ptr<SceneObject> SpawnActionCue();
    Ptr<SceneObject> SpawnQuestCue(bool isQuestion);
    Ptr<SceneObject> SpawnRewardCue(bool isCoin);
    Ptr<SceneObject> SpawnOther3DObject(const std::string& name, const std::string& resource);
    Ptr<SceneObject> GetUI3D(CharacterUI3D kind) const { return At(ui3Ds, kind); }
    void Despawn(CharacterUI3D kind);
    void DestroyAll();

    void OnEnable() override { SetAllActive(true); }
    void OnDisable() override { SetAllActive(false); }
    void OnDestroy() override { DestroyAll(); }

private:
    Ptr<WidgetBase> Locator(const std::string& widgetID);
    Ptr<SceneObject> SpawnCue(CharacterUI3D kind, const std::string& name, const std::string& resource);
    void SetAllActive(bool on);

    std::map<std::string, Ptr<SceneObject>> ui2Ds;
    std::map<CharacterUI3D, Ptr<SceneObject>> ui3Ds;
};
