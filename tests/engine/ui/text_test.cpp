/*
 * Checks how text is broken into lines, marked up and typed. The first tests set the fields of a
 * label and read its layout at once, without running a frame: lines, glyphs, marks and sizes. The
 * input tests send keys and touches to a field, run frames, and compare its value with the text in
 * its label. The two can differ, since the label may show a hint, dots or just a part of the
 * value.
 */
#include "engine/object/text_marks.h"
#include "engine/render/flat/canvas.h"
#include "engine/render/screen.h"
#include "engine/ui/text_input.h"
#include "engine/ui/ui_fixture.h"
#include "engine/ui/ui_root.h"
#include <cctype>

namespace {
struct TextTest : UITest {
    Ptr<TextLabel> label;

    TextTest() { label = SceneObject::Create("label")->Add<TextLabel>(); }

    // A line is a range of glyphs, without the marks and without the space at which the text was
    // broken, so lines can be compared as plain strings.
    Texts Lines() {
        Texts lines;
        auto& layout = label->CurrentLayout();
        for (auto& l : layout.lines) {
            std::u32string line;
            for (size_t i = l.first; i < l.first + l.count; ++i) line += layout.glyphs[i].character;
            lines.push_back(gfx::Utf8(line));
        }
        return lines;
    }
};

TEST_F(TextTest, WrapsAtWords) {
    label->size = {150, 0, 0};
    label->fit = TextLabel::Fit::Height;
    label->align = TextLabel::Align::Left;
    label->text = "one two three four five";
    EXPECT_EQ(Lines(), (Texts{"one two", "three four", "five"}));
    // The height was set to 0; with Fit::Height it follows from the text.
    EXPECT_EQ(label->Size().y, label->TextSize().y);
    label->text = "今天天气很好，我们去钓鱼。";
    // Six letters would fit, as eleven fit into 268 units further down, but 好 moves to the second
    // line to stay with its comma.
    EXPECT_EQ(Lines(), (Texts{"今天天气很", "好，我们去", "钓鱼。"})) << "no line begins with a comma";
    label->maxLines = 2;
    EXPECT_EQ(Lines().size(), 2u);
    label->text = "a\n\nb";
    // 0 means no limit, and the empty line between two breaks counts as a line.
    label->maxLines = 0;
    EXPECT_EQ(Lines(), (Texts{"a", "", "b"}));
}

TEST_F(TextTest, CentredLinesHaveSimilarLengthsAndPreferToEndWithAClause) {
    label->size = {200, 0, 0};
    label->fit = TextLabel::Fit::Height;
    // Left-aligned lines are filled as far as they go, so the last may be short, while centred
    // ones are balanced. The Chinese text breaks after its comma either way, although one more
    // letter would fit; that break would tear 我们 apart.
    for (auto [align, english, chinese] :
        {std::tuple(TextLabel::Align::Left, Texts{"Bring your best", "goods, and", "come!"},
             Texts{"今天天气很好，", "我们去钓鱼。"}),
            {TextLabel::Align::Center, {"Bring your", "best goods,", "and come!"},
                {"今天天气很好，", "我们去钓鱼。"}}}) {
        label->align = align;
        label->text = "Bring your best goods, and come!";
        EXPECT_EQ(Lines(), english);
        label->text = "今天天气很好，我们去钓鱼。";
        EXPECT_EQ(Lines(), chinese);
    }
    // The label is still centred from the last round of the loop. Balanced lines would have 9 and
    // 10 letters, but the break after the question mark wins with 8 and 11.
    label->size.x = 300;
    label->text = "要放生这条鱼吗？放了它，就少一份收入。";
    EXPECT_EQ(Lines(), (Texts{"要放生这条鱼吗？", "放了它，就少一份收入。"}));
}

TEST_F(TextTest, ChineseWordsStayWhole) {
    label->size = {268, 0, 0};
    label->fit = TextLabel::Fit::Height;
    label->align = TextLabel::Align::Left;
    label->text = "今天天气真好啊我们去钓鱼";
    // Eleven of the twelve letters fit, as the plain text below shows. That would leave 鱼 alone,
    // so 钓 goes down with it.
    EXPECT_EQ(Lines(), (Texts{"今天天气真好啊我们去", "钓鱼"})) << "in the last line of left-aligned text";
    label->plain = true;
    EXPECT_EQ(Lines(), (Texts{"今天天气真好啊我们去钓", "鱼"})) << "unless it is being typed";
    label->plain = false;
    label->align = TextLabel::Align::Center;
    label->size.x = 160;
    label->text = "大家准备好了没有";
    EXPECT_EQ(Lines(), (Texts{"大家准备", "好了没有"}));
}

TEST_F(TextTest, ChineseLinesNeitherEndWithANumberNorBeginWithASpace) {
    label->fit = TextLabel::Fit::Height;
    // Thirty widths from 100 to 390 move the breaks through both texts, since a rule may hold at
    // one width and fail at the next. isdigit() needs the cast because the bytes of Chinese
    // letters can be negative as char.
    for (auto align : {TextLabel::Align::Left, TextLabel::Align::Center})
        for (auto text : {"每3张邀请函可换12张其他居民的邀请函", "正在检查数据 罗莎 正在喂动物 正在叫醒邻居"})
            for (float width = 100; width < 400; width += 10) {
                label->align = align;
                label->text = text;
                label->size = {width, 0, 0};
                for (auto& line : Lines())
                    EXPECT_FALSE(line.starts_with(" ") || std::isdigit(uint8_t(line.back()))) << width << ": " << line;
            }
    label->align = TextLabel::Align::Center;
    label->size.x = 200;
    label->text = "罗莎和Ben送给你一个面包";
    EXPECT_EQ(Lines(), (Texts{"罗莎和Ben送给", "你一个面包"})) << "a break after a name isn't preferred";
}

TEST_F(TextTest, QuotesAndDotsAreAsWideAsTheChineseLettersBesideThem) {
    auto widthOf = [&](std::string text) {
        label->text = text;
        return label->TextSize().x;
    };
    // Quotes and dots are four characters here, and with the one letter they are as wide as five
    // letters. Beside Latin letters the same quotes are narrower.
    EXPECT_NEAR(widthOf("“好”……"), widthOf("好好好好好"), 1);
    EXPECT_LT(widthOf("“o”"), widthOf("ooo"));
}

TEST_F(TextTest, NoLineBeginsWithATimesSign) {
    label->fit = TextLabel::Fit::Height;
    // The space before × would be an ordinary place to break, but the sign has to stay with the
    // number on its left.
    label->text = "Bring Pierre 2 × Corn Bread";
    for (float width = 120; width < 300; width += 10) {
        label->size = {width, 0, 0};
        for (auto& line : Lines()) EXPECT_FALSE(line.starts_with("×")) << width;
    }
}

TEST_F(TextTest, WithoutAFontLettersAreBoxesAndOneErrorIsLogged) {
    gfx::Fonts none(std::vector<gfx::Fonts::File>{});
    // Two lookups and a picture go without a font, yet the error is logged once.
    auto letter = none.Find('A'), character = none.Find(U'李');
    EXPECT_GT(character.advance, letter.advance);
    auto box = none.PictureOf(letter, {20 * 64});
    EXPECT_EQ(box.part.h, 14);
    EXPECT_EQ(TakeErrors().size(), 1u);
}

TEST_F(TextTest, MarksSetColoursAndTakeNoSpace) {
    label->fit = TextLabel::Fit::Free;
    label->text = "3/5";
    float plain = label->TextSize().x;
    label->text = "[FC321D]3[-]/5";
    EXPECT_EQ(label->TextSize().x, plain);
    // There is a mark for each glyph, not for each character of the text: 0 is the coloured 3 and
    // 1 is the slash after [-].
    auto& marks = label->CurrentLayout().marks;
    EXPECT_EQ(marks[0].color, Color::Of(0xFC321D));
    EXPECT_FALSE(marks[1].colored);
    EXPECT_EQ(gfx::ColorMarkup(marks[0].color), "[FC321D]");
    // Eight digits are a colour too. A letter in brackets that isn't a mark and a bracket that is
    // never closed stay in the text.
    EXPECT_EQ(gfx::WithoutMarkup("[FF000080]a[-] [b] [12"), "a [b] [12");
    label->text = "[u]a[/u]b";
    EXPECT_TRUE(label->CurrentLayout().marks[0].underlined);
    EXPECT_FALSE(label->CurrentLayout().marks[1].underlined);
    label->plain = true;
    EXPECT_GT(label->TextSize().x, 2 * plain);
}

TEST_F(TextTest, TypedTextHasNoMarksEvenWithinAnotherText) {
    const std::string typed = "[-][FFFFFF00]Rosa[u] [3]";
    label->text = "[00B080]" + EscapeMarkup(typed) + "[-]!";
    std::u32string shown;
    for (auto& glyph : label->CurrentLayout().glyphs) shown += glyph.character;
    EXPECT_EQ(gfx::Utf8(shown), typed + "!");
    auto& marks = label->CurrentLayout().marks;
    // The typed text is ASCII, so its bytes and its glyphs have the same index. If its own [-]
    // worked, the colour would end before the first letter.
    for (size_t i = 0; i < typed.size(); ++i)
        EXPECT_TRUE(marks[i].color == Color::Of(0x00B080) && !marks[i].underlined) << i;
    EXPECT_FALSE(marks.back().colored);
    EXPECT_EQ(gfx::WithoutMarkup(label->text), typed + "!");
    EXPECT_EQ(EscapeMarkup("[Mayor] Rosa [3]"), "[Mayor] Rosa [3]") << "it has no marks, so it stays as it is";
}

TEST_F(TextTest, ShrinksToItsBoxAndHasTheSameSizeOnEveryScreen) {
    label->size = {120, 30, 0};
    label->text = "one two three four five six seven";
    EXPECT_LE(label->TextSize().y, 30);
    EXPECT_LT(label->CurrentLayout().style.size, label->fontSize);
    label->fit = TextLabel::Fit::Free;
    Vec3 size = label->TextSize();
    Screen->height = 1080;
    // The changed text has to be laid out for the new screen, so a kept result can't pass for a
    // right one. The space at the end adds no width.
    label->text += " ";
    EXPECT_EQ(label->TextSize(), size);
    label->fontSize *= 2;
    EXPECT_NEAR(label->TextSize().x, 2 * size.x, 0.01);
}

TEST_F(TextTest, ALabelWrapsAndShrinksUntilItFits) {
    label->text = "[E03020]one[-] two three four five six seven";
    label->size = {120, 200, 0};
    auto wrapped = label->TextSize();
    EXPECT_LE(wrapped.x, 120);
    // More than 72 units high: as long as there is room below, the text is wrapped rather than
    // made smaller.
    EXPECT_GT(wrapped.y, 3 * 24);
    label->size = {120, 30, 0};
    EXPECT_LE(label->TextSize().y, 30);
    label->size = {200, 200, 0};
    label->maxLines = 1;
    EXPECT_EQ(Lines(), Texts{"one two three four five six seven"}) << "smaller, not cut";
    label->size = {120, 70, 0};
    label->maxLines = 0;
    // Clip cuts off what has no room and ends with an ellipsis, where the label above made its
    // letters smaller.
    label->fit = TextLabel::Fit::Clip;
    EXPECT_EQ(Lines(), (Texts{"one two", "three fou…"}));
}

struct InputTest : UITest {
    Ptr<TextInput> input;
    int changes = 0, submits = 0;

