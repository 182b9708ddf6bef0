/*
 * Converts a passport login between JSON and a ZentroSession, and account types between enum
 * values and names. Reading demands the ID and the session key, but only warns when the account
 * type or the expiry is absent. ToJsonString writes the same field names that FromMessage reads.
 */
#include "platform/publisher/zentro_session.h"
#include "engine/app/log.h"
#include "foundation/text/format.h"
#include "foundation/text/json_util.h"
#include <algorithm>
#include <array>

// A name's index is its enum value: "wechat" at index 4 is ZTAccountTypeWechat. Reorder both lists
// together.
static constexpr std::array<std::string_view, 8> accountTypeNames{// in the order of the enum's values
    "express", "email", "facebook", "vk", "wechat", "googleplus", "gamecenter", "mobile"};

ZentroAccountType ZentroAccountTypeUtils::FromString(const std::optional<std::string>& text) {
    if (!text) return ZentroAccountType::ZTAccountTypeUnknown;
    auto name = std::ranges::find(accountTypeNames, LowerCase(*text));
    if (name == accountTypeNames.end()) return ZentroAccountType::ZTAccountTypeNotSpecified;
    return ZentroAccountType(name - accountTypeNames.begin());
}

std::string ZentroAccountTypeUtils::ToString(ZentroAccountType type) {
    // ZTAccountTypeUnknown is -1, which becomes a huge size_t, so this one comparison also catches
    // it, along with the values 8 and 9 that have no name.
    return std::string(size_t(type) < accountTypeNames.size() ? accountTypeNames[size_t(type)] : "unknown");
}

static bool HasOrWarn(const nlohmann::json& session, const std::string& field) {
    if (!session.contains(field)) Log::Warning("[zensdk] Lack of the `" + field + "` field in session.");
    return session.contains(field);
}

Ref<ZentroSession> ZentroSession::FromMessage(const std::string& json) {
    try {
        auto fields = JsonUtil::ReadObject(json);
        auto session = New<ZentroSession>();
        // at() throws if the field is missing, and the catch below turns that into a null session.
        session->Ztid = fields.at("ztid");
        session->SessionKey = fields.at("session_key");
        // Without this field, the type keeps the default of a new session, which is Express.
        if (HasOrWarn(fields, "account_type"))
            session->AccountType = ZentroAccountTypeUtils::FromString(JsonUtil::GetText(fields, "account_type"));
        if (HasOrWarn(fields, "expire_on")) session->ExpireOn = fields.at("expire_on");
        session->Email = JsonUtil::GetText(fields, "email");
        session->SnsPlatform = JsonUtil::GetText(fields, "sns_platform");
        session->SnsId = JsonUtil::GetText(fields, "sns_id");
        session->SnsName = JsonUtil::GetText(fields, "sns_name");
        return session;
    } catch (const std::exception& e) {
        Log::Error(std::string("[zensdk] Could not create session: ") + e.what());
        return nullptr;
    }
}

std::string ZentroSession::ToJsonString() const {
    using JsonUtil::Quote;
    return Format(R"({{"account_type": {0}, "ztid": {1}, "email": {2}, "session_key": {3}, "sns_platform": {4}, )"
                  R"("sns_id": {5}, "sns_name": {6}, "expire_on": {7}}})",
        Quote(ZentroAccountTypeUtils::ToString(AccountType)), Quote(Ztid), Quote(Email), Quote(SessionKey),
        Quote(SnsPlatform), Quote(SnsId), Quote(SnsName), ExpireOn);
}

void ZentroSession::Clear() {
    // A cleared session differs from a new one here: its type is Unknown, not Express.
    AccountType = ZentroAccountType::ZTAccountTypeUnknown;
    Ztid = SessionKey = Email = SnsPlatform = SnsId = SnsName = "";
    ExpireOn = 0;
}
