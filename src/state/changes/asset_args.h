// The changes in one server response, collected for the jobs that apply them and for the event log:
//   auto assets = AssetArgs::New(assetBasket, ack->SiloChangeList, ack->BarnChangeList);
//   if (!assets->IsEmpty()) Push(Jobs::ApplyAssets(assets));
// The lists are the response's own, not copies. A list that the response lacks is null.
#pragma once
#include "engine/math/vec2.h"
#include "protocol/names.h"
#include <optional>

class AssetBasketData;

// Base class of AssetArgs and NonAssetArgs. New and With pass each argument to the overload of Set for its type.
template<class Args> class ChangeArgs : public Obj {
public:
    template<class... T> static Ref<Args> New(const T&... parts) { return ::New<Args>()->With(parts...); }
    template<class... T> Ref<Args> With(const T&... parts) {
        auto args = static_cast<Args*>(this);
        (args->Set(parts), ...);
        return args;
    }
    bool IsEmpty() const { return empty; } // none of the lists contains a change

protected:
    template<class Changes> void Store(Changes& field, Changes changes) {
        if (Count(changes)) empty = false;
        field = std::move(changes);
    }

private:
    bool empty = true;
};

// Changes to what the player owns.
struct AssetArgs final : ChangeArgs<AssetArgs> {
    Ref<AssetBasketData> AssetBasket; // what the player was shown before the response arrived; may be null
    List<Ref<Orvo::AvatarLevelChangeBase>> Level;
    List<Ref<Orvo::AvatarMoneyChangeBase>> Money;
    List<Ref<Orvo::FameChangeBase>> Fame;
    List<Ref<Orvo::SiloChangeBase>> Silos;
    List<Ref<Orvo::BarnChangeBase>> Barns;
    List<Ref<Orvo::ClothCabinetChangeBase>> ClothCabinets;
    List<Ref<Orvo::FurnitureChangeBase>> Furnitures;
    List<Ref<Orvo::ArtifactChangeBase>> Artifacts;
    List<Ref<Orvo::SpecialtyChangeBase>> Specialties;
    List<Ref<Orvo::TicketChangeBase>> Tickets;
    List<Ref<Orvo::SkillChangeBase>> Skills;
    List<Ref<Orvo::ClothBagChangeBase>> ClothBags;
    List<Ref<Orvo::GuildChangeBase>> Guilds;
    List<Ref<Orvo::GuildRaceChangeBase>> GuildRace;

    // The IDs of rewards already flying to the HUD. The HUD shows a change only when its reward has arrived. 0: nothing
    // is flying.
    int64_t ExpFxID = 0;
    int64_t CrystalFxID = 0;
    int64_t CoinFxID = 0;
    int64_t HeartFxID = 0;
    int64_t BarnFxID = 0;
    int64_t SiloFxID = 0;
    int64_t TicketFxID = 0;
    int64_t SpecialtyFxID = 0;
    int64_t GuildExpFxID = 0;
    int64_t GuildRaceScoreFxID = 0;

    // true: Jobs::ApplyWithoutHUD has already applied the changes to the models
    bool AreAppliedToModels = false;

