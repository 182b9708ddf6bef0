#pragma once
#include "ui/framework/items/price_view.h"
#include "ui/framework/popups/popup_base_type1.h"

class SiteData;

// Asks for the materials needed to open one of the town's lots and sells those that are missing.
class SiteWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Site Widget";
    ~SiteWidget() override;
    void SetSite(Ref<SiteData> site);

    void OnClickExpand();
    void OnClickCrystal();
    void OnClickShowMe(Ptr<SceneObject> button);
    void OnClickClose() override;

protected:
    void OnUpdateView() override;

private:
    Child<TextLabel> lotName{"Child/Name"};
    Child<SceneObject> needsView{"Child/Needs"};
    Child<SceneObject> expandButton{"Child/Expand"};
    Child<PriceView> crystalButton{"Child/Crystal"};
    Ref<SiteData> siteData;
};
