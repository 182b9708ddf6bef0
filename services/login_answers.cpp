#include "protocol/avatar.h"
#include "protocol/chat.h"
#include "protocol/message.h"
#include "protocol/money.h"
#include "services/game_service.h"
#include "services/rules/people/friends.h"
#include "services/rules/shops/sales.h"
#include <filesystem>

GameService::Player& GameService::FindOrAddPlayer(int64_t id) { return players_.try_emplace(id, id).first->second; }

bool GameService::Authenticate(Client& client, int64_t id, int32_t sessionKey) {
    auto player = players_.find(id);
    if (!sessionKey || player == players_.end() || player->second.sessionKey != sessionKey) return false;
    client.player = &player->second;
    return true;
}

bool GameService::IsSessionReplaced(int64_t id, int32_t sessionKey) const {
    auto player = players_.find(id);
    return player != players_.end() && std::ranges::count(player->second.replacedKeys, sessionKey);
}

// Disconnects the player's other devices, because only the one that logged in last can play. If a device has logged in
// again because it lost its connection, the notification goes to the lost connection and isn't seen.
void GameService::EndEarlierSessions(const Client& latest) {
    std::vector<HostId> earlier;
    for (auto& [host, client] : town_.clients)
        if (client.player == latest.player && host != latest.host) earlier.push_back(host);
    for (HostId host : earlier) {
        Transmit(town_, host, WriteMessage(*New<Orvo::TSAccountSessionDuplicateNoti>()));
        town_.net.Disconnect(host);
    }
}

bool GameService::HasTown(int64_t player) const {
    return store_.Records().contains({New<Orvo::TownBag>()->type().name, player});
}

void GameService::EnsurePlayer(int64_t player) {
    ActAs(player, player, [&] {
        options_.grown && !Rules::IsSimulated(player) ? Rules::CreateGrownPlayer() : Rules::CreatePlayer();
        if (!options_.tutorials) Rules::FinishTutorials();
    });
}

bool GameService::EnsureTown(int64_t town) {
    if (Rules::IsSimulated(town) || town == Rules::NpcTownId) ActAs(town, town, Rules::CreatePlayer);
    return HasTown(town);
}

bool GameService::IsAnybodyIn(int64_t town, int64_t except) const {
    return std::ranges::any_of(
        players_, [=](auto& entry) { return entry.second.town == town && entry.second.id != except; });
}

HostId GameService::EnterTown(Client& client, int64_t town) {
    for (auto& [id, group] : groups_) town_.net.RemoveFromGroup(group, client.host);
    client.town = town;
    client.isLoading = true;
    client.delayedNotifications.clear();
    EnterTown(*client.player, town);
    auto [entry, isNew] = groups_.try_emplace(town);
    if (isNew) entry->second = town_.net.NewGroup();
    town_.net.AddToGroup(entry->second, client.host, "player");
    return entry->second;
}

// Tells players why they are in a new town: the saved one couldn't be read.
static Ref<Orvo::RealTimeNotice> NoticeOfDamage(const std::string& file, DateTime now, const std::string& language) {
    constexpr char withoutStore[] = "_-1"; // the key is a language and the ID of the app store; -1: there is none
    constexpr TimeSpan arriving = Seconds(15), shown = Minutes(1);
    bool isChinese = language.starts_with("zh");
    const std::string key = language + withoutStore, name = std::filesystem::path(file).filename().string();
    auto notice = New<Orvo::RealTimeNotice>();
    notice->StartAt = now + arriving; // not earlier, because the curtain hides it while the town loads
    notice->EndAt = now + shown;      // until then, clients show it again in each area that the player enters
    notice->Title = New<Map<std::string, std::string>>();
    notice->Title.insert_or_assign(key, isChinese ? "你的小镇无法读取" : "Your town could not be read");
    notice->Content = New<Map<std::string, std::string>>();
    notice->Content.insert_or_assign(
        key, isChinese ? "存档已损坏，现已保存为 " + name + "。如果没有备份，你将重新开始。"
                       : "Its file was damaged, and is now called " + name + ". Without a backup, you start over.");
    return notice;
}

// Reports an order that the player has paid for, but not received.
static void FillInPaidOrder(Orvo::TSAccountAuthAck& response) {
    auto order = Rules::FirstOrderToCollect();
    if (!order) return;
    response.PaymentTransactionPending = true;
    response.TransactionId = order->TransactionId;
    response.SaleItemRef = order->SaleItemRef;
    response.PaymentRef = order->PaymentRef;
}

