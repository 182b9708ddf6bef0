#pragma once
#include "engine/math/vec2.h"
#include "engine/object/component.h"
#include "engine/object/enum_type.h"
#include "engine/render/rect.h"
#include "engine/rx/value.h"

// Lines up objects in a row or a column, each as large as its widget, its printed text or its own TAlign. It lays them
// out again, once a frame at most, when one is switched, gets another localised text, or is an alignment that has changed.
//   Line  @TAlign alignment=Center spacing=8                       all its children
//   Line  @TAlign alignment=Top elements=[./Name,0,12],[./Text]    these, the first with 12 units after it
class TAlign final : public Component {
public:
    NESTED_ENUM(Alignment, Center, Left, Right, Middle, Top, Bottom, None = 100) // three rows, three columns
    struct Element {
        Ptr<SceneObject> target;
        Vec2 padding; // before and after it, in reading order
    };

    std::vector<Element> elements; // from the left or from the top; none: its children, as they are when it wakes
    float spacing = 0;
    Vec2 offset;                           // of the run: x in a row, y in a column
    Alignment alignment = Alignment::None; // None: nothing moves, it only measures
    Value<bool> Dirty;                     // a pass is due at the next frame

    gfx::Rect Dimension() const { return dimension; } // around what the last pass laid out, in own units
    Stream<Unit> OnDimensionChangedAsObservable() const { return onDimensionChanged.AsStream(); }
    static Vec2 GetPivotOffset(Alignment pv);

    void SetDirty() { Dirty = true; }
    void Align();     // one pass, now
    void AlignNow();  // the same, after those of the alignments within it
    void InsertAll(); // its children become the elements; those that were elements keep their padding
    void Reverse();

    void Awake() override;
    void Start() override;
    void Update() override;

private:
    void Watch(Ptr<SceneObject> target);

    gfx::Rect dimension;
    Subject<Unit> onDimensionChanged;
};
