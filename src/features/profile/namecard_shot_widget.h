#pragma once
#include "engine/ui/element.h"
#include "ui/framework/pictures/portrait_view.h"
#include "ui/framework/popups/popup_base_type0.h"
#include "ui/framework/previews/avatar_look_view.h"

// Shows the player's name card in front of the town, in UIStateScreenShot. The shutter takes a picture of the card and
// shares it.
class NamecardShotWidget final : public PopupBaseType0 {
public:
    static constexpr char Id[] = "Namecard Shot Widget";

    void OnClickShutter();
    void OnStartCaptureAndShare(); // called after the flash
    void OnClickClose() override;
    bool IsPictureMode() const { return isPictureMode; }

protected:
    void OnUpdateView() override;
    void OnEndExpand() override { SetCharacterAppearence(); }
    void OnBeginShrink() override;

private:
    void SetCharacterAppearence();
    gfx::Rect CardOnScreen() const;

    bool isPictureMode = false; // the player has pressed the shutter
    Child<SceneObject> camera{"Child/Camera"}, flash{"Child/Flash"};
    Child<SpriteView> card{"Child/Card"};
    Child<AvatarLookView> avatarLookView{"Child/Card/Character"};
    Child<TextureView> figure{"Child/Card/Character/Mask"};
    Child<PortraitView> portrait{"Child/Card/Icon"};
    Child<TextLabel> friendCode{"Child/Card/ID"}, nickname{"Child/Card/Name"}, townName{"Child/Card/Town"};
};
