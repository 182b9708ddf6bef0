#pragma once
#include "engine/math/vec2.h"
#include "engine/math/vec4.h"
#include "engine/object/per_game.h"
#include "engine/render/image.h"

// Stores values under the names that shaders use for them, including values that no shader reads.
class ShaderValues : public Obj {
public:
    static constexpr std::string_view MainTexture = "_MainTex", MainColor = "_Color", Alpha = "_Alpha";
    // Multiplies Alpha, so that a second effect can fade the object while another one sets Alpha.
    static constexpr std::string_view Share = "_Share";

    bool Has(std::string_view name) const { return Find(name); }
    float GetFloat(std::string_view name, float missing = 0) const;
    Vec4 GetVector(std::string_view name) const;
    Color GetColor(std::string_view name) const; // white if the colour isn't set
    Ref<gfx::Image> GetTexture(std::string_view name) const;
    Vec2 GetTextureOffset(std::string_view name) const;
    Vec2 GetTextureScale(std::string_view name) const;
    bool GetKeyword(std::string_view name) const;

    void SetFloat(std::string_view name, float v) { SetVector(name, {v}); }
    void SetVector(std::string_view name, Vec4 v);
    void SetColor(std::string_view name, Color c) { SetVector(name, {c.r, c.g, c.b, c.a}); }
    void SetTexture(std::string_view name, Ref<gfx::Image> picture);
    void SetTextureOffset(std::string_view name, Vec2 offset);
    void SetTextureScale(std::string_view name, Vec2 scale);
    void SetKeyword(std::string_view name, bool on);
    void CopyValues(const ShaderValues& from);

protected:
    uint32_t changes_ = 1; // increases with each change

private:
    struct Value {
        std::string name;
        Vec4 vector;
        Ref<gfx::Image> texture;
        Vec2 offset, scale{1, 1};
        bool keyword = false;
    };
    const Value* Find(std::string_view name) const;
    Value& Change(std::string_view name);
    std::vector<Value> values_; // searched linearly, which is fast for so few
};
inline PerGame<ShaderValues> GlobalValues; // apply to everything that is drawn: the wind, the brightness of the lamps
