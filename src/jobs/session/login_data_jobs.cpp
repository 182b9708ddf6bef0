#include "core/config/game_config.h"
#include "core/game/game_manager.h"
#include "jobs/session/login_jobs.h"
#include "platform/hub/quillon_hub_main.h"
#include "protocol/avatar.h"
#include "protocol/farm.h"
#include "protocol/login.h"
#include "protocol/money.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/session/account_info.h"
#include "state/session/app_statistics.h"
#include "state/social/mail_boxes.h"

// TODO the pictures, skills, storages, events, quests and the rest of the avatar's own data; the bag for the scripts
Routine Jobs::ApplyMyData(Ref<Orvo::AvatarBag> bag, int64_t homeTownID) {
    auto me = DataManager::Instance().NewMyAvatar(GameManager->Account->AvatarID());
    me->Head = bag->Head;
    me->Set(homeTownID, bag->Nickname, bag->Gender, bag->Outfit, bag->AvatarLevel, "", 0, {}, bag->PenaltyPoint);
    me->LoginFreq = bag->LoginFreq;
    me->MailBox->Set(bag->AvatarMail);
    me->SocialMailBox->Set(bag->AvatarSocialMail);
    me->WaterBucket = bag->FarmWaterBucketInfo ? bag->FarmWaterBucketInfo : New<Orvo::FarmWaterBucketInfo>();
    if (auto money = bag->AvatarMoney) {
        me->Money->FxCoin = me->Money->Coin = money->Coin;
        me->Money->FxHeart = me->Money->Heart = money->Heart;
        me->Money->FxCrystal = me->Money->Crystal = money->Crystal;
    }
    me->FXLevel = me->Level;
    me->Stat->ResetFX();

    bool isNewName = GameManager->Account->Nickname != me->Nickname.Get();
    if (isNewName && GameConfig::Build->UseQuillonHub) QuillonHubMain::SetGameNickName(me->Nickname, me->Level);
    GameManager->AppStats->SetLevel(me->Level);
    co_return;
}
