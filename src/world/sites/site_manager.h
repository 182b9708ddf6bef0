#pragma once
#include "world/objects/controller_registry.h"
#include "world/sites/site_controller.h"

// The lots of the area on screen that the town's owner has not opened yet.
class SiteManager final : public ManagerBase<SiteManager, ControllerRegistry<InstanceID, SiteController>> {
public:
    void LoadSlots();                   // creates a site for each unopened lot of DataManager::FieldSlots
    void SetSiteOpened(int32_t slotId); // workers clear the site away; does nothing if there is no site

    // These functions return the object of the first site found, or null if there is none or it isn't loaded.
    Ptr<SceneObject> GetNotOpenSite() const;
    Ptr<SceneObject> GetOpenSiteEnough() const; // a site that the player could open now

    // Each of these functions returns whether one requirement for opening the site is met.
    static bool GetSiteMaterialEnough(const Blueprint::Site& siteRef);
    static bool GetSiteFieldPointEnough(const Blueprint::Site& siteRef);
    static bool GetSiteLevelEnough(const Blueprint::Site& siteRef);

    void ApplyQualitySetting();

private:
    void ResetPhysics() override;
};
