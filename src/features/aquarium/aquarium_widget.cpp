/*
 * Shows the fish of one tank at a time and releases a fish after confirmation. The list is rebuilt
 * from the town's aquarium data on each update, so it holds no copy that could go stale. A tap on
 * a card's button passes the fish number to OnSellFish, which opens the release popup. Once the
 * server has accepted the release, RefreshView updates both widgets from the new data.
 */
#include "features/aquarium/aquarium_widget.h"
#include "core/locale/number_extensions.h"
#include "core/locale/string_util.h"
#include "core/resources/resource_helper.h"
#include "engine/object/component_type.h"
#include "foundation/text/format.h"
#include "net/net_message_context.h"
#include "protocol/fish.h"
#include "protocol/list_search.h"
#include "protocol/table.h"
#include "requests/town/aquarium_requests.h"
#include "state/data_manager.h"
#include "state/town/aquarium_data.h"
#include "ui/framework/items/fish_facts.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"

COMPONENT(AquariumFishCard, Component)
COMPONENT(AquariumSlot, Component)
COMPONENT(AquariumWidget, PopupBaseType1, (), (OnTabChanged))
COMPONENT(AquariumReleaseWidget, PopupBaseType1, (), (OnClickRelease))

// ---- a fish

void AquariumFishCard::Show(const Orvo::Fish& fish) {
    auto row = Row<Blueprint::Fish>(fish.FishRef);
    water->spriteName = FishFacts::WaterSprite(fish.Habitat);
    // A fish without a table row still gets a card, with a placeholder icon and no rarity.
    icon->texture = row ? ResourceHelper::GetFishIconTexture(row->Name) : ResourceHelper::GetMissingItemIconTexture();
    fishName->text = L10N(row)->ExtName;
    rarity->text = row ? FishFacts::Rarity(*row) : "";
    weight->text = FishFacts::Weight(fish.FishSize);
    fee->text = FishFacts::HourlyIncome(fish.FishRef, fish.Grade);
    FishFacts::ShowStars(stars, fish.Grade);
}

void AquariumSlot::UpdateSlot(const Orvo::Fish& fish, Action<> onClickSell) {
    card->Show(fish);
    button->onClick = std::move(onClickSell);
}

// ---- the list

static AquariumInteriorData& Tanks() { return *DataManager::Instance().GetBuilding<AquariumData>()->InteriorData; }

// Both habitats share one FishList, so the counters and the list each filter it.
static std::vector<Ref<Orvo::Fish>> FishOfTank(Blueprint::FishHabitat habitat) {
    std::vector<Ref<Orvo::Fish>> fishes;
    for (auto& fish : Tanks().FishList)
        if (fish->Habitat == habitat) fishes.push_back(fish);
    return fishes;
}

void AquariumWidget::Open(Blueprint::FishHabitat habitat) {
    // The habitat is set on the screen itself, because OnUpdateView reads it to choose the tab and
    // the fish.
    UIManager::Instance().ChangeToGUIView<AquariumWidget>(
        GUIViewOption::Default, [=](auto screen) { screen->activeHabitat = habitat; });
}

void AquariumWidget::OnUpdateView() {
    using enum Blueprint::FishHabitat;
    auto grade = Tanks().BuildingInteriorRef;
    // The enum value serves as the tab index, so the tabs must keep the enum's order.
    tabs->Select(int(activeHabitat));
    riverCount->text = Format("{0}/{1}", FishOfTank(River).size(), grade->RiverFishTank);
    seaCount->text = Format("{0}/{1}", FishOfTank(Sea).size(), grade->SeaFishTank);
    rewardDesc->text = StringUtil::GetUIString("Aqua_Reward_Desc", ToNumberString(grade->CoinLimit));
    list->Fill(FishOfTank(activeHabitat), [&](Ptr<SceneObject> slot, auto& fish) {
        // Captures the number, not the fish, so that a later tap looks up the current data.
        slot->Get<AquariumSlot>()->UpdateSlot(*fish, [SELF, no = fish->FishNo] { OnSellFish(no); });
    });
}

void AquariumWidget::ShowTank(Blueprint::FishHabitat habitat) {
    // The exchange stores the new habitat and returns the old one. Selecting the tab already shown
    // therefore neither rebuilds the list nor loses the scroll position.
    if (std::exchange(activeHabitat, habitat) == habitat) return;
    OnUpdateView();
    list->ScrollToStart();
}

Ptr<AquariumSlot> AquariumWidget::GetSlot() const {
    return list->Count() > 0 ? list->Cell(0)->Get<AquariumSlot>() : nullptr;
}

void AquariumWidget::OnSellFish(int32_t fishNo) {
    // Finds nothing if the fish has left the tank since the card was filled; the tap is then
    // ignored.
    auto fish = FindBy(Tanks().FishList, &Orvo::Fish::FishNo, fishNo);
    if (!IsExpanded() || !fish) return;
    WidgetManager::Instance().Show<AquariumReleaseWidget>([=](auto popup) {
        popup->targetFish = fish;
        // The popup may already be open for another fish, so its card has to be redrawn.
        popup->SetDirtyView();
    });
}

// The confirmation must not outlive the list it was opened from.
void AquariumWidget::OnBeginShrink() { WidgetManager::Instance().Hide(AquariumReleaseWidget::Id); }

// ---- releasing

void AquariumReleaseWidget::OnSetupView() {
    UseBackscreen([SELF] { Hide(); });
}

void AquariumReleaseWidget::OnUpdateView() { card->Show(*targetFish); }

// Locks the aquarium, so that a second tap can't request the release of a fish that is already gone.
void AquariumReleaseWidget::OnClickRelease() {
    auto aquarium = DataManager::Instance().GetBuilding<AquariumData>();
    // TryLock comes last, so a tap on a popup that isn't expanded leaves the aquarium unlocked.
    if (!IsExpanded() || !aquarium->TryLock()) return;
    NetworkHelper::SendAquariumFishSell(targetFish->FishNo, targetFish->FishRef)
        ->Unlock(aquarium)
        ->OnSuccess(RefreshView);
}

void AquariumReleaseWidget::RefreshView() {
    // Both widgets are looked up anew, because either may have been closed before the response
    // arrived.
    WidgetManager::Instance().TryWith<AquariumWidget>([](auto screen) { screen->RefreshView(); });
    WidgetManager::Instance().TryWith<AquariumReleaseWidget>([](auto popup) {
        if (!FindBy(Tanks().FishList, &Orvo::Fish::FishNo, popup->targetFish->FishNo)) popup->Hide();
    });
}
