/*
 * Checks which display name an Identity gives for an ID and a reference number, and which ID it
 * follows. The first test fills the NPC tables and the avatar map before it asks for names; the
 * second binds the component to changeable values and then alters them.
 */
#include "game_test.h"
#include "protocol/dweller.h"
#include "protocol/table.h"
#include "state/avatar/avatar_data.h"
#include "state/data_manager.h"
#include "world/objects/identity.h"

using IdentityTest = GameTest;

TEST_F(IdentityTest, NpcsAndAvatarsHaveNames) {
    auto npc = New<Blueprint::Npc>();
    auto texts = New<Blueprint::L10N::Npc>();
    npc->ID = 5;
    texts->ExtName = "Rosa";
    Table<Blueprint::Npc>().insert_or_assign(5, npc);
    Table<Blueprint::L10N::Npc>().insert_or_assign(5, texts);
    (DataManager::Instance().Avatars[9] = New<AvatarData>(9))->Nickname = "Ann";

    auto identity = SceneObject::Create("thing")->Add<Identity>();
    auto name = [&](IdentifierType type, int64_t no, int32_t refID) {
        identity->Set(InstanceID{type, no}, refID);
        return identity->GetUIName();
    };
    using enum IdentifierType;
    // NPC 6 has no row and avatar 8 is unknown, so both give an empty name. Reference 0 makes an
    // NPC "Unnamed", and a farm is "Unnamed" even with reference 5.
    EXPECT_EQ((Texts{name(Npc, 1, 5), name(Npc, 1, 6), name(Npc, 1, 0), name(Avatar, 9, 0), name(Avatar, 8, 0),
                  name(Farm, 9, 5)}),
        (Texts{"Rosa", "", "Unnamed", "Ann", "", "Unnamed"}));
}

TEST_F(IdentityTest, ItFollowsOnlyTheLatestId) {
    Value<InstanceID> first({IdentifierType::Farm, 1}), second({IdentifierType::Tree, 2});
    auto identity = SceneObject::Create("thing")->Add<Identity>();
    identity->Set(first, 0);
    first = {IdentifierType::Farm, 3};
    EXPECT_EQ(identity->ID().No, 3);
    // From here on changes to first must be ignored, so the number stays 2 instead of becoming 4.
    identity->Set(second, 0);
    first = {IdentifierType::Farm, 4};
    EXPECT_EQ(identity->ID().No, 2);
}
