// Friends and chat: finding, adding and visiting friends, and talking on all channels.
#include "characters/dialogs/dialog_manager.h"
#include "characters/dialogs/talk/bubble_talk_dialog.h"
#include "characters/players/player_character.h"
#include "core/game/game_manager.h"
#include "engine/app/application.h"
#include "engine/assets/new_file.h"
#include "engine/input/input.h"
#include "engine/ui/ui_root.h"
#include "features/chat/chat_widget.h"
#include "features/chat/megaphone_widget.h"
#include "play/audit.h"
#include "play/guest.h"
#include "play/play_test.h"
#include "protocol/chat.h"
#include "protocol/friend.h"
#include "protocol/guild.h"
#include "recording_server.h"
#include "requests/social/chat_requests.h"
#include "requests/social/friend_requests.h"
#include "services/rules/people/friends.h"
#include "services/rules/player.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "state/guild/guild_data.h"
#include "state/social/chat_data.h"
#include "state/social/friend_lists.h"
#include "state/town/town_data.h"
#include "step_until.h"
#include "ui/framework/gui_util.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "world/cached_scene_objects.h"
#include "world/camera/camera_controller.h"
#include "world/objects/ground_casts.h"

// The client only has the friends of the pages that it has opened.
AUDIT(Friends) {
    auto& data = DataManager::Instance();
    const int64_t me = Rules::MyId();
    // The value 1 merely stands for "is blocked"; the comparison depends on the ID.
    for (int64_t id : data.BlockedAvatars) audit.AddClientValues("blocked player", id, 1);
    // Nothing may be stored for a player who has never blocked anybody, which counts as an empty
    // list.
    if (auto kept = Rules::FindStored<Orvo::BlockAvatarListAck>(me))
        for (auto& blocked : kept->BlockAvatarList) audit.AddServiceValues("blocked player", blocked->AvatarId, 1);
    // Covers all friends by number alone, so it also finds one that is missing on pages that
    // haven't been opened.
    audit.Compare("number of friends", data.MyAvatar->GameFriendCount, Rules::FriendsOf(me).size());
    // Goes from the client to the service only: each listed friend must be known there. OrEmpty()
    // allows for a page without a list.
    for (auto& [pageNo, page] : data.Friend->FriendList)
        for (auto& known : OrEmpty(page->ItemList))
            audit.Compare("friend " + std::to_string(known->AvatarId), true, Rules::IsFriend(me, known->AvatarId));
    // A relation to a host only exists in somebody else's town.
    if (data.IsInAnotherPlayersTown())
        audit.Compare("relation to the host", data.Town->AvatarRelation, Rules::RelationTo(Rules::TownId()));
}

namespace {
// Steps for meeting other players. Their actions are requests handed to the service in their
// names. Where somebody must really be present in the town, a Guest keeps a connection open.
class FriendsPlay : public PlayTest {
protected:
    static constexpr int64_t lina = 40001, rosa = Rules::Neighbours[0];

    void OpenFriends() {
        // The button for friends is inside the menu bar, which has to be unfolded first.
        Tap("Main HUD Widget/MenuBar");
        Choose("Main HUD Widget/A-Friend");
    }
    void RosaSays(const std::string& text) {
        service->HandleRequestFrom(rosa, player, *Rules::Make<Orvo::ChatGroupSendReq>(text));
        // Gives the line time to travel from the service to the client's chat.
        Play(0.3f);
    }
    void SeeFromAfar(const std::string& text) { // the text comes over a real connection
        // Advances the game and lets messages in from the network in turn, since playing on alone
        // wouldn't bring an answer from outside the game.
        auto step = [this] {
            Step();
            LetMessagesArrive();
        };
        EXPECT_TRUE(StepUntil([&] { return IsTextShown(text); }, step)) << text;
    }
    void InvitedBy(int64_t neighbour, const std::string& name) {
        auto response =
            service->HandleRequestFrom(neighbour, player, *Rules::Make<Orvo::OneToOneChatProposeReq>(player));
        // The service only accepts the invitation if both are free, so this also fails if an
        // earlier chat wasn't ended properly.
        EXPECT_EQ(ResultName(*response), "Success");
        WaitForText(name + " would like a private chat");
    }
    void InvitedByRosa() { InvitedBy(rosa, "Rosa"); }
    void TearDown() override {
        // The guest was constructed with a reference to the service and must be gone before the
        // base class cleans up.
        guest.reset();
        PlayTest::TearDown();
    }
    std::unique_ptr<Guest> guest;

