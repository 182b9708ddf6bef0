#pragma once
#include "core/events/scene_changed_event_args.h"
#include "core/events/world_event_manager.h"
#include "core/game/server_clock.h"
#include "protocol/town.h"
#include "records.h"
#include "town_map_test.h"
#include "world/objects/go_helper.h"

// The main town's map, to build on. There is free land around x -30, z 30.
class BuiltTownTest : public TownMapTest {
protected:
    DataManager& data = DataManager::Instance();

    BuiltTownTest() {
        WorldEventManager::Instance().Awake();
        data.Town->TownRefID = MainMap;
    }

    static DateTime Now() { return ServerClock->Now(); }
    static void AdvanceTime(TimeSpan time) { // also runs the game for a second, so that due timers run
        LocalClock::Set(LocalClock::Now() + time);
        Run(1.2f);
    }
    void BecomeVisitor() { me->HomeTownID = data.Town->ID + 1; }

    // These only tell the game where the player is. No room is built.
    void GoIndoors() { SetCurrentRoom({IdentifierType::HouseInterior, 101}); }
    void GoOutdoors() { SetCurrentRoom(InstanceID::InvalidID); }

    int CountCellsWith(GridOccupants occupant, bool outdoor = true) {
        int count = 0;
        grids.ForEach(outdoor, [&](Grid& cell) { count += cell.TestOccupant(occupant); });
        return count;
    }
    Texts MarkNames() const { // without the locks of the map's landmarks
        Texts names;
        for (auto& mark : scene.OutdoorMarkGroup->Children())
            if (!mark->name.starts_with("ICON_3D_Lock")) names.push_back(mark->name);
        return names;
    }
    static bool Shows(Ptr<SceneObject> parent, const std::string& name) {
        return bool(GOHelper::FindChild(parent, name, /*onlyActive=*/true));
    }

private:
    void SetCurrentRoom(InstanceID room) {
        const WorldSceneData before = *data.GetWorldScene();
        GameManager->SetCurrentScene(before.TownID, before.TownRefID, InstanceID::InvalidID, 0, room, int(room.No), 0);
        Ref<Obj> args = New<IndoorSceneChangedEventArgs>(before);
        if (data.IsOutdoor()) args = New<OutdoorSceneChangedEventArgs>(before);
        GameManager->OnSceneEvent(E_WORLD_EVENT::SCENE_PREPARING, "", args);
    }
};
