// The small buttons for furnishing the house. None of them works during a tutorial.
#pragma once
#include "engine/ui/element.h"
#include "ui/framework/widget_base.h"

// Switches between selecting furniture and selecting coverings, such as wallpaper.
class FurnitureModeButton final : public WidgetBase {
public:
    static constexpr char Id[] = "Furniture Mode Button";

    void SetEtcMode(bool coverings);
    void OnClickETC() { SwitchTo(/*coverings=*/true); }
    void OnClickFurniture() { SwitchTo(/*coverings=*/false); }
    void OnNavigateBack() { Hide(); }

private:
    void SwitchTo(bool coverings);

    Child<SceneObject> etcCheck{"Child/ETC/Check"};
    Child<SceneObject> furnitureCheck{"Child/Furniture/Check"};
    bool etcMode = false;
};

// Hides the furniture, so that walls and floor can be seen, and shows it again. When the button appears, all furniture
// is visible.
class FurnitureOnOffButton final : public WidgetBase {
public:
    static constexpr char Id[] = "Furniture OnOff Button";

    void OnClickButton();
    void OnNavigateBack() { Hide(); }

protected:
    void OnShow() override { ChangeViewMode(/*hidden=*/false); }

private:
    void ChangeViewMode(bool hidden);

    Child<SpriteView> icon{"Button/Icon"};
    bool hideMode = false;
};

// Opens the furniture catalogue.
class FurniturePlaceButton final : public Component {
public:
    void OnClickButton();
};
