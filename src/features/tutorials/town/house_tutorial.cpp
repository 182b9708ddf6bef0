// Tutorial for the player's own house: its bed, its closet, and a hat from the wardrobe.
#include "characters/agents/nt_agent_helper.h"
#include "characters/players/player_helper.h"
#include "core/game/game_manager.h"
#include "engine/render/camera.h"
#include "features/main_hud/main_hud_sub_menu.h"
#include "features/main_hud/main_hud_widget.h"
#include "features/placement/move_bars.h"
#include "features/placement/place_indoor_widget.h"
#include "features/tutorials/tutorial_base.h"
#include "features/wardrobe/avatar_equip_widget.h"
#include "features/wardrobe/closet_cabinet_widget.h"
#include "foundation/math/math_functions.h"
#include "protocol/interior.h"
#include "protocol/outfit.h"
#include "protocol/table.h"
#include "protocol/town.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "state/data_manager.h"
#include "state/town/house_data.h"
#include "state/town/room_layout.h"
#include "ui/framework/cutscene_ui_trigger.h"
#include "ui/framework/layout/t_follow_object.h"
#include "ui/framework/overlays/arrow_widget.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/placement/indoor/ui_state_place_indoor.h"
#include "world/action_points/trait_prop_action_point.h"
#include "world/buildings/building_manager.h"
#include "world/buildings/house_controller.h"
#include "world/cached_scene_objects.h"
#include "world/camera/camera_controller.h"
#include "world/grid/grid_system.h"
#include "world/interiors/furniture_controller.h"
#include "world/interiors/furniture_manager.h"
#include "world/scene/warp.h"

namespace {
// Guides the player through furnishing the house and dressing up, skipping furniture already
// placed and a hat already worn. Play decides from the saved data whether the house has to be
// entered; LiveThere then places the missing pieces, shows the closet, has the hat put on and
// leads out again. FreePlace chooses `place` before Furnish runs, and Furnish turns it into a
// landmark for the camera and the drag animation. Steps wait on game state, such as a placed piece
// or an open widget, and the waits for bed and closet have a time limit.
constexpr char TurnGuide[] = "Avatar Turn Guide Widget";

class T_House final : public TutorialBase {
    static constexpr float Patience = 40;          // maximum wait in seconds: the player may have blocked the way
    const GridPos bedPos{1, -2}, closetPos{2, -2}; // cells within the room
    GridPos place;                                 // bedPos, closetPos, or the nearest free place
    Ptr<SceneObject> landmark;                     // an empty object at `place`; the finger drags to it

    // Room and town have separate coordinates, so a game that starts during this tutorial needs a
    // point for each: {0, 1} in the room, {-31.5, 11} in the town.
    std::optional<Pose> GetPlayerSpawnPointOnGameStart() const override {
        return StandingAt(DataManager::Instance().IsOutdoor() ? Vec2{-31.5f, 11} : Vec2{0, 1});
    }

    Routine Prepare() override {
        YIELD(TutorialBase::Prepare());
        YIELD(WaitUntilPlayerIdle());
        PutNpc(NpcRefID_Pierre, PierreAtFarm);
        PutNpc(NpcRefID_Wiz, {-35, 10.5f});
        PlayerHelper::LookAt(/*step=*/true, New<Reactive::TargetNpc>(NpcRefID_Pierre));
        AimCameraAtPlayer();
        YIELD(WaitForSeconds(1));
    }

    // ---- what the player already has

    static bool IsPlaced(int32_t furniture) {
        // A missing house, interior or list leaves `pieces` null and counts as not placed.
        auto house = DataManager::Instance().MyHouse;
        auto pieces = house && house->InteriorData ? house->InteriorData->DecoList : nullptr;
        return pieces && std::ranges::any_of(pieces, [=](auto& piece) { return piece->ItemRef == furniture; });
    }
    // The bed comes before the closet: with neither in the room this gives BedRefID, with just the
    // bed there ClosetRefID, and with both there 0.
    static int32_t GetNeedSetFurnitureRefID() {
        for (int32_t piece : {BedRefID, ClosetRefID})
            if (!IsPlaced(piece)) return piece;
        return 0;
    }
    // The test against 0 ends the loop in LiveThere once nothing is left to place, without asking
    // storage.
    static bool IsStored(int32_t furniture) {
        return furniture != 0 && DataManager::Instance().MyAvatar->Furniture->GetCount(furniture) > 0;
    }
    static bool WearsHat() { return bool(PlayerHelper::GetPlayer()->GetEquipment(EquipmentSocket::HeadAcc)); }
    // The first bag for head accessories decides, even if it is empty; without such a bag the
    // answer is false.
    static bool HasHat() {
        for (auto& bag : DataManager::Instance().MyAvatar->ClothBagList)
            if (bag->ClothBagType == Blueprint::ClothBagType::HeadAcc) return bag->ItemList && !bag->ItemList.empty();
        return false;
    }

