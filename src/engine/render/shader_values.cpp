/*
 * Keeps one entry for each name, with room for a vector, a texture and a keyword side by side. The
 * getters return a default if Find has no entry, and the setters write through Change, which adds
 * the entry if needed.
 */
#include "engine/render/shader_values.h"

const ShaderValues::Value* ShaderValues::Find(std::string_view name) const {
    for (auto& v : values_)
        if (v.name == name) return &v;
    return nullptr;
}

// Counts a change even if the same value is set again. The reference is only valid until another
// name is added, because the vector may then move its entries.
ShaderValues::Value& ShaderValues::Change(std::string_view name) {
    ++changes_;
    if (auto* known = Find(name)) return const_cast<Value&>(*known);
    auto& added = values_.emplace_back();
    added.name = name;
    return added;
}

// Also removes the names that `from` doesn't have. The counter goes on from its own value instead
// of taking over the other's.
void ShaderValues::CopyValues(const ShaderValues& from) {
    values_ = from.values_;
    ++changes_;
}

// `missing` only applies if there is no entry: a name used just for a texture gives its vector's
// x.
float ShaderValues::GetFloat(std::string_view name, float missing) const {
    auto* v = Find(name);
    return v ? v->vector.x : missing;
}

Vec4 ShaderValues::GetVector(std::string_view name) const {
    auto* v = Find(name);
    return v ? v->vector : Vec4{};
}

Color ShaderValues::GetColor(std::string_view name) const {
    auto* v = Find(name);
    return v ? Color{v->vector.x, v->vector.y, v->vector.z, v->vector.w} : Color{};
}

Ref<gfx::Image> ShaderValues::GetTexture(std::string_view name) const {
    auto* v = Find(name);
    return v ? v->texture : nullptr;
}

Vec2 ShaderValues::GetTextureOffset(std::string_view name) const {
    auto* v = Find(name);
    return v ? v->offset : Vec2{};
}

Vec2 ShaderValues::GetTextureScale(std::string_view name) const {
    auto* v = Find(name);
    return v ? v->scale : Vec2{1, 1};
}

bool ShaderValues::GetKeyword(std::string_view name) const {
    auto* v = Find(name);
    return v && v->keyword;
}

void ShaderValues::SetVector(std::string_view name, Vec4 v) { Change(name).vector = v; }

void ShaderValues::SetTexture(std::string_view name, Ref<gfx::Image> picture) { Change(name).texture = picture; }

void ShaderValues::SetTextureOffset(std::string_view name, Vec2 offset) { Change(name).offset = offset; }

void ShaderValues::SetTextureScale(std::string_view name, Vec2 scale) { Change(name).scale = scale; }

void ShaderValues::SetKeyword(std::string_view name, bool on) { Change(name).keyword = on; }
