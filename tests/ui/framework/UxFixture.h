#pragma once

#include "engine/scene/Scene.h"
#include "support/Player.h"
#include "ui/framework/CUxBase.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/UxRegistry.h"

// The lobby scene without the game's own panels.
class UxFixture : public testing::Test, public engine::Object {
protected:
    ~UxFixture() override { UxRegistry::Get() = mGameScreens; }

    // For the screens of a test, before the game starts.
    void ForgetPanels() {
        mGameScreens = UxRegistry::Get();
        std::erase_if(UxRegistry::Get().entries,
                      [](const auto& row) { return row.second.prefabName.empty(); });
    }

    // Builds a template from its text, on the main canvas.
    static engine::SceneObject* Put(const std::string& name, std::string text) {
        std::string why;
        const std::unique_ptr<engine::Asset> asset = engine::LoadTemplate(name, std::move(text), why);
        const auto& prefab = static_cast<const engine::TemplateAsset&>(*asset);
        EXPECT_THAT(prefab.Mistakes(), testing::IsEmpty());
        engine::SceneObject* made = prefab.Build(engine::Scene::Find("Canvas"));
        made->SetName(name);
        return made;
    }

    static CUxManager& Ux() { return *CUxManager::Instance(); }

private:
    UxRegistry mGameScreens;
};

class EmptyLobby : public UxFixture {
protected:
    Player player{"MainMenuScene", [this] { ForgetPanels(); }};
};
