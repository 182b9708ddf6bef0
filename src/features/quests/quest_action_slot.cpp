/*
 * Draws one step of a quest and leads the player to the place where it can be done. Step::Of
 * gathers the values from the quest and its texts, and UpdateView stores the action in the slot
 * before it fills the icon, text, gauge and buttons. The click handler reads that stored action,
 * so UpdateView has to run first. Comparing the step's number with the running step decides
 * whether it appears as done, current or still to come.
 */
#include "features/quests/quest_action_slot.h"
#include "core/game/game_manager.h"
#include "core/locale/string_util.h"
#include "core/resources/resource_helper.h"
#include "engine/object/component_type.h"
#include "features/quests/quest_popups.h"
#include "foundation/text/format.h"
#include "protocol/facility.h"
#include "protocol/factory.h"
#include "protocol/farm.h"
#include "protocol/lookup.h"
#include "protocol/quest.h"
#include "protocol/ranch.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/production/ranch_data.h"
#include "state/tables/blueprint_storage.h"
#include "state/town/house_data.h"
#include "state/town/town_data.h"
#include "ui/framework/gui_util.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/guidance/short_cut_helper.h"
#include "ui/states/manager/ui_manager.h"

COMPONENT(QuestActionSlot, Component, (), (OnClickShortCut))

using QuestAct = Blueprint::MainQuestActionType;

static bool IsQuestAction(const QuestActionData& action, QuestAct type) { return action.strAction == Name(type); }
static TItem GoodsOfAction(const QuestActionData& action) { return {TItemType::Stuff, action.refId, action.count}; }

bool QuestActionSlot::IsItemSupply() const {
    // Main and event quests have separate enums for their actions, each with its own constant for
    // goods to hand over, so both are tested.
    return IsQuestAction(action, QuestAct::FixedNpcOrderSupply) ||
           action.strAction == Name(Blueprint::EventQuestActionType::NpcOrderSupply);
}

// ---- the view

QuestActionSlot::Step QuestActionSlot::Step::Of(const QuestData& quest, int32_t number) {
    auto guide = OrNew(Row<Blueprint::L10N::QuestGuide>(quest.refId));
    // isWaitReward isn't set here and stays false. A caller that knows the reward is waiting has
    // to set it afterwards.
    return {.action = quest.GetActionData(number),
        .desc = number == 1   ? guide->Desc
                : number == 2 ? guide->Desc2
                              : guide->Desc3,
        .successCount = quest.GetActionSuccessCount(number),
        .number = number,
        .runningStep = quest.currentActionId,
        .skipCrystal = quest.GetSkipCrystal(number)};
}

// Returns null if the step's object has no table row.
static Ref<gfx::Image> IconOfStep(const Blueprint::QuestShortCut& guide, int32_t refId) {
    using Kind = Blueprint::GuideIconType;
    switch (guide.IconType) {
    case Kind::Unknown: return ResourceHelper::GetQuestInfoTexture(guide.IconName);
    case Kind::Npc: return FaceOfNpc(refId);
    case Kind::Stuff: return TItem{TItemType::Stuff, refId}.Icon();
    case Kind::Farm: {
        // The test accepts any row, so the picture is that of whichever farm is found first, and
        // refId plays no part.
        auto anyPlot = FindRow<Blueprint::Farm>([](auto&) { return true; });
        return anyPlot ? TItem{TItemType::Farm, anyPlot->ID}.Icon() : nullptr;
    }
    case Kind::Ranch: return TItem{TItemType::Ranch, refId}.Icon();
    case Kind::Factory: return TItem{TItemType::Factory, refId}.Icon();
    case Kind::Facility: {
        auto row = Row<Blueprint::Facility>(refId);
        return row ? ResourceHelper::GetFieldDecoIconTextureByName(row->BundleNumber, row->Exterior) : nullptr;
    }
    case Kind::Livestock: {
        auto row = Row<Blueprint::Livestock>(refId);
        return row ? ResourceHelper::GetItemIconTextureByName(row->Name) : nullptr;
    }
    }
    return nullptr;
}

