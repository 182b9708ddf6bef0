/*
 * Answers the game client's HTTP requests, from its first lookup of addresses to its entry into
 * the game. RespondToHttp chooses a handler by path and then applies the fault, if any, taken for
 * that request. The handlers build on each other: EntryMeta hands out the addresses, Hub issues an
 * access token at loginEx and checks it in later calls, and Entry issues the session key that
 * Picture requires for changes. Files come from folders on disk, players' pictures from store_.
 */
#include "engine/app/log.h"
#include "engine/device/digest.h"
#include "engine/time/time.h"
#include "foundation/text/json_util.h"
#include "protocol/login.h"
#include "protocol/message.h"
#include "services/game_service.h"
#include "services/rules/people/profiles.h"
#include "services/rules/people/refused_words.h"
#include "services/rules/shops/sales.h"
#include <filesystem>
#include <fstream>
#include <regex>

using nlohmann::json;

static HttpResponse Json(const json& j) {
    return {.body = j.dump(), .headers = {{"Content-Type", "application/json"}}};
}

static HttpResponse File(const std::filesystem::path& folder, std::string_view name) {
    namespace fs = std::filesystem;
    // relative_path drops a leading slash; without that, appending an absolute name would replace
    // folder altogether. Resolving ".." first lets the next line see where the path really ends:
    // "a/../../x" leads out of folder and gets a 404.
    fs::path path = fs::weakly_canonical(folder / fs::path(name).relative_path());
    auto outside = fs::relative(path, folder).string().starts_with("..");
    std::ifstream file(path, std::ios::binary);
    if (outside || !fs::is_regular_file(path) || !file) return {.body = "", .status = 404};
    return {.body = std::string(std::istreambuf_iterator<char>(file), {})};
}

HttpResponse GameService::RespondToHttp(const HttpRequest& request) {
    lastRequestAt_ = Time::unscaled;
    std::string path = request.path, name = path.substr(path.rfind('/') + 1);
    bool picture = path.starts_with("/ProfileImage/");
    // Faults are looked up by the last part of the path. Picture names contain a player's ID, so
    // they share one name.
    Fault fault = TakeFault(picture ? "ProfileImage" : name);
    HttpResponse response{.body = "", .status = 404};
    // A result from 400 to 599 replaces the answer, and no handler runs. atoi gives 0 for text,
    // and other numbers, such as 3401, are left for the handlers.
    if (int status = std::atoi(fault.result.c_str()); status >= 400 && status < 600)
        response.status = status;
    else if (path == "/AOS/EntryP3.json")
        response = EntryMeta("/hub");
    else if (path == "/join/AOS/EntryP3.json") // ./run --join gives its client this address
        response = EntryMeta("/hub/join");
    else if (path == "/entry")
        response = Entry(request, fault);
    else if (path.starts_with("/hub/"))
        response = Hub(name, request, fault);
    else if (picture)
        response = Picture(request, name);
    else if (path.starts_with("/pictures/"))
        response = File(PAINTED_FOLDER "/textures", path.substr(10));
    else if (path == "/paid") // sent by the payment provider's stand-in; responds once the payment is recorded
        response = Payment(request);
    else if (path == "/words") // checks text before the client sends it in a request, whose rule checks it again
        response = Json({{"isValid", Rules::IsDecent(JsonUtil::GetText(JsonUtil::Read(request.body), "value"))}});
    else if (path.starts_with("/bp/"))
        response = File(STARTER_DATA "/package", path.substr(4));
    else if (path.starts_with("/assets/"))
        response = File(STARTER_DATA + std::string(options_.update ? "/update" : "/download"), path.substr(8));
    // These faults are applied after the handler has run, so its effects remain even if the answer
    // comes late or not at all: with Never, a payment is still recorded.
    if (fault.kind == Fault::Late) response.delay = fault.seconds;
    if (fault.kind == Fault::Slow) response.duration = fault.seconds;
    if (fault.kind == Fault::Never) response.delay = HttpResponse::never;
    if (fault.kind == Fault::Garbage) response.body = "\xff{";
    response.cut = fault.kind == Fault::Cut;
    return response;
}

