/*
 * Applies what the server says has changed in the town and in the player's treasure box. The
 * routines that get a list pick out the kinds of change they know, write the new values into
 * DataManager, and tell the HUD, sky, site or icon managers to catch up. The box has two records:
 * the player's own in MyAvatar, and an entry in TreasureBoxes that is made when the box is placed.
 * Changes have to reach both. No routine here waits for anything, so each finishes in one go.
 */
#include "jobs/town/town_change_jobs.h"
#include "core/game/game_manager.h"
#include "features/main_hud/main_hud_widget.h"
#include "features/rewards/asset_changeset_manager.h"
#include "features/rewards/magnets/amount_magnets.h"
#include "jobs/changes/town_notice.h"
#include "platform/in_game_tools.h"
#include "protocol/artifact.h"
#include "protocol/change_list.h"
#include "protocol/facility.h"
#include "protocol/farm.h"
#include "protocol/gacha.h"
#include "protocol/lookup.h"
#include "protocol/specialty.h"
#include "protocol/town.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/tables/expected_row.h"
#include "state/town/field_object_data.h"
#include "state/town/town_data.h"
#include "world/cached_scene_objects.h"
#include "world/effects/tip_icon_manager.h"
#include "world/environment/sky_manager.h"
#include "world/pickups/treasure_box_manager.h"
#include "world/scene/ground.h"
#include "world/sites/site_manager.h"
#include <optional>

namespace Jobs {
Routine ApplyTownChange(List<Ref<Orvo::TownChangeBase>> changes) {
    auto town = DataManager::Instance().Town;
    for (auto& change : changes) {
        // The first kind that is set wins, in the order name, new area, time of day, and the rest
        // of that record is not looked at.
        if (auto name = change->TownChangeName) {
            town->Name = name->TownName;
        } else if (auto add = change->TownChangeAdd) {
            // A TownRef without a row adds no area, but the HUD is still marked for a refresh.
            if (auto area = ExpectedRow<Blueprint::Town>(add->TownRef, "TownRef is null: "))
                town->OpenedTownRefs.Add(area);
            MainHUDWidget::SetDirtyMultiTown();
        } else if (auto time = change->TownChangeDayNight) {
            town->TownDayNightState = time->State;
            SkyManager::Instance().SetDayNNight();
        }
    }
    co_return;
}
CHANGE_JOB(TownChangeBase, ApplyTownChange)
TOWN_NOTICE(TownChangeNoti, TownChangeList)

Routine ApplySiteChange(List<Ref<Orvo::SiteChangeBase>> changes) {
    auto& data = DataManager::Instance();
    auto opened = ChangesOfKind(changes, &Orvo::SiteChangeBase::SiteChangeAdd);
    // Stores all new IDs before the first site is opened. If sites 3 and 4 open together, the data
    // already has both when SetSiteOpened(3) runs.
    for (auto& add : opened) data.Town->OpenedSiteIDs.push_back(add->FieldSlotRef);
    for (auto& add : opened) {
        SiteManager::Instance().SetSiteOpened(add->FieldSlotRef);
        if (data.IsInMyTown()) TipIconManager::Instance().DirtySiteOpen = true;
    }
    co_return;
}
CHANGE_JOB(SiteChangeBase, ApplySiteChange)
TOWN_NOTICE(SiteChangeNoti, SiteChangeList)

// ---- the town's points

static std::optional<int32_t> FieldPointOfThing(int32_t refId) {
    // The first table with a row for the ID decides. A row worth 0 points still returns a value,
    // unlike an ID that is in none of the three tables.
    if (auto row = Row<Blueprint::Artifact>(refId)) return row->FieldPoint;
    if (auto row = Row<Blueprint::Specialty>(refId)) return row->FieldPoint;
    if (auto row = Row<Blueprint::Facility>(refId)) return row->FieldPoint;
    return std::nullopt;
}

Routine ApplyTownFieldPointChanges(List<Ref<Orvo::FieldPointChangeBase>> changes, int32_t artifactRefId) {
    auto town = DataManager::Instance().Town;
    if (!town) co_return;
    for (auto& change : ChangesOfKind(changes, &Orvo::FieldPointChangeBase::FieldPointChangeFieldPoint)) {
        // NewFieldPoint is the new total, whereas the number that flies is the table value of the
        // thing. For a total of 140 and a thing worth 20, the town gets 140 and 20 flies.
        town->FieldPoint = change->NewFieldPoint;
        TipIconManager::Instance().DirtySiteOpen = true;
        if (auto points = FieldPointOfThing(artifactRefId))
            StartFieldPointAnim(*points, AssetChangesetManager::Instance().AssignFX());
    }
}

void StartFieldPointAnim(int32_t point, int64_t fxId) {
    auto magnet = Magnet::Spawn<MagnetFieldPoint>(Vec2());
    magnet->SetAmount(point);
    magnet->fxID = fxId;
}

// ---- the treasure box

Routine ApplyTreasureBox() {
    auto box = DataManager::Instance().MyAvatar->TreasureBox;
    auto row = box ? Row<Blueprint::TreasureBox>(box->TreasureBoxRef) : nullptr;
    // The advert check comes last, so it is made just for boxes of type AD.
    if (row && (row->Type != Blueprint::TreasureBoxType::AD || GameManager->Tools->ads->IsReadyTreasureBoxAd()))
        ApplyTreasureBoxPlace(box);
    co_return;
}

void ApplyTreasureBoxPlace(Ref<Orvo::TreasureBox> treasureBox) {
    int32_t slot = TreasureBoxManager::Instance().FindSlot();
    // Other areas have no slot for the box; it appears when the player returns.
    if (slot == TreasureBoxManager::NoSlot) return;
    // The operator adds an empty entry for a new box, so the search for a slot has to come first,
    // or a failed search would leave that entry behind. A box that is already known keeps its
    // data, and the slot just found goes unused.
    auto& box = DataManager::Instance().TreasureBoxes[treasureBox->TreasureBoxRef];
    if (!box) box = New<TreasureBoxData>(treasureBox, slot);
    TreasureBoxManager::Instance().Spawn(box);
}

void RemoveTreasureBox(int32_t treasureBoxRef) {
    DataManager::Instance().MyAvatar->TreasureBox = nullptr;
    DataManager::Instance().TreasureBoxes.erase(treasureBoxRef);
    auto& boxes = TreasureBoxManager::Instance();
    // A box that was not placed has no controller. Then just the data and the icon go.
    if (auto box = boxes.Ctrls.GetOrNull(boxes.IdOf(treasureBoxRef))) box->OnPickUpTreasure();
    TipIconManager::Instance().Hide(Blueprint::TipIconType::TreasureBox);
}

Routine ApplyTreasureBoxChanges(List<Ref<Orvo::TreasureBoxChangeBase>> changes) {
    auto& data = DataManager::Instance();
    for (auto& change : ChangesOfKind(changes, &Orvo::TreasureBoxChangeBase::TreasureBoxChangeState)) {
        // Either record may be missing: this one if the box was not placed, the player's own if it
        // is gone or is a different box.
        if (auto shown = At(data.TreasureBoxes, change->TreasureBoxRef)) shown->SetState(change->State);
        // Also updates the player's own record, from which ApplyTreasureBox creates the box.
        auto own = data.MyAvatar->TreasureBox;
        if (own && own->TreasureBoxRef == change->TreasureBoxRef) own->State = change->State;
    }
    co_return;
}
CHANGE_JOB(TreasureBoxChangeBase, ApplyTreasureBoxChanges)
}
