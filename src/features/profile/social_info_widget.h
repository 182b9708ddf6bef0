/*
 * Lets the player look at someone else's profile, visit that person's town or home, and change the
 * relation between the two. Both visit buttons share one function and differ only in a flag, while
 * the picture menu and the picture viewer are objects that the handlers switch on and off. The
 * controls are found by their paths, so an object renamed in the template must be renamed here
 * too.
 */
#pragma once
#include "features/profile/profile_screen.h"
#include "ui/framework/buttons/t_button_enabler.h"

class NetMessageContext;

// The profile of another player, with their relation to the local player, and the buttons to change it.
class SocialInfoWidget final : public ProfileScreen {
public:
    static constexpr char Id[] = "SocialInfo Widget";

    void OnClickVisitTown() { Visit(/*itsHouse=*/false); }
    void OnClickVisitHome() { Visit(/*itsHouse=*/true); }
    void OnClickAddFriend();
    void OnClickDelFriend();
    void OnClickBan(); // blocks or unblocks the other player
    void OnClickFameInfo();

    void OnClickProfile() { pictureTooltip->SetActive(true); }
    void OnClickTooltipHide() { pictureTooltip->SetActive(false); }
    void OnClickViewPicture();
    // Only hides the viewer. expandProfile is left as it is, so a picture that was loaded isn't
    // dropped here.
    void OnClickClosePicture() { pictureViewer->SetActive(false); }
    void OnClickReportWithProfile();

protected:
    void ShowBaseInfo() override;

private:
    void Reload();
    void ShowRelation();
    void UpdateBlockButton();
    void Visit(bool itsHouse);
    void ChangeFriendship(const char* question, Fn<Ref<NetMessageContext>(int64_t)> send, bool destroys = false);
    bool HasUploadedPicture() const;
    void LoadLargePicture(Action<Ref<gfx::Image>> use); // `use` gets null if there is no picture

    Ref<gfx::Image> expandProfile; // the large picture, once it is loaded

    Child<SceneObject> townButton{"Child/TownButton"}, homeButton{"Child/HomeButton"};
    // These repeat the paths of the line above, because each object is reached in two ways: as a
    // whole and through its TButtonEnabler. If a path changes, change both.
    Child<TButtonEnabler> townEnabler{"Child/TownButton"}, homeEnabler{"Child/HomeButton"};
    Child<TextLabel> greeting{"Child/BaseInfo/GreetingInput/Label"};
    Child<TextLabel> relation{"Child/BaseInfo/Relation/Label"};
    Child<SpriteView> relationIcon{"Child/BaseInfo/Relation/Icon"};
    Child<SceneObject> addFriend{"Child/BaseInfo/AddFriend"}, delFriend{"Child/BaseInfo/DelFriend"};
    Child<SceneObject> banned{"Child/BaseInfo/Banned"}, banDesc{"Child/BaseInfo/BanDesc"};
    Child<TextLabel> bannedLabel{"Child/BaseInfo/Banned/Label"};
    Child<SceneObject> protection{"Child/BaseInfo/Protected"};
    Child<SceneObject> pictureTooltip{"Child/PictureMenu"}, pictureViewer{"Child/PictureViewer"};
    Child<TButtonEnabler> reportEnabler{"Child/PictureMenu/Report"};
    Child<TextureView> largePicture{"Child/PictureViewer/Image"}, smallPicture{"Child/BaseInfo/User/Texture"};
};
