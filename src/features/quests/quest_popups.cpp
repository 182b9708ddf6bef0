/*
 * Fills the two quest popups, one with a quest's steps and one with its rewards. Quests, term
 * quests and orders are first turned into a QuestRewards, whose Items method gives one list in a
 * fixed order, so the reward popup doesn't need to know where the rewards come from. The buttons
 * pass the player's choice on to QuestManager or straight to the server, and the view is drawn
 * from the quest's data.
 */
#include "features/quests/quest_popups.h"
#include "core/locale/string_util.h"
#include "core/resources/resource_helper.h"
#include "engine/object/component_type.h"
#include "features/quests/quest_action_slot.h"
#include "features/quests/quest_manager.h"
#include "net/net_message_context.h"
#include "protocol/dweller.h"
#include "protocol/lookup.h"
#include "protocol/order.h"
#include "protocol/quest.h"
#include "requests/quests/quest_requests.h"
#include "state/data_manager.h"
#include "state/tables/expected_row.h"
#include "ui/framework/popups/question_widget.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/screens/currency_shops.h"

COMPONENT(QuestInfoWidget, PopupBaseTooltip, (), (OnClickDone, OnClickDrop, OnClickSkip))
COMPONENT(QuestRewardWidget, PopupBaseType1)

Ref<gfx::Image> FaceOfNpc(int32_t npcRefID) {
    auto npc = Row<Blueprint::Npc>(npcRefID);
    return npc ? ResourceHelper::GetNpcIconTexture(npc->Name) : nullptr;
}

TItem FinalRewardOf(const Blueprint::TermQuest& row) {
    TItems named;
    named.Add(TItemType::Equipment, row.Equipment).Add(TItemType::Furniture, row.Furniture);
    // The order of adding decides: equipment comes before furniture, and furniture before an
    // artifact. If none has a count above 0, the result is an empty item.
    for (auto& item : named.Add(TItemType::Artifact, row.Artifact))
        if (item.count > 0) return item;
    return {};
}

QuestRewards QuestRewards::Of(const QuestData& quest) {
    return {.Title = OrNew(Row<Blueprint::L10N::QuestGuide>(quest.refId))->Name,
        .NpcID = quest.OpenNpcID(),
        .Exp = quest.Exp(),
        .Coin = quest.Coin(),
        .Heart = quest.Heart(),
        .Crystal = quest.Crystal(),
        .Fame = quest.Fame(),
        .Equipment = quest.EquipmentReward(),
        .Furniture = quest.FurnitureReward(),
        .Stuff = quest.StuffReward(),
        .Artifact = quest.ArtifactReward(),
        .Ticket = quest.TicketReward()};
}

QuestRewards QuestRewards::Of(Ref<Blueprint::TermQuest> row) {
    return {.Title = L10N(row)->QuestTitle,
        .NpcID = row->OpenNpcID,
        .Equipment = {row->Equipment},
        .Furniture = {row->Furniture},
        .Artifact = {row->Artifact}};
}

template<class Order> static QuestRewards RewardsOfOrder(Ref<Order> row) {
    return {.Title = L10N(row)->Title,
        .NpcID = row->NpcID,
        .Fame = row->Fame,
        .Equipment = {row->EquipmentReward},
        .Furniture = {row->FurnitureReward}};
}

QuestRewards QuestRewards::Of(Ref<Blueprint::TimeOrder> row) { return RewardsOfOrder(row); }
QuestRewards QuestRewards::Of(Ref<Blueprint::WillowOrder> row) { return RewardsOfOrder(row); }

TItems QuestRewards::Items() const {
    return TItems()
        .Add({TItemType::Exp, 0, Exp})
        .Add(TItem::Hearts(Heart))
        .Add(TItem::Coins(Coin))
        .Add(TItem::Crystals(Crystal))
        .Add({TItemType::Fame, 0, Fame})
        .Add(TItemType::Artifact, Artifact)
        .Add(TItemType::Ticket, Ticket)
        .Add(TItemType::Furniture, Furniture)
        .Add(TItemType::Stuff, Stuff)
        .Add(TItemType::Equipment, Equipment);
}

// ---- the steps of a quest

