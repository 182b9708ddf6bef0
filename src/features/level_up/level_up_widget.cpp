#include "features/level_up/level_up_widget.h"
#include "core/audio/sound_manager.h"
#include "core/game/server_clock.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "features/level_up/level_entries.h"
#include "features/tutorials/cutscene_ui_trigger.h"
#include "protocol/artifact.h"
#include "protocol/factory.h"
#include "protocol/interior.h"
#include "protocol/login.h"
#include "protocol/lookup.h"
#include "protocol/mail.h"
#include "protocol/money.h"
#include "state/data_manager.h"
#include "state/session/player_local_data.h"
#include "ui/states/manager/ui_manager.h"

COMPONENT(LevelUpWidget, PopupBaseType1)

void LevelUpWidget::ShowPreview() {
    auto& ui = UIManager::Instance();
    int next = DataManager::Instance().MyAvatar->Level + 1;
    if (ui.GetCurrentState() != UIState::Normal || !Row<Blueprint::UserLevel>(next)) return;
    ui.ChangeToGUIView<LevelUpWidget>(GUIViewOption::Default, [next](auto screen) {
        screen->viewType = VIEW_TYPE::LEVEL_PREVIEW;
        screen->level = next;
        screen->isUpgrade = false;
    });
}

void LevelUpWidget::CollectPreviewData() {
    auto row = Row<Blueprint::UserLevel>(level);
    rewardCrystal = row->Crystal;
    rewardCoin = row->Coin;
    rewardHeart = row->Heart;
    rewardItems.clear();
    auto add = [&](const std::type_info& kind, List<Ref<Orvo::RewardItem>> rewards) {
        for (auto& reward : OrEmpty(rewards)) rewardItems.push_back({kind, reward->ItemRef, reward->Count});
    };
    add(typeid(Blueprint::Furniture), row->FurnitureReward);
    add(typeid(Blueprint::Artifact), row->ArtifactReward);
    add(typeid(Blueprint::Stuff), row->StuffReward);
    add(typeid(Blueprint::Ticket), row->TicketReward);
}

// A tutorial may have left only one button to touch.
void LevelUpWidget::OnStart() { CutsceneUITrigger::ClearTrigger(/*hideArrow=*/true); }

void LevelUpWidget::OnUpdateView() {
    auto local = DataManager::Instance().Local;
    local->Set(PlayerLocalData::Key::Timestamp_LevelUp, ServerClock->Now());

    bool isPreview = viewType == VIEW_TYPE::LEVEL_PREVIEW;
    if (isPreview) CollectPreviewData();
    deco->SetActive(!isPreview);
    title->SetActive(isPreview);
    levelLabel->text = nextLevelLabel->text = std::to_string(level);

    auto opened = LevelEntries::MakeNewItemSlots(level);
    auto newProps = std::ranges::count(opened, RewardOpenSlot::FIELDPROP, &RewardOpenSlot::slotType);
    local->SetNewProp({{PlayerLocalData::Key::Timestamp_FieldDeco, int(newProps)}});
    FillList(newItemGrid, opened);
    FillList(rewardItemGrid, LevelEntries::MakeRewardItemSlots(rewardCrystal, rewardCoin, rewardHeart, rewardItems));

    newLabel->text = StringUtil::GetUIString(isUpgrade ? "Level_Upgrade" : "Level_Unlock");
    description->text = StringUtil::GetUIString(isUpgrade ? "Level_Upgrade_Desc" : "level_desc");
    SoundManager::Instance().PlayUI(/*bundleNumber=*/-1, "2D-Avatar-LevelUp", /*volume=*/0.4f, /*loop=*/false);
}

void LevelUpWidget::FillList(Ptr<ScrollGrid> list, const std::vector<RewardOpenSlot>& entries) {
    list->Fill(
        entries, [&](Ptr<SceneObject> cell, auto& entry) { cell->Get<LevelUpSlot>()->SetSlotItem(level, entry); });
    list->ScrollToStart();
}

void LevelUpWidget::OnClickClose() { // instead of the base
    if (!IsExpanded()) return;
    UIManager::Instance().ChangeToBasicState();
    Call(closeHandler);
}
