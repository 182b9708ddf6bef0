#pragma once
#include "engine/input/input.h"
#include "engine/ui/element.h"

// A text field. Its label shows the text; the field itself draws the cursor and the selection.
class TextInput : public Element {
public:
    NESTED_ENUM(Validation, None, Integer, Float, Alphanumeric)
    NESTED_ENUM(ReturnKey, Submit, NewLine)
    NESTED_ENUM(Kind, Standard, AutoCorrect, Password)

    std::string value;       // Set() calls the handlers, but assigning `value` doesn't
    std::string defaultText; // shown while the field is empty and doesn't have the focus
    Color defaultColor = Color::Of(0x8C7048);
    Ptr<TextLabel> label;
    int characterLimit = 0; // in UTF-16 units; 0: no limit
    Validation validation = Validation::None;
    ReturnKey returnKey = ReturnKey::Submit;
    Kind kind = Kind::Standard;
    bool selectsAllOnFocus = true;
    Action<> onChange, onSubmit;

    void Set(std::string text);
    bool HasFocus() const;
    void Focus();
    void RemoveFocus();
    static bool AnyHasFocus();

    void OnSelect(bool on);
    void OnPress(bool down);
    void OnDrag(Vec2);
    void Awake() override;
    void OnDisable() override;
    void AfterUpdate() override;
    void Draw(gfx::Canvas& canvas, gfx::Rect box, Color tint) const override;

private:
    bool OneLine() const { return returnKey == ReturnKey::Submit; }
    bool Accepts(char32_t c) const;
    void Read(const Stroke& s);
    void Insert(std::u32string_view text);
    void Erase(int step); // erases the selection, or the character before (-1) or after (1) the cursor
    void MoveCursor(size_t to, bool selects);
    size_t Line(int step) const; // the cursor position one line above (-1) or below (1)
    size_t CursorAt(Vec2 pixel) const;
    void ApplyEdit();
    void Show();
    Vec2 CursorPlace(size_t at) const; // in the label's coordinates

    std::u32string text_;
    std::string shown_, composed_;
    size_t cursor_ = 0, mark_ = 0; // the selection lies between them
    size_t first_ = 0;             // the first character that a single-line field shows
    float room_ = 0;
    double movedAt_ = 0;
    bool showsDefault_ = false;
};
