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

// The picture that the members of a guild fill together, block by block. It is hidden at first: players only know how
// many cells of each colour it has. Placing a block uses up a try. If its colour fits, it also costs an item that
// depends on the kind of block.
class PuzzleWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Puzzle Widget";

    // Call this after the puzzle changes. If the player changed it (isMine), hides the block that they are placing,
    // unless they have only bought a try for that block (isPopupAddToken).
    void UpdatePuzzleInfo(bool isMine, bool isPopupAddToken);
    void SetOtherUserBlock(int64_t otherId, int blockNo); // shows the name of the member who placed the block
    bool PutBlockAt(Vec3 place);                          // false: there is no empty cell for the block
    void BuyToken();

    void OnItemOnPuzzle(DragDropPuzzleItemSlot::Drop drop);
    void OnDragReleaseItemSlot() {}
    void OnClickJoin();
    void OnClickSelectOK();
    void OnClickSelectCancel() { block->Hide(); }
    void OnClickReward();
    void OnNavigateBack() override;

protected:
    void OnSetupView() override;
    void OnUpdateView() override;
    void OnBeginShrink() override { block->Hide(); }

private:
    bool HasJoined() const;
    bool IsComplete() const;
    void ShowColors();
    void ShowItems();
    void ShowMembersOrJoinButton();
    void ShowReward();
    void SendBlock();
    void OnRewardCollected();
    Routine HideNameSoon();

    Ref<Orvo::GuildPuzzle> guildPuzzle; // null: the player hasn't joined the current puzzle
    Ref<Blueprint::GuildPuzzle> puzzleRef;
    int triedCell = 0; // where the last block was placed; `fail` marks it if the colour was wrong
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

// A participating member, and how many blocks they have placed.
class PuzzleUserSlot final : public Component {
public:
    void UpdateView(const Orvo::GuildPuzzleMember& member);
    void OnClickPuzzleUserInfo();

private:
    int64_t memberId = 0;
    Child<PortraitView> portrait{"User"};
    Child<TextLabel> userName{"Name"}, point{"Point"};
};
