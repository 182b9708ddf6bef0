/*
 * Lines up objects in a row or a column, with padding for each element and a common spacing. The
 * subscriptions made in Start mark the component as dirty, and the next Update calls AlignNow,
 * which aligns nested TAligns before its own elements. Align measures the active elements, places
 * them relative to `offset` and records the area they cover. If that area has changed it notifies
 * its observers, which is how an outer TAlign learns that it must align again.
 */
#include "ui/framework/layout/t_align.h"
#include "engine/object/activity.h"
#include "engine/object/component_type.h"
#include "engine/ui/element.h"
#include "ui/framework/labels/t_localized_string.h"
#include <optional>

static void ReadField(TAlign::Element& element, std::string_view text, Loader& loader) {
    ReadField(element.target, Loader::Next(text), loader);
    ReadField(element.padding, text, loader);
}

static void CopyField(TAlign::Element& to, const TAlign::Element& from, const Twins& twins) {
    CopyField(to.target, from.target, twins);
    to.padding = from.padding;
}

COMPONENT(TAlign, Component, (elements, spacing, offset, alignment))

namespace {
struct MeasuredElement {
    TAlign::Element info;
    gfx::Rect box; // relative to the object's position
};

std::optional<gfx::Rect> MeasureElement(SceneObject& target) {
    if (auto widget = target.Get<Element>()) {
        // A label counts with the size of its text and not of its widget, so neighbours move
        // closer to a short text.
        auto label = As<TextLabel>(widget);
        Vec3 size = label ? label->TextSize() : widget->Size();
        Vec3 pivot = Times(size, PivotOffset(widget->pivot));
        return gfx::Rect{-pivot.x, -pivot.y, size.x, size.y};
    }
    if (auto nested = target.Get<TAlign>()) return nested->Dimension();
    return std::nullopt;
}

float RunLength(const std::vector<MeasuredElement>& run, float gfx::Rect::* extent, float spacing) {
    // Starts below zero to cancel the spacing after the last element and the padding at both outer
    // ends. Boxes of 40 and 60 with a spacing of 10 and no padding give -10 + 50 + 70 = 110.
    float length = -spacing - run.front().info.padding.x - run.back().info.padding.y;
    for (auto& [info, box] : run) length += box.*extent + info.padding.x + info.padding.y + spacing;
    return length;
}

void PlaceRow(const std::vector<MeasuredElement>& run, float left, float spacing) {
    float cursor = left - run.front().info.padding.x;
    for (auto& [info, box] : run) {
        // Subtracting box.x allows for the pivot: a centred box 40 wide has box.x = -20, so
        // without padding a cursor at 100 gives position 120.
        info.target->position.x = cursor + info.padding.x - box.x;
        cursor += info.padding.x + box.w + info.padding.y + spacing;
    }
}

void PlaceColumn(const std::vector<MeasuredElement>& run, float top, float spacing) {
    // A column runs downwards, so padding.x is the space above a box and padding.y the space below
    // it.
    float cursor = top + run.front().info.padding.x;
    for (auto& [info, box] : run) {
        info.target->position.y = cursor - info.padding.x - box.y - box.h;
        cursor -= info.padding.x + box.h + info.padding.y + spacing;
    }
}

gfx::Rect AroundRun(const std::vector<MeasuredElement>& run) {
    Bounds all;
    for (auto& [info, box] : run) {
        Vec3 corner = info.target->position + Vec3{box.x, box.y, 0};
        all.Include(corner);
        all.Include(corner + Vec3{box.w, box.h, 0});
    }
    return {all.min.x, all.min.y, all.Size().x, all.Size().y};
}
}

Vec2 TAlign::GetPivotOffset(Alignment pv) {
    switch (pv) {
    case Alignment::Left: return {0, 0.5f};
    case Alignment::Right: return {1, 0.5f};
    case Alignment::Top: return {0.5f, 1};
    case Alignment::Bottom: return {0.5f, 0};
    default: return {0.5f, 0.5f};
    }
}

void TAlign::Awake() {
    Component::Awake();
    if (elements.empty()) InsertAll();
}

void TAlign::Start() {
    Component::Start();
    for (auto& element : elements)
        if (element.target) Watch(element.target);
    SetDirty();
}

void TAlign::Watch(Ptr<SceneObject> target) {
    if (auto nested = target->Get<TAlign>())
        nested->OnDimensionChangedAsObservable().Subscribe(this, [this](Unit) { SetDirty(); });
    if (auto text = target->Get<TLocalizedString>())
        text->onUpdateText = GOAction<>::New(object)->OnLive([SELF] { SetDirty(); });
    ActivityOf(target).Subscribe(this, [this](bool) { SetDirty(); });
}

void TAlign::Update() {
    Component::Update();
    if (Dirty) AlignNow();
}

void TAlign::Align() {
    // Cleared first, so that a SetDirty during the alignment leads to another one in the next
    // Update.
    Dirty = false;
    std::vector<MeasuredElement> run;
    for (auto& element : elements) {
        if (!element.target || !element.target->ActiveSelf()) continue;
        if (auto box = MeasureElement(*element.target)) run.push_back({element, *box});
    }
    if (run.empty()) return;

    Vec2 pivot = GetPivotOffset(alignment);
    // Relies on the order of Alignment: values up to Right make a row, further ones up to Bottom a
    // column, and the rest leave the positions alone. A row 110 long, aligned Right with offset.x
    // at 0, starts at -110.
    if (alignment <= Alignment::Right)
        PlaceRow(run, offset.x - RunLength(run, &gfx::Rect::w, spacing) * pivot.x, spacing);
    else if (alignment <= Alignment::Bottom)
        PlaceColumn(run, offset.y + RunLength(run, &gfx::Rect::h, spacing) * (1 - pivot.y), spacing);

    gfx::Rect now = AroundRun(run);
    gfx::Rect before = std::exchange(dimension, now);
    if (now.x != before.x || now.y != before.y || now.w != before.w || now.h != before.h) onDimensionChanged.OnNext({});
}

void TAlign::AlignNow() {
    // Nested ones go first, because MeasureElement may read their Dimension.
    for (auto& element : elements)
        if (auto nested = element.target ? element.target->Get<TAlign>() : nullptr) nested->AlignNow();
    Align();
}

void TAlign::InsertAll() {
    auto before = std::exchange(elements, {});
    for (auto& child : object->Children()) {
        // A child that was already listed keeps its padding, a new one starts without any, and
        // objects that are no longer children drop out.
        auto known = std::ranges::find(before, Ptr<SceneObject>(child), &Element::target);
        elements.push_back(known != before.end() ? *known : Element{child, {}});
    }
}

void TAlign::Reverse() {
    std::ranges::reverse(elements);
    AlignNow();
}
