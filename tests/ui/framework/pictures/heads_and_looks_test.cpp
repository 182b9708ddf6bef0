/*
 * Checks how heads, portraits and character previews get their pictures, and that the cameras
 * filming them are released. Heads come from built-in textures, from a download or from the
 * player's own rendered picture. The tests call the helper that assigns them and compare the
 * resulting textures. Previews go through the shared LookViews instance, whose state outlasts a
 * single call, so the tests stop or hide what they started and count the cameras left. Two small
 * checks of price texts and long absences use the same helper class.
 */
#include "characters/meadow.h"
#include "core/game/game_manager.h"
#include "core/game/server_clock.h"
#include "core/resources/resource_helper.h"
#include "engine/render/camera.h"
#include "platform/in_game_tools.h"
#include "protocol/avatar.h"
#include "recording_server.h"
#include "records.h"
#include "screen_test.h"
#include "state/tables/blueprint_storage.h"
#include "state/town/resident_data.h"
#include "step_until.h"
#include "ui/framework/labels/player_facts.h"
#include "ui/framework/pictures/head_pictures.h"
#include "ui/framework/pictures/portrait_view.h"
#include "ui/framework/previews/avatar_look_view.h"
#include "ui/framework/previews/look_views.h"

namespace {
class HeadsAndLooksTest : public ScreenTest {
protected:
    // The text in below is appended to the template, and its indentation makes it a child of the
    // head. Without it the head starts with no frame.
    static Ptr<TextureView> NewPicture(const std::string& below = "") {
        return Instantiate(ParseTemplate("Head  @TextureView size=100,100 depth=3\n" + below))->Get<TextureView>();
    }
    // A camera with a target texture renders a preview or portrait rather than the screen. A count
    // above zero after everything was stopped means that a camera was left behind.
    static size_t FilmingCameras() {
        return size_t(std::ranges::count_if(Camera::All(), [](auto& camera) { return bool(camera->targetTexture); }));
    }
};
}

TEST_F(HeadsAndLooksTest, AHeadHasItsFrameAndThePlayersOwnIsAlwaysUpToDate) {
    auto head = MakeRecord<Orvo::AvatarHead>("'HeadImageId':2,'HeadImageFrameId':1");
    // The three heads have no frame, a frame made of a sprite and a frame that is already a
    // texture. Each must end up with one texture frame at depth 4, just above the head at depth 3,
    // and the sprite component must be gone.
    for (auto [below, frameName] :
        {std::pair{"", "Frame"}, {"  MyBG  @SpriteView", "MyBG"}, {"  Rim  @TextureView", "Rim"}}) {
        auto picture = NewPicture(below);
        EngineUtil::SetHead(picture, 5, head, [](auto) { ADD_FAILURE() << "nothing was downloaded"; });
        RunFrames(1);
        auto frame = picture->Find(frameName)->Get<TextureView>();
        EXPECT_EQ(picture->texture, ResourceHelper::GetHeadTexture("Head2"));
        EXPECT_EQ(frame->texture, ResourceHelper::GetHeadImageFrameTexture(1));
        EXPECT_EQ(frame->depth, 4);
        EXPECT_FALSE(frame->Get<SpriteView>());
    }
    auto mine = NewPicture();
    me->Head = MakeRecord<Orvo::AvatarHead>("'HeadImageId':4,'HeadImageFrameId':1");
    // With the player's own ID the missing head is no obstacle: the frame comes from the player's
    // record, and the face is the rendered picture instead of head image 4.
    EngineUtil::SetHead(mine, DataManager::Instance().MyAvatarID, /*head=*/nullptr);
    EXPECT_EQ(mine->Find("Frame")->Get<TextureView>()->texture, ResourceHelper::GetHeadImageFrameTexture(1));
    EXPECT_EQ(mine->texture, LookViews::Instance().myAvatarRT) << "players see themselves, not a stranger";

    auto screen = Instantiate(LoadTemplate("Report Widget"));
    auto portrait = screen->GetInChildren<PortraitView>()->Find("Texture")->Get<TextureView>();
    EngineUtil::SetHead(portrait, 5, head);
    for (auto& picture : {mine, portrait}) {
        auto frame = picture->Find("Frame")->Get<TextureView>();
        // Finds the texel of the frame that lies over the corner of the picture. With a picture of
        // 100 in a frame of 200 and a texture 64 wide, it is (1 - 0.5) / 2 * 64 = 16. Alpha 255
        // there means that the rim hides the corner.
        const int corner = int((1 - picture->size.x / frame->size.x) / 2 * float(frame->texture->width));
        EXPECT_EQ(frame->texture->At(corner, corner)[3], 255) << "a photo's corner is visible outside the rim";
    }
}

TEST_F(HeadsAndLooksTest, ALatePictureIsIgnoredIfAnotherIsShownByThen) {
    RecordingServer server;
    server.SetOkResponse(gfx::EncodePng(gfx::Image(8, 8)));
    GameManager->Tools = Instantiate(LoadTemplate("In-Game Tools"))->Get<InGameTools>();
    auto uploaded = MakeRecord<Orvo::AvatarHead>("'HeadImageId':-1,'RemoteUrl':'" + server.Url("/5.png") + "'");
    auto reused = NewPicture(), kept = NewPicture();
    Ref<gfx::Image> downloaded;
    // This request is still pending when the same picture is given head 2 below. The other view
    // keeps waiting for its download and shows when the answer has come.
    EngineUtil::SetHead(reused, 5, uploaded);
    EngineUtil::SetHead(kept, 5, uploaded, [&](auto picture) { downloaded = picture; });
    EngineUtil::SetHead(reused, 6, MakeRecord<Orvo::AvatarHead>("'HeadImageId':2"));
    auto portrait =
        Instantiate(ParseTemplate("Portrait  @PortraitView\n  Texture  @TextureView\n    Frame  @TextureView\n"
                                  "  Level\n    Value  @TextLabel"))
            ->Get<PortraitView>();
    auto face = New<gfx::Image>(8, 8);
    portrait->SetHead(5, uploaded);
    portrait->SetPicture(face);
    // Stops the test if the download never arrives, because comparing pictures would then prove
    // nothing about late answers.
    ASSERT_TRUE(RunFramesUntil([&] { return bool(downloaded); }));
    // Gives the other two requests for the same picture time to finish, so that a late overwrite
    // would show.
    RunFrames(3);
    EXPECT_EQ(kept->texture, downloaded);
    EXPECT_EQ(reused->texture, ResourceHelper::GetHeadTexture("Head2"));
    EXPECT_EQ(portrait->Find("Texture")->Get<TextureView>()->texture, face);
}

