#pragma once
#include "engine/input/input.h"
#include "engine/ui/element.h"

// A field to write in, around a label that shows its text. It draws the cursor and what is selected.
class TextInput : public Element {
public:
    NESTED_ENUM(Validation, None, Integer, Float, Alphanumeric)
    NESTED_ENUM(ReturnKey, Submit, NewLine)
    NESTED_ENUM(Kind, Standard, AutoCorrect, Password)

    std::string value;       // write it, or Set it and tell the handlers
    std::string defaultText; // shown while there is none
    Color defaultColor = Color::Of(0xB59C7A);
    Ptr<TextLabel> label;
    int characterLimit = 0; // in 16-bit units; 0: none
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
    void Erase(int step); // what is selected, or the character before or after the cursor
    void MoveCursor(size_t to, bool selects);
    size_t Line(int step) const; // the place above or below the cursor
    size_t AtFinger() const;
    void Changed();
    void Show();
    Vec2 Cursor(size_t at) const; // in the label's units

    std::u32string text_;
    std::string shown_, composed_;
    size_t cursor_ = 0, mark_ = 0; // what is selected lies between them
    size_t first_ = 0;             // character that a field of one line begins with
    float room_ = 0;
    double movedAt_ = 0;
    bool showsDefault_ = false;
};
