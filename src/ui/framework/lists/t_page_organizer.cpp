/*
 * Sorts the leaves into a front and a back stack by their side and number, and turns the order
 * into panel depths. A leaf being turned sits at topDepth, outside the stacking, until its angle
 * is 0 again and it calls UpdatePageDepth. Raise and StackPages both end in ShowOnlyTopPage, which
 * uses the depth to tell the two kinds apart.
 */
#include "ui/framework/lists/t_page_organizer.h"
#include "engine/object/component_type.h"
#include "engine/ui/layer_panel.h"
#include "ui/framework/lists/t_page_view.h"

COMPONENT(TPageOrganizer, Component, (topDepth))

static int NumberOfPage(Ptr<TPageView> page) {
    int number = 0;
    Parse(page->object->name, number);
    return number;
}

void TPageOrganizer::FindPages() {
    pages = object->GetAllInChildren<TPageView>();
    for (auto& page : pages) page->organizer = this;
}

void TPageOrganizer::OpenPage(int index) {
    FindPages();
    // For index 2, leaves 0 and 1 go to the back stack and the others to the front.
    for (int at = 0; auto& page : pages)
        page->LayFlatOn(at++ < index ? TPageView::PageSides::Back : TPageView::PageSides::Front);
    UpdatePageDepth();
}

void TPageOrganizer::ResetPageDepth() {
    FindPages();
    UpdatePageDepth();
}

void TPageOrganizer::Clear() {
    for (auto& page : std::exchange(pages, {}))
        if (page) DestroyNow(page->object);
    frontSides.clear();
    backSides.clear();
}

void TPageOrganizer::TurnNextPage() {
    if (!frontSides.empty()) frontSides.front()->TurnAutomatically();
}

int TPageOrganizer::GetTopFrontPageIndex() const {
    return frontSides.empty() ? 0 : int(std::ranges::find(pages, frontSides.back()) - pages.begin()) / 2;
}

Ptr<TPageView> TPageOrganizer::GetTurningPage() const {
    auto turning = std::ranges::find_if(pages, [](auto& page) { return page->object->Active() && page->Angle() > 0; });
    return turning == pages.end() ? nullptr : *turning;
}

void TPageOrganizer::Raise(Ptr<TPageView> page) {
    // Must come before ShowOnlyTopPage, which then skips this leaf and activates the one beneath
    // it.
    page->Panel()->depth = topDepth;
    OnTurningPage(page);
    ShowOnlyTopPage(frontSides);
    ShowOnlyTopPage(backSides);
}

void TPageOrganizer::UpdatePageDepth() {
    frontSides.clear();
    backSides.clear();
    for (auto& page : pages) (page->pageSide == TPageView::PageSides::Front ? frontSides : backSides).push_back(page);
    std::ranges::stable_sort(frontSides, std::less(), NumberOfPage);
    // The two orders are opposite: the front stack has its lowest number on top, the back stack
    // its highest, the leaf turned last.
    std::ranges::stable_sort(backSides, std::greater(), NumberOfPage);
    StackPages(frontSides);
    StackPages(backSides);
}

void TPageOrganizer::StackPages(const Pages& side) {
    for (int below = 0; auto& page : side) {
        // A leaf in the middle of a turn keeps its depth, but still counts as one place. With
        // topDepth 10, resting leaves get 9, 8, 7 and so on, and only the first place can be
        // turned.
        if (page->Angle() == 0) {
            page->Panel()->depth = topDepth - 1 - below;
            page->LockPageTurn(below > 0);
        }
        ++below;
    }
    ShowOnlyTopPage(side);
}

void TPageOrganizer::ShowOnlyTopPage(const Pages& side) {
    bool isTop = true;
    // A leaf at topDepth doesn't use up isTop, so the first resting leaf still becomes active.
    for (auto& page : side)
        if (page->Panel()->depth < topDepth) page->SetActive(std::exchange(isTop, false));
}
