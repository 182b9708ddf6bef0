/*
 * Runs the screen that sells skills and skins for one kind of factory at a time. Choosing a
 * factory stores its ID, then refills the list and the open tab from it. A purchase checks the
 * lock and the coins, settles the materials, and then takes the FactoryExtras lock and sends its
 * request. The lock keeps a second request from starting before the first is answered.
 * HandleResponseTo releases it and redraws the screen if there is one. The skin preview runs
 * outside this screen, so both the skills tab and closing have to stop it.
 */
#include "features/factory/factory_function_widget.h"
#include "engine/object/component_type.h"
#include "features/factory/ensure_materials.h"
#include "features/factory/factory_function_slots.h"
#include "features/factory/factory_skill_bar.h"
#include "net/net_message_context.h"
#include "protocol/factory.h"
#include "protocol/table.h"
#include "requests/production/factory_requests.h"
#include "state/avatar/shortfall.h"
#include "state/data_manager.h"
#include "state/lock_storage.h"
#include "state/production/factory_data.h"
#include "state/tables/blueprint_storage.h"
#include "ui/framework/buttons/tab_bar.h"
#include "ui/framework/items/price_view.h"
#include "ui/framework/items/t_item_grid.h"
#include "ui/framework/lists/scroll_grid.h"
#include "ui/framework/previews/look_views.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/screens/currency_shops.h"

COMPONENT(FactoryFunctionWidget, PopupBaseType1, (),
    (OnClickTab, OnClickSkinBuy, OnClickSkinChange, OnClickSkillRenew, OnClickCloseSkillRenew))

static std::vector<Ref<Blueprint::Factory>> FactoriesByLevel() {
    std::vector<Ref<Blueprint::Factory>> factories;
    for (auto [id, factory] : Table<Blueprint::Factory>()) factories.push_back(factory);
    std::ranges::stable_sort(factories, {}, [](auto& factory) { return factory->LevLimit1; });
    return factories;
}

template<class R> static std::vector<Ref<R>> RowsOfFactory(int32_t factoryRefID) {
    std::vector<Ref<R>> rows;
    for (auto [id, row] : Table<R>())
        if (row->Factory == factoryRefID) rows.push_back(row);
    return rows;
}

void FactoryFunctionWidget::OnUpdateView() {
    auto factories = FactoriesByLevel();
    auto selected = std::ranges::find(factories, selectedFactoryRefID, [](auto& factory) { return factory->ID; });
    // An ID that isn't in the table, such as the initial 0, falls back to the first factory. The
    // table must not be empty, as the result is dereferenced next.
    if (selected == factories.end()) selected = factories.begin();
    selectedFactoryRefID = (*selected)->ID;
    ResetLayout();
    // The index refers to the cells that ResetLayout has just filled, so the scrolling has to
    // follow it.
    factoryGrid->ScrollToCell(size_t(selected - factories.begin()));
    ChangeLayout();
}

void FactoryFunctionWidget::OnBeginShrink() {
    LookViews::Instance().StopPropStoreLookView();
    maskObject3D->texture = nullptr;
}

void FactoryFunctionWidget::ResetLayout() {
    factoryGrid->Fill(FactoriesByLevel(), [&](Ptr<SceneObject> cell, auto& factory) {
        cell->Get<FactoryFunctionSlot>()->UpdateView(factory, /*selected=*/factory->ID == selectedFactoryRefID);
    });
}

void FactoryFunctionWidget::OnClickFactorySlot(int32_t factoryRefID) {
    // Stores the new ID and compares the old one with it. A tap on the factory already selected
    // thus changes nothing, and the skin being looked at stays selected.
    if (std::exchange(selectedFactoryRefID, factoryRefID) == factoryRefID) return;
    ResetLayout();
    ChangeLayout();
}

