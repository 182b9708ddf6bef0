#pragma once
#include "ui/framework/widget_base.h"

// What stands around the field: the player's level, points and money.
class MainHUDWidget : public WidgetBase { // TODO the menus, the tips, refreshing what is dirty
public:
    static constexpr char Id[] = "Main HUD Widget";
    static void SetDirtyView() {} // these four also while there is no HUD
    static void SetDirtyNewIcon() {}
    static void SetDirtySubMenu() {}
    static void SetDirtyMultiTown() {}
    bool IsSubMenuActive() const { return false; } // its menu bar is open
    void HideSocialMenu() {}
    void UpdateCompass() {}
    void UpdateFameIcon() {}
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

    // Where rewards fly to. TODO the portraits, and the buttons for decorating, which come into view meanwhile
    Ptr<SceneObject> GetProfileTarget() const { return profile; }
    Ptr<SceneObject> GetAvatarPicTarget() const { return profile; }
    Ptr<SceneObject> GetResidentFavorTarget() const { return profile; }
    Ptr<SceneObject> GetFieldDecoTarget() const { return lowerLeft; }
    Ptr<SceneObject> GetHomeDecoTarget() const { return lowerLeft; }
    void AttachDecoFX() {}
    void DetachDecoFX() {}

protected:
    void OnShow() override;

private:
    void ShowTop(bool shown);
    Child<SceneObject> topLeft{"LT"}, topRight{"RT"};
    Child<SceneObject> profile{"LT/H/Profile"}, lowerLeft{"LB/H"};
};
