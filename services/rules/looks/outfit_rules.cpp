// What players wear and how they look, their bags and their cabinet.
#include "protocol/avatar.h"
#include "protocol/outfit.h"
#include "services/rules/avatar/collections.h"
#include "services/rules/people/profiles.h"
#include "services/rules/player.h"

namespace Rules {
using Blueprint::Socket;

// ---- dressing

static int32_t& WornAt(Socket socket) {
    // Returns a reference into the outfit, so callers can both read and replace what is worn. Hair
    // and face have sockets too, but are refused here.
    auto& outfit = *Me().Outfit;
    Need(socket == Socket::Body || socket == Socket::HeadAcc || socket == Socket::BodyAcc, OutfitResult::BadItemRef);
    return socket == Socket::Body ? outfit.BodyRef : socket == Socket::HeadAcc ? outfit.HeadAccRef : outfit.BodyAccRef;
}

// Reads the gender at the moment of the call, so a change of gender must be stored before a new
// look is checked.
static bool FitsOwnGender(const Blueprint::Equipment& piece) {
    return piece.Gender == Blueprint::Gender::Both || piece.Gender == Me().Gender;
}

// Players own the clothes that they wear, even those that they first arrived in.
static void EnsureWornClothesAreOwned() {
    auto worn = Row<Blueprint::Equipment>(Me().Outfit->BodyRef);
    // The count makes this repeatable: a player who already owns the piece gains no second one on
    // later arrivals.
    if (worn && worn->Socket == Socket::Body && OwnedCount(Stock::Equipment, worn->ID) == 0)
        Gain(Stock::Equipment, worn->ID, 1);
}

ON(Arrival) { EnsureWornClothesAreOwned(); }

// Allows clothes of the other gender, so that players who change theirs can still wear what they own.
RULE(OutfitAdd) {
    auto piece = Need(Row<Blueprint::Equipment>(req.EquipmentRef), OutfitResult::BadItemRef);
    WornAt(piece->Socket) = piece->ID;
    Need(OwnedCount(Stock::Equipment, piece->ID) > 0, OutfitResult::BadItemRef);
    TellTown(From<OutfitChangeBasic>(Me().Outfit));
}

RULE(OutfitRemove) {
    // The body socket can't be emptied, only given another piece. For the other two, 0 means that
    // nothing is worn.
    Need(req.Socket != Socket::Body, OutfitResult::BadItemRef);
    WornAt(req.Socket) = 0;
    TellTown(From<OutfitChangeBasic>(Me().Outfit));
}

// ---- hair and face

template<class Req> static void SetHairAndFace(const Req& req) {
    // Both rows are checked for existence and socket before their gender is read. The gender is
    // compared with the stored one, not with any in the request.
    auto hair = Row<Blueprint::Equipment>(req.HairRef), face = Row<Blueprint::Equipment>(req.FaceRef);
    Need(hair && hair->Socket == Socket::Hair, OutfitResult::BadHairRef);
    Need(face && face->Socket == Socket::Face, OutfitResult::BadFaceRef);
    Need(FitsOwnGender(*hair), OutfitResult::BadHairGender);
    Need(FitsOwnGender(*face), OutfitResult::BadFaceGender);
    auto& outfit = *Me().Outfit;
    outfit.HairRef = hair->ID;
    outfit.FaceRef = face->ID;
    outfit.HairColorRef = Need(Row<Blueprint::HairColor>(req.HairColorRef), OutfitResult::BadHairColorRef)->ID;
    outfit.SkinColorRef = Need(Row<Blueprint::SkinColor>(req.SkinColorRef), OutfitResult::BadSkinColorRef)->ID;
    RenewPicture();
}

// A style is paid for once, but a colour each time. The player keeps the style worn until now, even if it was never
// paid for, like the one that they first arrived in.
static void PayForStyle(int32_t before, int32_t after, List<int32_t> newBought) {
    // Keeping the same style costs nothing and records nothing, even if it was never bought.
    if (after == before) return;
    auto isBought = [](int32_t style) { return std::ranges::count(Me().OutfitBeautyBoughtList, style) > 0; };
    if (!isBought(after)) {
        auto style = Row<Blueprint::Equipment>(after);
        NeedLevel(style->LevLimit);
        Pay(Heart, style->DisplayShopHeart);
        Pay(Crystal, style->DisplayShopCrystal);
    }
    // Records both styles. If a player changes from 10000 to 10005 and has bought neither, they
    // pay for 10005 but both are listed, so a later return to 10000 is free.
    for (int32_t style : {before, after}) {
        if (isBought(style)) continue;
        Me().OutfitBeautyBoughtList.push_back(style);
        newBought.push_back(style);
    }
}

// Needs an `after` that SetHairAndFace has accepted, because its row is used without a check.
template<class R> static void PayForColor(int32_t before, int32_t after) {
    if (after == before) return;
    Pay(Heart, Row<R>(after)->PriceHeart);
    Pay(Crystal, Row<R>(after)->PriceCrystal);
}

RULE(OutfitBeautyReplace) {
    // Must be taken before SetHairAndFace overwrites the outfit, since the payments compare the
    // old look with the requested one. SetHairAndFace in turn comes before the payments, which
    // rely on valid rows.
    auto before = From<OutfitChangeBeauty>(Me().Outfit);
    SetHairAndFace(req);
    PayForStyle(before->HairRef, req.HairRef, ack.NewBoughtList);
    PayForStyle(before->FaceRef, req.FaceRef, ack.NewBoughtList);
    PayForColor<Blueprint::HairColor>(before->HairColorRef, req.HairColorRef);
    PayForColor<Blueprint::SkinColor>(before->SkinColorRef, req.SkinColorRef);
    TellTown(From<OutfitChangeBeauty>(Me().Outfit));
}

template<class Req> static void ChangeGenderAndLook(const Req& req) {
    // Set first, because SetHairAndFace checks hair and face against the stored gender. The
    // clothes stay on, even if they are for the other gender.
    Me().Gender = req.Gender;
    SetHairAndFace(req);
    TellTown(Make<OutfitChangeOrigin>(req.HairRef, req.HairColorRef, req.FaceRef, req.SkinColorRef, req.Gender));
    TellTown(From<OutfitChangeBeauty>(Me().Outfit)); // other players' clients apply only this until the next arrival
}

RULE(OutfitOriginReplace) {
    // The first change of origin is free, and the flag makes every later one go through
    // OutfitOriginReplaceReq2. Neither request charges for the styles or adds them to the bought
    // list.
    Need(!Me().OutfitOriginReplaced, OutfitResult::AlreadyOutfitReplaced);
    ChangeGenderAndLook(req);
    ack.OutfitOriginReplaced = Me().OutfitOriginReplaced = true;
}

RULE_OF(OutfitOriginReplaceReq2, OutfitOriginReplaceAck2) {
    Need(Me().OutfitOriginReplaced, OutfitResult::RemainFreeOutfitReplace);
    Pay(Crystal, Constant(Blueprint::ConstantType::OutfitOriginReplaceCostCrystal));
    ChangeGenderAndLook(req);
}

// ---- bags and the cabinet

static void ChangeCabinetCount(int32_t equipmentRef, int delta) {
    auto cabinet = Me().ClothCabinetItemList;
    auto item = Find(cabinet, &ClothCabinetItem::EquipmentRef, equipmentRef);
    // A piece that isn't in the cabinet yet starts as a new item. Taking out one that isn't there
    // brings the count below zero and is refused below.
    if (!item) item = Add(cabinet, Make<ClothCabinetItem>(equipmentRef));
    item->ItemCount = int16_t(item->ItemCount + delta);
    Need(item->ItemCount >= 0, ClothCabinetResult::UnderflowCabinetItem);
    if (item->ItemCount == 0) Remove(cabinet, item);
    // The item may have left the list by now, but is still held here, so the client is told of the
    // count 0.
    Tell(Make<ClothCabinetChangeItemCount>(equipmentRef, item->ItemCount, delta));
}

RULE(ClothCabinetItemAdd) {
    auto piece = Need(Row<Blueprint::Equipment>(req.EquipmentRef), ClothCabinetResult::BadEquipmentRef);
    Spend(Stock::Equipment, piece->ID, 1);
    // Counts what is left after the Spend. With one piece, worn, 0 are left and the request is
    // refused; with two, 1 is left to wear and the other can go into the cabinet.
    Need(WornAt(piece->Socket) != piece->ID || OwnedCount(Stock::Equipment, piece->ID) > 0,
        ClothCabinetResult::EquippedItem);
    ChangeCabinetCount(piece->ID, 1);
}

RULE(ClothCabinetItemRemove) {
    // Comes before the Gain, so that a piece that the cabinet lacks is refused and not handed out.
    ChangeCabinetCount(req.EquipmentRef, -1);
    Gain(Stock::Equipment, req.EquipmentRef, 1);
}

RULE(ClothBagCapacityExpand) {
    auto bag = Need(Find(Me().ClothBagList, &ClothBag::ClothBagType, req.ClothBagType), ClothBagResult::BadClothBag);
    auto next = Row<Blueprint::ClothBag>(req.ClothBagRef);
    Need(next && next->Type == req.ClothBagType, ClothBagResult::BadNextClothBagRef);
    // Bags grow one grade at a time: from grade 2, only a row of the same type with grade 3 is
    // accepted.
    Need(next->Grade == Row<Blueprint::ClothBag>(bag->ClothBagRef)->Grade + 1, ClothBagResult::BadClothBagGrade);
    Pay(Crystal, next->CostCrystal);
    bag->ClothBagRef = next->ID;
    Tell(Make<ClothBagChangeCapacity>(next->Type, next->ID));
}

// ---- the grown town

static bool IsInFirstSet(int32_t equipmentRef) {
    auto pieces = PiecesOf(*Row<Blueprint::ClothCollection>(1));
    return std::ranges::count(pieces, equipmentRef) > 0;
}

// The player owns two thirds of the clothes, but the whole first set.
static bool IsOwnedWhenGrown(const Blueprint::Equipment& piece) {
    constexpr int LeftToBuy = 3;
    bool hasBag = piece.Socket == Socket::Body || piece.Socket == Socket::HeadAcc || piece.Socket == Socket::BodyAcc;
    // Leaves out hair and faces, which have no place in a bag, and the worn body piece, which
    // EnsureWornClothesAreOwned provides.
    if (!hasBag || !FitsOwnGender(piece) || piece.LevLimit > MyLevel() || piece.ID == Me().Outfit->BodyRef)
        return false;
    // Every third ID is left to buy: 10003 % 3 is 0 and 10004 % 3 is 2, so both are owned, but
    // 10005 % 3 is 0 and 10006 % 3 is 1, so 10006 is not, unless it belongs to the first set.
    return piece.ID % LeftToBuy != 1 || IsInFirstSet(piece.ID);
}

ON(GrownPlayer) {
    // The player's list must already hold a bag of each type in the table, since the found bag is
    // used directly.
    for (auto [id, bag] : Table<Blueprint::ClothBag>()) // of each type, the last row is the largest bag
        Find(Me().ClothBagList, &ClothBag::ClothBagType, bag->Type)->ClothBagRef = id;
    for (auto [id, piece] : Table<Blueprint::Equipment>())
        if (IsOwnedWhenGrown(*piece)) Gain(Stock::Equipment, id, 1);
}
}