void FactoryFunctionWidget::ChangeLayout(Ref<Blueprint::FactorySkin> chosenSkin) {
    bool showsSkills = tabs->Current() == 0;
    skillView->SetActive(showsSkills);
    skinView->SetActive(!showsSkills);
    // The tooltip and the renewal message belong to a single skill, so they must not outlast a
    // change of tab or factory.
    ShowSkillTolltip(nullptr);
    OnClickCloseSkillRenew();
    showsSkills ? ResetLayoutSkill() : ResetLayoutSkin(chosenSkin);
}

// Updates the screen after the response, even if the player has closed it and opened it again since then.
void FactoryFunctionWidget::HandleResponseTo(Ref<NetMessageContext> request, Ref<Blueprint::FactorySkin> chosenSkin) {
    // Captures the skin but not the screen, which is looked up only when the response has arrived.
    request->Unlock(LockStorage->FactoryExtras)->Then([chosenSkin] {
        WidgetManager::Instance().TryWith<FactoryFunctionWidget>([&](auto screen) { screen->ShowChange(chosenSkin); });
    });
}

void FactoryFunctionWidget::ShowChange(Ref<Blueprint::FactorySkin> chosenSkin) {
    if (!IsExpanded()) return;
    ResetLayout();
    // The player may have selected another factory while waiting. The skin isn't in that factory's
    // list, so the one in use is selected instead.
    ChangeLayout(chosenSkin && chosenSkin->Factory == selectedFactoryRefID ? chosenSkin : nullptr);
}

// ---- skills

void FactoryFunctionWidget::ResetLayoutSkill() {
    // The skins tab may have left its preview running.
    LookViews::Instance().StopPropStoreLookView();
    heading->text = L10N(Row<Blueprint::Factory>(selectedFactoryRefID))->ExtName;
    auto skills = RowsOfFactory<Blueprint::FactorySkill>(selectedFactoryRefID);
    skills.push_back(nullptr); // the "coming soon" cell
    skillGrid->Fill(
        skills, [](Ptr<SceneObject> cell, auto& skill) { cell->Get<FactoryFunctionSkillSlot>()->UpdateView(skill); });
}

void FactoryFunctionWidget::ShowSkillTolltip(Ref<Blueprint::FactorySkill> skillRef) {
    skillRef ? skillTooltip->Show(*skillRef, /*withShortCut=*/false) : skillTooltip->SetActive(false);
}

// Serves both a first purchase and a renewal. With isRenew it just opens the message with the
// price. OnClickSkillRenew then calls it again with false, which repeats the checks on the lock
// and the coins before it settles the materials and sends the request.
void FactoryFunctionWidget::OnClickSkillBuy(Ref<Blueprint::FactorySkill> skillRef, bool isRenew) {
    if (LockStorage->FactoryExtras->IsLocked()) return;
    // Coins come before materials, so that the player isn't offered materials for something they
    // can't pay for.
    if (!TItem::Coins(skillRef->Coin).PlayerHasEnough()) return Screens::ShowCoinShopWidget();
    auto materials = MaterialsOf(*skillRef);
    if (!isRenew) return EnsureMaterials(materials, object, [SELF, skillRef] { SendSkillAdd(skillRef->ID); });
    skillToRenew = skillRef;
    skillRenewMsg->SetActive(true);
    renewMaterials->SetItems(TItems().Add(TItemType::Stuff, materials));
    renewPrice->Set(TItem::Coins(skillRef->Coin));
}

void FactoryFunctionWidget::OnClickSkillRenew() {
    OnClickCloseSkillRenew();
    OnClickSkillBuy(skillToRenew, /*isRenew=*/false); // the player has seen the price
}

void FactoryFunctionWidget::OnClickCloseSkillRenew() { skillRenewMsg->SetActive(false); }

void FactoryFunctionWidget::SendSkillAdd(int32_t skillRefID) {
    // The lock was free at the tap, but it may have been taken while the player was deciding about
    // the materials, so it is tried again here.
    if (LockStorage->FactoryExtras->TryLock()) HandleResponseTo(NetworkHelper::SendFactorySkillAdd(skillRefID));
}

