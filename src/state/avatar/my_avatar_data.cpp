#include "state/avatar/my_avatar_data.h"
#include "core/game/game_manager.h"
#include "engine/time/local_clock.h"
#include "protocol/achievement.h"
#include "protocol/avatar.h"
#include "protocol/facility.h"
#include "protocol/farm.h"
#include "protocol/fish.h"
#include "protocol/friend.h"
#include "protocol/login.h"
#include "protocol/lookup.h"
#include "protocol/mail.h"
#include "protocol/specialty.h"
#include "state/avatar/storage_data.h"
#include "state/data_manager.h"
#include "state/events/avatar_event_data.h"
#include "state/events/bingo_data.h"
#include "state/events/multi_collect_data.h"
#include "state/guild/avatar_guild_race_order_data.h"
#include "state/guild/guild_data.h"
#include "state/guild/guild_race_data.h"
#include "state/orders/board_order_data.h"
#include "state/production/factory_data.h"
#include "state/screen_calls.h"
#include "state/session/app_statistics.h"
#include "state/session/player_local_data.h"
#include "state/social/mail_boxes.h"
#include "state/tables/expected_row.h"

static Ref<Orvo::FishBook> OrEmptyBook(Ref<Orvo::FishBook> sent) {
    auto book = OrNew(sent);
    book->FishBookItemList = OrEmpty(book->FishBookItemList);
    return book;
}

static Ref<StorageFacilityData> FacilityStoreOf(const Orvo::TownBag& townBag) {
    auto store = New<StorageFacilityData>();
    store->Capacity = townBag.FacilityStorageCapacity;
    for (auto& stored : OrEmpty(townBag.FacilityInvenList))
        if (ExpectedRow<Blueprint::Facility>(stored->FacilityRef, "facilityRef is null: facilityRefID="))
            store->SetCount(stored->FacilityRef, stored->Count);
    store->ChangedAt.SetAndNotify(LocalClock::Now());
    return store;
}

MyAvatarData::MyAvatarData(int64_t avatarID)
    : AvatarData(avatarID), Money(New<AvatarMoneyData>()), Facility(New<StorageFacilityData>()),
      PondFishing(New<Orvo::AvatarPondFishing>()), AvatarHeadList(New<List<int32_t>>()),
      AvatarHeadFrameList(New<List<Ref<Orvo::HeadImageFrame>>>()), AvatarNewHeadList(New<List<int32_t>>()),
      AvatarNewHeadFrameList(New<List<int32_t>>()), FishGuidebook(OrEmptyBook(nullptr)), Guild(New<GuildData>()),
      GuildStorageHistoryList(New<List<Ref<Orvo::GuildStorageHistory>>>()), GuildRace(New<GuildRaceData>()),
      GuildRaceReward(New<GuildRaceRewardData>()), AvatarGuildRaceOrder(New<AvatarGuildRaceOrderData>()),
      GachaNoti(New<List<Ref<Orvo::GachaChangePick>>>()), AvatarEventData(New<::AvatarEventData>()) {
    auto nothing = New<Orvo::AvatarBag>(); // until the first login, the player owns nothing
    ReadBelongings(*nothing);
    ReadMailAndFriends(*nothing);
    ReadThingsToDo(*nothing);
    ReadShopsAndEvents(*nothing);
    ReadStores(*nothing);
    SetSkillData(nullptr);
}

void MyAvatarData::SetMyData(const Orvo::AvatarBag& bag) {
    ReadProfile(bag);
    ReadBelongings(bag);
    ReadMailAndFriends(bag);
    ReadThingsToDo(bag);
    ReadShopsAndEvents(bag);
    ReadGuild(bag);

    for (auto* stamp :
        {&AchievementUpdatedAt, &ClothCollectionUpdatedAt, &FurnitureCollectionUpdatedAt, &GachaUpdatedAt})
        stamp->SetAndNotify(LocalClock::Now());
    GameManager->AppStats->SetTutorial(Tutorial);
    UpdateRankingNewIcon(bag.RankingDailyTurnCloseAt);
    DataManager::Instance().Local->Set(PlayerLocalData::Key::ChatChannel, bag.ChatChannelRef);
}

