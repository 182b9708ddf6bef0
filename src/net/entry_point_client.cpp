/*
 * Posts one request to the entry service and turns the reply into a SystemResult.
 * RequestEntryServer builds the record, waits for the reply and hands it to ResponseEntryServer,
 * which checks the transfer, then the HTTP status, then the message. Accept runs just for a
 * successful reply, and spreads the addresses, the session key and the user ID over the account,
 * the connection and the network manager. The result means something once the routine has ended,
 * because it is set to success at the start.
 */
#include "net/entry_point_client.h"
#include "core/config/game_config.h"
#include "core/game/game_manager.h"
#include "engine/object/parse.h"
#include "engine/web/web_request.h"
#include "foundation/log/log_channels.h"
#include "net/message_hash.h"
#include "net/network_manager.h"
#include "platform/in_game_tools.h"
#include "platform/publisher/zentro_adapter.h"
#include "platform/publisher/zentro_config.h"
#include "protocol/login.h"
#include "protocol/message.h"
#include "state/data_manager.h"
#include "state/session/account_info.h"
#include "state/session/connection_info.h"
#include "state/session/player_local_data.h"
#include <map>

using Orvo::ESEntryPointResult;

// Translates the service's refusals into the codes of the client. A result without a line here
// ends as EntryPoint_Exception with "Undefined error" in its log, so a new refusal needs a line to
// get its own code.
static const std::map<ESEntryPointResult, SystemResultCode> codes = {
    {ESEntryPointResult::UnderMaintenance, SystemResultCode::EntryPoint_UnderMaintenance},
    {ESEntryPointResult::BadClientVersion, SystemResultCode::EntryPoint_BadClientVer},
    {ESEntryPointResult::BadMarketType, SystemResultCode::EntryPoint_BadMarketType},
    {ESEntryPointResult::BadProtocolVersion, SystemResultCode::EntryPoint_BadProtocolVersion},
    {ESEntryPointResult::BadAssetBundleVersion, SystemResultCode::EntryPoint_BadAssetBundleVersion},
    {ESEntryPointResult::BadRevision, SystemResultCode::EntryPoint_BadRevision},
    {ESEntryPointResult::BadClientInfo, SystemResultCode::EntryPoint_BadClientInfo},
    {ESEntryPointResult::BadAvatarId, SystemResultCode::EntryPoint_BadAvatarId},
    {ESEntryPointResult::CannotFindServer, SystemResultCode::EntryPoint_CannotFindServer},
    {ESEntryPointResult::BadDeviceCountryCode, SystemResultCode::EntryPoint_BadDeviceCountryCode},
    {ESEntryPointResult::BadMccCountryCode, SystemResultCode::EntryPoint_BadMccCountryCode},
    {ESEntryPointResult::BadIpCountryCode, SystemResultCode::EntryPoint_BadIpCountryCode},
    {ESEntryPointResult::BadDeviceLangCode, SystemResultCode::EntryPoint_BadDeviceLangCode},
    {ESEntryPointResult::DuplicatedSession, SystemResultCode::EntryPoint_DuplicatedSession},
    {ESEntryPointResult::BadTownId, SystemResultCode::EntryPoint_BadTownId},
    {ESEntryPointResult::BadShardRule, SystemResultCode::EntryPoint_BadShardRule},
};

static Ref<Orvo::ESEntryPointReq> NewRequest(int64_t townID) {
    auto& account = *GameManager->Account;
    auto req = New<Orvo::ESEntryPointReq>();
    req->Version = GameConfig::GetApplicationVersion();
    req->MarketType = GameConfig::Build->MarketType;
    req->Info = GameConfig::GetClientInfo();
    // With a LoginCount of 0 the game is starting. Any other count makes this a reconnection.
    req->ConnectionMode = account.LoginCount ? Orvo::ConnectionMode::ConnectionLoss : Orvo::ConnectionMode::GameStart;
    // AvatarId carries the account's user ID. Accept treats the field of the same name in the
    // reply the same way.
    req->AvatarId = account.UserID();
    req->DeviceCountryCode = account.DeviceCountryCode();
    req->MccCountryCode = account.MccCountryCode();
    req->IpCountryCode = account.IpCountryCode();
    req->DeviceLangCode = account.DeviceLanguage();
    // This is the key from the last successful reply, which Accept stored. Each new success
    // replaces it.
    req->GlobalSessionKey = GameManager->Connection->GlobalSessionKey;
    req->TownId = townID;
    req->Publisher = Orvo::Publisher::Zentro;
    return req;
}

// Removes all slashes at the end, so that a path can be added with exactly one: "host//" becomes
// "host", and then "host/ProfileImage". An empty URL stays empty.
static std::string WithoutSlashes(std::string url) {
    while (url.ends_with('/')) url.pop_back();
    return url;
}