// Returns how much the player owns of what the action asks for, or nullopt for goods and for what the server counts.
static std::optional<int32_t> OwnedForAction(const QuestActionData& action) {
    auto& data = DataManager::Instance();
    QuestAct type;
    // An action whose name isn't in the main quest enum ends here, and the caller falls back to
    // the server's count.
    if (!Parse(action.strAction, type)) return {};
    switch (type) {
    case QuestAct::FieldPointPossess: return int32_t(data.Town->FieldPoint);
    case QuestAct::InteriorPointPossess: return int32_t(data.MyHouse->InteriorPoint);
    case QuestAct::FarmPossess: return int32_t(data.Farms.size());
    case QuestAct::RanchCompletePossess: return data.GetRanchCount(action.refId, Orvo::RanchState::Normal);
    case QuestAct::LivestockPossess: return data.GetLivestockCount(action.refId);
    case QuestAct::FriendPossess: return int32_t(data.MyAvatar->GameFriendCount);
    case QuestAct::FactoryCompletePossess: return data.GetFactoryCount(action.refId, Orvo::FactoryState::Normal);
    default: return {};
    }
}

void QuestActionSlot::UpdateView(const Step& step) {
    // Stored before the table lookup, because IsItemSupply and the functions below read the member
    // and not the step.
    action = step.action;
    auto guide = Row<Blueprint::QuestShortCut>(action.strAction);
    if (!guide) return;
    iconView->texture = IconOfStep(*guide, action.refId);
    // Only supply texts contain placeholders. "Bring {1} {0}" with 3 and Milk becomes "Bring 3
    // Milk"; other texts skip Format.
    textView->text = IsItemSupply() ? Format(step.desc, GoodsOfAction(action).Name(), action.count) : step.desc;
    ShowProgress(step);
    UpdateButtons(step);
    // With running step 2, step 1 gets the check mark, step 2 looks normal and step 3 is dimmed.
    checkView->SetActive(step.number < step.runningStep);
    DisableViewIcon(step.number > step.runningStep);
}

void QuestActionSlot::ShowProgress(const Step& step) {
    bool isCurrent = step.number == step.runningStep;
    // Goods and possessions are counted live from what the player owns now; for everything else
    // the server's count is used.
    int32_t reached =
        IsItemSupply() ? GoodsOfAction(action).OwnedCount() : OwnedForAction(action).value_or(step.successCount);
    // Once the reward is waiting, the amount owned no longer matters and may have dropped, so the
    // server's count replaces it. The next line does the same for earlier steps, which show their
    // full count, such as 5/5.
    if (isCurrent && step.isWaitReward) reached = step.successCount;
    if (step.number < step.runningStep) reached = action.count;

    bool isTalk = IsQuestAction(action, QuestAct::NpcTalk);
    bool isPoints =
        IsQuestAction(action, QuestAct::FieldPointPossess) || IsQuestAction(action, QuestAct::InteriorPointPossess);
    // While goods are missing, the label reads like "3/5". With 7 owned of 5 wanted, it switches
    // to the Quest_Held text with the number 7.
    bool hasGoods = IsItemSupply() && isCurrent && !step.isWaitReward && reached >= action.count;
    gaugeLabel->text = hasGoods ? StringUtil::GetUIString("Quest_Held", std::to_string(reached))
                                : Format("{0}/{1}", reached, action.count);
    // The comparison caps the gauge: 7 of 5 gives 1, and 3 of 5 gives 0.6. It also avoids dividing
    // by a count of 0.
    gaugeView->value = reached >= action.count ? 1 : float(reached) / float(action.count);
    gaugeView->SetActive(isCurrent && !isTalk);
    if (!countView) return;
    // Must follow the gauge's switch above, since the label is shown exactly when the gauge is
    // off.
    countView->SetActive(!gaugeView->object->ActiveSelf());
    if (isTalk)
        countView->text = StringUtil::GetUIString("Quest_NpcTalk");
    else
        countView->text = isPoints ? std::to_string(action.count) : gaugeLabel->text;
}

