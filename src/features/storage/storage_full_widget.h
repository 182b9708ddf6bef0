#pragma once
#include "engine/ui/controls.h"
#include "protocol/names.h"
#include "ui/framework/labels/t_widget_title.h"
#include "ui/framework/popups/popup_base_type1.h"

// Reports that the barn or the silo is full, and offers to sell goods or to enlarge it. Screens::StorageFull opens it.
class StorageFullWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Storage Full Widget";
    Blueprint::StuffType storageType = {}; // any value other than Silo means the barn

    void OnClickRoadShop();
    void OnClickExpand();

protected:
    void OnSetupView() override;
    void OnUpdateView() override;

private:
    bool IsAboutSilo() const { return storageType == Blueprint::StuffType::Silo; }

    Child<TWidgetTitle> title{"Child/Title"};
    Child<SpriteView> emblem{"Child/Emblem/Icon"}, picture{"Child/Picture"}, expandIcon{"Child/Buttons/Expand/Icon"};
    Child<TextLabel> message{"Child/Message1"}, usage{"Child/Gauge/Rate"};
    Child<SlideBar> gauge{"Child/Gauge"};
    Child<GridLayout> buttons{"Child/Buttons"};
    Child<SceneObject> sell{"Child/Buttons/Sell"}, expand{"Child/Buttons/Expand"};
    Child<SceneObject> canExpand{"Child/Buttons/Expand/New"}; // a badge
};