    // Counts exact matches, so a line that was delivered twice gives 2 instead of passing
    // unnoticed.
    static int Count(const ChatData& chat, const std::string& message) {
        int count = 0;
        for (int i = 0; i < chat.buffer.GetCount(); ++i) count += chat.buffer.Peek(i)->message == message;
        return count;
    }
};
}

TEST_F(FriendsPlay, AFriendIsFoundByNameAddedAndVisited) {
    // Rosa lists the player, not the other way round: after Lina is added, the player's count of
    // friends is 1.
    Start([] { Rules::Befriend(rosa, Rules::MyId()); });
    OpenFriends();
    WaitForText("Zodu");
    CheckScreen("nobody yet");
    Choose("Friend Widget/Add");
    Tap(Labelled("Search"));
    Tap("Friend Recommend Widget/Field");
    // Searching for one's own name must find nobody.
    Type(MyAvatar().Nickname.Get());
    Choose("Friend Recommend Widget/Button");
    WaitForText("Nobody was found");
    Tap("Friend Recommend Widget/Field");
    Type("Li");
    Choose("Friend Recommend Widget/Button");
    WaitForText("Lina");
    CheckScreen("found");
    // Refuses the first attempt only, so the same button succeeds when it is pressed again.
    service->Fail("FriendAddReq", Fault::Parse("BadBannedId*1"));
    Tap("Friend Recommend Widget/Add");
    WaitForText("has blocked the other");
    Choose("Friend Recommend Widget/Add");
    EXPECT_EQ(MyAvatar().GameFriendCount, 1);
    Back();
    WaitForText("Lina");
    WaitUntilCalm();
    CheckScreen("a friend");
    Back();
    const float height = Spot("Friend Widget/Child").Object()->position.y;
    Play(0.05f);
    // Caught 0.05 seconds into closing, when the window must already have moved down a little.
    EXPECT_LT(Spot("Friend Widget/Child").Object()->position.y, height) << "it slides out the way it came in";
    WaitUntilCalm();
    LogInAgain();
    OpenFriends();
    WaitForText("Lina");
    Choose("Friend Widget/Search");
    Tap("Friend Widget/SearchPopup/Name");
    Type("Lin");
    auto card = Spot("Friend Widget/SearchPopup/Card").Object();
    // Presses the card itself, 40 units above its origin. A press within the popup must neither
    // close it nor lose the name that was typed.
    Input->Press(card->GetInParents<UIRoot>()->ToScreen(card->ToWorld({0, 40, 0}))); // above the field
    Play(0.1f);
    Input->Release();
    for (const char* part : {"Friend Widget/Hint", "Friend Widget/FriendText/Icon"}) Choose(part);
    for (const char* button : {"Friend Widget/Search", "Friend Widget/Find"}) {
        Choose(button); // what was typed is still there
        EXPECT_TRUE(Labelled("Lina").Object());
        // "Lin" matches Lina but not Zodu, so Zodu's absence shows that the filter is in effect.
        EXPECT_FALSE(Labelled("Zodu").Object());
    }
    Choose("Friend Widget/SearchPopup/Close");
    EXPECT_TRUE(Labelled("Zodu").Object()) << "all friends are listed again";
    Choose(Labelled("Lina"));
    WaitForText("Your friend");
    LeaveScreens();
    Visit(lina);
    EXPECT_EQ(Data().Town->ID, lina);
    Tap("Main HUD Widget/ResidentProfile/Plate");
    Tap("Main HUD Widget/DelFriend"); // before the profile covers it
    WaitUntilCalm();
    EXPECT_FALSE(Labelled("Yes").Object()) << "the profile has this button, too, and would not notice the change";
    Back();
    service->Fail("FriendRemoveReq", Fault::Parse("late:3*1"));
    // Both rounds happen within the three seconds of delay. The friend must be removed once, and
    // the count must end at 0 and not below.
    for (int beforeTheResponse = 0; beforeTheResponse < 2; ++beforeTheResponse) {
        Tap("Main HUD Widget/DelFriend");
        Tap(Labelled("Yes"));
    }
    WaitUntilCalm();
    EXPECT_EQ(MyAvatar().GameFriendCount, 0);
    // The button for adding takes the place of the one for removing, without leaving the town.
    EXPECT_TRUE(Spot("Main HUD Widget/AddFriend").Object());
}

