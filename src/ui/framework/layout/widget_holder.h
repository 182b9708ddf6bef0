#pragma once
#include "engine/object/component.h"
#include <map>

class WidgetBase;

// Holds the widgets that belong to an object in the town and follow it: its locators on the screen, one for each ID,
// and the marks above it, one for each kind. CharacterWidgetHolder is for characters, WidgetHolder for other objects.
class WidgetHolderBase : public Component {
public:
    static constexpr char AvatarLocator[] = "Avatar Locator Widget", FriendLocator[] = "Friend Locator Widget";

    // Shows an AvatarLocator or a FriendLocator, attached to this object. Returns null for any other ID. Only the
    // FriendLocator uses `visitorID`; the AvatarLocator gets the ID of this object.
    Ptr<WidgetBase> Show(const std::string& widgetID);
    Ptr<WidgetBase> Show(const std::string& widgetID, int64_t visitorID);
    Ptr<SceneObject> GetUI2D(const std::string& widgetID) const { return At(ui2Ds, widgetID); }

    void OnEnable() override { SetAllActive(true); }

protected:
    struct Cue {
        int kind;
        std::string name, resource;
        float height = 2.1f;
    };
    static Cue QuestCue(int kind, bool isQuestion);
    Ptr<SceneObject> SpawnCue(const Cue& cue); // replaces the previous mark of this kind, unless it is the same
    void DespawnCue(int kind);
    void SetAllActive(bool on);

    std::map<std::string, Ptr<SceneObject>> ui2Ds;
    std::map<int, Ptr<SceneObject>> ui3Ds;

private:
    Ptr<WidgetBase> Locator(const std::string& widgetID);
};

enum class UI3D { ActionCue, QuestCue };

// Holds the marks and locators of an object that isn't a character. When the object is deactivated, the marks are
// hidden and the locators are destroyed.
class WidgetHolder final : public WidgetHolderBase {
public:
    void Hide(const std::string& widgetID); // hides and destroys the widget

    Ptr<SceneObject> SpawnActionCue();
    Ptr<SceneObject> SpawnQuestCue(bool isQuestion) { return SpawnCue(QuestCue(int(UI3D::QuestCue), isQuestion)); }
    Ptr<SceneObject> GetUI3D(UI3D kind) const { return At(ui3Ds, int(kind)); }
    void Despawn(UI3D kind) { DespawnCue(int(kind)); }

    void OnDisable() override;
    void OnDestroy() override { DestroyLocators(); }

private:
    void DestroyLocators();
};
