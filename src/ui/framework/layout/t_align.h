#pragma once
#include "engine/math/vec2.h"
#include "engine/object/component.h"
#include "engine/object/enum_type.h"
#include "engine/render/rect.h"
#include "engine/rx/value.h"

// Lines up objects in a row or a column. Each takes up the size of its widget, its printed text or its own TAlign. They
// are lined up again, at most once per frame, when one of them is activated or deactivated, when its localised text
// changes, or when a nested TAlign changes size.
//   Line  @TAlign alignment=Center spacing=8                       all its children
//   Line  @TAlign alignment=Top elements=[./Name,0,12],[./Text]    these two, the first with 12 units after it
class TAlign final : public Component {
public:
    NESTED_ENUM(Alignment, Center, Left, Right, Middle, Top, Bottom, None = 100) // three for rows, three for columns
    struct Element {
        Ptr<SceneObject> target;
        Vec2 padding; // x: the space before it, y: the space after it, in reading order
    };

    std::vector<Element> elements; // from the left or the top; empty: the children that exist in Awake
    float spacing = 0;
    Vec2 offset;                           // moves the whole row (x) or column (y)
    Alignment alignment = Alignment::None; // None: only measures, and moves nothing
    Value<bool> Dirty;                     // true: lines up again in the next Update

    gfx::Rect Dimension() const { return dimension; } // the area that was last lined up, in local coordinates
    Stream<Unit> OnDimensionChangedAsObservable() const { return onDimensionChanged.AsStream(); }
    static Vec2 GetPivotOffset(Alignment pv);

    void SetDirty() { Dirty = true; }
    void Align();     // lines up the elements immediately
    void AlignNow();  // like Align, but lines up the nested TAligns first
    void InsertAll(); // makes all children the elements; existing elements keep their padding
    void Reverse();

    void Awake() override;
    void Start() override;
    void Update() override;

private:
    void Watch(Ptr<SceneObject> target);

    gfx::Rect dimension;
    Subject<Unit> onDimensionChanged;
};
