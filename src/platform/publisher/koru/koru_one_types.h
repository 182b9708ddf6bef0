// The enumerations of the publisher's SDK.
#pragma once
#include "engine/object/enum_type.h"

// The store that the game was installed from.
NAMED_ENUM(KoruOneChannel, Editor = -1, IOS = 0, Huawei = 1, Vivo = 2, Oppo = 3, Ysdk = 4, Amigo = 5, Flyme = 6,
    Xiaomi = 7, Zentro = 8, Qihoo = 9, Uc = 10, Baidu = 11, Coolpad = 12, Lenovo = 13, Billbill = 14, Guopan = 15,
    TT = 16, Xiao7 = 17, a4399 = 18, Yuewen = 20, Meitu = 21)

NAMED_ENUM(LoginType, QQ, WECHAR, GUEST)
NAMED_ENUM(UserInfoType, CREATE_ROLE, LOGIN, ROLE_LEVEL_CHANGE, EXIST)
NAMED_ENUM(SharePlatformType, QQ, WECHAR)
NAMED_ENUM(ShareType, TEXT, PIC, VIDOE, WEBPAGE)
