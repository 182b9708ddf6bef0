/*
 * Connects the tabs among its children to one current index. A tap selects its tab first and then
 * calls `onChange`, so the handler can already read the new index.
 */
#include "ui/framework/buttons/tab_bar.h"
#include "engine/object/component_type.h"
#include "ui/framework/buttons/tab_button.h"

COMPONENT(TabBar, Component, (onChange))

std::vector<Ptr<TabButton>> TabBar::Tabs() const { return object->GetAllInChildren<TabButton>(); }

void TabBar::Awake() {
    Component::Awake();
    for (int index = 0; auto& tab : Tabs()) {
        // The index is fixed here, so tabs that are added or reordered later don't get a matching
        // handler.
        AddHandler(tab->Button()->onClick, [SELF, index] { OnTap(index); });
        ++index;
    }
    Select(current);
}

void TabBar::Select(int index) {
    current = index;
    for (int other = 0; auto& tab : Tabs()) tab->SetCurrent(other++ == current);
}

void TabBar::SetText(int index, const std::string& text) { Tabs().at(size_t(index))->SetText(text); }

void TabBar::SetBadge(int index, int count) { Tabs().at(size_t(index))->SetBadge(count); }

void TabBar::OnTap(int index) {
    Select(index);
    Call(onChange);
}
