#pragma once
#include "features/guild/puzzle/drag_drop_puzzle_item_slot.h"
#include "features/guild/puzzle/puzzle_block.h"
#include "features/guild/puzzle/puzzle_board_view.h"
#include "features/guild/puzzle/puzzle_tokens.h"
#include "state/lockable_base.h"
#include "ui/framework/effects/t_wait_panel.h"
#include "ui/framework/lists/scroll_grid.h"
#include "ui/framework/pictures/guild_emblem_view.h"
#include "ui/framework/pictures/portrait_view.h"
#include "ui/framework/popups/popup_base_type1.h"

// The picture that the members of a guild fill together, block by block. Nobody sees it beforehand: they only know how
// many cells it has of each colour. A block takes a try and, when it fits, a good of its kind.
class PuzzleWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Puzzle Widget";

    // After a change. isMine: of the player's, else he keeps what he has in hand. isPopupAddToken: he has bought a try for
    // the block that waits.
    void UpdatePuzzleInfo(bool isMine, bool isPopupAddToken);
    void SetOtherUserBlock(int64_t otherId, int blockNo); // names who has placed it
    bool PutBlockAt(Vec3 place);                          // false: no empty cell is there or behind
    void BuyToken();

    void OnItemOnPuzzle(DragDropPuzzleItemSlot::Drop drop);
    void OnDragReleaseItemSlot() {}
    void OnClickJoin();
    void OnClickSelectOK();
    void OnClickSelectCancel() { block->Hide(); }
    void OnClickReward();
    void OnNavigateBack() override;

protected:
    void OnSetupView() override { waitPanel->Bind(requests->Lock.AsStream()); }
    void OnUpdateView() override;
    void OnBeginShrink() override { block->Hide(); }

private:
    bool HasJoined() const;
    bool IsComplete() const;
    void ShowColors();
    void ShowItems();
    void ShowMembers();
    void ShowReward();
    void SendBlock();
    void OnRewarded();
    Routine HideNameSoon();

    Ref<Orvo::GuildPuzzle> guildPuzzle; // null: the player hasn't joined the present one
    Ref<Blueprint::GuildPuzzle> puzzleRef;
    int triedCell = 0; // where the last block was put; `fail` marks it when the block was wrong
    int myRewardExp = 0;
    Ptr<Running> hidingName;

    Child<PuzzleBoardView> board{"Child/Board"};
    Child<SceneObject> cover{"Child/Board/Ready"}, fail{"Child/Board/Fail"}, placedBy{"Child/PlacedBy"};
    Child<TextLabel> placedByName{"Child/PlacedBy/Label"};
    Child<PuzzleBlock> block{"Child/Block"};
    Child<ScrollGrid> colors{"Child/Colors"}, items{"Child/Items"}, members{"Child/Ongoing/Members"};
    Child<PuzzleTokens> tokens{"Child/Tokens"};
    Child<SceneObject> ready{"Child/Ready"}, joinButton{"Child/Ready/Join"}, ongoing{"Child/Ongoing"};
    Child<SceneObject> rewardButton{"Child/Ongoing/Reward"};
    Child<TextLabel> rewardText{"Child/Ongoing/Reward/Label"}, rewardExp{"Child/Ongoing/Exp"};
    Child<GuildEmblemView> emblem{"Child/Ongoing/Emblem"};
    Child<TWaitPanel> waitPanel{"Child/WaitPanel"};
};

// A member who takes part, with the blocks that he has placed.
class PuzzleUserSlot final : public Component {
public:
    void UpdateView(const Orvo::GuildPuzzleMember& member);
    void OnClickPuzzleUserInfo();

private:
    int64_t memberId = 0;
    Child<PortraitView> portrait{"User"};
    Child<TextLabel> userName{"Name"}, point{"Point"};
};
