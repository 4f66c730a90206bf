#pragma once

#include "engine/Math.h"
#include "engine/assets/Asset.h"

#include <map>

namespace engine {

class Sprite;

// How a surface is drawn: a shader by name, with named values that games read and set. The painter looks at
// the values that it can show, such as "_Color", and keeps the others for who set them.
class Material : public Asset {
public:
    static constexpr AssetKind Kind = AssetKind::Material;

    Material(std::string name, std::string shader)
        : Asset(std::move(name), Kind), mShader(std::move(shader)) {}
    // From a file: {"shader": "Gray", "_Control": 0.5, "_Color": "1 0.5 0 1", "_MainTex": "Line_Dashes"}.
    // None, with a reason, when it is none.
    static std::unique_ptr<Material> Parse(const std::string& name, std::string_view text, std::string& why);
    // A new one, which lives as long as a handle refers to it.
    static Ref<Material> Create(std::string_view shader);
    // The same values, apart from now on.
    Ref<Material> Copy() const;

    const std::string& Shader() const { return mShader; }
    void SetShader(std::string shader) { mShader = std::move(shader); }

    float Float(std::string_view name) const { return Get(name).r; }
    void SetFloat(std::string_view name, float value) { Set(name, {value, 0, 0, 0}); }
    Color GetColor(std::string_view name) const { return Get(name); }
    void SetColor(std::string_view name, Color color) { Set(name, color); }
    Vector2 TextureOffset(std::string_view texture) const;
    void SetTextureOffset(std::string_view texture, Vector2 offset);
    Vector2 TextureScale(std::string_view texture) const;
    void SetTextureScale(std::string_view texture, Vector2 scale);
    Sprite* Texture(std::string_view name) const;
    void SetTexture(std::string_view name, Sprite* texture);

private:
    Color Get(std::string_view name) const;
    void Set(std::string_view name, Color value);

    std::string mShader;
    std::map<std::string, Color, std::less<>> mValues;  // a float is the first of four
    std::map<std::string, Ref<Sprite>, std::less<>> mTextures;
};

}  // namespace engine
