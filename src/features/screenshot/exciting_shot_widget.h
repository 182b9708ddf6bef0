#pragma once
#include "engine/ui/element.h"
#include "ui/framework/popups/popup_base_type1.h"

NAMED_ENUM(ExcitingShotType, None = -1, PondFishing, HouseUpgrade, GranaryUpgrade, BarnUpgrade)

// A poster of an achievement, which the player can share or save as an image. It is opened as a GUI view.
class ExcitingShotWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Exciting Shot Widget";
    ExcitingShotType excitingType = ExcitingShotType::None;
    int upgradeSize = 0; // the new capacity of the barn or the silo

    void OnStartCaptureAndShare();
    void OnClickSave();

protected:
    void OnUpdateView() override;

private:
    std::string Achievement() const;
    gfx::Rect PosterOnScreen() const;
    void Capture(Action<std::string> use); // calls `use` with the image file if there is one, then closes the poster

    Child<TextureView> background{"Child/BG"}, grownHouse{"Child/Poster/House"}, head{"Child/Poster/Portrait/Texture"};
    Child<SceneObject> poster{"Child/Poster"};
    Child<TextLabel> headline{"Child/Poster/Headline"}, achievement{"Child/Poster/Size"};
    Child<TextLabel> name{"Child/Poster/Name"}, friendCode{"Child/Poster/ID"};
    bool isCapturing = false;
};
