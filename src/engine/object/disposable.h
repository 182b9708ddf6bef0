#pragma once
#include "engine/object/fn.h"
#include <vector>

struct Disposable : Obj {
    virtual void Dispose() = 0;
    virtual bool IsOver() const { return false; } // true: there is nothing left to dispose
};
Ref<Disposable> OnDispose(Action<> f);

// Holds one Disposable. Setting another one disposes the first.
class Single final : public Disposable {
public:
    ~Single() override { Dispose(); }
    void Set(Ref<Disposable> d);
    void Dispose() override;

private:
    Ref<Disposable> item_;
    bool disposed_ = false;
};

// Holds several Disposables. Once disposed, it immediately disposes whatever is added.
class Bag final : public Disposable {
public:
    ~Bag() override { Dispose(); }
    void Add(Ref<Disposable> d); // null is ignored
    void Clear();                // disposes the contents; the bag can be filled again
    void Dispose() override;

private:
    std::vector<Ref<Disposable>> items_;
    size_t tidyAt_ = 16;
    bool disposed_ = false;
};
