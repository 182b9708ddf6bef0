/*
 * Lets the player edit a copy of their look and sends it once the price is confirmed. Opening the
 * panel hands the copy to the chooser, and choices or random draws change that copy and its
 * preview. Submitting sends the outfit and sets isLookSent; if the panel shrinks without that, the
 * original look is put back. The Makeover lock blocks a new submission while a change is under
 * way.
 */
#include "features/avatar/avatar_change_widget.h"
#include "characters/players/own_look.h"
#include "engine/object/component_type.h"
#include "features/account/account_widget.h"
#include "foundation/math/random.h"
#include "protocol/avatar.h"
#include "protocol/lookup.h"
#include "protocol/outfit.h"
#include "requests/avatar/outfit_requests.h"
#include "state/avatar/character_appearence_data.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/lock_storage.h"
#include "state/tables/blueprint_storage.h"
#include "ui/states/manager/ui_manager.h"
#include <algorithm>

COMPONENT(AvatarChangeWidget, PopupBaseSlideH, (), (OnGenderChanged, OnRandom, OnLookChanged, OnClickChangeAvatar))

static LookChooser::Offer OfferForAvatarChange(Blueprint::Gender gender) {
    // Any value other than Female, such as Undefined, is treated as Male.
    if (gender != Blueprint::Gender::Female) gender = Blueprint::Gender::Male;
    LookChooser::Offer offer;
    for (auto [id, listed] : Table<Blueprint::AvatarMakeItem>()) {
        auto item = Row<Blueprint::Equipment>(id);
        if (item && (item->Gender == gender || item->Gender == Blueprint::Gender::Both)) offer.Add(item);
    }
    offer.hairColors = LookChooser::HairColorsWith(&Blueprint::HairColor::AvatarMaker);
    // The sort is stable, so colours with an equal SortKey keep the order by HueSortKey in which
    // HairColorsWith returned them.
    std::ranges::stable_sort(offer.hairColors, {}, [](auto& row) { return row->SortKey; });
    return offer;
}

template<class R> static Ref<R> PickRandomRow(const std::vector<Ref<R>>& rows) {
    // The list must not be empty, because at throws when there is no such row.
    return rows.at(size_t(Random::Range(0, int(rows.size()))));
}

int AvatarChangeWidget::Price() {
    if (!DataManager::Instance().MyAvatar->OutfitOriginReplaced) return 0;
    return BlueprintStorage::GetConstantInt(Blueprint::ConstantType::OutfitOriginReplaceCostCrystal);
}

void AvatarChangeWidget::OnSetupView() {
    LockStorage->Makeover->Lock.Subscribe(this, [this](bool isUnderWay) { button->enableButton = !isUnderWay; });
}

void AvatarChangeWidget::OnUpdateView() {
    isLookSent = false;
    auto look = OwnLook::Copy();
    chooser->Show(look, OfferForAvatarChange(look->Gender));
    genderButtons->Select(look->Gender);
    OwnLook::PlayMakeOver();
}

void AvatarChangeWidget::OnGenderChanged() {
    // A full random look follows, because the hair and face worn so far may not be offered for the
    // new gender.
    chooser->Look()->Gender = genderButtons->Current();
    OnRandom();
}

void AvatarChangeWidget::OnRandom() {
    auto look = chooser->Look();
    auto offer = OfferForAvatarChange(look->Gender);
    look->SetEquipment(PickRandomRow(offer.hairs));
    look->SetEquipment(PickRandomRow(offer.faces));
    look->SetHairColor(PickRandomRow(offer.hairColors)->ID);
    look->SetSkinColor(PickRandomRow(LookChooser::SkinColors())->ID);
    chooser->Show(look, offer);
    OwnLook::PlayMakeOver();
}

void AvatarChangeWidget::OnLookChanged() { OwnLook::PlayMakeOver(); }

void AvatarChangeWidget::OnClickChangeAvatar() {
    if (!IsExpanded() || LockStorage->Makeover->IsLocked()) return;
    // The screen may be gone by the time the player confirms, so the callback holds a Ptr and
    // checks it.
    AccountWidget::Confirm(Price(), [screen = Ptr(this)] {
        if (screen) screen->SendOutfit();
    });
}

void AvatarChangeWidget::SendOutfit() {
    auto look = chooser->Look();
    // Tests the same flag as Price, so that the request matches the cost that was confirmed.
    if (DataManager::Instance().MyAvatar->OutfitOriginReplaced)
        NetworkHelper::SendOutfitOriginReplaceCrystal(look->Gender, look->GetAvatarOutfit());
    else
        NetworkHelper::SendOutfitOriginReplace(look->Gender, look->GetAvatarOutfit());
    // Set before the state ends, because OnBeginShrink would otherwise restore the old look.
    isLookSent = true;
    UIManager::Instance().ChangeToBasicState();
}

void AvatarChangeWidget::ResetToOriginalLook() {
    OwnLook::Restore();
    OwnLook::PlayMakeOver();
}

void AvatarChangeWidget::OnBeginShrink() {
    if (!isLookSent) ResetToOriginalLook();
}
