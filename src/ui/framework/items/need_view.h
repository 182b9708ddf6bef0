#pragma once
#include "engine/ui/element.h"
#include "ui/framework/items/t_item.h"

// How many the player has of what is needed, "3/5": red while they are too few, and ticked when they are enough. Beside
// a TItemView, as in the piece NeedSlot, it follows the player's stock of that item by itself.
class NeedView final : public Component {
public:
    Ptr<TextLabel> label;
    Ptr<SceneObject> enoughMark;
    Color shortColor = Color::Of(0xE0341F);

    void Set(int have, int need); // of anything that can be counted
    void Set(TItem needed);       // follows the player's stock from now on
    void SetNeedOnly(int need);   // somebody else's matter: what the player has doesn't count
    void SetFree();               // nothing is needed
    bool IsEnough() const { return have >= need; }

    void AfterUpdate() override;

private:
    TItem ItemOfSlot() const;
    void Show(int nowHave, int nowNeed);

    TItem followed; // none: the numbers are the screen's
    TItem ofSlot;   // what the view beside it showed when the numbers were last set
    int have = 0;
    int need = 0;
};
