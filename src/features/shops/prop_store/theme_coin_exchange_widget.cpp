/*
 * Lets the player trade stored decorations and pieces for theme coins. Each update of the view
 * rebuilds the list and clears the selection. A click on a slot or a change of the spinner ends in
 * ShowSelection, which redraws the popup from the selected index and the spinner's value. An
 * exchange sends those same two values, and its response updates the view, which starts over with
 * fresh counts.
 */
#include "features/shops/prop_store/theme_coin_exchange_widget.h"
#include "core/locale/number_extensions.h"
#include "engine/object/component_type.h"
#include "net/net_message_context.h"
#include "protocol/artifact.h"
#include "protocol/mail.h"
#include "requests/shops/theme_shop_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "state/data_manager.h"
#include "ui/framework/widget_manager.h"

COMPONENT(ThemeCoinExchangeWidget, PopupBaseType1, (), (OnChangeItemCount, OnClickTicketExchange))
COMPONENT(ThemeCoinExchangeSlot, Component, (), (OnClick))

// Returns what the player can exchange for theme coins: first whole decorations, then pieces.
static std::vector<ThemePropData> PropsThatCanBeReturned() {
    std::vector<ThemePropData> props;
    for (auto& [id, stored] : DataManager::Instance().MyAvatar->Artifact->Items) {
        auto row = stored->ArtifactRef;
        int32_t count = DataManager::Instance().MyAvatar->Artifact->GetCount(id);
        // ShowSelection dereferences exchangeTicket unchecked, so props without one must be left
        // out here.
        if (!row || !row->TicketExchange || count < 1) continue;
        bool isPiece = row->AssemblyType == Blueprint::ArtifactAssemblyType::Piece;
        props.push_back({id, count, row->TicketExchange, isPiece});
    }
    // False sorts before true, which puts whole decorations first. The stable sort keeps the
    // storage's order within both groups.
    std::ranges::stable_sort(props, {}, &ThemePropData::isPiece);
    return props;
}

void ThemeCoinExchangeWidget::OnUpdateView() {
    props = PropsThatCanBeReturned();
    coins->text =
        ToNumberString(DataManager::Instance().MyAvatar->Ticket->FindItemByRefType(Blueprint::TicketType::ThemeCoin));
    // The list has just been replaced, so an old index could point to another prop or past the
    // end.
    SetSelectedItem(-1);
}

// The index must be -1 or a valid place in props, because Selected() doesn't check the upper
// bound.
void ThemeCoinExchangeWidget::SetSelectedItem(int index) {
    selectedIndex = index;
    // Selected() reads selectedIndex, which must be set by now. A prop with 5 in storage gives the
    // range 1 to 5, starting at 1. Without a selection the range is 0 to 0, which also keeps the
    // exchange button disabled.
    itemQtySpinner->minValue = Selected() ? 1 : 0;
    itemQtySpinner->maxValue = Selected() ? Selected()->collectedCount : 0;
    itemQtySpinner->SetValue(itemQtySpinner->minValue);
    ShowSelection();
}

void ThemeCoinExchangeWidget::OnChangeItemCount() { ShowSelection(); }

void ThemeCoinExchangeWidget::ShowSelection() {
    int count = itemQtySpinner->value();
    auto selected = Selected();
    selectedItem->SetItem(selected ? TItem{TItemType::Artifact, selected->refId} : TItem());
    piece->SetActive(selected && selected->isPiece);
    coinsToGet->text = ToNumberString(selected ? count * selected->exchangeTicket->Count : 0);
    btnExchange->enableButton = selected && count > 0;
    int index = 0;
    grid->Fill(props, [&](Ptr<SceneObject> cell, const ThemePropData& prop) {
        bool isSelected = index == selectedIndex;
        // The comparison is made beforehand because index++ changes the index among these
        // arguments, whose order of evaluation isn't fixed.
        cell->Get<ThemeCoinExchangeSlot>()->UpdateView(prop, index++, isSelected ? count : 0, isSelected);
    });
}

void ThemeCoinExchangeWidget::OnClickTicketExchange() {
    // TryLock comes last, so that a click refused by another check doesn't leave the requests
    // locked.
    if (!IsExpanded() || !Selected() || !btnExchange->enableButton || !requests->TryLock()) return;
    btnExchange->enableButton = false; // disabled until the view is updated
    // Also updates a screen that the player has opened again before the response.
    auto updateOpenScreen = [] {
        // The screen is looked up when the response arrives. Nothing is captured, so the callback
        // doesn't depend on this object still existing.
        WidgetManager::Instance().TryWith<ThemeCoinExchangeWidget>([](auto screen) { screen->ForceUpdateView(); });
    };
    NetworkHelper::SendThemeCoinTicketBuy(Selected()->refId, itemQtySpinner->value())
        ->Unlock(requests)
        ->Then(updateOpenScreen);
}

void ThemeCoinExchangeSlot::UpdateView(const ThemePropData& propInfo, int place, int givenAway, bool isSelected) {
    index = place;
    // Previews the stock after the exchange: giving away 2 of 5 shows 3, and giving away all 5
    // shows 0 with the colour tag.
    int remaining = std::max(propInfo.collectedCount - givenAway, 0);
    itemView->SetItem({TItemType::Artifact, propInfo.refId});
    left->text = (remaining > 0 ? "" : "[E0341F]") + ToNumberString(remaining);
    piece->SetActive(propInfo.isPiece);
    focus->SetActive(isSelected);
}

void ThemeCoinExchangeSlot::OnClick() { object->GetInParents<ThemeCoinExchangeWidget>()->SetSelectedItem(index); }
