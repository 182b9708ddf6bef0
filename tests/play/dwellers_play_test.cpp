// The dwellers: they move in, rise in grade, work, have missions and go on errands.
#include "characters/npcs/npc_manager.h"
#include "core/game/game_manager.h"
#include "engine/ui/ui_touches.h"
#include "jobs/session/scene_helper.h"
#include "play/audit.h"
#include "play/play_test.h"
#include "protocol/dweller.h"
#include "protocol/factory.h"
#include "protocol/farm.h"
#include "protocol/lookup.h"
#include "protocol/storage.h"
#include "protocol/town.h"
#include "requests/town/dweller_requests.h"
#include "services/rules/player.h"
#include "state/avatar/my_avatar_data.h"
#include "state/town/dweller_data.h"
#include "state/town/dweller_orders.h"
#include "state/town/town_data.h"
#include "ui/framework/items/t_item.h"
#include "world/cached_scene_objects.h"
#include "world/camera/camera_controller.h"
#include "world/effects/tip_icon_manager.h"
#include "world/landmarks/dweller_signs.h"
#include "world/scene/ground.h"

// Every kind of record goes in twice under the same label, once from the client's data and once
// from the service's. The fields must stay in the same order on both sides, so a value added to
// one call has to be added to its partner as well.
AUDIT(Dwellers) {
    auto& town = *DataManager::Instance().Town;
    // A town without a DwellerInfo on the service counts as having zero places, so the client has
    // to show zero as well.
    audit.Compare("places of work", town.DwellerActionCapacity,
        Rules::Town().DwellerInfo ? Rules::Town().DwellerInfo->DwellerActionCapacity : 0);
    for (auto& dweller : town.Dwellers)
        audit.AddClientValues("dweller", dweller->GroupID, dweller->DwellerRef->ID, dweller->ActionState);
    if (auto info = Rules::Town().DwellerInfo)
        for (auto& dweller : OrEmpty(info->DwellerList))
            audit.AddServiceValues("dweller", dweller->DwellerGroupRef, dweller->DwellerRef, dweller->ActionState);
    if (!DataManager::Instance().IsInMyTown()) return; // visitors don't receive the rest
    // Packs the remaining counts of a mission's boxes into one number, two decimal digits per box:
    // counts of 3, 0 and 6 become 3, then 300, then 30006. The order of the boxes matters too, so
    // swapped boxes give a different sum. The parameter is auto because the same lambda reads the
    // client's missions and the service's.
    auto left = [](auto& mission) {
        int sum = 0;
        for (auto& box : OrEmpty(mission->MissionBoxList)) sum = sum * 100 + box->RemainCount;
        return sum;
    };
    for (auto& mission : town.DwellerMissions)
        audit.AddClientValues(
            "dweller's mission", mission->MissionNo, mission->MissionRef, mission->State, left(mission));
    for (auto& mission : Rules::Town().DwellerMissionList)
        audit.AddServiceValues(
            "dweller's mission", mission->MissionNo, mission->MissionRef, mission->State, left(mission));
    // Only the number of rewards is compared, not which ones they are. The time of return has to
    // match to the tick.
    for (auto& errand : town.DwellerOrders)
        audit.AddClientValues("errand", errand->DwellerGroupRef, errand->RewardAt.ticks, errand->RewardList.size());
    for (auto& errand : Rules::Town().DwellerOrderList)
        audit.AddServiceValues("errand", errand->DwellerGroupRef, errand->RewardAt.ticks, errand->RewardList.size());
}

namespace {
// Two kinds of number identify a dweller here. The group (El, Bruno) stays the same for as long as
// she lives in the town, while the row (ElB, ElA) changes when she rises in grade. Dweller() takes
// a group; Figure(), CardOf() and MoveIn() take a row, so after a rise the old row no longer finds
// her figure or card.
class DwellersPlay : public PlayTest {
protected:
    // Plank is the item in the barn, Planks a reward that contains two of them. The two levels
    // appear again as literal numbers in the texts that the signpost test waits for, so they have
    // to be changed together.
    static constexpr int El = 1, Bruno = 2, ElB = 5000, ElA = 5001, BrunoB = 5010, ElTicket = 2000, BrunoTicket = 2001,
                         Honey = 20401, Plank = 21101, Planks = 111, InvitationLevel = 8, ErrandLevel = 12;

