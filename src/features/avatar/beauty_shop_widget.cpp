/*
 * Lets the player try on styles and colours, totals their price and sends the result. The chooser
 * works on a copy of the player's own look; each choice runs OnLookChanged, which may take off a
 * hat and then prices the differences from the own look. Submitting sends the requests before the
 * state ends, because a panel that shrinks with nothing sent restores the old look. A success
 * response leads to OnLookConfirmed, which acts only if the screen is open or opening again by
 * then.
 */
#include "features/avatar/beauty_shop_widget.h"
#include "characters/players/own_look.h"
#include "engine/object/component_type.h"
#include "net/net_message_context.h"
#include "protocol/avatar.h"
#include "protocol/lookup.h"
#include "protocol/outfit.h"
#include "requests/avatar/outfit_requests.h"
#include "state/avatar/character_appearence_data.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/lock_storage.h"
#include "ui/framework/buttons/t_double_click_button.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/screens/currency_shops.h"
#include <algorithm>

COMPONENT(BeautyShopWidget, PopupBaseSlideH, (), (OnLookChanged, OnClickSubmit))

static LookChooser::Offer OfferOfBeautyShop() {
    auto me = DataManager::Instance().MyAvatar;
    LookChooser::Offer offer;
    for (auto [id, row] : Table<Blueprint::Equipment>()) {
        bool fits = row->Gender == Blueprint::Gender::Both || row->Gender == me->Appearence->Gender;
        if ((row->BeautyShop || row->MagicShop) && fits && row->LevLimit <= me->Level) offer.Add(row);
    }
    offer.hairColors = LookChooser::HairColorsWith(&Blueprint::HairColor::PureHue);
    for (int32_t style : me->OutfitBeautyBoughtList) offer.paidFor.push_back(style);
    const auto own = OwnLook::Copy();
    // Styles already bought or worn get no price. Otherwise a crystal price comes first and hearts
    // are the fallback: 0 crystals and 20 hearts show as 20 hearts.
    for (auto styles : {&offer.hairs, &offer.faces})
        for (auto& style : *styles)
            if (!std::ranges::count(offer.paidFor, style->ID) && !own->IsEquipped(style->ID))
                offer.prices[style->ID] = style->DisplayShopCrystal > 0 ? TItem::Crystals(style->DisplayShopCrystal)
                                                                        : TItem::Hearts(style->DisplayShopHeart);
    return offer;
}

void BeautyShopWidget::OnSetupView() {
    LockStorage->Makeover->Lock.Subscribe(this, [this](bool isUnderWay) { button->enableButton = !isUnderWay; });
}

void BeautyShopWidget::OnUpdateView() {
    removeHeadAcc = isLookSent = false;
    ResetChooser(OwnLook::Copy());
}

void BeautyShopWidget::ResetChooser(Ref<CharacterAppearenceData> look) {
    // The baseline is the own look, not the look passed in, so choices carried over by
    // OnLookConfirmed still count as new at the next confirmation.
    ownLookAtReset = OwnLook::Copy()->GetAvatarOutfit();
    chooser->Show(look, OfferOfBeautyShop());
    OnLookChanged();
}

void BeautyShopWidget::OnLookChanged() {
    auto look = chooser->Look();
    auto chosen = look->GetAvatarOutfit(), own = OwnLook::Copy()->GetAvatarOutfit();
    auto hat = look->GetVisibleEquippment(Blueprint::Socket::HeadAcc);
    bool hasNewHair = chosen->HairRef != own->HairRef || chosen->HairColorRef != own->HairColorRef;
    // ClearParts holds Socket values as bits. The hat goes only if it hides hair and the hair or
    // its colour is new; a new face or skin colour leaves it on.
    if (hasNewHair && hat && (hat->ClearParts & int32_t(Blueprint::Socket::Hair))) {
        look->UnsetEquipment(Blueprint::Socket::HeadAcc);
        removeHeadAcc = true;
    }
    UpdatePrice();
}

