/*
 * Builds the record of a town's owner from a resident message and later refreshes part of it from
 * a preview. For the NPC, table values are laid over the message's level, name and looks, so that
 * step has to run after the message has been copied.
 */
#include "state/town/resident_data.h"
#include "core/config/game_config.h"
#include "protocol/avatar.h"
#include "protocol/dweller.h"
#include "protocol/login.h"
#include "protocol/lookup.h"
#include "protocol/outfit.h"
#include "state/avatar/character_appearence_data.h"
#include "state/tables/expected_row.h"

ResidentData::ResidentData(Ref<Orvo::Resident> resident)
    : ID(resident->AvatarId), ShardName(resident->ShardName), Level(resident->LevelPoint), Nickname(resident->Nickname),
      Greeting(resident->Greeting), GameFriendCount(resident->GameFriendCount), FollowerCount(resident->FollowerCount),
      FameRef(resident->FameRef), PenaltyPoint(resident->PenaltyPoint), GuildId(resident->GuildId),
      GuildName(resident->GuildName), GuildLv(resident->GuildLv), Emblem(resident->Emblem), Head(resident->Head),
      Appearence(New<CharacterAppearenceData>()) {
    Appearence->CopyFrom(resident->Gender, OrNew(resident->Outfit));
    if (ID == GameConfig::Contents::NpcTownID) BecomeNpcTownOwner();
}

// The nickname, level, head and looks stay as they were; the first two have setters of their own.
void ResidentData::Renew(const Orvo::AvatarPreview& preview) {
    Greeting = preview.Greeting;
    GameFriendCount = preview.GameFriendCount;
    FollowerCount = preview.FollowerCount;
    GuildId = preview.GuildId;
    GuildName = preview.GuildName;
    GuildLv = preview.GuildLv;
    Emblem = preview.Emblem;
}

void ResidentData::BecomeNpcTownOwner() {
    // Set before the row is looked up, so the NPC's level applies even if its row is missing. The
    // name and looks then stay as the message gave them.
    Level = GameConfig::Contents::NpcTownOwnerLevel;
    auto npc = ExpectedRow<Blueprint::Npc>(GameConfig::Contents::NpcTownOwnerRefID, "NpcRef is null: ");
    if (!npc) return;
    Nickname = L10N(npc)->ExtName;
    for (int32_t piece : {npc->Hair, npc->Face, npc->Body, npc->BodyAcc, npc->HeadAcc}) Appearence->SetEquipment(piece);
    Appearence->SetHairColor(npc->HairColorID);
    Appearence->SetSkinColor(npc->SkinColorID);
}
