/*
 * Shows either the collect buttons or the visit buttons, as chosen by the Show and Hide methods,
 * and keeps them current in Update. In a resident's town, Update compares the counts with
 * shownCounts every frame and writes only the labels that differ. In the player's own town, it
 * redoes the collect buttons when updateCollection is set, which the subscriptions made in
 * OnEnable do.
 */
#include "features/main_hud/main_hud_l_side_menu.h"
#include "core/events/world_event_manager.h"
#include "core/game/server_clock.h"
#include "core/locale/number_extensions.h"
#include "engine/object/component_type.h"
#include "features/main_hud/shown_town.h"
#include "features/multi_collect/multi_collect_hud_button.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/penalties.h"
#include "state/avatar/storage_data.h"
#include "state/data_manager.h"
#include "state/events/multi_collect_data.h"
#include "state/tables/blueprint_storage.h"

COMPONENT(MainHUDLSideMenu, Component, (), (UpdateCollectIcons))

void MainHUDLSideMenu::OnEnable() {
    Component::OnEnable();
    auto me = DataManager::Instance().MyAvatar;
    // Only sets a flag, so several changes before the next Update cost a single
    // UpdateCollectIcons. The flag stays set until Update runs in the player's own town.
    auto markCollection = [SELF](auto) { updateCollection = true; };
    me->Ticket->ChangedAt.Subscribe(WhileOn(), markCollection);
    me->MultiCollects->ChangedAt.Subscribe(WhileOn(), markCollection);
    WorldEventManager::Instance().OnLevelUpAsObservable().Subscribe(WhileOn(), markCollection);
}

void MainHUDLSideMenu::Update() {
    ShownTown town = GetShownTownKind();
    if (town == ShownTown::Resident) UpdateCounts();
    if (town == ShownTown::Own && updateCollection) UpdateCollectIcons();
}

void MainHUDLSideMenu::UpdateVisitButtons(bool isOutdoor, bool isAquarium) {
    using enum Blueprint::PermitActionType;
    // isOfUse is tested first, so UpdateVisitButtons(false, false) hides the whole row whatever
    // the player's level is. ShowInMyTown and Hide rely on this.
    auto show = [](Ptr<SceneObject> button, bool isOfUse, Blueprint::PermitActionType permit) {
        button->SetActive(isOfUse && BlueprintStorage::CheckActionPermitLevel(permit));
    };
    show(water, isOutdoor, Chinese_Help_FarmWater);
    show(treeWater, isOutdoor, Chinese_Help_TreeWater);
    show(specialty, isOutdoor, Chinese_Help_Specialty);
    // The only one of these buttons that is also of use in an aquarium: with (false, true), the
    // others are hidden.
    show(feed, isOutdoor || isAquarium, Chinese_Help_FeedFish);
    show(letter, isOutdoor, Chinese_Help_Letter);
    show(rose, isOutdoor, Chinese_Help_Rose);
    show(package, isOutdoor, Chinese_Help_Package);
    show(dailyGift, isOutdoor, Chinese_Help_DailyGift);
    show(lemurGame, isOutdoor, Chinese_Help_LemurGame);
    show(artifactMixer, isOutdoor, Bridge); // the area with the mixer opens at the same level as the bridge
}

void MainHUDLSideMenu::ShowInMyTown() {
    UpdateVisitButtons(false, false);
    collect->SetActive(true);
}

void MainHUDLSideMenu::Hide() {
    UpdateVisitButtons(false, false);
    collect->SetActive(false);
}

// ---- on a visit

void MainHUDLSideMenu::ShowInResidentTown(bool isOutdoor, bool isAquarium) {
    using enum Blueprint::PenaltyLimitActionType;
    UpdateVisitButtons(isOutdoor, isAquarium);
    // A penalty doesn't hide the button, it only shows the mark on it.
    letter->Find("Penalty")->SetActive(Penalties::IsPenaltyBlock(LetterAdd));
    package->Find("Penalty")->SetActive(Penalties::IsPenaltyBlock(PackageAdd));
    // Comes after the visibility is settled, so that the grid is laid out for the buttons now on
    // show.
    visitButtons->Reposition();
    collect->SetActive(false);
}

bool MainHUDLSideMenu::StoreCountIfChanged(Ptr<SceneObject> button, int count) {
    // try_emplace inserts the count only if the button has no entry yet. A first 5 is stored and
    // then equals itself in the exchange, so isFirst has to report it. Another 5 gives false, and
    // a 4 after that gives true. After SetDirtyView, each button counts as first again.
    auto [shown, isFirst] = shownCounts.try_emplace(button.get(), count);
    return std::exchange(shown->second, count) != count || isFirst;
}

static void WriteQty(Ptr<SceneObject> button, std::string text) {
    button->Find("Qty")->Get<TextLabel>()->text = std::move(text);
}

void MainHUDLSideMenu::UpdateRefillCount(Ptr<SceneObject> button, RefillKind kind) {
    Refill refill = Refill::Of(kind);
    // Only the count is compared. If just the maximum changes, SetDirtyView gets the label
    // rewritten.
    if (StoreCountIfChanged(button, refill.count)) WriteQty(button, Format("{0}/{1}", refill.count, refill.max));
}

void MainHUDLSideMenu::UpdateCounts() {
    UpdateRefillCount(water, RefillKind::Water);
    UpdateRefillCount(treeWater, RefillKind::TreeWater);
    UpdateRefillCount(feed, RefillKind::FishFeed);
    UpdateRefillCount(letter, RefillKind::Letter);
    UpdateRefillCount(specialty, RefillKind::SpecialtyHand);
    UpdateRefillCount(lemurGame, RefillKind::LemurGame);
    UpdateRefillCount(artifactMixer, RefillKind::ArtifactMixer);
    // The stamps are items that the player owns, not a refill, so this label has no maximum.
    int stamps = DataManager::Instance().MyAvatar->Ticket->FindItemByRefType(Blueprint::TicketType::PackageStamp);
    if (StoreCountIfChanged(package, stamps)) WriteQty(package, ToNumberString(stamps));
}

// ---- at home

static bool IsShowCollectIcon(Blueprint::MultiCollectType type) {
    auto boosters = DataManager::Instance().MyAvatar->MultiCollects;
    if (!BlueprintStorage::CheckActionPermitLevel(Blueprint::PermitActionType::MultiCollect)) return false;
    // The icon stays while the time from Get is still ahead, even if no ticket is left.
    return boosters->Get(type) > ServerClock->Now() || boosters->HasTicketCount(type) > 0;
}

void MainHUDLSideMenu::UpdateCollectIcons() {
    // Cleared before the loop, so a change reported during it sets the flag again for the next
    // Update.
    updateCollection = false;
    for (auto& button : collect->object->GetAllInChildren<MultiCollectHudButton>()) {
        button->SetActive(IsShowCollectIcon(button->collectType));
        button->UpdateView();
    }
    collect->Reposition();
}
