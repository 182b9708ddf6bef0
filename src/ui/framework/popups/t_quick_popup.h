#pragma once
#include "engine/object/component.h"
#include "engine/object/enum_type.h"

class WidgetBaseEx;

// Turns a part of a screen into a popup, which grows when its object is activated, and disappears when deactivated.
//   Help  off  @LayerPanel depth=25  @TQuickPopup popupBase=Type1 viewTransform=./Card useBackscreen hideOnTouchBackscreen
class TQuickPopup final : public Component {
public:
    NESTED_ENUM(PopupBaseType, Tooltip, Type0, Type1)
    PopupBaseType popupBase = PopupBaseType::Tooltip;
    Ptr<SceneObject> viewTransform; // the part that grows; null: all children of its object
    bool useBackscreen = false;     // needs a LayerPanel on its object
    bool hideOnTouchBackscreen = false;
    bool transparentBackscreen = false;

    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    Ptr<WidgetBaseEx> MakePopup();
    std::string GetOrCreateViewPath();

    Ptr<WidgetBaseEx> popup;
};
