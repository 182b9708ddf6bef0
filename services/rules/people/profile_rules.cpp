/*
 * Lets players change their name, greeting, preferences and picture, and look at the profiles of
 * others. Names and greetings are checked for length and decency before they are stored. A picture
 * is either the player's upload or a portrait chosen by their look, and one function sets both its
 * number and its address, so that these agree. Arrival runs the same function again for real
 * players.
 */
#include "engine/object/parse.h"
#include "protocol/achievement.h"
#include "protocol/avatar.h"
#include "protocol/constant.h"
#include "protocol/login.h"
#include "protocol/outfit.h"
#include "services/rules/guild/guild.h"
#include "services/rules/people/profiles.h"
#include "services/rules/people/refused_words.h"

namespace Rules {
RULE(AvatarNicknameChange) {
    constexpr int freeChanges = 2;
    auto& me = Me();
    int length = CountTextCharacters(req.NewNickname);
    bool fits = length >= Constant(Blueprint::ConstantType::NicknameLengthMin) &&
                length <= Constant(Blueprint::ConstantType::NicknameLengthMax);
    // Refuses spaces at either end and two in a row, so that names can't differ only by spaces
    // that are hard to see.
    bool isTidy = Trimmed(req.NewNickname) == req.NewNickname && req.NewNickname.find("  ") == std::string::npos;
    Need(fits && isTidy && IsDecent(req.NewNickname), NicknameResult::BadNickname);
    const bool keepsName = req.NewNickname == me.Nickname; // allowed when Wiz first asks for the name
    Need(keepsName || !IsNameTaken(req.NewNickname), NicknameResult::DuplicatedNickname);
    // The count is that of earlier changes: at 0 and 1 the change is free, from 2 on it costs
    // crystals. Confirming the present name is free but still raises the count below.
    if (!keepsName && me.NicknameChangeCount >= freeChanges)
        Pay(Money::Crystal, Constant(Blueprint::ConstantType::NicknameChangeCrystal));
    me.Nickname = req.NewNickname;
    Tell(Make<AvatarNicknameChangeCount>(++me.NicknameChangeCount));
}

RULE(AvatarGreetingChange) {
    Need(CountTextCharacters(req.NewGreeting) <= Constant(Blueprint::ConstantType::GreetingLengthMax) &&
             IsDecent(req.NewGreeting),
        AvatarResult::BadGreeting);
    Me().Greeting = req.NewGreeting;
}

// ---- profile pictures

static constexpr int OwnPicture = -1;

static int BrightnessOf(const Color& color) { return (color.R + color.G + color.B) / 3; } // from 0 to 255

// The order of the checks decides: for men, skin comes before hair, so a man with skin at 150 and
// hair at 200 gets the dark-skinned portrait, not the fair-haired one. If a colour has no row, its
// check is skipped.
static int PortraitNumberFor(const AvatarBag& me) { // returns the number of a portrait in art/portraits.py
    constexpr int brownHairedWoman = 1, brownHairedMan = 2, darkSkinnedMan = 3, darkHairedWoman = 4, fairHairedMan = 5;
    constexpr int darkHair = 75, fairHair = 160, darkSkin = 170;
    auto hair = Row<Blueprint::HairColor>(me.Outfit->HairColorRef);
    auto skin = Row<Blueprint::SkinColor>(me.Outfit->SkinColorRef);
    if (me.Gender == Blueprint::Gender::Female)
        return hair && BrightnessOf(*hair->ColorR) < darkHair ? darkHairedWoman : brownHairedWoman;
    if (skin && BrightnessOf(*skin->BaseColor) < darkSkin) return darkSkinnedMan;
    return hair && BrightnessOf(*hair->ColorR) > fairHair ? fairHairedMan : brownHairedMan;
}

void UseOwnPicture(bool on) {
    if (!FindStored<AvatarBag>(MyId())) return;
    auto& head = Me().Head;
    if (!head) head = Make<AvatarHead>();
    head->HeadImageId = on ? OwnPicture : PortraitNumberFor(Me());
    head->RemoteUrl = on ? UploadedPictureUrl(MyId()) : "";
}

// Keeps the kind of picture: an upload gets its current address, anything else, even no picture
// yet, becomes the portrait for the present look.
void RenewPicture() { UseOwnPicture(/*on=*/Me().Head && Me().Head->HeadImageId == OwnPicture); }

ON(Arrival) { // the address can change with each start of the service
    if (!IsSimulated(MyId())) RenewPicture();
}

RULE(AvatarPreferenceUpdate) {
    auto kept = Me().AvatarPreferenceList;
    for (auto& preference : req.AvatarPreferenceList) {
        // Removing the old entry first keeps one entry for each type that is sent. If a request
        // repeats a type, the last one wins.
        Remove(kept, Find(kept, &AvatarPreference::Type, preference->Type));
        Add(kept, preference);
    }
}

RULE(AvatarPreview) {
    ack.Preview = Need(PreviewOf(req.AvatarId), PreviewResult::BadAvatarId);
    FillInGuild(req.AvatarId, *ack.Preview);
}
}
