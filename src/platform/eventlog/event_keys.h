#pragma once
#include "engine/object/enum_type.h"

// The names of the values in the analytics log.
NAMED_ENUM(EventKeys, None, Action, AchievementRef, AdvertRef, AppFocusTime, AquariumRef, ArtifactRef, Auto, AvatarID,
    BeautyShopRef, BingoAction, BoatRef, BoxNo, Capacity, Category, Channel, GemNo, GemRef, ClothBagRef, Code, Coin,
    CollectionRef, Cond1, Cond2, Cond3, Count, CraftDesignRef, CraftShopRef, CropRef, DailyMissionLineRef,
    DailyMissionStepRef, Data, Delta, Dia, DiaBonusForPayment, DwellerGroupRef, DwellerRef, EquipmentRef, EventRef, Exp,
    ExpireAt, FacebookID, FacebookInvitationRewardRef, FaceRef, FacilityRef, FacilityNo, FactoryRef, FactorySkinRef,
    FactorySkillRef, Fame, FameRef, FieldSlotRef, FirstPaid, FishHabitat, FishRef, FriendGiftNo, FurnitureRef, Flags,
    FlowerSlotRef, FlowerTimeRef, FlowerRef, Gender, GoalAchieveEventRef, GUIView, GuildID, Grade, HairColorRef,
    HairRef, HanderID, Heart, HeartShopRef, HelperID, HouseRef, JoinStartAt, PlayStartAt, LaboratoryRef, LastSeqNo,
    LastWidgetID, LemurRef, Level, LineNo, LivestockRef, MailNo, MailRef, MarketCode, MemberID, Message, MissionNo,
    Model, MoneyAchieveEventRef, Msg, MultiCollectRef, Name, NetSend, NetAck, NetNoti, NetRoute, New, Nickname, Old,
    OrderID, Origin, OS, PackageNo, PaymentFirstEventRef, PeriodItemEventRef, PlayerState, Point, PosyNo, ProductID,
    PuzzleNo, QuestRef, RaceID, RanchRef, Random, Rank, ReceiptData, ResidentID, Result, RewardID, SaleItemRef,
    SceneEvent, SceneType, Score, SenderID, ShopRef, Signature, SkinColorRef, SlotBuildingRef, SlotNo, SourceRef,
    SpecialtyRef, Stage, State, Step, StuffRef, TaskNo, TermQuestRef, ThemeShopExchangeRef, ThemeShopPickRef,
    ThemeShopRef, TicketRef, TimeOrderRef, TipIcon, Total, TotalPrice, TownRef, TownID, TownRelation, TownScenePhase,
    TraderID, TreeRef, TreasureBoxRef, TurnID, TutorialRef, Type, UIState, Ver, WarehouseRef, Weight, WidgetID,
    WillowOrderRef)
