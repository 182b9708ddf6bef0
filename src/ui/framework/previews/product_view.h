#pragma once
#include "ui/framework/previews/avatar_look_view.h"
#include "ui/framework/previews/model_preview.h"

// Shows the selected product of a shop: clothes on the player's avatar, everything else as a model. The player can turn
// both.
class ProductView final : public Component {
public:
    void Show(TItem product);
    void Clear(); // call this when the screen closes; stops the camera that draws the avatar

private:
    Child<ModelPreview> preview{"Preview"};
    Child<AvatarLookView> wearer{"Preview"};
    Child<TextureView> figure{"Figure"};
};
