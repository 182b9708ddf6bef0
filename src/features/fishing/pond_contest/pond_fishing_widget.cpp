/*
 * Shows one of three tabs, and on the first one chooses between a reward, a ranking and an
 * invitation to take part. OnUpdateView rebuilds the screen from startTab and the town's data, and
 * stores the Situation it was built from. OnUpdateState compares that with the present one and
 * rebuilds when they differ, so a view needs no events of its own. To change the tab from code,
 * set startTab first and then call OnUpdateView.
 */
#include "features/fishing/pond_contest/pond_fishing_widget.h"
#include "characters/base/character_base.h"
#include "characters/presence/avatar_manager.h"
#include "core/game/game_manager.h"
#include "core/game/server_clock.h"
#include "core/locale/number_extensions.h"
#include "core/locale/string_util.h"
#include "core/resources/layer_def.h"
#include "engine/object/component_type.h"
#include "engine/ui/grid_layout.h"
#include "features/fishing/pond_contest/pond_fishing_rank_slot.h"
#include "features/screenshot/exciting_shot_widget.h"
#include "foundation/math/random.h"
#include "net/net_message_context.h"
#include "protocol/constant.h"
#include "protocol/fish.h"
#include "requests/games/pond_fishing_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/games/pond_fishing_data.h"
#include "state/lock_storage.h"
#include "state/tables/blueprint_storage.h"
#include "state/tables/skip_prices.h"
#include "state/town/town_data.h"
#include "ui/framework/gui_util.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/guidance/short_cut_helper.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/screens/currency_shops.h"
#include "world/cached_scene_objects.h"
#include "world/camera/camera_controller.h"
#include "world/objects/ground_casts.h"
#include "world/scene/ground.h"

COMPONENT(PondFishingWidget, PopupBaseType1, (),
    (OnTabChanged, OnClickStart, OnClickJoin, OnClickReward, OnClickSkipCoolTime, OnClickRandomBox))

static PondFishingData& PondOfCurrentTown() { return *DataManager::Instance().Town->PondFishing; }

static int MaxPlayers() { return BlueprintStorage::GetConstantInt(Blueprint::ConstantType::PondFishingPlayerCountMax); }

// ---- the tabs

void PondFishingWidget::OnTabChanged() {
    // OnUpdateView reads only startTab, so the choice must be copied before the call.
    startTab = tabs->Current();
    OnUpdateView();
}

void PondFishingWidget::ActivateTab() {
    auto& data = DataManager::Instance();
    tabs->Select(startTab);
    tabs->SetBadge(AnglerGrade, data.MyAvatar->GetUncollectedFishingGradeRewardTicketCount());
    // In another town, this tab is visible only while it is the one to show, as after a contest
    // that the player watched has closed. The grid is repositioned afterwards because the number
    // of visible tabs may have changed.
    tabs->Find("1")->SetActive(data.IsInMyTown() || startTab == OtherPonds);
    tabs->Get<GridLayout>()->Reposition();
}

void PondFishingWidget::OnUpdateView() {
    PopupBaseType1::OnUpdateView();
    ActivateTab();
    // Both panels start hidden, and UpdateCurrentPondView turns on the one it needs. Otherwise the
    // ranking would stay visible behind the reward when a contest ends.
    current->SetActive(false);
    ranks->SetActive(false);
    others->object->SetActive(startTab == OtherPonds);
    grade->object->SetActive(startTab == AnglerGrade);
    // Stored on every tab, so that OnUpdateState has something to compare with when the player
    // returns to the first one.
    shownSituation = SituationNow();
    if (startTab == OtherPonds)
        others->Show();
    else if (startTab == AnglerGrade)
        grade->Show();
    else
        UpdateCurrentPondView();
}

PondFishingWidget::Situation PondFishingWidget::SituationNow() {
    auto& pond = PondOfCurrentTown();
    auto contest = pond.Contest.Get();
    Situation now{.joinState = int(pond.JoinState.Get())};
    // Set before the early return, because OnClickSkipCoolTime needs it even if the town has no
    // contest.
    now.hasTurn = DataManager::Instance().MyAvatar->UpdatePondFishingToken()->TokenCount > 0;
    if (!contest) return now;
    now.isRunning = pond.IsStarted();
    now.isWaiting = contest->WillNextOpenAt > ServerClock->Now();
    // Makes two situations differ after an update of the contest in which no flag changed, so the
    // ranking is rebuilt then too.
    now.updatedAt = contest->UpdatedAt;
    return now;
}