void QuestInfoWidget::OnUpdateView() {
    // Without a guide row, the title, story, steps and frame stay as they were, but the rest is
    // still filled in.
    if (auto guide = ExpectedRow<Blueprint::L10N::QuestGuide>(data->refId, "QuestGuide is null : ")) {
        title->text = guide->Name;
        story->text = guide->QuestDesc;
        FitFrameTo(ShowSteps());
    }
    face->texture = FaceOfNpc(data->OpenNpcID());
    auto items = QuestRewards::Of(*data).Items();
    // Moves Fame to the end and keeps the others in order: Exp, Fame, Furniture becomes Exp,
    // Furniture, Fame.
    std::ranges::stable_partition(items, [](auto& item) { return item.type != TItemType::Fame; });
    rewards->SetItems(items);
    done->SetActive(data->IsClosable());
    drop->SetActive(As<EventQuestData>(data) && !data->IsClosable());
    // isNew is cleared the first time the popup shows the quest, and the exchange stands on the
    // left so that this happens even if isAction is set.
    if (std::exchange(data->isNew, false) || data->isAction) QuestManager::Instance().UpdateQuestNotification(data);
}

int QuestInfoWidget::ShowSteps() {
    constexpr int mostSteps = 3;
    int shown = 0;
    for (int number = 1; number <= mostSteps; ++number) {
        auto step = QuestActionSlot::Step::Of(*data, number);
        auto& name = step.action.strAction;
        bool isNamed = !name.empty() && name != Name(Blueprint::MainQuestActionType::Undefined);
        // Counts only an unbroken run from step 1. If steps 1 and 3 have a name but step 2
        // doesn't, shown stays 1, and rows 2 and 3 are hidden.
        if (isNamed && shown == number - 1) shown = number;
        auto row = actions->Find(std::to_string(number))->Get<QuestActionSlot>();
        row->SetActive(shown == number);
        if (shown == number) row->UpdateView(step);
    }
    return shown;
}

// Makes the frame tall enough for that many steps, without moving its upper edge.
void QuestInfoWidget::FitFrameTo(int steps) {
    constexpr float frameHeights[] = {388, 450, 504};
    // Measured from the current height, so repeated calls don't add up: from 388, three steps give
    // a growth of 116, and a second call gives 0. A quest with no steps gets the height for one.
    float growth = frameHeights[std::max(steps, 1) - 1] - frame->size.y;
    for (Ptr<Element> part : {shadow, frame, page}) part->size.y += growth;
    foot->position.y -= growth;
}

void QuestInfoWidget::OnClickDone() {
    if (!IsExpanded()) return;
    // Closes this popup before CloseQuest opens the reward screen. Outside the player's own town,
    // the popup just closes and no reward is offered.
    OnClickClose();
    if (DataManager::Instance().IsInMyTown()) QuestManager::Instance().CloseQuest(data);
}

void QuestInfoWidget::OnClickDrop() {
    if (!IsExpanded() || !DataManager::Instance().IsInMyTown()) return;
    QuestionWidget::Ask(object, StringUtil::GetUIString("Question_DropQuest"), [SELF] {
        OnClickClose();
        QuestManager::Instance().EventQuestRemove(data->refId);
    });
}

void QuestInfoWidget::OnClickSkip() {
    if (data->IsLocked()) return;
    int32_t cost = data->GetSkipCrystal(data->currentActionId);
    if (!TItem::Crystals(cost).PlayerHasEnough()) {
        OnClickClose();
        return Screens::ShowDiamondShopWidget();
    }
    // The skip is up to the server, so the view is drawn again only after the response.
    NetworkHelper::SendMainQuestSkip(data->refId, cost)->Then(object, [SELF] { ForceUpdateView(); });
}

// ---- the rewards

void QuestRewardWidget::OnUpdateView() {
    grid->SetItems(rewards.Items());
    face->texture = FaceOfNpc(rewards.NpcID);
    titleLine->text = rewards.Title.empty() ? StringUtil::GetUIString("Quest_Rewards")
                                            : StringUtil::GetUIString("Quest_RewardsFor", rewards.Title);
}

void QuestRewardWidget::OnClickClose() { // doesn't call the base function, which may only hide the popup
    if (!IsExpanded()) return;
    UIManager::Instance().ChangeToBasicState();
    // The handler is taken out before it is called, so it runs at most once even if it leads back
    // here. It comes after the state change, which could otherwise undo a screen that the handler
    // opens.
    Call(std::exchange(closeHandler, nullptr));
}
