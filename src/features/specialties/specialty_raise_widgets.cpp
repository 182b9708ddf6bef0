/*
 * Fills the two screens that raise a specialty maker, and sends their requests. Each OnUpdateView
 * first looks up the maker, then the row it would become, and stops if either is missing; the
 * cards, the requirements and the buttons are derived from those two rows. Raising the level needs
 * goods, and missing ones can be bought first, after which the same confirm step runs. Raising the
 * grade needs the top level of the current grade and the listed items. The requests take the
 * maker's lock before they are sent, so a second tap sends nothing meanwhile.
 */
#include "features/specialties/specialty_raise_widgets.h"
#include "core/locale/number_extensions.h"
#include "core/locale/string_util.h"
#include "core/resources/resource_helper.h"
#include "engine/object/component_type.h"
#include "net/net_message_context.h"
#include "protocol/factory.h"
#include "protocol/lookup.h"
#include "protocol/mail.h"
#include "protocol/money.h"
#include "protocol/specialty.h"
#include "requests/production/specialty_requests.h"
#include "requests/town/material_requests.h"
#include "state/avatar/shortfall.h"
#include "state/data_manager.h"
#include "state/production/specialty_maker_data.h"
#include "state/tables/blueprint_storage.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/screens/currency_shops.h"

COMPONENT(SpecialtyLevelUpWidget, PopupBaseType1, (), (OnClickCrystal, OnClickUpgradeConfirm))
COMPONENT(SpecialtyGradeUpWidget, PopupBaseType1, (), (OnClickUpgradeConfirm, OnClickReqPlus, OnClickPlus))

bool SpecialtyRaiseWidget::FindMaker() {
    specialtyData = At(DataManager::Instance().SpecialtyMakers, specialtyMakerNo);
    if (specialtyData) currentRef = specialtyData->SpecialtyMakerRef;
    return bool(specialtyData);
}

void SpecialtyRaiseWidget::ShowComparison() const {
    ShowSide("Before", *currentRef);
    ShowSide("After", *nextRef);
}

void SpecialtyRaiseWidget::ShowSide(const std::string& side, const Blueprint::Specialty& row) const {
    // Both cards have children of the same names, so one path such as "Level/Label" serves for
    // either side.
    auto card = object->Find("Child/UpgradeView/" + side);
    auto write = [&](const char* path, std::string text) { card->Find(path)->Get<TextLabel>()->text = text; };
    card->Find("Icon")->Get<TextureView>()->texture = ResourceHelper::GetSpecialtyTextureById(row.ID);
    write("Level/Label", std::to_string(row.Level));
    write("Time/Label", StringUtil::GetFullTimeSpanString(Minutes(row.ProcessTime)));
    write("Point/Label", ToNumberString(row.FieldPoint));
    card->Find("Reward")->SetActive(bool(row.OwnerReward));
    // The reward is optional. Without one its block stays hidden, and the lines below would have
    // nothing to read.
    if (!row.OwnerReward) return;
    write("Reward/Label", ToNumberString(row.OwnerReward->Count));
    card->Find("Reward/Icon")->Get<TextureView>()->texture =
        ResourceHelper::GetTicketIconTextureById(row.OwnerReward->ItemRef);
}

// ---- the next level

void SpecialtyLevelUpWidget::OnUpdateView() {
    if (!FindMaker()) return;
    nextRef = BlueprintStorage::GetNextLevelSpecialty(currentRef->GroupID, currentRef->Level, currentRef->Grade);
    if (!nextRef) return;
    ShowComparison();
    requirements->SetItems(TItems().Add(TItemType::Stuff, MaterialsOf(*nextRef)));
    UpdateAvailability();
}

void SpecialtyLevelUpWidget::UpdateAvailability() {
    // The goods come from the next level's row, not the current one. Exactly one of the two
    // buttons is active: upgrade if nothing is lacking, otherwise payment with the price of what
    // is missing.
    auto lack = Shortfall::Of(MaterialsOf(*nextRef));
    upgrade->SetActive(lack.IsNone());
    payment->SetActive(!lack.IsNone());
    payment->Set(TItem::Crystals(lack.CrystalPrice()));
}

