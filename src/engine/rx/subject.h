/*
 * Lets code push values into a stream. Subject is a typed handle on a shared RawSubject, which
 * keeps the observers.
 */
#pragma once
#include "engine/rx/stream.h"

namespace rx {
struct RawSubject : Obj {
    ~RawSubject() override;
    void Next(const void* v);
    void Fail(Error e);
    void Complete();
    Sub Add(Out o);

private:
    std::vector<Out> outs;
    bool ended = false;
};
}

// A stream that its owner feeds.
template<class T> class Subject {
public:
    void OnNext(const T& v) const { core_->Next(&v); }
    void OnError(rx::Error e) const { core_->Fail(std::move(e)); }
    void OnCompleted() const { core_->Complete(); }
    Stream<T> AsStream() const {
        // The closure holds the core, so the stream stays usable after the Subject itself is gone.
        return Stream<T>([c = core_](rx::Out o) { return c->Add(std::move(o)); });
    }
    template<class O, class F> rx::Sub Subscribe(O o, F f) const { return AsStream().Subscribe(o, std::move(f)); }

private:
    Ref<rx::RawSubject> core_ = New<rx::RawSubject>();
};
