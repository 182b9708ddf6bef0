/*
 * Lists the towns in cells, each of which works out from the player's level and the opened towns
 * whether its town can be visited, bought or neither. Buying sends a request, and its success
 * opens a panel in front of the list, from which the player can go straight to the new town. The
 * set of opened towns drives the list: an addition to it redraws all cells. Both ways of
 * travelling end in LeaveForTown.
 */
#include "features/towns/town_widget.h"
#include "core/config/game_config.h"
#include "core/locale/string_util.h"
#include "core/resources/resource_helper.h"
#include "engine/object/component_type.h"
#include "engine/tween/tween.h"
#include "features/shops/currency/money_shop.h"
#include "foundation/widget_kit_extensions.h"
#include "jobs/session/scene_helper.h"
#include "net/net_message_context.h"
#include "protocol/factory.h"
#include "protocol/lookup.h"
#include "protocol/town.h"
#include "requests/town/town_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/town/town_data.h"
#include "ui/framework/buttons/t_button_enabler.h"
#include "ui/framework/buttons/t_double_click_button.h"
#include "ui/framework/effects/t_animation_curve.h"
#include "ui/framework/widget_manager.h"
#include <algorithm>

COMPONENT(TownSlot, Component, (), (OnClickTownAdd, OnClickSwitch))
COMPONENT(TownWidget, PopupBaseType1, (), (HideTownAddedView, OnClickVisitAddedTown))

static bool IsTownOpened(int32_t townRefID) {
    return std::ranges::any_of(
        DataManager::Instance().Town->OpenedTownRefs, [=](auto& town) { return town->ID == townRefID; });
}

static void LeaveForTown(int32_t townRefID) {
    auto town = DataManager::Instance().Town;
    // Does nothing if the player is already in that town.
    if (townRefID != town->TownRefID) SceneHelper::LeaveTown(town->ID, townRefID);
}

// ---- one town

std::string TownSlot::MissingRequirementText() const {
    // The level comes first: a player who lacks both the level and the other town is told only
    // about the level.
    if (DataManager::Instance().MyAvatar->Level < townRef->LevLimit)
        return StringUtil::GetUIString("town_not_enough_level", std::to_string(townRef->LevLimit));
    if (IsTownOpened(townRef->RequisiteTownID)) return "";
    return StringUtil::GetUIString(
        "town_not_opened_requisite_town", L10N(Row<Blueprint::Town>(townRef->RequisiteTownID))->ExtName);
}

// The first price that is set wins, in the order coins, crystals, ticket. A row with 500 coins and
// 10 crystals costs 500 coins. A row with no price costs 0 coins.
TItem TownSlot::Price() const {
    if (townRef->PriceCoin > 0) return TItem::Coins(townRef->PriceCoin);
    if (townRef->PriceCrystal > 0) return TItem::Crystals(townRef->PriceCrystal);
    return townRef->PriceTicket ? TItem::Of(TItemType::Ticket, *townRef->PriceTicket) : TItem::Coins(0);
}

void TownSlot::Show(Ref<Blueprint::Town> town) {
    constexpr float greyness = 0.8f;
    auto& data = DataManager::Instance();
    townRef = town;
    const bool isOpened = town && IsTownOpened(town->ID);
    prerequisite->text = town && !isOpened ? MissingRequirementText() : "";
    // An empty text alone isn't enough, because it's also empty for an opened town and for a null
    // one.
    const bool isForSale = town && !isOpened && prerequisite->text.empty();

    preview->texture = ResourceHelper::GetMultiTownTexture(town ? town->Name : "Ground0");
    SetGrayscaledShader(preview, isOpened || isForSale ? 0 : greyness);
    reserved->SetActive(!town);
    title->text = L10N(town)->ExtName;
    description->text = L10N(town)->Desc;
    // Switches the label's parent, so that the whole level display disappears and not just the
    // number.
    level->object->Parent()->SetActive(town && data.MyAvatar->Level < town->LevLimit);
    switchButton->SetActive(isOpened);
    addButton->SetActive(isForSale);
    // Everything below reads the row. Both buttons are already hidden for a null town.
    if (!town) return;

    level->text = std::to_string(town->LevLimit);
    switchButton->Get<TButtonEnabler>()->enableButton = town->ID != data.Town->TownRefID;
    addButton->Set(Price());
    addButton->Get<TDoubleClickButton>()->shouldConfirmOnClick = [town] { return town->PriceCrystal > 0; };
}

