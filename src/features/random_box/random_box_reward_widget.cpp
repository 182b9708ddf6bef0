/*
 * Turns the server's reply for a collected box into gains and releases them to the HUD at most
 * once. Open packs the change lists, then either applies them without the HUD and shows the popup,
 * or applies them in full if the RandomBoxWidget isn't expanded. The popup keeps the same object
 * in `gains` until AcquireRewards takes it, on closing or at the latest on destruction. The items
 * shown come from the reply's reward, not from `gains`.
 */
#include "features/random_box/random_box_reward_widget.h"
#include "core/jobs/job_helper.h"
#include "engine/object/component_type.h"
#include "features/random_box/random_box_widget.h"
#include "jobs/changes/asset_jobs.h"
#include "platform/eventlog/reward_events.h"
#include "protocol/gacha.h"
#include "protocol/list_search.h"
#include "protocol/money.h"
#include "protocol/table.h"
#include "state/changes/asset_args.h"
#include "ui/framework/gui_util.h"
#include "ui/framework/widget_manager.h"

COMPONENT(RandomBoxRewardWidget, PopupBaseType1)

static Ref<AssetArgs> GainsOf(const Orvo::RandomBoxRewardCollectAck& response) {
    return AssetArgs::New(response.MoneyChangeList, response.SiloChangeList, response.BarnChangeList,
        response.ClothBagChangeList, response.FurnitureChangeList, response.LevelChangeList, response.TicketChangeList,
        response.ArtifactChangeList);
}

void RandomBoxRewardWidget::Open(Ref<Orvo::RandomBox> opened, Ref<Orvo::RandomBoxRewardCollectAck> response) {
    auto gained = GainsOf(*response);
    Analytics::OnRandomBoxRewardCollect(EventLogArgs::New(gained, nullptr));
    auto& widgets = WidgetManager::Instance();
    auto boxes = widgets.Get<RandomBoxWidget>();
    if (!boxes || !boxes->IsExpanded()) return JobHelper::Run(Jobs::ApplyAssets(gained));
    Jobs::ApplyWithoutHUD(gained);
    widgets.Show<RandomBoxRewardWidget>([=](auto screen) { screen->SetData(opened, response, gained); });
}

void RandomBoxRewardWidget::SetData(
    Ref<Orvo::RandomBox> opened, Ref<Orvo::RandomBoxRewardCollectAck> response, Ref<AssetArgs> held) {
    randomBox = opened;
    payload = response;
    gains = held;
}

void RandomBoxRewardWidget::OnUpdateView() {
    // Without a box the title keeps its text, and without a payload the grid is set to an empty
    // list.
    if (auto kind = randomBox ? Row<Blueprint::Ticket>(randomBox->RandomBoxRef) : nullptr)
        title->Text = L10N(kind)->ExtName;
    TItems items;
    if (auto reward = payload ? payload->RandomBoxReward : nullptr) {
        // Each amount is added on its own: a Coin list of {250, 100} calls Add twice, with 250 and
        // then with 100.
        auto amounts = [&](List<int32_t> all, TItemType type) {
            for (int32_t amount : OrEmpty(all)) items.Add({type, 0, amount});
        };
        amounts(reward->Exp, TItemType::Exp);
        amounts(reward->Coin, TItemType::Coin);
        amounts(reward->Heart, TItemType::Heart);
        amounts(reward->Crystal, TItemType::Crystal);
        items.Add(TItemType::Stuff, reward->StuffReward)
            .Add(TItemType::Equipment, reward->EquipmentReward)
            .Add(TItemType::Furniture, reward->FurnitureReward)
            .Add(TItemType::Artifact, reward->ArtifactReward)
            .Add(TItemType::Ticket, reward->TicketReward);
    }
    rewards->SetItems(items);
}

void RandomBoxRewardWidget::AcquireRewards(bool flies) {
    // Emptying `gains` first makes a second call do nothing, so OnDestroy after OnBeginShrink
    // doesn't hand over the same gains again.
    auto gained = std::exchange(gains, nullptr);
    if (!gained) return;
    // Only the flight needs a starting point, so the call from OnDestroy doesn't read the grid's
    // position.
    auto from = flies ? GUIUtil::UIWorldToUIScreenPoint(rewards->object->WorldPosition()) : Vec2();
    JobHelper::Push(flies ? Jobs::AcquireAssets(from, gained, /*isRareEffect=*/false) : Jobs::ApplyAssets(gained));
}

void RandomBoxRewardWidget::OnDestroy() {
    AcquireRewards(/*flies=*/false);
    PopupBaseType1::OnDestroy();
}
