/*
 * Fills one achievement row and requests its reward. UpdateSlot stores the achievement and redraws
 * everything from its state and table row. The collect button depends on both that state and the
 * row's lock, so UpdateButton runs after a new achievement arrives and whenever the lock changes.
 */
#include "features/achievements/achieve_slot.h"
#include "core/resources/resource_helper.h"
#include "engine/object/component_type.h"
#include "foundation/text/format.h"
#include "net/net_message_context.h"
#include "protocol/achievement.h"
#include "protocol/factory.h"
#include "protocol/mail.h"
#include "protocol/table.h"
#include "requests/events/goal_requests.h"
#include "ui/framework/gui_util.h"

COMPONENT(AchieveSlot, Component, (), (OnClickGetItem))

void AchieveSlot::Start() {
    Component::Start();
    // Taking or releasing the lock refreshes the button, so OnClickGetItem doesn't have to do it.
    request->Lock.Subscribe(this, [this](bool) { UpdateButton(); });
}

void AchieveSlot::UpdateButton() {
    // The lock can change before UpdateSlot has supplied an achievement.
    if (achievement)
        collect->enableButton = achievement->State == Orvo::AchievementState::Closed && !request->IsLocked();
}

void AchieveSlot::UpdateSlot(Ref<Orvo::Achievement> present) {
    achievement = present;
    auto row = Row<Blueprint::Achievement>(present->AchivementRef);
    bool isComplete = present->State == Orvo::AchievementState::Complete;
    icon->texture = ResourceHelper::GetAchievementTexture(row->Name);
    title->text = L10N(row)->Title;
    desc->text = L10N(row)->Desc;
    // The cast keeps the fraction: 5 of 20 gives 0.25, not 0. A value of 30 for a target of 20 is
    // capped at 1, though the text below still shows 30 / 20.
    gauge->value = std::min(float(present->Value) / float(row->TargetCount), 1.f);
    progress->text = Format("{0} / {1}", present->Value, row->TargetCount);

    rewardView->SetActive(!isComplete);
    done->SetActive(isComplete);
    rewards->SetItems(TItems()
            .Add(TItemType::Equipment, row->Equipment)
            .Add(TItemType::Furniture, row->Furniture)
            .Add(TItemType::Artifact, row->Artifact)
            .Add(TItemType::Stuff, row->Stuff)
            .Add(TItemType::Ticket, row->Ticket)
            .Add(TItem::Coins(row->Coin))
            .Add(TItem::Crystals(row->Crystal))
            .Add({TItemType::Exp, 0, row->Exp})
            .Add(TItem::Hearts(row->Heart)));
    UpdateButton();
    for (auto& star : stars->Children()) {
        // Star names must start with a number. At step 3, stars 1 and 2 are lit and star 3 stays
        // off until the achievement is complete.
        bool isLit = isComplete || std::stoi(star->name) < row->Step;
        star->Get<SpriteView>()->spriteName = isLit ? "Achie_Star01" : "Achie_Star01Off";
    }
}

// Requests the rewards of the current step. If the storage is full, a screen with ways to make room opens instead of
// this one. If the server refuses for another reason, the step stays as it was.
void AchieveSlot::OnClickGetItem() {
    // The state is checked first, because returning after TryLock succeeded would leave the row
    // locked.
    if (achievement->State != Orvo::AchievementState::Closed || !request->TryLock()) return;
    auto reward = Row<Blueprint::Achievement>(achievement->AchivementRef)->Stuff;
    // A step without a Stuff reward has no goods row, so the request below falls back to Barn.
    auto goods = reward ? Row<Blueprint::Stuff>(reward->ItemRef) : nullptr;
    NetworkHelper::SendAchievementRewardCollect(achievement->AchivementRef, achievement->GroupRef,
        goods ? goods->Type : Blueprint::StuffType::Barn,
        GUIUtil::UIWorldToUIScreenPoint(collect->object->WorldPosition()))
        ->Unlock(request);
}
