/*
 * Runs the guild puzzle from joining through placing blocks to collecting the reward.
 * UpdatePuzzleInfo takes the puzzle from MyAvatar and redraws the screen; the other methods rely
 * on the guildPuzzle and puzzleRef that it sets. A dropped block is at first only shown on a cell.
 * OnClickSelectOK then checks tries and goods, and SendBlock sends it. Joining, sending and
 * collecting share one request lock, while buying a try uses the Refill lock.
 */
#include "features/guild/puzzle/puzzle_widget.h"
#include "core/locale/number_extensions.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "engine/ui/ui_root.h"
#include "features/guild/puzzle/puzzle_colors.h"
#include "features/guild/puzzle/puzzle_item_slot.h"
#include "features/rewards/magnets/badge_magnets.h"
#include "foundation/text/format.h"
#include "net/net_message_context.h"
#include "protocol/factory.h"
#include "protocol/guild.h"
#include "protocol/guild_puzzle.h"
#include "protocol/lookup.h"
#include "requests/guild/guild_puzzle_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/guild/guild_data.h"
#include "state/lock_storage.h"
#include "ui/framework/gui_util.h"
#include "ui/framework/tooltips/text_tooltips.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/screens/avatar_info.h"

COMPONENT(PuzzleWidget, PopupBaseType1, (),
    (OnItemOnPuzzle, OnDragReleaseItemSlot, OnClickJoin, OnClickSelectOK, OnClickSelectCancel, OnClickReward))
COMPONENT(PuzzleUserSlot, Component, (), (OnClickPuzzleUserInfo))

bool PuzzleWidget::HasJoined() const { return guildPuzzle && DataManager::Instance().MyAvatar->GuildPuzzleToken; }

bool PuzzleWidget::IsComplete() const {
    return guildPuzzle && guildPuzzle->PuzzleState == Orvo::GuildPuzzleState::Completed;
}

// ---- the view

void PuzzleWidget::OnSetupView() {
    waitPanel->Bind(requests->Lock.AsStream());
    waitPanel->Bind(LockStorage->Refill->Lock.AsStream()); // the player is buying a try
}

void PuzzleWidget::OnUpdateView() {
    tokens->Hide();
    fail->SetActive(false);
    placedBy->SetActive(false);
    UpdatePuzzleInfo(/*isMine=*/true, /*isPopupAddToken=*/false);
}

// The order matters. guildPuzzle and puzzleRef come first, because HasJoined and the Show methods
// read them. The board must be drawn before the IsEmpty checks below, which look at its images. If
// the board has lost its cells, IsEmpty returns false, so a waiting block and the fail mark are
// hidden too.
void PuzzleWidget::UpdatePuzzleInfo(bool isMine, bool isPopupAddToken) {
    guildPuzzle = DataManager::Instance().MyAvatar->GuildPuzzle;
    puzzleRef = guildPuzzle ? Row<Blueprint::GuildPuzzle>(guildPuzzle->PuzzleRef) : nullptr;
    board->Show(guildPuzzle, puzzleRef);
    cover->SetActive(!HasJoined());
    ShowColors();
    ShowMembersOrJoinButton();
    ShowReward();
    if (isMine) ShowItems();
    if (isMine && !isPopupAddToken) block->Hide();
    // Another member may have filled the cell before the player confirmed.
    if (block->IsShown() && !board->IsEmpty(block->cell)) block->Hide();
    if (fail->ActiveSelf() && !board->IsEmpty(triedCell)) fail->SetActive(false);
}

static std::vector<Ref<Blueprint::GuildPuzzleBlock>> BlockKinds(bool withJoker) {
    std::vector<Ref<Blueprint::GuildPuzzleBlock>> kinds;
    for (auto [id, row] : Table<Blueprint::GuildPuzzleBlock>())
        if (withJoker || !row->Joker) kinds.push_back(row);
    return kinds;
}

// Returns the reward bonus as a percentage. The rarer a colour is in the picture, the higher the bonus.
static int BonusFor(int cellsOfColor) {
    // Looks for a bracket that covers the number of cells; the rows have to come in ascending
    // order of BlockCount for the closest one to be found. With brackets of 5 cells for 30% and 10
    // cells for 20%, a colour with 7 cells gets 20%. A colour with no cells, or more than the
    // largest bracket covers, gets 0.
    auto bracket =
        FindRow<Blueprint::GuildPuzzleRewardBonus>([=](auto& row) { return row.BlockCount >= cellsOfColor; });
    return bracket && cellsOfColor > 0 ? bracket->RewardBonus : 0;
}

static std::string RewardOfBlock(const Blueprint::GuildPuzzle& puzzle, int cellsOfColor) {
    int bonus = BonusFor(cellsOfColor);
    // The division drops the fraction: a reward of 25 with a bonus of 30 gives 25 + 750 / 100 =
    // 32.
    auto with = [bonus](int reward) { return ToNumberString(reward + reward * bonus / 100); };
    return StringUtil::GetUIString(
        "Puzzle_BlockReward", with(puzzle.CoinReward), with(puzzle.ExpReward), std::to_string(bonus));
}

