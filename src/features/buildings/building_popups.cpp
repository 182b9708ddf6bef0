/*
 * Fills the three popups and carries out their main actions. The caller sets a target first; that
 * looks up the grade to show, and updating the view does nothing while there is none. Opening and
 * repairing find the building in the shared data by type and number, refuse to act while it is
 * locked, and return to the basic state after the request. The terms popup only displays.
 */
#include "features/buildings/building_popups.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "features/buildings/grade_views.h"
#include "features/buildings/upgrade_request.h"
#include "features/quests/quest_manager.h"
#include "net/net_message_context.h"
#include "protocol/craft.h"
#include "protocol/lookup.h"
#include "protocol/quest.h"
#include "requests/town/building_requests.h"
#include "state/data_manager.h"
#include "state/town/building_data.h"
#include "ui/framework/items/price_view.h"
#include "ui/framework/labels/t_widget_title.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/screens/currency_shops.h"

COMPONENT(BuildingOpenWidget, PopupBaseType1, (), (OnClickOK))
COMPONENT(BuildingTermsWidget, PopupBaseType1)
COMPONENT(BuildingRepairWidget, PopupBaseType1, (), (OnClickRepair, OnClickCancel))

// ---- opening

void BuildingOpenWidget::SetTargetInfo(int64_t buildingNo, int32_t buildingRefId, IdentifierType buildingType) {
    building = {buildingType, buildingNo};
    // Takes the grade the building has now and looks up the one after it. `next` is empty if there
    // is none.
    next = BuildingGrade::NextOf(buildingType, buildingRefId);
}

void BuildingOpenWidget::OnUpdateView() {
    if (!next) return;
    GradeViews::ShowCard(card, *next);
    description->text = next->description;
    standView->SetActive(!next->stands.empty());
    stands->text = next->stands;
    GradeViews::UpdateLevelLock(button, *next);
}

void BuildingOpenWidget::OnClickOK() {
    auto model = At(DataManager::Instance().Buildings, building);
    // While the building is locked the tap has no effect and the popup stays open.
    if (model->IsLocked()) return;
    RequestUpgrade(model, next ? next->id : 0);
    UIManager::Instance().ChangeToBasicState();
}

// ---- the requirements

void BuildingTermsWidget::SetTargetRef(int32_t refID) {
    // Shops are tried first, so an ID present in both tables is taken as a shop's.
    grade = BuildingGrade::Of(IdentifierType::Shop, refID);
    if (!grade) grade = BuildingGrade::Of(IdentifierType::BeautyShop, refID);
}

static void ShowBuildingTerm(Ptr<SceneObject> term, std::string text, bool isMet) {
    term->Find("Label")->Get<TextLabel>()->text = text;
    term->Find("Checked")->SetActive(isMet);
}

void BuildingTermsWidget::OnUpdateView() {
    if (!grade) return;
    title->Text = grade->name;
    GradeViews::ShowCard(card, *grade);
    description->text = grade->description;
    ShowBuildingTerm(levelTerm, StringUtil::GetLevel(grade->levLimit), grade->IsLevelReached());

    auto quest = Row<Blueprint::L10N::QuestGuide>(grade->questLimit);
    // A grade whose `questLimit` matches no quest has no quest requirement to show, so that line
    // is hidden. The level line always shows.
    questTerm->SetActive(bool(quest));
    if (quest)
        ShowBuildingTerm(questTerm, StringUtil::GetUIString("QuestLimit", quest->Name),
            grade->IsRequiredQuestDone(QuestManager::Instance().MainQuestRef()));
}

// ---- repairing

void BuildingRepairWidget::SetTargetInfo(int64_t buildingNo, int32_t buildingRefId) {
    slotBuildingId = buildingNo;
    // `buildingRefId` must be a row of the table, because its type and grade are the basis of the
    // search. From a dock of grade 1, the loop picks the row with the same type and grade 2.
    auto present = Row<Blueprint::SlotBuilding>(buildingRefId);
    for (auto [id, row] : Table<Blueprint::SlotBuilding>())
        if (row->Type == present->Type && row->Grade == present->Grade + 1) nextSlotBuildingRef = row;
}

void BuildingRepairWidget::OnUpdateView() {
    if (!nextSlotBuildingRef) return;
    question->text = StringUtil::GetUIString("Question_RepairBuilding", L10N(nextSlotBuildingRef)->ExtName);
    price->Set(TItem::Coins(nextSlotBuildingRef->Price));
}

void BuildingRepairWidget::OnClickRepair() {
    if (!IsExpanded() || !nextSlotBuildingRef) return;
    // Without enough coins the coin shop opens instead and nothing is sent. Its callback refreshes
    // this popup, if it still exists, and the player then has to tap repair again.
    if (!price->CanPay())
        return Screens::ShowCoinShopWidget(GOAction<>::New(object)->OnLive([SELF] { ForceUpdateView(); }));
    auto dock = At(DataManager::Instance().Buildings, InstanceID{IdentifierType::SlotBuilding, slotBuildingId});
    // The lock keeps a second tap from sending a second request. The screen returns to the basic
    // state whether or not the lock was free.
    if (dock->TryLock()) NetworkHelper::SendSlotBuildingUpgrade(int(slotBuildingId))->Unlock(dock);
    UIManager::Instance().ChangeToBasicState();
}
