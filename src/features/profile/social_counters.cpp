/*
 * Shows how much of each supply is left, and explains the tapped one in a single tip that all
 * counters share. The table of kinds links each child object to its texts and its refill rule;
 * Show, OnClickCounter and SetHudtip all work from it. While a kind with a refill is explained, a
 * routine updates the time left and the counters every second.
 */
#include "features/profile/social_counters.h"
#include "core/game/server_clock.h"
#include "core/locale/number_extensions.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "state/data_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/screens/hud_tips.h"

COMPONENT(SocialCounters, Component, (), (OnClickCounter))

struct SocialCounters::Kind {
    const char* name; // the name of the child with the counter
    std::optional<RefillKind> refill;
    const char *title, *description, *full;
};

// A name must equal that of the child object, since it is used both to find the counter and to
// recognise a tap. Package has no refill: it shows a plain number, its tip has no countdown, and
// so its last text is empty.
const SocialCounters::Kind SocialCounters::kinds[] = {
    {"Water", RefillKind::Water, "HudWater_Title", "HudWater_Desc1", "HudWater_MaxCount"},
    {"Hand", RefillKind::SpecialtyHand, "HudSpecialty_Title", "HudSpecialty_Desc1", "HudSpecialty_MaxCount"},
    {"Feed", RefillKind::FishFeed, "HudFishFeed_Title", "HudFishFeed_Desc1", "HudFishFeed_MaxCount"},
    {"Package", std::nullopt, "HudParcel_Title", "HudParcel_Desc1", ""},
    {"Letter", RefillKind::Letter, "HudLetter_Title", "HudLetter_Desc1", "HudLetter_MaxCount"},
    {"TreeWater", RefillKind::TreeWater, "HudTreeWater_Title", "HudTreeWater_Desc1", "HudWater_MaxCount"},
    {"LemurGame", RefillKind::LemurGame, "HudLuckyLemur_Title", "HudLuckyLemur_Desc1", "HudLuckyLemur_MaxCount"},
};

// Kinds with a refill give the count and the maximum, such as "3/10". Without one, the number of
// package stamps is shown.
static std::string CountOf(std::optional<RefillKind> kind) {
    if (!kind)
        return ToNumberString(
            DataManager::Instance().MyAvatar->Ticket->FindItemByRefType(Blueprint::TicketType::PackageStamp));
    Refill refill = Refill::Of(*kind);
    return Format("{0}/{1}", refill.count, refill.max);
}

void SocialCounters::Show() {
    for (auto& kind : kinds) Find(std::string(kind.name) + "/Label")->Get<TextLabel>()->text = CountOf(kind.refill);
}

void SocialCounters::OnClickCounter(Ptr<SceneObject> counter) {
    if (UIManager::Instance().IsTutorialMode() || Screens::IsActiveHudTips()) return;
    // The exchange stores the new counter and yields the previous one. Tapping Water twice shows
    // and then hides the tip, and a third tap shows it again because the tip is inactive by then.
    // Tapping Hand while Water is explained moves the tip.
    if (std::exchange(explained, counter) == counter && tip->object->ActiveSelf()) return HideTip();
    for (auto& kind : kinds)
        if (counter->name == kind.name) return SetHudtip(kind);
}

// Shows the tip above its counter.
void SocialCounters::SetHudtip(const Kind& kind) {
    constexpr float gap = 50;
    auto counter = Find(kind.name);
    title->text = StringUtil::GetUIString(kind.title);
    description->text = StringUtil::GetUIString(
        kind.description, kind.refill ? std::to_string(Refill::MaxUsesPerTown(*kind.refill)) : "");
    tipIcon->spriteName = counter->Find("Icon")->Get<SpriteView>()->spriteName;
    interval->SetActive(kind.refill.has_value());
    refillButton->SetActive(kind.refill.has_value());
    // Half the tip's height is added because the tip is placed by its centre. A tip 200 high ends
    // up 150 above the counter's position, which leaves the gap of 50 below it.
    tip->object->position = counter->position + Vec3{0, gap + tip->size.y / 2, 0};
    tip->SetActive(true);

    // Ends the countdown of the previous counter, which would otherwise keep writing to the same
    // label. This has to happen before the return, so that it also applies to Package.
    StopAllRoutines();
    if (!kind.refill) return;
    Refill refill = Refill::Of(*kind.refill);
    interval->text = StringUtil::GetUIString(
        "HudSpecialty_Desc2", StringUtil::GetFullTimeSpanString(refill.coolTime), std::to_string(refill.max));
    StartRoutine(CountDownToRefill(*kind.refill, StringUtil::GetUIString(kind.full)));
}

// Runs until SetHudtip stops it or the component goes away; hiding the tip doesn't end it. The
// refill is read anew in each round, so use and refills show within about a second.
Routine SocialCounters::CountDownToRefill(RefillKind kind, std::string fullText) {
    while (true) {
        Refill refill = Refill::Of(kind);
        // A missing time counts as full, which also guarantees that `nextAt` has a value where it
        // is read below.
        bool isFull = refill.IsFull() || !refill.nextAt;
        refillButton->spriteName = isFull ? "Main_ContentBg_InBallo5Off" : "Main_ContentBg_InBallo5";
        timeLeft->text = isFull ? fullText : StringUtil::GetShortTimeSpanString(*refill.nextAt - ServerClock->Now());
        Show();
        YIELD(WaitForRealSeconds(1));
    }
}