void TownSlot::OnClickTownAdd() {
    bool isForTickets = Price().type == TItemType::Ticket; // if the player has too few tickets, the server reports it
    // A lack of coins or crystals leads to the shop for that currency, and no request is sent.
    if (!addButton->CanPay() && !isForTickets) return ShowMoneyShop(Price().type);
    auto screen = object->GetInParents<TownWidget>();
    // The lock belongs to the screen and not to the slot, so while one town is being bought, no
    // other slot can start a purchase.
    if (!screen->requests->TryLock()) return;
    // The row is captured now, because a redraw can give this slot another town before the reply
    // arrives.
    NetworkHelper::SendTownAdd(townRef->ID)->Unlock(screen->requests)->OnSuccess(object, [screen, town = townRef] {
        screen->ShowTownAddedView(town);
    });
}

void TownSlot::OnClickSwitch() { LeaveForTown(townRef->ID); }

// ---- the list

void TownWidget::OnSetupView() {
    DataManager::Instance().Town->OpenedTownRefs.Added().Subscribe(this, [this](auto&&) { ForceUpdateView(); });
}

void TownWidget::OnUpdateView() {
    constexpr size_t townsToCome = 2;
    std::vector<Ref<Blueprint::Town>> towns;
    for (auto [id, town] : Table<Blueprint::Town>())
        if (id != GameConfig::Contents::TownRefID_Default) towns.push_back(town);
    // Towns with the same SortingOrder keep their order from the table.
    std::ranges::stable_sort(towns, {}, [](auto& town) { return town->SortingOrder; });
    // Adds null entries, which Show draws as towns to come: 4 towns make 6 cells. This has to
    // follow the sort, which reads SortingOrder from each entry.
    towns.resize(towns.size() + townsToCome);
    slots->Fill(towns, [](Ptr<SceneObject> cell, auto& town) { cell->Get<TownSlot>()->Show(town); });
}

void TownWidget::ShowTownAddedView(Ref<Blueprint::Town> townRef) {
    // Kept for OnClickVisitAddedTown, which runs after this call has ended.
    addedTownRef = townRef->ID;
    addedView->SetActive(true);
    addedPicture->texture = ResourceHelper::GetMultiTownTexture(townRef->Name);
    addedName->text = L10N(townRef)->ExtName;
    addedDescription->text = L10N(townRef)->Desc;

    // Starts the panel one screen height away from its resting place at 0.
    addedPanel->position.y = float(WidgetManager::Instance().GetHeight());
    Tween::MoveY(addedPanel, 0, /*sec=*/0.95f, TAnimationCurve::Load("PopupExpandSlideV"));
    addedDescription->color.a = 0;
    // The text fades in from 0.8 to 1.8 seconds, so it begins just before the panel stops at 0.95.
    Tween::Alpha(addedDescription->object, 1, /*sec=*/1, TweenType::easeInCirc).Delay(0.8f);
}

void TownWidget::HideTownAddedView() { addedView->SetActive(false); }

void TownWidget::OnClickVisitAddedTown() {
    HideTownAddedView();
    LeaveForTown(addedTownRef);
}

// While the panel is open, going back closes only the panel. The next time closes the screen.
void TownWidget::OnNavigateBack() { addedView->ActiveSelf() ? HideTownAddedView() : OnClickClose(); }
