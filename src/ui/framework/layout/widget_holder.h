#pragma once
#include "engine/object/component.h"
#include <map>

class WidgetBase;

// Keeps what belongs to a thing of the town and goes with it: the locators that follow it on the screen, one of each id,
// and the marks that float above it, one of each kind. Things have a WidgetHolder, characters a holder of their own.
class WidgetHolderBase : public Component {
public:
    static constexpr char AvatarLocator[] = "Avatar Locator Widget", FriendLocator[] = "Friend Locator Widget";

    // One of the two locators, which hears the messages AttachTo and SetVisitorID; null for any other id.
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
    Ptr<SceneObject> SpawnCue(const Cue& cue); // takes the place of another of its kind; the same one stays
    void DespawnCue(int kind);
    void SetAllActive(bool on);

    std::map<std::string, Ptr<SceneObject>> ui2Ds;
    std::map<int, Ptr<SceneObject>> ui3Ds;

private:
    Ptr<WidgetBase> Locator(const std::string& widgetID);
};

enum class UI3D { ActionCue, QuestCue };

// While its thing is switched off its marks wait, but its locators are lost.
class WidgetHolder final : public WidgetHolderBase {
public:
    void Hide(const std::string& widgetID); // and destroys it

    Ptr<SceneObject> SpawnActionCue();
    Ptr<SceneObject> SpawnQuestCue(bool isQuestion) { return SpawnCue(QuestCue(int(UI3D::QuestCue), isQuestion)); }
    Ptr<SceneObject> GetUI3D(UI3D kind) const { return At(ui3Ds, int(kind)); }
    void Despawn(UI3D kind) { DespawnCue(int(kind)); }

    void OnDisable() override;
    void OnDestroy() override { DestroyLocators(); }

private:
    void DestroyLocators();
};
