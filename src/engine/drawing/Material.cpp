#include "engine/drawing/Material.h"

#include "engine/drawing/Sprite.h"
#include "engine/scene/ComponentClass.h"

#include <boost/json.hpp>

namespace engine {

namespace {

std::vector<std::unique_ptr<Material>>& MadeMaterials() {
    static std::vector<std::unique_ptr<Material>> materials;
    return materials;
}

Ref<Material> Own(std::unique_ptr<Material> material) {
    std::vector<std::unique_ptr<Material>>& all = MadeMaterials();
    // Looked through only when it would have to grow, so that making many stays cheap.
    if (all.size() == all.capacity()) std::erase_if(all, [](const auto& old) { return !old->Watched(); });
    return all.emplace_back(std::move(material)).get();
}

}  // namespace

std::unique_ptr<Material> Material::Parse(const std::string& name, std::string_view text, std::string& why) {
    const std::optional<Json> content = ParseJson(text, &why, JsonComments::Allow);
    const JsonObject* values = content ? content->if_object() : nullptr;
    if (!values) {
        if (content) why = "it holds no object";
        return nullptr;
    }
    auto material = std::make_unique<Material>(name, engine::Get<std::string>(*values, "shader"));
    for (const auto& [key, value] : *values) {
        if (key == "shader") continue;
        float numbers[4] = {};
        const bool single = internal::ReadNumbers(value, std::span(numbers, 1));
        if (!single && !internal::ReadNumbers(value, numbers)) {
            if (auto* texture = ResolveAsset<Sprite>(engine::Text(value))) {
                material->SetTexture(key, texture);
                continue;
            }
            why = std::string(key) + " is neither a number, a colour of four nor a picture";
            return nullptr;
        }
        material->Set(key, {numbers[0], numbers[1], numbers[2], numbers[3]});
    }
    return material;
}

Ref<Material> Material::Create(std::string_view shader) {
    return Own(std::make_unique<Material>(std::string(shader), std::string(shader)));
}

Ref<Material> Material::Copy() const {
    auto copy = std::make_unique<Material>(Name(), mShader);
    copy->mValues = mValues;
    copy->mTextures = mTextures;
    return Own(std::move(copy));
}

Color Material::Get(std::string_view name) const {
    const auto found = mValues.find(name);
    return found == mValues.end() ? Color{0, 0, 0, 0} : found->second;
}

void Material::Set(std::string_view name, Color value) { mValues.insert_or_assign(std::string(name), value); }

Vector2 Material::TextureOffset(std::string_view texture) const {
    const Color value = Get(std::string(texture) + ".offset");
    return {value.r, value.g};
}

void Material::SetTextureOffset(std::string_view texture, Vector2 offset) {
    Set(std::string(texture) + ".offset", {offset.x, offset.y, 0, 0});
}

Vector2 Material::TextureScale(std::string_view texture) const {
    const auto found = mValues.find(std::string(texture) + ".scale");
    return found == mValues.end() ? Vector2{1, 1} : Vector2{found->second.r, found->second.g};
}

void Material::SetTextureScale(std::string_view texture, Vector2 scale) {
    Set(std::string(texture) + ".scale", {scale.x, scale.y, 0, 0});
}

Sprite* Material::Texture(std::string_view name) const {
    const auto found = mTextures.find(name);
    return found == mTextures.end() ? nullptr : found->second.Get();
}

void Material::SetTexture(std::string_view name, Sprite* texture) {
    mTextures.insert_or_assign(std::string(name), Ref<Sprite>(texture));
}

}  // namespace engine