    void Set(Ref<AssetBasketData> basket) { AssetBasket = std::move(basket); }
    void Set(List<Ref<Orvo::AvatarLevelChangeBase>> changes) { Store(Level, changes); }
    void Set(List<Ref<Orvo::AvatarMoneyChangeBase>> changes) { Store(Money, changes); }
    void Set(List<Ref<Orvo::FameChangeBase>> changes) { Store(Fame, changes); }
    void Set(List<Ref<Orvo::SiloChangeBase>> changes) { Store(Silos, changes); }
    void Set(List<Ref<Orvo::BarnChangeBase>> changes) { Store(Barns, changes); }
    void Set(List<Ref<Orvo::ClothCabinetChangeBase>> changes) { Store(ClothCabinets, changes); }
    void Set(List<Ref<Orvo::FurnitureChangeBase>> changes) { Store(Furnitures, changes); }
    void Set(List<Ref<Orvo::ArtifactChangeBase>> changes) { Store(Artifacts, changes); }
    void Set(List<Ref<Orvo::SpecialtyChangeBase>> changes) { Store(Specialties, changes); }
    void Set(List<Ref<Orvo::TicketChangeBase>> changes) { Store(Tickets, changes); }
    void Set(List<Ref<Orvo::SkillChangeBase>> changes) { Store(Skills, changes); }
    void Set(List<Ref<Orvo::ClothBagChangeBase>> changes) { Store(ClothBags, changes); }
    void Set(List<Ref<Orvo::GuildChangeBase>> changes) { Store(Guilds, changes); }
    void Set(List<Ref<Orvo::GuildRaceChangeBase>> changes) { Store(GuildRace, changes); }
};

// Changes to mail, quests, orders and missions.
struct NonAssetArgs final : ChangeArgs<NonAssetArgs> {
    List<Ref<Orvo::MailChangeBase>> Mail;
    List<Ref<Orvo::SocialMailChangeBase>> SocialMail;
    List<Ref<Orvo::MainQuestChangeBase>> MainQuest;
    List<Ref<Orvo::EventQuestChangeBase>> EventQuest;
    List<Ref<Orvo::SideQuestChangeBase>> SideQuest;
    List<Ref<Orvo::TimeOrderChangeBase>> TimeOrder;
    List<Ref<Orvo::WillowOrderChangeBase>> WillowOrder;
    List<Ref<Orvo::TermQuestChangeBase>> TermQuest;
    List<Ref<Orvo::FacilityAttractionChangeBase>> FacilityAttraction;
    List<Ref<Orvo::DailyMissionChangeBase>> DailyMission;
    std::optional<Vec2> MailFxStartAt; // where on the screen new mail starts its flight to the HUD
    bool CallByDialog = false;         // the changes were caused by a dialogue with an NPC

    void Set(List<Ref<Orvo::MailChangeBase>> changes) { Store(Mail, changes); }
    void Set(List<Ref<Orvo::SocialMailChangeBase>> changes) { Store(SocialMail, changes); }
    void Set(List<Ref<Orvo::MainQuestChangeBase>> changes) { Store(MainQuest, changes); }
    void Set(List<Ref<Orvo::EventQuestChangeBase>> changes) { Store(EventQuest, changes); }
    void Set(List<Ref<Orvo::SideQuestChangeBase>> changes) { Store(SideQuest, changes); }
    void Set(List<Ref<Orvo::TimeOrderChangeBase>> changes) { Store(TimeOrder, changes); }
    void Set(List<Ref<Orvo::WillowOrderChangeBase>> changes) { Store(WillowOrder, changes); }
    void Set(List<Ref<Orvo::TermQuestChangeBase>> changes) { Store(TermQuest, changes); }
    void Set(List<Ref<Orvo::FacilityAttractionChangeBase>> changes) { Store(FacilityAttraction, changes); }
    void Set(List<Ref<Orvo::DailyMissionChangeBase>> changes) { Store(DailyMission, changes); }
    void Set(Vec2 position, List<Ref<Orvo::MailChangeBase>> changes) {
        MailFxStartAt = position;
        Set(changes);
    }
    Ref<NonAssetArgs> SetCallByDialog() {
        CallByDialog = true;
        return this;
    }
};

// Both kinds of changes. Either may be null.
struct EventLogArgs final : Obj {
    Ref<AssetArgs> Asset;
    Ref<NonAssetArgs> NonAsset;

    static Ref<EventLogArgs> New(Ref<AssetArgs> assetArgs, Ref<NonAssetArgs> nonAssetArgs) {
        auto both = ::New<EventLogArgs>();
        both->Asset = assetArgs;
        both->NonAsset = nonAssetArgs;
        return both;
    }
};
