#pragma once
#include "engine/object/scene_object.h"
#include "protocol/names.h"
#include "ui/framework/items/t_item.h"

struct AssetArgs;

// The rewards in any kind of mail.
struct MailRewards {
    using Items = List<Ref<Orvo::RewardItem>>; // may be null
    int coin = 0, crystal = 0, heart = 0;
    Items stuffs, equipments, furnitures, specialties, artifacts, tickets, headImageFrames;

    static MailRewards Of(const Orvo::Mail& m);
    static MailRewards Of(const Orvo::SocialMail& m);
    TItems All() const; // money first
    int Count() const { // the number of rewards, without portrait frames
        size_t n = (coin > 0) + (crystal > 0) + (heart > 0);
        for (auto* items : {&stuffs, &equipments, &furnitures, &specialties, &artifacts, &tickets})
            n += ::Count(*items);
        return int(n);
    }
    static bool GoesToSilo(int stuffRef); // false: the goods go to the barn
    bool FitsSilo() const;                // whether the silo has room for all of the goods that go there
    bool FitsBarn() const;
    bool CheckStorageSpace() const; // false: there isn't enough room, and the player is told so
    // Makes one reward fly out of `from`. For money, stores the flight's ID in `effects`, which the caller then passes
    // to the request that collects the reward.
    static void PlayFlight(TItem reward, Ptr<SceneObject> from, AssetArgs& effects);
};
