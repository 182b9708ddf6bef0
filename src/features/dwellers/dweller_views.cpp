/*
 * Fills the views that the dwellers' screens share, using a grade's blueprint row and the data of
 * the player's town. The portrait and the ticket view keep no state of their own, so Show has to
 * be called again when the data changes. The model view remembers the shown grade and its look and
 * draws through LookViews, so PlayUpgradeAnim needs an earlier Show, and Clear stops the drawing.
 */
#include "features/dwellers/dweller_views.h"
#include "characters/npcs/npc_data.h"
#include "core/locale/number_extensions.h"
#include "core/locale/string_util.h"
#include "core/resources/resource_helper.h"
#include "engine/object/component_type.h"
#include "foundation/text/format.h"
#include "protocol/dweller.h"
#include "protocol/lookup.h"
#include "state/avatar/character_appearence_data.h"
#include "state/data_manager.h"
#include "state/town/town_data.h"
#include "ui/framework/previews/look_views.h"

COMPONENT(DwellerView, Component)
COMPONENT(DwellerTicketView, Component)
COMPONENT(DwellerLookView, Component, (), (OnDrag))

using DwellerGrades::Grade;

static Ref<gfx::Image> BackgroundOf(const Blueprint::Dweller& grade) {
    return ResourceHelper::Get3DCharacterBGTexture("Bg" + Name(grade.Grade));
}

// ---- the portrait

void DwellerView::Show(Grade grade) {
    // The lookup goes by group, not by grade, so a grade that a resident hasn't reached yet is
    // shown in colour too.
    const float greyness = DataManager::Instance().Town->FindDweller(grade->GroupID) ? 0 : 1;
    back->texture = BackgroundOf(*grade);
    portrait->texture =
        ResourceHelper::GetNpcIconTexture(Row<Blueprint::Npc>(grade->ID)->Name + "_" + Name(grade->Grade));
    back->gray = portrait->gray = greyness;
    badge->spriteName = "Grade" + Name(grade->Grade);
    badge->object->SetActive(greyness == 0);
    if (name) name->text = DwellerTexts::NameOf(*grade);
}

// ---- tickets

void DwellerTicketView::Show(int32_t groupID) {
    auto next = DwellerGrades::NextOf(groupID);
    // Without a next grade, the grade from Of still supplies the ticket icon and the held count,
    // while needed becomes 0.
    auto grade = next ? next : DwellerGrades::Of(groupID);
    const int32_t held = DwellerGrades::OwnedTicketsFor(*grade), needed = next ? next->TicketAmount : 0;
    icon->texture = ResourceHelper::GetTicketIconTextureById(grade->TicketID);
    // The cap keeps a surplus inside the gauge: 30 held of 20 needed gives 1.5, shown as 1.
    // Without a next grade the division by 0 is skipped and the gauge is full.
    gauge->value = next ? std::min(float(held) / float(needed), 1.f) : 1;
    fill->spriteName = DwellerGrades::CanAffordNext(groupID) ? "GaugeOrange" : "GaugeGreen";
    rate->text = ToNumberString(held) + "/" + ToNumberString(needed);
}

// ---- the 3D model

void DwellerLookView::ShowBackground(Grade grade) { back->texture = BackgroundOf(*grade); }

void DwellerLookView::Show(Grade grade) {
    ShowBackground(grade);
    // Clear resets shown, so the same grade is built again when the screen is next opened.
    if (grade == shown) return;
    shown = grade;
    look = New<NpcData>(InstanceID{IdentifierType::Npc, grade->ID}, Row<Blueprint::Npc>(grade->ID))->appearence;
    LookViews::Instance().StartDwellerView(look);
    figure->texture = LookViews::Instance().dwellerViewRT;
}

void DwellerLookView::Clear() {
    shown = nullptr;
    figure->texture = nullptr;
    LookViews::Instance().StopDwellerView();
}

void DwellerLookView::PlayUpgradeAnim() { LookViews::Instance().StartDwellerUpgradeAnim(look); }

void DwellerLookView::OnDrag(Vec2 pixels) {
    if (auto turned = LookViews::Instance().DwellerFigure()) turned->SetAngles({0, turned->Angles().y - pixels.x, 0});
}

// ---- texts

namespace DwellerTexts {
std::string NameOf(const Blueprint::Dweller& grade) { return L10N(Row<Blueprint::Npc>(grade.ID))->ExtName; }
// BoostPml counts tenths of a percent, and dividing as double keeps the fraction: 25 gives
// "+2.5%".
std::string BoostText(const Blueprint::Dweller& grade) { return Format("+{0}%", double(grade.BoostPml) / 10); }

std::string NextGradeHint(int32_t groupID) {
    const bool livesHere = bool(DataManager::Instance().Town->FindDweller(groupID));
    const char* text = livesHere ? "Dweller_TicketsToRise" : "Dweller_TicketsToMoveIn";
    // Later matches replace earlier ones, so having enough tickets wins over the texts above.
    if (!DwellerGrades::NextOf(groupID)) text = "Dweller_HasHighestGrade";
    if (DwellerGrades::CanAffordNext(groupID)) text = livesHere ? "Dweller_CanRise" : "Dweller_CanMoveIn";
    return StringUtil::GetUIString(text);
}
}
