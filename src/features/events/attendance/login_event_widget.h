#pragma once
#include "features/events/event_page.h"
#include "ui/framework/buttons/tab_button.h"
#include "ui/framework/lists/scroll_grid.h"
#include "ui/framework/popups/popup_base_type1.h"

// The screen with the running events. It has a button for each category, a tab for each event of the current category,
// and the page of the selected event. To refresh the screen if it is open:
//   WidgetManager::Instance().TryWith<LoginEventWidget>([](auto screen) { screen->ChangeState(); });
class LoginEventWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Login Event Widget";

    void SetForceActivateTab(Ref<EventData> event) { forcedTab = std::move(event); } // call before the screen opens
    Ref<EventData> forcedTab; // the event to open with, if it is active; null: the screen chooses one
    void ChangeState();       // call this after the events' data changes; closes the page of an event that has ended
    void OnTimeout();         // called when an event may have ended, or a new day begins

    bool TryChangeCategory(int category, Ref<EventData> event = nullptr); // false: the category has no events
    Ref<EventData> CurrentEvent() const;                                  // null: no category has events
    void OnClickCategory(int category);
    void OnClickTab(int index);

protected:
    void OnSetupView() override;
    void OnUpdateView() override;
    void OnBeginShrink() override;

private:
    Ptr<EventPage> PageOf(const EventData& event) const;
    bool IsListed(const EventData& event) const;
    std::vector<Ref<EventData>> GetCategoryEventData(int category) const;
    int GetRedDotEventIndex() const;
    void SelectCategoryWithEvents();
    void UpdateCategories();
    void UpdateTabs();
    void ShowCurrentPage();
    void ShowPictureOf(const EventData& event, Ptr<SceneObject> page);

    Child<SceneObject> categories{"Child/Categories"}, pages{"Child/Pages"};
    Child<ScrollGrid> tabs{"Child/Tabs"};
    int currentCategory = 1;
    size_t currentTab = 0;
    std::vector<Ref<EventData>> categoryEvents;
};
