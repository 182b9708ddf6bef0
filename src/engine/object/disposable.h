#pragma once
#include "engine/object/fn.h"
#include <vector>

struct Disposable : Obj {
    virtual void Dispose() = 0;
};
Ref<Disposable> OnDispose(Action<> f);

// Disposes what it holds, once; what is added later, at once.
class Bag final : public Disposable {
public:
    ~Bag() override { Dispose(); }
    void Add(Ref<Disposable> d);
    void Dispose() override;

private:
    std::vector<Ref<Disposable>> items_;
    bool disposed_ = false;
};
