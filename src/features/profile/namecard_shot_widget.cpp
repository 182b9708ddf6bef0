/*
 * Shows a card with the player's portrait, character and friend code, and turns it into a picture
 * to save and share. OnUpdateView fills in the labels and the portrait, and SetCharacterAppearence
 * adds the character later. OnClickShutter starts the flash; OnStartCaptureAndShare ends it,
 * captures the card's part of the screen and closes the card. OnBeginShrink releases the character
 * view.
 */
#include "features/profile/namecard_shot_widget.h"
#include "core/audio/sound_manager.h"
#include "core/config/game_config.h"
#include "core/game/game_manager.h"
#include "core/resources/engine_util.h"
#include "engine/object/component_type.h"
#include "engine/ui/ui_root.h"
#include "features/screenshot/photo_album.h"
#include "foundation/text/format.h"
#include "protocol/avatar.h"
#include "state/avatar/character_appearence_data.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_helper.h"
#include "state/data_manager.h"
#include "state/session/account_info.h"
#include "state/town/town_data.h"
#include "ui/framework/pictures/head_pictures.h"
#include "ui/framework/previews/look_views.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"

COMPONENT(NamecardShotWidget, PopupBaseType0, (), (OnClickShutter, OnStartCaptureAndShare))

void NamecardShotWidget::OnUpdateView() {
    auto& data = DataManager::Instance();
    friendCode->text = Format("ID : {0}", DataHelper::ChangeLongToBase32(GameManager->Account->UserID()));
    nickname->text = data.MyAvatar->Nickname;
    townName->text = data.IsInMyTown() ? DataHelper::NameOfArea(GameConfig::Contents::TownRefID_Default) : "";
    // Only an uploaded picture is shown as a head. With no head or another ID, the portrait shows
    // the picture of the player's character.
    if (auto head = data.MyAvatar->Head; head && head->HeadId() == EngineUtil::UploadedHead) {
        portrait->SetHead(data.MyAvatarID, head);
    } else {
        portrait->SetPicture(LookViews::Instance().MyAvatarPicture());
    }
    portrait->SetLevel(data.MyAvatar->Level);
}

// Shows the player's character on the card. Called at the end of the opening animation, because until then, the profile
// that led here may be using the camera for characters, which both screens share.
void NamecardShotWidget::SetCharacterAppearence() {
    auto& mine = *DataManager::Instance().MyAvatar->Appearence;
    // The view gets an appearance object of its own, filled from the player's gender and outfit.
    auto look = New<CharacterAppearenceData>();
    look->CopyFrom(mine.Gender, mine.GetAvatarOutfit());
    avatarLookView->avatarAppearence = look;
    avatarLookView->ShowAppearence(/*ignoreReset=*/false, /*viewportSize=*/1);
    figure->texture = LookViews::Instance().characterViewRT;
}

// Undoes SetCharacterAppearence. The texture belongs to LookViews, so the figure lets go of it
// before another screen draws its character there.
void NamecardShotWidget::OnBeginShrink() {
    avatarLookView->HideAppearence();
    figure->texture = nullptr;
}

void NamecardShotWidget::OnClickShutter() {
    // exchange returns the old value, so the first tap goes on and further taps do nothing.
    if (std::exchange(isPictureMode, true)) return;
    SoundManager::Instance().PlayUI(0, "2D-Shutter", /*volume=*/1, /*loop=*/false);
    camera->SetActive(false);
    flash->SetActive(true);
}

// The card's position is taken as its middle. With a middle of (540, 960) and a size of 800 by 400
// pixels, the result is {140, 760, 800, 400}.
gfx::Rect NamecardShotWidget::CardOnScreen() const {
    auto root = object->GetInParents<UIRoot>();
    Vec2 middle = root->ToScreen(card->object->WorldPosition());
    Vec3 size = card->size * root->PixelsPerUnit();
    return {middle.x - size.x / 2, middle.y - size.y / 2, size.x, size.y};
}

void NamecardShotWidget::OnStartCaptureAndShare() {
    // The flash must be off before the capture, or it would be in the picture.
    flash->SetActive(false);
    // The picture is saved and shared even if the screen has gone by then. An empty file name
    // means there is no picture, and the screen just closes.
    auto onTaken = [screen = Ptr(this)](std::string file, Ref<gfx::Image>) {
        if (!file.empty()) {
            WidgetManager::Instance().AlertWithString(AlertMessageType::Info, PhotoAlbum::Save(file));
            PhotoAlbum::Share(file);
        }
        if (screen) screen->OnClickClose();
    };
    if (!PhotoAlbum::Camera()->CaptureScreen(CardOnScreen(), onTaken)) OnClickClose();
}

void NamecardShotWidget::OnClickClose() { UIManager::Instance().ChangeToBasicState(); }
