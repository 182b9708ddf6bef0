#include "engine/routine/running.h"

struct EndWait : Wait {
    Ptr<Running> r;

    explicit EndWait(Ptr<Running> r) : r(r) {}

    bool Done() override { return !r; }
};

Yield::Yield(Ptr<Running> r) {
    if (r) wait = New<EndWait>(r);
}

Running::Running(Routine r, Running** list) : at_(list), top_(std::move(r)) {
    if (!list) return;
    if ((next_ = *list)) next_->at_ = &next_;
    *list = this;
}

void Running::End() {
    if (at_) {
        *at_ = next_;
        if (next_) next_->at_ = at_;
        at_ = nullptr;
    }
    Kill();
}

bool Running::Take(Yield& y) { // begins the yielded wait or routine; true: go on in the same frame
    if (!y.nested) {
        wait_ = y.wait;
        if (wait_) wait_->Begin();
        return false;
    }
    Routine inner = std::move(y.nested);
    if (inner.Done()) return true;
    auto& p = inner.h_.promise();
    p.caller = std::move(top_);
    top_ = inner;
    return !p.current || Take(p.current); // if it was interrupted earlier, its last wait begins again
}

void Running::Drop() { // frees the coroutine frames, and with them the memory of their owners
    wait_ = nullptr;
    while (top_) {
        Routine out = std::move(top_.h_.promise().caller);
        if (out) out.h_.promise().current.nested = std::move(top_);
        top_ = std::move(out);
    }
}

bool Running::Step() {
    if (Dead()) return false;
    Ref<Running> keep(this); // the step may release the last other reference to this, or stop it

    struct Off {
        Running& r;

        ~Off() {
            r.stepping_ = false;
            if (r.Dead()) r.Drop();
        }
    } off{*this};

    stepping_ = true;
    try {
        if (wait_ && !wait_->Done()) return !Dead();
        wait_ = nullptr;
        while (top_ && !Dead()) {
            if (!top_.Step())
                top_ = std::move(top_.h_.promise().caller);
            else if (!Dead() && !Take(top_.h_.promise().current))
                return true;
        }
    } catch (...) {
        End();
        throw;
    }
    End();
    return false;
}
