/*
 * Fills in a poster for an achievement and turns the part of the screen it covers into an image
 * file. OnUpdateView chooses pictures and texts by excitingType, and takes the player's name, ID
 * and house from shared data. Both buttons go through Capture and differ only in what they do with
 * the file.
 */
#include "features/screenshot/exciting_shot_widget.h"
#include "core/game/game_manager.h"
#include "core/locale/number_extensions.h"
#include "core/locale/string_util.h"
#include "core/resources/resource_helper.h"
#include "engine/object/component_type.h"
#include "engine/ui/ui_root.h"
#include "features/screenshot/photo_album.h"
#include "foundation/text/format.h"
#include "platform/in_game_tools.h"
#include "protocol/table.h"
#include "protocol/town.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_helper.h"
#include "state/data_manager.h"
#include "state/session/account_info.h"
#include "ui/framework/pictures/head_pictures.h"
#include "ui/framework/widget_manager.h"

COMPONENT(ExcitingShotWidget, PopupBaseType1, (), (OnStartCaptureAndShare, OnClickSave))

static Ref<Blueprint::House> OwnHouse() {
    return Row<Blueprint::House>(DataManager::Instance().MyAvatar->HouseInteriorRef);
}

void ExcitingShotWidget::OnUpdateView() {
    poster->SetActive(excitingType != ExcitingShotType::None);
    if (excitingType == ExcitingShotType::None) return;
    std::string kind = Name(excitingType);
    bool isOfPond = excitingType == ExcitingShotType::PondFishing;
    background->texture = ResourceHelper::GetExcitingShotTexture(isOfPond ? "PondFishingShot" : kind);
    // The house is looked up only for HouseUpgrade. For the other types, or without a house, its
    // picture stays hidden.
    auto house = excitingType == ExcitingShotType::HouseUpgrade ? OwnHouse() : nullptr;
    grownHouse->object->SetActive(bool(house));
    if (house) grownHouse->texture = ResourceHelper::GetExcitingShotTexture(house->Name);
    headline->text = StringUtil::GetUIString("ExcitingShot_" + kind);
    achievement->text = Achievement();
    name->text = DataManager::Instance().MyAvatar->Nickname;
    friendCode->text = Format("ID : {0}", DataHelper::ChangeLongToBase32(GameManager->Account->UserID()));
    EngineUtil::SetMyHead(head);
}

std::string ExcitingShotWidget::Achievement() const {
    if (excitingType == ExcitingShotType::PondFishing) return StringUtil::GetUIString("PondFishing_Rank", "1");
    if (excitingType != ExcitingShotType::HouseUpgrade)
        return StringUtil::GetUIString("ExcitingShot_Capacity", ToNumberString(upgradeSize));

    constexpr std::string_view RoomPrefix = "Room_Interior_"; // the rest of the name is the room's size
    auto house = OwnHouse();
    std::string room = house ? house->InteriorName : "";
    // A name such as Room_Interior_12 gives 12, a name without the prefix is shown whole, and a
    // missing house gives an empty text.
    return room.starts_with(RoomPrefix) ? room.substr(RoomPrefix.size()) : room;
}

gfx::Rect ExcitingShotWidget::PosterOnScreen() const {
    auto root = object->GetInParents<UIRoot>();
    Vec2 middle = root->ToScreen(background->object->WorldPosition());
    Vec3 size = background->size * root->PixelsPerUnit();
    // The position is treated as the middle, so half the size is taken off: a middle of (400, 300)
    // and a size of 200 by 100 give a corner at (300, 250).
    return {middle.x - size.x / 2, middle.y - size.y / 2, size.x, size.y};
}

void ExcitingShotWidget::Capture(Action<std::string> use) {
    // The state is tested first, so a tap before the poster is expanded doesn't set isCapturing.
    // Once set, it is never reset, because the poster closes after the capture.
    if (State() != Expanded || std::exchange(isCapturing, true)) return;
    auto onTaken = [screen = Ptr(this), use](std::string path, Ref<gfx::Image>) {
        // The file is used even if the poster is gone by now; only the closing needs the poster.
        if (!path.empty()) use(path);
        if (screen) screen->OnClickClose();
    };
    if (!PhotoAlbum::Camera()->CaptureScreen(PosterOnScreen(), onTaken)) OnClickClose();
}

void ExcitingShotWidget::OnStartCaptureAndShare() { Capture(PhotoAlbum::Share); }

void ExcitingShotWidget::OnClickSave() {
    Capture([](std::string path) {
        WidgetManager::Instance().AlertWithString(AlertMessageType::Info, PhotoAlbum::Save(path));
    });
}
