/*
 * Connects a site's data to its model and ends its life on the map. OpenSite either lets the model
 * play its animation, which calls FinishOpening at the end, or calls it directly. Both ways lead
 * to one despawn followed by one event.
 */
#include "world/sites/site_controller.h"
#include "core/events/world_event_manager.h"
#include "core/game/game_manager.h"
#include "protocol/town.h"
#include "world/cached_scene_objects.h"
#include "world/sites/site_manager.h"

InstanceID IdOf(const SiteData& data) { return {IdentifierType::Site, data.SlotId}; }

SiteController::SiteController(Ref<SiteData> data) : ProductionController(data, data->SiteRef, GridOccupants::Site) {}

int32_t SiteController::RefId() const { return Data->SiteRef->ID; }

Ptr<SceneObject> SiteController::Group() const { return GameManager->Scene->WildGroup; }

Ptr<ModelHolder> SiteController::CreateHolder() { return NewObject(ModelKinds::site, "+Site"); }

ModelRef SiteController::Model() const {
    return {.kind = ModelKinds::site, .name = Data->SiteRef->Name, .id = RefId(), .asyncLoad = true};
}

void SiteController::OpenSite() {
    auto& area = *Data->SiteRef->Area;
    // An object that is missing or switched off can't play the animation.
    if (Object && Object->On())
        Object->OpenSite(area.Width, area.Height, [self = Ptr(this)] { self->FinishOpening(); });
    else
        FinishOpening();
}

void SiteController::FinishOpening() {
    // The event is sent after the despawn, so its listeners run when the site has already been
    // removed.
    SiteManager::Instance().Despawn(InstanceID(ID()));
    WorldEventManager::Instance().SendEvent(E_WORLD_EVENT::SITE_OPEN_FINISH);
}
