/*
 * Shows the current option on the button and builds the rows of the list anew whenever it opens. A
 * tap on a row goes through Choose, which closes the list, updates the button through Select and
 * only then calls `onChange`, so the callback already sees the new option in Current.
 */
#include "ui/framework/buttons/drop_down.h"
#include "engine/object/component_type.h"
#include "engine/ui/ui_root.h"
#include "foundation/transform_extensions.h"

COMPONENT(DropDown, Component, (optionTemplate, onChange), (Open, Close))

void DropDown::Awake() {
    Component::Awake();
    list->Get<TouchEvents>()->onClick = [SELF] { Close(); };
}

void DropDown::SetOptions(std::vector<std::string> texts, int selected) {
    Close();
    options = std::move(texts);
    // The old sprites belonged to the old texts, so SetIcons has to be called after SetOptions,
    // not before it.
    icons.clear();
    Select(selected);
}

void DropDown::SetIcons(std::vector<std::string> sprites) {
    icons = std::move(sprites);
    ShowOrHideIcon(icon, current);
}

void DropDown::ShowOrHideIcon(Ptr<SpriteView> view, int index) const {
    // A negative index becomes a huge size_t, so it has no icon either.
    std::string sprite = size_t(index) < icons.size() ? icons[size_t(index)] : "";
    view->object->SetActive(!sprite.empty());
    if (!sprite.empty()) view->spriteName = sprite;
}

void DropDown::Select(int index) {
    current = index;
    label->text = options.empty() ? "" : options.at(size_t(index));
    ShowOrHideIcon(icon, index);
}

void DropDown::Open() {
    if (options.empty()) return;
    DestroyImmediateChildren(rows->object);
    for (int index = 0; index < int(options.size()); ++index) AddOption(index);
    rows->Reposition();
    PlaceList();
    list->SetActive(true);
}

void DropDown::Close() { list->SetActive(false); }

void DropDown::OnDisable() {
    Component::OnDisable();
    Close();
}

void DropDown::AddOption(int index) {
    auto row = Instantiate(optionTemplate, rows->object);
    row->name = std::to_string(index);
    row->Get<Element>()->size.x = rows->cell.x;
    row->Get<PushButton>()->onClick = [SELF, index] { Choose(index); };
    auto text = row->Find("Label")->Get<TextLabel>();
    text->text = options[size_t(index)];
    text->size.x = label->size.x;
    auto picture = row->Find("Icon");
    picture->position.x = icon->object->position.x;
    ShowOrHideIcon(picture->Get<SpriteView>(), index);
    auto mark = row->Find("Mark")->Get<Element>();
    mark->size.x = rows->cell.x;
    mark->SetActive(index == current);
}

void DropDown::PlaceList() {
    constexpr float Margin = 10, Gap = 4;
    // With 3 options, cells 40 high and a button 50 high, the card is 140 high, and its centre is
    // (50 + 140) / 2 + 4 = 99 away from the button's.
    card->size.y = rows->cell.y * float(options.size()) + 2 * Margin;
    float distance = (Get<Element>()->size.y + card->size.y) / 2 + Gap;
    auto root = object->GetInParents<UIRoot>();
    // The card's lower edge if it opens below, measured from the root's origin. The list opens
    // above if this is more than half the root's height below the origin.
    float bottom = root->object->ToLocal(object->WorldPosition()).y - distance - card->size.y / 2;
    bool fitsBelow = bottom >= -float(root->HeightInUnits()) / 2;
    card->object->position.y = fitsBelow ? -distance : distance;
}

void DropDown::Choose(int index) {
    Close();
    if (index == current) return;
    Select(index);
    Call(onChange);
}