    // ---- the tutorial

    Routine Play() override {
        YIELD(WaitUntilPlayerIdle());
        bool isOutdoors = DataManager::Instance().IsOutdoor();
        // A player outdoors who wears a hat and has both pieces in the room skips the house. One
        // who starts indoors goes through LiveThere in any case.
        if (isOutdoors && (!WearsHat() || GetNeedSetFurnitureRefID() != 0)) YIELD(Enter());
        // Asked again instead of reusing isOutdoors, because Enter may have brought the player
        // inside.
        if (!DataManager::Instance().IsOutdoor()) YIELD(LiveThere());
        YIELD(Talk(NpcRefID_Wiz, "g08_cloth_end", /*walksUp=*/true));
        ReturnNpcHome(NpcRefID_Wiz);
        ReturnNpcHome(NpcRefID_Pierre);
        YIELD(Close());
    }

    Routine Enter() {
        YIELD(Talk(NpcRefID_Pierre, "g8_house_enter", /*walksUp=*/true));
        YIELD(WaitForSeconds(1));
        YIELD(LeadInto(BuildingManager::Instance().FindHouse()->GetSceneObject()));
    }

    Routine LiveThere() {
        // The warp stays hidden during the indoor steps; Leave needs this same object to show it
        // again.
        auto exit = HideIndoorWarp();
        YIELD(WaitForSeconds(1));
        // With both pieces in storage, the first pass takes the bed, the second the closet, and
        // the next test gets 0. A bed that is neither placed nor stored ends the loop at once.
        while (IsStored(GetNeedSetFurnitureRefID())) {
            const int32_t piece = GetNeedSetFurnitureRefID();
            auto free = FreePlace(piece, piece == BedRefID ? bedPos : closetPos);
            if (!free) break;
            // Furnish and GuideToPlace read `place`, so it must be set before they start.
            place = *free;
            YIELD(Talk(NpcRefID_Pierre, piece == BedRefID ? "g8_set_bed" : "g8_set_closet"));
            YIELD(Furnish(piece));
            if (piece == BedRefID) YIELD(TryBed());
        }
        if (IsPlaced(ClosetRefID)) YIELD(LookIntoCloset());
        // PutHatOn waits for the hat without a time limit, so the player must own one before it
        // starts.
        if (!WearsHat() && HasHat()) YIELD(PutHatOn());
        YIELD(Leave(exit));
    }

    // ---- furnishing

    static RoomLayout Room() { return RoomLayout::Of(*DataManager::Instance().MyHouse->HouseRef); }

    // Returns true if there is no bed, or if the player can still get there from the door when these cells are taken.
    static bool LeavesWayToBed(GridRect taken) {
        auto bed = FurnitureManager::Instance().FindByRefID(BedRefID);
        if (!bed) return true;
        auto isIn = [](GridRect cells, GridPos pos) {
            return cells.IsInRectPos(Vec2{float(pos.gridX), float(pos.gridY)});
        };
        auto isBed = [=, cells = bed->Placement.Cells()](GridPos pos) { return isIn(cells, pos); };
        auto isOpen = [=](GridPos pos) {
            // Bed cells count as open although the bed stands on them, or the search could stop
            // beside it. Cells in `taken` count as blocked before the piece is really there.
            return isBed(pos) || (!isIn(taken, pos) && GridSystem::Instance().IsWalkable(false, pos.gridX, pos.gridY));
        };
        return std::ranges::any_of(
            GridSystem::ConnectedCells({0, Room().lastCell}, Room().Floor().size(), isOpen), isBed);
    }

