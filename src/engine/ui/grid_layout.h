// Containers that arrange their children in rows and columns, from the upper left, in Start and in Reposition.
#pragma once
#include "engine/ui/pivot.h"
#include "engine/ui/ui_walk.h"

class ChildLayout : public UIPart {
public:
    bool skipsInactive = true, sortsByName = false;
    // The point of the whole layout that lies at the object's position. A GridLayout is measured from the middle of its
    // first cell to the middle of its last: with TopLeft, the first cell is centred on the object.
    Pivot pivot = Pivot::TopLeft;
    Action<> onReposition;

    void Reposition();                           // arranges the children now
    void RepositionSoon() { due_ = true; }       // arranges the children in the next Update
    std::vector<Ptr<SceneObject>> Cells() const; // in layout order
    void Start() override { Reposition(); }
    void Update() override;
    void AddToWalk(UIWalk&, UIWalk::Spot&) const override {}

protected:
    virtual void Arrange(const std::vector<Ptr<SceneObject>>& cells) = 0;

private:
    bool due_ = false;
};

// Arranges its children in cells of equal size. To save time, cells that a panel clips off are skipped. So all widgets
// of a cell must lie within 1.5 cell sizes of its position.
class GridLayout : public ChildLayout {
public:
    NESTED_ENUM(Lines, Rows, Columns)
    Vec3 cell{100, 100, 0};
    Lines lines = Lines::Rows;
    int perLine = 0; // cells per row or column; 0: all in a single one

    void AddToWalk(UIWalk& walk, UIWalk::Spot& spot) const override;

protected:
    void Arrange(const std::vector<Ptr<SceneObject>>& cells) override;
};

// Arranges its children in cells as large as their widgets: each row is as high as its highest cell, each column as
// wide as its widest.
class TableLayout : public ChildLayout {
public:
    int columns = 1;
    Vec3 padding; // on each side of a cell
    bool upwards = false;

protected:
    void Arrange(const std::vector<Ptr<SceneObject>>& cells) override;
};
