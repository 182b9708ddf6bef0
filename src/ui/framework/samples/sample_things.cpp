/*
 * Puts the player's data, the scene and the responses to requests into known states for samples.
 * Counts are written straight into the objects under MyAvatar. The spawn helpers return the object
 * that they made, so that the sample can move it or hand it to a widget. A profile response is
 * only registered here, so a sample must do that before its screen asks for the profile.
 */
#include "ui/framework/samples/sample_things.h"
#include "engine/object/template.h"
#include "engine/render/camera.h"
#include "protocol/avatar.h"
#include "protocol/factory.h"
#include "protocol/table.h"
#include "state/avatar/character_appearence_data.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "state/data_manager.h"
#include "ui/framework/items/t_item_view.h"
#include "ui/framework/samples/sample.h"
#include "ui/framework/widget_manager.h"

namespace SampleThings {
// Replaces the whole entry for these goods. Their blueprint row decides where it goes: silo goods
// into Seed, all others into Stuff.
static void SetOwnedGoods(MyAvatarData& me, TItem goods) {
    auto held = New<StorageStuffItemData>();
    held->StuffRef = Row<Blueprint::Stuff>(goods.itemRef);
    held->SetCount(goods.count);
    (held->StuffRef->Type == Blueprint::StuffType::Silo ? me.Seed : me.Stuff)->Items[goods.itemRef] = held;
}

void SetOwnedCount(TItem item) {
    auto& me = *DataManager::Instance().MyAvatar;
    switch (item.type) {
    case TItemType::Coin: return me.Money->SetCoin(item.count);
    case TItemType::Crystal: return me.Money->SetCrystal(item.count);
    case TItemType::Heart: return me.Money->SetHeart(item.count);
    case TItemType::Ticket: return me.Ticket->SetCount(item.itemRef, item.count);
    case TItemType::Artifact: return me.Artifact->SetCount(item.itemRef, item.count);
    case TItemType::Furniture: return me.Furniture->SetCount(item.itemRef, item.count);
    // Every other type is treated as goods, so its itemRef must be a row of Blueprint::Stuff.
    default: return SetOwnedGoods(me, item);
    }
}

Ptr<SceneObject> SpawnTargetInTown() {
    constexpr float Ahead = 20;
    // The next line needs a main camera as the parent of the place, and the Stage template brings
    // one.
    if (!Camera::Main()) Instantiate(LoadTemplate("Stage"));
    auto place = SceneObject::Create("Sample Place", Camera::Main()->object);
    place->position.z = Ahead;
    return place;
}

Ptr<SceneObject> ShowSlot(TItem item, Vec3 place) {
    auto slot = WidgetManager::Instance().Show("Sample Slot")->object;
    slot->position = place;
    slot->Get<TItemView>()->SetItem(item);
    return slot;
}

void RespondWithProfile(Orvo::AvatarRelation relation) {
    Sample::RespondTo<Orvo::AvatarPreviewReq>([relation](auto&) {
        auto ack = New<Orvo::AvatarPreviewAck>();
        auto preview = ack->Preview = New<Orvo::AvatarPreview>();
        preview->Nickname = "Maple";
        preview->LevelPoint = 12;
        preview->FameRef = 2;
        preview->Greeting = "Take a plum from the tree by the pond, and do feed the fish!";
        preview->TownId = 1;
        preview->GameFriendCount = 14;
        preview->FollowerCount = 9;
        preview->ShardName = "Server 1";
        preview->Relation = relation;
        // Read when the request arrives, so a change of outfit after this setup still shows.
        preview->Outfit = DataManager::Instance().MyAvatar->Appearence->GetAvatarOutfit();
        return ack;
    });
}
}
