/*
 * Fills a tooltip for a stored good, a piece of equipment, furniture or a ticket. UpdateView keeps
 * the request in fields and hands the pressed object to FillFor; OnUpdateView then looks up the
 * row in the table that fits the storage type and fills the labels from it. OnUpdateState restarts
 * the closing timer while the target is pressed. The shortcut button is offered only after a dry
 * run of the same helper call that its click carries out.
 */
#include "ui/framework/tooltips/tooltip_storage_item.h"
#include "core/locale/number_extensions.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "protocol/avatar.h"
#include "protocol/factory.h"
#include "protocol/interior.h"
#include "protocol/money.h"
#include "protocol/table.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "ui/framework/items/t_item.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/guidance/short_cut_helper.h"
#include "ui/states/manager/ui_manager.h"

COMPONENT(TooltipStorageItem, Tooltip, (), (OnClickShortCut))

namespace {
struct StoredFacts {
    TItem item;
    std::string description;
    int levelLimit = 0;
};

// Reads LevLimit from whichever table it is given, so each row type used here must have that
// field. The description is optional: for a table whose L10N row has no Desc, the branch isn't
// compiled and the text stays empty.
template<class R> std::optional<StoredFacts> StoredFactsOfRow(TItemType type, int refID) {
    auto row = Row<R>(refID);
    if (!row) return std::nullopt;
    StoredFacts facts{{type, refID}, "", row->LevLimit};
    if constexpr (requires { L10N(row)->Desc; }) facts.description = L10N(row)->Desc;
    return facts;
}

std::optional<StoredFacts> StoredFactsOf(StorageType type, int refID) {
    switch (type) {
    // Crops and other goods share one table, so both come out as TItemType::Stuff. A storage type
    // without a case gives nullopt, which hides the tooltip.
    case StorageType::Crop:
    case StorageType::Stuff: return StoredFactsOfRow<Blueprint::Stuff>(TItemType::Stuff, refID);
    case StorageType::Equipment: return StoredFactsOfRow<Blueprint::Equipment>(TItemType::Equipment, refID);
    case StorageType::Furniture: return StoredFactsOfRow<Blueprint::Furniture>(TItemType::Furniture, refID);
    case StorageType::Ticket: return StoredFactsOfRow<Blueprint::Ticket>(TItemType::Ticket, refID);
    default: return std::nullopt;
    }
}
}

void TooltipStorageItem::UpdateView(int refId, Ptr<SceneObject> pressed, StorageType type, bool showsShortCut) {
    refID = refId;
    storageType = type;
    isShowShortCut = showsShortCut;
    FillFor(pressed);
}

void TooltipStorageItem::OnUpdateView() {
    auto facts = StoredFactsOf(storageType, refID);
    frame->SetActive(facts.has_value());
    layout->SetActive(facts.has_value());
    // The code below dereferences `facts`, so it relies on HasTargetOrHide returning false once
    // the target is null.
    if (!facts) target = nullptr;
    if (!HasTargetOrHide()) return;

    name->text = facts->item.Name();
    name->SetActive(!name->text.empty());
    description->text = facts->description;
    description->SetActive(!description->text.empty());
    have->text = ToNumberString(facts->item.OwnedCount());
    // Reaching the limit is enough: with a limit of 10, level 9 is locked and level 10 isn't.
    bool isLocked = DataManager::Instance().MyAvatar->Level < facts->levelLimit;
    locked->SetActive(isLocked);
    level->text = StringUtil::GetLevel(facts->levelLimit);
    shortCut->SetActive(!isLocked && facts->item.type == TItemType::Stuff && OffersShortCut());
    UpdateInteriorPoints();

    // The frame is fitted only now, when the texts are set and the unused rows are off.
    FitFrame(frame, layout);
    PlaceBesideTarget(frame);
    HideAfter(HideTime);
}

void TooltipStorageItem::OnUpdateState() {
    // HideAfter replaces the running timer, so the countdown effectively starts at the last frame
    // in which the target was pressed.
    if (IsTargetInPlaceOrHide() && IsTargetPressed()) HideAfter(HideTime);
}

bool TooltipStorageItem::OffersShortCut() const {
    auto& data = DataManager::Instance();
    return isShowShortCut && data.IsInMyTown() && data.IsOutdoor() && !UIManager::Instance().IsTutorialMode() &&
           ShortCutHelper::Stuff(refID, /*dryRun=*/true);
}

void TooltipStorageItem::UpdateInteriorPoints() {
    auto furniture = storageType == StorageType::Furniture ? Row<Blueprint::Furniture>(refID) : nullptr;
    // Furniture shows one of the two rows: a CostInteriorPoint of 0 shows pointRow, 3 shows
    // costRow with "+3". Other types have no row here, so both are hidden.
    pointRow->SetActive(furniture && furniture->CostInteriorPoint < 1);
    costRow->SetActive(furniture && furniture->CostInteriorPoint >= 1);
    if (!furniture) return;
    points->text = "+" + ToNumberString(furniture->InteriorPoint);
    cost->text = "+" + ToNumberString(furniture->CostInteriorPoint);
}

void TooltipStorageItem::OnClickShortCut() {
    for (auto id : {"RoadShopSell Widget", "CrystalPayment Widget", "Dweller Mission Widget", "Dweller Supply Widget"})
        WidgetManager::Instance().Hide(id);
    UIManager::Instance().ChangeToBasicState();
    ShortCutHelper::Stuff(refID, /*dryRun=*/false);
}
