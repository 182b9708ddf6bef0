#include "features/factory/gather_materials.h"
#include "foundation/go_action.h"
#include "state/avatar/shortfall.h"
#include "ui/framework/widget_manager.h"

void GatherMaterials(List<Ref<Orvo::MaterialItem>> materials, Ptr<SceneObject> screen, Action<> then) {
    if (Shortfall::Of(materials).IsNone()) return then();
    WidgetManager::Instance().CrystalPayment(materials, GOAction<>::New(screen)->OnLive(then)->ToAction());
}
