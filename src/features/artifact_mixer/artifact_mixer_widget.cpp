/*
 * Lets the player fill the mixer's slots and turns the selection into odds and a request.
 * `selectedList` is the shared state: taps change it, then UpdateSelectedItems redraws the grid,
 * the slots, the odds and the mix button from it. SetMixerData must be called before the first
 * update, since the view reads the mixer's row and slot count. Server requests go through the
 * mixer's lock, so adding a slot and starting a mix can't overlap.
 */
#include "features/artifact_mixer/artifact_mixer_widget.h"
#include "core/game/server_clock.h"
#include "core/locale/number_extensions.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "net/net_message_context.h"
#include "protocol/artifact.h"
#include "protocol/lookup.h"
#include "requests/production/mixer_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/production/artifact_mixer_data.h"
#include "state/town/prop_manage_data.h"
#include "ui/framework/items/price_view.h"
#include "ui/framework/items/t_item_view.h"
#include "ui/states/screens/currency_shops.h"

COMPONENT(ArtifactMixerWidget, PopupBaseType1, (), (OnClickSelectedSlot, OnClickExpandSlot, OnClickMixer))

static constexpr size_t FewestToMix = 2;

static TItem ItemOfArtifact(const Blueprint::Artifact& row) { return {TItemType::Artifact, row.ID, 1}; }

void ArtifactMixerWidget::SetMixerData(Ref<ArtifactMixerData> data) { mixerData = data; }

void ArtifactMixerWidget::OnUpdateView() {
    // A full update starts with empty slots. Steps that must keep the selection call
    // UpdateSelectedItems instead.
    selectedList.clear();
    processTime->text = StringUtil::GetFullTimeSpanStringExceptSec(Minutes(mixerData->ArtifactMixerRef->ProcessTime));
    UpdateCurrentEvent();
    UpdateSelectedItems();
}

void ArtifactMixerWidget::OnUpdateState() {
    // Does nothing until the current event has ended. Then the next one is chosen, and only the
    // odds panel is redrawn, because it shows the event's title; the selection stays.
    if (!currentEvent || currentEvent->EndAt > ServerClock->Now()) return;
    UpdateCurrentEvent();
    UpdateRatioSlots();
}

void ArtifactMixerWidget::UpdateCurrentEvent() {
    constexpr int LongestCountdownInDays = 150;
    DateTime now = ServerClock->Now();
    currentEvent = nullptr;
    // Skips ended events and keeps the one that ends first. If two end at the same time, the
    // earlier in the list wins.
    for (auto& event : DataManager::Instance().MyAvatar->ArtifactMixerEventList)
        if (event->EndAt > now && (!currentEvent || event->EndAt < currentEvent->EndAt)) currentEvent = event;
    // The extra day includes countdowns of 150 days and some hours: an event ending in 150 days
    // and 23 hours gets a timer, one ending in 151 days doesn't. The event still applies to the
    // mix either way.
    bool endsSoon = currentEvent && currentEvent->EndAt < now + Minutes((LongestCountdownInDays + 1) * 24 * 60);
    eventTime->StartTimer(endsSoon ? currentEvent->EndAt : DateTime());
}

// The same decoration can fill several slots, so this counts slots, not distinct decorations.
int ArtifactMixerWidget::PlacedCount(Artifact artifact) const {
    return int(std::ranges::count_if(selectedList, [&](auto& placed) { return placed.second == artifact; }));
}

void ArtifactMixerWidget::UpdateSelectedItems() {
    ShowArtifacts();
    for (int index = 0; auto& slot : slots->Children()) ShowSlot(slot, index++);
    UpdateRatioSlots();
    bool isReady = selectedList.size() >= FewestToMix;
    mix->enableButton = isReady;
    mixIcon->SetEnabled(isReady);
}

void ArtifactMixerWidget::ShowArtifacts() {
    std::vector<Artifact> mixable;
    for (auto& entry : DataManager::Instance().PropInfo->GetPropDataList(IdentifierType::FieldDeco)) {
        auto row = Row<Blueprint::Artifact>(entry->refId);
        // Offers only decorations that have a mixer value and that the player owns.
        if (row->MixerValue > 0 && ItemOfArtifact(*row).OwnedCount() > 0) mixable.push_back(row);
    }
    artifactGrid->Fill(mixable, [SELF](Ptr<SceneObject> cell, Artifact artifact) { ShowCell(cell, artifact); });
}

void ArtifactMixerWidget::ShowCell(Ptr<SceneObject> cell, Artifact artifact) {
    TItem item = ItemOfArtifact(*artifact);
    int placed = PlacedCount(artifact);
    cell->Get<PushButton>()->onClick = [SELF, artifact] { OnClickArtifact(artifact); };
    cell->Get<TItemView>()->SetItem(item);
    // Placed pieces are still owned, so they are subtracted here: with 3 owned and 1 placed, the
    // cell shows 2.
    cell->Find("Count")->Get<TextLabel>()->text = ToNumberString(item.OwnedCount() - placed);
    cell->Find("Select")->SetActive(placed > 0);
}

