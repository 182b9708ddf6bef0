#pragma once
#include "engine/object/scene_object.h"
#include "protocol/names.h"
#include "ui/framework/items/t_item.h"

struct AssetArgs;

// What a mail gives, whatever its kind.
struct MailRewards {
    using Items = List<Ref<Orvo::RewardItem>>; // may be absent
    int coin = 0, crystal = 0, heart = 0;
    Items stuffs, equipments, furnitures, specialties, artifacts, tickets, headImageFrames;

    static MailRewards Of(const Orvo::Mail& m);
    static MailRewards Of(const Orvo::SocialMail& m);
    TItems All() const; // money first
    int Count() const { // frames are not counted
        size_t n = (coin > 0) + (crystal > 0) + (heart > 0);
        for (auto* items : {&stuffs, &equipments, &furnitures, &specialties, &artifacts, &tickets})
            n += ::Count(*items);
        return int(n);
    }
    static bool GoesToSilo(int stuffRef); // else to the barn
    bool FitSilo() const;                 // all goods of the kind together
    bool FitBarn() const;
    bool CheckStorageSpace() const; // alerts when something does not fit
    // Lets one reward fly out of a view. That of money is noted in `effects`, which go with the request.
    static void PlayFlight(TItem reward, Ptr<SceneObject> from, AssetArgs& effects);
};
