#pragma once
#include "state/town/site_data.h"
#include "world/objects/thing_controller.h"
#include "world/sites/site_object.h"

InstanceID IdOf(const SiteData& data);

// What grows wild on a lot, and keeps its cells, until the lot has been opened.
class SiteController final : public ProductionController<SiteData, SiteObject> {
public:
    explicit SiteController(Ref<SiteData> data);

    int32_t RefId() const override;
    Vec3 GetSiteLookAtPosition() const { return Object ? Object->GetTargetLookAtPosition() : Vec3(); }

    // Has it cleared away: by workers, or at once when nobody would see them. The event SITE_OPEN_FINISH tells the end.
    void OpenSite();
    void FinishOpening(); // at once

private:
    Ptr<ModelHolder> CreateHolder() override;
    ModelRef Model() const override;
    Ptr<SceneObject> Group() const override;
};
