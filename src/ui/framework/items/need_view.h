#pragma once
#include "engine/ui/element.h"
#include "ui/framework/items/t_item.h"

// Shows how many the player has of something that is needed, such as "3/5". The first number is red until there are
// enough, and then a tick appears. On the object of a TItemView, it follows the player's stock of that item.
class NeedView final : public Component {
public:
    Ptr<TextLabel> label;
    Ptr<SceneObject> enoughMark;
    Color shortColor = Color::Of(0xE0341F);

    void Set(int have, int need); // shows both numbers, such as 3/5
    void Set(TItem needed);       // shows the player's stock of the item and keeps it up to date
    void SetNeedOnly(int need);   // shows only this number, for when the player's stock doesn't matter
    void ShowAsFree();            // shows the text for "free" in place of the numbers
    bool IsEnough() const { return have >= need; }

    void AfterUpdate() override;

private:
    TItem ItemOfSlot() const;
    void Show(int nowHave, int nowNeed);

    TItem followedItem; // type None: the screen sets the numbers
    TItem slotItem;     // the item in the TItemView when the numbers were last set
    int have = 0;
    int need = 0;
};
