#pragma once
#include "engine/ui/controls.h"
#include "engine/ui/text_input.h"
#include "features/profile/profile_screen.h"
#include "features/profile/social_counters.h"
#include "ui/framework/buttons/t_button_enabler.h"
#include "ui/framework/items/price_view.h"

// The player's own profile. At home, they can change their greeting and their name here. They can change their picture
// anywhere.
class MySocialInfoWidget final : public ProfileScreen {
public:
    static constexpr char Id[] = "MySocialInfo Widget";

    // ---- greeting
    // The greeting is sent once the screen has closed.
    void OnChangeGreeting();

    // ---- name: my_name.cpp
    void OnClickEditName();
    void OnSubmitNickName();
    void OnClickNameChange();

    // ---- picture: my_picture.cpp
    void OnClickPictureMenu() { pictureTooltip->SetActive(true); }
    void OnClickTakePicture();
    void OnClickCameraAlbum();
    void OnClickRemovePicture();

    // ---- other buttons
    void OnClickEmpty(); // closes the small panels and the tip, after a tap outside them
    void OnClickRoseManager();
    void OnClickShortcutToEquipmentBoost();
    void OnClickCopyID();
    void OnClickAvatarShare();

protected:
    void OnSetupView() override;
    void OnEndShrink() override { SubmitGreeting(); }
    void ShowBaseInfo() override;
    void UpdateGuildInfo() override;

private:
    void ShowExperience();
    void SubmitGreeting();
    void OnNameChecked(int64_t code, std::string name);
    void SendName(std::string name);
    static void UploadPicture(int64_t id, Ref<gfx::Image> picture);
    void ResetPictureMenu();

    Child<SlideBar> exp{"Child/BaseInfo/EXP"};
    Child<TextLabel> expRate{"Child/BaseInfo/EXP/Rate"}, famePoint{"Child/BaseInfo/FamePoint"};
    Child<TextLabel> friendCode{"Child/BaseInfo/ID/IdLabel"};
    Child<TextInput> userGreeting{"Child/BaseInfo/GreetingInput/Field"};
    Child<TextLabel> greetingLength{"Child/BaseInfo/GreetingInput/Count"};
    Child<SceneObject> greetingPen{"Child/BaseInfo/GreetingInput/Edit"}, namePen{"Child/BaseInfo/Edit"};
    Child<SceneObject> protection{"Child/BaseInfo/Protected"};
    Child<SocialCounters> counters{"Child/BaseInfo/SocialInfo"};

    Child<SceneObject> editNameTooltip{"Child/EditName"};
    Child<TextInput> newNickname{"Child/EditName/Input/Field"};
    Child<TextLabel> nameLength{"Child/EditName/Input/Count"}, oldNickname{"Child/EditName/OldName"};
    Child<PriceView> namePrice{"Child/EditName/Button"};
    Ptr<Running> nameCheck;

    Child<SceneObject> pictureTooltip{"Child/PictureMenu"};
    Child<TButtonEnabler> removePictureEnabler{"Child/PictureMenu/Remove"};
};
