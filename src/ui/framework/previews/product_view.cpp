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
    LookViews::Instance().StopAvatarLookView();
}

void ProductView::Show(TItem product) {
    constexpr float AvatarViewportSize = 0.8f;
    Clear();
    if (product.type != TItemType::Equipment) return preview->Show(product);
    auto look = New<CharacterAppearenceData>();
    look->CopyFrom(*DataManager::Instance().MyAvatar->Appearence);
    look->SetEquipment(product.itemRef);
    LookViews::Instance().StartAvatarLookView(look, AvatarViewportSize);
    figure->texture = LookViews::Instance().characterViewRT;
}
