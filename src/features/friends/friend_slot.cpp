/*
 * Fills one cell of the friend lists. UpdateData() chooses one of three views: the NPC town, a
 * blocked player, or a friend with portrait, fame and requests for help. The data comes from
 * either of two kinds of items, which the UpdateFriendView() template treats alike, with GradeOf()
 * covering their difference. Taps are passed on to the FriendWidget around the cell.
 */
#include "features/friends/friend_slot.h"
#include "core/config/game_config.h"
#include "core/resources/resource_helper.h"
#include "engine/object/component_type.h"
#include "engine/ui/grid_layout.h"
#include "features/friends/friend_widget.h"
#include "foundation/flags.h"
#include "protocol/achievement.h"
#include "protocol/dweller.h"
#include "protocol/friend.h"
#include "protocol/table.h"
#include "state/data_manager.h"
#include "state/town/town_data.h"
#include "state/town/visiting.h"
#include "ui/framework/labels/player_facts.h"

COMPONENT(FriendSlot, UIReuseScrollViewCell, (), (OnClickInfo, OnClickVisit))

int64_t FriendCellData::AvatarId() const { return FreindData ? FreindData->AvatarId : helpData->AvatarId; }
// One of the two items has to be set: without FreindData, helpData is used unchecked.
int16_t FriendCellData::LevelPoint() const { return FreindData ? FreindData->LevelPoint : helpData->LevelPoint; }

// There is no point in visiting the town the player is already in.
static bool CanVisitTown(int64_t townID) { return DataManager::Instance().Town->ID != townID && Visiting::MayTravel(); }

// Cells are reused while scrolling, so all three views are switched here, including those that the
// previous data left visible.
void FriendSlot::UpdateData(Ref<IReuseCellData> data) {
    cellData = As<FriendCellData>(data);
    int64_t avatarID = cellData->AvatarId();
    bool isNpcTown = avatarID == GameConfig::Contents::NpcTownID;
    // The NPC town is tested first and can't appear as blocked.
    bool isBlocked = !isNpcTown && DataManager::Instance().IsBlockUser(avatarID);
    npcTown->SetActive(isNpcTown);
    blockView->SetActive(isBlocked);
    friendView->SetActive(!isNpcTown && !isBlocked);
    if (isNpcTown) return UpdateNpcTownView();
    if (isBlocked) return UpdateBlockUserView();
    if (cellData->FreindData)
        UpdateFriendView(*cellData->FreindData);
    else
        UpdateFriendView(*cellData->helpData);
    zzz->SetActive(IsDormant());
}

void FriendSlot::UpdateNpcTownView() {
    constexpr int32_t Zodu = 2007;
    auto owner = Row<Blueprint::Npc>(Zodu);
    npcPortrait->SetPicture(ResourceHelper::GetNpcIconTexture(owner->Name));
    npcPortrait->SetLevel(NpcTownLevel);
    // The picture is looked up by the row's own name, the label by its translation.
    npcName->text = L10N(owner)->ExtName;
    visitNpcs->enableButton = CanVisitTown(GameConfig::Contents::NpcTownID);
}

void FriendSlot::UpdateBlockUserView() {
    blockedName->text = cellData->FreindData ? cellData->FreindData->Nickname : cellData->helpData->Nickname;
    blockedLevel->text = std::to_string(cellData->LevelPoint());
}

// Ordinary friends have no grade. This overload lets the template below serve both kinds of items.
static int GradeOf(const Orvo::FriendPaperItem&) { return 0; }
static int GradeOf(const Orvo::FriendNeedHelpPaperItem& item) {
    return HasAny(item.State, Orvo::FriendState::SpecialtyMakerHand) ? item.SpecialtyGrade : 0;
}

template<class Item> void FriendSlot::UpdateFriendView(const Item& item) {
    using enum Orvo::FriendState;
    userNameLabel->text = item.Nickname;
    portrait->SetHead(item.AvatarId, item.Head);
    portrait->SetLevel(item.LevelPoint);
    // Has to come before the fame icons, which are left out if this has made the grade visible.
    UpdateSpecialtyGrade(GradeOf(item));
    // If a friend needs a hand with a specialty, its grade is shown instead of their fame.
    FameGrades::ShowIcons(fameIcons, spGrade->ActiveSelf() ? 0 : item.FameRef, "_30");
    help->Find("1")->SetActive(HasAny(item.State, BoatHelp));
    help->Find("2")->SetActive(HasAny(item.State, RaftHelp));
    help->Find("3")->SetActive(HasAny(item.State, SpecialtyMakerHand));
    // Closes the gaps left by the hidden icons.
    help->Get<GridLayout>()->Reposition();
    visit->enableButton = CanVisitTown(item.AvatarId);
}

bool FriendSlot::IsDormant() const {
    // Items from the help list have no FreindData and so don't count as dormant.
    return cellData->DormantSign && cellData->FreindData && EngineUtil::IsRarely(cellData->FreindData->LoginAt);
}

void FriendSlot::UpdateSpecialtyGrade(int grade) {
    spGrade->SetActive(grade > 0);
    // The grade 2 lights the stars 0 and 1 and hides the rest.
    for (int shown = 0; auto& star : spGrade->Children()) star->SetActive(shown++ < grade);
    spGrade->Get<GridLayout>()->Reposition();
}

void FriendSlot::OnClickInfo() {
    // Outside a FriendWidget there is no screen to tell, and the tap does nothing.
    if (auto screen = object->GetInParents<FriendWidget>()) screen->OnClickInfo(object);
}

void FriendSlot::OnClickVisit() {
    if (auto screen = object->GetInParents<FriendWidget>()) screen->OnClickVisit(object);
}
