/*
 * Shows the tries left on each update and runs the offer to buy one. Update refreshes the token
 * before reading it. Open sets the offer's price and message once, while the countdown and the
 * price's visibility follow in Update as long as the offer is open.
 */
#include "features/guild/puzzle/puzzle_tokens.h"
#include "core/game/server_clock.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "features/guild/puzzle/puzzle_widget.h"
#include "foundation/text/format.h"
#include "protocol/guild_puzzle.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/guild/guild_data.h"
#include "ui/states/screens/currency_shops.h"

COMPONENT(PuzzleTokens, Component, (), (Hide, OnClickTryCount, OnClickTokenAddNow))

static bool IsPuzzleComplete() {
    auto puzzle = DataManager::Instance().MyAvatar->GuildPuzzle;
    return puzzle && puzzle->PuzzleState == Orvo::GuildPuzzleState::Completed;
}

void PuzzleTokens::Update() {
    auto me = DataManager::Instance().MyAvatar;
    me->UpdatePuzzleToken();
    auto token = me->GuildPuzzleToken;
    int most = GuildData::GetGuildConstantInt(GuildData::Key::GuildPuzzleTokenCountMax);
    // Without a token, or once the puzzle is complete, the tries read as full. With a maximum of
    // 5, 3 tokens show 3/5, and 6 would show 5/5.
    bool isFull = !token || IsPuzzleComplete() || token->TokenCount >= most;
    number->text = Format("{0}/{1}", isFull ? most : int(token->TokenCount), most);
    if (!IsOpen()) return;
    price->SetActive(!isFull);
    TimeSpan period = Minutes(GuildData::GetGuildConstantInt(GuildData::Key::GuildPuzzleTokenCoolTimeMinute));
    // The next try is due one period after the last update: with a period of 30 minutes and an
    // update 10 minutes ago, 20 remain. If isFull is false, the token exists, so it can be read
    // here.
    timer->text = isFull
                      ? StringUtil::GetUIString("Puzzle_TokensFull")
                      : StringUtil::GetUIString("Puzzle_NextToken",
                            StringUtil::GetFullTimeSpanString(token->TokenLastUpdateAt + period - ServerClock->Now()));
}

void PuzzleTokens::Open(bool isNeeded) {
    offer->SetActive(true);
    price->Set(TItem::Crystals(GuildData::GetGuildConstantInt(GuildData::Key::GuildPuzzleTokenCostCrystal)));
    message->text =
        isNeeded ? StringUtil::GetUIString("CrystalPayment_PuzzleToken")
                 : StringUtil::GetUIString("Puzzle_Tooltip_Count_Desc2",
                       std::to_string(GuildData::GetGuildConstantInt(GuildData::Key::GuildPuzzleTokenCoolTimeMinute)),
                       std::to_string(GuildData::GetGuildConstantInt(GuildData::Key::GuildPuzzleTokenCountMax)));
}

void PuzzleTokens::Hide() { offer->SetActive(false); }

void PuzzleTokens::OnClickTokenAddNow() {
    // Read before Hide, because the price view lies inside the offer that Hide deactivates.
    bool canPay = price->CanPay();
    Hide();
    if (canPay)
        object->GetInParents<PuzzleWidget>()->BuyToken();
    else
        Screens::ShowDiamondShopWidget();
}
