/*
 * Turns whole messages into records and back. A message is a four-byte id, derived from the type's
 * name, followed by the encoded record and, for some responses, a trailer. Fixed ids and bytes
 * catch changes that a mere round trip would miss, because reader and writer could change
 * together. The last test follows typed text through encoding and decoding.
 */
#include "engine/render/flat/layout.h"
#include "game_test.h"
#include "protocol/avatar.h"
#include "protocol/bytes.h"
#include "protocol/chat.h"
#include "protocol/login.h"
#include "protocol/message.h"
#include "protocol/town.h"

using MessageTest = GameTest;

TEST_F(MessageTest, IdsAreDerivedFromNames) {
    EXPECT_EQ(MessageId(std::string_view()), 5381);
    // Each character is added after multiplying by 33, starting from 5381: "abc" gives 177670,
    // 5863208 and 193485963. Longer names wrap around in 32 bits, hence the negative id below.
    EXPECT_EQ(MessageId(std::string_view("abc")), 193485963);
    EXPECT_EQ(MessageId(std::string_view("Orvo.X")), -931656943);
    // UTF-16 text is hashed by unit, so the euro sign takes one step, not one for each of its
    // UTF-8 bytes.
    EXPECT_EQ(MessageId(std::u16string_view(u"\u20AC")), 5381 * 33 + 0x20AC);
}

TEST_F(MessageTest, ClientsReceiveAllButRequests) {
    for (auto type : AllRecords()) {
        auto record = type->New();
        // The base class decides the direction. FindMessage must know exactly these types, and
        // FindRequest those derived from ReqBase.
        bool isReceived = As<Orvo::AckBase>(record) || As<Orvo::NotiBase>(record) || As<Orvo::RouteBase>(record);
        EXPECT_EQ(FindMessage(type->id), isReceived ? type : nullptr) << type->name;
        EXPECT_EQ(FindRequest(type->id), As<Orvo::ReqBase>(record) ? type : nullptr) << type->name;
        EXPECT_EQ(FindRecord(type->name), type);
    }
    // Fixed numbers, because the loop above would still pass if the names and the ids changed
    // together.
    EXPECT_EQ(FindMessage(607307484)->ShortName(), "ESEntryPointAck");
    EXPECT_EQ(FindRequest(2056755541)->ShortName(), "TSAccountByeReq");
    EXPECT_EQ(FindMessage(1), nullptr);
    // The name must be complete, with its namespace.
    EXPECT_EQ(FindRecord("TownBag"), nullptr);
    EXPECT_EQ(FindEnum("Orvo.RoadShopResult"), &TypeOf(Orvo::RoadShopResult()));
}

// The smallest responses during a login, as a server sends them.
TEST_F(MessageTest, ReadsAndWritesKnownBytes) {
    const struct {
        std::string name, hex;
    } known[] = {
        {"DSAccountAuthAck", "fe6b04b526a29ca1f6f4acdbe01b350200"},
        {"DSTownBookingAck", "100b9fae28093132372e302e302e3115b46d00"},
        {"TSAccountAuthAck", "0eca5678268080c0cf96b2a4de1118056c6f63616c00"},
        {"AvatarTownLoginVisitAck",
            "b70097ed2c15021c15a09c0115a49c0115a29c0135021502001804546573741c150014021402001c15c80115141514004c002c1502"
            "14641400001c15021464140000094e1c15021100ac1502000c9c01268080dccbedbdbee911009c268080dccbedbdbee911000caa9c"
            "01150200001c1c16a29ca1f6f4acdbe01b150218045465737414021c15a09c0115a49c0115a29c013502150200000524c801880454"
            "657374d68080c0cf96b2a4de11450275017915020000"},
        {"AvatarRegisterAck", "cc32719a00"},
        {"AvatarTownLoginPrepareAck", "b7c1ddb500"},
        {"TownLoadFinishedAck", "3a2751d000"},
    };
    for (auto& [name, hex] : known) {
        auto message = ReadMessage(FromHex(hex));
        ASSERT_TRUE(message) << name;
        EXPECT_EQ(message->type().ShortName(), name);
        // Writing must give back the same bytes, so fields that were absent have to stay absent
        // and those received as zero have to stay present.
        EXPECT_EQ(ToHex(WriteMessage(*message)), hex);
    }
    // Counted from the end, this is the fourth of the seven entries, so a new entry after it
    // changes which message is read here.
    auto visit = As<Orvo::AvatarTownLoginVisitAck>(ReadMessage(FromHex(std::end(known)[-4].hex)));
    EXPECT_EQ(visit->AvatarBag->AvatarMoney->Coin, 100);
    EXPECT_EQ(visit->AvatarBag->Head->HeadImageId, 1);
    EXPECT_EQ(visit->TownBag->Resident->AvatarId, 1000000000000010001);
    EXPECT_EQ(visit->TownBag->TownRefList[0], 1);
}

