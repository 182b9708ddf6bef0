/*
 * Finds the running events by category, draws a button per category and a tab per event, and shows
 * the page of the selected one. Opening the screen, taps and timeouts lead to the same three
 * steps: UpdateCategories, UpdateTabs, ShowCurrentPage. TryChangeCategory fills categoryEvents as
 * a snapshot, and currentTab is an index into it, so an event that has ended stays in the list
 * until ChangeState finds it inactive and chooses again.
 */
#include "features/events/attendance/login_event_widget.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "state/events/avatar_event_data.h"
#include "ui/framework/hud_changes.h"
#include "ui/framework/overlays/wait_overlay.h"
#include "ui/framework/pictures/web_picture.h"

COMPONENT(LoginEventWidget, PopupBaseType1, (), (OnClickCategory, OnTimeout))

void LoginEventWidget::OnSetupView() { BlockTouchesWhileWaiting(this); }

void LoginEventWidget::OnUpdateView() {
    // An event that is active but not listed still selects its category, which then opens on
    // another tab.
    if (forcedTab && forcedTab->IsActive() && TryChangeCategory(forcedTab->Category, forcedTab)) return;
    SelectCategoryWithEvents();
}

// UpdateTabs may have marked events as seen while the screen was open, so the HUD's badges are
// flagged as changed.
void LoginEventWidget::OnBeginShrink() { HUDChanges->badges = true; }

// ---- which events are listed

Ptr<EventPage> LoginEventWidget::PageOf(const EventData& event) const {
    for (auto& page : pages->GetAllInChildren<EventPage>())
        if (page->Shows(event.EventType)) return page;
    return nullptr;
}

bool LoginEventWidget::IsListed(const EventData& event) const {
    // These two kinds need no page here, because ShowCurrentPage asks a script for one. Another
    // kind without a page would get a tab with nothing behind it.
    bool isOfScripts = event.EventType == PayEventType::ChineseEvent || event.EventType == PayEventType::None;
    return event.IsActive() && (isOfScripts || PageOf(event));
}

std::vector<Ref<EventData>> LoginEventWidget::GetCategoryEventData(int category) const {
    auto events = AvatarEventData::FindActiveEvents<EventData>(
        [&](auto& event) { return event.Category == category && IsListed(event); });
    // Stable, so events with equal Sort keep the order in which they were found.
    std::ranges::stable_sort(events, {}, &EventData::Sort);
    return events;
}

// Searches categoryEvents, so TryChangeCategory must assign the new list first.
int LoginEventWidget::GetRedDotEventIndex() const {
    auto isNew = [](auto& event) { return event->IsActive() && event->IsNew(); };
    auto found = std::ranges::find_if(categoryEvents, isNew);
    return found == categoryEvents.end() ? -1 : int(found - categoryEvents.begin());
}

Ref<EventData> LoginEventWidget::CurrentEvent() const {
    // The bounds check also covers the empty list, where currentTab 0 is already out of range.
    return currentTab < categoryEvents.size() ? categoryEvents[currentTab] : nullptr;
}

// ---- choosing

bool LoginEventWidget::TryChangeCategory(int category, Ref<EventData> event) {
    // The list is built before a member changes, so a failed call leaves the current category and
    // its tabs as they were.
    auto events = GetCategoryEventData(category);
    if (events.empty()) return false;
    currentCategory = category;
    categoryEvents = std::move(events);
    // With events A, B and C, of which only B is new, asking for C gives tab 2, and asking for no
    // event gives tab 1. If none is new, -1 becomes tab 0.
    auto wanted = std::ranges::find(categoryEvents, event);
    currentTab = event && wanted != categoryEvents.end() ? size_t(wanted - categoryEvents.begin())
                                                         : size_t(std::max(GetRedDotEventIndex(), 0));
    UpdateCategories();
    UpdateTabs();
    tabs->ScrollToCell(currentTab);
    ShowCurrentPage();
    return true;
}