void PondFishingWidget::OnUpdateState() {
    PopupBaseType1::OnUpdateState();
    // SituationNow dereferences the town, so it must not be called without one.
    if (startTab != CurrentPond || !DataManager::Instance().Town) return;
    Situation now = SituationNow();
    if (shownSituation != now) {
        // A player who only watched has nothing more to see here and is taken to the other ponds.
        // One who joined stays on this tab, where the reward will appear.
        bool hasClosed = shownSituation && shownSituation->isRunning && !now.isRunning;
        if (hasClosed && PondOfCurrentTown().JoinState == PondFishingContestJoinState::NotJoined) startTab = OtherPonds;
        // Also stores the new situation, so a change leads to one rebuild and not to one at each
        // update.
        OnUpdateView();
    } else if (joinCount->Active())
        UpdateJoinCountView();
}

void PondFishingWidget::UpdateRewardInfo() {
    // The reward is shown only on this tab, so the player is moved here even from another one.
    startTab = CurrentPond;
    OnUpdateView();
}

void PondFishingWidget::UpdatePondFishingInfo() { others->ShowContests(); }

// ---- the current pond

void PondFishingWidget::UpdateCurrentPondView() {
    // The order matters: an uncollected reward comes before everything else, even a contest that
    // is running. A running contest that the player hasn't joined falls through to the last view,
    // which offers to join it.
    auto& pond = PondOfCurrentTown();
    if (pond.JoinState == PondFishingContestJoinState::HasReward)
        UpdateRewardView();
    else if (pond.IsStarted() && pond.IsJoined(DataManager::Instance().MyAvatarID))
        UpdateRankView();
    else
        UpdateCurrentInfoView();
}

void PondFishingWidget::UpdateRewardView() {
    constexpr float besideExp = -100;
    // Needs a reward, which is used without a null check. UpdateCurrentPondView calls this only in
    // the state HasReward.
    auto won = PondOfCurrentTown().Reward;
    std::string rank = std::to_string(won->Rank);
    current->SetActive(true);
    reward->SetActive(true);
    nonReward->SetActive(false);
    joinCount->SetActive(false);
    reward->Find("Rank")->Get<TextLabel>()->text = StringUtil::GetUIString("PondFishing_Rank", rank);
    GUIUtil::SetCrown(reward->Find("Crown")->Get<SpriteView>(), won->Rank);

    auto exp = reward->Find("RewardExp"), fame = reward->Find("RewardFame");
    exp->SetActive(won->RewardExp > 0);
    // Fame moves to -100 to make room for the experience, or sits at 0 if there is none.
    fame->position.x = won->RewardExp > 0 ? besideExp : 0;
    exp->Find("Count")->Get<TextLabel>()->text = ToNumberString(won->RewardExp);
    fame->Find("Count")->Get<TextLabel>()->text = ToNumberString(won->RewardFame);
    reward->Find("Desc")->Get<TextLabel>()->text = StringUtil::GetUIString("PondFishing_Congrats", rank);
    description->SetActive(false);
    timeLeft->object->SetActive(false);
    rewardDescription->SetActive(true);
    rewardDescription->text = StringUtil::GetUIString("PondFishing_RewardDesc");
    // OnClickReward disables the button, so it has to be enabled again for the next reward.
    rewardEnabler->enableButton = true;
}

void PondFishingWidget::UpdateRankView() {
    constexpr size_t placesShown = 3;
    ranks->SetActive(true);
    // This is a copy, because the resize below adds empty entries that must not end up in the
    // contest's own list.
    auto players = PondOfCurrentTown().Contest.Get()->PlayerList;
    size_t count = players.size();
    // With two players, the third row gets null and appears as a free place; with five, nothing is
    // added. The count was taken before this, so the label below still says two.
    players.resize(std::max(count, placesShown));
    // The ranks come only from the order of the list, which isn't sorted here: the first entry
    // gets 1, the next 2.
    ranking->Fill(players, [place = 0](Ptr<SceneObject> row, auto& player) mutable {
        row->Get<PondFishingRankSlot>()->SetupSlot(player, ++place);
    });
    ranks->Find("Participants/Info")->Get<TextLabel>()->text =
        count > 0 ? Format("{0}/{1}", int(count), MaxPlayers()) : "-";
    ranks->Find("Time")->Get<TTimer>()->StartTimer(PondOfCurrentTown().Contest.Get()->WillCloseAt);
}

