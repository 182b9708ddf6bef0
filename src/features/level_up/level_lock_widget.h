#pragma once
#include "engine/ui/element.h"
#include "ui/framework/popups/popup_base_type0.h"

// Shown beside an object in the town, to explain why it can't be used yet. Closes when the object is deselected.
//   WidgetManager::Instance().Show<LevelLockWidget>(target)->SetUseLevelLimit(7, name);
class LevelLockWidget final : public PopupBaseType0 {
public:
    static constexpr char Id[] = "LevelLock Widget";

    void SetUseLevelLimit(int levelLimit, std::string name);
    void SetExpandLevelLimit(int levelLimit, std::string name);
    void SetComingSoon();
    void OnNavigateBack() override;

private:
    void ShowLimit(std::string limit, std::string name);

    Child<TextLabel> text{"Child/Top/Text"}, thingName{"Child/Bottom/Name"};
    Child<SceneObject> bottom{"Child/Bottom"};
};