// Keeps the current category if it has events, otherwise shows the first one that does.
void LoginEventWidget::SelectCategoryWithEvents() {
    if (TryChangeCategory(currentCategory)) return;
    // Categories are numbered from 1 in the order of their buttons; UpdateCategories counts the
    // same way.
    for (int category = 1; category <= int(categories->Children().size()); ++category)
        if (TryChangeCategory(category)) return;
    // With an empty list CurrentEvent returns null, so ShowCurrentPage hides the pages.
    categoryEvents.clear();
    UpdateCategories();
    UpdateTabs();
    ShowCurrentPage();
}

void LoginEventWidget::OnClickCategory(int category) {
    // If the category can't be selected, because its last event has just ended, only updates the buttons.
    if (category != currentCategory && !TryChangeCategory(category)) UpdateCategories();
}

void LoginEventWidget::OnClickTab(int index) {
    if (size_t(index) == currentTab) return;
    currentTab = size_t(index);
    ChangeState(); // the event may have ended while its tab was in the background
}

void LoginEventWidget::ChangeState() {
    auto event = CurrentEvent();
    // Choosing again rebuilds the list without the ended event, and stays in the category if
    // something is left there.
    if (!event || !event->IsActive()) return SelectCategoryWithEvents();
    UpdateCategories();
    UpdateTabs();
    ShowCurrentPage();
}

void LoginEventWidget::OnTimeout() {
    // Comes first, so that ChangeState judges the events by updated data.
    AvatarEventData::UpdateData();
    ChangeState();
}

// ---- the view

void LoginEventWidget::UpdateCategories() {
    for (int category = 1; auto& button : categories->Children()) {
        auto events = GetCategoryEventData(category);
        auto tab = button->Get<TabButton>();
        tab->SetActive(!events.empty());
        tab->SetCurrent(category == currentCategory);
        tab->SetBadge(int(std::ranges::count_if(events, [](auto& event) { return event->IsNew(); })));
        ++category;
    }
    categories->Get<GridLayout>()->Reposition();
}

static std::string TitleOf(const EventData& event) {
    return event.Title.empty() ? StringUtil::GetUIString("Event_" + Name(event.EventType)) : event.Title;
}

// Also marks the current event as seen, because the player is looking at its page.
void LoginEventWidget::UpdateTabs() {
    tabs->Fill(categoryEvents, [this, index = 0](Ptr<SceneObject> cell, const Ref<EventData>& event) mutable {
        bool isCurrent = size_t(index) == currentTab;
        auto tab = cell->Get<TabButton>();
        tab->SetText(TitleOf(*event));
        tab->SetCurrent(isCurrent);
        tab->SetBadge(event->IsNew() ? 1 : 0);
        // The index is captured by value, because the counter moves on with the next cell.
        tab->Button()->onClick = [SELF, index] { OnClickTab(index); };
        cell->Find("On/New")->SetActive(event->IsNew());
        // Comes after the badge is drawn, so the current tab still shows its mark until the next
        // update.
        if (isCurrent) event->RemoveDailyNew();
        ++index;
    });
}

void LoginEventWidget::ShowCurrentPage() {
    auto event = CurrentEvent();
    Ptr<SceneObject> shown;
    if (auto page = event ? PageOf(*event) : nullptr)
        shown = page->object;
    else if (event)
        shown = CallScript("ResetTabViewEx", {event}).As<Ptr<SceneObject>>().value_or(nullptr);
    // If no page was found, nothing matches null and every page is hidden.
    for (auto& page : pages->Children()) page->SetActive(shown == page);
    if (!shown) return;
    // A page from a script may have no EventPage; it still gets its picture below.
    if (auto page = shown->Get<EventPage>()) page->UpdateView(event);
    ShowPictureOf(*event, shown);
}

void LoginEventWidget::ShowPictureOf(const EventData& event, Ptr<SceneObject> page) {
    auto picture = page->Find("Panel/Desc/Image");
    if (!picture) picture = page->Find("Desc/Image");
    if (picture) WebPicture::Show(picture->Get<TextureView>(), event.ImageUrl);
}
