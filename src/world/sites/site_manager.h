#pragma once
#include "world/objects/controller_registry.h"
#include "world/sites/site_controller.h"

// The lots of the area on screen that the town's owner has not opened yet.
class SiteManager final : public ManagerBase<SiteManager, ControllerRegistry<InstanceID, SiteController>> {
public:
    void LoadSlots();                   // a site for each such marker of DataManager::FieldSlots
    void SetSiteOpened(int32_t slotId); // workers clear it away; does nothing when there is none

    // The first one's object; null when there is none, or it is not loaded.
    Ptr<SceneObject> GetNotOpenSite() const;
    Ptr<SceneObject> GetOpenSiteEnough() const; // of those that the player could open now

    // What opening it takes.
    static bool GetSiteMaterialEnough(const Blueprint::Site& siteRef);
    static bool GetSiteFieldPointEnough(const Blueprint::Site& siteRef);
    static bool GetSiteLevelEnough(const Blueprint::Site& siteRef);

    void ApplyQualitySetting();

private:
    void ResetPhysics() override;
};
