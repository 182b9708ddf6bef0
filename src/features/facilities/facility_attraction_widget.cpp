/*
 * Runs the popup for an accepted attraction: its goal, its helpers and the buttons that finish,
 * fill, drop or advertise it. UpdateView copies the manager's current attraction into faData and
 * looks up its facility, and closes the popup if either is missing. The button handlers work on
 * faData, so they rely on an earlier UpdateView. Complete, fill and remove first pass
 * CanSendRequest, whereas the shortcut, chat and megaphone buttons close the popup and lead
 * elsewhere.
 */
#include "features/facilities/facility_attraction_widget.h"
#include "core/game/game_manager.h"
#include "core/locale/number_extensions.h"
#include "core/locale/string_util.h"
#include "core/resources/resource_helper.h"
#include "engine/object/component_type.h"
#include "features/chat/megaphone_widget.h"
#include "features/profile/social_info_widget.h"
#include "features/quests/quest_manager.h"
#include "protocol/avatar.h"
#include "protocol/facility.h"
#include "protocol/list_search.h"
#include "requests/town/facility_attraction_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/penalties.h"
#include "state/data_manager.h"
#include "state/production/facility_data.h"
#include "state/tables/blueprint_storage.h"
#include "ui/framework/popups/question_widget.h"
#include "ui/framework/screen_messages.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/guidance/short_cut_helper.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/screens/currency_shops.h"
#include "world/buildings/facility_manager.h"
#include "world/cached_scene_objects.h"
#include "world/camera/camera_controller.h"

COMPONENT(HelperSlot, UIReuseScrollViewCell, (), (OnClick))
COMPONENT(FacilityAttractionWidget, PopupBaseType1, (),
    (OnClickComplete, OnClickPlayValueFill, OnClickRemove, OnClickShortCut, OnClickChat, OnClickMegaphone))

void HelperSlot::UpdateData(Ref<IReuseCellData> data) {
    cellData = As<HelperCellData>(data);
    auto helper = cellData->AvatarInfo;
    // A helper whose AvatarID is 0 or less gets no head data.
    friendView->SetHead(helper->AvatarID, helper->AvatarID > 0 ? helper->Head : nullptr);
}

void HelperSlot::OnClick() {
    // The ID is copied at the tap because the grid may give this cell other data before the
    // profile is set up.
    UIManager::Instance().ChangeToGUIView<SocialInfoWidget>(
        GUIViewOption::Default, [id = cellData->AvatarInfo->AvatarID](auto profile) { profile->avatarID = id; });
}

// ---- the view

// Returns true if the attraction has ended. The next one may already have replaced it while the screen was opening, but
// the player hasn't accepted that one yet.
bool FacilityAttractionWidget::ShouldClose() const {
    // Asks the manager rather than faData, which may still hold the attraction that has ended.
    auto current = QuestManager::Instance().FacilityAttractionData;
    return !current || current->FacilityAttraction->State != Orvo::FacilityAttractionState::Accepted ||
           current->IsExpired();
}

void FacilityAttractionWidget::UpdateView() {
    faData = QuestManager::Instance().FacilityAttractionData;
    // Null both when there is no attraction and when its FacilityNo isn't among the known
    // facilities. Past the check below, faData is set, which UpdateButtons and ShowHelpers need.
    auto facility = faData ? At(DataManager::Instance().Facilities, faData->FacilityAttraction->FacilityNo) : nullptr;
    if (!facility) return OnClickClose();
    auto& attraction = *faData->FacilityAttraction;
    auto row = facility->FacilityRef;
    descView->text =
        StringUtil::GetUIString("FacilityAttraction_Desc", L10N(row)->ExtName, ToNumberString(attraction.GoalValue));
    countView->Set(attraction.PlayValue, attraction.GoalValue);
    // The fame for the whole goal, whatever PlayValue is.
    fameView->text =
        ToNumberString(BlueprintStorage::GetFacilityAttraction()->FameRewardPerPlay * attraction.GoalValue);
    facilityView->texture = ResourceHelper::GetFieldDecoIconTextureByName(row->BundleNumber, row->Exterior);
    UpdateButtons();
    ShowHelpers();
    timer->StartTimer(attraction.ExpireAt);
}

// The megaphone reaches everybody, so players who can't open the chat can't use it either.
static bool CanUseMegaphone() {
    return !DataManager::Instance().MyAvatar->IsParentControlValue(Orvo::ParentControlMode::ProtectChat) &&
           !Penalties::IsPenaltyBlock(Blueprint::PenaltyLimitActionType::ChatMegaphoneSend);
}

