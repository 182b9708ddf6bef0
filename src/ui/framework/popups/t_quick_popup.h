#pragma once
#include "engine/object/component.h"
#include "engine/object/enum_type.h"

class WidgetBaseEx;

// Makes a popup of a part of a screen: it grows when its object is switched on, and is gone when that is switched off.
//   Help  off  @LayerPanel depth=25  @TQuickPopup popupBase=Type1 viewTransform=./Card useBackscreen hideOnTouchBackscreen
class TQuickPopup final : public Component {
public:
    NESTED_ENUM(PopupBaseType, Tooltip, Type0, Type1)
    PopupBaseType popupBase = PopupBaseType::Tooltip;
    Ptr<SceneObject> viewTransform; // that grows; none: all that stands below it
    bool useBackscreen = false;     // needs a panel beside it
    bool hideOnTouchBackscreen = false;
    bool transparentBackscreen = false;

    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    Ptr<WidgetBaseEx> MakePopup();
    std::string PathOfView();

    Ptr<WidgetBaseEx> popup;
};
