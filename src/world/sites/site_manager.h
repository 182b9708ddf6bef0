#pragma once
#include "core/game/manager_base.h"
#include "engine/object/scene_object.h"

// The lots by which a town grows.
class SiteManager final : public ManagerBase<SiteManager> { // TODO the plots of land that can be opened
public:
    void LoadSlots() {}
    void SetSiteOpened(int32_t /*fieldSlotRef*/) {}
    Ptr<SceneObject> GetOpenSiteEnough() const { return nullptr; } // the first that the player could open now
    void ApplyQualitySetting() {}
};