void MyAvatarData::ReadProfile(const Orvo::AvatarBag& bag) {
    LoginFreq = bag.LoginFreq;
    NicknameChangeCount = bag.NicknameChangeCount;
    ParentControlMode = bag.ParentControlMode;
    ParentControlPassward = bag.ParentControlPassword;

    auto fame = OrNew(bag.AvatarFame);
    FameRefID = fame->FameRef;
    FamePoint = fame->FamePoint;

    AvatarPreferences.clear();
    for (auto& preference : OrEmpty(bag.AvatarPreferenceList))
        if (Row<Blueprint::AvatarPreference>(preference->Type))
            AvatarPreferences[preference->Type] = preference->Active;
}

void MyAvatarData::ReadBelongings(const Orvo::AvatarBag& bag) {
    OutfitBeautyBoughtList = OrEmpty(bag.OutfitBeautyBoughtList);
    OutfitOriginReplaced = bag.OutfitOriginReplaced;
    ClothBagList = OrEmpty(bag.ClothBagList);
    ClothCabinetItemList = OrEmpty(bag.ClothCabinetItemList);
    ClothRecord = bag.ClothRecord;
    ClothCollection = bag.ClothCollection;
    FurnitureRecord = bag.FurnitureRecord;
    FurnitureCollection = bag.FurnitureCollection;
    ArtifactRecord = bag.ArtifactRecord;
    FishingGrade = bag.AvatarFishingGrade;
    MyHandInfo = OrNew(bag.HandInfo);
    MultiCollects = New<MultiCollectData>(bag.MultiCollectList);

    TokenList.clear();
    for (auto& token : OrEmpty(bag.TokenList))
        if (token) TokenList[token->TokenType] = token;

    FactorySkills.clear();
    for (auto& skill : OrEmpty(bag.FactorySkillList)) FactorySkills.push_back(New<FactorySkillData>(skill));
}

void MyAvatarData::ReadMailAndFriends(const Orvo::AvatarBag& bag) {
    MailBox = New<MailBoxData>(bag.AvatarMail);
    SocialMailBox = New<SocialMailBoxData>(bag.AvatarSocialMail);
    NoticeMailBox = New<NoticeMailBoxData>(bag.NoticeMailList);
    GameFriendCount = bag.GameFriendCount;
    Greeting = bag.Greeting;
    FacebookFriendListChecksum = bag.FacebookFriendListChecksum;
    FacebookFriendRewardRef = bag.FacebookFriendRewardRef;
    FacebookMessengerBotState = bag.FacebookMessengerBotState;
    FacebookInvitation = OrNew(bag.FacebookInvitationV2);
}

void MyAvatarData::ReadThingsToDo(const Orvo::AvatarBag& bag) {
    Tutorial = bag.Tutorial;
    BoardOrder = New<BoardOrderData>(bag.AvatarSpecialBoardOrder, bag.BoardOrderItemList);
    Bingo = New<BingoData>(bag.Bingo);
    DailyMission = OrNew(bag.DailyMission);
    DailyMission->LineList = OrEmpty(DailyMission->LineList);
    Achievements = OrEmpty(bag.AchievementList);
    FameChangeList = OrEmpty(bag.FameChangeList);
    TreasureBox = bag.TreasureBox;
}

void MyAvatarData::ReadShopsAndEvents(const Orvo::AvatarBag& bag) {
    Gacha = bag.Gacha;
    RandomBoxSlotCount = bag.RandomBoxSlotCount;
    SaleItems = bag.SaleItemList;
    LastAdverts = OrEmpty(bag.AdvertList);
    MarketOptions = bag.MarketOptionList;

    SpecialtyBonusEvent = OrEmpty(bag.SepcialtyBonusEventList);
    ThemeShopEventList = OrEmpty(bag.ThemeShopEventList);
    ArtifactMixerEventList = OrEmpty(bag.ArtifactMixerEventList);
    SeasonShopEvents = OrEmpty(bag.SeasonShopEventList);
    ProfileFrameEventList = OrEmpty(bag.ProfileImageFrameEventList);
    SurveyList = bag.SurveyList;

    WorldActionEvent = bag.WorldActionEvent;
    AvatarWorldActionEvent = bag.AvatarWorldActionEvent;
    WorldActionEventGoalAchieved = bag.WorldActionEventGoalAchieved;
}

