/*
 * Fills the level screen, either for a level just reached or as a preview of the next one. The
 * fields must be set before OnUpdateView, which reads them, builds both lists through LevelEntries
 * and stores the time and the number of new props in the local data. Closing returns the UI to its
 * basic state and then calls closeHandler.
 */
#include "features/level_up/level_up_widget.h"
#include "core/audio/sound_manager.h"
#include "core/game/server_clock.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "features/level_up/level_entries.h"
#include "protocol/login.h"
#include "protocol/table.h"
#include "state/data_manager.h"
#include "state/session/player_local_data.h"
#include "ui/framework/cutscene_ui_trigger.h"
#include "ui/framework/items/t_item_view.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"

COMPONENT(LevelUpWidget, PopupBaseType1)

void LevelUpWidget::ShowPreview() {
    auto& ui = UIManager::Instance();
    int next = DataManager::Instance().MyAvatar->Level + 1;
    if (ui.GetCurrentState() != UIState::Normal) return;
    // The table ends at the highest level, so a missing row means that there is nothing left to
    // preview.
    if (!Row<Blueprint::UserLevel>(next))
        return WidgetManager::Instance().Alert(AlertMessageType::Info, "Alert_HighestLevel");
    ui.ChangeToGUIView<LevelUpWidget>(GUIViewOption::Default, [next](auto screen) {
        screen->viewType = VIEW_TYPE::LEVEL_PREVIEW;
        screen->level = next;
        screen->isUpgrade = false;
    });
}

// Lets the player touch all widgets again, in case a tutorial has restricted touches to a single one.
void LevelUpWidget::OnStart() { CutsceneUITrigger::ClearTrigger(/*hideArrow=*/true); }

static void FillList(Ptr<ScrollGrid> list, const TItems& items) {
    list->Fill(items, [](Ptr<SceneObject> cell, auto& item) {
        cell->Get<TItemView>()->SetItem(item);
        cell->Find("Count")->Get<TextLabel>()->text = item.count == 0 ? "" : "+ " + std::to_string(item.count);
    });
    // The list may still be scrolled from the level shown before.
    list->ScrollToStart();
}

void LevelUpWidget::OnUpdateView() {
    auto local = DataManager::Instance().Local;
    local->Set(PlayerLocalData::Key::Timestamp_LevelUp, ServerClock->Now());

    bool isPreview = viewType == VIEW_TYPE::LEVEL_PREVIEW;
    deco->SetActive(!isPreview);
    title->SetActive(isPreview);
    // Both labels get the number, but only one is visible: the one under deco for a reached level,
    // the one under title for a preview.
    levelLabel->text = nextLevelLabel->text = std::to_string(level);

    auto opened = LevelEntries::MakeNewItemSlots(level);
    // Only artifacts count as new props: a level that opens two artifacts and a factory stores 2.
    auto newProps = std::ranges::count(opened, TItemType::Artifact, &TItem::type);
    local->SetNewProp({{PlayerLocalData::Key::Timestamp_FieldDeco, int(newProps)}});
    FillList(newItemGrid, opened);
    FillList(rewardItemGrid,
        isPreview ? LevelEntries::RewardsOfLevel(level)
                  : LevelEntries::MakeRewardItemSlots(rewardCrystal, rewardCoin, rewardHeart, rewardItems));

    newLabel->text = StringUtil::GetUIString(isUpgrade ? "Level_Upgrade" : "Level_Unlock");
    description->text = StringUtil::GetUIString(isUpgrade ? "Level_Upgrade_Desc" : "level_desc");
    SoundManager::Instance().PlayUI(/*bundleNumber=*/-1, "2D-Avatar-LevelUp", /*volume=*/0.4f, /*loop=*/false);
}

void LevelUpWidget::OnClickClose() {
    if (!IsExpanded()) return;
    UIManager::Instance().ChangeToBasicState();
    // Comes last, so that a screen opened by the handler isn't replaced by the change to the basic
    // state.
    Call(closeHandler);
}
