#include "core/config/game_config.h"
#include "core/game/game_manager.h"
#include "features/quests/quest_manager.h"
#include "jobs/session/login_jobs.h"
#include "platform/hub/quillon_hub_main.h"
#include "protocol/fish.h"
#include "protocol/login.h"
#include "protocol/lookup.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/events/avatar_event_data.h"
#include "state/lock_storage.h"
#include "state/session/account_info.h"
#include "state/session/app_statistics.h"

static void FillMyAvatar(MyAvatarData& me, const Orvo::AvatarBag& bag, int64_t homeTownID) {
    me.Head = bag.Head;
    me.AvatarHeadList = OrEmpty(bag.AvatarHeadList);
    me.SetFirstPurchase(bag.FirstPurchase);
    me.AvatarHeadFrameList = OrEmpty(bag.AvatarHeadImageFrames);
    me.Set(homeTownID, bag.Nickname, bag.Gender, bag.Outfit, bag.AvatarLevel, /*guildName=*/"", /*fameRef=*/0,
        Orvo::ParentControlMode::None, bag.PenaltyPoint); // fame and parental control are set in SetMyData
    me.SetMyData(bag);
    me.SetSkillData(bag.SkillList);
    me.SetMyAssetData(bag);
    me.AvatarEventData->SetMyEventData(bag);
    me.PondFishing = OrNew(bag.AvatarPondFishing);
}

Routine Jobs::ApplyMyData(Ref<Orvo::AvatarBag> bag, int64_t homeTownID) {
    LockStorage->Reset(); // the jobs that release the locks may have been cleared with the previous town
    auto me = DataManager::Instance().NewMyAvatar(GameManager->Account->AvatarID());
    FillMyAvatar(*me, *bag, homeTownID);
    // Parents may have protected the crystals on another device. Spending them must then take a second tap here, too.
    if (me->IsParentControlValue(Orvo::ParentControlMode::ProtectCrystal))
        GameConfig::CurrentSetting->DiaDoubleTouch.Choose(true);
    QuestManager::Instance().ClearQuests();
    QuestManager::Instance().SetQuestData(*bag);

    bool isNewName = GameManager->Account->Nickname != me->Nickname.Get();
    if (isNewName && GameConfig::Build->UseQuillonHub) QuillonHubMain::SetGameNickName(me->Nickname, me->Level);
    GameManager->AppStats->SetLevel(me->Level);
    me->SetChineseData(bag);
    co_return;
}
