/*
 * Shows a ranking of players, by fame or by category, and the look of the player selected in it.
 * SelectRanking and the category tabs set which ranking is meant, SendRankingReqest gets it from
 * the cache or the server, and SetRankingView draws it and selects a row. Each selection goes
 * through Choose, which shows what is known at once and requests the player's look if it isn't in
 * `rankers` yet. That map is shared by all rankings shown here, so a look fetched for one serves
 * the others too.
 */
#include "features/rankings/player_ranking_view.h"
#include "core/locale/number_extensions.h"
#include "core/locale/string_util.h"
#include "core/resources/resource_helper.h"
#include "engine/object/component_type.h"
#include "features/rankings/fame_reward_info_widget.h"
#include "features/rankings/ranking_reward_widget.h"
#include "features/rankings/ranking_widget.h"
#include "jobs/session/scene_helper.h"
#include "net/net_message_context.h"
#include "protocol/achievement.h"
#include "protocol/ranking.h"
#include "protocol/table.h"
#include "requests/social/ranking_requests.h"
#include "state/avatar/character_appearence_data.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/social/ranking_list_data.h"
#include "state/tables/blueprint_storage.h"
#include "state/town/resident_data.h"
#include "state/town/town_data.h"
#include "state/town/visiting.h"
#include "ui/framework/previews/look_views.h"
#include "ui/framework/tooltips/text_tooltips.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"

COMPONENT(PlayerRankingView, Component, (),
    (OnClickCategoryTab, OnClickMySlot, OnClickAvatarInfo, OnClickFameInfo, OnClickShowTooltipUp,
        OnClickShowTooltipDown))

namespace {
struct RankingKind {
    Blueprint::RankingCategory category;
    const char* description;
};
constexpr RankingKind rankingKinds[] = { // in the order of the tabs
    {Blueprint::RankingCategory::TownVisitor, "Ranking_DescVisitor"},
    {Blueprint::RankingCategory::RaftPoint, "Ranking_DescRaft"},
    {Blueprint::RankingCategory::PondFishing, "Ranking_DescPondFish"},
    {Blueprint::RankingCategory::LemurScore, "Ranking_DescLemurScore"}};
}

Ptr<RankingWidget> PlayerRankingView::Screen() const { return object->GetInParents<RankingWidget>(); }

// Fame isn't one of the ranking categories, so its icon is chosen separately.
std::string PlayerRankingView::PointIcon() const {
    return isFame ? RankingIcons::Fame : RankingIcons::Of(rankCategory);
}

// ---- selecting a ranking

void PlayerRankingView::SelectRanking(UIRankingTab tab) {
    isFame = tab == UIRankingTab::Fame;
    // The fame tab also ends up with Daily here. Code that handles the daily ranking therefore has
    // to check isFame first, as SetRankingView and ShowPeriodInfo do.
    rankPeriod = tab == UIRankingTab::TotalRanking ? Blueprint::RankingPeriod::All : Blueprint::RankingPeriod::Daily;
    categories->SetActive(!isFame);
    fameView->SetActive(isFame);
    SendRankingReqest();
}

void PlayerRankingView::OnClickCategoryTab() {
    // The tab's index is used directly, so rankingKinds has to keep the order of the tabs and have
    // an entry for each.
    rankCategory = rankingKinds[categoryTabs->Current()].category;
    SendRankingReqest();
}

// With `renews` the request is sent even if the ranking is cached. This is needed when a turn
// closes, because the cached ranking is then the one of the old turn.
void PlayerRankingView::SendRankingReqest(bool renews) {
    constexpr int FameQuestions = 2, RankingQuestions = 1;
    auto& rankings = *DataManager::Instance().Ranking;
    Screen()->SetFAQLink(isFame ? FameQuestions : RankingQuestions);
    bool isAtHand =
        isFame ? rankings.IsCachedFameRankingData() : rankings.IsCachedRankingData(rankCategory, rankPeriod);
    if (isAtHand && !renews) return SetRankingView();
    auto request =
        isFame ? NetworkHelper::SendFameRankingRecord() : NetworkHelper::SendRankingRecord(rankPeriod, rankCategory);
    Screen()->LockScreenDuring(request)->Then(object, [SELF] { SetRankingView(); });
}

