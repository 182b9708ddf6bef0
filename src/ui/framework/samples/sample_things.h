// Helpers for the samples of several subjects.
#pragma once
#include "engine/object/scene_object.h"
#include "ui/framework/items/t_item.h"

namespace SampleThings {
enum Goods {
    Wheat = 20101,
    Corn,
    Carrot,
    Strawberry = 20108,
    Milk = 20111,
    Egg,
    Bread = 20120,
    Cake = 20354,
    Plank = 21101
};
constexpr int GachaTicket = 3000;

inline TItem GoodsOf(Goods kind, int count) { return {TItemType::Stuff, kind, count}; }
void SetOwnedCount(TItem item);                         // sets how many of this item the player has
Ptr<SceneObject> ShowSlot(TItem item, Vec3 place = {}); // shows a single slot for widgets that point at one
// Spawns an object in view of a camera, for widgets that follow one.
Ptr<SceneObject> SpawnTargetInTown();
void RespondWithProfile(Orvo::AvatarRelation relation = {}); // responds to requests for another player's profile
}
