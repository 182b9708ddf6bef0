#pragma once
#include "features/avatar/look_chooser.h"
#include "ui/framework/buttons/t_button_enabler.h"
#include "ui/framework/items/price_view.h"
#include "ui/framework/popups/popup_base_slide_h.h"

// Sells hairstyles, faces, and hair and skin colours while the player is sitting in the chair. UIStateBeautyShop shows
// it.
class BeautyShopWidget final : public PopupBaseSlideH {
public:
    static constexpr char Id[] = "Beauty Shop Widget";

    void OnLookChanged();
    void OnClickSubmit();

protected:
    void OnSetupView() override;
    void OnUpdateView() override;
    void OnBeginShrink() override;

private:
    void ResetChooser(Ref<CharacterAppearenceData> look);
    void UpdatePrice();
    void SendPacket();
    // Call this when the server confirms the new look. If the player is already sitting in the chair again, the chooser
    // shows the confirmed look together with any new choices they have made since.
    void OnLookConfirmed();

    Child<LookChooser> chooser{"Child/Chooser"};
    Child<PriceView> heart{"Child/Price/Heart"};
    Child<PriceView> crystal{"Child/Price/Crystal"};
    Child<TButtonEnabler> button{"Child/Submit"};
    // The player's own look when ResetChooser was last called. Whatever differs from it in the chooser is a new choice.
    Ref<Orvo::AvatarOutfit> ownLookAtReset;
    bool removeHeadAcc = false; // the hat must be taken off, because it would cover the new hair
    bool isLookSent = false;    // the look has been sent; the server's response decides whether it is kept
};