TEST_F(FriendsPlay, ARemovedFriendIsNotListedEvenIfTheResponseWasLost) {
    StartGrown();
    OpenFriends();
    WaitForText("Rosa");
    // The connection breaks instead of delivering the response, so the client can't know whether
    // the friend was removed.
    service->Fail("FriendRemoveReq", Fault::Parse("cut*1"));
    NetworkHelper::SendFriendRemove(rosa);
    WaitUntil("a message appears", [] { return bool(Message()); });
    // The list has to be fetched again after this. One kept from before the break would still show
    // Rosa.
    Reconnect();
    OpenFriends();
    WaitForText("Oskar");
    EXPECT_FALSE(Labelled("Rosa").Object());
    LeaveScreens();
}

TEST_F(FriendsPlay, TheChatShowsExactlyWhatWasTyped) {
    Start();
    Choose("Main HUD Widget/Chat");
    Tap("Chat Widget/Field");
    // Looks like a colour tag and a placeholder. Both must appear literally and not be
    // interpreted.
    Type("[ff0000]Hi {$World.Town}");
    service->Fail("ChatChannelSendReq", Fault::Parse("BadWord*1"));
    Choose("Chat Widget/Send");
    EXPECT_EQ(WidgetManager::Instance().lastWarningMessage, "Alert_Filter_Words");
    Choose("Chat Widget/Send"); // the refused text is in the field again, and can be sent immediately
    // Index 0 is the newest line.
    EXPECT_EQ(Data().GlobalChat->buffer.Peek(0)->nickname, MyAvatar().Nickname.Get());
    CheckScreen("said");
    Choose("Chat Widget/2/Lock"); // the guild's tab
    // A player without a guild gets an explanation instead of the tab.
    EXPECT_EQ(WidgetManager::Instance().lastWarningMessage, "Alert_ItIsGuildChat");
    Choose("Chat Widget/Close");
}

