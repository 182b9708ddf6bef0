#pragma once
#include "engine/rx/subject.h"

// A value that notifies its observers when it changes, and once when they subscribe:
//   town->coins.Subscribe(this, [this](int v) { label->text = ToText(v); });      town->coins = 5;
template<class T> class Value {
public:
    Value() : Value(T()) {}
    explicit Value(T v) : core_(New<Core>(std::move(v))) {}
    Value(const Value&) = delete; // it wouldn't be clear which of the two has the observers
    const T& Get() const { return core_->v; }
    operator const T&() const { return core_->v; }
    Value& operator=(const T& v) {
        Set(v);
        return *this;
    }
    Value& operator=(const Value& other) { return *this = other.Get(); }
    void Set(const T& v) {
        if (!(core_->v == v)) SetAndNotify(v);
    }
    void SetAndNotify(const T& v) { // notifies even if the value is the same, as needed for timestamps
        core_->v = v;
        core_->Next(&core_->v);
    }
    Stream<T> Changes() const { return AsStream().Skip(1); } // without the current value
    Stream<T> AsStream() const {
        return Stream<T>([c = core_](rx::Out o) {
            auto s = c->Add(o);
            o->Next(&c->v);
            return s;
        });
    }
    template<class O, class F> rx::Sub Subscribe(O o, F f) const { return AsStream().Subscribe(o, std::move(f)); }

private:
    struct Core final : rx::RawSubject {
        T v;
        explicit Core(T v) : v(std::move(v)) {}
    };
    Ref<Core> core_;
};