static void Accept(const Orvo::ESEntryPointAck& ack) {
    auto& account = *GameManager->Account;
    auto& connection = *GameManager->Connection;
    // Must be read before SetUserID below, or the comparison could not notice a change of user.
    int64_t oldUserID = account.UserID();
    connection.DispatchUrl = ack.DispatchServerIp;
    connection.DispatchPort = ack.DispatchServerPort;
    connection.GlobalSessionKey = ack.GlobalSessionKey;
    account.SetUserID(ack.AvatarId);
    ZentroConfig->CameraType =
        DataManager::Instance().Local->Get(PlayerLocalData::Key::Setting_CameraRotate, ZentroConfig->CameraType);
    // True when the service has assigned another ID, for example 57 where the account had 0. If 57
    // comes back for 57, the flag stays false and the publisher's adapter is not told again.
    // SetUserID has to come first, because the adapter's user ID is read from the account.
    if (ack.AvatarId != oldUserID) {
        account.NewShardID = true;
        ZentroAdapter::SetLoginUser(std::to_string(account.NoShardUserID()));
        ZentroAdapter::UpdateUserInfo();
    }
    NetworkManager::Instance().SetDispatchServerAddress({ack.DispatchServerIp, ack.DispatchServerPort});
    connection.ProfileImageUploadUrl = ack.ImageServerUrl;
    connection.ProfileImageDownloadUrl = ack.ImageDownloadUrl;
    // Just the upload address gets the extra path. The connection keeps both URLs as they were
    // received.
    GameManager->Tools->SetProfileServers(
        WithoutSlashes(ack.ImageServerUrl) + "/ProfileImage", WithoutSlashes(ack.ImageDownloadUrl));
    LCon::Log(" | DispatchUrl: {0}:{1}", ack.DispatchServerIp, ack.DispatchServerPort);
    LCon::Log(" | ImageServerUrl: {0}", ack.ImageServerUrl);
    LCon::Log(" | ImageDownloadUrl: {0}", ack.ImageDownloadUrl);
}

// The result for a reply that arrived but can't be used. The log text tells the cases apart, since
// they share one code.
static Ref<SystemResult> Unreadable(const WebRequest& request, std::string log) {
    return SystemResult::New(request.url, SystemResultCode::EntryPoint_Exception)->SetLog(std::move(log));
}

static Ref<SystemResult> ReadResponse(const WebRequest& request) {
    // The empty record serves to look up the type, whose ID the header must match.
    const RecordType& type = New<Orvo::ESEntryPointAck>()->type();
    std::string header = request.Header("X-MessageId");
    // Checks the header before the body is read, so that a body of another type is not taken for
    // an ack. Parse has to come first, because it fills in the ID that is then compared.
    if (int32_t id = 0; !Parse(header, id) || id != MessageHash::ToId(type)) {
        LCon::LogError("ResponseEntryServer MessageID is error : {0} -> {1}", header, MessageHash::ToId(type));
        return Unreadable(request, "Illegal Entrypoint Response");
    }
    auto ack = As<Orvo::ESEntryPointAck>(ReadMessage(type, request.response));
    if (!ack) {
        LCon::LogError("ResponseEntryServer msg is null or not AckBase");
        return Unreadable(request, "msg is null");
    }
    LCon::Log("ResponseEntryServer result : {0}", Name(ack->Result));
    // Success is dealt with before the table is searched, since it has no entry there.
    if (ack->Result == ESEntryPointResult::Success) {
        Accept(*ack);
        return SystemResult::Success();
    }
    auto code = codes.find(ack->Result);
    if (code != codes.end()) return SystemResult::New(code->second);
    return Unreadable(request, "Undefined error: " + Name(ack->Result));
}

static Ref<SystemResult> ResponseEntryServer(const WebRequest& request) {
    // Reset before any check, so that a failed request also leaves it false. Accept alone sets it
    // again in this code, if the ID has changed.
    GameManager->Account->NewShardID = false;
    if (request.NetworkError()) {
        LCon::LogError("ResponseEntryServer is error : {0} {1}", request.status, request.error);
        return SystemResult::New(request.url, SystemResultCode::EntryPoint_NetworkFailed)->SetLog(request.error);
    }
    if (request.HttpError()) {
        LCon::LogError("ResponseEntryServer is HttpFailed : {0} {1}", request.status, request.error);
        return SystemResult::New(request.url, SystemResultCode::EntryPoint_HttpFailed)->SetHttpError(request.status);
    }
    // Covers Accept as well as the decoding, so that an exception becomes a result instead of
    // leaving the routine.
    try {
        return ReadResponse(request);
    } catch (const std::exception& e) {
        LCon::LogError("ResponseEntryServer is exception : {0}", e.what());
        // The exception has to be captured inside this block. After it, current_exception would no
        // longer return it.
        return Unreadable(request, "")->SetException(std::current_exception());
    }
}

Routine EntryPointClient::RequestEntryServer(std::string url, int64_t townID) {
    // Clears the failure of an earlier request, in case the same client is used again.
    result = SystemResult::Success();
    auto message = NewRequest(townID);
    LCon::Log("RequestEntryServer {0} TownID={1}", url, townID);
    auto request = WebRequest::Post(url, Encode(*message), "application/x-thrift");
    request->timeout = float(GameConfig::Network->EngineWebRequestTimeOuInSec);
    // The type's ID travels in a header in both directions. ReadResponse expects the ack's ID
    // under the same name.
    request->headers["X-MessageId"] = std::to_string(MessageHash::ToId(message->type()));
    request->headers["Accept"] = "application/x-thrift";
    YIELD(request);
    result = ResponseEntryServer(*request);
}