// Returns the addresses of the servers, and some settings. HelpDeskEnabled lists the app stores that have a help desk;
// if it is empty, all have one. With PersistentLogging, the client keeps its log.
HttpResponse GameService::EntryMeta(const char* hubPath) const {
    // The hub path is how a joining client is told apart later: its calls start with /hub/join/,
    // which Hub checks when it calls LogIn.
    std::string url = web_.Url();
    return Json(
        {{"Default", {{"QuillonHubUrl", url + hubPath}, {"QuillonHubStatUrl", url + "/stat"},
                         {"EntryUrl", url + "/entry"}, {"AssetUrl", url + "/assets"}, {"BlueprintsUrl", url + "/bp"},
                         {"Iap", url + "/paid"}, {"NLPChineseUrl", url + "/words"}, {"UserLogToHub", false},
                         {"HelpDeskEnabled", "none"}, {"PersistentLogging", true}}}});
}

HttpResponse GameService::Payment(const HttpRequest& request) {
    ActAs(/*player=*/0, /*town=*/0, [&] { Rules::MarkPaid(request.body); });
    return {.body = ""};
}

static json Popups(const Fault& fault, const std::string& url, const char* text) {
    if (fault.kind != Fault::Popup) return json::array();
    return json::array({{{"system_popup_type_id", std::stoi(fault.result)}, {"popup_url", url + "/news"},
        {"system_popup_content", text}}});
}

// Returns the access token, which is in the URL, in the JSON body, or in the first field of a form with a file.
static std::string TokenOf(const HttpRequest& request) {
    if (request.method == "GET") return request.Argument("access_token");
    if (json body = JsonUtil::Read(request.body); body.is_object()) return body.value("access_token", "");
    // Skips the remaining headers of the form's part up to the blank line, then captures the value
    // up to its line end.
    static const std::regex field("name=\"access_token\"\r\n(?:.+\r\n)*\r\n(.*)\r\n");
    // Keeps the regex away from the file's bytes. The token and its line end must lie within this
    // limit, or the result is empty.
    constexpr size_t beforeTheFile = 500;
    std::string head = request.body.substr(0, beforeTheFile);
    std::smatch found;
    return std::regex_search(head, found, field) ? found.str(1) : "";
}

static bool NeedsToken(const std::string& path) {
    // Matching the end of the path covers both /hub and /hub/join. loginEx has to be open, since
    // it is what issues the token.
    for (const char* open : {"/api/timecheck", "/auth2/loginEx", "/system2/version", "/system2/login", "/push/regist"})
        if (path.ends_with(open)) return false;
    return true;
}

HttpResponse GameService::Hub(const std::string& action, const HttpRequest& request, const Fault& fault) {
    if (fault.kind == Fault::Result)
        return Json({{"error", std::stoi(fault.result)}, {"result", "You cannot log in. Please ask the help desk."}});
    if (NeedsToken(request.path) && !accounts_.IsValid(TokenOf(request))) {
        constexpr int sessionNotVerified = 3401;
        Log::Error("The hub rejects " + action + ": it hasn't issued this token");
        return Json({{"error", sessionNotVerified}, {"result", "Please log in again."}});
    }
    // An action without a branch below is answered with this empty object.
    json result = json::object();
    if (action == "loginEx") {
        json body = JsonUtil::ReadObject(request.body);
        auto login = accounts_.LogIn(body["deviceInfo"].value("udid", ""), request.path.starts_with("/hub/join/"));
        // contains leaves the fault in place, so that the later login call can still take it and
        // send the popup.
        result = {{"user_id", std::to_string(login.user)}, {"shard_id", 1}, {"nick_name", "Test"}, {"level", 1},
            {"access_token", login.token}, {"access", !faults_.contains("login")}}; // true: no popup at login
    } else if (action == "version")
        result = {{"popup_list", Popups(fault, web_.Url(), "There is a new version. Leave the game and get it now?")}};
    else if (action == "login")
        result = {{"popup_list", Popups(fault, web_.Url(), "The town is closed today. Please come back tomorrow.")}};
    else if (action == "debug")
        result = {{"debug", false}, {"debug_upload", false}};
    return Json({{"error", 1000}, {"result", result}});
}

