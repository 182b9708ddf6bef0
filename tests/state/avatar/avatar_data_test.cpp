/*
 * Checks the client's picture of the player: filling an avatar from the server's data, which
 * clothes are worn and which are seen, and what remains in the DataManager after unloading. The
 * tests put their own rows into the blueprint tables, because avatars and outfits refer to levels
 * and clothes by id and look them up there. The last test works on the one shared DataManager and
 * takes it down in order, first the town and then the whole game.
 */
#include "engine/time/local_clock.h"
#include "game_test.h"
#include "protocol/avatar.h"
#include "protocol/login.h"
#include "protocol/outfit.h"
#include "protocol/table.h"
#include "scripting/behaviortree/blackboard.h"
#include "state/avatar/avatar_data.h"
#include "state/avatar/character_appearence_data.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/orders/raft_data.h"
#include "state/town/town_data.h"

namespace {
using Blueprint::Socket;

struct AvatarDataTest : GameTest {
    // Also enters the piece in the table, where an outfit finds it by its id; a repeated id
    // replaces the earlier row. clearParts names the sockets that the piece hides while worn.
    static Ref<Blueprint::Equipment> Piece(int id, Socket socket, int clearParts = 0) {
        auto piece = New<Blueprint::Equipment>();
        piece->ID = id;
        piece->Socket = socket;
        piece->ClearParts = clearParts;
        Table<Blueprint::Equipment>().insert_or_assign(id, piece);
        return piece;
    }
};
}

TEST_F(AvatarDataTest, TheServersDataFillAnAvatar) {
    auto rules = New<Blueprint::UserLevel>();
    rules->Exp = 300;
    // The avatar below has level 7, so its MaxExp must come from this row.
    Table<Blueprint::UserLevel>().insert_or_assign(7, rules);
    Piece(11, Socket::Hair);
    Piece(0, Socket::Hair); // 0 in an outfit means nothing, even if the table has such a row
    auto outfit = New<Orvo::AvatarOutfit>();
    outfit->HairRef = 11;
    outfit->BodyRef = 99; // the game's data has no such item
    outfit->SkinColorRef = 3;
    auto level = New<Orvo::AvatarLevel>();
    level->Level = 7;
    level->Exp = 120;
    // Fixes the time, so that the moment of the change in experience can be compared exactly.
    LocalClock::Set(DateTime{1000});
    auto avatar = New<AvatarData>(5);
    auto set = [&](std::string nickname, Ref<Orvo::AvatarLevel> l, int fame) {
        avatar->Set(8, nickname, Blueprint::Gender::Female, outfit, l, "Guild", fame, Orvo::ParentControlMode::None, 0);
    };
    set("  Mia \n", level, 1);
    // Spaces and line breaks around the name are cut off.
    EXPECT_EQ(avatar->Nickname.Get(), "Mia");
    EXPECT_EQ(avatar->Stat->MaxExp, 300);
    EXPECT_EQ(avatar->Stat->ExpChangedAt(), DateTime{1000});
    EXPECT_TRUE(avatar->Appearence->IsEquipped(11));
    EXPECT_EQ(avatar->Appearence->GetAvatarOutfit()->SkinColorRef, 3);
    EXPECT_EQ(avatar->Stat->FxExp, 0) << "shown when the reward has arrived";
    avatar->Stat->ResetFX();
    // FxExp is the value on display. It lags behind the real experience until ResetFX brings it up
    // to 120.
    EXPECT_EQ(avatar->Stat->FxExp, 120);
    set("", nullptr, 2);
    // The second call brought no level, which keeps the 7 from before, while the fame sent with it
    // replaces the old one.
    EXPECT_EQ(avatar->Level, 7);
    EXPECT_EQ(avatar->FameRefID, 2);
}

TEST_F(AvatarDataTest, CoveredClothesStayOnAndBecomeVisibleAgain) {
    CharacterAppearenceData look;
    // Coat and shirt share the Body socket, so one replaces the other. The coat and the cape both
    // hide BodyAcc, where the bag goes, but the shirt hides nothing.
    auto bag = Piece(1, Socket::BodyAcc), coat = Piece(2, Socket::Body, int(Socket::BodyAcc)),
         shirt = Piece(3, Socket::Body), cape = Piece(4, Socket::HeadAcc, int(Socket::BodyAcc));
    look.SetEquipment(1);
    look.SetEquipment(2);
    // Being worn and being visible are separate: the coat hides the bag without taking it off.
    EXPECT_TRUE(look.IsEquipped(1));
    EXPECT_FALSE(look.GetVisibleEquippment(Socket::BodyAcc));
    EXPECT_FALSE(look.CanEquippable(bag)) << "under the coat";
    EXPECT_FALSE(look.CanEquippable(cape)) << "over what the coat covers already";
    EXPECT_TRUE(look.CanEquippable(shirt));
    look.SetEquipment(shirt);
    // The shirt has pushed out the coat, so the bag shows again without being put on anew.
    EXPECT_EQ(look.GetVisibleEquippment(Socket::BodyAcc), bag);
}

TEST_F(AvatarDataTest, UnloadingRemovesTheTownAndThenThePlayer) {
    auto& data = DataManager::Instance();
    auto me = data.NewMyAvatar(5);
    // Asking again for the same player returns the existing avatar instead of a second one.
    EXPECT_EQ(data.NewMyAvatar(5), me);
    data.Town = New<TownData>();
    // The containers differ in type, so the visitor is a generic lambda. A new kind of thing in
    // the town needs its visit here to be covered.
    auto forEachKind = [&](auto visit) {
        visit(data.Animals), visit(data.ArtifactMixers), visit(data.Boats), visit(data.Facilities);
        visit(data.Factories), visit(data.FactoryProducts), visit(data.FactorySkins), visit(data.Farms);
        visit(data.FieldDecos), visit(data.FriendGifts), visit(data.Letters), visit(data.Livestocks);
        visit(data.NamePlates), visit(data.Packages), visit(data.Posies), visit(data.Ranches), visit(data.Shellfishes);
        visit(data.Sites), visit(data.SpecialtyMakers), visit(data.TreasureBoxes), visit(data.Trees);
    };
    int left = 0;
    // The index operator adds an entry under 1, so no container is empty before unloading.
    forEachKind([](auto& things) { things[1]; });
    data.Raft = New<RaftData>();
    // Puts the player inside a house, so that IsOutdoor below shows that the scene was reset as
    // well.
    data.SetCurrentScene(1, 1, {IdentifierType::House, 3}, 1, {IdentifierType::HouseInterior, 3}, 1, 5);
    data.UnloadTown(true);
    EXPECT_TRUE(data.Town) << "only its scene is built again";
    data.UnloadTown(false);
    // Adds 1 for each container that still holds something, so 0 means all were emptied.
    forEachKind([&](auto& things) { left += !things.empty(); });
    EXPECT_EQ(left, 0);
    EXPECT_TRUE(!data.Town && !data.Raft.Get() && data.IsOutdoor());
    // The player outlives the town and goes only with UnloadGame.
    EXPECT_EQ(data.MyAvatar, me);
    data.SocialInfos[7];
    data.PeerLocations[1];
    data.UnloadGame();
    EXPECT_TRUE(!data.MyAvatar && data.Avatars.empty() && data.SocialInfos.empty() && data.PeerLocations.empty());
    // A range from 3 to 3 has one possible result, so the random function can be checked exactly.
    EXPECT_EQ(data.Blackboard->GetIntFromExpr("$Math.Rand(3, 3)"), 3) << "scripts still work";
}