void ArtifactMixerWidget::ShowSlot(Ptr<SceneObject> slot, int index) const {
    // Table rows count from 1, slot indexes from 0.
    auto row = Row<Blueprint::ArtifactMixerSlot>(index + 1);
    auto placed = At(selectedList, index);
    bool isOpen = index < mixerData->SlotCount;
    slot->Find("Open")->SetActive(isOpen);
    slot->Find("Open/Insert")->SetActive(!placed);
    slot->Find("Open/Icon")->Get<TextureView>()->texture = placed ? ItemOfArtifact(*placed).Icon() : nullptr;
    // A slot beyond the table's last row can't be bought, so it shows neither the open nor the
    // locked part.
    slot->Find("Lock")->SetActive(!isOpen && row);
    if (row) slot->Find("Lock/Crystal")->Get<PriceView>()->Set(TItem::Crystals(row->CrystalCost));
}

void ArtifactMixerWidget::UpdateRatioSlots() {
    auto mixer = mixerData->ArtifactMixerRef;
    int value = 0;
    // The bonus depends on how many slots are filled, not on which: with slots 0 and 2 filled, the
    // second decoration gets the bonus of row 2, not 3.
    for (int slotNo = 1; auto& [index, artifact] : selectedList)
        value += artifact->MixerValue + Row<Blueprint::ArtifactMixerSlot>(slotNo++)->BonusValue;
    // With a value of 60 and an ArtifactRatio of 200, the chance is 30% and the ticket gets the
    // other 70%. Larger values stop at 100%.
    double percent = std::min(100.0 * value / mixer->ArtifactRatio, 100.0);

    bool hasTitle = currentEvent && !currentEvent->Title.empty();
    artifactTitle->text = hasTitle ? currentEvent->Title : StringUtil::GetUIString("ArtifactMixer_Ratio_Artifact");
    artifactChance->text = Format("{0:0.##}%", percent);
    ticketTitle->text =
        StringUtil::GetUIString("ArtifactMixer_Ratio_Ticket", ToNumberString(value / mixer->TicketValue));
    // Without the check, an empty mixer would promise a ticket at 100%.
    ticketChance->text = Format("{0:0.##}%", selectedList.empty() ? 0.0 : 100 - percent);
}

// ---- the player's taps

void ArtifactMixerWidget::OnClickArtifact(Artifact artifact) {
    // Stops once every owned piece is in a slot.
    if (PlacedCount(artifact) >= ItemOfArtifact(*artifact).OwnedCount()) return;
    // Uses the first free slot, as try_emplace leaves a filled one unchanged: with 0 and 2 filled,
    // the piece goes into 1. If all open slots are filled, the tap has no effect.
    for (int index = 0; index < mixerData->SlotCount; ++index)
        if (selectedList.try_emplace(index, artifact).second) return UpdateSelectedItems();
}

void ArtifactMixerWidget::OnClickSelectedSlot(Ptr<SceneObject> slot) {
    // Erasing an empty slot returns 0, so nothing is redrawn.
    if (selectedList.erase(std::stoi(slot->name))) UpdateSelectedItems();
}

void ArtifactMixerWidget::OnClickExpandSlot() {
    // With 3 open slots, this is row 4, the next one to buy.
    auto next = Row<Blueprint::ArtifactMixerSlot>(mixerData->SlotCount + 1);
    // Checked before locking, so that leaving for the shop doesn't keep the mixer locked.
    if (!TItem::Crystals(next->CrystalCost).PlayerHasEnough()) return Screens::ShowDiamondShopWidget();
    if (!mixerData->TryLock()) return;
    NetworkHelper::SendArtifactMixerSlotAdd(int(mixerData->ArtifactMixerNo))
        ->Unlock(mixerData)
        ->OnSuccess(object, [SELF] { UpdateSelectedItems(); });
}

void ArtifactMixerWidget::OnClickMixer() {
    if (!IsExpanded() || selectedList.size() < FewestToMix) return;
    if (mixerData->TryLock()) {
        auto items = New<List<int32_t>>();
        // The map is sorted by slot index, so the IDs are sent in slot order, without gaps.
        for (auto& [index, artifact] : selectedList) items.push_back(artifact->ID);
        // 0 tells the server that no event applies.
        int eventRef = currentEvent ? currentEvent->ArtifactMixerEventRef : 0;
        NetworkHelper::SendArtifactMixerItemAdd(eventRef, int(mixerData->ArtifactMixerNo), items)->Unlock(mixerData);
    }
    // Closes the screen even if the lock was taken and nothing was sent.
    OnClickClose();
}
