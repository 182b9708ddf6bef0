// A TItem is a number of items of one kind: money, goods or rewards, even factories, ranches or plots. It also provides
// what screens show about them, such as their icon and name.
#pragma once
#include "engine/object/enum_type.h"
#include "protocol/names.h"
#include <vector>

namespace gfx {
class Image;
}

NAMED_ENUM(TItemType, None, Coin, Crystal, Heart, Exp, Stuff, Equipment, Furniture, Ticket, Artifact, Specialty,
    RaftPoint, Fame, Factory, Ranch, Farm, ZentroBegin = 10000, HeadImageFrame)

struct TItem {
    TItemType type = TItemType::None;
    int itemRef = 0; // the ID of its row in the table for its type; money has none
    int count = 0;

    static TItem Coins(int count) { return {TItemType::Coin, 0, count}; }
    static TItem Crystals(int count) { return {TItemType::Crystal, 0, count}; }
    static TItem Hearts(int count) { return {TItemType::Heart, 0, count}; }
    static TItem Of(TItemType type, const Orvo::RewardItem& reward);
    static TItem Of(TItemType type, const Orvo::MaterialItem& material);

    Ref<gfx::Image> Icon() const;    // null: the item is unknown, or has no icon
    std::string Name() const;        // in the player's language; empty for points, frames and unknown items
    std::string GradeSprite() const; // the sprite that shows the item's grade; empty below B or without a grade
    int OwnedCount() const;          // how many the player has now; 0 for items that aren't stored, such as Exp
    bool PlayerHasEnough() const { return OwnedCount() >= count; }
    friend bool operator==(const TItem&, const TItem&) = default;
};

// A list of rewards or costs of mixed kinds. Add skips whatever is null or empty:
//   row->SetItems(TItems().Add(TItem::Coins(quest->Coin)).Add(TItemType::Stuff, quest->StuffReward));
class TItems : public std::vector<TItem> {
public:
    using std::vector<TItem>::vector;

    TItems& Add(TItem item);
    TItems& Add(TItemType type, Ref<Orvo::RewardItem> reward);
    TItems& Add(TItemType type, Ref<Orvo::MaterialItem> material);
    TItems& Add(TItemType type, List<Ref<Orvo::RewardItem>> rewards);
    TItems& Add(TItemType type, List<Ref<Orvo::MaterialItem>> materials);
};
