#include "features/storage/storage_full_widget.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "features/storage/storage_widget.h"
#include "protocol/storage.h"
#include "state/data_manager.h"
#include "state/tables/blueprint_storage.h"
#include "ui/framework/items/storage_fill.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/views/ui_state_gui_view.h"

COMPONENT(StorageFullWidget, PopupBaseType1, (), (OnClickRoadShop, OnClickExpand))

void StorageFullWidget::OnSetupView() {
    if (UIStateGUIView::CurrentWidgetID() != Id) UseBackscreen();
}

void StorageFullWidget::OnUpdateView() {
    auto store = SiloOrBarn(IsSeed());
    title->StringID = IsSeed() ? "Title_GranaryFull" : "Title_BarnFull";
    message->text = StringUtil::GetUIString(IsSeed() ? "Storage_FullSilo" : "Storage_FullBarn");
    emblem->spriteName = expandIcon->spriteName = IsSeed() ? "StorageSilo" : "StorageBarn";
    picture->spriteName = IsSeed() ? "StorageSiloLarge" : "StorageBarnLarge";
    gauge->value = FillOf(*store);
    usage->text = CountOf(store->TotalCount(), store->Capacity(), /*isRed=*/false);

    sell->SetActive(DataManager::Instance().IsInMyTown() &&
                    BlueprintStorage::CheckActionPermitLevel(Blueprint::PermitActionType::RoadShopSell));
    expand->SetActive(bool(NextGradeOf(IsSeed())));
    buttons->Reposition();
}

void StorageFullWidget::OnClickRoadShop() {
    Hide();
    UIManager::Instance().ChangeToGUIView("RoadShop Widget", GUIViewOption::Default);
}

void StorageFullWidget::OnClickExpand() {
    Hide();
    StorageWidget::OpenOneStore(IsSeed(), /*startAsExpandView=*/true);
}
