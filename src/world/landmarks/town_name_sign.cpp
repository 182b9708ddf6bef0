/*
 * Fits the town's name onto the board whenever Town->Name changes. UpdateTownName breaks the text
 * into lines where needed, picks a letter size from the number of letters and breaks, and shrinks
 * that size if the widest line would still be wider than boardWidth. The helpers work on UTF-8
 * text.
 */
#include "world/landmarks/town_name_sign.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "engine/render/flat/text_mesh.h"
#include "protocol/table.h"
#include "protocol/town.h"
#include "state/data_helper.h"
#include "state/data_manager.h"
#include "state/town/town_data.h"
#include "ui/states/manager/ui_manager.h"
#include "world/landmarks/field_props.h"
#include <algorithm>
#include <sstream>

COMPONENT(TownNameSign, WatchfulProp, (boardWidth))

static bool BeginsLetter(char byte) { return (byte & 0xC0) != 0x80; }

// Continuation bytes have the form 10xxxxxx and aren't counted, so a letter of three bytes counts
// as one.
static size_t CountLetters(std::string_view text) { return size_t(std::ranges::count_if(text, BeginsLetter)); }

static int ColumnsOfWidestLine(const std::string& lines) {
    // Starts at 1, so that an empty name doesn't lead to a division by zero in UpdateTownName.
    int widest = 1;
    std::istringstream in(lines);
    for (std::string line; std::getline(in, line);) widest = std::max(widest, StringUtil::GetFixedWidth(line));
    return widest;
}

void TownNameSign::Start() {
    WatchfulProp::Start();
    townName->object->position.y = 1.67f;
    SetFixedPropIdentity(*object, IdentifierType::TownSign);
}

void TownNameSign::Watch() { RefreshOn(DataManager::Instance().Town->Name); }

std::string TownNameSign::ApplyLineBreak(const std::string& text) {
    if (CountLetters(text) <= lineBreakLimit) return text;
    std::string lines;
    size_t letters = 0;
    for (char byte : text) {
        // A text of 40 letters is broken before the 17th and the 33rd, which gives lines of 16, 16
        // and 8. Breaks come only before a letter's first byte, so no letter is split.
        if (BeginsLetter(byte) && letters++ % lineBreakLimit == 0 && !lines.empty()) lines += '\n';
        lines += byte;
    }
    return lines + '\n';
}

float TownNameSign::LetterSizeFor(const std::string& lines) {
    constexpr float large = 0.16f, medium = 0.1f, small = 0.09f;
    constexpr size_t mostLargeLetters = 11;
    size_t firstBreak = lines.find('\n');
    // On a single line, 11 letters still get 0.16, but 12 get 0.1.
    if (firstBreak == lines.npos) return CountLetters(lines) > mostLargeLetters ? medium : large;
    bool fullLine = CountLetters(lines.substr(0, firstBreak)) >= lineBreakLimit;
    return fullLine || std::ranges::count(lines, '\n') > 1 ? small : medium;
}

void TownNameSign::UpdateTownName() {
    constexpr float unitOfSize = 0.075f; // size of a pixel of the text, for character size 1
    constexpr float columnOfFontSize = 0.56f;
    if (UIManager::Instance().HasTutorial()) return townName->text.clear();
    auto& town = *DataManager::Instance().Town;
    std::string lines = DataHelper::NameOfArea(town.TownRefID);
    if (!town.Name.Get().empty()) lines = ApplyLineBreak(lines); // default names stay on one line, even if long
    float pixelsWide = float(ColumnsOfWidestLine(lines) * townName->fontSize) * columnOfFontSize;
    // With 22 columns at font size 32, the line is 394 pixels wide. A board of width 4 then allows
    // 0.0101, which is less than the 0.012 for large letters, so the board's limit wins.
    townName->unit = std::min(LetterSizeFor(lines) * unitOfSize, boardWidth / pixelsWide);
    if (lines.ends_with('\n')) lines.pop_back(); // an empty line would push the others up
    townName->text = lines;
}
