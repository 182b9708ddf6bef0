/*
 * Checks where ChooseArrival puts a returning player. The test writes a last location into the
 * local player data, builds a TownBag by hand, and compares the chosen town reference, interior
 * and angle with a table of expectations.
 */
#include "app/sample_data.h"
#include "characters/agents/agent_data.h"
#include "game_test.h"
#include "jobs/session/saved_arrival.h"
#include "protocol/fish.h"
#include "protocol/login.h"
#include "protocol/outfit.h"
#include "protocol/town.h"
#include "records.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/session/player_local_data.h"

using SavedArrivalTest = GameTest;

TEST_F(SavedArrivalTest, ThePlayerReturnsToTheSavedPlaceIfItStillExists) {
    using Key = PlayerLocalData::Key;
    LoadSampleTables();
    auto me = DataManager::Instance().MyAvatar = New<MyAvatarData>();
    me->Level = 30; // may enter every building
    auto town = New<Orvo::TownBag>();
    town->House = New<Orvo::House>();
    town->House->TownRef = 3;
    town->Aquarium = New<Orvo::Aquarium>();
    town->Aquarium->TownRef = 4;
    town->Aquarium->State = Orvo::AquariumState::Normal;
    AddRow<Blueprint::BeautyShop>(700, "'Dummy':true");
    town->BeautyShop = New<Orvo::BeautyShop>();
    town->BeautyShop->BeautyShopRef = 700; // still closed
    town->BeautyShop->State = Orvo::BeautyShopState::Normal;
    // A row holds the saved state, then the expected town reference and spawn place. With
    // "Aquarium" saved in the player's own town, the result is the aquarium's TownRef 4 at the
    // saved angle. Saved in another town by a player who comes rarely, it becomes the house, with
    // TownRef 3 and angle 0.
    struct {
        std::string building;
        bool inMyTown, comesRarely;
        int area;
        std::string place;
    } cases[] = {{"", true, false, 2, "none"}, {"Undefined", true, false, 2, "Undefined at 90"},
        {"House", true, false, 3, "HouseInterior at 90"}, {"House", false, false, 2, "none"},
        {"Aquarium", true, false, 4, "AquariumInterior at 90"}, {"Aquarium", false, true, 3, "HouseInterior at 0"},
        {"CraftShop", true, false, 2, "none"}, {"Shop", true, false, 2, "none"},
        {"BeautyShop", true, false, 2, "none"}};
    auto local = DataManager::Instance().Local;
    // These two values stay the same for all rows, so an area of 2 means that the saved town
    // reference was kept.
    local->Set(Key::AvatarLoc_TownRef, 2);
    local->Set(Key::AvatarLoc_Angle, 90.f);
    for (auto& c : cases) {
        local->Set(Key::AvatarLoc_BuildingType, c.building);
        local->Set(Key::AvatarLoc_InMyTown, c.inMyTown);
        me->LoginFreq = c.comesRarely ? Orvo::LoginFreq::Rarely : Orvo::LoginFreq::Normal;
        auto arrival = ChooseArrival(*town);
        auto at = arrival.spawnLoc;
        // The int cast makes the text "90" instead of "90.000000".
        EXPECT_EQ(at ? Name(at->interiorID.Type) + " at " + std::to_string(int(at->targetAngle)) : "none", c.place);
        EXPECT_EQ(arrival.townRefID, c.area) << c.building;
        EXPECT_EQ(bool(arrival.intoBuilding), arrival.IsIndoor()) << c.building;
    }
}