void MyAvatarData::ReadGuild(const Orvo::AvatarBag& bag) {
    Guild->SetGuild(bag.Guild, bag.GuildCanJoinAt); // must be first: without a guild, it clears what the next lines set
    Guild->SetGuildSupport(bag.AvatarGuildSupport);
    Guild->SetGuildSupportList(bag.GuildSupportList);
    Guild->SetGuildStorage(bag.AvatarGuildStorage);
    Guild->SetGuildStorageItemList(bag.GuildStorageItemList);
    GuildStorageHistoryList = OrEmpty(bag.StorageHistoryList);
    GuildPuzzle = bag.GuildPuzzle;
    GuildPuzzleToken = bag.GuildPuzzleToken;

    GuildRace->SetGuildRace(bag.GuildRace);
    GuildRaceReward->RaceReward = bag.RaceReward;
    AvatarGuildRaceOrder->SetAvatarGuildRaceOrderData(bag.AvatarGuildRace);
    AvatarGuildRaceToken = bag.AvatarGuildRaceToken;
}

// Marks the ranking as new if a ranking day has ended since the player last opened the ranking's screen. That screen
// stores the new closing time, but not while a reward is waiting there.
void MyAvatarData::UpdateRankingNewIcon(DateTime closeAt) {
    constexpr auto key = PlayerLocalData::Key::Timestamp_RankingExpired;
    auto local = DataManager::Instance().Local;
    DateTime seen = local->GetTime(key);
    if (seen == DateTime())
        local->Set(key, closeAt);
    else if (seen != closeAt)
        IsShowRankingNewIcon = true;
}

void MyAvatarData::SetSkillData(List<Ref<Orvo::AvatarSkill>> avatarSkillList) {
    AvatarSkills = OrEmpty(avatarSkillList);
}

void MyAvatarData::SetMyAssetData(const Orvo::AvatarBag& bag) {
    if (auto money = bag.AvatarMoney) {
        Money->SetCoin(money->Coin);
        Money->SetHeart(money->Heart);
        Money->SetCrystal(money->Crystal);
    }
    ReadStores(bag);
    ResetFX();
}

void MyAvatarData::ReadStores(const Orvo::AvatarBag& bag) {
    Seed = New<StorageStuffData>(bag.Silo);
    Stuff = New<StorageStuffData>(bag.Barn);
    Furniture = New<StorageFurnitureData>(bag.Furniture);
    Ticket = New<StorageTicketData>(bag.TicketList);
    Artifact = New<StorageArtifactData>(bag.Artifact);
    Specialty = New<StorageSpecialtyData>(bag.SpecialtyItemList);

    RandomBox = bag.RandomBox;
    RandomBoxList = OrEmpty(bag.RandomBoxList);
    LetterPaper = OrNew(bag.LetterPaperInfo);
    WaterBucket = OrNew(bag.FarmWaterBucketInfo);
    AquariumFeed = OrNew(bag.AquariumFishFeedInfo);
    Keepnet = New<List<Ref<Orvo::FishKeepnet>>>();
    if (bag.FishKeepnet) Keepnet.push_back(bag.FishKeepnet);
}

void MyAvatarData::SetChineseData(Ref<Orvo::AvatarBag> bag) { ScreenCalls::PassBagToScripts(bag); }

void MyAvatarData::SetFromTownBag(const Orvo::TownBag& townBag) {
    FishGuidebook = OrEmptyBook(townBag.FishBook);
    FishGuidebookUpdatedAt.SetAndNotify(LocalClock::Now());
    Facility = FacilityStoreOf(townBag);
    if (DataManager::Instance().IsInMyTown()) GuildRace->SetGuildRaceSchedle(townBag.GuildRaceScheduleList);
}

void MyAvatarData::ResetFromSwitchTown() { BoardOrder->DeliveringOrder = nullptr; }

void MyAvatarData::ResetFX() {
    FXLevel = Level;
    Stat->ResetFX();
    Money->ResetFX();
    Stuff->ResetFX();
    Seed->ResetFX();
}

void MyAvatarData::SetFirstPurchase(bool value) {
    if (std::exchange(firstPurchase, value) != value) ScreenCalls::UpdateFirstPurchase();
}
