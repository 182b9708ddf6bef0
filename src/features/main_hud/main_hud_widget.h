#pragma once
#include "ui/framework/widget_base.h"

// What stands around the field: the player's level, points and money.
class MainHUDWidget : public WidgetBase { // TODO the menus, the tips, refreshing what is dirty
public:
    static constexpr char Id[] = "Main HUD";
    void SetDirtyView() {}
    void SetDirtyNewIcon() {}
    void SetDirtySubMenu() {}
    void SetDirtyMultiTown() {}
    bool IsSubMenuActive() const { return false; } // its menu bar is open
    void HideSocialMenu() {}
    void UpdateCompass() {}
    void OnClickAdd();

protected:
    void OnShow() override;
};
