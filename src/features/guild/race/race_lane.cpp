/*
 * Draws one lane in units along the track. Show() sets the guild and rebuilds the landscape and
 * the boxes; Update() then raises shownScore frame by frame towards the guild's score, and
 * FadeReachedBoxes() removes the boxes that are passed. The airship and the boxes share one scale,
 * unitsPerPoint, so they meet at the right score. The airship's position is set in ScrollTo()
 * alone, so that has to be called while the score counts up, not just after a drag.
 */
#include "features/guild/race/race_lane.h"
#include "core/locale/number_extensions.h"
#include "engine/object/component_type.h"
#include "engine/tween/tween.h"
#include "engine/ui/ui_root.h"
#include "features/guild/race/race_track_view.h"
#include "foundation/text/format.h"
#include "protocol/guild.h"
#include "protocol/guild_race.h"
#include "protocol/lookup.h"
#include "protocol/mail.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/guild/avatar_guild_race_order_data.h"
#include "state/guild/guild_data.h"
#include "state/guild/guild_race_data.h"
#include "ui/framework/items/t_item.h"
#include <random>

COMPONENT(RaceLane, Component, (terrainTemplate, cloudTemplate, boxTemplate), (OnClickGuildInfo, OnDrag))
COMPONENT(RaceCloud, Component)

constexpr float unitsPerPoint = 0.5f;

bool RaceLane::IsMine() const { return guild && guild->GuildId == GuildData::Mine()->Id(); }
float RaceLane::ShipDistance() const { return float(shownScore) * unitsPerPoint; }

void RaceLane::Show(Ref<Orvo::GuildRaceInfo> shownGuild, int rank, RaceZone zone, float length, bool fliesOn) {
    static constexpr const char *tracks[] = {"RaceTrackUp", "RaceTrack", "RaceTrackDown"},
                                *marks[] = {"IcUp", "IcDot", "IcDown"};
    // Has to come before `guild` is replaced, and before MakeBoxes(), which leaves out the boxes
    // up to shownScore.
    if (!fliesOn || guild != shownGuild) shownScore = 0;
    guild = shownGuild;
    back->spriteName = tracks[size_t(zone)];
    zoneMark->spriteName = marks[size_t(zone)];
    zoneMark->SetActive(rank > 0);
    rankLabel->text = !guild ? "" : rank > 0 ? std::to_string(rank) : "-";
    mine->SetActive(IsMine());
    emblem->SetActive(bool(guild));
    ship->SetActive(bool(guild));
    MakeLandscape(length);
    MakeBoxes();
    if (!guild) return;
    emblem->UpdateView(guild->Emblem);
    ship->spriteName = Format("RaceShip{0:D2}", guild->Emblem ? guild->Emblem->ColorRef : 1);
}

void RaceLane::SetTicket(List<Ref<Orvo::RewardItem>> tickets) {
    ticket->SetActive(Count(tickets) > 0);
    if (Count(tickets) == 0) return;
    ticket->texture = TItem::Of(TItemType::Ticket, *tickets[0]).Icon();
    ticketCount->text = std::to_string(tickets[0]->Count);
}

// ---- the landscape and the boxes

static void Clear(Ptr<SceneObject> things) {
    while (!things->Children().empty()) DestroyNow(things->Children().back());
}

void RaceLane::MakeLandscape(float length) {
    if (std::exchange(landscapeLength, length) == length) return; // a new landscape would make the clouds jump
    Clear(landscape);
    // The 1 is added because this engine turns a seed of 0 into 1, so the first two lanes would
    // look the same.
    std::minstd_rand dice{unsigned(object->SiblingIndex()) + 1}; // a fixed seed: each lane always looks the same
    // A draw of 500 gives between(6, 22) = 6 + 16 * 500 / 1000 = 14; the upper end itself is not
    // reached. The draws come from one sequence, so adding one changes what comes after it.
    auto between = [&](float from, float to) { return from + (to - from) * float(dice() % 1000u) / 1000; };
    for (int i = 0; i < 10; ++i) {
        auto piece = Instantiate(terrainTemplate, landscape);
        piece->Get<SpriteView>()->spriteName = Format("RaceHill{0:D2}", 1 + dice() % 6u);
        piece->position.x = between(0, length);
    }
    for (int i = 0; i < 6; ++i) {
        auto cloud = Instantiate(cloudTemplate, landscape);
        cloud->Get<SpriteView>()->spriteName = Format("RaceCloud{0:D2}", 1 + dice() % 5u);
        cloud->position = {between(50, length), between(-4, 18), 0};
        cloud->Get<RaceCloud>()->speed = between(6, 22);
        cloud->Get<RaceCloud>()->end = length;
    }
}

