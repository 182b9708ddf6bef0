#include "protocol/achievement.h"
#include "protocol/avatar.h"
#include "protocol/login.h"
#include "protocol/outfit.h"
#include "services/rules/people/refused_words.h"
#include "services/rules/player.h"

namespace Rules {
RULE(AvatarNicknameChange) {
    constexpr int freeChanges = 2;
    auto& me = Me();
    Need(!req.NewNickname.empty() && IsDecent(req.NewNickname), NicknameResult::BadNickname);
    if (me.NicknameChangeCount >= freeChanges)
        Pay(Money::Crystal, Constant(Blueprint::ConstantType::NicknameChangeCrystal));
    me.Nickname = req.NewNickname;
    Tell(Make<AvatarNicknameChangeCount>(++me.NicknameChangeCount));
}

RULE(AvatarGreetingChange) { Me().Greeting = req.NewGreeting; }

RULE(AvatarPreferenceUpdate) {
    auto kept = Me().AvatarPreferenceList;
    for (auto& preference : req.AvatarPreferenceList) {
        Remove(kept, Find(kept, &AvatarPreference::Type, preference->Type));
        Add(kept, preference);
    }
}

RULE(AvatarPreview) { ack.Preview = Need(PreviewOf(req.AvatarId), PreviewResult::BadAvatarId); }
}
