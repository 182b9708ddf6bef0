/*
 * Opens the screens for letters, packages, roses and daily gifts on made-up data, so that each can
 * be looked at by itself. A sample first puts what its screen needs into DataManager, such as
 * owned goods or a received gift, and then changes the view. Screens that involve another person
 * go through Open, which adds the owner of the town, and received gifts get their content from
 * NewSampleDetail. The guide, the advert and the screens about the player's own roses are opened
 * directly.
 */
#include "core/game/server_clock.h"
#include "features/gifts/daily_gift_widget.h"
#include "features/gifts/letter_advert_widget.h"
#include "features/gifts/letter_guide_widget.h"
#include "features/gifts/letter_widget.h"
#include "features/gifts/package_widget.h"
#include "features/gifts/rose_gift_widget.h"
#include "features/gifts/rose_info_widget.h"
#include "features/gifts/roses.h"
#include "protocol/avatar.h"
#include "protocol/farm.h"
#include "protocol/friend.h"
#include "protocol/gacha.h"
#include "protocol/mail.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/town/field_object_data.h"
#include "state/town/resident_data.h"
#include "ui/framework/samples/sample.h"
#include "ui/framework/samples/sample_things.h"
#include "ui/states/manager/ui_manager.h"

// Serves both as the key under which a sample stores a gift and as the number that it gives to the
// screen. The two must agree, or the screen can't find the entry.
static constexpr int sampleNo = 7;
static constexpr char kindWords[] =
    "Your town looks lovely from the train. Did you plant something new? Come and see my plums, they are nearly ripe!";

// Puts the player in the town of a third person and then opens the screen, where fill chooses the
// mode. If the player's ID is 100, the sender of received gifts has 101 and the owner of the town
// has 102.
template<class Screen> static void Open(Action<Ptr<Screen>> fill) {
    DataManager::Instance().Resident = New<ResidentData>();
    DataManager::Instance().Resident->ID = DataManager::Instance().MyAvatarID + 2; // neither the player nor the sender
    DataManager::Instance().Resident->Nickname = "Maple";
    DataManager::Instance().Resident->Level = 18;
    SampleThings::RespondWithProfile();
    UIManager::Instance().ChangeToGUIView<Screen>(GUIViewOption::Default, fill);
}

// Builds the content of a received gift for any of the detail types. The requires checks drop the
// lines for fields that a type doesn't have, so one template is enough. A type that has Text must
// have SendAt too, or this won't compile.
template<class Detail> static Ref<Detail> NewSampleDetail() {
    auto detail = New<Detail>();
    detail->Nickname = "Clementine";
    detail->SenderHead = New<Orvo::AvatarHead>();
    if constexpr (requires { detail->SenderId; }) detail->SenderId = DataManager::Instance().MyAvatarID + 1;
    if constexpr (requires { detail->Text; }) {
        detail->Text = kindWords;
        detail->SendAt = ServerClock->Now() - Hours(3);
    }
    return detail;
}

SAMPLE("Letter Widget") {
    Open<LetterWidget>([](auto screen) { screen->SetWriteMode(); });
}

SAMPLE("Letter Widget: received") {
    auto letter = New<LetterData>();
    letter->Set(sampleNo, 1, Orvo::LetterState::Read, ServerClock->Now() + Hours(20));
    // Stored before the screen opens, because SetReadMode gets only the number and the detail, not
    // this entry.
    DataManager::Instance().Letters[sampleNo] = letter;
    Open<LetterWidget>([](auto screen) { screen->SetReadMode(sampleNo, NewSampleDetail<Orvo::LetterDetail>()); });
}

SAMPLE("Package Widget") {
    // With 3 stamps and 5 Bread the player has something to send as soon as the screen opens.
    SampleThings::SetOwnedCount({TItemType::Ticket, /*stamps=*/6000, 3});
    SampleThings::SetOwnedCount(SampleThings::GoodsOf(SampleThings::Bread, 5));
    Open<PackageWidget>([](auto screen) { screen->SetWriteMode(); });
}

// Both samples of a received package hold the same 3 Bread from the same sender. Only the state of
// the items differs, so the screen can be compared before and after collecting.
static void OpenParcel(Orvo::PackageItemState items) {
    auto parcel = New<PackageData>();
    parcel->Set(sampleNo, 1, Orvo::PackageState::Read, items, ServerClock->Now() + Days(6));
    DataManager::Instance().Packages[sampleNo] = parcel;
    auto detail = NewSampleDetail<Orvo::PackageDetail>();
    detail->ItemRef = SampleThings::Bread;
    detail->ItemCount = 3;
    // The capture copies the Ref, so the detail stays alive even if the callback runs after this
    // function has returned.
    Open<PackageWidget>([detail](auto screen) { screen->SetReadMode(sampleNo, detail); });
}
SAMPLE("Package Widget: received") { OpenParcel(Orvo::PackageItemState::Uncollected); }
SAMPLE("Package Widget: emptied") { OpenParcel(Orvo::PackageItemState::Collected); }

SAMPLE("Rose Gift Widget") {
    SampleThings::SetOwnedCount({TItemType::Ticket, PinkRose, 250});
    Open<RoseGiftWidget>([](auto screen) { screen->SetWriteMode(); });
}

SAMPLE("Rose Gift Widget: received") {
    auto detail = NewSampleDetail<Orvo::PosyDetail>();
    detail->TicketRef = RedRose;
    detail->TicketCount = 12;
    Open<RoseGiftWidget>([detail](auto screen) { screen->SetReadMode(sampleNo, detail); });
}

// The two counts differ, so a mix-up of pink and red shows at once: 12 must stand beside the pink
// rose and 34 beside the red one.
static void OwnRoses() {
    SampleThings::SetOwnedCount({TItemType::Ticket, PinkRose, 12});
    SampleThings::SetOwnedCount({TItemType::Ticket, RedRose, 34});
}

SAMPLE("Rose Info Widget") {
    OwnRoses();
    UIManager::Instance().ChangeToGUIView<RoseInfoWidget>(GUIViewOption::Default);
}

SAMPLE("Rose Exchange Widget") {
    OwnRoses();
    UIManager::Instance().ChangeToGUIView<RoseExchangeWidget>(GUIViewOption::Default);
}

SAMPLE("Daily Gift Widget") {
    auto gift = New<FriendGiftData>();
    // The screen takes the sender's ID from this entry and not from the detail. Without the entry
    // the ID would be 0, and the visit button would be hidden.
    gift->SenderId = DataManager::Instance().MyAvatarID + 1;
    DataManager::Instance().FriendGifts[sampleNo] = gift;
    auto detail = NewSampleDetail<Orvo::FriendGiftDetail>();
    detail->Coin = 64;
    Open<DailyGiftWidget>([detail](auto screen) { screen->InitFriendGiftView(sampleNo, detail); });
}

SAMPLE("Letter Guide Widget") {
    UIManager::Instance().ChangeToGUIView<LetterGuideWidget>(
        GUIViewOption::Default, [](auto screen) { screen->SetMode(UILetterType::Letter); });
}

// Needs no data of its own: if there are no tools yet, the screen falls back on an empty advert
// row.
SAMPLE("Letter Advert Widget") { UIManager::Instance().ChangeToGUIView<LetterAdvertWidget>(GUIViewOption::Default); }
