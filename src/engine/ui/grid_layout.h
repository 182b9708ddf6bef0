// Containers that put their children in rows and columns, from the upper left: at the start, and when told to.
#pragma once
#include "engine/ui/pivot.h"
#include "engine/ui/ui_walk.h"

class ChildLayout : public UIPart {
public:
    bool skipsInactive = true, sortsByName = false;
    Pivot pivot = Pivot::TopLeft; // the point of the whole that stands on the place of the object
    Action<> onReposition;

    void Reposition();                           // now
    void RepositionSoon() { due_ = true; }       // at the next frame
    std::vector<Ptr<SceneObject>> Cells() const; // in their order
    void Start() override { Reposition(); }
    void Update() override;
    void Join(UIWalk&, UIWalk::Spot&) const override {}

protected:
    virtual void Arrange(const std::vector<Ptr<SceneObject>>& cells) = 0;

private:
    bool due_ = false;
};

// Cells of one size. Those that a panel cuts off cost nothing: what belongs to a cell stays within a cell of its place.
class GridLayout : public ChildLayout {
public:
    NESTED_ENUM(Lines, Rows, Columns)
    Vec3 cell{100, 100, 0};
    Lines lines = Lines::Rows;
    int perLine = 0; // 0: all in one

    void Join(UIWalk& walk, UIWalk::Spot& spot) const override;

protected:
    void Arrange(const std::vector<Ptr<SceneObject>>& cells) override;
};

// Cells as large as their widgets: each row as high as its highest, each column as wide as its widest.
class TableLayout : public ChildLayout {
public:
    int columns = 1;
    Vec3 padding; // on each side of a cell
    bool upwards = false;

protected:
    void Arrange(const std::vector<Ptr<SceneObject>>& cells) override;
};
