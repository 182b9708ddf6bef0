#pragma once
#include "engine/object/enum_type.h"
#include "engine/object/obj.h"
#include <optional>
#include <string>

NAMED_ENUM(ZentroAccountType, ZTAccountTypeUnknown = -1, ZTAccountTypeExpress, ZTAccountTypeEmail,
    ZTAccountTypeFacebook, ZTAccountTypeVK, ZTAccountTypeWechat, ZTAccountTypeGooglePlus, ZTAccountTypeGameCenter,
    ZTAccountTypeMobile, ZTAccountTypeQQ, ZTAccountTypeNotSpecified)

namespace ZentroAccountTypeUtils {
ZentroAccountType FromString(const std::optional<std::string>& text); // such as "wechat"; case-insensitive
std::string ToString(ZentroAccountType type);
}

// A login to the publisher's passport service.
struct ZentroSession final : Obj {
    ZentroAccountType AccountType = ZentroAccountType::ZTAccountTypeExpress;
    std::string Ztid, SessionKey, Email, SnsPlatform, SnsId, SnsName;
    int64_t ExpireOn = 0; // seconds since 1970, in UTC

    static Ref<ZentroSession> FromMessage(const std::string& json); // null: the JSON can't be read
    std::string ToJsonString() const;
    void Clear();
};
