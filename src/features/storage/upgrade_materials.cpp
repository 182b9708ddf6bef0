/*
 * Fills a grid with the materials of an upgrade and gives each cell a button that leads the player
 * to a source of that material.
 */
#include "features/storage/upgrade_materials.h"
#include "engine/object/component_type.h"
#include "engine/ui/controls.h"
#include "ui/framework/items/t_item_view.h"
#include "ui/framework/widget_base_ex.h"
#include "ui/states/guidance/short_cut_helper.h"
#include "ui/states/manager/ui_manager.h"

COMPONENT(UpgradeMaterials, Component)

void UpgradeMaterials::Show(Shortfall::Materials needed) {
    grid->SetItems(TItems().Add(TItemType::Stuff, needed));
    for (auto& slot : grid->Views()) {
        auto showMe = slot->Find("ShowMe");
        // Shown only if the player has too few and the dry run finds a way to get more.
        showMe->SetActive(!slot->Item().PlayerHasEnough() && ShortCutHelper::Stuff(slot->ItemRefID, /*dryRun=*/true));
        // The ID is captured by value, so the click doesn't depend on the cell.
        showMe->Get<PushButton>()->onClick = [me = Ptr(this), ref = slot->ItemRefID] { me->OnClickShowMe(ref); };
    }
}

void UpgradeMaterials::OnClickShowMe(int stuffRefID) {
    object->GetInParents<WidgetBaseEx>()->OnClickClose();
    UIManager::Instance().ChangeToBasicState();
    ShortCutHelper::Stuff(stuffRefID, /*dryRun=*/false);
}
