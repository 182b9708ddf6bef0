#pragma once
#include "world/landmarks/watchful_prop.h"

class TextMesh;

// The town's name at its entrance. It is blank until the tutorials are over.
class TownNameSign final : public WatchfulProp {
public:
    static constexpr size_t lineBreakLimit = 16; // letters
    float boardWidth = 4;                        // a name of wide letters is made smaller, to fit it

    static std::string ApplyLineBreak(const std::string& text); // when it needs several lines, each ends with a break
    static float CharacterSizeOf(const std::string& lines);
    void UpdateTownName();
    void Start() override;

private:
    void Watch() override;
    void Refresh() override { UpdateTownName(); }

    Child<TextMesh> townName{"TownName"};
};