void PuzzleWidget::ShowColors() {
    auto cells = puzzleRef ? PuzzleColors::Of(*puzzleRef) : std::vector<int>();
    // guildPuzzle needs no null check here: there are cells to ask about only if puzzleRef is set,
    // and that requires guildPuzzle.
    auto isFilled = [&](int cell) {
        return IsComplete() || std::ranges::count(OrEmpty(guildPuzzle->BlockNoList), int16_t(cell));
    };
    colors->Fill(BlockKinds(/*withJoker=*/false), [&](Ptr<SceneObject> slot, auto& kind) {
        int total = 0, matched = 0;
        for (int cell = 1; cell <= int(cells.size()); ++cell) {
            bool isOfColor = cells[size_t(cell - 1)] == kind->ID;
            // Each bool adds 0 or 1. With the colours 4, 2, 4 and only cell 1 filled, kind 4 ends
            // with 1 matched of 2.
            total += isOfColor;
            matched += isOfColor && isFilled(cell);
        }
        slot->Find("Color")->Get<SpriteView>()->spriteName = PuzzleColors::SpriteOf(kind->ID);
        slot->Find("Label")->Get<TextLabel>()->text = HasJoined() ? Format("{0}/{1}", matched, total) : "??";
        // The captures are copies, because a press comes after this method and its locals are
        // gone.
        slot->Get<TouchEvents>()->onPress = [slot, row = puzzleRef, total] {
            if (row)
                WidgetManager::Instance().Show<TooltipMessage>()->UpdateViewByText(RewardOfBlock(*row, total), slot, 2);
        };
    });
}

void PuzzleWidget::ShowItems() {
    bool isLocked = !HasJoined() || IsComplete();
    items->Fill(BlockKinds(/*withJoker=*/true),
        [=](Ptr<SceneObject> slot, auto& kind) { slot->Get<PuzzleItemSlot>()->UpdateView(kind, isLocked); });
}

void PuzzleWidget::ShowMembersOrJoinButton() {
    ready->SetActive(!HasJoined());
    ongoing->SetActive(HasJoined());
    joinButton->SetActive(GuildData::Mine()->HasJoinGuild());
    auto takingPart = guildPuzzle ? OrEmpty(guildPuzzle->MemberList) : New<List<Ref<Orvo::GuildPuzzleMember>>>();
    members->Fill(
        takingPart, [](Ptr<SceneObject> slot, auto& member) { slot->Get<PuzzleUserSlot>()->UpdateView(*member); });
}

// blockNo must be a cell of the board as now shown, because PlaceOf uses it as an index. A member
// missing from the guild data gets an empty name.
void PuzzleWidget::SetOtherUserBlock(int64_t otherId, int blockNo) {
    auto member = GuildData::Mine()->GetMember(otherId);
    placedByName->text = member ? std::string(member->Nickname) : "";
    placedBy->SetActive(true);
    constexpr float above = 40;
    placedBy->SetWorldPosition(board->PlaceOf(blockNo) + Vec3{0, above, 0});
    // The routine of an earlier name would hide this one too soon: if the second name came after
    // 1.5 seconds, it would vanish 0.5 seconds later.
    if (hidingName) hidingName->Stop();
    hidingName = StartRoutine(HideNameSoon());
}

Routine PuzzleWidget::HideNameSoon() {
    YIELD(WaitForSeconds(2));
    placedBy->SetActive(false);
}

// Goes back one layer at a time: first the offer, then the unconfirmed block, and only then the
// screen.
void PuzzleWidget::OnNavigateBack() {
    if (tokens->IsOpen())
        tokens->Hide();
    else if (block->IsShown())
        block->Hide();
    else
        OnClickClose();
}

void PuzzleWidget::OnClickJoin() {
    if (requests->TryLock()) NetworkHelper::SendGuildPuzzleJoin(GuildData::Mine()->Id())->Unlock(requests);
}

// ---- a block

bool PuzzleWidget::PutBlockAt(Vec3 place) {
    int cell = board->CellFor(place);
    if (cell == 0) return false;
    block->PutOn(cell, board->PlaceOf(cell));
    return true;
}

// Drops are reported as UI screen points, but the board compares world positions, so the point is
// converted by way of screen pixels.
static Vec3 UIToWorld(Vec3 pointOfUI) {
    Vec2 pixel = GUIUtil::UIScreenPointToScreen(Vec2{pointOfUI.x, pointOfUI.y});
    return WidgetManager::Instance().GetUIRoot()->ToWorld(pixel);
}

void PuzzleWidget::OnItemOnPuzzle(DragDropPuzzleItemSlot::Drop drop) {
    if (!HasJoined() || IsComplete()) return;
    fail->SetActive(false);
    placedBy->SetActive(false);
    block->Show(int(drop.blockRef));
    if (!PutBlockAt(UIToWorld(drop.position))) block->Hide();
}