// In the lane of the player's guild, creates the boxes that the airship hasn't taken yet, up to the next one to reach.
void RaceLane::MakeBoxes() {
    Clear(boxes);
    auto& race = *DataManager::Instance().MyAvatar->GuildRace;
    if (!IsMine() || !race.RaceData) return;
    for (auto [id, row] : Table<Blueprint::GuildRacePointReward>()) {
        // Compares with shownScore, not the guild's score, so that boxes the airship is about to
        // pass are there to fade.
        if (row->LeagueLimit > race.League() || row->RacePoint <= shownScore) continue;
        auto box = Instantiate(boxTemplate, boxes);
        box->position.x = float(row->RacePoint) * unitsPerPoint;
        box->Find("Points")->Get<TextLabel>()->text = ToNumberString(row->RacePoint);
        // Needs rows in rising order of points. With a score of 250, shownScore 0 and boxes at
        // 100, 200, 300 and 400, the loop makes the first three and stops.
        if (row->RacePoint > guild->Score) break;
    }
}

void RaceCloud::Update() {
    object->position.x -= speed * Time::delta;
    if (object->position.x < -100) object->position.x = end + 100;
}

// ---- the airship

void RaceLane::Update() {
    using enum Orvo::GuildRaceRewardCollectState;
    ticket->gray = IsMine() && DataManager::Instance().MyAvatar->AvatarGuildRaceOrder->CheckRaceRewardCollectState(
                                   RankRewardCollected);
    if (!guild || shownScore == guild->Score) return;
    // The cap lets the count end exactly on the score: 95 plus a step of 7 becomes 100, not 102,
    // if the score is 100.
    shownScore = std::min<int64_t>(shownScore + GuildRaceData::ScoreInterval(guild->Score), guild->Score);
    FadeReachedBoxes();
}

// Makes the boxes that the airship reaches grow and fade, otherwise it would cover them.
void RaceLane::FadeReachedBoxes() {
    constexpr float seconds = 0.4f, size = 1.8f;
    for (Ptr<SceneObject> box : boxes->Children()) {
        // Boxes already fading are skipped, otherwise each step of the score would start their
        // tweens again.
        if (box->position.x > ShipDistance() || Tween::IsTweening(box)) continue;
        box->Find("Points")->SetActive(false);
        Tween::Scale(box, {size, size, 1}, seconds, TweenType::easeOutCubic);
        Tween::Alpha(box, 0, seconds, TweenType::easeInCubic, [box] { Destroy(box); });
    }
}

void RaceLane::ScrollTo(float offset) {
    constexpr float firstSeen = -10, lastSeen = 720;
    track->position.x = -376 - offset;
    ship->object->position.x = ShipDistance();
    points->text = ToNumberString(shownScore);
    // With the airship at 300, an offset of 100 leaves 200, which is seen; an offset of 400 leaves
    // -100, so the airship hides and the left mark shows.
    auto isSeen = [=](float place) { return place - offset >= firstSeen && place - offset <= lastSeen; };
    ship->SetActive(guild && isSeen(ShipDistance()));
    for (auto& box : boxes->Children()) box->SetActive(isSeen(box->position.x));
    leftMark->SetActive(guild && ShipDistance() - offset < firstSeen);
    rightMark->SetActive(guild && ShipDistance() - offset > lastSeen);
    for (auto& mark : {leftMark, rightMark}) mark->Find("Label")->Get<TextLabel>()->text = points->text;
}

void RaceLane::OnDrag(Vec2 delta) {
    // Dragging left gives a negative delta and so a positive scroll. The lane asks the track view
    // to scroll and doesn't move itself.
    object->GetInParents<RaceTrackView>()->Scroll(-delta.x / object->GetInParents<UIRoot>()->PixelsPerUnit());
}

void RaceLane::OnClickGuildInfo() {
    if (guild) object->GetInParents<RaceTrackView>()->ShowGuildTooltip(guild->GuildId, guild->Name, emblem->object);
}
