/*
 * Checks how TAlign lines up elements along one axis and reacts when they change. A layout is read
 * from the positions of the children, which depend on each element's size, pivot and paddings.
 * Nested layouts pass their width on to the outer one.
 */
#include "ui/block_test.h"
#include "ui/framework/labels/t_localized_string.h"
#include "ui/framework/layout/t_align.h"

namespace {
using AlignTest = BlockTest;

TEST_F(AlignTest, ElementsArePlacedSideBySideWithTheirPaddings) {
    // The elements are 20 and 40 wide, with 2 + 10 + 3 between them: 75 in all.
    const std::tuple<const char*, Vec2, Vec2> cases[] = {
        {"Left", {110, 0}, {135, 0}},
        {"Center", {72.5f, 0}, {97.5f, 0}},
        {"Right", {35, 0}, {60, 0}},
        {"Top", {0, 190}, {0, 145}},
        {"Middle", {0, 227.5f}, {0, 182.5f}},
        {"Bottom", {0, 265}, {0, 220}},
        {"None", {0, 0}, {0, 0}},
    };
    for (auto [alignment, first, second] : cases) {
        auto run = Place(std::string("Run @TAlign spacing=10 offset=100,200 alignment=") + alignment +
                         R"( elements=[./A,1,2],[./Empty],[./Off],[./B,3,4]
  A      @Element size=20,20
  Empty
  Off    off @Element size=99,99
  B      @Element size=40,40 pivot=Left)");
        EXPECT_EQ(PointOf(run->Find("A")), first) << alignment;
        EXPECT_EQ(PointOf(run->Find("B")), second) << alignment;
    }
}

TEST_F(AlignTest, FollowsItsElementsAndReportsOnlyRealChanges) {
    auto run = Place(R"(Run @TAlign alignment=Left
  Inner   @TAlign alignment=Center
    Icon  @Element size=30,30
    Word  @TextLabel size=500,30 @TLocalizedString
  Last    @Element size=10,10 pivot=Left)");
    auto align = run->Get<TAlign>();
    int changes = 0;
    align->OnDimensionChangedAsObservable().Subscribe(run, [&](Unit) { ++changes; });
    // Word has no text yet and counts as 0 wide despite its size of 500, which leaves the 30 of
    // the icon.
    EXPECT_EQ(PointOf(run->Find("Last")).x, 30);
    align->SetDirty();
    RunFrames(2);
    EXPECT_EQ(changes, 0);

    auto word = run->GetInChildren<TLocalizedString>();
    word->stringID = "Coin";
    word->UpdateString();
    // Both changes fall between two frames and must lead to a single report.
    run->Find("Inner/Icon")->SetActive(false);
    RunFrames(2);
    EXPECT_FLOAT_EQ(PointOf(run->Find("Last")).x, word->Get<TextLabel>()->TextSize().x);
    EXPECT_EQ(changes, 1);

    run->Find("Inner/Icon")->SetActive(true);
    RunFrames(2);
    EXPECT_FLOAT_EQ(PointOf(run->Find("Last")).x, 30 + word->Get<TextLabel>()->TextSize().x);

    // Last now comes first and starts at 0, without waiting for a frame.
    align->Reverse();
    EXPECT_EQ(PointOf(run->Find("Last")).x, 0);
}
}
