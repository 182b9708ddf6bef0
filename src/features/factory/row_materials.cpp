/*
 * Compares each material's count with what the player owns, then either continues at once or
 * offers the crystal payment. Only the payment path checks `screen`, and an empty list counts as
 * complete.
 */
#include "features/factory/row_materials.h"
#include "foundation/go_action.h"
#include "protocol/factory.h"
#include "ui/framework/items/t_item.h"
#include "ui/framework/widget_manager.h"

bool CheckMaterials(List<Ref<Orvo::MaterialItem>> materials) {
    return std::ranges::all_of(
        materials, [](auto& material) { return TItem::Of(TItemType::Stuff, *material).Owned() >= material->Count; });
}

void GatherMaterials(List<Ref<Orvo::MaterialItem>> materials, Ptr<SceneObject> screen, Action<> then) {
    if (CheckMaterials(materials)) return then();
    WidgetManager::Instance().CrystalPayment(materials, GOAction<>::New(screen)->OnLive(then)->ToAction());
}
