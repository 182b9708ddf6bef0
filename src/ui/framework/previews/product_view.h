#pragma once
#include "ui/framework/previews/avatar_look_view.h"
#include "ui/framework/previews/model_preview.h"

// What a shop's chosen product looks like, as in the piece CraftListFrame: clothes on the player, all else as a model. The
// finger turns both.
class ProductView final : public Component {
public:
    void Show(TItem product);
    void Clear(); // when its screen goes: the player's figure is shown by a camera of its own

private:
    Child<ModelPreview> preview{"Preview"};
    Child<AvatarLookView> wearer{"Preview"};
    Child<TextureView> figure{"Figure"};
};