TEST_F(HeadsAndLooksTest, PricesAreWrittenInYuanAndLongAbsencesAreNoticed) {
    // Prices are given in hundredths. Whole amounts lose their decimals, so 600 becomes 6, while 5
    // needs a padding zero to become 0.05.
    for (auto [hundredths, text] : {std::pair{650, "￥6.50"}, {600, "￥6"}, {5, "￥0.05"}, {0, "￥0"}})
        EXPECT_EQ(EngineUtil::GetPrice(hundredths), text);
    ServerClock->Set(DateTime() + Days(900));
    auto period = Days(BlueprintStorage::GetConstantInt(Blueprint::ConstantType::AttendanceComebackEventPeriodDay));
    // The limit itself doesn't count as a long absence, but one second more does.
    EXPECT_FALSE(EngineUtil::IsRarely(ServerClock->Now() - period));
    EXPECT_TRUE(EngineUtil::IsRarely(ServerClock->Now() - period - Seconds(1)));
}

TEST_F(HeadsAndLooksTest, CharacterViewsReplaceEachOtherExceptInTheFameHall) {
    auto& views = LookViews::Instance();
    views.StartAvatarLookView(LookOfPreset(1), 0.8f);
    views.StartDwellerView(LookOfPreset(2));
    RunFrames(3);
    views.StartDwellerUpgradeAnim(LookOfPreset(2));
    EXPECT_EQ(FilmingCameras(), 1u);
    EXPECT_TRUE(views.characterViewRT);
    // The second use of index 0 replaces the first, so the hall adds two cameras to the one of the
    // upgrade view, which makes three.
    for (int index : {0, 2, 0}) views.StartFameHallLookView(LookOfPreset(1), index);
    RunFrames(3);
    EXPECT_EQ(FilmingCameras(), 3u);
    views.ClearAllFameHallLookView();
    // This also stops the dweller's upgrade view, the one camera that clearing the hall leaves
    // running.
    views.StopPropStoreLookView();
    EXPECT_EQ(FilmingCameras(), 0u);
}

TEST_F(HeadsAndLooksTest, AFingerTurnsTheAvatarAndTheNextLookCanKeepTheAngle) {
    auto view = Instantiate(ParseTemplate("Look  @AvatarLookView"))->Get<AvatarLookView>();
    auto& views = LookViews::Instance();
    view->ShowAppearence(/*ignoreReset=*/false, 1);
    EXPECT_FALSE(views.AvatarFigure()) << "no look has been set";
    view->avatarAppearence = LookOfPreset(1);
    // A drag before the look is shown must not carry over into the angle from which the test
    // measures.
    view->OnDrag({50, 0});
    view->ShowAppearence(/*ignoreReset=*/false, 1);
    float before = views.AvatarFigure()->Angles().y;
    // The two drags add up to -6 pixels and turn the figure by +6 degrees, so it turns one degree
    // per pixel against the sign of the drag.
    for (float pixels : {-10.f, 4.f}) view->OnDrag({pixels, 0});
    EXPECT_NEAR(views.AvatarFigure()->Angles().y, before + 6, 0.01f);
    view->ShowAppearence(/*ignoreReset=*/true, 0.8f);
    EXPECT_NEAR(views.AvatarFigure()->Angles().y, before + 6, 0.01f);
    view->HideAppearence();
    // Hiding discards the angle, so there is nothing left to keep even though the reset is to be
    // ignored.
    view->ShowAppearence(/*ignoreReset=*/true, 0.8f);
    EXPECT_NEAR(views.AvatarFigure()->Angles().y, before, 0.01f);
    view->HideAppearence();
    EXPECT_EQ(FilmingCameras(), 0u);
}

TEST_F(HeadsAndLooksTest, TheOwnersPortraitIsTakenOncePerVisit) {
    auto& views = LookViews::Instance();
    auto& data = DataManager::Instance();
    views.PrepareResidentAvatarPicture();
    EXPECT_EQ(views.currentAvatarRT, views.myAvatarRT);
    // The picture is kept for a whole visit, so it has to be forgotten before another town can
    // supply its owner's.
    views.ForgetResidentPicture();
    data.Town->ID = 77;
    data.Resident = New<ResidentData>();
    data.Resident->Appearence = LookOfPreset(2);
    views.PrepareResidentAvatarPicture();
    auto owners = views.currentAvatarRT;
    // Taking the player's own picture in the middle of a visit must not replace the owner's, and
    // preparing again must not take a second one.
    views.TakeMyAvatarPicture();
    views.PrepareResidentAvatarPicture();
    EXPECT_EQ(views.currentAvatarRT, owners);
    EXPECT_NE(owners, views.myAvatarRT);
    EXPECT_EQ(FilmingCameras(), 0u);
}
