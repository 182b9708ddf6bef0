#include "features/lemur_game/lemur_game_rank_board_widget.h"
#include "engine/object/component_type.h"
#include "engine/tween/tween.h"
#include "engine/ui/element.h"
#include "foundation/text/format.h"
#include "state/data_manager.h"
#include "state/games/lemur_game_data.h"
#include "state/town/town_data.h"

COMPONENT(LemurGameRankBoardWidget, PopupBaseType0)

static bool IsOnLemurBoard(Ref<LemurGamePlayerData> player) {
    constexpr int places = 3;
    return player && player->TotalScore > 0 && player->Rank >= 1 && player->Rank <= places;
}

void LemurGameRankBoardWidget::OnSetupView() {
    for (auto& slot : viewTransform->Children()) FreeSlot(slot);
    ShowLeaders();
    DataManager::Instance().Town->LemurGame->AnyGemFxFire().Subscribe(this, [this](Unit) { FetchTopChanges(); });
}

void LemurGameRankBoardWidget::FetchTopChanges() {
    if (!DataManager::Instance().Town->LemurGame->TopRankChanges.empty()) ShowLeaders();
}

void LemurGameRankBoardWidget::ShowLeaders() {
    constexpr float pitch = 35, slideSeconds = 0.2f;
    auto game = DataManager::Instance().Town->LemurGame;
    for (auto& [playerID, slot] : std::map(slotOfPlayer)) {
        if (IsOnLemurBoard(game->FindPlayer(playerID))) continue;
        FreeSlot(slot);
        slotOfPlayer.erase(playerID);
    }
    for (auto& player : game->Players) {
        if (!IsOnLemurBoard(player)) continue;
        float height = pitch - pitch * float(player->Rank);
        auto& slot = slotOfPlayer[player->PlayerID];
        if (!slot) {
            slot = GetNewSlot();
            slot->position.y = height;
        }
        UpdateSlot(slot, *player);
        Tween::MoveY(slot, height, slideSeconds);
    }
    game->TopRankChanges.clear();
}

void LemurGameRankBoardWidget::UpdateSlot(Ptr<SceneObject> slot, const LemurGamePlayerData& player) {
    Tween::CancelAll(slot);
    slot->Find("icon")->Get<SpriteView>()->spriteName = Format("CrownNo{0}S", player.Rank.Get());
    slot->Find("name")->Get<TextLabel>()->text = player.Nickname.Get();
    slot->Find("rank")->Get<TextLabel>()->text = Format("({0})", player.TotalScore.Get());
    slot->SetActive(true);
}

void LemurGameRankBoardWidget::FreeSlot(Ptr<SceneObject> slot) {
    Tween::CancelAll(slot);
    slot->SetActive(false);
    freeSlots.push_back(slot);
}

Ptr<SceneObject> LemurGameRankBoardWidget::GetNewSlot() {
    auto slot = freeSlots.at(0);
    freeSlots.erase(freeSlots.begin());
    return slot;
}
