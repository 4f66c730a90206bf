/*
 * Hands out the gameplay, node difficulty, fate and mine settings, each read from its text on
 * first request and kept from then on. A getter loads only while its member is null, so a load
 * that leaves it null makes the getter return null and is tried again on the next request. The
 * text style lookups at the end search a table instead.
 */
#include "tables/CDataManager.h"

#include "battle/entities/EEntityDataFields.h"
#include "core/ZTextHelper.h"
#include "presentation/pools/ZTextAP.h"
#include "tables/ConfigFile.h"

using ConfigFile::NeedText;

std::shared_ptr<CGameplayConfig> CDataManager::GameplayConfig() {
    LoadGameplayConfig(false);
    return mGameplayConfig;
}

void CDataManager::LoadGameplayConfig(bool isForce) {
    if (mGameplayConfig && !isForce) return;
    // When a forced reload finds no text, the settings already held stay in use.
    if (const auto text = NeedText("Configs/Gameplay/gameplay", "LoadGameplayConfig()"))
        ParseGameplayConfig(*text);
}

std::shared_ptr<CNodeDifficultyConfig> CDataManager::NodeDifficultyConfig() {
    if (!mNodeDifficultyConfig) LoadNodeDifficultyConfig();
    return mNodeDifficultyConfig;
}

void CDataManager::LoadNodeDifficultyConfig() {
    const auto text = NeedText("Configs/Database/NodeStatistical", "LoadNodeDifficultyConfig");
    if (text) ParseNodeDifficultConfig(*text);
}

std::shared_ptr<CFateInfoConfig> CDataManager::FateInfoConfig() {
    if (!mFateInfoConfig) LoadFateInfoConfig();
    return mFateInfoConfig;
}

void CDataManager::LoadFateInfoConfig() {
    if (const auto text = NeedText("Configs/Database/FateInfo", "LoadFateInfoConfig"))
        ParseFateInfoConfig(*text);
}

std::shared_ptr<CMineConfig> CDataManager::MineConfig() {
    if (!mMineConfig) LoadMineConfig();
    return mMineConfig;
}

void CDataManager::LoadMineConfig() {
    if (const auto text = NeedText("Configs/Database/Mine", "LoadMineConfig()")) ParseMineConfig(*text);
    // The levels are read whenever the mine file is, whether or not that file was found.
    if (const auto text = NeedText("Configs/Database/MineLevel", "LoadMineConfig()"))
        ParseMineLevelConfig(*text);
}

std::shared_ptr<ZTextAP> CDataManager::GetTextAPByName(std::string_view name) {
    return ListTextAP.FindLast(&ZTextAP::Name, name);
}

std::shared_ptr<ZTextAP> CDataManager::GetTextAPDataFieldID(VORN::EEntityDataFields dataFieldID,
                                                            bool increase) {
    const auto namesTheStat = [dataFieldID](const std::string& nameOrNumber) {
        // Text that names no stat parses to an empty optional, which equals no stat, so it is
        // passed over.
        return engine::ParseEnum<VORN::EEntityDataFields>(nameOrNumber) == dataFieldID;
    };
    return ListTextAP.FindIf([&](const ZTextAP& style) {
        // The direction is told by the icon's text alone, so a style whose icon contains neither
        // word is never chosen.
        const bool pointsThatWay =
            ZCore::ZTextHelper::Contains(style.Icon, increase ? "Increase" : "Decrease");
        return pointsThatWay && std::ranges::any_of(style.DataFields, namesTheStat);
    });
}