// Once the goal is reached, just Complete shows. Before that, ShowMe always shows. Players below
// the full-open level also get Chat, and the others get Fill, Remove and, if they may use it,
// Megaphone.
void FacilityAttractionWidget::UpdateButtons() {
    int32_t missing = faData->FacilityAttraction->GoalValue - faData->FacilityAttraction->PlayValue;
    bool isShort = missing > 0;
    bool isFullyOpen = DataManager::Instance().MyAvatar->Level >=
                       BlueprintStorage::GetConstantInt(Blueprint::ConstantType::FacilityAttractionFullOpenLevel);
    // The names must match children of the buttons object, because the result of Find is used at
    // once.
    auto show = [&](const char* button, bool shown) { buttons->object->Find(button)->SetActive(shown); };
    show("Complete", !isShort);
    show("ShowMe", isShort);
    show("Chat", isShort && !isFullyOpen);
    for (auto* button : {"Fill", "Remove"}) show(button, isShort && isFullyOpen);
    show("Megaphone", isShort && isFullyOpen && CanUseMegaphone());
    // Priced per missing play: with a goal of 3, 1 play made and a cost of 5, it is 10 crystals.
    // At a reached goal the price is 0 or less, but then the button is hidden.
    fillPrice->Set(TItem::Crystals(BlueprintStorage::GetFacilityAttraction()->CostCrystal * missing));
    // Must follow the show calls, since the layout depends on which buttons are visible.
    buttons->Reposition();
}

void FacilityAttractionWidget::ShowHelpers() {
    auto helpers = OrEmpty(faData->FacilityAttraction->HelperInfoList);
    noHelpers->SetActive(helpers.empty());
    // Cells are rebuilt when the number of helpers changes, so a redraw for another reason, such
    // as a new PlayValue, keeps them.
    if (helpers.size() == gridHelper->Items().size()) return;
    gridHelper->ClearItem();
    for (auto& helper : helpers) gridHelper->AddItem(New<HelperCellData>(helper));
    gridHelper->UpdateAll();
}

// ---- buttons

// Returns false while a request is pending. Also returns false once the attraction has ended, because a screen that is
// still opening doesn't close automatically.
bool FacilityAttractionWidget::CanSendRequest() const { return !faData->IsLocked() && !ShouldClose(); }

void FacilityAttractionWidget::OnClickComplete() {
    if (!CanSendRequest()) return;
    // Closes without waiting for the answer. The request is the same one that the quest panel's
    // reward screen sends.
    OnClickClose();
    NetworkHelper::SendFacilityAttractionClose(faData->FacilityAttraction->FacilityNo);
}

void FacilityAttractionWidget::OnClickPlayValueFill() {
    if (!CanSendRequest()) return;
    // Checks the price that UpdateButtons set last. A player who can't pay is sent to the shop and
    // no request goes out.
    if (!fillPrice->CanPay()) return Screens::ShowDiamondShopWidget();
    NetworkHelper::SendFacilityAttractionPlayValueFill(faData->FacilityAttraction->FacilityNo);
}

void FacilityAttractionWidget::OnClickRemove() {
    if (!CanSendRequest()) return;
    // The request is in the callback, so the tap alone removes nothing.
    QuestionWidget::AskToDestroy(object, StringUtil::GetUIString("Attraction_ConfirmToDelete"), [SELF] {
        OnClickClose();
        NetworkHelper::SendFacilityAttractionRemove(faData->FacilityAttraction->FacilityNo);
    });
}

// Indoors, an arrow points to the way out. Outdoors, the camera turns to the facility if it has a
// controller here. Otherwise the player is guided to the town that the facility's data names, and
// an unknown facility leaves just the closed popup.
void FacilityAttractionWidget::OnClickShortCut() {
    OnClickClose();
    if (!DataManager::Instance().IsOutdoor())
        ShortCutHelper::ShowArrowAtWarp(/*dryRun=*/false);
    else if (auto ctrl = FacilityManager::Instance().Ctrls.GetOrNull(faData->FacilityAttraction->FacilityNo))
        GameManager->Scene->CameraController->SetLookAtTarget(ctrl->GetSceneObject());
    else if (auto elsewhere = At(DataManager::Instance().Facilities, faData->FacilityAttraction->FacilityNo))
        ShortCutHelper::UiMultiTown(elsewhere->TownRefID, /*dryRun=*/false);
}

void FacilityAttractionWidget::OnClickChat() {
    OnClickClose();
    // The screen and its handler are given as strings, so a rename there must be repeated here.
    TellScreen("Main HUD Widget", "OnClickChatting");
}

void FacilityAttractionWidget::OnClickMegaphone() {
    OnClickClose();
    UIManager::Instance().DeselectObject();
    WidgetManager::Instance().Show<MegaphoneWidget>();
}
