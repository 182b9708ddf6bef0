/*
 * Drives the screens of a mix from an ArtifactMixerData, which SetMixerData must supply before
 * layout, timer or clicks run. While a mix runs, each state update recomputes the time left, the
 * gauge and the crystal price, and ShouldClose turns true at the finish time. Finishing early and
 * collecting the result both lock the data before sending a request, and hand the data to Unlock
 * on that request.
 */
#include "features/artifact_mixer/mixer_popups.h"
#include "core/game/server_clock.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "net/net_message_context.h"
#include "protocol/artifact.h"
#include "protocol/avatar.h"
#include "requests/production/mixer_requests.h"
#include "state/production/artifact_mixer_data.h"
#include "state/tables/skip_prices.h"
#include "ui/framework/pictures/portrait_view.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/screens/avatar_info.h"
#include "ui/states/screens/currency_shops.h"
#include "world/effects/floating_pictures.h"

COMPONENT(ArtifactMixerStateWidget, PopupBaseType1, (), (OnClickFinishNow, OnClickHelperSlot))
COMPONENT(ArtifactMixerRewardWidget, PopupBaseType1, (), (OnClickOk))
COMPONENT(ArtifactMixerComplete, Component)

// ---- a running mix

void ArtifactMixerStateWidget::SetMixerData(Ref<ArtifactMixerData> data) { mixerData = data; }

void ArtifactMixerStateWidget::ResetLayout() {
    auto helped = mixerData->HelperIdList;
    noHelpers->SetActive(helped.empty());
    // The slots already exist and are only switched on or off: with two helpers, the first two get
    // a portrait and the rest are hidden. Helpers beyond the last slot are not shown.
    for (size_t i = 0; auto& slot : helpers->object->Children()) {
        slot->SetActive(i < helped.size());
        if (i < helped.size()) slot->Get<PortraitView>()->SetHead(helped[i]->AvatarID, helped[i]->Head);
        ++i;
    }
    helpers->Reposition();
    UpdateTimer();
}

void ArtifactMixerStateWidget::UpdateTimer() {
    auto row = mixerData->ArtifactMixerRef;
    DateTime finishAt = mixerData->FinishAt.Get();
    // Each helper shortens the mix. With a ProcessTime of 120, two helpers and a reduction of 10,
    // total is 100 minutes, so 25 minutes left put the gauge at 0.75. If left is not below total,
    // the gauge stays at 0, which also avoids dividing by a zero total.
    TimeSpan total = Minutes(row->ProcessTime - int(mixerData->HelperIdList.size()) * row->HelpReduceTimeMinute);
    TimeSpan left = std::max(finishAt - ServerClock->Now(), TimeSpan());
    timeLeft->text = StringUtil::GetFullTimeSpanString(left);
    gauge->value = left < total ? float(1 - left.Seconds() / total.Seconds()) : 0;
    finishNow->Set(TItem::Crystals(DataHelper::CalcCrystalOnSkipArtifactMixer(finishAt)));
}

bool ArtifactMixerStateWidget::ShouldClose() const { return mixerData->FinishAt.Get() <= ServerClock->Now(); }

void ArtifactMixerStateWidget::OnClickFinishNow() {
    if (!IsExpanded()) return;
    if (!finishNow->CanPay()) return Screens::ShowDiamondShopWidget();
    // While the lock is held, another click sends nothing but still closes the screen.
    if (mixerData->TryLock())
        NetworkHelper::SendArtifactMixerItemFinishNow(int(mixerData->ArtifactMixerNo), finishNow->Price().count)
            ->Unlock(mixerData);
    OnClickClose();
}

void ArtifactMixerStateWidget::OnClickHelperSlot(Ptr<SceneObject> slot) {
    Screens::ShowAvatarInfo(mixerData->HelperIdList[std::stoul(slot->name)]->AvatarID);
}

// ---- the result

void ArtifactMixerRewardWidget::SetMixerData(Ref<ArtifactMixerData> data) { mixerData = data; }

void ArtifactMixerRewardWidget::OnUpdateView() {
    using enum Orvo::ArtifactMixerRewardType;
    // Without an item of a known type, the slot keeps what it showed before.
    if (!mixerData->RewardItem || mixerData->RewardType == Unknown) return;
    auto type = mixerData->RewardType == Ticket ? TItemType::Ticket : TItemType::Artifact;
    reward->SetItem(TItem::Of(type, *mixerData->RewardItem));
}

void ArtifactMixerRewardWidget::OnClickOk() {
    if (!IsExpanded()) return;
    if (mixerData->TryLock())
        NetworkHelper::SendArtifactMixerItemRewardCollect(int(mixerData->ArtifactMixerNo))->Unlock(mixerData);
    OnClickClose();
}

void ArtifactMixerComplete::Update() {
    bool isUncovered = UIManager::Instance().GetCurrentState() != UIState::GUIView;
    Get<UIPropTweenShowHide>()->UpdateVisibilityByPlace(/*outdoor=*/true, isUncovered);
}
