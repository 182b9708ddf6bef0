#pragma once
#include "features/events/event_page.h"
#include "ui/framework/buttons/tab_button.h"
#include "ui/framework/lists/scroll_grid.h"
#include "ui/framework/popups/popup_base_type1.h"

// The running events: a button for each category, a tab for each of its events, and the page of the chosen one.
//   WidgetManager::Instance().TryWith<LoginEventWidget>([](auto screen) { screen->ChangeState(); });
class LoginEventWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Login Event Widget";

    void SetForceActivateTab(Ref<EventData> event) { forcedTab = std::move(event); } // before it shows
    Ref<EventData> forcedTab; // with which it opens, while it is active; null: the first that is new
    void ChangeState();       // after a change of the events' records: what has ended goes
    void OnTimeout();         // an event may have ended, or a new day begun

    bool TryChangeCategory(int category, Ref<EventData> event = nullptr); // false: it has no events
    Ref<EventData> CurrentEvent() const;                                  // null: there is none in any category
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
    void ShowAnyCategory();
    void ShowCategories();
    void ShowTabs();
    void ShowPage();
    void ShowPictureOf(const EventData& event, Ptr<SceneObject> page);

    Child<SceneObject> categories{"Child/Categories"}, pages{"Child/Pages"};
    Child<ScrollGrid> tabs{"Child/Tabs"};
    int currentCategory = 1;
    size_t currentTab = 0;
    std::vector<Ref<EventData>> categoryEvents;
};
