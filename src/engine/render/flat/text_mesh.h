#pragma once
#include "engine/render/renderer.h"

// A text that stands in the world, such as the name on a plate. It is read from where z leads away from the reader.
class TextMesh : public Renderer {
public:
    std::string text; // with marks, as that of a label
    int fontSize = 50;
    float unit = 0.01f; // how large a pixel of it is in the world
    float maxWidth = 0; // in the world; a longer text is made smaller. 0: any
    Color color;
    Bounds WorldBounds() const override;
    void Collect(const Camera& camera, std::vector<DrawItem>& items) const override;

private:
    const gfx::Image* Written() const; // null: nothing to read
    Matrix Place() const;
    struct Input {
        std::string text;
        int fontSize;
        Color color;
        friend bool operator==(const Input&, const Input&) = default;
    };
    mutable Input input_;
    mutable Ref<Material> written_;
};
