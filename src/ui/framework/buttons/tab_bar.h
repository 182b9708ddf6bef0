#pragma once
#include "engine/object/component.h"

class TabButton;

// Its children are tabs, of which one is the current one, as in the piece TabBar. They count from 0.
//   Tabs  +TabBar onChange=OnTabChanged          void OnTabChanged() { Fill(tabs->Current()); }
//     0   +Tab id=Mail_Notice icon=IcBell
class TabBar final : public Component {
public:
    Action<> onChange; // the player has chosen another tab

    int Current() const { return current; }
    void Select(int index); // tells nobody
    void SetText(int index, const std::string& text);
    void SetBadge(int index, int count);

    void Awake() override;

private:
    std::vector<Ptr<TabButton>> Tabs() const;
    void OnTap(int index);

    int current = 0;
};