// Players' own pictures: PUT and DELETE /ProfileImage/ID?sessionKey=7&postfix=h, GET /ProfileImage/IDh.jpg
HttpResponse GameService::Picture(const HttpRequest& request, const std::string& name) {
    // atoll stops at the first character that isn't a digit: "123h.jpg" gives 123.
    int64_t id = std::atoll(name.c_str());
    if (request.method == "GET") {
        auto picture = store_.Records().find({name.ends_with("h.jpg") ? "LargePicture" : "SmallPicture", id});
        if (picture == store_.Records().end()) return {.body = "", .status = 404};
        // The tag depends on the picture's bytes alone, so an unchanged picture costs the client
        // no second download.
        std::string tag = '"' + ToHex(Md5(picture->second)) + '"';
        if (request.Header("If-None-Match") == tag) return {.body = "", .status = 304};
        return {.body = picture->second, .headers = {{"ETag", tag}}};
    }
    auto player = players_.find(id);
    if (player == players_.end() || std::to_string(player->second.sessionKey) != request.Argument("sessionKey"))
        return {.body = "", .status = 403};
    bool isLarge = !request.Argument("postfix").empty(), isSent = request.method == "PUT";
    // Stays empty unless the method is PUT, and an empty value makes Apply remove the record.
    std::optional<std::string> picture;
    if (isSent) picture = request.body;
    store_.Apply({{{isLarge ? "LargePicture" : "SmallPicture", id}, picture}});
    // Large and small pictures come in separate requests. The rules hear of the small one alone,
    // so a pair counts once.
    if (!isLarge) ActAs(id, id, [=] { Rules::UseOwnPicture(isSent); });
    return Json({{"Url", web_.Url() + request.path}});
}

HttpResponse GameService::Entry(const HttpRequest& request, const Fault& fault) {
    auto response = New<Orvo::ESEntryPointAck>();
    auto entry = ReadMessage(New<Orvo::ESEntryPointReq>()->type(), request.body);
    if (!entry) return {.body = "", .status = 400};
    // The fault changes the result, not the rest: the player still gets a new session key below.
    if (fault.kind == Fault::Result && !Parse(fault.result, response->Result)) return {.body = "", .status = 500};
    int64_t id = static_cast<Orvo::ESEntryPointReq&>(*entry).AvatarId;
    // Swaps the shard within the ID. If ShardsPerUser were 10, shard 5 would turn 123 into 123 + 5
    // - 3 = 125.
    if (options_.shard) id += options_.shard - id % HubAccounts::ShardsPerUser;
    Player& player = FindOrAddPlayer(id);
    // 0 means that the player had no key yet. Each entry replaces the key, so Picture refuses the
    // old one from then on.
    if (player.sessionKey) player.replacedKeys.push_back(player.sessionKey);
    player.sessionKey = ++lastSessionKey_;
    response->AvatarId = player.id;
    response->GlobalSessionKey = player.sessionKey;
    response->DispatchServerIp = "127.0.0.1";
    response->DispatchServerPort = dispatch_.net.Port();
    response->ImageServerUrl = web_.Url();
    response->ImageDownloadUrl = web_.Url() + "/ProfileImage";
    return {.body = Encode(*response), .headers = {{"X-MessageId", std::to_string(response->type().id)}}};
}
