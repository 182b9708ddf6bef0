/*
 * Creates the stored data of a new player, fills in the town on arrival and deletes both bags when
 * a player unregisters. Settle builds the avatar bag first and then the town bag, and ends by
 * announcing NewPlayer, on which other rules add their buildings. Arrive works with two players,
 * who may differ: the owner of the town, from TownId(), and the arriving player, from MyId(). Its
 * Arrival announcement lets other rules bring their data up to date before the bags go into the
 * reply.
 */
#include "protocol/achievement.h"
#include "protocol/avatar.h"
#include "protocol/interior.h"
#include "protocol/mail.h"
#include "protocol/money.h"
#include "protocol/outfit.h"
#include "protocol/storage.h"
#include "protocol/town.h"
#include "services/rules/player.h"

namespace Rules {
void Settle() {
    // The avatar bag alone marks a player as settled, so a second call changes nothing.
    if (Kept<AvatarBag>(MyId())) return;
    constexpr int storeCapacity = 50;
    bool neighbour = std::ranges::count(Neighbours, MyId());
    auto& me = Keep<AvatarBag>(MyId());
    me.Gender = Blueprint::Gender::Male;
    me.Nickname = neighbour ? "Neighbour " + std::to_string(MyId() / 10000) : "Test";
    me.Outfit = Make<AvatarOutfit>();
    me.Outfit->HairRef = 10000;
    me.Outfit->FaceRef = 10002;
    me.Outfit->BodyRef = 10001;
    me.Outfit->HairColorRef = me.Outfit->SkinColorRef = 1;
    me.Head = Make<AvatarHead>(1);
    me.AvatarLevel = Make<AvatarLevel>(0, 1, 1);
    me.AvatarMoney = Make<AvatarMoney>(100, 10, 10);
    me.Furniture = Make<FurnitureInfo>();
    me.Barn = Make<BarnInfo>(1, storeCapacity);
    me.Silo = Make<SiloInfo>(1, storeCapacity);
    Add(me.AvatarPreferenceList, Make<AvatarPreference>())->Type = Blueprint::AvatarPreferenceType::LetterAdd;
    me.AvatarPreferenceList[0]->Active = true; // an empty list would not travel
    me.AvatarFame = Make<AvatarFame>();
    me.AvatarFame->FameRef = 1;
    me.AvatarMail = Make<AvatarMail>();
    me.AvatarSocialMail = Make<AvatarSocialMail>();

    auto& town = Keep<TownBag>(MyId());
    town.TownName = me.Nickname;
    town.TownCreatedAt = Now() - Days(1);
    town.DayNightState = TownDayNightState::DayAlways;
    town.ClientResourceSeqNo = -1;
    town.TownRefList = {1};
    // Comes last, because the handlers put shops into MyTown() and so need the town bag.
    Announce(NewPlayer{neighbour});
}

void Arrive(AvatarTownLoginVisitAck& ack) {
    auto owner = Kept<AvatarBag>(TownId());
    Town().Resident =
        Make<Resident>(TownId(), owner->Gender, owner->Nickname, owner->AvatarLevel->Level, owner->Outfit);
    Town().Relation = TownId() == MyId() ? TownRelation::MyTown : TownRelation::OtherTown;
    Me().AvatarMail->WillUpdateAt = Me().AvatarSocialMail->WillUpdateAt = Now() + Days(1);
    Announce(Arrival{});
    ack.AvatarBag = Kept<AvatarBag>(MyId());
    ack.TownBag = Kept<TownBag>(TownId());
}

// Without an avatar bag, the next Settle starts the player from the beginning.
RULE(AvatarUnregister) {
    Forget<AvatarBag>(MyId());
    Forget<TownBag>(MyId());
}

// Nothing is to be done for these.
RULE(AvatarTownLoginPrepare) {}
RULE(TownLoadFinished) {}
RULE(TSAccountBye) {}
}
