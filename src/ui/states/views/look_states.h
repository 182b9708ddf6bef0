// The states that show the player's avatar close up beside a screen. The player can turn the avatar.
#pragma once
#include "ui/states/manager/ui_state_base.h"

class ShopDisplay;

// Base of the states in which a sideways drag turns the player's character.
class UIStateTurningAvatar : public UIStateBase {
public:
    using UIStateBase::UIStateBase;
    InputResult OnTouchMove(Ray, Vec3 screenPos) final;

protected:
    virtual void OnTurned(float /*degrees*/) {}
};

class UIStateAvatarCloseUp : public UIStateTurningAvatar {
public:
    using UIStateTurningAvatar::UIStateTurningAvatar;
    void Update() override;
    bool HasCameraStateControl() const final { return true; }

protected:
    void StartCloseUp(); // makes the avatar leave its seat and stand still, and hides the HUD
    Ptr<WidgetBase> OpenScreen(const std::string& id); // shows the screen, and turns the avatar to the camera

private:
    void HideCharactersAround(Ptr<SceneObject> avatar);
};

// Changes the avatar's gender, hair and face.
class UIStateChangeAvatar final : public UIStateAvatarCloseUp {
public:
    UIStateChangeAvatar() : UIStateAvatarCloseUp(UIState::ChangeAvatar) {}
    void Enter() override;
};

// The player changes the avatar's clothes in the wardrobe.
class UIStateMyCostume final : public UIStateAvatarCloseUp {
public:
    UIStateMyCostume() : UIStateAvatarCloseUp(UIState::MyCostume) {}
    void Enter() override;
};

// Lets the avatar try on clothes that a shop displays.
class UIStateTryOn final : public UIStateAvatarCloseUp {
public:
    explicit UIStateTryOn(Ptr<ShopDisplay> equipmentDP)
        : UIStateAvatarCloseUp(UIState::TryOn), equipmentDP(equipmentDP) {}
    void Enter() override;
    void Leave() override;

private:
    void HideStands();
    const Ptr<ShopDisplay> equipmentDP;
    Ptr<SceneObject> stands; // the parent of all display stands in the shop
};
