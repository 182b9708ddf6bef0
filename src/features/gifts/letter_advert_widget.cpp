/*
 * Shows how many crystals an advert brings, and lets the player watch it or turn it down. Either
 * button first removes the letter that stands for the advert in the world and goes back to the
 * basic state. The advert is then played from a job, or the server is told that it was abandoned.
 */
#include "features/gifts/letter_advert_widget.h"
#include "core/game/game_manager.h"
#include "core/jobs/job_helper.h"
#include "core/locale/number_extensions.h"
#include "engine/object/component_type.h"
#include "platform/in_game_tools.h"
#include "protocol/event.h"
#include "protocol/lookup.h"
#include "requests/social/gift_requests.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "world/pickups/letter_manager.h"

COMPONENT(LetterAdvertWidget, PopupBaseType1, (), (OnClickPlayAd, OnClickRemove))

static Ref<Blueprint::Advert> Advert() {
    auto& tools = GameManager->Tools; // null before the game has begun
    // A new, empty row replaces a missing one, so callers can read Crystal and ID without a null
    // check.
    return OrNew(tools ? tools->ads->letterAdvertRef : nullptr);
}

void LetterAdvertWidget::OnUpdateView() { crystals->text = ToNumberString(Advert()->Crystal); }

static void RemoveLetter() {
    if (auto letter = LetterManager::Instance().Advert()) letter->DisappearAndDestroy();
}

static void PlayLetterAd() {
    auto& tools = GameManager->Tools;
    // Checked when the job runs and not at the click. If no advert is ready, the player gets a
    // message, and the request for the fail reward is sent instead.
    if (tools && tools->ads->IsReadyLetterAd()) return tools->ads->PlayLetterAd();
    WidgetManager::Instance().Alert(AlertMessageType::Info, "Alert_OutOfAdvert");
    NetworkHelper::SendAdvertFailRewardCollect(Advert()->ID);
}

void LetterAdvertWidget::OnClickPlayAd() {
    if (!IsExpanded()) return;
    RemoveLetter();
    UIManager::Instance().ChangeToBasicState();
    // Queued instead of called, so that the advert doesn't start in the middle of the change of
    // state.
    JobHelper::Push(Action<>(PlayLetterAd));
}

void LetterAdvertWidget::OnClickRemove() {
    if (!IsExpanded()) return;
    RemoveLetter();
    NetworkHelper::SendAdvertAbandon(Advert()->ID);
    UIManager::Instance().ChangeToBasicState();
}
