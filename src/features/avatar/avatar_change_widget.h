#pragma once
#include "features/avatar/look_chooser.h"
#include "ui/framework/buttons/t_button_enabler.h"
#include "ui/framework/popups/popup_base_slide_h.h"

// Another gender, hair and face for a player who has a town. UIStateChangeAvatar shows it.
class AvatarChangeWidget final : public PopupBaseSlideH {
public:
    static constexpr char Id[] = "Avatar Change Widget";

    static int Price(); // in crystals. The first change is free

    void SendOutfit(); // and ends the state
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
    bool isOrdered = false; // the answer decides how the avatar looks
};