void QuestActionSlot::UpdateButtons(const Step& step) {
    bool isCurrent = step.number == step.runningStep;
    bool isUnderWay = isCurrent && !step.isWaitReward;
    int lastBeginnerLevel = BlueprintStorage::GetConstantInt(Blueprint::ConstantType::QuestShowMeAnimationLevel);
    if (shortCutPulse) {
        shortCutPulse->SetActive(isUnderWay);
        // The limit is inclusive: if the constant were 10, the animation would be enabled at level
        // 10 but not at 11.
        shortCutPulse->SetEnabled(DataManager::Instance().MyAvatar->Level <= lastBeginnerLevel);
    }
    if (buttonSkip) {
        buttonSkip->SetActive(isUnderWay && step.skipCrystal > 0);
        // skipPrice needs no test of its own, because its path lies below the Skip object: a
        // template that has the price also has the button.
        skipPrice->Set(TItem::Crystals(step.skipCrystal));
    }
    // Never shown together with the skip button or the shortcut, because isUnderWay excludes a
    // waiting reward.
    if (buttonComplete) buttonComplete->SetActive(isCurrent && step.isWaitReward);
}

void QuestActionSlot::DisableViewIcon(bool isDisable) {
    // Only the alpha changes, so the colors themselves are kept. Passing false restores full
    // opacity when a slot is reused.
    iconView->color.a = textView->color.a = isDisable ? 0.5f : 1;
    if (countView) countView->color.a = textView->color.a;
}

// ---- the shortcut

// If the step asks for animals, but no ranch has room for another one, returns the kind of ranch that the player has to
// buy first. Otherwise returns null.
static Ref<Blueprint::Ranch> RanchNeededFor(const QuestActionData& action) {
    auto animal = IsQuestAction(action, QuestAct::LivestockPossess) ? Row<Blueprint::Livestock>(action.refId) : nullptr;
    if (!animal) return nullptr;
    // A single ranch of the animal's type with a free place is enough to need no new one.
    for (auto& [no, ranch] : DataManager::Instance().Ranches)
        if (ranch->RanchRef->Type == animal->Type && !ranch->IsFull()) return nullptr;
    return FindRow<Blueprint::Ranch>([&](auto& ranch) { return ranch.Type == animal->Type; });
}

// The first case that applies decides. A supply step goes to the NPC or to the goods and never
// reaches the shortcuts of the table.
static bool LeadToAction(const QuestActionData& action, const Blueprint::QuestShortCut& guide, bool isSupply) {
    if (isSupply && GoodsOfAction(action).PlayerHasEnough()) return ShortCutHelper::Npc(action.npcId);
    if (isSupply) return ShortCutHelper::Stuff(action.refId, /*dryRun=*/false);
    // If the player already has such a factory, the step requires another one.
    if (IsQuestAction(action, QuestAct::FactoryCompletePossess) && OwnedForAction(action) > 0)
        return ShortCutHelper::LeadToUnfinishedFactory(action.refId) ||
               ShortCutHelper::UiFactory(action.refId, /*dryRun=*/false);
    if (auto ranch = RanchNeededFor(action)) return ShortCutHelper::UiRanch(ranch->ID);
    // Tries the codes in order and stops at the first that works, so later ones have no effect
    // then.
    return std::ranges::any_of(std::array{guide.ShortCut1, guide.ShortCut2, guide.ShortCut3},
        [&](auto code) { return ShortCutHelper::DoShortCut(code, action.refId); });
}

void QuestActionSlot::OnClickShortCut() {
    auto& data = DataManager::Instance();
    auto guide = Row<Blueprint::QuestShortCut>(action.strAction);
    // Taken before the state change, which closes the screen that this slot belongs to. The alert
    // at the end still needs the position.
    Vec2 place = GUIUtil::UIWorldToUIScreenPoint(object->WorldPosition());
    UIManager::Instance().ChangeToBasicState();
    // Tested only after the screen has closed, so away from the player's own town a click does
    // nothing more than that.
    if (!guide || !GameManager->IsTownActive() || !data.IsInMyTown()) return;
    if (LeadToAction(action, *guide, IsItemSupply())) return;
    // No shortcut worked. Indoors the player gets the arrow at the warp, and the table's message
    // is kept for outdoors.
    if (!data.IsOutdoor())
        ShortCutHelper::ShowArrowAtWarp(/*dryRun=*/false);
    else if (!guide->AlertMessage.empty())
        WidgetManager::Instance().Alert({place.x, place.y, 0}, AlertMessageType::Info, guide->AlertMessage);
}
