/*
 * Applies the server's changes to the house of the town, its furniture and its coverings. The jobs
 * update the HouseData or its interior first and then the scene, and they ignore changes in a town
 * without a house. The room on screen is looked up separately and may be missing, in which case
 * only the data changes. Furniture needs more care than the rest, because the player's own moves
 * are shown before the server confirms them.
 */
#include "jobs/town/house_jobs.h"
#include "jobs/changes/town_notice.h"
#include "jobs/town/construction_jobs.h"
#include "protocol/interior.h"
#include "protocol/list_search.h"
#include "protocol/town.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/town/house_data.h"
#include "world/buildings/building_manager.h"
#include "world/buildings/house_controller.h"
#include "world/interiors/furniture_manager.h"
#include "world/interiors/house_interior_controller.h"
#include "world/interiors/interior_manager.h"

namespace Jobs {
static Ref<HouseInteriorData> RoomOfHouse() { // null in a town without a house
    auto house = DataManager::Instance().GetHouse();
    return house ? house->InteriorData : nullptr;
}

static Ref<HouseInteriorController> RoomOnScreen() { // null while the player is elsewhere
    return InteriorManager::Instance().Find<HouseInteriorController>();
}

void RevertFurnitureOnScreen() {
    if (auto shown = RoomOnScreen()) shown->MatchFurnitureToData();
}

void RevertCoveringsOnScreen() {
    if (auto shown = RoomOnScreen()) shown->MatchCoveringsToData();
}

// ---- the house

Routine ApplyHouseChange(List<Ref<Orvo::HouseChangeBase>> changes) {
    UpdateHouseData(changes);
    ApplyHouse(changes);
    co_return;
}
CHANGE_JOB(HouseChangeBase, ApplyHouseChange)
TOWN_NOTICE(HouseChangeNoti, HouseChangeList)

void UpdateHouseData(List<Ref<Orvo::HouseChangeBase>> changes) {
    auto& data = DataManager::Instance();
    auto house = data.GetHouse();
    if (!house) return;
    for (auto& change : changes) {
        if (auto move = change->HouseChangeMove) {
            MoveModel(house, *move);
        } else if (auto state = change->HouseChangeState) {
            house->SetHouseRefID(state->HouseRef);
            // The interior is given the building number and the row separately from the house, as
            // it is when the town is loaded, so both have to be updated together.
            house->InteriorData->Set(house->BuildingId.No, state->HouseRef);
            // This reference belongs to the player's own house. A change in a town that is only
            // being visited must not overwrite it.
            if (data.IsInMyTown()) data.MyAvatar->HouseInteriorRef = state->HouseRef;
        } else if (auto points = change->HouseChangeInteriorPoint) {
            // Only the data changes for this kind; ApplyHouse has no branch for it.
            house->SetInteriorPoint(points->NewInteriorPoint);
        } else if (change->HouseChangeInteriorRemoveAll) {
            // The furniture goes along with the coverings, which is why ApplyHouse reverts both on
            // screen.
            house->InteriorData->RemoveAllLinoleums();
            house->InteriorData->RemoveAllWallpapers();
            house->InteriorData->RemoveAllParitions();
            house->InteriorData->SetDecoItems(nullptr);
        }
    }
}

// Needs UpdateHouseData to have run with the same list. It uses the changes only to see their kind
// and hands the updated house to the building manager.
void ApplyHouse(List<Ref<Orvo::HouseChangeBase>> changes) {
    auto house = DataManager::Instance().GetHouse();
    if (!house) return;
    auto& buildings = BuildingManager::Instance();
    for (auto& change : changes) {
        if (change->HouseChangeMove) {
            buildings.Move(house);
        } else if (change->HouseChangeState) {
            // The effect plays on the controller that Rebuild returns, and is skipped if that
            // isn't a HouseController.
            if (auto ctrl = As<HouseController>(buildings.Rebuild(house))) ctrl->UpgradeFx();
        } else if (change->HouseChangeInteriorRemoveAll) {
            RevertCoveringsOnScreen();
            RevertFurnitureOnScreen();
        }
    }
}

// ---- furniture

Routine ApplyDecoItemChange(List<Ref<Orvo::DecoItemChangeBase>> changes, bool notiEvent) {
    auto room = RoomOfHouse();
    if (!room) co_return;
    auto shown = RoomOnScreen();
    for (auto& change : changes) {
        if (auto add = change->DecoItemChangeAdd) {
            room->DecoList.push_back(add->NewDecoItem);
            if (shown) shown->ShowDecoItem(*add->NewDecoItem);
        } else if (auto move = change->DecoItemChangeMove) {
            auto item = FindBy(room->DecoList, &Orvo::DecoItem::ItemNo, move->DecoItemNo);
            // An unknown item skips this change only; the rest of the list is still applied.
            if (!item) continue;
            // The player's own move is usually on screen already. If it isn't, the room was reset because the server
            // refused a change, or the player has entered it again.
            bool isBehind = shown && shown->IsInPlace(*item);
            // isBehind has to be worked out before these two lines, while the record still holds
            // the old position.
            item->Pos = move->Pos;
            item->Direction = move->Direction;
            // Say an item moves from 2 to 5. After the player's own move the screen already shows
            // 5, so isBehind is false and nothing is redrawn. If the room was reset, the screen
            // shows 2, isBehind is true and the item is shown at 5. If the player has meanwhile
            // dragged it on to 6, isBehind is false, so the late answer doesn't pull it back.
            // Another player's move is shown unless the item is already in place.
            if (shown && (notiEvent || isBehind) && !shown->IsInPlace(*item)) shown->ShowDecoItem(*item);
        } else if (auto remove = change->DecoItemChangeRemove) {
            erase_if(room->DecoList, [&](auto& item) { return item->ItemNo == remove->DecoItemNo; });
            FurnitureManager::Instance().Despawn({IdentifierType::Furniture, remove->DecoItemNo});
        }
    }
}

// The functions given to CHANGE_JOB take just the list, so this wrapper fixes notiEvent for the
// player's own changes.
static Routine ApplyOwnDecoItemChange(List<Ref<Orvo::DecoItemChangeBase>> changes) {
    return ApplyDecoItemChange(changes, /*notiEvent=*/false);
}
CHANGE_JOB(DecoItemChangeBase, ApplyOwnDecoItemChange)

NOTICE(DecoItemChangeNoti) {
    // TOWN_NOTICE takes only the notice and its list, which leaves no room for notiEvent, so this
    // handler is written out.
    auto changes = noti->DecoItemChangeList;
    JobHelper::PushTownIf(changes, ApplyDecoItemChange(changes, /*notiEvent=*/true));
}

// ---- coverings

Routine ApplyWallpaperChange(List<Ref<Orvo::WallPaperChangeBase>> changes) {
    auto room = RoomOfHouse();
    if (!room) co_return;
    auto shown = RoomOnScreen();
    for (auto& change : OrEmpty(changes)) {
        auto replace = change->WallPaperChangeReplace;
        if (replace)
            room->AddWallpapers(replace->WallPaperList);
        else if (auto all = change->WallPaperChangeAddAll)
            room->SetAllWallpaperByRef(all->FurnitureRef);
        else if (auto remove = change->WallPaperChangeRemoveByRef)
            room->RemoveWallpaperByRef(remove->FurnitureRef);
        else if (change->WallPaperChangeRemoveAll)
            room->RemoveAllWallpapers();
        // A replacement passes on just the wallpapers it names. The other kinds, and a replacement
        // without a list, pass the full list from the data, which is already up to date here.
        if (shown)
            shown->SetWallpaper(replace && replace->WallPaperList ? replace->WallPaperList : room->WallpaperList);
    }
}
CHANGE_JOB(WallPaperChangeBase, ApplyWallpaperChange)
TOWN_NOTICE(WallPaperChangeNoti, WallPaperChangeList)

Routine ApplyLinoleumChange(List<Ref<Orvo::LinoleumChangeBase>> changes) {
    auto room = RoomOfHouse();
    if (!room) co_return;
    auto shown = RoomOnScreen();
    for (auto& change : OrEmpty(changes)) {
        auto replace = change->LinoleumChangeReplace;
        if (replace)
            room->AddLinoleums(replace->LinoleumList);
        else if (auto all = change->LinoleumChangeAddAll)
            room->SetAllLinoleumByRef(all->FurnitureRef);
        else if (auto remove = change->LinoleumChangeRemoveByRef)
            room->RemoveLinoleumByRef(remove->FurnitureRef);
        else if (change->LinoleumChangeRemoveAll)
            room->RemoveAllLinoleums();
        // Works as for the wallpaper: the screen follows after each change, with the named pieces
        // for a replacement and the full list otherwise.
        if (shown) shown->SetLinoleum(replace && replace->LinoleumList ? replace->LinoleumList : room->LinoleumList);
    }
}
CHANGE_JOB(LinoleumChangeBase, ApplyLinoleumChange)
TOWN_NOTICE(LinoleumChangeNoti, LinoleumChangeList)

Routine ApplyPartitionChange(List<Ref<Orvo::PartitionChangeBase>> changes) {
    auto room = RoomOfHouse();
    if (!room) co_return;
    for (auto& change : OrEmpty(changes)) {
        if (auto replace = change->PartitionChangeReplace)
            room->AddParitions(replace->PartitionList);
        else if (auto remove = change->PartitionChangeRemoveByRef)
            room->RemoveParitionByRef(remove->FurnitureRef);
        else if (change->PartitionChangeRemoveAll)
            room->RemoveAllParitions();
    }
    // Unlike the wallpaper and linoleum, partitions are shown once after the loop and from the
    // full list, so the steps between several changes don't reach the screen.
    if (auto shown = RoomOnScreen()) shown->SetPartition(room->PartitionList);
}
CHANGE_JOB(PartitionChangeBase, ApplyPartitionChange)
TOWN_NOTICE(PartitionChangeNoti, PartitionChangeList)
}