void PondFishingWidget::UpdateCurrentInfoView() {
    enum class Offer { None, Open, Join, NoJoin };
    auto& pond = PondOfCurrentTown();
    auto contest = pond.Contest.Get();
    Situation now = SituationNow();
    // These defaults remain for a visitor to a town without a running contest. The owner of the
    // town is offered to open a contest, never to join one.
    Offer offer = Offer::NoJoin;
    const char* text = "PondFishing_NoContestInCurrentTown";
    if (DataManager::Instance().IsInMyTown()) {
        offer = now.isWaiting ? Offer::None : Offer::Open;
        text = now.isWaiting ? "PondFishing_Wait" : "PondFishing_BeforeStart";
    } else if (now.isRunning) {
        // A running situation implies that the contest exists, so it needs no null check here. The
        // same holds for a waiting one, on which the next opening's timer depends.
        bool isFull = int(contest->PlayerList.size()) >= MaxPlayers();
        // A missing turn also blocks joining, but keeps the text of a started contest. The count
        // below shows why the button is off.
        offer = isFull || !now.hasTurn ? Offer::NoJoin : Offer::Join;
        text = isFull ? "PondFishing_ParticipantsFull" : "PondFishing_Started";
    }
    current->SetActive(true);
    reward->SetActive(false);
    nonReward->SetActive(true);
    joinCount->SetActive(true);
    rewardDescription->SetActive(false);
    description->SetActive(true);
    description->text = StringUtil::GetUIString(text);
    nonReward->Find("ButtonOn")->SetActive(offer == Offer::Open);
    nonReward->Find("ButtonJoin")->SetActive(offer == Offer::Join);
    nonReward->Find("ButtonJoinOff")->SetActive(offer == Offer::NoJoin);
    nextOpening->StopTimer();
    nextOpening->object->SetActive(false);
    if (offer == Offer::None) nextOpening->StartTimer(contest->WillNextOpenAt);
    timeLeft->object->SetActive(now.isRunning);
    if (now.isRunning) timeLeft->StartTimer(contest->WillCloseAt);
    UpdateJoinCountView();
}

// ---- turns

static DateTime NextTurnAt() {
    // The wait runs from the last token update: with a cool time of 30 minutes and an update 10
    // minutes ago, the next turn is 20 minutes away.
    return DataManager::Instance().MyAvatar->PondFishing->TokenLastUpdateAt +
           BlueprintStorage::Const->PondFishingTokenCoolTime;
}

// Runs at each update while the count is visible, so the time and the price follow the clock. If
// the most is 3, a player with 1 turn sees "1/3" and the time left, one with 3 sees the text for a
// full count, and one with 0 also sees the price.
void PondFishingWidget::UpdateJoinCountView() {
    int turns = DataManager::Instance().MyAvatar->UpdatePondFishingToken()->TokenCount;
    int most = BlueprintStorage::Const->MaxPondFishingTokenCount;
    auto count = joinCount->Find("Count")->Get<TextLabel>();
    count->text = Format("{0}/{1}", turns, most);
    count->color = Color::Of(turns > 0 ? 0x5A3A1E : 0xE0341F);
    joinCount->Find("Time/Label")->Get<TextLabel>()->text =
        turns < most ? StringUtil::GetShortTimeSpanString(NextTurnAt() - ServerClock->Now())
                     : StringUtil::GetUIString("PondFishing_MaxTokenCount");
    turnPrice->SetActive(turns == 0);
    if (turns == 0) turnPrice->Set(TItem::Crystals(DataHelper::CalcCrystalOnSkipPondFishingTokenWaiting(NextTurnAt())));
}