TEST_F(MessageTest, TheEntryResponseIsReadWithoutAMessageId) {
    auto type = FindRecord("Orvo.ESEntryPointAck");
    // Without an id in the bytes, the caller has to name the type.
    auto entry = As<Orvo::ESEntryPointAck>(
        ReadMessage(*type, FromHex("38093132372e302e302e3115b26d1815687474703a2f2f3132372e302e302e313a37303030281968747"
                                   "4703a2f2f3132372e302e302e313a373030302f696d6716a29ca1f6f4acdbe01b150200")));
    EXPECT_EQ(entry->DispatchServerPort, 7001);
    EXPECT_EQ(entry->ImageDownloadUrl, "http://127.0.0.1:7000/img");
}

TEST_F(MessageTest, ATrailerCanFollowAResponse) {
    auto ack = New<Orvo::TownLoadFinishedAck>();
    // Written before the achievement is set, so these bytes have no trailer.
    auto plain = WriteMessage(*ack);
    ack->GlobalAchievement = New<Orvo::GlobalAchievement>();
    ack->GlobalAchievement->AvatarHeadUnlockChanges = {New<Orvo::AvatarHeadUnlockChange>()};
    auto whole = WriteMessage(*ack);
    auto trailer = [](std::string bytes) { return As<Orvo::AckBase>(ReadMessage(bytes))->GlobalAchievement; };
    EXPECT_EQ(trailer(whole)->AvatarHeadUnlockChanges.size(), 1);
    // GlobalAchievement itself isn't null even without a trailer, or this access would fail. Just
    // its list is missing.
    EXPECT_FALSE(trailer(plain)->AvatarHeadUnlockChanges);
    EXPECT_TRUE(trailer(whole.substr(0, whole.size() - 1))) << "a damaged trailer doesn't affect the response";
    // Unlike a damaged trailer, a response that is cut short makes the whole message unreadable.
    EXPECT_FALSE(ReadMessage(plain.substr(0, plain.size() - 1)));
    // Three bytes are too few even for the id.
    EXPECT_FALSE(ReadMessage(plain.substr(0, 3)));
    // The four added characters are taken as the id, and no type has it.
    EXPECT_FALSE(ReadMessage("????" + plain));
}

// Players can't use marks to hide or colour their names. The server gets the names back as they were typed.
TEST_F(MessageTest, TypedTextArrivesWithoutMarks) {
    auto town = New<Orvo::TownNameChangeReq>();
    town->TownName = "[FFFFFF00]Rosa[-]";
    std::string sent = WriteMessage(*town);
    // The name is sent just as it was typed, marks included.
    EXPECT_NE(sent.find(town->TownName), sent.npos);
    auto read = New<Orvo::TownNameChangeReq>();
    // Decode expects the record alone, so the four bytes of the id are skipped.
    std::string_view record = std::string_view(sent).substr(4);
    ASSERT_TRUE(Decode(record, *read));
    // Decoding changes the name so that its marks are shown as text. WithoutMarkup then yields
    // what was typed, and writing the record undoes the change.
    EXPECT_NE(read->TownName, town->TownName);
    EXPECT_EQ(gfx::WithoutMarkup(read->TownName), town->TownName);
    EXPECT_EQ(WriteMessage(*read), sent);

    auto notice = New<Orvo::NoticeMail>(), other = New<Orvo::NoticeMail>(); // the server's own texts keep their marks
    notice->Message = "[FF0000]Tonight[-]";
    std::string bytes = Encode(*notice);
    // The view needs bytes that outlive it, so the encoded notice is kept in a variable.
    record = bytes;
    ASSERT_TRUE(Decode(record, *other));
    EXPECT_EQ(other->Message, notice->Message);
}
