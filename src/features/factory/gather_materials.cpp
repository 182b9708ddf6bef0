/*
 * Leaves the whole exchange to HandOver and ties `then` to the life of `screen`.
 */
#include "features/factory/gather_materials.h"
#include "foundation/go_action.h"
#include "ui/framework/popups/handing_over.h"

void GatherMaterials(List<Ref<Orvo::MaterialItem>> materials, Ptr<SceneObject> screen, Action<> then) {
    HandOver(materials, GOAction<>::New(screen)->OnLive(then)->ToAction());
}
