#pragma once
#include "engine/ui/element.h"
#include "protocol/names.h"

class FactoryWidget;

// A recipe in the strip of the factory screen. Pressing it shows its tooltip, and dragging it down picks it up.
class FactoryRecipeSlot final : public Component {
public:
    void UpdateView(Ref<Blueprint::FactoryRecipe> shown);
    Ref<Blueprint::FactoryRecipe> Recipe() const { return recipe; } // null in a dragged copy
    void SwitchToDragView();                                        // leaves only the icon visible

    void OnPress(bool down);
    void OnDrag(Vec2);

private:
    Ptr<FactoryWidget> Screen() const;

    Child<TextureView> itemTexture{"Icon"};
    Child<SceneObject> background{"BG"};
    Child<SceneObject> possible{"BG/Possible"};
    Child<SceneObject> arrow{"Arrow"};
    Child<SceneObject> storage{"Storage"};
    Child<TextLabel> owned{"Storage/Mine"};
    Child<SceneObject> lockView{"Lock"};
    Child<TextLabel> lockLevel{"Lock/Label"};
    Ref<Blueprint::FactoryRecipe> recipe;
};
