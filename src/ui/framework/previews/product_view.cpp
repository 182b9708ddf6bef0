/*
 * Sends equipment to the avatar view and other products to the model preview, clearing the one
 * that isn't used.
 */
#include "ui/framework/previews/product_view.h"
#include "engine/object/component_type.h"
#include "protocol/avatar.h"
#include "state/avatar/character_appearence_data.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "ui/framework/previews/look_views.h"

COMPONENT(ProductView, Component)

void ProductView::Clear() {
    preview->Clear();
    figure->texture = nullptr;
    wearer->HideAppearence();
}

void ProductView::Show(TItem product) {
    constexpr float AvatarViewportSize = 0.8f;
    if (product.type != TItemType::Equipment) {
        Clear();
        return preview->Show(product);
    }
    preview->Clear();
    // The product goes onto a separate look copied from the player's, so trying it on doesn't set
    // equipment on the player's own look object.
    auto look = New<CharacterAppearenceData>();
    look->CopyFrom(*DataManager::Instance().MyAvatar->Appearence);
    look->SetEquipment(product.itemRef);
    wearer->avatarAppearence = look;
    wearer->ShowAppearence(/*ignoreReset=*/true, AvatarViewportSize);
    figure->texture = LookViews::Instance().characterViewRT;
}