void SpecialtyLevelUpWidget::OnClickCrystal() {
    if (!IsExpanded() || !nextRef || !specialtyData->TryLock()) return;
    // Counted anew at the tap, as the stock may have changed since the button was drawn.
    auto lack = Shortfall::Of(MaterialsOf(*nextRef));
    // The confirm step takes the maker's lock itself and checks the goods again, so it sends
    // nothing if the purchase still leaves a shortage.
    auto onBought = [SELF] {
        UpdateAvailability();
        OnClickUpgradeConfirm();
    };
    NetworkHelper::SendBarnMaterialItemBuy(lack.BuyableMaterials(), lack.CrystalPrice())
        ->Unlock(specialtyData)
        ->OnSuccess(object, onBought)
        ->OnUnderflowCrystal([] { Screens::ShowDiamondShopWidget(); });
}

void SpecialtyLevelUpWidget::OnClickUpgradeConfirm() {
    if (!IsExpanded() || !nextRef || !Shortfall::Of(MaterialsOf(*nextRef)).IsNone()) return;
    if (!specialtyData->TryLock()) return;
    NetworkHelper::SendSpecialtyMakerLevelUp(specialtyMakerNo)->Unlock(specialtyData)->Then(object, [SELF] {
        if (IsExpanded()) OnClickClose(); // on success, UIStateBuildingUpgradeFx has already closed the screen
    });
}

// ---- the next grade

void SpecialtyGradeUpWidget::OnUpdateView() {
    if (!FindMaker()) return;
    nextRef = FindRow<Blueprint::Specialty>(
        [&](auto& row) { return row.GroupID == currentRef->GroupID && row.Grade == currentRef->Grade + 1; });
    if (!nextRef) return;
    matSpecialtyRef = BlueprintStorage::GetMaxLevelSpecialty(currentRef->GroupID, currentRef->Grade);
    ShowComparison();
    ShowRequirements();
    bool isAtTop = currentRef == matSpecialtyRef;
    present->color = Color::Of(isAtTop ? 0xDDF5C8 : 0xE2DED8);
    alert->SetActive(!isAtTop);
    alert->text = StringUtil::GetUIString("Specialty_Cannot_GradeUp", std::to_string(currentRef->Level));
    OnUpdateState();
}

void SpecialtyGradeUpWidget::ShowRequirements() {
    constexpr Vec3 CornerOfSlot{-40, 38, 0};
    auto tickets = nextRef->MaterialTicket;
    requirements->SetItems(
        TItems().Add({TItemType::Specialty, matSpecialtyRef->ID, 1}).Add(TItemType::Ticket, tickets));
    // The maker was added first, so the first child is its slot. With the grid at (0, -100) and
    // the slot at (-60, 0), the level goes to (-100, -62).
    Vec3 slot = requirements->object->Children().front()->position;
    materialLevel->position = requirements->object->position + slot + CornerOfSlot;
    materialLevel->Find("Label")->Get<TextLabel>()->text = ToNumberString(matSpecialtyRef->Level);
    auto ticket = tickets ? Row<Blueprint::Ticket>(tickets->ItemRef) : nullptr;
    ticketPlus->SetActive(ticket && ticket->Type == Blueprint::TicketType::ThemeCoin);
}

bool SpecialtyGradeUpWidget::IsReady() const {
    // Being at the top level isn't enough: each listed item, including the second maker, must be
    // owned in the required number.
    return nextRef && currentRef == matSpecialtyRef &&
           std::ranges::all_of(requirements->items, &TItem::PlayerHasEnough);
}

void SpecialtyGradeUpWidget::OnUpdateState() {
    upgrade->enableButton = IsReady();
    ready->SetActive(IsReady());
}

void SpecialtyGradeUpWidget::OnClickUpgradeConfirm() {
    if (!IsExpanded() || !IsReady()) return;
    // An offer that is still waiting for an answer blocks the upgrade too, since the helper's ID
    // is tested, not the acceptance.
    if (specialtyData->HanderId() != 0)
        return WidgetManager::Instance().Alert(AlertMessageType::Info, "Specialty_Alert_Cannot_Upgrade");
    if (!specialtyData->TryLock()) return;
    // Closes at once, without waiting for the answer to the request.
    OnClickClose();
    NetworkHelper::SendSpecialtyMakerUpgrade(specialtyMakerNo, currentRef->ID)->Unlock(specialtyData);
}

void SpecialtyGradeUpWidget::OnClickReqPlus() {
    if (IsExpanded()) UIManager::Instance().ChangeToGUIView("Prop Store Widget", GUIViewOption::Default);
}

void SpecialtyGradeUpWidget::OnClickPlus() {
    if (IsExpanded()) UIManager::Instance().ChangeToGUIView("ThemeCoin Exchange Widget", GUIViewOption::Default);
}
