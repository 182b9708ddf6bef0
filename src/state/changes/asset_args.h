#pragma once
#include "protocol/names.h"

struct AssetBasketData final : Obj {}; // TODO what a screen has shown in advance

// The changes of one answer, gathered for the jobs that apply them and for the event log:
//   auto assets = AssetArgs::New(assetBasket, ack->SiloChangeList, ack->BarnChangeList);
// A reward's flight that the player sees already has an id; the change then shows when the flight has arrived.
struct AssetArgs final : Obj { // TODO fame, the guild's race, and the flights of the other kinds
    Ref<AssetBasketData> AssetBasket;
    List<Ref<Orvo::AvatarLevelChangeBase>> Level;
    List<Ref<Orvo::AvatarMoneyChangeBase>> Money;
    List<Ref<Orvo::SiloChangeBase>> Silos;
    List<Ref<Orvo::BarnChangeBase>> Barns;
    List<Ref<Orvo::TicketChangeBase>> Tickets;
    List<Ref<Orvo::SkillChangeBase>> Skills;
    List<Ref<Orvo::ClothBagChangeBase>> ClothBags;
    List<Ref<Orvo::FurnitureChangeBase>> Furnitures;
    List<Ref<Orvo::SpecialtyChangeBase>> Specialties;
    List<Ref<Orvo::ArtifactChangeBase>> Artifacts;
    List<Ref<Orvo::ClothCabinetChangeBase>> ClothCabinets;
    List<Ref<Orvo::GuildChangeBase>> Guilds;
    int64_t CoinFxID = 0, CrystalFxID = 0, HeartFxID = 0;

    template<class... T> static Ref<AssetArgs> New(const T&... parts) { return ::New<AssetArgs>()->With(parts...); }
    template<class... T> Ref<AssetArgs> With(const T&... parts) {
        (Set(parts), ...);
        return this;
    }
    bool IsEmpty() const { return empty; } // the basket does not count

    void Set(Ref<AssetBasketData> v) { AssetBasket = std::move(v); }
    void Set(List<Ref<Orvo::AvatarLevelChangeBase>> v) { Keep(Level, v); }
    void Set(List<Ref<Orvo::AvatarMoneyChangeBase>> v) { Keep(Money, v); }
    void Set(List<Ref<Orvo::SiloChangeBase>> v) { Keep(Silos, v); }
    void Set(List<Ref<Orvo::BarnChangeBase>> v) { Keep(Barns, v); }
    void Set(List<Ref<Orvo::TicketChangeBase>> v) { Keep(Tickets, v); }
    void Set(List<Ref<Orvo::SkillChangeBase>> v) { Keep(Skills, v); }
    void Set(List<Ref<Orvo::ClothBagChangeBase>> v) { Keep(ClothBags, v); }
    void Set(List<Ref<Orvo::FurnitureChangeBase>> v) { Keep(Furnitures, v); }
    void Set(List<Ref<Orvo::SpecialtyChangeBase>> v) { Keep(Specialties, v); }
    void Set(List<Ref<Orvo::ArtifactChangeBase>> v) { Keep(Artifacts, v); }
    void Set(List<Ref<Orvo::ClothCabinetChangeBase>> v) { Keep(ClothCabinets, v); }
    void Set(List<Ref<Orvo::GuildChangeBase>> v) { Keep(Guilds, v); }

private:
    template<class L> void Keep(L& to, L& v) {
        if (Count(v)) empty = false;
        to = std::move(v);
    }
    bool empty = true;
};

struct NonAssetArgs final : Obj { // TODO where a mail's flight begins, and whether a dialog has caused them
    List<Ref<Orvo::MainQuestChangeBase>> MainQuest;
    List<Ref<Orvo::TermQuestChangeBase>> TermQuest;
    List<Ref<Orvo::DailyMissionChangeBase>> DailyMission;
    List<Ref<Orvo::MailChangeBase>> Mail;
    List<Ref<Orvo::SocialMailChangeBase>> SocialMail;
    List<Ref<Orvo::EventQuestChangeBase>> EventQuest;
    List<Ref<Orvo::SideQuestChangeBase>> SideQuest;
    List<Ref<Orvo::TimeOrderChangeBase>> TimeOrder;
    List<Ref<Orvo::WillowOrderChangeBase>> WillowOrder;
    List<Ref<Orvo::FacilityAttractionChangeBase>> FacilityAttraction;

    template<class... T> static Ref<NonAssetArgs> New(const T&... parts) {
        auto a = ::New<NonAssetArgs>();
        (a->Set(parts), ...);
        return a;
    }
    void Set(List<Ref<Orvo::MainQuestChangeBase>> v) { MainQuest = std::move(v); }
    void Set(List<Ref<Orvo::TermQuestChangeBase>> v) { TermQuest = std::move(v); }
    void Set(List<Ref<Orvo::DailyMissionChangeBase>> v) { DailyMission = std::move(v); }
    void Set(List<Ref<Orvo::MailChangeBase>> v) { Mail = std::move(v); }
    void Set(List<Ref<Orvo::SocialMailChangeBase>> v) { SocialMail = std::move(v); }
    void Set(List<Ref<Orvo::EventQuestChangeBase>> v) { EventQuest = std::move(v); }
    void Set(List<Ref<Orvo::SideQuestChangeBase>> v) { SideQuest = std::move(v); }
    void Set(List<Ref<Orvo::TimeOrderChangeBase>> v) { TimeOrder = std::move(v); }
    void Set(List<Ref<Orvo::WillowOrderChangeBase>> v) { WillowOrder = std::move(v); }
    void Set(List<Ref<Orvo::FacilityAttractionChangeBase>> v) { FacilityAttraction = std::move(v); }
};

struct EventLogArgs final : Obj {
    Ref<AssetArgs> Asset;
    Ref<NonAssetArgs> NonAsset;
    static Ref<EventLogArgs> New(Ref<AssetArgs> a, Ref<NonAssetArgs> n) {
        auto e = ::New<EventLogArgs>();
        e->Asset = a;
        e->NonAsset = n;
        return e;
    }
};
