#pragma once
#include "world/landmarks/watchful_prop.h"

class TextMesh;

// The sign with the town's name at the station. It is blank until the tutorials are finished.
class TownNameSign final : public WatchfulProp {
public:
    static constexpr size_t lineBreakLimit = 16; // letters
    float boardWidth = 4;                        // a name with wide letters is made smaller to fit

    static std::string ApplyLineBreak(const std::string& text); // breaks long text into lines, which all end with '\n'
    static float LetterSizeFor(const std::string& lines);
    void UpdateTownName();
    void Start() override;

private:
    void Watch() override;
    void Refresh() override { UpdateTownName(); }

    Child<TextMesh> townName{"TownName"};
};
