/*
 * Shows the final ranking and the player's own rewards, and has the HUD play the same result.
 * GameResult and RewardExpireAt must be set before the screen is set up. Navigating back and the
 * timeout both lead to OnClickReward, which collects the rewards or reports that they have
 * expired. When the screen shrinks, it takes the HUD with it.
 */
#include "features/lemur_game/lemur_game_result_widget.h"
#include "core/game/server_clock.h"
#include "core/locale/number_extensions.h"
#include "engine/object/component_type.h"
#include "engine/ui/grid_layout.h"
#include "features/lemur_game/lemur_game_hud_widget.h"
#include "foundation/text/format.h"
#include "protocol/dweller.h"
#include "protocol/lookup.h"
#include "requests/games/lemur_game_requests.h"
#include "state/data_manager.h"
#include "ui/framework/gui_util.h"
#include "ui/framework/lists/scroll_grid.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"

COMPONENT(LemurGameResultSlot, Component)
COMPONENT(LemurGameResultWidget, PopupBaseType1, (), (OnClickReward))

void LemurGameResultSlot::UpdateSlot(const Orvo::LemurGamePlayer& player) {
    bool isMe = IsMe(player.PlayerId);
    name->text = player.Nickname;
    points->text = ToNumberString(player.PlayerScore);
    frameMe->SetActive(isMe);
    frame->SetActive(!isMe);
    GUIUtil::SetCrown(crown, player.Rank);
}

void LemurGameResultWidget::OnSetupView() {
    ranking->Fill(GameResult->PlayerList,
        [](Ptr<SceneObject> row, auto& player) { row->Get<LemurGameResultSlot>()->UpdateSlot(*player); });
    UpdateRewardInfo();
    // A HUD that is already running is told to play the result, while one that hasn't started yet
    // gets it in GameResult. Both functions hold the result itself, so they don't depend on this
    // widget.
    WidgetManager::Instance().TryWith<LemurGameHUDWidget>([result = GameResult](auto hud) { hud->Play(result); },
        [result = GameResult](auto hud) { hud->GameResult = result; });
}

void LemurGameResultWidget::UpdateRewardInfo() {
    auto mine = FindBy(GameResult->PlayerList, &Orvo::LemurGamePlayer::PlayerId, DataManager::Instance().MyAvatarID);
    // A player who isn't in the list, or whose rank is below 1, gets amounts of 0, which hide both
    // rewards.
    bool isRanked = mine && mine->Rank >= 1;
    auto show = [&](const std::string& kind, int amount) {
        auto reward = rewards->object->Find(kind);
        reward->SetActive(amount > 0);
        reward->Find("qty")->Get<TextLabel>()->text = ToNumberString(amount);
    };
    show("heart", isRanked ? mine->ScoreRewardHeart : 0);
    show("fame", isRanked ? mine->RankRewardFame : 0);
    rewards->Reposition();
}

void LemurGameResultWidget::OnUpdateState() {
    // Leaves time to collect: rewards that expire at 12:00:00 are requested from 11:59:57 on.
    constexpr TimeSpan lastChance = Seconds(3);
    if (ServerClock->Now() >= RewardExpireAt - lastChance) OnClickReward();
}

void LemurGameResultWidget::OnClickReward() {
    // Needed because OnUpdateState can call this repeatedly during the last seconds.
    if (!IsExpanded()) return;
    if (ServerClock->Now() < RewardExpireAt)
        NetworkHelper::SendLemurGameRewardCollect({0, 0});
    else // too late, for example because the game was suspended for a while
        WidgetManager::Instance().Alert(AlertMessageType::Prohibition, "lemurgame_alert_reward_time_out");
    Hide();
    if (!UIManager::Instance().IsTutorialMode()) UIManager::Instance().ChangeToBasicState();
}

void LemurGameResultWidget::OnBeginShrink() { WidgetManager::Instance().Hide(LemurGameHUDWidget::Id); }