TEST_F(FriendsPlay, TheChosenChatChannelIsKeptAfterANewLogin) {
    Start();
    // Lets Rosa switch to a channel and speak there, then counts her line in the player's chat: 1
    // if both are on the same channel, 0 if not.
    auto rosaSaysOn = [this](int channel, const std::string& text) {
        service->HandleRequestFrom(rosa, player, *Rules::Make<Orvo::ChatChannelSwitchReq>(channel));
        service->HandleRequestFrom(rosa, player, *Rules::Make<Orvo::ChatChannelSendReq>(text, false));
        Play(0.3f);
        return Count(*Data().GlobalChat, text);
    };
    EXPECT_EQ(rosaSaysOn(1, "one"), 1);
    GameManager->Scene->CameraController->SetLookAtTarget(Player()->object); // as during a long walk
    Choose("Main HUD Widget/Chat");
    // Opening the chat must not take the camera away from its target.
    EXPECT_EQ(GameManager->Scene->CameraController->GetLookAtTarget(), Player()->object);
    Choose("Chat Widget/Channel");
    Choose(Labelled("World 2"));
    EXPECT_EQ(rosaSaysOn(1, "another"), 0);
    EXPECT_EQ(rosaSaysOn(2, "two"), 1);
    Choose("Chat Widget/Close");
    LogInAgain();
    // Checked before the chat is opened, so the channel must have been restored by the login
    // itself.
    EXPECT_EQ(rosaSaysOn(2, "still two"), 1);
    Choose("Main HUD Widget/Chat");
    WaitForText("World 2");
    const std::string story = "Yesterday the miller's goose walked all the way to the lighthouse, and back again.";
    rosaSaysOn(2, story);
    rosaSaysOn(2, "Short");
    WaitUntilCalm();
    auto frameOf = [](const std::string& words) {
        return Beside(Labelled(words), "BG").Object()->Get<Element>()->size;
    };
    // The long line wraps, so its frame must be higher than that of the short one by more than 20.
    EXPECT_GT(frameOf(story).y, frameOf("Short").y + 20);
    // The name is too long for its label, so it has to be shortened in front of the ID.
    Data().GlobalChat->Add(lina, "春天的小镇农场主人玛丽亚", "Hi", /*level=*/3, ChatType::GLOBAL);
    WaitForText("Hi");
    // Reads the glyphs that were laid out, not the text that was set, because only they show what
    // remains after shortening.
    auto& name = Beside(Labelled("Hi"), "Name").Object()->Get<TextLabel>()->CurrentLayout();
    EXPECT_EQ(name.glyphs[name.lines[0].count - 1].character, U']') << "the end of the ID tells namesakes apart";
    Choose("Chat Widget/Close");
}

TEST_F(FriendsPlay, TheMembersOfAGuildTalkAmongThemselves) {
    constexpr int64_t mei = Rules::Neighbours[2];
    StartGrown();
    // Mei speaks in her own town, so the line can reach the player only through the guild.
    service->HandleRequestFrom(
        mei, mei, *Rules::Make<Orvo::GuildChatSendReq>(GuildData::Mine()->Id(), "Tea, anybody?"));
    Choose("Main HUD Widget/Chat");
    Choose("Chat Widget/2");
    WaitForText("Tea, anybody?");
    Tap("Chat Widget/Field");
    Type("With pleasure!");
    Choose("Chat Widget/0");
    // The draft belongs to its tab: it is gone from the world's field, yet still there to be sent
    // after switching back.
    EXPECT_FALSE(IsTextShown("With pleasure!")) << "what was written for the guild isn't sent to the world";
    Choose("Chat Widget/2");
    Choose("Chat Widget/Send");
    EXPECT_EQ(Count(*Data().GuildChat, "With pleasure!"), 1);
    EXPECT_EQ(Count(*Data().GlobalChat, "With pleasure!"), 0);
    CheckScreen("the guild's chat");
    Choose("Chat Widget/Close");
    LogInAgain();
    Choose("Main HUD Widget/Chat");
    // Having read the line is remembered beyond the login.
    EXPECT_FALSE(Spot("Chat Widget/2/Off/NewIcon").Object()) << "the player has read it";
    Choose("Chat Widget/2");
    Choose("Chat Widget/Guild");
    WaitForText("Plum Blossom");
    LeaveScreens();
}

