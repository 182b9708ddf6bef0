#pragma once
#include "engine/render/renderer.h"

// Text in the world, such as the name on a plate. It is readable if z points away from the viewer.
class TextMesh : public Renderer {
public:
    std::string text; // can contain marks: [4D3100]brown[-]
    int fontSize = 50;
    float unit = 0.01f;  // size of one pixel of the text in the world
    float maxWidth = 0;  // in the world; longer text is drawn smaller. 0: no limit
    float maxHeight = 0; // in the world; text that is too wide is broken into lines, up to this height. 0: never
    Color color;
    Bounds WorldBounds() const override;
    void Collect(const Camera& camera, std::vector<DrawItem>& items) const override;

protected:
    void Awake() override;

private:
    const gfx::Image* TextImage() const; // null: there is no text
    Matrix Place() const;
    struct Input {
        std::string text;
        int fontSize;
        Color color;
        friend bool operator==(const Input&, const Input&) = default;
    };
    mutable Input input_;
    mutable Ref<gfx::Image> image_;
};
