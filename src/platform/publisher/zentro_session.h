#pragma once
#include "engine/object/enum_type.h"
#include "engine/object/obj.h"
#include <string>

NAMED_ENUM(ZentroAccountType, Express, Email, Facebook, VK, Wechat, GooglePlus, GameCenter, Mobile, QQ, NotSpecified)

// A login at the publisher's passport service.
struct ZentroSession final : Obj {
    ZentroAccountType AccountType = ZentroAccountType::Express;
    std::string Ztid, SessionKey, Email;
    int64_t ExpireOn = 0; // seconds since 1970, in UTC
};

// What went wrong at the publisher, in its own words: ZentroError(1111).ErrorMsg
struct ZentroError final {
    explicit ZentroError(int64_t code);
    int64_t ErrorCode;
    std::string ErrorMsg;
};
