/*
 * Checks how DialogText::Parse breaks a text into pages and takes out its tags while noting where
 * they stood.
 */
#include "characters/dialogs/talk/dialog_text.h"
#include "game_test.h"

TEST(DialogTextTest, LinesAreGroupedIntoPages) {
    // An escaped break right before a real one counts once: the lines are a, b, c, an empty one
    // and d.
    EXPECT_EQ(DialogText::Parse("a\\nb\\n\nc\n\nd", 2).pages, (Texts{"a\nb\n", "c\n\n", "d\n"}));
}

TEST(DialogTextTest, TagsAreRemovedInAnyOrderAndOtherBracketsStay) {
    auto text = DialogText::Parse("[E;Smile]a[Eh][:M]b[:x][F:Joy,2][00FF00]c[A:Open", 3);
    EXPECT_EQ(text.pages, Texts{"a[Eh]b[00FF00]c[A:Open\n"});
    ASSERT_EQ(text.styles.size(), 1u);
    // Positions refer to the cleaned text: "a[Eh]" has five characters, so the style starts at 5
    // and Joy, after the b, at 6.
    EXPECT_EQ(text.styles[0].pos, 5u);
    EXPECT_EQ(text.styles[0].style, DialogText::Style::Monolog);
    ASSERT_EQ(text.tags.size(), 2u);
    EXPECT_TRUE(text.tags[0].listener);
    EXPECT_EQ(text.tags[1].name, "Joy");
    EXPECT_EQ(text.tags[1].pos, 6u);
}
