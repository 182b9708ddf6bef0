// The states in which the player sees the own avatar close up beside a screen, and may turn it.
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
    void FaceTheMirror(); // the avatar leaves its seat and stands still, and the HUD makes room
    Ptr<WidgetBase> OpenScreen(const std::string& id); // and turns the avatar to the camera

private:
    void HideCompanyOf(Ptr<SceneObject> avatar); // who would look over its shoulder
};

// Another gender, hair and face.
class UIStateChangeAvatar final : public UIStateAvatarCloseUp {
public:
    UIStateChangeAvatar() : UIStateAvatarCloseUp(UIState::ChangeAvatar) {}
    void Enter() override;
};

// The wardrobe.
class UIStateMyCostume final : public UIStateAvatarCloseUp {
public:
    UIStateMyCostume() : UIStateAvatarCloseUp(UIState::MyCostume) {}
    void Enter() override;
};

// Clothes that a shop displays.
class UIStateTryOn final : public UIStateAvatarCloseUp {
public:
    explicit UIStateTryOn(Ptr<ShopDisplay> equipmentDP)
        : UIStateAvatarCloseUp(UIState::TryOn), equipmentDP(equipmentDP) {}
    void Enter() override;
    void Leave() override;

private:
    void HideStands();
    const Ptr<ShopDisplay> equipmentDP;
    Ptr<SceneObject> stands; // of the whole shop
};
