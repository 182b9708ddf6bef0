/*
 * Implements holders that dispose their contents once. Single and Bag remember that they are
 * disposed and pass later additions straight to Dispose; OnDispose wraps a function as an item for
 * them.
 */
#include "engine/object/disposable.h"
#include "engine/object/guard.h"
#include <algorithm>

void Single::Set(Ref<Disposable> d) {
    // The field is emptied before the call, so a nested Set or Dispose can't reach the old item
    // again.
    if (auto old = std::exchange(item_, nullptr)) old->Dispose();
    if (!disposed_)
        item_ = std::move(d);
    else if (d)
        d->Dispose();
}

void Single::Dispose() {
    disposed_ = true;
    Set(nullptr);
}

void Bag::Add(Ref<Disposable> d) {
    if (!d) return;
    if (disposed_) return d->Dispose();
    if (items_.size() >= tidyAt_) { // in a long-lived bag, many items may already be disposed
        std::erase_if(items_, [](auto& item) { return item->IsOver(); });
        // If 40 items remain, the next tidying waits until there are 80, which keeps these scans
        // rare.
        tidyAt_ = std::max<size_t>(16, items_.size() * 2);
    }
    items_.push_back(std::move(d));
}

void Bag::Dispose() {
    disposed_ = true;
    Clear();
}

void Bag::Clear() {
    for (auto& d : std::exchange(items_, {})) Guard("dispose", [&] { d->Dispose(); });
}

namespace {
struct CallAtDispose final : Disposable {
    explicit CallAtDispose(Action<> f) : f(std::move(f)) {}

    void Dispose() override {
        if (auto once = std::exchange(f, nullptr)) once();
    }

    bool IsOver() const override { return !f; }

    Action<> f;
};
}

Ref<Disposable> OnDispose(Action<> f) { return New<CallAtDispose>(std::move(f)); }
