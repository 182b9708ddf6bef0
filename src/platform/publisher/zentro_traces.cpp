// The events of the publisher's statistics. The publisher defines their keys, the order, and which numbers are sent as
// text.
#include "core/config/game_config.h"
#include "core/config/system_result.h"
#include "core/game/game_manager.h"
#include "core/game/server_clock.h"
#include "core/locale/locale.h"
#include "engine/device/device_info.h"
#include "foundation/log/log_channels.h"
#include "foundation/text/json_util.h"
#include "net/network_manager.h"
#include "platform/hub/quillon_hub_plugin.h"
#include "platform/native/t_native_calls.h"
#include "platform/publisher/facebook_helper.h"
#include "platform/publisher/koru/koru_one_sdk.h"
#include "platform/publisher/traced_goods.h"
#include "platform/publisher/zentro_adapter.h"
#include "platform/publisher/zentro_config.h"
#include "platform/publisher/zentro_sdk.h"
#include "state/avatar/my_avatar_data.h"
#include "state/changes/asset_args.h"
#include "state/data_manager.h"
#include "state/session/account_info.h"
#include "state/session/app_statistics.h"
#include "state/session/iap_data.h"

using nlohmann::ordered_json;

namespace {
struct TraceState final : Obj {
    bool isTraceLogin = false; // a login was reported, and no logout since
};
PerGame<TraceState> trace;

// Looks the account up on each call instead of caching it, so events follow a change of account.
// An account must exist before an event that uses it is sent.
const AccountInfo& Account() { return *GameManager->Account; }

std::string ServerID() { return std::to_string(Account().ShardID()); }

std::string RoleID() { return std::to_string(Account().AvatarID()); }

// Most events begin with the properties that VersionOnly or VersionAndLevel returns.
ordered_json VersionOnly() { return {{"app_version", GameConfig::GetVersionString()}}; }

// The JSON keeps its keys in the order of insertion, so here the level comes directly after the
// version. Events that need it in a later place start from VersionOnly and add it themselves.
ordered_json VersionAndLevel() {
    ordered_json properties = VersionOnly();
    properties["level"] = Account().Level;
    return properties;
}

// Gives the sign that goes with an absolute quantity: a delta of -30 is sent as quantity 30 and
// action -1. Zero counts as a gain.
int GainOrLoss(int delta) { return delta < 0 ? -1 : 1; }

void AddDevice(ordered_json& properties) {
    // A missing text becomes a JSON null, so the key is still sent. The three getters return
    // nothing on this platform, so all three properties are null.
    auto orNull = [](std::optional<std::string> text) { return text ? ordered_json(*text) : ordered_json(); };
    properties["os"] = orNull(ZentroSdkUtils::GetOsName());
    properties["os_version"] = orNull(ZentroSdkUtils::GetOsVersion());
    properties["device"] = orNull(ZentroSdkUtils::GetDeviceName());
}

// Adds the player's data to a login or logout. Some of these events need the role as a number, and some as a string.
void AddPlayer(ordered_json& properties, ordered_json roleId) {
    properties["serverid"] = ServerID();
    properties["gamechannel"] = "";
    properties["accname"] = Account().Nickname;
    properties["roleid"] = std::move(roleId);
    properties["rolename"] = Account().Nickname;
    properties["device id"] = ThisDevice->id;
}

// Gives only the host, without the port. If the client can't tell its public address, the result
// is empty and the event is sent with an empty "ip".
std::string PublicAddress() {
    NetAddress address;
    return NetworkManager::Instance().Client(TSocketType::TS).GetPublicAddress(address) ? address.host : "";
}

// The common way out for the statistics events: it writes the properties as text and hands them to
// the regional SDK through TraceEvent. It doesn't check the installation itself, so each function
// below does that first, before it reads any game data.
void Send(const char* name, const ordered_json& properties) {
    ZentroAdapter::TraceEvent(name, JsonUtil::Write(properties));
}
}