void GameService::AddDispatchLoginHandlers() {
    OnRequest<Orvo::DSAccountAuthReq, Orvo::DSAccountAuthAck>([this](Client& client, auto& request, auto& response) {
        if (!Authenticate(client, request.AvatarId, request.GlobalSessionKey)) {
            using enum Orvo::DSAccountAuthResult;
            response.Result =
                IsSessionReplaced(request.AvatarId, request.GlobalSessionKey) ? DuplicatedSession : BadAvatarId;
            return;
        }
        client.player->language = request.DeviceLangCode; // a player who is created here gets a name in this language
        if (!options_.newPlayers || Rules::IsSimulated(request.AvatarId)) EnsurePlayer(request.AvatarId);
        ActAs(request.AvatarId, request.AvatarId, [&] {
            auto bag = Rules::FindStored<Orvo::AvatarBag>(request.AvatarId);
            response.MyTownId = bag ? request.AvatarId : 0;
            response.LevelPoint = bag ? bag->AvatarLevel->Level : 1;
        });
    });
    OnRequest<Orvo::DSTownBookingReq, Orvo::DSTownBookingAck>([this](Client& client, auto& request, auto& response) {
        // The player's own town may not exist yet.
        bool isOwn = request.TownId == 0 || request.TownId == client.player->id;
        if (!isOwn && !EnsureTown(request.TownId)) response.Result = Orvo::DSTownBookingResult::BadTownId;
        ActAs(client.player->id, client.player->id, [&] {
            if (Rules::HasBlocked(request.TownId, client.player->id))
                response.Result = Orvo::DSTownBookingResult::BlockAvatarBooking;
        });
        response.TownServerIp = "127.0.0.1";
        response.TownServerPort = town_.net.Port();
    });
}

void GameService::AddTownLoginHandlers() {
    OnRequest<Orvo::TSAccountAuthReq, Orvo::TSAccountAuthAck>([this](Client& client, auto& request, auto& response) {
        response.ServerTime = Now();
        bool isAdmitted = accounts_.IsTokenAccepted(request.AvatarId, request.AccessToken);
        if (!isAdmitted || !Authenticate(client, request.AvatarId, request.GlobalSessionKey)) {
            using enum Orvo::TSAccountAuthResult;
            bool isReplaced = IsSessionReplaced(request.AvatarId, request.GlobalSessionKey) ||
                              accounts_.IsTokenReplaced(request.AvatarId, request.AccessToken);
            response.Result = isReplaced ? DuplicatedSession : BadAvatarId;
            return;
        }
        EndEarlierSessions(client);
        ActAs(client.player->id, client.player->id, [&] {
            response.ShardName = Rules::Translated(Rules::ShardName); // shown to new players, who have no town yet
            FillInPaidOrder(response);
        });
    });
    OnRequest<Orvo::AvatarRegisterReq, Orvo::AvatarRegisterAck>([this](Client& client, auto& request, auto& response) {
        if (response.Result != Orvo::AvatarRegisterResult::Success) return;
        if (HasTown(client.player->id)) {
            response.Result = Orvo::AvatarRegisterResult::DuplicatedAvatarId;
            return;
        }
        client.player->language = request.UiLangCode;
        EnsurePlayer(client.player->id);
        ActAs(client.player->id, client.player->id, [&] {
            Rules::Me().Gender = request.Gender;
            if (request.Outfit) Rules::Me().Outfit = request.Outfit;
        });
    });
    OnRequest<Orvo::AvatarTownLoginVisitReq, Orvo::AvatarTownLoginVisitAck>(
        [this](Client& client, auto& request, auto& response) {
            using enum Orvo::AvatarTownLoginVisitResult;
            int64_t me = client.player->id, town = request.TownId ? request.TownId : me;
            if (!EnsureTown(town)) response.Result = BadTownId;
            if (request.AvatarId != me || !HasTown(me)) response.Result = BadAvatarId;
            if (response.Result != Success) return;
            client.player->language = request.UiLangCode;
            // When players choose another language, their client forgets the chat channel, so that they get a new one. The
            // earlier language isn't in `language`, because each login first sets that to the device's language.
            const std::string before = std::exchange(client.player->languageInTown, request.UiLangCode);
            const bool needsChannel = !request.ChatChannelRef && !before.empty() && before != request.UiLangCode;
            if (client.player->town != town) LeaveTown(*client.player);
            ActAs(me, town, [&] {
                if (needsChannel) Rules::Me().ChatChannelRef = 0; // the arrival chooses one for the new language
                Rules::Arrive(response, IsAnybodyIn(town, /*except=*/me));
            });
            response.TownBag->GroupId = EnterTown(client, town);
            if (auto& file = store_.DamagedFile(); !file.empty() && !client.player->knowsOfDamage) {
                auto notice = response.TownBag->RealTimeNotice = NoticeOfDamage(file, Now(), request.UiLangCode);
                // Players who leave or lose the connection earlier may not have seen the notice, so they get it again.
                auto remember = [player = client.player] { player->knowsOfDamage = true; };
                scheduled_.push_back({{notice->EndAt, /*onlyHere=*/true, remember}, me, town});
            }
        });
}