// Reads the ranking from the shared data for the current selection, whether it was cached or has
// just arrived. The previous selection is dropped, and the player's own row is selected, or the
// first row if the player isn't listed.
void PlayerRankingView::SetRankingView() {
    auto& rankings = *DataManager::Instance().Ranking;
    ranking = isFame ? PlayerRanking::Of(rankings.fameRankingData)
                     : PlayerRanking::Of(rankings.GetRankingData(rankCategory, rankPeriod));
    if (!isFame && rankPeriod == Blueprint::RankingPeriod::Daily) dailyTurnClosesAt = ranking.closesAt;
    // The players are sorted by rank, so the first one is the top ranker, whose look comes with
    // the ranking. Storing it here saves a request when that row is selected.
    if (ranking.topRanker && !ranking.players.empty()) rankers[ranking.players.front().AvatarId] = *ranking.topRanker;
    if (isFame) UpdateMyFameInfo();
    ShowPeriodInfo();

    int own = ranking.IndexOf(DataManager::Instance().MyAvatarID);
    // Cleared before the list is filled, so that no row is marked on account of the previous
    // ranking.
    selected = {};
    ShowList();
    pinnedRow->SetOwnRow(own);
    pinnedRow->ScrollToOwnRow();
    userInfo->SetActive(!ranking.players.empty());
    // An index of -1 becomes 0, the top row. OnClickSlot may still refuse the row if that player
    // no longer exists.
    if (!ranking.players.empty()) OnClickSlot(std::max(own, 0));
}

void PlayerRankingView::ShowList() {
    // Reads `selected` whenever a cell is filled, so refreshing the list is enough to move the
    // mark to another row.
    auto show = [SELF](Ptr<SceneObject> cell, const RankedPlayer& player) {
        cell->Get<RankingSlot>()->UpdateData(player, PointIcon(), player.AvatarId == selected.AvatarId);
        // Keeps the player's ID rather than the row, and looks up the row at the click. If the
        // player isn't in the current ranking, the index is -1 and OnClickSlot ignores it.
        cell->Get<PushButton>()->onClick = [SELF, id = player.AvatarId] { OnClickSlot(ranking.IndexOf(id)); };
    };
    list->Fill(ranking.players, show);
    if (ranking.mine) mySlot->UpdateData(*ranking.mine, PointIcon(), ranking.mine->AvatarId == selected.AvatarId);
}

void PlayerRankingView::ShowPeriodInfo() {
    // The result is used only for category rankings, and without a check, so rankCategory has to
    // be listed in rankingKinds.
    auto kind = std::ranges::find(rankingKinds, rankCategory, &RankingKind::category);
    bool isDaily = !isFame && rankPeriod == Blueprint::RankingPeriod::Daily;
    Screen()->ShowPeriodInfo({
        .text = StringUtil::GetUIString(isFame ? "FameRanking_Desc" : kind->description),
        .icon = PointIcon(),
        .closesAt = isFame || isDaily ? ranking.closesAt : DateTime(),
        .onClosed = [SELF] { SendRankingReqest(/*renews=*/true); },
        .hasPrizes = isDaily,
    });
}

// The rewards are taken from the server's own record, because PlayerRanking doesn't carry them.
// They are null if that ranking isn't known, and a rank of 0 means that the player has none.
void PlayerRankingView::FillRewardPopup(RankingRewardWidget& prizes) const {
    auto known = DataManager::Instance().Ranking->GetRankingData(rankCategory, rankPeriod);
    prizes.category = rankCategory;
    prizes.currentRewards = known ? known->RankingRewardList : nullptr;
    prizes.myRank = ranking.mine ? ranking.mine->Rank : 0;
}

// ---- the player's own fame

void PlayerRankingView::UpdateMyFameInfo() {
    auto& me = *DataManager::Instance().MyAvatar;
    auto grade = Row<Blueprint::Fame>(me.FameRefID);
    // The bar's full length stands for GraphSize points, and both marks are placed on the same
    // scale.
    float whole = float(grade->GraphSize), width = progressArea->size.x;
    gradeIcon->spriteName = grade->FameIcon + "_50";
    gradeName->text = L10N(grade)->ExtName;
    famePoints->text = ToNumberString(me.FamePoint.Get());
    // Capped at 1, so points beyond GraphSize leave the bar full.
    progress->value = std::min(float(me.FamePoint) / whole, 1.f);
    auto place = [&](Ptr<SceneObject> mark, Ptr<TextLabel> label, int score) {
        label->text = ToNumberString(score);
        // Measured from the middle of the bar. With a GraphSize of 1000 and a width of 400, a
        // score of 250 gives 400 * (0.25 - 0.5), so the mark is 100 left of the middle. Scores
        // above 1000 stay at the right end.
        mark->position.x = progressArea->object->position.x + width * (std::min(float(score) / whole, 1.f) - 0.5f);
    };
    place(upMark, upScore, grade->UpScore);
    place(downMark, downScore, grade->DownScore);
    // The highest grade has no row after it, so there is nothing to rise to and the mark is
    // hidden.
    upMark->SetActive(bool(Row<Blueprint::Fame>(grade->ID + 1)));
    downMark->SetActive(grade->DownScore > 0);
}

static void ExplainMark(const char* textKey, Ptr<SceneObject> mark) {
    constexpr float seconds = 2;
    // Hides a tooltip that may still be open for the other mark before one is shown for this mark.
    WidgetManager::Instance().Hide(TooltipMessage::Id);
    WidgetManager::Instance().Show<TooltipMessage>()->UpdateView(textKey, mark, seconds);
}

