// Guilds: finding, joining, founding and leaving them, and sharing goods and a picture with the other members.
#include "core/game/server_clock.h"
#include "engine/ui/layer_panel.h"
#include "features/guild/guild_widget.h"
#include "features/guild/my_guild_info_widget.h"
#include "features/guild/puzzle/puzzle_colors.h"
#include "features/guild/puzzle/puzzle_widget.h"
#include "play/audit.h"
#include "play/guest.h"
#include "play/play_test.h"
#include "protocol/avatar.h"
#include "protocol/constant.h"
#include "protocol/guild.h"
#include "protocol/guild_puzzle.h"
#include "protocol/guild_storage.h"
#include "protocol/lookup.h"
#include "protocol/mail.h"
#include "requests/avatar/profile_requests.h"
#include "services/rules/guild/guild.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "state/guild/guild_data.h"
#include "state/social/chat_data.h"
#include "state/social/mail_boxes.h"
#include "ui/framework/buttons/t_button_enabler.h"
#include "ui/framework/widget_manager.h"

namespace guild_play {
// Single facts are compared directly. Lists are entered row by row for each side, with the member
// or the item as the key.
AUDIT(Guild) {
    auto mine = GuildData::Mine();
    auto kept = Rules::JoinedOrAppliedGuildOf(Rules::MyId());
    audit.Compare("guild", mine->Id(), kept ? kept->GuildId : 0);
    // Without a guild there is nothing more to read, and with two different ones each further line
    // would only repeat the first difference.
    if (!kept || mine->Id() != kept->GuildId) return;
    auto facts = [](auto& guild) { return std::to_string(guild.GuildLv) + "," + std::to_string(guild.GuildExp); };
    audit.Compare("guild's level and experience", facts(*mine->Guild), facts(*kept));
    audit.Compare("guild's storage", mine->Guild->StorageRef, kept->StorageRef);
    for (auto& member : mine->Guild->MemberList)
        audit.AddClientValues("guild's member", member->MemberId, int(member->MemberState), int(member->MemberGrade));
    for (auto& member : kept->MemberList)
        audit.AddServiceValues("guild's member", member->MemberId, int(member->MemberState), int(member->MemberGrade));
    auto& goods = Rules::RequestsAndStorageOf(*kept);
    // The client can still hold requests that want nothing any more. They are skipped, because the
    // service's list is entered as it is and would have no counterpart for them.
    for (auto& wish : mine->GuildSupportList)
        if (wish->WantCount > 0)
            audit.AddClientValues("request of", wish->MemberId, wish->ItemRef, wish->WantCount, wish->StockCount);
    for (auto& wish : goods.GuildSupportList)
        audit.AddServiceValues("request of", wish->MemberId, wish->ItemRef, wish->WantCount, wish->StockCount);
    // Likewise, an item of which nothing is left may remain in the client's list with a count of
    // 0.
    for (auto& item : mine->GuildStorageItemList)
        if (item->Count > 0) audit.AddClientValues("in the guild's storage", item->ItemRef, item->Count);
    for (auto& item : goods.GuildStorageItemList)
        audit.AddServiceValues("in the guild's storage", item->ItemRef, item->Count);
    auto puzzle = DataManager::Instance().MyAvatar->GuildPuzzle;
    // Only the existence of a puzzle is compared, not its progress.
    audit.Compare("has a puzzle", bool(puzzle), bool(Rules::Me().GuildPuzzle));
    audit.CheckUnlocked("the guild", mine);
}

class GuildPlay : public PlayTest {
protected:
    static constexpr int64_t mei = 30001, mate = 130001, odette = 160001; // Odette and Bao, the mate, aren't in a guild
    static constexpr int egg = 20112;