// ---- skins

void FactoryFunctionWidget::ResetLayoutSkin(Ref<Blueprint::FactorySkin> chosenSkin) {
    auto skins = RowsOfFactory<Blueprint::FactorySkin>(selectedFactoryRefID);
    // The highest Sort comes first: 3, 2, 1. Skins with equal values keep the table's order.
    std::ranges::stable_sort(skins, std::greater(), [](auto& skin) { return skin->Sort; });
    skins.push_back(nullptr); // the "coming soon" cell
    skinGrid->Fill(
        skins, [](Ptr<SceneObject> cell, auto& skin) { cell->Get<FactoryFunctionSkinSlot>()->UpdateView(skin); });
    // Selects through the tap handler, so that the frame, heading, preview and buttons change
    // together. The grid must be filled by now, because SelectIf compares with the skin stored in
    // each cell.
    OnClickSkinSlot(chosenSkin ? chosenSkin : FactoryData::SkinOfKind(selectedFactoryRefID));
    // If no skin is selected, the search finds the null at the end, which is the "coming soon"
    // cell.
    skinGrid->ScrollToCell(size_t(std::ranges::find(skins, selectedSkin) - skins.begin()));
}

void FactoryFunctionWidget::OnClickSkinSlot(Ref<Blueprint::FactorySkin> skinRef) {
    selectedSkin = skinRef;
    for (size_t index = 0; index < skinGrid->Count(); ++index)
        skinGrid->Cell(index)->Get<FactoryFunctionSkinSlot>()->SelectIf(skinRef);
    heading->text = L10N(skinRef)->ExtName;
    auto& views = LookViews::Instance();
    skinRef ? views.StartFactorySkinLookView(skinRef) : views.StopPropStoreLookView();
    maskObject3D->texture = skinRef ? views.propStoreViewRT : nullptr;
    UpdateSkinButtons();
}

// Without a selected skin, all three views are hidden. A skin that is owned but not in use can be
// applied, and the price is filled in only for one that isn't owned.
void FactoryFunctionWidget::UpdateSkinButtons() {
    bool isWorn = selectedSkin && selectedSkin == FactoryData::SkinOfKind(selectedFactoryRefID);
    bool isOwned = selectedSkin && DataManager::Instance().FactorySkins.contains(selectedSkin->ID);
    applied->SetActive(isWorn);
    apply->SetActive(isOwned && !isWorn);
    buy->SetActive(selectedSkin && !isOwned);
    if (!selectedSkin || isOwned) return;
    skinMaterials->SetItems(TItems().Add(TItemType::Stuff, MaterialsOf(*selectedSkin)));
    skinPrice->Set(TItem::Coins(selectedSkin->Coin));
}

void FactoryFunctionWidget::OnClickSkinBuy() {
    if (LockStorage->FactoryExtras->IsLocked()) return;
    if (!TItem::Coins(selectedSkin->Coin).PlayerHasEnough()) return Screens::ShowCoinShopWidget();
    // Keeps its own reference to the skin, as selectedSkin may have changed by the time the
    // callback runs.
    EnsureMaterials(MaterialsOf(*selectedSkin), object, [SELF, skin = selectedSkin] { SendSkinBuy(skin); });
}

void FactoryFunctionWidget::SendSkinBuy(Ref<Blueprint::FactorySkin> skin) {
    // Passing the skin on keeps it selected after the redraw, which would otherwise go back to the
    // skin in use.
    if (LockStorage->FactoryExtras->TryLock()) HandleResponseTo(NetworkHelper::SendFactorySkinBuy(skin->ID), skin);
}

void FactoryFunctionWidget::OnClickSkinChange() {
    // No skin is passed on: the redraw selects the one in use, which is this skin if the change
    // succeeded.
    if (LockStorage->FactoryExtras->TryLock()) HandleResponseTo(NetworkHelper::SendFactorySkinApply(selectedSkin->ID));
}
