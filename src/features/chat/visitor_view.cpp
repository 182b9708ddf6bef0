/*
 * Fills a grid with the avatars met in the current town and handles taps on them. UpdateViews
 * hands each avatar to a slot, and a slot passes its taps back up to the view, which decides
 * between moving the camera, offering a trade and doing nothing. The "new" mark is kept in the
 * shared avatar data, so it survives a refill of the grid.
 */
#include "features/chat/visitor_view.h"
#include "characters/base/character_base.h"
#include "characters/presence/avatar_manager.h"
#include "core/game/game_manager.h"
#include "core/game/world_scene_data.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "features/shops/road_shop/trade_widget.h"
#include "state/avatar/avatar_data.h"
#include "state/data_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "world/cached_scene_objects.h"
#include "world/camera/camera_controller.h"
#include "world/objects/go_helper.h"

COMPONENT(VisitorView, Component)
COMPONENT(VisitorSlot, Component, (), (OnClickInfo))

void VisitorView::UpdateViews() {
    std::vector<Ref<AvatarData>> visitors;
    auto& data = DataManager::Instance();
    // The player is listed too, whether or not MetInTowns holds this town.
    for (auto& [id, avatar] : data.Avatars)
        if (IsMe(id) || avatar->MetInTowns.contains(data.SceneInfo->TownID)) visitors.push_back(avatar);
    grid->Fill(visitors, [](Ptr<SceneObject> cell, auto& avatar) { cell->Get<VisitorSlot>()->UpdateData(avatar); });
}

void VisitorView::OnClickVisitor(Ptr<SceneObject> slot) {
    auto visitor = slot->Get<VisitorSlot>()->avatar;
    // Returns before the mark is cleared, so a visitor tapped during pond fishing still counts as
    // new.
    if (UIManager::Instance().GetCurrentState() == UIState::PondFishing) return;
    if (IsMe(visitor->ID)) return;
    slot->Get<VisitorSlot>()->SetIsNew(false);
    bool isHere = std::ranges::count(AvatarManager::Instance().OnlineFriends, visitor) > 0;
    // The character's position is read below only if the visitor is among the online friends and
    // the character is active. In somebody else's town, a tap on an absent visitor only clears the
    // mark.
    if (!isHere || !GOHelper::IsActive(visitor->Character)) {
        if (DataManager::Instance().IsInMyTown()) ShowTradeTooltip(slot);
        return;
    }
    GameManager->Scene->CameraController->SetLookAtTarget(visitor->Character->object->WorldPosition());
    UIManager::Instance().SelectTarget(visitor->Character->object);
}

void VisitorView::ShowTradeTooltip(Ptr<SceneObject> slot) {
    auto visitor = slot->Get<VisitorSlot>()->avatar;
    // Captures the visitor rather than the slot, because UpdateData can assign the slot to another
    // avatar while the tooltip is open.
    tooltipVisitor->UpdateView(visitor->Nickname, slot, [visitor] { TradeWidget::OpenFor(visitor); });
    tooltipVisitor->object->SetWorldPosition(slot->WorldPosition());
}

void VisitorSlot::UpdateData(Ref<AvatarData> visitor) {
    avatar = visitor;
    bool isMe = IsMe(avatar->ID);
    userNameLabel->text = isMe ? StringUtil::GetUIString("Visitor_Me") : avatar->Nickname.Get();
    portrait->SetHead(avatar->ID, avatar->Head);
    portrait->SetLevel(avatar->Level);
    SetIsNew(avatar->IsNew);
}

void VisitorSlot::SetIsNew(bool isNew) {
    // Writes to the avatar itself, so the next UpdateData shows the same state.
    avatar->IsNew = isNew;
    newMark->SetActive(isNew);
}

void VisitorSlot::OnClickInfo() { object->GetInParents<VisitorView>()->OnClickVisitor(object); }