TEST_F(FriendsPlay, EachChatLineAppearsOnceAndInOrderEvenWhileScrollingBack) {
    Start();
    // Rosa is connected to the player's town, so she counts as present when she speaks there.
    guest = std::make_unique<Guest>(*service, rosa, player, [this] { Step(); });
    Choose("Main HUD Widget/Chat");
    Choose("Chat Widget/1");
    for (int i = 0; i < 12; ++i) RosaSays("line " + std::to_string(i));
    EXPECT_EQ(Data().TownChat->buffer.GetCount(), 12);
    WaitForText("line 11");
    SkipTime(Minutes(5));
    WaitForText("5m ago");
    // Pulls the list down by three lines, away from its newest end. From then on, new lines have
    // to wait.
    Drag(Beside(Labelled("line 8"), "BG"), Beside(Labelled("line 11"), "BG"));
    RosaSays("news");
    RosaSays("late news");
    EXPECT_EQ(Count(*Data().TownChat, "news"), 0) << "the list doesn't move while reading back";
    CheckScreen("scrolling back");
    // The notice leads back to the end of the list and adds the lines that were held back, each of
    // them once.
    Choose("Chat Widget/Notice");
    RosaSays("more");
    EXPECT_EQ(Count(*Data().TownChat, "news"), 1);
    // Walks from the newest line to older ones: index 0 is "more", index 3 the last line from
    // before scrolling.
    for (int i = 0; const char* line : {"more", "late news", "news", "line 11"})
        EXPECT_EQ(Data().TownChat->buffer.Peek(i++)->message, line);

    NetworkHelper::SendBlockAvatarAdd(rosa);
    WaitUntilCalm();
    EXPECT_EQ(Data().TownChat->buffer.GetCount(), 0) << "the lines of a blocked player are removed";
    // Blocking removes the old lines and also keeps out those that she says afterwards.
    RosaSays("psst");
    EXPECT_EQ(Data().TownChat->buffer.GetCount(), 0);
    Choose("Chat Widget/Close");
}

TEST_F(FriendsPlay, ALineIsTranslatedAndShownInTheOriginalAgain) {
    RecordingServer translator;
    translator.SetOkResponse(R"({"translation":{"targetText":"Nice hat!"}})");
    // Written before Start(), so that the address of the translator is in place when the client
    // comes up.
    WriteFile(Application::DataFolder() + "/deployment.ini", "NLPTranslateUrl=" + translator.Url("/") + "\n");
    Start();
    guest = std::make_unique<Guest>(*service, rosa, player, [this] { Step(); });
    Choose("Main HUD Widget/Chat");
    Choose("Chat Widget/1");
    RosaSays("Toller Hut!");
    std::string shown = "Toller Hut!";
    // The line goes from the original to the translation, back, and to the translation again. Each
    // round looks it up by the text it showed last, and only the first needs the translator.
    for (const char* next : {"Nice hat!", "Toller Hut!", "Nice hat!"}) {
        Choose(Beside(Labelled(shown), "BG"));
        if (shown == "Toller Hut!") CheckScreen("what can be done with a line");
        RosaSays("Oder?"); // while the menu is open
        Choose(Labelled("Translate"));
        SeeFromAfar(shown = next);
    }
    EXPECT_EQ(translator.TakeRequests().size(), 1u) << "after that, the translation is known";
    const std::string story = "Yesterday the miller's goose walked all the way to the lighthouse, and back again.";
    // The raw string is closed and opened again around the story. That works because the story
    // contains no double quotes, which would end the JSON text early.
    translator.SetOkResponse(R"({"translation":{"targetText":")" + story + R"("}})");
    Choose(Beside(Labelled("Oder?"), "BG"));
    Choose(Labelled("Translate"));
    SeeFromAfar(story);
    const float before = Labelled(story).Object()->WorldPosition().y;
    Drag(Beside(Labelled(story), "BG"), "Chat Widget/Field");
    EXPECT_GT(Labelled(story).Object()->WorldPosition().y, before + 5) << "the list no longer fits into its view";
    // Discards what has been recorded so far, so that the count below covers the private chat
    // alone.
    translator.TakeRequests();
    Choose("Chat Widget/Close");

    InvitedByRosa();
    Choose("OneToOneNoti Widget/Accept");
    service->HandleRequestFrom(rosa, player, *Rules::Make<Orvo::OneToOneChatSendReq>("Toller Hut!"));
    WaitForText("Toller Hut!");
    Choose("OneToOneChat Widget/Translate");
    // The translator now answers everything with the story. Seeing it here means that the private
    // chat asked anew instead of taking "Nice hat!" from the public one.
    SeeFromAfar(story);
    Choose("OneToOneChat Widget/Translate");
    WaitForText("Toller Hut!");
    EXPECT_EQ(translator.TakeRequests().size(), 1u);
    Tap("OneToOneChat Widget/Field");
    Type("See you!");
    // The check of the words takes a second, during which Rosa closes the chat. The message must
    // then not be sent to a chat that has ended.
    service->Fail("words", Fault::Parse("late:1*1"));
    Tap("OneToOneChat Widget/Send");
    service->HandleRequestFrom(rosa, player, *Rules::Make<Orvo::OneToOneChatCloseReq>());
    Play(2); // anything that the server refuses would be logged as an error
    Choose("OneToOneChat Widget/Close");
}