// Shows the price of the new choices. A style is paid for only once, but a colour every time it is chosen.
void BeautyShopWidget::UpdatePrice() {
    auto chosen = chooser->Look()->GetAvatarOutfit(), own = OwnLook::Copy()->GetAvatarOutfit();
    auto bought = DataManager::Instance().MyAvatar->OutfitBeautyBoughtList;
    int hearts = 0, crystals = 0;
    for (auto part : {&Orvo::AvatarOutfit::HairRef, &Orvo::AvatarOutfit::FaceRef}) {
        int32_t style = (*chosen).*part;
        // For example, new hair at 30 hearts, a face bought earlier and a new colour at 5 crystals
        // come to 30 hearts and 5 crystals.
        if (style == (*own).*part || std::ranges::count(bought, style)) continue;
        hearts += Row<Blueprint::Equipment>(style)->DisplayShopHeart;
        crystals += Row<Blueprint::Equipment>(style)->DisplayShopCrystal;
    }
    auto addColor = [&](auto color) {
        hearts += color->PriceHeart;
        crystals += color->PriceCrystal;
    };
    if (chosen->HairColorRef != own->HairColorRef) addColor(Row<Blueprint::HairColor>(chosen->HairColorRef));
    if (chosen->SkinColorRef != own->SkinColorRef) addColor(Row<Blueprint::SkinColor>(chosen->SkinColorRef));

    heart->Set(TItem::Hearts(hearts));
    crystal->Set(TItem::Crystals(crystals));
    crystal->SetActive(crystals != 0);
    // Evaluated when called, so it uses the latest totals. Confirmation is wanted only if crystals
    // would be spent and both prices can be paid; with too small a balance, OnClickSubmit opens a
    // shop instead.
    button->Get<TDoubleClickButton>()->shouldConfirmOnClick = [SELF] {
        return crystal->Price().count > 0 && crystal->CanPay() && heart->CanPay();
    };
}

void BeautyShopWidget::OnClickSubmit() {
    if (!IsExpanded() || LockStorage->Makeover->IsLocked()) return;
    auto& ui = UIManager::Instance();
    if (!crystal->CanPay()) return Screens::ShowDiamondShopWidget();
    if (!heart->CanPay()) return Screens::ShowHeartShopWidget();
    SendPacket();
    ui.ChangeToBasicState();
}

void BeautyShopWidget::OnLookConfirmed() {
    if (State() != Expanded && State() != ExpandProgress) return;
    const auto chosen = chooser->Look()->GetAvatarOutfit();
    auto look = OwnLook::Copy();
    // Suppose the baseline is hair 10 and face 3, and the server has confirmed hair 11. If the
    // chooser holds hair 10 and face 5, only the face differs from the baseline, so the result is
    // hair 11 with face 5.
    if (chosen->HairRef != ownLookAtReset->HairRef) look->SetEquipment(chosen->HairRef);
    if (chosen->FaceRef != ownLookAtReset->FaceRef) look->SetEquipment(chosen->FaceRef);
    if (chosen->HairColorRef != ownLookAtReset->HairColorRef) look->SetHairColor(chosen->HairColorRef);
    if (chosen->SkinColorRef != ownLookAtReset->SkinColorRef) look->SetSkinColor(chosen->SkinColorRef);
    ResetChooser(look);
}

void BeautyShopWidget::SendPacket() {
    auto chosen = chooser->Look()->GetAvatarOutfit(), own = OwnLook::Copy()->GetAvatarOutfit();
    bool isChanged = chosen->HairRef != own->HairRef || chosen->HairColorRef != own->HairColorRef ||
                     chosen->FaceRef != own->FaceRef || chosen->SkinColorRef != own->SkinColorRef;
    // Taking off the hat is a request of its own, separate from the one for styles and colours.
    if (removeHeadAcc) NetworkHelper::SendOutfitRemove(Blueprint::Socket::HeadAcc);
    if (isChanged)
        NetworkHelper::SendOutfitBeautyReplace(chosen)->OnSuccess([] {
            // Looks the screen up when the response arrives, because it may have been closed since
            // the request was sent.
            WidgetManager::Instance().TryWith<BeautyShopWidget>([](auto screen) { screen->OnLookConfirmed(); });
        });
    isLookSent = removeHeadAcc || isChanged;
    OwnLook::PlayMakeOverSound();
}

void BeautyShopWidget::OnBeginShrink() {
    if (!isLookSent) OwnLook::Restore();
}
