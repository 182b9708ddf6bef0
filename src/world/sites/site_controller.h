#pragma once
#include "state/town/site_data.h"
#include "world/objects/thing_controller.h"
#include "world/sites/site_object.h"

InstanceID IdOf(const SiteData& data);

// The wild growth on a lot. It occupies the lot's cells until the lot has been opened.
class SiteController final : public ProductionController<SiteData, SiteObject> {
public:
    explicit SiteController(Ref<SiteData> data);

    int32_t RefId() const override;
    Vec3 GetSiteLookAtPosition() const { return Object ? Object->GetTargetLookAtPosition() : Vec3(); }

    // Makes workers clear the growth away, or removes it immediately if nobody would see them. Sends the event
    // SITE_OPEN_FINISH when it is gone.
    void OpenSite();
    void FinishOpening(); // removes the growth immediately

private:
    Ptr<ModelHolder> CreateHolder() override;
    ModelRef Model() const override;
    Ptr<SceneObject> Group() const override;
};
