#pragma once
#include "engine/object/template.h"
#include "engine/ui/controls.h"
#include "engine/ui/layer_panel.h"

// Lets the player choose one of a few options. A tap opens the list below the button, or above it if there is no room.
// A touch outside the list or the back key closes it. Its template is the DropDown piece in assets/templates.
//   order->SetOptions({GetUIString("Sort_Name"), GetUIString("Sort_Count")});      order->Current()
class DropDown final : public Component {
public:
    Ref<Template> optionTemplate; // a button with the children Label, Icon and Mark
    Action<> onChange;            // called when the player chooses another option

    void SetOptions(std::vector<std::string> texts, int selected = 0);
    void SetIcons(std::vector<std::string> sprites); // one sprite for each option; an empty name: no icon
    int Current() const { return current; }
    void Select(int index); // doesn't call `onChange`
    bool IsOpen() const { return list->object->ActiveSelf(); }
    void Open();
    void Close();

    void Awake() override;
    void OnDisable() override;

private:
    void AddOption(int index);
    void ShowOrHideIcon(Ptr<SpriteView> view, int index) const;
    void PlaceList();
    void Choose(int index);

    Child<TextLabel> label{"Label"};
    Child<SpriteView> icon{"Icon"};
    Child<LayerPanel> list{"List"};
    Child<SpriteView> card{"List/Card"};
    Child<GridLayout> rows{"List/Card/Rows"};
    std::vector<std::string> options, icons;
    int current = 0;
};
