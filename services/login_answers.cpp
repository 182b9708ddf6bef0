#include "protocol/achievement.h"
#include "protocol/avatar.h"
#include "protocol/interior.h"
#include "protocol/login.h"
#include "protocol/mail.h"
#include "protocol/money.h"
#include "protocol/outfit.h"
#include "protocol/storage.h"
#include "protocol/town.h"
#include "services/game_service.h"

namespace {
constexpr int storeCapacity = 50;

Ref<Orvo::AvatarBag> AvatarBagOf(const GameService::Player& player, DateTime now) {
    auto bag = New<Orvo::AvatarBag>();
    bag->Gender = Orvo::Blueprint::Gender(player.gender);
    bag->Outfit = player.outfit;
    bag->Nickname = player.nickname;
    bag->AvatarLevel = New<Orvo::AvatarLevel>();
    bag->AvatarLevel->Level = bag->AvatarLevel->RewardLevel = 1;
    bag->AvatarMoney = New<Orvo::AvatarMoney>();
    bag->AvatarMoney->Coin = 100;
    bag->AvatarMoney->Crystal = bag->AvatarMoney->Heart = 10;
    bag->Furniture = New<Orvo::FurnitureInfo>();
    bag->Barn = New<Orvo::BarnInfo>();
    bag->Barn->BarnWareHouseRef = 1;
    bag->Barn->BarnCapacity = storeCapacity;
    bag->Silo = New<Orvo::SiloInfo>();
    bag->Silo->SiloWareHouseRef = 1;
    bag->Silo->SiloCapacity = storeCapacity;
    auto preference = New<Orvo::AvatarPreference>(); // an empty list would not travel
    preference->Type = Orvo::Blueprint::AvatarPreferenceType(1);
    preference->Active = true;
    bag->AvatarPreferenceList = {preference};
    bag->AvatarFame = New<Orvo::AvatarFame>();
    bag->AvatarFame->FameRef = 1;
    bag->AvatarMail = New<Orvo::AvatarMail>();
    bag->AvatarSocialMail = New<Orvo::AvatarSocialMail>();
    bag->AvatarMail->WillUpdateAt = bag->AvatarSocialMail->WillUpdateAt = now + Minutes(60 * 24);
    bag->Head = New<Orvo::AvatarHead>();
    bag->Head->HeadImageId = 1;
    return bag;
}

Ref<Orvo::TownBag> TownBagOf(const GameService::Player& owner, HostId group, DateTime now) {
    auto bag = New<Orvo::TownBag>();
    bag->Resident = New<Orvo::Resident>();
    bag->Resident->AvatarId = owner.id;
    bag->Resident->Gender = Orvo::Blueprint::Gender(owner.gender);
    bag->Resident->Nickname = owner.nickname;
    bag->Resident->LevelPoint = 1;
    bag->Resident->Outfit = owner.outfit;
    bag->GroupId = group;
    bag->TownName = owner.nickname;
    bag->TownCreatedAt = {now.ticks - Minutes(60 * 24).ticks};
    bag->DayNightState = Orvo::TownDayNightState::DayAlways;
    bag->ClientResourceSeqNo = -1;
    bag->TownRefList = {1};
    return bag;
}

Ref<Orvo::AvatarOutfit> FirstOutfit() {
    auto outfit = New<Orvo::AvatarOutfit>();
    outfit->HairRef = 10000;
    outfit->FaceRef = 10002;
    outfit->BodyRef = 10001;
    outfit->HairColorRef = outfit->SkinColorRef = 1;
    return outfit;
}
}

GameService::Player& GameService::FindPlayer(int64_t id) {
    auto [player, isNew] = players_.try_emplace(id);
    if (isNew) {
        player->second.id = id;
        player->second.hasTown = !options_.newPlayers;
        player->second.outfit = FirstOutfit();
    }
    return player->second;
}

bool GameService::Authenticate(Client& client, int64_t id, int32_t sessionKey) {
    auto player = players_.find(id);
    if (player == players_.end() || player->second.sessionKey != sessionKey) return false;
    client.player = &player->second;
    return true;
}

HostId GameService::EnterTown(Client& client, int64_t town) {
    for (auto& [id, group] : groups_) town_.net.RemoveFromGroup(group, client.host);
    auto [entry, isNew] = groups_.try_emplace(town);
    if (isNew) entry->second = town_.net.NewGroup();
    town_.net.AddToGroup(entry->second, client.host, "player");
    return entry->second;
}

void GameService::AnswerLogin() {
    OnRequest<Orvo::DSAccountAuthReq, Orvo::DSAccountAuthAck>([this](Client& client, auto& request, auto& answer) {
        if (!Authenticate(client, request.AvatarId, request.GlobalSessionKey)) {
            answer.Result = Orvo::DSAccountAuthResult::BadAvatarId;
            return;
        }
        answer.MyTownId = client.player->hasTown ? client.player->id : 0;
        answer.LevelPoint = 1;
    });
    OnRequest<Orvo::DSTownBookingReq, Orvo::DSTownBookingAck>([this](Client&, auto&, auto& answer) {
        answer.TownServerIp = "127.0.0.1";
        answer.TownServerPort = town_.net.Port();
    });
    OnRequest<Orvo::TSAccountAuthReq, Orvo::TSAccountAuthAck>([this](Client& client, auto& request, auto& answer) {
        answer.ServerTime = Now();
        answer.ShardName = "local";
        if (!Authenticate(client, request.AvatarId, request.GlobalSessionKey))
            answer.Result = Orvo::TSAccountAuthResult::BadAvatarId;
    });
    OnRequest<Orvo::AvatarRegisterReq, Orvo::AvatarRegisterAck>([](Client& client, auto& request, auto& answer) {
        if (answer.Result != Orvo::AvatarRegisterResult::Success) return;
        client.player->hasTown = true;
        client.player->gender = int32_t(request.Gender);
        if (request.Outfit) client.player->outfit = request.Outfit;
    });
    OnRequest<Orvo::AvatarTownLoginVisitReq, Orvo::AvatarTownLoginVisitAck>(
        [this](Client& client, auto& request, auto& answer) {
            if (answer.Result != Orvo::AvatarTownLoginVisitResult::Success) return;
            Player& owner = request.TownId ? FindPlayer(request.TownId) : *client.player;
            answer.AvatarBag = AvatarBagOf(*client.player, Now());
            answer.TownBag = TownBagOf(owner, EnterTown(client, owner.id), Now());
        });
}
