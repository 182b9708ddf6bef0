/*
 * Changes what Me() owns: money, materials, experience and tokens. Taking is giving with a
 * negative amount: Pay calls Earn, and Spend calls Gain. Both end in a template that refuses to go
 * below zero before it changes the amount, and then tells the client the new amount and the
 * difference.
 */
#include "services/rules/player.h"
#include "protocol/avatar.h"
#include "protocol/factory.h"
#include "protocol/money.h"
#include "protocol/storage.h"

namespace Rules {
Ref<AvatarBaseInfo> InfoOf(int64_t player) {
    auto bag = Kept<AvatarBag>(player);
    return Make<AvatarBaseInfo>(player, bag->Head, bag->Nickname);
}

template<class Change> static void ChangeMoney(int32_t& held, int delta, Refusal lack) {
    // With 30 coins, a payment of 50 would leave -20, so it throws and the purse keeps its 30.
    if (held + delta < 0) throw lack;
    if (delta) Tell(Make<Change>(held += delta, delta));
}

void Earn(Money money, int amount) {
    auto& purse = *Me().AvatarMoney;
    if (money == Coin)
        ChangeMoney<AvatarMoneyChangeCoin>(
            purse.Coin, amount, {{"UnderflowCoin", "UnderflowMoney", "UnderflowCoinCrystal"}});
    else if (money == Crystal)
        ChangeMoney<AvatarMoneyChangeCrystal>(purse.Crystal, amount,
            {{"UnderflowCrystal", "NotEnoughCrystal", "UnderflowMoney", "UnderflowCoinCrystal",
                "UnderflowCrystalHeart"}});
    else
        ChangeMoney<AvatarMoneyChangeHeart>(
            purse.Heart, amount, {{"UnderflowHeart", "UnderflowMoney", "UnderflowCrystalHeart"}});
}

void Pay(Money money, int amount) { Earn(money, -amount); }

// TypeCount is the number of all items in the storage, not of their kinds.
template<class Change, class Item>
static void ChangeStock(
    List<Ref<Item>> items, int32_t Item::*key, int16_t Item::*count, int16_t& total, int capacity, int ref, int delta) {
    auto item = Find(items, key, ref);
    // A missing item is added first, so that gaining a new kind takes the same path. The
    // assignment also sets `item` for the removal below.
    int16_t& held = (*(item ? item : item = Add(items, Make<Item>(ref)))).*count;
    if (held + delta < 0) throw Refusal{{"UnderflowMaterial", "UnderflowStuff", "UnderflowStorage"}};
    // Only gains are checked, so a full storage can still be emptied. If RefuseIfPossible returns,
    // the items are added beyond the capacity.
    if (delta > 0 && total + delta > capacity)
        RefuseIfPossible({{"OverflowStorage", "OverflowStuff", "OverflowStuffCapacity"}});
    Tell(Make<Change>(ref, held += delta, delta, total += delta));
    if (!held) Remove(items, item);
}

void Gain(int stuffRef, int count) {
    if (!count) return;
    auto& silo = *Me().Silo;
    auto& barn = *Me().Barn;
    if (Row<Blueprint::Stuff>(stuffRef)->Type == Blueprint::StuffType::Silo)
        ChangeStock<SiloItemChangeCount>(silo.SiloItemList, &SiloItem::SiloItemRef, &SiloItem::SiloItemCount,
            silo.TypeCount, silo.SiloCapacity, stuffRef, count);
    else
        ChangeStock<BarnItemChangeCount>(barn.BarnItemList, &BarnItem::BarnItemRef, &BarnItem::BarnItemCount,
            barn.TypeCount, barn.BarnCapacity, stuffRef, count);
}

void Spend(int stuffRef, int count) { Gain(stuffRef, -count); }

void Spend(Ref<MaterialItem> material) {
    if (material) Spend(material->ItemRef, material->Count);
}

void AddExp(int exp) { // a level's Exp is what it takes to leave it
    if (!exp) return;
    auto& me = *Me().AvatarLevel;
    int before = me.Level;
    // A lambda, because the limit changes with each level that the loop below passes.
    auto cap = [&] { return Row<Blueprint::UserLevel>(me.Level)->Exp; };
    // One reward can pass several levels. If level 1 takes 10 and level 2 takes 20, a player at
    // level 1 with 8 who gains 25 has 33, then 23 at level 2, and ends at level 3 with 3. At the
    // last level, Exp just keeps growing.
    for (me.Exp += exp; me.Exp >= cap() && Row<Blueprint::UserLevel>(me.Level + 1); ++me.Level) me.Exp -= cap();
    if (me.Level == before) return Tell(Make<AvatarLevelChangeExp>(me.Exp, exp));
    Tell(Make<AvatarLevelChangeLevel>(me.Level, me.Level - before, me.Exp, exp));
    Did(Blueprint::GoalItemEventAction::LevelUp, 0, me.Level - before);
}

void NeedLevel(int level) {
    if (Me().AvatarLevel->Level < level) throw Refusal{{"BadAvatarLevel", "BadLevLimit"}};
}

bool TakeToken(int16_t& count, DateTime& updatedAt, int most, TimeSpan period) {
    // Adds a token for each full period and keeps the rest of the time. With 2 of 5 tokens, a
    // period of 10 minutes and an update 25 minutes ago, there are 4 tokens and an update 5
    // minutes ago.
    for (; count < most && updatedAt + period <= Now(); updatedAt += period) ++count;
    // While the tokens are full no time is saved up, so the wait for the next one starts when one
    // is taken.
    if (count >= most) updatedAt = Now();
    return count > 0 && count--;
}
}
