#pragma once
#include "engine/object/component.h"

class TPageView;

// A book. Its children are leaves, named after their numbers. It stacks them, and only activates the visible ones.
class TPageOrganizer final : public Component {
public:
    int topDepth = 0; // the panel depth of a leaf being turned; the others are behind it
    Action<Ptr<TPageView>> onTurningPage;

    void OpenPage(int index); // shows this leaf: turns all leaves before it, and no others
    void ResetPageDepth();    // call this after adding or removing leaves; existing leaves stay on their side
    void Clear();             // destroys the leaves
    void TurnNextPage();
    int GetTopFrontPageIndex() const;
    Ptr<TPageView> GetTurningPage() const; // null: no leaf is turning

    // The leaves call the following functions.
    void OnTurningPage(Ptr<TPageView> page) { Call(onTurningPage, page); }
    void Raise(Ptr<TPageView> page); // puts the leaf in front of the others and shows the leaf behind it
    void UpdatePageDepth();

private:
    using Pages = std::vector<Ptr<TPageView>>;
    void FindPages();
    void StackPages(const Pages& side);
    void ShowOnlyTopPage(const Pages& side);

    Pages pages;                 // in the order of the child objects
    Pages frontSides, backSides; // from the top of each stack down
};