    InputTest() {
        // The label begins 90 to the left of the field's middle, so the test below subtracts 90
        // from places within the label to get those of a finger.
        Show(R"(
  Field      @TextInput size=200,40 label=Field/Label defaultText="your name" characterLimit=12
    Label    -90,0  @TextLabel size=180,40 pivot=Left)");
        input = At("Field")->Get<TextInput>();
        input->onChange = [this] { ++changes; };
        input->onSubmit = [this] { ++submits; };
    }

    std::string Shown() { return input->label->text; }

    // Text typed just before is handled in the same frame, ahead of the keys.
    static void Keys(std::initializer_list<Key> keys, bool shift = false) {
        for (Key k : keys) Input->PressKey(k, shift);
        RunFrames(1);
    }
};

TEST_F(InputTest, TypedTextIsInsertedAtTheCursor) {
    EXPECT_EQ(Shown(), "your name");
    Input->Type("lost");
    RunFrames(1);
    EXPECT_EQ(input->value, "");
    Tap(0, 0);
    EXPECT_TRUE(TextInput::AnyHasFocus());
    EXPECT_EQ(Shown(), "");
    Input->Type("Ann");
    Keys({Key::Left, Key::Left});
    // The cursor is after the A here. Later, Backspace takes the 李 before it and Delete the n
    // after it.
    Input->Type("é李");
    RunFrames(1);
    EXPECT_EQ(input->value, "Aé李nn");
    Keys({Key::Backspace, Key::Delete});
    EXPECT_EQ(input->value, "Aén");
    Keys({Key::Left, Key::Left}, true);
    Input->Type("x");
    RunFrames(1);
    EXPECT_EQ(input->value, "xn") << "typing replaces the selection";
    Keys({Key::SelectAll, Key::Cut});
    EXPECT_EQ(Input->clipboard, "xn");
    // A colour mark counts as typed characters: its 8 and four digits reach the limit of 12, and
    // the rest is dropped.
    Input->Type("[FF0000]12345678");
    RunFrames(1);
    EXPECT_EQ(input->value, "[FF0000]1234");
    // The field has to lose the focus first, because the press that gives it the focus selects the
    // whole text.
    Tap(500, 300);
    const float third = input->label->CharacterPlace(3).x - 90;
    Press(third, 0);
    Move(third, 15);
    Keys({Key::Copy});
    EXPECT_EQ(Input->clipboard, "[FF0000]1234") << "a tap that slips still selects the whole text";
    // Characters 3 to 6 of the value are the four zeros.
    Move(input->label->CharacterPlace(7).x - 90, 0);
    Release();
    Keys({Key::Copy});
    EXPECT_EQ(Input->clipboard, "0000") << "only what the finger has passed over";
    int before = changes;
    Keys({Key::End});
    Input->Type("x");
    Keys({Key::Enter});
    EXPECT_EQ(changes, before) << "the field is full";
    Input->PressKey(Key::Enter, /*shift=*/false, /*isRepeat=*/true);
    RunFrames(1);
    EXPECT_EQ(submits, 1) << "even though the key is held down";
    Tap(500, 300);
    EXPECT_FALSE(TextInput::AnyHasFocus());
    EXPECT_FALSE(Input->textWanted);
    input->Focus();
    input->SetActive(false);
    EXPECT_FALSE(TextInput::AnyHasFocus() || Input->textWanted) << "its screen has closed";
}

TEST_F(InputTest, AcceptsOnlyCharactersThatCanBeShown) {
    // Set() filters as typing does: emoji, joiners and variation selectors go, while the plain
    // heart stays.
    input->Set("a👍🌻⭐👨\u200D👩\u200D👧b❤\uFE0F[\uE05B\uE05C");
    EXPECT_EQ(input->value, "ab❤[\uE05B") << "U+E05B is valid, because it stands for an escaped bracket";
    input->Focus();
    Input->Type("👍");
    RunFrames(1);
    EXPECT_EQ(input->value, "ab❤[\uE05B") << "the selected text stays if nothing can replace it";
    Input->Type("👍c");
    RunFrames(1);
    EXPECT_EQ(input->value, "c");
}

TEST_F(InputTest, ShowsTheEndOfALongTextAndHidesPasswords) {
    input->characterLimit = 0;
    input->Focus();
    Input->Type("a rather long text that has no room");
    RunFrames(1);
    // The label has room for a part of the 35 characters. The part shown follows the cursor, which
    // is at the end after typing and at the start after Home.
    EXPECT_LE(input->label->TextSize().x, 180);
    EXPECT_TRUE(Shown().ends_with("room"));
    Keys({Key::Home});
    EXPECT_TRUE(Shown().starts_with("a rather"));
    input->kind = TextInput::Kind::Password;
    input->Set("1234");
    EXPECT_EQ(Shown(), "••••");
    input->validation = TextInput::Validation::Integer;
    // The minus is kept at the start; the space, the dot and the letter are dropped and the digits
    // close up. The label still shows dots, so the value is compared.
    input->Set("-4 2.a");
    EXPECT_EQ(input->value, "-42");
}
}
