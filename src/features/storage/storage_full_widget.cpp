/*
 * Fills the popup that reports a full store and leads on from it. The storage type, set by the
 * opener, decides between silo and barn for the texts, pictures, gauge and upgrade. Both buttons
 * hide the popup before they open the next screen.
 */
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
    // The popup asks for a backscreen only if it isn't itself the current GUI view.
    if (UIStateGUIView::CurrentWidgetID() != Id) UseBackscreen();
}

void StorageFullWidget::OnUpdateView() {
    auto store = SiloOrBarn(IsAboutSilo());
    title->StringID = IsAboutSilo() ? "Title_GranaryFull" : "Title_BarnFull";
    message->text = StringUtil::GetUIString(IsAboutSilo() ? "Storage_FullSilo" : "Storage_FullBarn");
    emblem->spriteName = expandIcon->spriteName = IsAboutSilo() ? "StorageSilo" : "StorageBarn";
    picture->spriteName = IsAboutSilo() ? "StorageSiloLarge" : "StorageBarnLarge";
    gauge->value = FillRatio(*store);
    usage->text = CountText(store->TotalCount(), store->Capacity(), /*isRed=*/false);

    // Selling is offered only in the player's own town, and only once the stall's sell action is
    // permitted.
    sell->SetActive(DataManager::Instance().IsInMyTown() &&
                    BlueprintStorage::CheckActionPermitLevel(Blueprint::PermitActionType::RoadShopSell));
    auto next = NextStoreGrade(IsAboutSilo());
    // Without a next grade there is nothing to enlarge, so the button disappears. Its badge also
    // needs the materials to be in stock.
    expand->SetActive(bool(next));
    canExpand->SetActive(next && HasMaterialsFor(*next));
    // This has to follow the changes of visibility above, so that the grid lays out the buttons
    // that are left.
    buttons->Reposition();
}

void StorageFullWidget::OnClickRoadShop() {
    Hide();
    UIManager::Instance().ChangeToGUIView("RoadShop Widget", GUIViewOption::Default);
}

void StorageFullWidget::OnClickExpand() {
    Hide();
    StorageWidget::OpenSiloOrBarn(IsAboutSilo(), /*startAsExpandView=*/true);
}