namespace ZentroAdapter {
void TraceEvent(const std::string& eventName, const std::string& properties) {
    KoruOneSDK::koruOpenSDKTraceCustome(eventName, properties);
}

void TraceZLog(int errorCode, const std::string& errMsg, const std::string& errStackInfo) {
    if (IsSdkInstalled()) KoruOneSDK::koruOpenSDKTraceZLog(errorCode, errMsg, errStackInfo, "{}");
}

// The token's value is an index into the build's list of token strings. A value beyond the end of
// the list is ignored, so a build may list fewer tokens than the enum has.
void TraceAdjustEvent(AdjustToken token) {
    auto& tokens = GameConfig::Build->AdjustTokens;
    if (size_t(token) < tokens.size()) TraceAdjustEvent(tokens[size_t(token)]);
}

void TraceAdjustEvent(const std::string& token) {
    if (!IsSdkInstalled()) return;
    LCon::Log("TraceAdjustEvent : {0}", token);
    // This goes through the SDK's generic method call with the token as its only argument. It
    // bypasses Send, so it produces no statistics event.
    KoruOneSDK::koruOpenRunSupportedMethod("adjustTrackEvent", KoruSdkEngineWrapper::adjustClass, {token});
}

// Describes an error along with the state of the session. The role is sent as a number but the
// level as text, and the level is the last one kept in the statistics, not the account's current
// one.
void TraceClientError(const SystemResult& result) {
    if (!IsSdkInstalled()) return;
    const AppStatistics& stats = *GameManager->AppStats;
    ordered_json p = VersionOnly();
    AddDevice(p);
    p["country"] = Locale::Current()->Country;
    p["serverid"] = ServerID();
    p["roleid"] = Account().AvatarID();
    p["level"] = std::to_string(stats.LastLevel);
    p["errorcode"] = int(result.ResultCode);
    p["network"] = TNativeCalls::CheckNetworkAvailable();
    // The result's dynamic type decides which details are added. The server address is tested on
    // its own, while the HTTP and hub details exclude each other. Plain results add none of them.
    if (auto kit = dynamic_cast<const SystemResultWithNetKit*>(&result))
        p["serveraddr"] = kit->ServerAddr + ":" + std::to_string(kit->ServerPort);
    if (auto web = dynamic_cast<const SystemResultWithHttp*>(&result)) {
        // Only a positive code is sent. For zero or less, the key is left out altogether.
        if (web->HttpErrorCode > 0) p["httperrcode"] = web->HttpErrorCode;
    } else if (auto hub = dynamic_cast<const SystemResultOnQuillonHub*>(&result))
        p["hubstatuscode"] = hub->StatusCode;
    p["appsessionid"] = stats.AppSessionID;
    p["gamesessionid"] = stats.GameSessionID;
    p["entertownperappsession"] = stats.NumOfEnterTownPerAppSession;
    p["entertownpergamesession"] = stats.NumOfEnterTownPerGameSession;
    // Joins the tutorial's number and the name of its state with a hyphen, so tutorial 40 gives
    // "40-" followed by that name.
    p["lasttutorial"] = std::to_string(stats.LastTutorialRef) + "-" + Name(stats.LastTutorialState);
    auto focused = ServerClock->Now() - GameManager->applicationFocusedAt;
    // Sends the seconds left over after whole minutes: 130 seconds after the focus, the value is
    // 10.
    p["timesinceappfocus"] = int64_t(focused.Seconds()) % 60;
    Send("clienterror", p);
}

void TraceLoading(LoadingType type, LoadingStep step) {
    if (!IsSdkInstalled()) return;
    // The step is sent twice, as its number and as its name. Renaming a value of either enum
    // therefore changes what the statistics receive.
    ordered_json p = {{"type", Name(type)}, {"step", int(step)}, {"name", Name(step)}};
    LCon::Log("[ZenBI] Loading properties = {0}", JsonUtil::Write(p));
    Send("loading", p);
}

void TraceLogin() try {
    if (!IsSdkInstalled()) return;
    // Set before the event is built, so that TraceLogout still reports the logout if an exception
    // cuts this function short.
    trace->isTraceLogin = true;
    ordered_json p = VersionOnly();
    AddDevice(p);
    p["lang"] = GameConfig::GetLanguage();
    p["ip"] = PublicAddress();
    // The level is text in this event, but a number in those that begin with VersionAndLevel.
    p["level"] = std::to_string(Account().Level);
    p["install_ts"] = "";
    p["install_source"] = "";
    p["stepnumid"] = "2050";
    // Passes the ID as a number, whereas TraceLogout and TraceRoleLogin pass it as text from
    // RoleID.
    AddPlayer(p, Account().AvatarID());
    p["valueamount"] = 0;
    p["user_group"] = ZentroConfig->CameraType ? "1" : "0";
    p["memory"] = std::to_string(ThisDevice->memory);
    p["support_etc2"] = "false"; // a texture format that only phones use
    Send("login", p);
} catch (const std::exception& e) { // the player's login must continue
    LCon::LogError("TraceLogin is error : {0}", e.what());
}

void TraceLogout() {
    // Tests and clears the flag in one step, so a second logout without a login between them sends
    // nothing. While the SDK isn't installed, the flag isn't touched, because the first condition
    // already decides.
    if (!IsSdkInstalled() || !std::exchange(trace->isTraceLogin, false)) return;
    auto avatar = DataManager::Instance().MyAvatar;
    ordered_json p = VersionAndLevel();
    p["stepnumid"] = "9999";
    AddPlayer(p, RoleID());
    // The avatar's data can be absent at a logout; the balance is then sent as 0.
    p["valueamount"] = avatar ? avatar->Money->Crystal() : 0;
    p["onlinetimes"] = 0;
    p["Vip"] = "";
    p["energy"] = 0;
    Send("logout", p);
}

void TraceRoleBuild() {
    if (!IsSdkInstalled()) return;
    ordered_json p = VersionOnly();
    p["stepnumid"] = "3025";
    p["serverid"] = ServerID();
    p["gamechannel"] = "";
    p["roleid"] = RoleID();
    p["rolename"] = Account().Nickname;
    p["roletypeid"] = "";
    Send("rolebuild", p);
}

// Unlike TraceLogout, which reads the crystals from the avatar's data, this takes the amount from
// the caller.
void TraceRoleLogin(int valueAmount) {
    if (!IsSdkInstalled()) return;
    ordered_json p = VersionAndLevel();
    p["stepnumid"] = "3030";
    AddPlayer(p, RoleID());
    p["valueamount"] = valueAmount;
    Send("rolelogin", p);
}

void TraceHeart() {
    if (!IsSdkInstalled()) return;
    ordered_json p = VersionOnly();
    p["stepnumid"] = "B9990";
    p["serverid"] = ServerID();
    p["onlineuser"] = 0;
    Send("heart", p);
}

// Reports a new user twice: through the SDK's own call, and as a custom event without properties.
void TraceNewUser() {
    if (!IsSdkInstalled()) return;
    KoruOneSDK::koruOpenSDKTraceNewUser();
    // object() is needed for an event without properties, since a default-constructed value would
    // be written as null instead of {}.
    Send("new_user", ordered_json::object());
}

void TraceServerEvent() {
    if (IsSdkInstalled()) Send("serverevent", ordered_json::object());
}

// Shifts the tutorial's step into the range of the statistics: step 0 is sent as "4009" and step
// 3999 as "8008". Both step properties carry the same shifted number.
void TraceNewStages(int step) {
    constexpr int firstStage = 4009, lastStep = 3999;
    if (!IsSdkInstalled()) return;
    ordered_json p = VersionAndLevel();
    p["stepnumid"] = std::to_string(step + firstStage);
    p["serverid"] = ServerID();
    p["gamechannel"] = "";
    p["tutorialstep_id"] = std::to_string(step + firstStage);
    p["roleid"] = RoleID();
    Send("tutorial", p);
    // Compares the step as it was passed in, not the shifted number. The last step also reports
    // the completed tutorial to Adjust, after the event itself.
    if (step == lastStep) TraceAdjustEvent(AdjustToken::CompleteTutorial);
}

void TraceLevelUp(int levelBefore, int levelAfter) {
    if (!IsSdkInstalled()) return;
    ordered_json p = VersionOnly();
    p["stepnumid"] = "6010";
    p["serverid"] = ServerID();
    p["roleid"] = RoleID();
    p["rolename"] = Account().Nickname;
    p["level_after"] = levelAfter;
    p["level_before"] = levelBefore;
    p["time_spend"] = 0;
    Send("levelup", p);
    // Looks for a token named after the new level, such as "Level10". Levels without such a token
    // report nothing more. Levels that were skipped aren't looked up: a jump from 9 to 11 tries
    // "Level11" only.
    if (AdjustToken step; Parse("Level" + std::to_string(levelAfter), step)) TraceAdjustEvent(step);
}

// Sends both counts as they are passed, without splitting off a sign as TraceMoney does. The
// reference ID goes out as text, the counts as numbers.
void TraceShopTrade(const std::string& shopID, const std::string& itemType, int itemRefID, int itemCount,
    const std::string& currencyID, int currencyCount) {
    if (!IsSdkInstalled()) return;
    ordered_json p = VersionAndLevel();
    p["itemtypeid"] = itemType;
    p["serverid"] = ServerID();
    p["itemid"] = std::to_string(itemRefID);
    p["roleid"] = RoleID();
    p["itemcount"] = itemCount;
    p["moneytypeid"] = currencyID;
    p["moneycount"] = currencyCount;
    p["shopid"] = shopID;
    Send("shoptrade", p);
}

// Splits the change into a size and a direction. A change of -30 that leaves 70 is sent as
// quantity 30, total 70 and action -1.
void TraceMoney(int delta, int total, const std::string& sourceRef) {
    if (!IsSdkInstalled()) return;
    ordered_json p = VersionAndLevel();
    p["stepnumid"] = "B1010";
    p["serverid"] = ServerID();
    p["roleid"] = RoleID();
    p["quantity"] = std::abs(delta);
    p["total"] = total;
    p["action"] = GainOrLoss(delta);
    p["typeid"] = "dia";
    p["causeid"] = sourceRef;
    Send("money", p);
}

// Splits the change as TraceMoney does, but reports no total. The empty properties keep their keys
// in the event.
void TraceItem(const std::string& sourceRef, const std::string& itemType, int itemRefID, int itemDelta) {
    if (!IsSdkInstalled()) return;
    ordered_json p = VersionAndLevel();
    p["serverid"] = ServerID();
    p["stepnumid"] = "B2110";
    p["quantity"] = std::abs(itemDelta);
    p["causeid"] = sourceRef;
    p["itemtypeid"] = itemType;
    p["itemid"] = std::to_string(itemRefID);
    p["roleid"] = RoleID();
    p["vip"] = "";
    p["location"] = "";
    p["action"] = GainOrLoss(itemDelta);
    Send("item", p);
}

// Much like TraceItem, but this event has no step number, role, VIP or location.
void TraceMaterial(const std::string& sourceRef, const std::string& itemType, int itemRefID, int itemDelta) {
    if (!IsSdkInstalled()) return;
    ordered_json p = VersionAndLevel();
    p["serverid"] = ServerID();
    p["quantity"] = std::abs(itemDelta);
    p["causeid"] = sourceRef;
    p["itemtypeid"] = itemType;
    p["itemid"] = std::to_string(itemRefID);
    p["action"] = GainOrLoss(itemDelta);
    Send("material", p);
}

// Builds the events of TraceGetTask and TraceFinishTask, which differ only in their name and step
// number. The level follows the task's ID here, so it can't come from VersionAndLevel. The result
// is sent as the text "1" or "0".
static void TraceTask(const char* event, const char* step, int questRefID, const std::string& questType, bool success) {
    if (!IsSdkInstalled()) return;
    ordered_json p = VersionOnly();
    p["serverid"] = ServerID();
    p["stepnumid"] = step;
    p["roleid"] = RoleID();
    p["taskid"] = std::to_string(questRefID);
    p["level"] = Account().Level;
    p["result"] = success ? "1" : "0";
    p["tasktype"] = questType;
    Send(event, p);
}

void TraceGetTask(int questRefID, const std::string& questType, bool success) {
    TraceTask("gettask", "B3110", questRefID, questType, success);
}

void TraceFinishTask(int questRefID, const std::string& questType, bool success) {
    TraceTask("finishtask", "B3120", questRefID, questType, success);
}

void TraceAchievement(int archievementRefID) {
    if (!IsSdkInstalled()) return;
    // Adds the level by hand further down, to keep it behind the role's ID.
    ordered_json p = VersionOnly();
    p["serverid"] = ServerID();
    p["stepnumid"] = "B5110";
    p["roleid"] = RoleID();
    p["level"] = Account().Level;
    p["achievementid"] = std::to_string(archievementRefID);
    p["achievetype"] = "";
    Send("achievement", p);
}

void TraceClientQuality(const std::string& qualityOption) {
    if (!IsSdkInstalled()) return;
    ordered_json p = VersionOnly();
    p["quality_option"] = qualityOption;
    Send("clientquality", p);
}

void TraceFactoryConstruction(const std::string& sourceRef, int factoryRefID) {
    if (!IsSdkInstalled()) return;
    ordered_json p = VersionAndLevel();
    p["serverid"] = ServerID();
    p["causeid"] = sourceRef;
    // Sent as a number, whereas the item events send their reference IDs as text.
    p["factoryid"] = factoryRefID;
    Send("factoryconstruction", p);
}

void TraceOrderCompletion(const std::string& orderType, const std::string& sourceRef,
    List<Ref<Orvo::MaterialItem>> itemSupplied, List<Ref<Orvo::MaterialItem>> itemGetHelped) {
    if (!IsSdkInstalled()) return;
    ordered_json p = VersionAndLevel();
    p["serverid"] = ServerID();
    p["ordertype"] = orderType;
    p["causeid"] = sourceRef;
    p["c_item_supplied"] = TracedGoods::SuppliedToJson(itemSupplied);
    // The supplied items are sent even if there are none, but this key is left out when nobody
    // helped.
    if (Count(itemGetHelped)) p["c_item_gethelped"] = TracedGoods::SuppliedToJson(itemGetHelped);
    Send("ordercompletion", p);
}

void TraceRewardCode(const std::string& code, const std::string& rewardId) {
    if (!IsSdkInstalled()) return;
    // The code has to come before the version, so this event can't begin with VersionOnly.
    ordered_json p = {{"code", code}, {"app_version", GameConfig::GetVersionString()}};
    AddDevice(p);
    p["country"] = Locale::Current()->Country;
    p["serverid"] = ServerID();
    p["roleid"] = Account().AvatarID();
    p["level"] = std::to_string(Account().Level);
    p["network"] = TNativeCalls::CheckNetworkAvailable();
    p["rewardId"] = rewardId;
    Send("rewardcode", p);
}

void TraceFacebook(const std::string& facebookID, const std::string& email, const std::string& firstName,
    const std::string& lastName) {
    if (!IsSdkInstalled()) return;
    ordered_json p = VersionOnly();
    p["facebook_id"] = facebookID;
    p["email"] = email;
    p["first_name"] = firstName;
    p["last_name"] = lastName;
    Send("facebook", p);
}

// Reports a purchase to Facebook and then to the statistics. Facebook gets the price as it stands,
// while the statistics get it multiplied by 100 and written as text.
void TracePayment(const MarketPaymentInfo& paymentInfo, Ref<EventLogArgs> logArgs) {
    if (!IsSdkInstalled()) return;
    // Item 12 with the title "Gems" becomes "[12] Gems". Both reports use this name.
    std::string productName = Format("[{0}] {1}", paymentInfo.SaleItemRefID, paymentInfo.Title);
    double price = 0;
    Parse(paymentInfo.Amount, price);
    FacebookHelper::LogPurchase(float(price), paymentInfo.Currency, productName);
    ordered_json p = VersionOnly();
    AddDevice(p);
    p["lang"] = GameConfig::GetLanguage();
    p["ip"] = PublicAddress();
    p["level"] = Account().Level;
    p["facebook_id"] = std::to_string(FacebookHelper::GetUserId());
    p["currency"] = paymentInfo.Currency;
    p["amount"] = Format("{0:0.####}", price * 100); // 19.99 becomes 1999, not 1998.9999999999998
    p["transaction_id"] = paymentInfo.TransanctionID;
    p["android_id"] = QuillonHubPlugin::GetAndroidId();
    p["mac_address"] = QuillonHubPlugin::GetMacAddress();
    p["gaid"] = QuillonHubPlugin::GetGAId();
    p["payment_processor"] = "googleplay";
    p["iap_product_id"] = paymentInfo.ProductID;
    p["iap_product_name"] = productName;
    p["iap_product_type"] = "";
    // Appends the goods that were received. A key that already exists would be overwritten, so the
    // names in ReceivedToJson must not clash with those above. Without arguments, the event has no
    // goods.
    if (logArgs) p.update(TracedGoods::ReceivedToJson(*logArgs));
    LCon::Log("[ZenBI] payment properties={0}", JsonUtil::Write(p));
    Send("payment", p);
}

// Only writes the data to the log; no event is sent.
void Purchase(const std::string& json) { LCon::Log("[ZenBI] paymentServerApi data={0}", json); }
}