TEST_F(FriendsPlay, AMegaphoneCostsATicketAndItsSenderSeesItToo) {
    Start();
    Choose("Main HUD Widget/Chat");
    Choose("Chat Widget/Megaphone");
    Tap("Megaphone Widget/Field");
    Type("Oh no!");
    service->Fail("words", Fault::Parse("late:0.1*1"));
    // Called directly instead of tapped, so that no time passes between sending and hiding the
    // window.
    WidgetManager::Instance().Get<MegaphoneWidget>()->OnClickSend();
    WidgetManager::Instance().Hide(MegaphoneWidget::Id); // while the words are being checked
    WaitUntilCalm();
    Choose("Chat Widget/Megaphone");
    Tap("Megaphone Widget/Field");
    Type("Party!");
    auto megaphone = WidgetManager::Instance().Get<MegaphoneWidget>();
    megaphone->OnClickSend();
    Play(0.05f);
    // The words of the first click have hardly begun to be checked. A second line, or a second
    // ticket for it, would show in the counts below.
    megaphone->OnClickSend(); // the first is still on its way
    WaitUntilCalm();
    EXPECT_EQ(Count(*Data().GlobalChat, "Party!"), 1);
    EXPECT_EQ(MyAvatar().Ticket->GetCount(3001), 2);
    CheckScreen("called out");
    // The banner must end to the left of the chat window, so that neither covers the other.
    EXPECT_LE(GUIUtil::GetBoundsOnScreen(Spot("Line Noti Chat Widget").Object()).max.x,
        GUIUtil::GetBoundsOnScreen(Spot("Chat Widget").Object()).min.x);
    Choose("Chat Widget/Close");
}

TEST_F(FriendsPlay, VisitorsAreListedAndCanBeInvitedToTalk) {
    // Connects Rosa and puts her at a fixed place. It is used twice, because a visitor who comes
    // back must be marked as new again.
    auto rosaComes = [&] {
        guest = std::make_unique<Guest>(*service, rosa, player, [this] { Step(); });
        guest->Send(guest->SpawnAt(Vec2{-14, -24}, MathFunctions::InvalidHeight));
        Play(0.3f);
    };
    const Spot newMark = "Chat Widget/Visitors/New";
    Start();
    Choose("Main HUD Widget/Chat");
    Choose("Chat Widget/1");
    rosaComes();
    EXPECT_TRUE(newMark.Object());
    guest.reset();
    // The mark has to go by itself when the only new visitor leaves, without the list being
    // opened.
    WaitUntil("there is no new visitor", [&] { return !newMark.Object(); });
    rosaComes();
    EXPECT_TRUE(newMark.Object());
    Choose("Chat Widget/Visitors");
    CheckScreen("who is here");
    Choose(Labelled("Rosa"));
    CheckScreen("she is in view");
    Tap(ActionButtonID::AvatarChat);
    WaitForText("Waiting for an answer");
    // Rosa's answer to the invitation that the player has just sent from the menu beside her.
    auto yes = Rules::Make<Orvo::OneToOneChatProposeReplyReq>(player, Orvo::OneToOneChatReplyType::Accept);
    service->HandleRequestFrom(rosa, player, *yes);
    WaitForText("Only the two of you can read this");
    Choose("OneToOneChat Widget/Close");
    for (float beside : {-0.6f, 0.6f}) { // on both sides, where the menu was
        // Stands at z = -24.6 and then at -23.4, on either side of Rosa at -24, and expects each
        // line to be readable.
        Player()->WarpTo({-14, -24 + beside});
        const std::string text = beside < 0 ? "Bye!" : "See you!";
        NetworkHelper::SendChatGroupSend(text, /*penalty=*/false);
        WaitForText(text);
    }
}