void PuzzleWidget::OnClickSelectOK() {
    auto& me = *DataManager::Instance().MyAvatar;
    me.UpdatePuzzleToken();
    // HasJoined also makes sure that the token exists, so this check has to come before TokenCount
    // is read.
    if (!HasJoined() || requests->IsLocked()) return;
    // The block stays shown behind the offer, so BuyToken can pass on that one is waiting, and the
    // player can confirm it after the purchase.
    if (me.GuildPuzzleToken->TokenCount < 1) return tokens->Open(/*isNeeded=*/true);
    auto one = New<Orvo::MaterialItem>();
    one->ItemRef = Row<Blueprint::GuildPuzzleBlock>(block->blockRef)->StuffID;
    one->Count = 1;
    if (TItem{TItemType::Stuff, one->ItemRef, 1}.PlayerHasEnough()) return SendBlock();
    WidgetManager::Instance().CrystalPayment(one, [SELF] { SendBlock(); });
}

static void AlertIfRefused(std::string result) { // called even if the player has closed the screen
    if (result == "BlockMismatched") WidgetManager::Instance().Alert(AlertMessageType::Info, "Puzzle_Block_Fail");
    if (result == "AlreadyBlockAdd") WidgetManager::Instance().Alert(AlertMessageType::Info, "Alert_AlreadySoldOut");
}

void PuzzleWidget::SendBlock() {
    // Checked again because this may run only after the crystal payment, when the block may have
    // been hidden or another request may hold the lock.
    if (!guildPuzzle || !block->IsShown() || !requests->TryLock()) return;
    // The cell and the position are saved now, because the block is hidden below, before the reply
    // can tell whether to show the fail mark there.
    triedCell = block->cell;
    fail->SetWorldPosition(block->object->WorldPosition());
    Vec2 from = GUIUtil::UIWorldToUIScreenPoint(block->object->WorldPosition());
    NetworkHelper::SendGuildPuzzleBlockAdd(
        GuildData::Mine()->Id(), guildPuzzle->PuzzleNo, int16_t(block->cell), block->blockRef, from)
        ->Unlock(requests)
        ->Then(object, [SELF](std::string result) { fail->SetActive(result == "BlockMismatched"); })
        ->Then(AlertIfRefused);
    block->Hide();
}

void PuzzleWidget::BuyToken() {
    auto purchase = LockStorage->Refill; // stays locked if the player closes the screen and opens it again
    if (purchase->TryLock()) NetworkHelper::SendAvatarGuildPuzzleTokenAdd(block->IsShown())->Unlock(purchase);
}

// ---- the picture is complete

void PuzzleWidget::ShowReward() {
    // Beyond this line guildPuzzle is set, because HasJoined requires it. Otherwise the reward's
    // parts keep their last state.
    if (!HasJoined() || !puzzleRef) return;
    auto mine = FindBy(guildPuzzle->MemberList, &Orvo::GuildPuzzleMember::MemberId, DataManager::Instance().MyAvatarID);
    // The reward grows with the player's own blocks: 20 per block and 3 blocks make 60. A player
    // who isn't on the member list gets 0, and with it the closing text instead of the collecting
    // one.
    myRewardExp = mine ? puzzleRef->GuildExpComplete * mine->MemberBlockCount : 0;
    rewardText->text = StringUtil::GetUIString(myRewardExp < 1 ? "Puzzle_Reward_Close" : "Puzzle_Collect_Reward");
    rewardButton->SetActive(IsComplete());
    rewardExp->text = std::to_string(myRewardExp);
    emblem->UpdateView(GuildData::Mine()->Guild->Emblem);
}

void PuzzleWidget::OnClickReward() {
    if (!IsComplete() || !requests->TryLock()) return;
    // Leaving the puzzle is what collects the reward. If the puzzle has expired, the screen closes
    // without the reward's animation.
    NetworkHelper::SendGuildPuzzleLeave(guildPuzzle->PuzzleNo, GuildData::Mine()->Id())
        ->Unlock(requests)
        ->OnSuccess(object, [SELF] { OnRewardCollected(); })
        ->OnCatch("ExpiredPuzzleNo", object, [] { UIManager::Instance().ChangeToBasicState(); });
}

// The magnet starts from rewardButton, so it is spawned before the state change leaves this
// screen. It shows the amount that ShowReward last worked out.
void PuzzleWidget::OnRewardCollected() {
    auto magnet = Magnet::Spawn<MagnetEmblem>(rewardButton);
    magnet->SetEmblem(GuildData::Mine()->Guild->Emblem);
    magnet->SetValue("+" + ToNumberString(myRewardExp));
    UIManager::Instance().ChangeToBasicState();
}

// ---- a member

void PuzzleUserSlot::UpdateView(const Orvo::GuildPuzzleMember& member) {
    memberId = member.MemberId;
    auto known = GuildData::Mine()->GetMember(memberId);
    // The portrait and the count come from the puzzle's own record, but the name comes from the
    // guild data, which may lack this member; the name is then empty.
    portrait->SetHead(memberId, member.MemberHead);
    userName->text = known ? std::string(known->Nickname) : "";
    point->text = ToNumberString(member.MemberBlockCount);
}

void PuzzleUserSlot::OnClickPuzzleUserInfo() {
    if (!IsMe(memberId)) Screens::ShowAvatarInfo(memberId);
}
