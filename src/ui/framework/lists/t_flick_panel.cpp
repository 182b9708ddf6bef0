/*
 * Alternates between a running timer and a halted state. Halt clears the timer when a drag starts
 * or the banners change; ResetPosition then finds the nearest banner, snaps to it and starts the
 * timer again. Every scroll ends in ResetPosition too, which updates the index, arrows and dots.
 */
#include "ui/framework/lists/t_flick_panel.h"
#include "engine/object/component_type.h"
#include "engine/tween/tween.h"

COMPONENT(TFlickPanel, Component, (scrollView, leftArrow, rightArrow, pageBarGrid, autoScrollSec, tweenType))

void TFlickPanel::Awake() {
    Component::Awake();
    if (!scrollView) scrollView = Get<ScrollView>();
    scrollView->onDragStarted = [me = Ptr(this)] { me->Halt(); };
    scrollView->onDragFinished = [me = Ptr(this)] { me->ResetPosition(); };
    scrollView->onMomentumMove = scrollView->onDragFinished;
    scrollView->onStoppedMoving = [me = Ptr(this)] { me->SetUpdate(); }; // after scrolling with the mouse wheel
}

void TFlickPanel::OnEnable() {
    Component::OnEnable();
    SetUpdate();
}

void TFlickPanel::Update() {
    Component::Update();
    // The flag is only cleared when no drag is going on, so a request made during a drag waits for
    // its end.
    if (scrollView->IsDragged() || !std::exchange(updateGrid, false)) return;
    Halt(); // the visible banner may have been removed
    // Snaps only because Halt has just cleared the timer.
    ResetPosition();
}

Routine TFlickPanel::AutoScroll() {
    constexpr float ScrollTime = 1;
    while (true) {
        YIELD(WaitForSeconds(autoScrollSec));
        auto banners = BannerGrid();
        int count = banners ? int(banners->Cells().size()) : 0;
        // Wraps around: with 3 banners, index 2 is followed by (2 + 1) % 3 = 0.
        if (count >= 2) ScrollToNextItem(float((currentIndex + 1) % count) * banners->cell.x, ScrollTime);
    }
}

void TFlickPanel::Halt() {
    if (autoScrollTimer) autoScrollTimer->Stop();
    autoScrollTimer = nullptr;
    StopMove();
}

void TFlickPanel::StopMove() { Tween::Cancel(std::exchange(tweenID, 0)); }

void TFlickPanel::ScrollToNextItem(float x, float duration) {
    StopMove();
    scrollView->StopScroll(); // otherwise the momentum of a drag would carry the view past the banner
    auto step = [SELF](float offset) { scrollView->ScrollTo({-offset, 0, 0}); };
    // Once the timer runs, the ResetPosition at the end only updates the index and the bar, so a
    // snap doesn't trigger another snap.
    tweenID =
        Tween::Value(object, -scrollView->ScrollOffset().x, x, duration, tweenType, step, [SELF] { ResetPosition(); });
}

void TFlickPanel::ResetPosition() {
    constexpr float SnapTime = 0.4f;
    auto banners = BannerGrid();
    if (!banners) return;
    int last = std::max(int(banners->Cells().size()) - 1, 0);
    // Offsets are negative to the right. With banners 300 wide, an offset of -400 gives ceil(1.33
    // - 0.5) = 1; exactly halfway, the lower index wins.
    int nearest = int(std::ceil(-scrollView->ScrollOffset().x / banners->cell.x - 0.5f));
    currentIndex = std::clamp(nearest, 0, last);
    if (!autoScrollTimer && On()) {
        ScrollToNextItem(float(currentIndex) * banners->cell.x, SnapTime);
        StartUnlessRunning(autoScrollTimer, AutoScroll());
    }
    UpdateBar(currentIndex, last);
}

void TFlickPanel::UpdateBar(int index, int maxIndex) {
    if (leftArrow) leftArrow->SetActive(index > 0);
    if (rightArrow) rightArrow->SetActive(index < maxIndex);
    if (!pageBarGrid) return;
    for (auto& dot : pageBarGrid->object->Children()) {
        // Dots are matched to banners by name, so a dot without an active banner is hidden.
        auto banner = BannerGrid()->Find(dot->name);
        bool isCurrent = dot->name == std::to_string(index);
        dot->SetActive(maxIndex > 0 && banner && banner->ActiveSelf()); // a single banner needs no dot
        dot->Find("On")->SetActive(isCurrent);
        dot->Find("Off")->SetActive(!isCurrent);
    }
    pageBarGrid->Reposition();
}
