// Views of one dweller, shared by the dwellers' screens.
#pragma once
#include "engine/ui/controls.h"
#include "protocol/names.h"
#include "state/town/dweller_grades.h"

class CharacterAppearenceData;

// A dweller's portrait, which looks different for each grade. Its templates are the DwellerFace and DwellerCard pieces
// in assets/templates. It is grey unless the dweller lives in the town.
class DwellerView final : public Component {
public:
    void Show(DwellerGrades::Grade grade);

private:
    Child<TextureView> back{"Back"}, portrait{"Portrait"};
    Child<SpriteView> badge{"Grade"};
    Child<TextLabel> name{"Name", optional};
};

// The player's tickets for a dweller's next grade, or for inviting the dweller. Its template is DwellerTickets.
class DwellerTicketView final : public Component {
public:
    void Show(int32_t groupID);

private:
    Child<TextureView> icon{"Icon"};
    Child<SlideBar> gauge{"Gauge"};
    Child<SpriteView> fill{"Gauge/Bar"};
    Child<TextLabel> rate{"Gauge/Rate"};
};

// A dweller's 3D model, which the player can turn with a finger. Its template is the DwellerFigure piece. A separate
// camera draws the model, so call Show once the screen has opened, and Clear when it closes. ShowBackground can be
// called before that.
class DwellerLookView final : public Component {
public:
    void ShowBackground(DwellerGrades::Grade grade);
    void Show(DwellerGrades::Grade grade); // does nothing if this grade is already shown
    void Clear();
    void PlayUpgradeAnim(); // makes the dweller show their new clothes
    void OnDrag(Vec2 pixels);

private:
    Child<TextureView> back{"Back"}, figure{"Figure"};
    DwellerGrades::Grade shown;
    Ref<CharacterAppearenceData> look;
};

namespace DwellerTexts {
std::string NameOf(const Blueprint::Dweller& grade);
std::string NextGradeHint(int32_t groupID);             // says whether the dweller can move in, or get the next grade
std::string BoostText(const Blueprint::Dweller& grade); // the bonus while the dweller is working, such as "+2.5%"
}
