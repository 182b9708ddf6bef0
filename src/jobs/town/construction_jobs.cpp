/*
 * Offers two steps shared by jobs for objects under construction: playing the site's sound, and
 * rebuilding the site before its screen is hidden.
 */
#include "jobs/town/construction_jobs.h"
#include "ui/framework/widget_manager.h"
#include "world/construction/construction_controller.h"
#include "world/construction/construction_sounds.h"

namespace Jobs {
void PlaySiteSound(Ref<ConstructionController> ctrl) {
    // A controller may have no scene object, and then no sound is played.
    if (auto site = ctrl ? ctrl->GetSceneObject() : nullptr) ConstructionSounds::PlaySite(site);
}

void ReloadConstruction(Ref<ConstructionController> ctrl) {
    if (!ctrl) return;
    ctrl->Rebuild();
    WidgetManager::Instance().Hide("UnderConstruction Widget");
}
}
