#pragma once
#include "ui/framework/widget_base.h"

// What stands around the field: the player's level, points and money.
class MainHUDWidget : public WidgetBase { // TODO the menus, the tips, refreshing what is dirty
public:
    static constexpr char Id[] = "Main HUD Widget";
    void SetDirtyView() {}
    void SetDirtyNewIcon() {}
    void SetDirtySubMenu() {}
    void SetDirtyMultiTown() {}
    bool IsSubMenuActive() const { return false; } // its menu bar is open
    void HideSocialMenu() {}
    void UpdateCompass() {}
    void OnClickAdd();

    // TODO the groups slide, and there are those at the bottom and the sides
    void ExpandAll() { ShowTop(true); }
    void ShrinkAll() { ShowTop(false); }
    void ShrinkBottom(bool expandOthers) {
        if (expandOthers) ShowTop(true);
    }
    void ShowShopButton() {}
    void ShowSocialButton() {}
    void ShowBackMyTownButton() {}

protected:
    void OnShow() override;

private:
    void ShowTop(bool shown);
    Child<SceneObject> topLeft{"LT"}, topRight{"RT"};
};
