// How all screens of the dwellers show one of them.
#pragma once
#include "engine/ui/controls.h"
#include "protocol/names.h"
#include "state/town/dweller_grades.h"

class CharacterAppearenceData;

// His portrait in the look of a grade, as in the pieces DwellerFace and DwellerCard. It is grey while he doesn't live in
// the town.
class DwellerView final : public Component {
public:
    void Show(DwellerGrades::Grade grade);

private:
    Child<TextureView> back{"Back"}, portrait{"Portrait"};
    Child<SpriteView> badge{"Grade"};
    Child<TextLabel> name{"Name", optional};
};

// The player's tickets for the next grade of a dweller, or for his invitation, as in the piece DwellerTickets.
class DwellerTicketView final : public Component {
public:
    void Show(int32_t groupID);

private:
    Child<TextureView> icon{"Icon"};
    Child<SlideBar> gauge{"Gauge"};
    Child<SpriteView> fill{"Gauge/Bar"};
    Child<TextLabel> rate{"Gauge/Rate"};
};

// His figure, which the finger turns, as in the piece DwellerFigure. A camera of its own draws it: so it comes when the
// screen stands, and goes with Clear. Only what is behind it is there from the beginning.
class DwellerLookView final : public Component {
public:
    void ShowBackground(DwellerGrades::Grade grade);
    void Show(DwellerGrades::Grade grade); // nothing happens when it is seen already
    void Clear();
    void Celebrate(); // he shows his new clothes
    void OnDrag(Vec2 pixels);

private:
    Child<TextureView> back{"Back"}, figure{"Figure"};
    DwellerGrades::Grade shown;
    Ref<CharacterAppearenceData> look;
};

namespace DwellerTexts {
std::string NameOf(const Blueprint::Dweller& grade);
std::string HopesOf(int32_t groupID);                 // whether he can move in, or rise
std::string BoostOf(const Blueprint::Dweller& grade); // what he adds while he works: +2.5%
}