TEST_F(FriendsPlay, TwoPlayersTalkPrivatelyUntilOneLeaves) {
    Start();
    guest = std::make_unique<Guest>(*service, rosa, player, [this] { Step(); });
    Player()->WarpTo({-24, -4});
    // A greeting is on screen when the invitation arrives, which must appear nevertheless.
    WaitUntil("Wiz greets the player", [] { return bool(As<BubbleTalkDialog>(DialogManager::Instance().Current)); });
    InvitedByRosa();
    service->HandleRequestFrom(rosa, player, *Rules::Make<Orvo::OneToOneChatCloseReq>());
    // The invitation is still shown although it has been withdrawn. Accepting it must not open a
    // chat.
    Choose("OneToOneNoti Widget/Accept");
    EXPECT_EQ(State(), UIState::Normal) << "Rosa has already left";
    InvitedByRosa();
    service->HandleRequestFrom(rosa, player, *Rules::Make<Orvo::OneToOneChatCloseReq>());
    // Takes the place of Rosa's invitation. A tap that comes right after the change must be
    // ignored, so Oskar's is still waiting half a second later.
    InvitedBy(Rules::Neighbours[1], "Oskar");
    Tap("OneToOneNoti Widget/Accept"); // the tap was meant for Rosa's invitation
    Play(0.5f);
    EXPECT_TRUE(IsTextShown("Oskar would like a private chat"));
    Choose("OneToOneNoti Widget/Deny");
    InvitedByRosa();
    CheckScreen("invited");
    Choose("OneToOneNoti Widget/Accept");
    service->HandleRequestFrom(rosa, player, *Rules::Make<Orvo::OneToOneChatSendReq>("Psst!"));
    WaitForText("Psst!");
    EXPECT_FALSE(Spot("OneToOneChat Widget/Translate").Object()) << "there is no translation service";
    Tap("OneToOneChat Widget/Field");
    Type("Yes?");
    Choose("OneToOneChat Widget/Send");
    WaitForText("Yes?");
    CheckScreen("a private chat");
    auto whisper = [&](const std::string& text) {
        service->HandleRequestFrom(rosa, player, *Rules::Make<Orvo::OneToOneChatSendReq>(text));
        Play(0.5f);
    };
    // Enough lines to fill the view, so that the list can be scrolled at all.
    for (int i = 0; i < 8; ++i) whisper("line " + std::to_string(i));
    Drag(Beside(Labelled("line 5"), "BG"), Beside(Labelled("line 7"), "BG"));
    Play(1); // until the list has come to rest
    // Follows one line on screen. Its place is looked up afresh each time, so it shows any
    // movement of the list.
    auto place = [] { return GUIUtil::GetBoundsOnScreen(Labelled("line 4").Object()).min; };
    const Vec3 before = place();
    whisper("By the way, the mill has been repaired, so there is flour!");
    CheckScreen("reading back");
    service->HandleRequestFrom(rosa, player, *Rules::Make<Orvo::OneToOneChatCloseReq>());
    WaitForText("has left the chat");
    // The squared distance must stay below 1, although a long line and the note about Rosa's
    // leaving were added below.
    EXPECT_LT(SqrLength(place() - before), 1) << "the list doesn't move while reading back";
    Choose("OneToOneChat Widget/Close");
    InvitedByRosa();
    Choose("OneToOneNoti Widget/Accept");
    // Closes the private chat without its own button. The service must still be told, or the next
    // invitation would be refused.
    UIManager::Instance().ChangeToBasicState(); // as happens when a lemur game begins
    WaitUntilCalm();
    InvitedByRosa(); // both are free again
    Choose("OneToOneNoti Widget/Deny");
}
