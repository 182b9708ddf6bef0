/*
 * Delegates to AskBeforeHandingOver, with the callback bound to the life of `screen` through a
 * GOAction.
 */
#include "features/factory/ensure_materials.h"
#include "foundation/go_action.h"
#include "ui/framework/popups/handing_over.h"

void EnsureMaterials(List<Ref<Orvo::MaterialItem>> materials, Ptr<SceneObject> screen, Action<> then) {
    AskBeforeHandingOver(materials, GOAction<>::New(screen)->OnLive(then)->ToAction());
}