    static Spot Signpost() { return Thing(IdentifierType::CallDweller); }
    static Spot ErrandSignpost() { return Thing(IdentifierType::CallDwellerOrder); }
    // Reads the client's count, whereas Hold() sets the service's. A change made on the service
    // while the player is in the game therefore needs a new login before this is compared.
    static int Owned(TItemType type, int ref) { return TItem{type, ref}.OwnedCount(); }
    // Gives null while nobody of that group lives in the town, so tests assert it before they look
    // inside.
    static Ref<DwellerData> Dweller(int group) { return Data().Town->FindDweller(group); }
    static Ptr<NPC> Figure(int npc) { return NPCManager::Instance().GetNPC(npc); }

    // Adds a dweller straight to the service's list, without tickets and without looking at the
    // number of places or at who is already there. Several grades of one group can therefore live
    // side by side, and more can be working than the capacity of one would allow.
    static void MoveIn(int row, Orvo::DwellerActionState state = {}) { // on the service, before the player arrives
        // This has to be a reference: a DwellerInfo made on the next line must end up in the town
        // itself, not in a local copy.
        auto& info = Rules::MyTown().DwellerInfo;
        if (!info) info = Rules::Make<Orvo::DwellerInfo>(/*capacity=*/1);
        auto dweller = Rules::Make<Orvo::Dweller>(Row<Blueprint::Dweller>(row)->GroupID, row);
        dweller->ActionState = state;
        info->DwellerList.push_back(dweller);
    }
    static bool HasBird(Blueprint::TipIconType sign) { return TipIconManager::Instance().Tips.at(sign).Active.Get(); }
    // Sets the number of tickets to exactly count by gaining the difference. With 4 in stock,
    // Hold(ticket, 10) gains 6 and Hold(ticket, 0) gains -4, so the result doesn't depend on what
    // a new player starts with.
    static void Hold(int ticket, int count) {
        Rules::Gain(Rules::Stock::Ticket, ticket, count - Rules::OwnedCount(Rules::Stock::Ticket, ticket));
    }
    // Cards are named after the row, so El's card has another name once she has risen.
    static Spot CardOf(int npc) { return ("Dweller Widget/" + std::to_string(npc)).c_str(); }
    static Spot PlaceOfWork(int number) { return ("Dweller Widget/Places/0" + std::to_string(number)).c_str(); }
    void OpenTab(const char* name) { Choose(Labelled(name)); }
};

TEST_F(DwellersPlay, ADwellerMovesInWorksAndRisesInGrade) {
    // Ten tickets are exactly the price of inviting El, which is why none may be left afterwards.
    StartAtLevel(InvitationLevel, [] { Hold(ElTicket, 10); });
    EXPECT_TRUE(HasBird(Blueprint::TipIconType::CallDweller)) << "El can be invited";
    TeleportTo({-12, 0});
    WaitUntilCalm();
    CheckScreen("a bird sits on the signpost");
    Choose(Signpost());
    CheckScreen("who can move in");
    Choose(CardOf(ElB));
    CheckScreen("El's card");
    // The checks below read the result at once, so Choose has to return only when the response has
    // been dealt with. Where a test wants to act while a request is still pending, it sends that
    // request with Tap or Drag instead.
    Choose("Dweller Detail Widget/Invite");
    ASSERT_TRUE(Dweller(El));
    EXPECT_EQ(Owned(TItemType::Ticket, ElTicket), 0);
    CheckScreen("she has moved in");
    Choose("Dweller Detail Widget/Close");

    OpenTab("Work");
    CheckScreen("she can work");
    Drag("Dweller Widget/Waiting/0", PlaceOfWork(0));
    WaitUntilCalm();
    EXPECT_TRUE(Dweller(El)->IsAtWork());
    CheckScreen("she works");
    // Her missions count as news too, so this tab has to be opened before the bird can be expected
    // to leave the signpost.
    OpenTab("Missions");
    Choose("Dweller Widget/Close");
    EXPECT_FALSE(HasBird(Blueprint::TipIconType::CallDweller)) << "all news of her has been seen";
    ASSERT_TRUE(Figure(ElB)) << "she strolls through the town";
    Play(2);
    Vec3 lookedAt = GameManager->Scene->CameraController->GetLookAtPos();
    EXPECT_LT(Length(lookedAt - Figure(ElB)->object->WorldPosition()), 3);
    CheckScreen("the camera follows her");

    // The rise costs 15. The other 25 are there so that a second payment, caused by the repeated
    // taps below, could show in the count. The tickets are gained on the service only, and the new
    // login brings them to the client.
    RunOnService([] { Rules::Gain(Rules::Stock::Ticket, ElTicket, 15 + 25); });
    LogInAgain();
    WaitUntil("she is still working", [] { return bool(Figure(ElB)); });
    Tap(Figure(ElB)->object);
    Tap(ActionButtonID::Talk);
    WaitFor(UIState::Dialog);
    // The connection breaks in the middle of the dialog. She must not be left standing in her
    // talking state, and the Talk button has to be offered again after the reconnection.
    service->DropConnections();
    Play(2); // until a message appears
    Reconnect();
    WaitUntil("she strolls on after the interrupted talk", [] { return Figure(ElB) && Figure(ElB)->IsOnItsWay(); });
    Tap(Figure(ElB)->object);
    Play(1);
    CheckScreen("what she can be asked");
    EXPECT_TRUE(Spot(ActionButtonID::Talk).Object());
    Choose(ActionButtonID::DwellerInfo);
    // A dweller at work is first told to stop and only then rises, so a refused stop has to end
    // the whole attempt without a new grade. The "*1" limits the fault to one request, which lets
    // the second attempt below succeed.
    service->Fail("DwellerActionStopReq", Fault::Parse("BadTownPermit*1"));
    Tap("Dweller Detail Widget/Invite");
    WaitFor(UIState::Normal);
    EXPECT_EQ(Dweller(El)->DwellerRef->ID, ElB) << "a dweller who can't be stopped from working doesn't rise";
    // The refusal has closed her card, so the second attempt starts again from her figure.
    Tap(Figure(ElB)->object);
    Choose(ActionButtonID::DwellerInfo);
    // Three taps in quick succession may lead to one request only: 40 tickets less 15 leaves 25.
    Tap("Dweller Detail Widget/Invite", /*times=*/3, /*secondsApart=*/0.3f);
    WaitUntilCalm();
    EXPECT_EQ(Dweller(El)->DwellerRef->ID, ElA);
    EXPECT_EQ(Owned(TItemType::Ticket, ElTicket), 25) << "the player pays only for one grade";
    CheckScreen("she has risen");
    Choose("Dweller Detail Widget/Close");
    // Figures are found by row, so the rise takes away the one for ElB. None appears for ElA,
    // because she was told to stop working in order to rise and only working dwellers stroll
    // about.
    WaitUntil("her old character has gone", [] { return !Figure(ElB); });
    EXPECT_FALSE(Figure(ElA)) << "she rests";
}

TEST_F(DwellersPlay, EveryGradeOfADwellerHasAPlaceInTheMainAreaOnly) {
    constexpr int hills = 2;
    StartAtLevel(InvitationLevel, [] {
        // All rows of the table are put to work at once, since a dweller who rests has no figure
        // that could be looked for.
        for (auto [id, row] : Table<Blueprint::Dweller>()) MoveIn(id, Orvo::DwellerActionState::Running);
        Rules::MyTown().TownRefList.push_back(hills);
    });
    for (auto [id, row] : Table<Blueprint::Dweller>()) EXPECT_TRUE(Figure(id)) << id << " has no waypoint";
    SceneHelper::SwitchTown(hills, nullptr);
    // The client's town data changes to the new area during the switch. Looking for figures before
    // that could still find those of the main area.
    WaitUntil("the hills are loaded", [] { return Data().Town->TownRefID == hills; });
    WaitUntilCalm();
    for (auto [id, row] : Table<Blueprint::Dweller>()) EXPECT_FALSE(Figure(id)) << id << " is in both areas";
}

TEST_F(DwellersPlay, TheSignpostsOpenWithTheirLevels) {
    // One level below the first signpost's, so both are locked and a single start covers the two
    // messages.
    StartAtLevel(InvitationLevel - 1);
    Tap(Signpost());
    WaitForText("Opens at level 8");
    CheckScreen("locked");
    // The first message has to be gone before the second signpost is tapped.
    WaitUntilCalm();
    Tap(ErrandSignpost());
    WaitForText("Opens at level 12");
    WaitUntilCalm();
}

TEST_F(DwellersPlay, AFurnishedHouseLetsMoreDwellersWork) {
    // MoveIn() gives the town one place of work, which El takes, and the house's points allow a
    // second one to be opened. The 15 tickets are for her rise at the end of the test.
    StartAtLevel(InvitationLevel, [] {
        MoveIn(ElB, Orvo::DwellerActionState::Running);
        MoveIn(BrunoB);
        Hold(ElTicket, 15);
        Rules::MyTown().House->InteriorPoint = 60;
    });
    Choose(Thing(IdentifierType::OrderBoard));
    // The tooltip shows only while the finger is down, so everything about it is checked before
    // Release().
    Press("Board Order Widget/NPC/Button");
    Play(0.5f);
    WaitForText("+2%");
    CheckScreen("what El's work is worth");
    EXPECT_EQ(Spot("Board Order Widget/NPC/Tooltip/Grid").Object()->Children().size(), 1u) << "Bruno doesn't work";
    Release();
    Back(); // closes only the popup
    EXPECT_FALSE(IsTextShown("+2%"));
    Choose("Board Order Widget/Close");
    Choose(Signpost());
    OpenTab("Work");
    CheckScreen("one place can be opened");
    // Bruno is number 1 in this row even while El is at work, so the numbers stay with the
    // dwellers and don't move up when somebody leaves for a place.
    Drag("Dweller Widget/Waiting/1", PlaceOfWork(1));
    WaitUntilCalm();
    EXPECT_FALSE(Dweller(Bruno)->IsAtWork()) << "the place is not open yet";
    service->Fail("DwellerActionCapacityIncreaseReq", Fault::Parse("late:1"));
    Tap("Dweller Widget/Places/01/Unlockable/Icon"); // the icon is part of the button below it
    Tap(Labelled("Open"));
    WaitUntilCalm();
    EXPECT_EQ(Data().Town->DwellerActionCapacity, 2);

    service->Fail("DwellerActionRunReq", Fault::Parse("BadDwellerOrderState*1"));
    Drag("Dweller Widget/Waiting/1", PlaceOfWork(1));
    WaitForText("can't work");
    Drag("Dweller Widget/Waiting/1", PlaceOfWork(1));
    WaitUntilCalm();
    EXPECT_TRUE(Dweller(Bruno)->IsAtWork()) << "the refusal doesn't block the next try";
    Tap("Dweller Widget/Places/00/Owned");
    CheckScreen("what can be done about who works");
    Choose("Dweller Widget/ActionStop");
    EXPECT_FALSE(Dweller(El)->IsAtWork());

    // The response takes longer than the next few steps, so her icon can be picked up a second
    // time while the first request is under way. The finger stays down until the response is in,
    // to show that the place is filled even then.
    service->Fail("DwellerActionRunReq", Fault::Parse("late:3*1"));
    Drag("Dweller Widget/Waiting/0", PlaceOfWork(1));
    Press("Dweller Widget/Waiting/0"); // her icon is still there
    MoveFingerTo(PlaceOfWork(1));
    EXPECT_FALSE(Spot("Dweller Widget/Places/01/FaceTemp").Object()) << "nobody can be sent before the response";
    Play(3);
    EXPECT_TRUE(Spot("Dweller Widget/Places/01/Owned").Object()) << "she has the place although her icon is in hand";
    CheckScreen("she is back at work, and in hand");
    Release();

    // The stop is still pending when she is invited to rise. The rise has to wait for that stop
    // instead of failing or being lost, even though the screen was closed and opened again in
    // between.
    service->Fail("DwellerActionStopReq", Fault::Parse("late:3*1"));
    Tap("Dweller Widget/Places/01/Owned");
    Tap("Dweller Widget/ActionStop");
    Tap("Dweller Widget/Close");
    Tap(Signpost());
    Tap(CardOf(ElB));
    Choose("Dweller Detail Widget/Invite");
    EXPECT_EQ(Dweller(El)->DwellerRef->ID, ElA) << "she also rises if she has already been told to stop working";
    Choose("Dweller Detail Widget/Close");
    Choose("Dweller Widget/Close");
}

TEST_F(DwellersPlay, InvitationsAreExchanged) {
    StartAtLevel(InvitationLevel, [] {
        Hold(ElTicket, 11);
        Hold(BrunoTicket, 0);
    });
    Choose(Signpost());
    Choose(CardOf(BrunoB));
    Choose("Dweller Detail Widget/TicketButton");
    CheckScreen("where invitations come from");
    Choose("Dweller Detail Widget/Shop");
    CheckScreen("everybody's invitations");
    Choose("Multi Shop Widget/Close");
    Choose("Dweller Detail Widget/TicketButton");
    Choose("Dweller Detail Widget/Gacha");
    CheckScreen("the capsule machine brings some, too");
    LeaveScreens();
    Choose(Signpost());
    Choose(CardOf(ElB));
    Choose("Dweller Detail Widget/TicketButton");
    Choose("Dweller Ticket Change Widget/List/1");
    // Two of El's tickets buy one of Bruno's, so five taps use 10 of the 11 and the button must
    // then be out of reach. One step back leaves four, which cost 8 and leave El's count at 3.
    for (int times = 0; times < 5; ++times) Tap("Dweller Ticket Change Widget/Plus");
    EXPECT_NE(Spot("Dweller Ticket Change Widget/Plus").AimToTouch().obstacle, "")
        << "eleven of El's tickets buy only five others";
    Tap("Dweller Ticket Change Widget/Minus");
    CheckScreen("four of Bruno's");
    Choose("Dweller Ticket Change Widget/Exchange");
    EXPECT_EQ(Owned(TItemType::Ticket, BrunoTicket), 4);
    EXPECT_EQ(Owned(TItemType::Ticket, ElTicket), 11 - 2 * 4);
    EXPECT_EQ(Spot("Dweller Ticket Change Widget/Right/Count").Object()->Get<TextLabel>()->text, "")
        << "the count starts again at zero";
    // The 3 tickets left are enough for one more, so the client lets the request go out and the
    // refusal comes from the service.
    Tap("Dweller Ticket Change Widget/Plus");
    service->Fail("DwellerTicketExchangeReq", Fault::Parse("UnderflowTicket*1"));
    Tap("Dweller Ticket Change Widget/Exchange");
    WaitForText("You don't have enough for that.");
    WaitFor(UIState::Normal);
    WaitUntilCalm();
    EXPECT_FALSE(Spot("Dweller Detail Widget").Object()) << "a refusal also closes what was opened over the screen";
}

TEST_F(DwellersPlay, NeighboursHaveDwellersToo) {
    constexpr int64_t Mei = Rules::Neighbours[2];
    StartAtLevel(ErrandLevel);
    Visit(Mei);
    WaitUntil("a dweller strolls there", [] { return bool(Figure(ElB)); });
    TeleportTo({-12, 0});
    Tap(Signpost());
    // Gives a screen the time to open, as the state would still be normal right after the tap.
    Play(0.5f);
    EXPECT_EQ(State(), UIState::Normal) << "only the town's owner can use it";
    CheckScreen("in Mei's town");
    // The player has no dwellers in this test, so a figure found at home could only be left over
    // from the visit.
    Visit(player);
    EXPECT_FALSE(Figure(ElB));
}

TEST_F(DwellersPlay, AMissionTakesGoodsAndBringsClothes) {
    constexpr int Bread = 20120, Apple = 20201, Bow = 10404;
    StartAtLevel(InvitationLevel, [] {
        // Seven of each kind of goods that missions accept cover the six loaves wanted below.
        // Apples are left out so that one slot shows a shortage.
        Hold(ElTicket, 10);
        for (auto [id, row] : Table<Blueprint::Stuff>())
            if (row->DwellerMissionExp > 0 && id != Apple) Rules::GainEvenIfFull(id, 7);
    });
    Choose(Signpost());
    // The second round taps Invite again while the first invitation is still unanswered. The
    // tickets are enough for one invitation only.
    service->Fail("DwellerAddReq", Fault::Parse("late:4*1"));
    for (int impatient = 0; impatient < 2; ++impatient) {
        Tap(CardOf(ElB));
        Tap("Dweller Detail Widget/Invite");
        Tap("Dweller Detail Widget/Close");
    }
    WaitUntilCalm();
    OpenTab("Missions");
    CheckScreen("El's missions");
    Choose("Dweller Widget/Missions/0");
    CheckScreen("her first one");
    EXPECT_TRUE(Spot("Dweller Mission Widget/0/Slots/1/Enough").Object()) << "the player has bread";
    EXPECT_FALSE(Spot("Dweller Mission Widget/0/Slots/4/Enough").Object()) << "but no apples";
    Choose("Dweller Mission Widget/0/Slots/1");
    CheckScreen("six loaves are wanted");
    const int bread = Owned(TItemType::Stuff, Bread), exp = MyAvatar().Stat->Exp();
    service->Fail("DwellerMissionBoxSupplyReq", Fault::Parse("UnderflowStuff*1"));
    Tap("Dweller Supply Widget/5/Button");
    WaitForText("Please try again.");
    WaitUntilCalm();
    EXPECT_EQ(Owned(TItemType::Stuff, Bread), bread);
    // The buttons are named after the amount they give: five and then one make up the six loaves.
    // The refused attempt before must not have taken any.
    Choose("Dweller Supply Widget/5/Button");
    Choose("Dweller Supply Widget/1/Button");
    EXPECT_EQ(Owned(TItemType::Stuff, Bread), bread - 6);
    EXPECT_NE(MyAvatar().Stat->Exp(), exp);
    Choose("Dweller Supply Widget/Close");
    // Finishes the first mission on the service without supplying the other boxes. Both the count
    // and the state are set, and the client learns of it through the new login.
    RunOnService([] {
        for (auto& box : Rules::MyTown().DwellerMissionList[0]->MissionBoxList) {
            box->RemainCount = 0;
            box->BoxState = Orvo::MissionBoxState::Closed;
        }
    });
    Choose("Dweller Mission Widget/Close");
    Choose("Dweller Widget/Close");
    LogInAgain();
    Choose(Signpost());
    OpenTab("Missions");
    Choose("Dweller Widget/Missions/0");
    CheckScreen("the clothes wait");
    const int bows = Owned(TItemType::Equipment, Bow);
    service->Fail("DwellerMissionCloseReq", Fault::Parse("late:4*1"));
    // The reward is asked for twice before the first response arrives, with the screen closed and
    // opened again in between. Only one bow may come of it.
    for (int impatient = 0; impatient < 2; ++impatient) {
        Tap("Dweller Mission Widget/Collect");
        Tap("Dweller Mission Widget/Close");
        Tap("Dweller Widget/Missions/0");
    }
    WaitUntilCalm();
    EXPECT_EQ(Owned(TItemType::Equipment, Bow), bows + 1);
    WaitForText("All done! The next grade brings another mission.");
    Choose("Dweller Mission Widget/Close");
    Choose("Dweller Widget/Close");
}

TEST_F(DwellersPlay, AsksBeforeTheLastSeedsAreGivenAway) {
    constexpr int Corn = 20102;
    // Exactly five corn are left in the barn and nothing grows on the farms, so giving five away
    // would leave the player without seed. That is what brings up the question.
    StartAtLevel(InvitationLevel, [] {
        Hold(BrunoTicket, 10);
        Rules::Spend(Corn, Rules::OwnedCount(Rules::Stock::Stuff, Corn));
        Rules::GainEvenIfFull(Corn, 5);
        for (auto& farm : Rules::MyTown().FarmList) farm->CropRef = 0;
    });
    Choose(Signpost());
    Choose(CardOf(BrunoB));
    service->Fail("DwellerAddReq", Fault::Parse("late:1"));
    Tap("Dweller Detail Widget/Invite");
    Choose("Dweller Detail Widget/Close");
    ASSERT_TRUE(Dweller(Bruno)) << "the response came after her card had closed";
    OpenTab("Missions");
    Choose("Dweller Widget/Missions/0");
    Choose("Dweller Mission Widget/0/Slots/1");
    // The extra taps must neither give corn nor get past the question, so all five are still there
    // when it is checked.
    Tap("Dweller Supply Widget/5/Button", /*times=*/3);
    WaitUntilCalm();
    CheckScreen("the last of the corn");
    const Spot close = "Dweller Supply Widget/Close";
    const Vec2 edge = close.AimToTouch().pixel + Vec2{15, 15}; // beside the question, which covers the button's centre
    EXPECT_NE(UITouches->At(edge), close.Object()) << "the question's backdrop is in front";
    EXPECT_EQ(Owned(TItemType::Stuff, Corn), 5);
    Choose("Crop Seed Confirm Widget/Yes");
    EXPECT_EQ(Owned(TItemType::Stuff, Corn), 0);
    Choose("Dweller Supply Widget/Close");
    Choose("Dweller Mission Widget/Close");
    Choose("Dweller Widget/Close");
}

TEST_F(DwellersPlay, ADwellerGoesOnAnErrandAndBringsGoodsBack) {
    StartAtLevel(ErrandLevel, [] {
        MoveIn(ElA, Orvo::DwellerActionState::Running); // this grade has three places for goods
        Rules::GainEvenIfFull(Honey, 3);
        Rules::Earn(Rules::Crystal, 100);
    });
    TeleportTo({-12, -21});
    WaitUntilCalm();
    CheckScreen("the signpost for errands");
    Choose(ErrandSignpost());
    WaitForText("At work");
    CheckScreen("errands");
    Choose("Dweller Order Widget/5001/Order");
    // Goods count from 0 and cells from 1. Each round puts one jar of honey into the next cell
    // until the count of the three is down to zero.
    for (int place = 1; place <= 3; ++place)
        Drag("Dweller Order Supply Widget/Goods/0",
            ("Dweller Order Supply Widget/Cells/" + std::to_string(place)).c_str());
    WaitForText("Back in 1h 30m");
    // The label's text includes its colour code, so this also checks that an empty stock is shown
    // in that colour.
    EXPECT_EQ(Spot("Dweller Order Supply Widget/Goods/0/Count").Object()->Get<TextLabel>()->text, "[E0341F]0");
    CheckScreen("three jars of honey");
    // The first tap takes a jar back and the next one slides into its cell. The second tap must
    // not take that one as well, so two jars go along: one stays in stock, and the errand has two
    // rewards.
    Tap("Dweller Order Supply Widget/Cells/1", /*times=*/2); // the second jar moves up, and stays
    Tap("Dweller Order Supply Widget/Button");
    WaitForText("Stop working and set out?");
    // Setting out consists of two requests, the stop and then the errand. The screen is left while
    // the first is pending, and the second has to follow all the same.
    service->Fail("DwellerActionStopReq", Fault::Parse("late:2*1"));
    Tap(Labelled("Yes"));
    Play(0.5f);
    Back(); // without waiting for the response
    WaitUntilCalm();
    EXPECT_EQ(Owned(TItemType::Stuff, Honey), 1);
    ASSERT_TRUE(DwellerOrders::Of(El));
    EXPECT_EQ(DwellerOrders::Of(El)->RewardList.size(), 2u);
    EXPECT_FALSE(Dweller(El)->IsAtWork());
    Choose(ErrandSignpost());
    CheckScreen("she is out");

    const int crystals = MyAvatar().Money->Crystal();
    for (int askedTwice = 0; askedTwice < 2; ++askedTwice) Tap("Dweller Order Widget/Skip");
    WaitUntilCalm();
    EXPECT_LT(MyAvatar().Money->Crystal(), crystals);
    Choose("Dweller Order Widget/Close");
    // Replaces whatever she would have found with known rewards: two times Planks, with two planks
    // each, make the four that are expected below.
    RunOnService([] { Rules::MyTown().DwellerOrderList[0]->RewardList = {Planks, Planks}; });
    LogInAgain();
    EXPECT_TRUE(HasBird(Blueprint::TipIconType::CallDwellerOrder));
    const int planks = Owned(TItemType::Stuff, Plank);
    Choose(ErrandSignpost());
    Choose("Dweller Order Widget/5001/Order");
    CheckScreen("what she has found");
    Choose("Dweller Order Supply Widget/Button");
    EXPECT_EQ(Owned(TItemType::Stuff, Plank), planks + 4);
    EXPECT_FALSE(DwellerOrders::Of(El));
    Choose("Dweller Order Widget/Reward");
    CheckScreen("what can be found");
    Choose("Dweller Order Reward Widget/Close");
    WaitForText("Ready to go");
    NetworkHelper::SendDwellerActionRun(El, ElA); // the response reaches an open screen, as on a slow connection
    WaitForText("At work");
    Choose("Dweller Order Widget/5001/Order");
    Drag("Dweller Order Supply Widget/Goods/0", "Dweller Order Supply Widget/Cells/1");
    Tap("Dweller Order Supply Widget/Button");
    WaitForText("Stop working and set out?");
    // She stops while the question is still open. The answer "Yes" then has to send her out
    // although there is no work left to stop.
    NetworkHelper::SendDwellerActionStop(El);
    WaitUntil("she has stopped meanwhile", [] { return !Dweller(El)->IsAtWork(); });
    service->Fail("DwellerOrderSupplyReq", Fault::Parse("late:2*1"));
    Tap(Labelled("Yes"));
    Choose("Dweller Order Widget/5001/Order"); // until the response, her row still offers to send her out
    EXPECT_TRUE(DwellerOrders::Of(El));
    EXPECT_FALSE(Spot("Dweller Order Supply Widget").Object()) << "she isn't back yet";
    Choose("Dweller Order Widget/Close");
    EXPECT_FALSE(HasBird(Blueprint::TipIconType::CallDwellerOrder));
    // With a single jar she is back within the hour, whereas three jars took an hour and a half.
    SkipTime(Hours(1));
    Play(1);
    EXPECT_TRUE(HasBird(Blueprint::TipIconType::CallDwellerOrder)) << "she is back";
}

TEST_F(DwellersPlay, AnErrandsGoodsWaitIfTheBarnIsFull) {
    // El is already out and due back in 30 minutes, and planks fill up the room that is left in
    // the barn. Skipping 31 minutes is therefore just enough to bring the bird.
    StartAtLevel(ErrandLevel, [] {
        MoveIn(ElB);
        auto errand = Rules::Make<Orvo::DwellerOrder>(int(El), Rules::Now() + Minutes(30));
        errand->RewardList = {Planks};
        Rules::MyTown().DwellerOrderList.push_back(errand);
        Rules::GainEvenIfFull(Plank, Rules::Me().Barn->BarnCapacity - Rules::Me().Barn->TypeCount);
    });
    EXPECT_FALSE(HasBird(Blueprint::TipIconType::CallDwellerOrder));
    SkipTime(Minutes(31));
    Play(1);
    EXPECT_TRUE(HasBird(Blueprint::TipIconType::CallDwellerOrder)) << "she is back";
    Choose(ErrandSignpost());
    Choose("Dweller Order Widget/5000/Order");
    Choose("Dweller Order Supply Widget/Button");
    WaitForText("No Room in the Barn");
    CheckScreen("no room");
    LeaveScreens();
    // The errand has to stay in the list when the barn refuses its goods, otherwise they would be
    // lost.
    EXPECT_TRUE(DwellerOrders::Of(El));
}

TEST_F(DwellersPlay, AMarkerLeadsToTheSignpostWhenAnInvitationIsWon) {
    StartAtLevel(InvitationLevel);
    // The camera starts away from the signpost, so that finding it there at the end shows the
    // marker's button has moved it.
    BringCameraTo({0, 0, 30});
    // No invitation is won here: the marker is asked for directly, which covers the marker and its
    // button but not what leads to them.
    GameManager->Scene->GetGround()->callDweller->Get<CallDweller>()->UpdateActionMark();
    Play(1);
    CheckScreen("the marker");
    Choose("CallDweller Locator Widget/Button");
    EXPECT_LT(Length(GameManager->Scene->CameraController->GetLookAtPos() - *Signpost().PlaceInTown()), 3);
}
}

TEST_F(DwellersPlay, TappingANeighboursDwellerStartsATalk) {
    constexpr int32_t el = 5000;
    StartGrown();
    Visit(Rules::Neighbours[0]);
    // A dweller's figure is found in the scene by her row, as in Figure(), and not by her group.
    Tap(Thing(IdentifierType::Npc, el));
    WaitFor(UIState::Dialog);
    LeaveScreens();
    Visit(player);
}
