/*
 * Lets players change their nickname, free of charge at first and for crystals later.
 */
#include "protocol/avatar.h"
#include "protocol/login.h"
#include "services/rules/player.h"

namespace Rules {
RULE(AvatarNicknameChange) {
    constexpr int freeChanges = 2;
    auto& me = Me();
    Need(!req.NewNickname.empty(), NicknameResult::BadNickname);
    // The count is raised only afterwards, so 0 and 1 are free and the third change is the first
    // to cost crystals.
    if (me.NicknameChangeCount >= freeChanges)
        Pay(Money::Crystal, Constant(Blueprint::ConstantType::NicknameChangeCrystal));
    me.Nickname = req.NewNickname;
    Tell(Make<AvatarNicknameChangeCount>(++me.NicknameChangeCount));
}
}