    // Returns the cell nearest to `wanted` where the piece fits, or nullopt if the room is full.
    static std::optional<GridPos> FreePlace(int32_t piece, GridPos wanted) {
        auto row = Row<Blueprint::Furniture>(piece);
        auto fits = [&](RoomLayout::Slot cell) {
            PlacementData there(/*isOutdoor=*/false, {cell.x, cell.y}, Blueprint::Direction::South);
            there.SetSizeOffset(row->Area, row->PivotOffset);
            float standsAt = 0;
            // The order matters: CanStand fills in standsAt, which is read next and must be 0, so
            // a spot above floor level is refused. The search for a way to the bed comes last and
            // runs just for cells that passed.
            return FurniturePlaceState::CanStand(there.Cells(), row->Area->Z, standsAt) && standsAt == 0 &&
                   LeavesWayToBed(there.Cells());
        };
        // Counts steps along the grid, not the straight line: from a wanted {1, -2}, both {3, -2}
        // and {0, -1} are 2 away.
        auto distance = [=](RoomLayout::Slot cell) {
            return std::abs(cell.x - wanted.gridX) + std::abs(cell.y - wanted.gridY);
        };
        auto cells = Room().Floor();
        std::erase_if(cells, [&](auto& cell) { return !fits(cell); });
        // A wanted cell that fits has distance 0 and wins; among equals the first in floor order
        // is taken.
        auto nearest = std::ranges::min_element(cells, {}, distance);
        if (nearest == cells.end()) return {};
        return GridPos(nearest->x, nearest->y);
    }

    Routine Furnish(int32_t piece) {
        landmark = SceneObject::Create("Recommended place");
        landmark->SetWorldPosition(
            MathFunctions::GetWorldPhysicPosByGridPos(/*isOutdoor=*/false, place, /*logic_height=*/0));
        GameManager->Scene->CameraController->SetLookAtTarget(landmark); // otherwise the catalogue may cover the place
        UIManager::Instance().SetTabIndex(UITabs::Furniture, PlaceIndoorWidget::TabFurniture);
        UIManager::Instance().SetPanelOffset(0, 0);
        ShowShopButton();
        // Guidance is worked out anew in every frame, and the loop ends when the piece appears in
        // the house data.
        while (!IsPlaced(piece)) {
            GuideToPlace(piece);
            YIELD();
        }
        // The animation stops before its target is destroyed, and the camera turns back to the
        // player without a YIELD in between, so neither follows a missing object.
        StopAnim();
        Destroy(landmark);
        AimCameraAtPlayer();
        HideWidgets();
        CutsceneUITrigger::ClearExclusiveTouchTarget(/*hideArrow=*/true);
        UIManager::Instance().ChangeToBasicState();
    }

    // Leads the player to the catalogue and shows how to place the piece. Called every frame.
    void GuideToPlace(int32_t piece) {
        // Three situations: an open catalogue calls for the drag, the placing state for the button
        // that confirms the spot, and otherwise the arrow shows the way to the shop.
        bool showsDrag = false;
        auto placing = As<UIStatePlaceIndoor>(UIManager::Instance().GetUIStateBase());
        if (auto catalogue = Opened<PlaceIndoorWidget>()) {
            showsDrag = catalogue->IsExpanded() && !UIManager::Instance().IsItemDragging();
            // Looks the catalogue up on every call, since it may close while the animation still
            // asks for the card.
            auto card = [=]() -> Ptr<SceneObject> {
                return Opened<PlaceIndoorWidget>() ? Opened<PlaceIndoorWidget>()->FindSlot(piece) : nullptr;
            };
            auto room = [mark = landmark] { return std::vector{mark}; };
            if (showsDrag) StartAnim(ShowDrag(card, room, Drags::Nothing));
        } else if (placing) {
            HideWidgets();
            auto bar = Opened<MoveIndoorWidget>();
            PointAtIfShown(bar && placing->IsPlaceable() ? bar->Find("Child/Buttons/Place") : nullptr);
        } else {
            PointAtShopButton(WidgetManager::Instance().Get<MainHUDWidget>()->GetHomeDecoTarget());
        }
        if (!showsDrag) StopAnim();

        // From here on just a held bed is handled, and once it has a recommended position later
        // frames leave it alone.
        if (!placing || !placing->IsHolding() || placing->HasRecommandPos() || piece != BedRefID) return;
        auto row = Row<Blueprint::Furniture>(piece);
        auto area = New<Orvo::GrSize>();
        area->Width = int16_t(row->Area->X);
        area->Height = int16_t(row->Area->Y);
        placing->SetRecommendPos(place, area, row->PivotOffset);
    }

    // Expects the piece to stand in the room, because the search result is used directly; callers
    // place it or check first.
    static Ptr<SceneObject> PieceInRoom(int32_t piece) {
        return FurnitureManager::Instance().FindByRefID(piece)->GetSceneObject();
    }

