#pragma once
#include "engine/object/component.h"

class TabButton;

// A row of tabs. Its children are the tabs, numbered from 0. One of them is the current tab. Its template is the TabBar
// piece in assets/templates.
//   Tabs  +TabBar onChange=OnTabChanged          void OnTabChanged() { Fill(tabs->Current()); }
//     0   +Tab id=Mail_Notice icon=IcBell
class TabBar final : public Component {
public:
    Action<> onChange; // called when the player chooses another tab

    int Current() const { return current; }
    void Select(int index); // doesn't call `onChange`
    void SetText(int index, const std::string& text);
    void SetBadge(int index, int count);

    void Awake() override;

private:
    std::vector<Ptr<TabButton>> Tabs() const;
    void OnTap(int index);

    int current = 0;
};