void PlayerRankingView::OnClickShowTooltipUp(Ptr<SceneObject> mark) { ExplainMark("FameRanking_Up_Point", mark); }
void PlayerRankingView::OnClickShowTooltipDown(Ptr<SceneObject> mark) { ExplainMark("FameRanking_Stay_Point", mark); }
void PlayerRankingView::OnClickFameInfo() { WidgetManager::Instance().Show<FameRewardInfoWidget>(); }

// ---- the selected player

void PlayerRankingView::OnClickMySlot() {
    if (ranking.mine) Choose(*ranking.mine);
}

// Ignores an index of -1, and players who no longer exist, whose LevelPoint is 0. The current
// selection then stays as it is.
void PlayerRankingView::OnClickSlot(int index) {
    if (index >= 0 && ranking.players.at(size_t(index)).LevelPoint > 0) Choose(ranking.players.at(size_t(index)));
}

// Selects a player and shows name and background at once. The figure follows when the look is
// known, either from `rankers` or from the server's answer.
void PlayerRankingView::Choose(const RankedPlayer& player) {
    auto& data = DataManager::Instance();
    // Set before the list and the player's own row are redrawn, because both compare against it to
    // mark the selected player.
    selected = player;
    int64_t id = player.AvatarId;
    list->Refresh();
    if (ranking.mine) mySlot->UpdateData(*ranking.mine, PointIcon(), ranking.mine->AvatarId == id);
    // The local player's look is taken from local data at each selection, so a changed outfit
    // shows up and no request is needed.
    if (id == data.MyAvatarID) {
        auto& mine = *data.MyAvatar->Appearence;
        rankers[id] = {mine.Gender, mine.GetAvatarOutfit(), data.MyAvatar->HomeTownID};
    }
    SetRankerView();
    if (rankers.contains(id)) return;
    // The two requests answer with different types, and RankerOf converts both to a Ranker.
    if (isFame)
        NetworkHelper::SendFameRankingRanker(id)->OnSuccess(
            object, [SELF, id](Ref<Orvo::FameRankingRankerAck> ack) { SetRankerInfo(id, RankerOf(ack->Ranker)); });
    else
        NetworkHelper::SendRankingRanker(id)->OnSuccess(
            object, [SELF, id](Ref<Orvo::RankingRankerAck> ack) { SetRankerInfo(id, RankerOf(ack->Ranker)); });
}

// A look is stored even if another player has been selected meanwhile, so selecting its owner
// again needs no request. An answer without a ranker stores nothing, and the figure stays hidden.
void PlayerRankingView::SetRankerInfo(int64_t avatarID, std::optional<Ranker> ranker) {
    if (ranker) rankers[avatarID] = *ranker;
    if (avatarID == selected.AvatarId) SetRankerView(); // the selection may have changed since the request
}

void PlayerRankingView::SetRankerView() {
    constexpr const char* backgrounds[] = {"FourandAll", "One", "Two", "Three"};
    int rank = selected.Rank;
    // Ranks 1 to 3 have their own backgrounds; any other rank uses the first entry. Rank 2 gives
    // "Two", and rank 7 gives "FourandAll".
    background->texture = ResourceHelper::Get3DCharacterBGTexture(backgrounds[rank >= 1 && rank <= 3 ? rank : 0]);
    chosenName->text = selected.Nickname;
    visitButton->SetActive(Visiting::MayTravel() && !IsMe(selected.AvatarId));

    auto known = rankers.find(selected.AvatarId);
    // The old figure is removed before the lookup, so that the previous player isn't shown under
    // the new name while the look is being fetched.
    look->HideAppearence();
    figure->texture = nullptr;
    if (known == rankers.end()) return;
    look->avatarAppearence = New<CharacterAppearenceData>();
    look->avatarAppearence->CopyFrom(known->second.Gender, known->second.Outfit);
    look->ShowAppearence();
    figure->texture = LookViews::Instance().rankerViewRT;
}

// Travels to the selected player's town. Nothing happens while the look is unknown, since the town
// ID comes with it, or if that ID is 0. A player whose town is the current one gets a message
// instead.
void PlayerRankingView::OnClickAvatarInfo() {
    auto& data = DataManager::Instance();
    auto& widgets = WidgetManager::Instance();
    auto known = rankers.find(selected.AvatarId);
    if (known == rankers.end() || known->second.TownId == 0 || !Screen()->IsExpanded()) return;
    if (known->second.TownId == data.Town->ID)
        return widgets.AlertWithString(
            AlertMessageType::Info, StringUtil::GetUIString("Alert_Cannot_LeaveTown", data.Resident->Nickname));
    // WhyNotTravel gives the key of the message to show, or null if the journey may begin.
    if (auto* alert = Visiting::WhyNotTravel(selected.LevelPoint)) return widgets.Alert(AlertMessageType::Info, alert);
    UIManager::Instance().ChangeToBasicState();
    SceneHelper::LeaveTown(known->second.TownId, /*tryVisitHouse=*/false);
}
