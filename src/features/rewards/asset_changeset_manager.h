#pragma once
#include "core/game/manager_base.h"
#include "engine/object/scene_object.h"
#include "protocol/names.h"

// Rewards on their way to the HUD's counters. Each flight has an id that the changes of the answer wait for.
class AssetChangesetManager final
    : public ManagerBase<AssetChangesetManager> { // TODO the queue of changes, the flights
public:
    void UnassignFX(int64_t /*fxID*/) {}
    void Flush() {} // nothing waits yet
    int64_t PlayRewardEffectCoin(Ptr<SceneObject> /*from*/, int count) { return Fly("coin", count); }
    int64_t PlayRewardEffectCrystal(Ptr<SceneObject>, int count) { return Fly("crystal", count); }
    int64_t PlayRewardEffectHeart(Ptr<SceneObject>, int count) { return Fly("heart", count); }
    void PlayRewardEffectStuff(Ptr<SceneObject>, Ref<Orvo::RewardItem> item) { Fly("stuff", item); }
    void PlayRewardEffectEquip(Ptr<SceneObject>, Ref<Orvo::RewardItem> item) { Fly("equipment", item); }
    void PlayRewardEffectFurniture(Ptr<SceneObject>, Ref<Orvo::RewardItem> item) { Fly("furniture", item); }
    void PlayRewardEffectArtifact(Ptr<SceneObject>, Ref<Orvo::RewardItem> item) { Fly("artifact", item); }
    void PlayRewardEffectSpecialty(Ptr<SceneObject>, Ref<Orvo::RewardItem> item) { Fly("specialty", item); }
    void PlayRewardEffectTicket(Ptr<SceneObject>, Ref<Orvo::RewardItem> item) { Fly("ticket", item); }
    // TODO "Magnet HeadFrame" from the middle after 0.1 s, with the frame's picture ("Texture" + id) and an id of its own
    void PlayHeadFrameEffect(int32_t frameID) { Fly("head frame", frameID); }

private:
    int64_t Fly(const char* what, int count);
    void Fly(const char* what, Ref<Orvo::RewardItem> item);
    int64_t lastFxID = 0;
};
