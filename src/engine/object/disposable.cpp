#include "engine/object/disposable.h"
#include "engine/object/guard.h"

void Bag::Add(Ref<Disposable> d) {
    if (disposed_)
        d->Dispose();
    else
        items_.push_back(std::move(d));
}

void Bag::Dispose() {
    disposed_ = true;
    for (auto& d : std::exchange(items_, {})) Guard("dispose", [&] { d->Dispose(); });
}

namespace {
struct CallAtDispose final : Disposable {
    explicit CallAtDispose(Action<> f) : f(std::move(f)) {}

    void Dispose() override {
        if (auto once = std::exchange(f, nullptr)) once();
    }

    Action<> f;
};
}

Ref<Disposable> OnDispose(Action<> f) { return New<CallAtDispose>(std::move(f)); }
