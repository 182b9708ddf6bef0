/*
 * Compares oldFameRef with the grade in MyAvatar and reveals the result in steps. OnUpdateView
 * fills the views but hides the later ones; OnEndExpand then starts Celebrate, which waits for
 * PlayEffect before it shows the button and allows closing. oldFameRef must be set before the view
 * updates, or the title and the sound would compare with 0.
 */
#include "features/rankings/fame_effect_widget.h"
#include "core/audio/sound_manager.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "foundation/text/format.h"
#include "protocol/achievement.h"
#include "protocol/table.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "ui/framework/hud_changes.h"
#include "ui/framework/labels/player_facts.h"
#include "ui/framework/widget_manager.h"

COMPONENT(FameEffectWidget, PopupBaseType1)

static int32_t NewFameRef() { return DataManager::Instance().MyAvatar->FameRefID; }

void FameEffectWidget::OnUpdateView() {
    UpdateTitle();
    UpdateFameInfo();
    auto row = Row<Blueprint::Fame>(NewFameRef());
    int percent = FameGrades::PaymentBonusPercent(row->ID);
    bonusView->SetActive(percent > 0);
    bonus->text = Format("+{0}%", percent);
    rewardTable->SetItems(TItems().Add(TItemType::Ticket, row->RewardTicket)); // also aligns the bonus with the items
    for (auto& later : {celebration, rewards, okay}) later->SetActive(false);
}

void FameEffectWidget::UpdateTitle() {
    // A larger ID is a higher grade, so 4 to 5 is a rise. An equal or lower one shows `stay`,
    // whose label tells the two cases apart.
    bool isRise = oldFameRef < NewFameRef();
    rise->SetActive(isRise);
    stay->SetActive(!isRise);
    stayLabel->text =
        StringUtil::GetUIString(oldFameRef == NewFameRef() ? "FameRanking_Effect_Stay" : "FameRanking_Effect_Down");
}

void FameEffectWidget::UpdateFameInfo() {
    newName->text = L10N(Row<Blueprint::Fame>(NewFameRef()))->ExtName;
    FameGrades::ShowIcons(icons, NewFameRef(), "_50");
}

void FameEffectWidget::OnEndExpand() { StartRoutine(Celebrate()); }

Routine FameEffectWidget::Celebrate() {
    YIELD(StartRoutine(PlayEffect()));
    isPlayEffect = false;
    HUDChanges->all = true; // updates the grade on the HUD
    okay->SetActive(true);
}

Routine FameEffectWidget::PlayEffect() {
    constexpr float pause = 0.5f;
    bool isRise = oldFameRef < NewFameRef();
    SoundManager::Instance().PlayUI(/*bundleNumber=*/-1, isRise ? "2D-Avatar-LevelUp" : "2D-Avatar-MakeOver",
        /*volume=*/0.4f, /*loop=*/false);
    celebration->SetActive(isRise);
    YIELD(WaitForSeconds(pause));
    // ActiveSelf is needed here: bonusView lies under `rewards`, which is still hidden, so it
    // isn't active in the scene yet.
    rewards->SetActive(!rewardTable->items.empty() || bonusView->ActiveSelf());
    YIELD(WaitForSeconds(pause));
}

void FameEffectWidget::OnClickClose() {
    // isPlayEffect starts as true, so closing is refused even before the animation begins. The
    // IsExpanded test keeps a second click from repeating the alert while the popup shrinks.
    if (isPlayEffect || !IsExpanded()) return;
    WidgetManager::Instance().Alert(AlertMessageType::Info, "FameRanking_Info_Rwd");
    PopupBaseType1::OnClickClose();
}
