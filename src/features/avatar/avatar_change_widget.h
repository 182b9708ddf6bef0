#pragma once
#include "features/avatar/look_chooser.h"
#include "ui/framework/buttons/t_button_enabler.h"
#include "ui/framework/popups/popup_base_slide_h.h"

// Lets a player who already has a town choose another gender, hairstyle and face. UIStateChangeAvatar shows it.
class AvatarChangeWidget final : public PopupBaseSlideH {
public:
    static constexpr char Id[] = "Avatar Change Widget";

    static int Price(); // in crystals; the first change is free

    void SendOutfit(); // sends the chosen look and ends UIStateChangeAvatar
    void ResetToOriginalLook();

    void OnGenderChanged();
    void OnRandom();
    void OnLookChanged();
    void OnClickChangeAvatar();

protected:
    void OnSetupView() override;
    void OnUpdateView() override;
    void OnBeginShrink() override;

private:
    Child<LookChooser> chooser{"Child/Chooser"};
    Child<GenderTabs> genderButtons{"Child/Gender"};
    Child<TButtonEnabler> button{"Child/Submit"};
    bool isLookSent = false; // the look has been sent; the server's response decides whether it is kept
};
