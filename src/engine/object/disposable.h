#pragma once
#include "engine/object/fn.h"
#include <vector>

struct Disposable : Obj {
    virtual void Dispose() = 0;
    virtual bool Over() const { return false; } // there is nothing left to dispose
};
Ref<Disposable> OnDispose(Action<> f);

// Holds one; the one before is disposed when another takes its place.
class Single final : public Disposable {
public:
    ~Single() override { Dispose(); }
    void Set(Ref<Disposable> d);
    void Dispose() override;

private:
    Ref<Disposable> item_;
    bool disposed_ = false;
};

// Disposes what it holds, once; what is added later, at once.
class Bag final : public Disposable {
public:
    ~Bag() override { Dispose(); }
    void Add(Ref<Disposable> d); // null: nothing
    void Clear();                // disposes them, and takes others
    void Dispose() override;

private:
    std::vector<Ref<Disposable>> items_;
    size_t tidyAt_ = 16;
    bool disposed_ = false;
};
