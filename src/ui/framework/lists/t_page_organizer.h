#pragma once
#include "engine/object/component.h"

class TPageView;

// A book: stacks the leaves below it, which are named by their number, and shows only those that can be seen.
class TPageOrganizer final : public Component {
public:
    int topDepth = 0; // of the panel of a leaf that is being turned; the others lie below
    Action<Ptr<TPageView>> onTurningPage;

    void OpenPage(int index); // the leaves before this one are turned
    void ResetPageDepth();    // the leaves have changed; each stays on its side
    void Clear();             // destroys them
    void TurnNextPage();
    int GetTopFrontPageIndex() const;
    Ptr<TPageView> GetTurningPage() const; // null: all lie flat

    // For its leaves.
    void OnTurningPage(Ptr<TPageView> page) { Call(onTurningPage, page); }
    void Raise(Ptr<TPageView> page); // above the others, and the one below it comes to light
    void UpdatePageDepth();

private:
    using Pages = std::vector<Ptr<TPageView>>;
    void Gather();
    void Stack(const Pages& side);
    void ShowTopOf(const Pages& side);

    Pages pages;                 // in the order of the tree
    Pages frontSides, backSides; // from the top of each stack down
};
