/*
 * Switches between two states: the viewfinder with the player's name, and the result with the
 * printed photo. The shutter leads to SaveAndShowPhoto even if the capture can't be made, and
 * OnClickAgain leads back.
 */
#include "features/screenshot/screen_shot_widget.h"
#include "core/audio/sound_manager.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "features/screenshot/photo_album.h"

COMPONENT(ScreenShotWidget, PopupBaseType0, (), (OnClickShutter, OnClickShare, OnClickAgain))

void ScreenShotWidget::OnClickAgain() {
    viewfinder->SetActive(true);
    playerName->SetActive(true);
    result->SetActive(false);
}

void ScreenShotWidget::OnClickShutter() {
    // Must come before the capture, or the viewfinder would be in the picture.
    viewfinder->SetActive(false);
    SoundManager::Instance().PlayUI(0, "2D-Shutter", /*volume=*/1, /*loop=*/false);
    auto onTaken = [screen = Ptr(this)](std::string file, Ref<gfx::Image> picture) {
        if (screen) screen->SaveAndShowPhoto(file, picture);
    };
    if (!PhotoAlbum::Camera()->CaptureFullScreen(onTaken)) SaveAndShowPhoto("", nullptr);
}

void ScreenShotWidget::SaveAndShowPhoto(std::string file, Ref<gfx::Image> picture) {
    photoFile = file;
    photo->texture = picture;
    if (picture) { // shows the middle part that fits the print
        // Above 1, the picture is wider than the print and loses its sides: 1600x900 in a 400x300
        // print gives 1.33, so the middle 0.75 of the width is shown, starting at 0.125.
        float wider = float(picture->width) / float(picture->height) * photo->size.y / photo->size.x;
        Vec2 part{std::min(1 / wider, 1.f), std::min(wider, 1.f)};
        photo->uv = {(1 - part.x) / 2, (1 - part.y) / 2, part.x, part.y};
    }
    note->text = file.empty() ? StringUtil::GetUIString("Photo_NotSaved") : PhotoAlbum::Save(file);
    share->SetActive(!file.empty());
    playerName->SetActive(false);
    result->SetActive(true);
}

void ScreenShotWidget::OnClickShare() { PhotoAlbum::Share(photoFile); }
