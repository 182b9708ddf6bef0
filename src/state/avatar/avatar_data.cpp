#include "state/avatar/avatar_data.h"
#include "characters/base/character_base.h"
#include "engine/object/parse.h"
#include "engine/time/local_clock.h"
#include "protocol/avatar.h"
#include "protocol/login.h"
#include "protocol/outfit.h"
#include "protocol/table.h"
#include "state/avatar/character_appearence_data.h"
#include "state/data_manager.h"
#include "state/tables/expected_row.h"
#include "state/town/town_data.h"

void AvatarStatData::SetExp(int32_t value) {
    exp = value;
    expChangedAt = LocalClock::Now();
}

void AvatarStatData::ResetFX() {
    FxExp = exp;
    FxMaxExp = MaxExp;
}

AvatarData::AvatarData(int64_t avatarID) : ID(avatarID), Appearence(New<AvatarAppearenceData>()) {}

void AvatarData::Set(int64_t homeTownID, std::string nickname, Blueprint::Gender gender, Ref<Orvo::AvatarOutfit> outfit,
    Ref<Orvo::AvatarLevel> level, std::string guildName, int32_t fameRef, Orvo::ParentControlMode parentControlMode,
    int32_t penaltyPoint) {
    HomeTownID = homeTownID;
    Nickname = std::string(Trimmed(nickname));
    ParentControlMode = parentControlMode;
    PenaltyPoint = penaltyPoint;
    if (level) {
        Level = level->Level;
        RewardLevel = level->RewardLevel;
        Stat->SetExp(level->Exp);
        auto row = ExpectedRow<Blueprint::UserLevel>(level->Level, "UserLevel is null: ");
        Stat->MaxExp = row ? row->Exp : 0;
    }
    GuildName = std::move(guildName);
    FameRefID = fameRef;
    Appearence->CopyFrom(gender, outfit ? outfit : New<Orvo::AvatarOutfit>());
}

void AvatarData::Reposition(bool positionAsFollower, bool positionChanged, InstanceID interiorID, Vec3 pos) {
    PositionAsFollower = positionAsFollower;
    PositionChanged = positionChanged;
    Position.TownRefID = DataManager::Instance().Town->TownRefID;
    Position.interiorID = interiorID;
    Position.x = pos.x;
    Position.y = pos.y;
    Position.height = pos.z;
}

void AvatarData::SavePosition(Ptr<CharacterBase> character, InstanceID interiorID) {
    Position.interiorID = interiorID;
    Position.x = character->currentPosition.x;
    Position.y = character->currentPosition.y;
    Position.height = character->currentHeight;
    Position.angle = character->currentAngle;
}

Ref<Orvo::AvatarBaseInfo> AvatarData::BaseInfo() const {
    auto info = New<Orvo::AvatarBaseInfo>();
    info->AvatarID = ID;
    info->Head = Head;
    return info;
}
