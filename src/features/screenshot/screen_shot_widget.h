#pragma once
#include "engine/ui/element.h"
#include "ui/framework/popups/popup_base_type0.h"

// The viewfinder of UIStateScreenShot. It takes a screenshot of the town without the viewfinder, saves it, and offers
// to share it.
class ScreenShotWidget final : public PopupBaseType0 {
public:
    static constexpr char Id[] = "Screen Shot Widget";

    void OnClickShutter();
    void OnClickShare();
    void OnClickAgain();

protected:
    void OnUpdateView() override { OnClickAgain(); }

private:
    void SaveAndShowPhoto(std::string file, Ref<gfx::Image> picture);

    Child<SceneObject> playerName{"Child/PlayerName"}; // is included in the screenshot
    Child<SceneObject> viewfinder{"Child/Viewfinder"}, result{"Child/Result"}, share{"Child/Result/Share"};
    Child<TextureView> photo{"Child/Result/Print/Photo"};
    Child<TextLabel> note{"Child/Result/Print/Note"};
    std::string photoFile;
};