    static bool IsVisitorInBed() { // then the player can't lie down
        auto bed = FurnitureManager::Instance().FindByRefID(BedRefID)->Object;
        auto places = bed ? bed->GetTraitPropActionPoint() : nullptr;
        // True when the bed offers no place and the player isn't among its occupants; a player
        // lying there has an index of 0 or more and so isn't taken for a visitor.
        return places && !places->GetSocketPoint(nullptr) && places->GetOccupantIndex(PlayerHelper::GetPlayer()) < 0;
    }

    Routine TryBed() {
        auto player = PlayerHelper::GetPlayer();
        if (IsVisitorInBed()) co_return;
        YIELD(Talk(NpcRefID_Pierre, "g8_lay_down_bed"));
        // A visitor who takes the bed also ends the wait, since the player can't lie down then.
        auto isOver = [player] { return player->IsInState({E_CHARACTER_STATE::LIE_IDLE}) || IsVisitorInBed(); };
        YIELD(PointInTownUntil(PieceInRoom(BedRefID), WithTimeout(Patience, isOver)));
        YIELD(WaitForSeconds(2));
        if (player->GetOccupyingProp()) player->ReleasePropAndDoAction({}, nullptr, ReleasePropOptions::None);
        YIELD(WaitForSeconds(1));
        YIELD(WaitUntilPlayerIdle());
    }

    // ---- clothes

    Routine LookIntoCloset() {
        YIELD(Talk(NpcRefID_Wiz, "g08_cloth_28"));
        YIELD(PointInTownUntil(PieceInRoom(ClosetRefID), WithTimeout(Patience, IsOpen<ClosetCabinetWidget>)));
        // After the timeout the closet may still be shut, and the remaining steps need its widget.
        if (!Opened<ClosetCabinetWidget>()) co_return;
        Opened<ClosetCabinetWidget>()->ChangeTab(1);
        YIELD(Talk(NpcRefID_Wiz, "g08_cloth_29"));
        PointAt(Opened<ClosetCabinetWidget>()->Find("Child/ClosePopUp"));
        YIELD(WaitUntilPlayerIdle());
    }

    Routine PutHatOn() {
        auto hud = WidgetManager::Instance().Get<MainHUDWidget>();
        auto player = PlayerHelper::GetPlayer();
        ShowSocialButton();
        while (!Opened<AvatarEquipWidget>()) { // once it is open, the wardrobe points at a hat
            PointAt(hud->GetSubMenu()->IsActive() ? hud->GetSubMenu()->GetClothBagTarget() : hud->GetMenuBarTarget());
            YIELD();
        }
        player->UpdateTargetAngle(Camera::Main()->object->WorldPosition());
        auto close = Opened<AvatarEquipWidget>()->Find("Child/Close");
        YIELD(WaitUntil([] { return WearsHat(); }));
        YIELD(Talk(NpcRefID_Wiz, "g08_cloth_30"));
        YIELD(ShowHowToTurn(player->object));
        PointAt(close);
        YIELD(WaitUntilPlayerIdle());
        HideWidgets();
    }

    static Routine ShowHowToTurn(Ptr<SceneObject> player) {
        constexpr float AtHisFeet = -0.5f, Seconds = 5;
        auto& widgets = WidgetManager::Instance();
        auto guide = widgets.Show(TurnGuide)->Get<TFollowObject>();
        guide->Target = player;
        guide->height = AtHisFeet;
        // If the tutorial is stopped during these 5 seconds, the Hide below isn't reached, and
        // Finally hides the guide instead.
        YIELD(WaitForSeconds(Seconds));
        widgets.Hide(TurnGuide);
    }

    Routine Leave(Ptr<Warp> exit) {
        auto& widgets = WidgetManager::Instance();
        ShowIndoorWarp(exit);
        YIELD(WaitUntil([] { return UIManager::Instance().GetCurrentState() == UIState::Transition; }));
        widgets.Hide(ArrowWidget::InTown);
        // Being outdoors isn't enough: the UI must also have left the transition before touch is
        // released and Pierre is spawned.
        YIELD(WaitUntil([] {
            return DataManager::Instance().IsOutdoor() &&
                   UIManager::Instance().IsInState({UIState::Tutorial, UIState::Normal});
        }));
        UIManager::Instance().ClearExclusiveTouchTarget();
        NTAgentHelper::SpawnAtOutdoor(NTAgentHelper::GetAgent(NpcRefID_Pierre), New<Reactive::TargetPos>(PierreAtFarm),
            /*immediatePartsLoading=*/false);
    }

    void Finally() override {
        TutorialBase::Finally();
        WidgetManager::Instance().Hide(TurnGuide);
    }
};
TUTORIAL(T_House)
}