void PondFishingWidget::OnClickSkipCoolTime() {
    auto purchase = LockStorage->Refill; // stays locked if the player closes the screen and opens it again
    if (purchase->IsLocked() || SituationNow().hasTurn) return; // while the screen opens, it may show an old price
    if (!turnPrice->CanPay()) return Screens::ShowDiamondShopWidget();
    // Calculated anew, because the price on the button dates from the last update and the wait has
    // become shorter since.
    int price = DataHelper::CalcCrystalOnSkipPondFishingTokenWaiting(NextTurnAt());
    // The lock is taken last, so that none of the returns above can leave it locked.
    if (purchase->TryLock()) NetworkHelper::SendPondFishingTokenAdd(price)->Unlock(purchase);
}

// ---- going to the pond

void PondFishingWidget::OnClickStart() {
    if (!IsExpanded()) return;
    // Outside the main area, the button only leads the way and sends no request. The player has to
    // press it again there to open a contest.
    if (!DataManager::Instance().Town->IsMainArea()) return GoToPond();
    // If the last contest's reward hasn't arrived yet, only requests that. Opening the next contest would delay it.
    if (PondOfCurrentTown().JoinState == PondFishingContestJoinState::Finished)
        return NetworkHelper::SendPondFishingContestRewardInfo();
    NetworkHelper::SendPondFishingContestOpen();
    GoToPond();
}

void PondFishingWidget::OnClickJoin() {
    if (!IsExpanded()) return;
    // Free places and turns aren't checked again here. UpdateCurrentInfoView shows the button only
    // if both were available.
    NetworkHelper::SendPondFishingContestJoin();
    GoToPond();
}

static void WalkToPond(Ptr<CharacterBase> player) {
    constexpr Vec2 shore{17, -32};
    constexpr float spread = 1.5f, heightOfUptown = 7.5f;
    // A character this high up stays there, but GoToPond still turns the camera to the pond.
    if (player->currentHeight >= heightOfUptown) return;
    // Spreads the arriving players over a square, with x from 15.5 to 18.5 and y from -33.5 to
    // -30.5, so that they don't all head for one point.
    Vec2 spot = shore + Vec2{Random::Range(-spread, spread), Random::Range(-spread, spread)};
    player->MoveTo(
        MathFunctions::GetRayCastPhysicPosByLogicPos(/*isOutdoor=*/true, spot, LayerDef::maskForGroundHeight));
}

void PondFishingWidget::GoToPond() {
    constexpr float nearPond = 2;
    // Leaves the screen first, so this happens even if one of the checks below ends the method
    // early.
    UIManager::Instance().ChangeToBasicState();
    if (!DataManager::Instance().Town->IsMainArea()) ShortCutHelper::PointToMainArea(); // only this area has a pond
    auto ground = GameManager->Scene->GetGround();
    // The area on screen may still be one without a pond, and both pointers are used below.
    if (!ground || !ground->pond || !DataManager::Instance().IsOutdoor()) return;
    WalkToPond(AvatarManager::Instance().GetPlayerCharacter());
    GameManager->Scene->CameraController->SetLookAtGround(ground->pond->Find("TouchCollider")->WorldPosition());
    GameManager->Scene->CameraController->SetZoomRate(nearPond);
}

// ---- the reward

void PondFishingWidget::OnClickReward() {
    constexpr size_t worthAPoster = 6; // the winner only gets a poster if at least this many players took part
    if (!IsExpanded()) return;
    // Prevents a second request for the same reward while the screen is still open.
    rewardEnabler->enableButton = false;
    auto& pond = PondOfCurrentTown();
    auto contest = pond.Contest.Get();
    // Decided before the request is sent, so that nothing the request does to the reward can
    // change the answer. First place among six players counts, first among five doesn't.
    bool isChampion = contest && contest->PlayerList.size() >= worthAPoster && pond.Reward && pond.Reward->Rank == 1;
    NetworkHelper::SendPondFishingContestRewardCollect(AvatarManager::Instance().GetPlayerCharacter());
    if (isChampion)
        UIManager::Instance().ChangeToGUIView<ExcitingShotWidget>(
            GUIViewOption::Default, [](auto poster) { poster->excitingType = ExcitingShotType::PondFishing; });
    else
        UIManager::Instance().ChangeToBasicState();
}

void PondFishingWidget::OnClickRandomBox() {
    if (!IsExpanded()) return;
    NetworkHelper::SendPondFishingGradeReward({0, 0});
    UIManager::Instance().ChangeToBasicState();
}