    void StartAsFarmer(int level = 20) {
        StartAtLevel(level, [] {
            Rules::Earn(Rules::Coin, 5000);
            Rules::Earn(Rules::Crystal, 300);
            Rules::Gain(egg, 12);
        });
    }
    void TapGuildHouse() { Tap(Thing(IdentifierType::GuildHouse)); }
    // Changes the request on the service and notifies the player, so the client learns of it just
    // as it would from a real gift. A request for 3 jumps to a stock of 3, and nothing is taken
    // from Mei's own goods. The member must have a request, since the result of the search isn't
    // checked.
    void Fulfil(int64_t member) { // Mei gives the member everything that they asked for
        service->ActAs(mei, mei, [&] {
            auto wishes = Rules::RequestsAndStorageOf(*Rules::JoinedOrAppliedGuildOf(mei)).GuildSupportList;
            auto wish = FindBy(wishes, &Orvo::GuildSupport::MemberId, member);
            wish->StockCount = wish->WantCount;
            Rules::Notify(
                player, Rules::Make<Orvo::GuildSupportChangeDonate>(/*GuildId=*/1, member, wish->StockCount, mei));
        });
        // Gives the notice time to reach the client, whose lists are checked right afterwards.
        Play(0.3f);
    }
    // Unlike Fulfil, this sends a real request through the service's own handling, with its checks
    // and notices. A refusal fails the test, but the response is returned all the same.
    Ref<Record> AsMember(int64_t member, Ref<Record> request) {
        auto response = service->HandleRequestFrom(member, member, *request);
        EXPECT_EQ(ResultName(*response), "Success");
        Play(0.3f);
        return response;
    }
};

TEST_F(GuildPlay, ASuggestedGuildCanBeJoinedAndLeft) {
    StartAsFarmer(16);
    Tap("Main HUD Widget/MenuBar");
    Choose("Main HUD Widget/A-Friend");
    Choose("Friend Widget/Tabs/1");
    Choose(Labelled("Find a guild"));
    WaitForText("Early Birds");
    CheckScreen("guilds to choose from");
    Choose(Labelled("The Anglers"));
    Choose("Guild Info Widget/Join");
    Choose(Labelled("Withdraw")); // before they have answered
    // The label lies inside the button, so the enabler is looked up among its parents. It is
    // looked up anew each time, because the state changes with the typing.
    auto maySearch = [&] { return Spot(Labelled("Search")).Object()->GetInParents<TButtonEnabler>()->enableButton; };
    EXPECT_FALSE(maySearch()) << "the proposals have just been loaded";
    Tap("Guild Widget/Search/Field");
    // One letter isn't enough. The next one is added to it, which makes "Xy".
    Type("X");
    EXPECT_FALSE(maySearch());
    Type("y"); // the shortest name
    Tap(Labelled("Search"));
    WaitForText("No guild was found.");
    // Changes the limit in the table before the guild's details are opened, since they decide
    // about the button. With four members, a limit of 4 means full and 5 leaves one place. The
    // details must be closed between two calls, so that the guild can be chosen again.
    auto mayJoinWithRoomFor = [&](int16_t members) {
        Row<Blueprint::Guild>(3)->MemberQty = members; // the guild has four
        Choose(Labelled("Early Birds"));
        return bool(Spot("Guild Info Widget/Join").Object()->Get<TButtonEnabler>()->enableButton);
    };
    EXPECT_FALSE(mayJoinWithRoomFor(4));
    Back();
    WaitUntilCalm();
    EXPECT_TRUE(mayJoinWithRoomFor(5));
    WaitForText("Oskar");
    CheckScreen("a closer look at one");
    Choose("Guild Info Widget/Join");
    EXPECT_TRUE(GuildData::Mine()->HasJoinGuild());
    EXPECT_EQ(WidgetManager::Instance().lastWarningMessage, "Alert_GuildJoined");
    CheckScreen("a member");
    LeaveScreens();
    // Loads the client's data anew, to see that the service knows of the membership as well.
    LogInAgain();
    EXPECT_TRUE(GuildData::Mine()->HasJoinGuild());
    TapGuildHouse();
    Choose(Labelled("Leave"));
    WaitForText("in 10 minutes");
    Choose(Labelled("Yes"));
    EXPECT_EQ(GuildData::Mine()->Id(), 0);
    CheckScreen("alone again");
    LeaveScreens();
}

TEST_F(GuildPlay, AGuildIsFoundedChangedAndManaged) {
    StartAsFarmer();
    TapGuildHouse();
    Tap("Guild Widget/Views/1/Name/Field");
    Type("Sunrise");
    Tap("Guild Widget/Views/1/Promotion/Field");
    Type("Up early!");
    Choose("Guild Widget/EmblemEdit");
    // A single step leads to badge 2, which is expected once the guild exists.
    Choose("Guild Emblem Widget/BadgePart/Up");
    CheckScreen("an emblem");
    Choose("Guild Emblem Widget/OK");
    Choose("Guild Widget/Create");
    EXPECT_TRUE(GuildData::Mine()->ImManager(Orvo::GuildMemberGrade::SubMaster));
    EXPECT_EQ(GuildData::Mine()->Guild->Emblem->BadgeRef, 2);
    CheckScreen("founded");

    LeaveScreens();
    Tap(Thing(IdentifierType::GuildStorage));
    Choose(Labelled("Take out"));
    WaitForText("The storage is empty.");
    // The purchase of the materials stays open for a while, so that the screen can be closed and
    // opened again in the meantime.
    service->Fail("BarnItemBuyNowReq", Fault::Parse("late:2*1"));
    Choose("Guild Storage Widget/Expand");
    // The first tap asks and the second confirms, which sends the purchase.
    for (int askedTwice = 0; askedTwice < 2; ++askedTwice) Tap("Guild Storage Upgrade Widget/Crystal");
    Tap("Guild Storage Upgrade Widget/Close"); // the player doesn't wait for the materials, and then tries again
    Tap("Guild Storage Widget/Expand");
    WaitUntilCalm();
    // By now the materials have arrived, so the ordinary upgrade button can be used.
    Choose("Guild Storage Widget/Expand");
    Choose("Guild Storage Upgrade Widget/UpgradeBtn");
    WaitForText("Room for more!");
    WaitUntilCalm();
    // The first round expands the storage, the second is refused by the service.
    for (bool isRefused : {false, true}) {
        if (isRefused) service->Fail("GuildStorageExpandReq", Fault::Parse("UnderflowMaterial*1"));
        Choose("Guild Storage Widget/Expand");
        Tap("Guild Storage Upgrade Widget/Crystal"); // needs a second tap
        Choose("Guild Storage Upgrade Widget/Crystal");
        // The two must differ: the text appears when the request succeeds (true, false) and stays
        // away when it is refused (false, true).
        EXPECT_NE(IsTextShown("Room for more!"), isRefused);
        if (!isRefused) Back();
    }
    LeaveScreens();

    MyGuildInfoWidget::ShowGuild(GuildData::Mine()->Id()); // as from the player's profile
    WaitUntilCalm();
    Choose(Labelled("Edit"));
    // After the refusal the editor has to stay open, because the second round uses the same field
    // without opening it again.
    for (const char* words : {"Up, moron!", "Up late!"}) { // a refused text can be corrected
        Tap("Guild Edit Widget/Promotion/Field");
        Type(words);
        Choose("Guild Edit Widget/OK");
    }
    EXPECT_EQ(GuildData::Mine()->Guild->Promotion, "Up late!");
    LeaveScreens();
    // Sent directly, without a screen. The guild's member list has to follow the new name.
    NetworkHelper::SendAvatarNicknameChange("Dawn");
    WaitUntilCalm();
    TapGuildHouse();
    WaitForText("Dawn");

    // With manual joining, the two requests below wait for the player's answer, which the rest of
    // the test needs.
    RunOnService([] { Rules::JoinedOrAppliedGuildOf(player)->JoinType = Orvo::GuildJoinType::Manual; });
    // The order matters: Odette applies first and so stands above Bao, where the first Deny hits
    // her. Both have to be created on the service before they can send anything.
    for (int64_t applicant : {odette, mate}) {
        service->ActAs(applicant, applicant, Rules::CreatePlayer);
        AsMember(applicant, Rules::Make<Orvo::GuildJoinReq>(GuildData::Mine()->Id()));
    }
    Choose(Labelled("Requests"));
    // The first tap removes Odette and Bao's request moves up under the finger. The second tap
    // must not deny him as well.
    Tap("Guild Member Manage Widget/Deny", /*times=*/2);
    Play(1);
    EXPECT_FALSE(GuildData::Mine()->GetMember(odette));
    ASSERT_TRUE(GuildData::Mine()->GetMember(mate)) << "the request has only moved up";
    // The player is the only member so far, so one place means that the guild is full and two
    // leave room for Bao. The request survives the refused attempt, and is accepted in the second.
    auto acceptWithPlaces = [&](int16_t places) {
        Row<Blueprint::Guild>(1)->MemberQty = places;
        Choose(Labelled("Accept"));
        return GuildData::Mine()->GetMember(mate)->MemberState == Orvo::GuildMemberState::Joined;
    };
    EXPECT_FALSE(acceptWithPlaces(1));
    EXPECT_EQ(WidgetManager::Instance().lastWarningMessage, "Alert_OverflowMember");
    EXPECT_TRUE(acceptWithPlaces(2));
    // The choice of grades offers an elder only if the table allows one. Each round first closes
    // the screen left by the one before, and the last leaves the grades open for the next step.
    for (int16_t maxElders : {0, 1}) {
        Back();
        Row<Blueprint::Guild>(1)->ElderQty = maxElders;
        Choose(Labelled("Bao"));
        Choose("Guild Widget/Tooltip/Buttons/Grade");
        EXPECT_EQ(bool(Spot("Guild Member Grade Widget/Elder/Box").Object()), maxElders > 0);
    }
    Choose("Guild Member Grade Widget/Elder/Box");
    CheckScreen("a new elder");
    Choose("Guild Member Grade Widget/OK");
    EXPECT_EQ(GuildData::Mine()->GetMember(mate)->MemberGrade, Orvo::GuildMemberGrade::Elder);
    // The player started at level 20, far below 99, so the visit is refused. The tooltip stays
    // open, and its Leave button is used next.
    Row<Blueprint::Constant>(Blueprint::ConstantType::TownVisitLevelLimitMin)->Value = "99";
    Choose(Labelled("Bao"));
    Tap("Guild Widget/Tooltip/Buttons/Visit");
    WaitForText("You can't visit this town yet.");
    Choose("Guild Widget/Tooltip/Buttons/Leave");
    Choose(Labelled("Yes"));
    EXPECT_FALSE(GuildData::Mine()->GetMember(mate));
    // With Bao gone, the player is the last member and can still leave.
    Choose(Labelled("Leave"));
    Choose(Labelled("Yes"));
    EXPECT_EQ(GuildData::Mine()->Id(), 0);
    LeaveScreens();
}

TEST_F(GuildPlay, GoodsAreRequestedGivenAndStored) {
    constexpr int milk = 20111;
    StartGrown([] {
        Rules::GainEvenIfFull(egg, 12);
        // No milk remains, so giving some means buying it. This is what makes a misdirected tap
        // visible below: it opens the payment.
        Rules::Spend(milk, Rules::OwnedCount(Rules::Stock::Stuff, milk));
        auto guild = Rules::JoinedOrAppliedGuildOf(mei);
        auto wishes = Rules::RequestsAndStorageOf(*guild).GuildSupportList;
        // The length of the growing list picks the next member, so the first four members ask for
        // eggs, milk, eggs and milk, three of each.
        for (int good : {egg, milk, egg, milk})
            Rules::Add(wishes, Rules::Make<Orvo::GuildSupport>(guild->MemberList[wishes.size()]->MemberId, good, 3));
    });
    WaitUntilCalm();
    LeaveScreens();
    TapGuildHouse();
    Choose(Labelled("Support"));
    CheckScreen("what the others need");
    const int exp = GuildData::Mine()->Guild->GuildExp;
    // The rows on the screen move up when a request is complete, but the list in the data keeps
    // its order. Holding on to the records keeps the checks on the right member.
    auto first = GuildData::Mine()->GuildSupportList[0], second = GuildData::Mine()->GuildSupportList[1];
    Choose("Guild Widget/List/View/Grid/1/Give"); // milk, which the player has to buy
    Fulfil(first->MemberId);                      // in the meantime, so the list moves up
    EXPECT_EQ(first->StockCount, first->WantCount);
    Tap("CrystalPayment Widget/Buttons/Count");
    Choose("CrystalPayment Widget/Buttons/Count");
    // One tap gives one piece. The first member's request was completed while the payment was
    // open, so the second had moved to row 0 by then.
    EXPECT_EQ(second->StockCount, 1) << "the member who was tapped gets it";
    EXPECT_GT(GuildData::Mine()->Guild->GuildExp, exp);
    auto third = GuildData::Mine()->GuildSupportList[2];
    // The third member is now in row 1 and needs 3 eggs, so 9 taps are left over. They fall on the
    // fourth member, who moves up and wants milk, and would open the payment if they counted.
    Tap("Guild Widget/List/View/Grid/1/Give", /*times=*/12);
    WaitUntilCalm();
    EXPECT_EQ(third->StockCount, third->WantCount);
    EXPECT_FALSE(Spot("CrystalPayment Widget").Object()) << "the taps weren't meant for the member who moved up";
    // Now the fourth member moves up to row 0, immediately before the tap on it.
    Fulfil(second->MemberId);
    Tap("Guild Widget/List/View/Grid/0/Give");
    WaitUntilCalm();
    EXPECT_FALSE(Spot("CrystalPayment Widget").Object()) << "nor does the finger that comes from another";
    const int64_t fourth = GuildData::Mine()->GuildSupportList[3]->MemberId;
    // The request turns from milk into eggs under the finger. The player owns eggs, so a tap that
    // counted would give one without any question.
    service->ActAs(mei, mei, [&] { // as each midnight
        auto wishes = Rules::RequestsAndStorageOf(*Rules::JoinedOrAppliedGuildOf(mei)).GuildSupportList;
        FindBy(wishes, &Orvo::GuildSupport::MemberId, fourth)->ItemRef = egg;
        Rules::Notify(
            player, Rules::Make<Orvo::GuildSupportChangeAdd>(/*GuildId=*/1, fourth, egg, /*count=*/3, fourth));
    });
    Play(0.3f);
    Tap("Guild Widget/List/View/Grid/0/Give");
    WaitUntilCalm();
    EXPECT_EQ(GuildData::Mine()->SupportRequestOf(fourth)->StockCount, 0) << "the tap wasn't meant for eggs";

    Choose(Labelled("Ask for goods"));
    // The name of the slot's frame shows whether it is chosen. Choosing one after the other checks
    // that the mark moves along.
    auto frameOf = [](const char* slot) { return Spot(slot).Object()->Get<SpriteView>()->spriteName; };
    const char *chosen = "Guild Support Item Widget/List/View/Grid/0",
               *other = "Guild Support Item Widget/List/View/Grid/1";
    Choose(other);
    Choose(chosen);
    EXPECT_NE(frameOf(chosen), frameOf(other));
    CheckScreen("asking");
    Choose("Guild Support Item Widget/Ask");
    // Searches again at each call, because asking for something else can replace the record.
    auto mine = [] { return FindBy(GuildData::Mine()->GuildSupportList, &Orvo::GuildSupport::MemberId, player); };
    ASSERT_TRUE(mine());
    // Clears the time, so only the chat message can bring it back to the present.
    GuildData::Mine()->GetMember(mei)->LastLoginAt = {};
    AsMember(mei, Rules::Make<Orvo::GuildChatSendReq>(1, "Here I am!"));
    EXPECT_GT(GuildData::Mine()->GetMember(mei)->LastLoginAt, ServerClock->Now() - Minutes(1));
    Choose(Labelled("Ask for goods")); // something else instead
    Choose(Labelled("Yes"));
    Choose(other);
    Fulfil(player); // in the meantime
    const auto crystals = MyAvatar().Money->Crystal();
    // Both the tap and its confirmation are made, so the payment would really go through if it
    // weren't refused. The goods already given would otherwise be lost with the old request.
    Choose("Guild Support Item Widget/Crystal");
    Choose("Guild Support Item Widget/Crystal");
    EXPECT_EQ(MyAvatar().Money->Crystal(), crystals);
    WaitForText("First collect what the others have given you.");
    Choose(Labelled("OK"));
    // More taps than there should be work for: the surplus must not reach another member's
    // request.
    Tap("Guild Widget/List/View/Grid/0/Collect", /*times=*/12); // the player's own is first, even when complete
    WaitUntilCalm();
    EXPECT_EQ(mine()->StockCount, 0);
    EXPECT_TRUE(Spot("Guild Widget/List/View/Grid/0/Collect").Object()) << "nobody moves up under the finger";
    CheckScreen("all is collected");
    // The player has given 1 milk to the second member and 3 eggs to the third, so a limit of 4 is
    // just reached.
    Row<Blueprint::GuildConstant>(Blueprint::GuildConstantType::GuildSupportDonateCountMax)->Value = "4";
    // Switching the view away and back builds the list anew, and only then does the completed
    // request disappear.
    Choose(Labelled("Guilds"));
    Choose(Labelled("Support"));
    EXPECT_FALSE(Spot("Guild Widget/List/View/Grid/0/Collect").Object()) << "completed requests are gone the next time";
    EXPECT_FALSE(Spot("Guild Widget/List/View/Grid/0/Give").Object()->Get<TButtonEnabler>()->enableButton)
        << "the player has given four things today";
    LeaveScreens();

    // Holds the button down so that the count climbs to its limit. `meanwhile` runs after the
    // finger has gone down, so it changes the storage during the count.
    auto chooseMost = [&](Action<> meanwhile = nullptr) {
        Choose("Guild Storage Widget/List/View/Grid/0");
        Press("Guild Storage Widget/Count/Plus");
        Call(meanwhile);
        Play(2);
        Release();
    };
    auto stored = [] { return GuildData::Mine()->GetStorageItemCount(); };
    auto grade = Row<Blueprint::GuildStorage>(GuildData::Mine()->Guild->StorageRef);
    // Room for five more: one from the late request, one from the next, and three when the most is
    // chosen.
    grade->Capacity = stored() + 5;
    Tap(Thing(IdentifierType::GuildStorage));
    WaitForText("Put in");
    const Spot firstGood = "Guild Storage Widget/List/View/Grid/0";
    // Reads the item from the slot at each call, as the screen is closed and opened again in
    // between.
    auto shown = [&] { return firstGood.Object()->GetInChildren<TItemView>()->Item(); };
    Choose(firstGood);
    // The response arrives only after the screen has been opened a second time, and must bring the
    // new screen up to date.
    service->Fail("GuildStorageItemAddReq", Fault::Parse("late:3*1"));
    Tap("Guild Storage Widget/Put");
    Back();
    Tap(Thing(IdentifierType::GuildStorage));
    Tap(firstGood);
    EXPECT_EQ(stored(), grade->Capacity - 5) << "the response hasn't arrived yet";
    WaitUntilCalm();
    // The count shown has to match what the player still owns after the late response.
    EXPECT_EQ(shown().count, shown().OwnedCount());
    Choose("Guild Storage Widget/Put");
    EXPECT_EQ(stored(), grade->Capacity - 3) << "the goods were still chosen";
    chooseMost();
    Choose("Guild Storage Widget/Put");
    EXPECT_EQ(stored(), grade->Capacity);
    // The player may take 2 and Mei takes 1 at the same time, so the storage ends 3 below its
    // capacity.
    Row<Blueprint::GuildConstant>(Blueprint::GuildConstantType::GuildStorageItemCollectCountMax)->Value = "2";
    Choose(Labelled("Take out"));
    chooseMost(/*meanwhile=*/[&] {
        // The same kind of good that the player is choosing, so its stock shrinks while the count
        // is rising.
        const int32_t wanted = GuildData::Mine()->GuildStorageItemList[0]->ItemRef;
        AsMember(mei, Rules::Make<Orvo::GuildStorageItemRemoveReq>(GuildData::Mine()->Id(), wanted, 1));
    });
    CheckScreen("the storage");
    Choose("Guild Storage Widget/Take");
    EXPECT_EQ(stored(), grade->Capacity - 3);
    auto untilMore = Spot("Guild Storage Widget/Remain").Object()->Get<TextLabel>();
    const std::string atFirst = untilMore->text;
    // A little more than a second, so that a display of seconds has to change.
    Play(1.1f);
    EXPECT_NE(untilMore->text, atFirst) << "it counts down";
    Choose("Guild Storage Widget/Log");
    WaitForText("has taken out");
    Choose("Guild Storage Log Widget/Close");
    LeaveScreens();
    // Cleared again: this time a visit over a real connection has to renew it, not a chat message.
    GuildData::Mine()->GetMember(mei)->LastLoginAt = {};
    // The guest needs the game's frames to get through the login, so they are given the test's own
    // step.
    auto guest = std::make_unique<Guest>(*service, mei, player, [this] { Step(); });
    guest->Send(guest->SpawnAt({-14, -24}, /*height=*/0));
    WaitForText("Mei has come to visit.");
    // Destroying the guest ends the connection, which is how the town notices that Mei has left.
    guest.reset();
    WaitForText("Mei has left.");
    EXPECT_GT(GuildData::Mine()->GetMember(mei)->LastLoginAt, ServerClock->Now() - Minutes(1));
    LogInAgain();
}

TEST_F(GuildPlay, ABlockIsDraggedOntoThePicture) {
    StartGrown();
    WaitUntilCalm();
    LeaveScreens();
    Row<Blueprint::GuildPuzzle>(2)->Picture = Row<Blueprint::GuildPuzzle>(3)->Picture; // with four red cells
    Tap(Thing(IdentifierType::PuzzleBoard));
    Choose("Puzzle Widget/Join");
    CheckScreen("the picture");
    Press("Puzzle Widget/Colors/View/Grid/3");
    WaitForText("65 coins and 13 experience a block (+30%)");
    Release();
    // Dragging only lays the block down. It waits there for its OK button and isn't sent yet.
    auto placeJoker = [&] {
        Drag("Puzzle Widget/Items/View/Grid/9", "Puzzle Widget/Board/Back");
        WaitUntilCalm();
    };
    // Only notifies the client; the puzzle kept by the service isn't changed. The player's own
    // blocks therefore still meet the service's old state.
    auto meiFills = [&](int cell) {
        service->ActAs(mei, mei, [&] {
            Rules::Notify(
                player, Rules::Make<Orvo::GuildPuzzleChangeBlockAdd>(/*GuildId=*/1,
                            DataManager::Instance().MyAvatar->GuildPuzzle->PuzzleNo, cell, mei, /*blocks=*/1));
        });
        Play(0.3f);
    };
    placeJoker();
    // Finds the block at each call, because the screen is closed and opened again during the test.
    auto block = [] {
        return WidgetManager::Instance().Get<PuzzleWidget>()->object->Find("Child/Block")->Get<PuzzleBlock>();
    };
    // First a notice about the same puzzle that doesn't touch the cell. It must leave the waiting
    // block alone, unlike the next one, which fills the cell beneath it.
    service->ActAs(mei, mei, [] {
        Rules::Notify(player, Rules::Make<Orvo::GuildPuzzleChangeMemberAdd>(
                                  /*GuildId=*/1, MyAvatar().GuildPuzzle->PuzzleNo, Rules::InfoOf(mei)));
    });
    Play(0.3f);
    EXPECT_TRUE(block()->IsShown()) << "Mei has only joined in";
    meiFills(block()->cell);
    EXPECT_FALSE(block()->IsShown()) << "somebody was faster: OK would take a cell that nobody chose";
    auto cells = PuzzleColors::Of(*Row<Blueprint::GuildPuzzle>(MyAvatar().GuildPuzzle->PuzzleRef));
    auto placeWrongColor = [&] { // in the cell after the one filled last
        // Item 0 fits the value 1, so it is wrong for the other values, and for 1 the next item is
        // taken. A cell with 3 gets item 0, a cell with 1 gets item 1.
        Drag(cells[size_t(block()->cell)] == 1 ? "Puzzle Widget/Items/View/Grid/1" : "Puzzle Widget/Items/View/Grid/0",
            "Puzzle Widget/Board/Back");
    };
    placeWrongColor();
    const auto herName = block()->object->Parent()->Find("PlacedBy");
    EXPECT_FALSE(herName->ActiveSelf()) << "it has made room for the block's buttons";
    EXPECT_LT(herName->Get<LayerPanel>()->depth, block()->Get<LayerPanel>()->depth) << "the next name lies below them";
    // The screen is closed before the service answers, and the warning must reach the player
    // anyway.
    service->Fail("GuildPuzzleBlockAddReq", Fault::Parse("late:2*1"));
    Tap("Puzzle Widget/Block/Buttons/OK");
    LeaveScreens();
    WaitUntil("the player reads that the colour is wrong",
        [] { return WidgetManager::Instance().lastWarningMessage == "Puzzle_Block_Fail"; });
    Tap(Thing(IdentifierType::PuzzleBoard));
    placeJoker();
    CheckScreen("a block waits");
    int coins = MyAvatar().Money->Coin();
    Choose("Puzzle Widget/Block/Buttons/OK");
    // The question appears only if the player doesn't own the block, so both cases are accepted.
    if (Spot(Labelled("Buy")).Object()) Choose(Labelled("Buy"));
    WaitUntilCalm();
    CheckScreen("placed");
    EXPECT_GT(MyAvatar().Money->Coin(), coins);

    const Spot wrong = "Puzzle Widget/Board/Fail";
    placeWrongColor();
    Choose("Puzzle Widget/Block/Buttons/OK");
    if (Spot(Labelled("Buy")).Object()) Choose(Labelled("Buy"));
    CheckScreen("a wrong colour");
    EXPECT_TRUE(wrong.Object());
    // The mark of the failure belongs to an empty cell, so it must vanish as soon as somebody else
    // fills it.
    meiFills(block()->cell);
    CheckScreen("Mei knew the right one");
    EXPECT_FALSE(wrong.Object());

    const int tries = MyAvatar().GuildPuzzleToken->TokenCount;
    service->Fail("AvatarGuildPuzzleTokenAddReq", Fault::Parse("late:5*1"));
    Tap("Puzzle Widget/Tokens/Add");
    // The second tap confirms the first. The pause keeps them apart, as two separate taps.
    Tap("Puzzle Widget/Tokens/Offer/Price", /*times=*/2, /*secondsApart=*/0.7f);
    Back();
    // Opening the screen again must not forget the open purchase. From 3 tries the player gets to
    // 4, and another tap on Add must not lead to 5.
    Tap(Thing(IdentifierType::PuzzleBoard));
    Tap("Puzzle Widget/Tokens/Add");
    EXPECT_EQ(MyAvatar().GuildPuzzleToken->TokenCount, tries + 1) << "the screen sells no more until the try arrives";
    LeaveScreens();
}

TEST_F(GuildPlay, AnExpelledMemberLosesTheGuildWhateverScreenIsOpen) {
    StartGrown([] {
        auto wishes = Rules::RequestsAndStorageOf(*Rules::JoinedOrAppliedGuildOf(mei)).GuildSupportList;
        // Three eggs are wanted and two have been given but not collected. Those two are at stake
        // when the player is sent away.
        Rules::Add(wishes, Rules::Make<Orvo::GuildSupport>(player, egg, /*want=*/3, /*stock=*/2));
    });
    WaitUntilCalm();
    LeaveScreens();
    // Kept here because the client's own number is 0 after the expulsion, and the return needs it.
    const int64_t guild = GuildData::Mine()->Id();
    auto sendAway = [&] { AsMember(mei, Rules::Make<Orvo::GuildKickReq>(guild, player)); };
    // Being sent away sets a time before which the player can't join again, so it is cleared
    // first. The request goes straight to the service, past the client, which is why a new login
    // has to load the guild.
    auto comeBack = [&] {
        RunOnService([&] { Rules::Me().GuildCanJoinAt = {}; });
        service->HandleRequestFrom(player, player, *Rules::Make<Orvo::GuildJoinReq>(guild));
        LogInAgain();
    };
    // Each round has another screen open when the notice arrives, because each of them shows guild
    // data that disappears under it.
    for (auto thing : {IdentifierType::GuildHouse, IdentifierType::GuildStorage, IdentifierType::PuzzleBoard,
             IdentifierType::GuildNotice}) {
        Tap(Thing(thing));
        WaitUntilCalm();
        sendAway();
        EXPECT_EQ(GuildData::Mine()->Id(), 0);
        LeaveScreens();
        // No errors may have been recorded while the open screen lost its guild.
        EXPECT_EQ(Faults(), Texts());
        // Looks at the latest mail and checks the kind of good, not the number.
        EXPECT_EQ(MyAvatar().MailBox->Items.back()->Stuff[0]->ItemRef, egg) << "the goods that weren't collected";
        comeBack();
        // Also proves that the join in comeBack succeeded, which isn't checked there; the next
        // round needs a member to expel.
        EXPECT_EQ(GuildData::Mine()->Id(), guild);
    }
}
}
