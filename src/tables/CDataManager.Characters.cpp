/*
 * Reads character and buff definitions from config text on demand and keeps them in lists, which
 * later lookups search first. A loader fetches the text and hands it to its parser, which appends
 * the finished object. The loaders' result tells only whether text was found: a definition that
 * fails to parse is reported and not appended, so a caller has to search the list again. The
 * avatar lookups put a map in front of the character and item lookups.
 */
#include "tables/CDataManager.h"

#include "battle/buffs/CBuffData.h"
#include "battle/entities/character/CCharacterData.h"
#include "battle/entities/character/CharacterDefinition.h"
#include "data/CDlcUtility.h"
#include "engine/Log.h"
#include "model/FindByID.h"
#include "model/items/ZItemInfo.h"
#include "tables/ConfigFile.h"

namespace {

constexpr char DefinitionFolder[] = "Configs/Characters/";
constexpr char TraitsFile[] = "Configs/Gameplay/character_traits";
constexpr char BuffIndexFile[] = "Configs/Buff/buff_index";
constexpr char BuffFilePrefix[] = "Configs/Buff/buff_";

// `file` is the path up to the character's ID.
void TellParsingError(std::string_view parser, std::string_view file, std::string_view characterID,
                      std::string_view progress, std::string_view fault) {
    engine::LogInfo(engine::Format("[{0}] {1}({2}): Parsing error with exception value = {3}.",
                                   "CDataManager", parser, characterID, progress));
    ConfigFile::ReportFault(std::string(file) + std::string(characterID), fault);
}

}  // namespace

bool CDataManager::LoadCharacter(std::string_view characterID) {
    const std::string path = DefinitionFolder + std::string(characterID);
    const std::optional<std::string> content = ConfigFile::NeedText(path, "LoadCharacter()");
    if (content) ParseCharacter(*content, characterID);
    return content.has_value();
}

void CDataManager::ParseCharacter(std::string_view content, std::string_view characterID) {
    // The traits are read with the first character and kept for later ones; while they are null,
    // each parse tries again.
    if (!mCharacterTraits) mCharacterTraits = ConfigFile::Read(TraitsFile);
    std::string fault;
    const engine::SharedJson root = ConfigFile::Parse(content, &fault);
    // Text that cannot be parsed reaches the reader as a null node. The report below then takes
    // the parser's fault instead of the reader's.
    CharacterDefinition definition(root ? engine::Find(*root, "Character") : nullptr, mCharacterTraits.get());
    if (std::shared_ptr<CCharacterData> character = definition.Read(characterID)) {
        mListCharacterData.push_back(std::move(character));
    } else {
        TellParsingError("ParseCharacter", DefinitionFolder, characterID, definition.Progress(),
                         root ? definition.Fault() : fault);
    }
}

void CDataManager::CacheCharacterData(std::string_view characterID) {
    // LoadCharacter appends without looking for an earlier entry, so this test keeps a second copy
    // out of the list.
    if (!FindBy(mListCharacterData, &CCharacterData::GetID, characterID)) LoadCharacter(characterID);
}

std::optional<std::string> CDataManager::QuickLookupAvatar(std::string_view characterID) {
    if (const auto known = mDBAvatarLookup.find(characterID); known != mDBAvatarLookup.end())
        return known->second;
    const auto character = GetCharacterData(characterID, false);
    // A miss is not stored in the map, so an unknown ID goes through the full lookup again next
    // time.
    if (!character) return std::nullopt;
    return mDBAvatarLookup[std::string(characterID)] = character->GetAvatarID();
}

std::optional<std::string> CDataManager::QuickLookupItemAvatar(std::string_view itemID) {
    if (const auto known = mDBAvatarItemLookup.find(itemID); known != mDBAvatarItemLookup.end())
        return known->second;
    const auto item = GetItemInfo(itemID);
    if (!item) return std::nullopt;
    return mDBAvatarItemLookup[std::string(itemID)] = item->AvatarID;
}

std::shared_ptr<CBuffData> CDataManager::GetBuffData(std::string_view characterID) {
    const auto find = [&] { return FindBy(mListBuffData, &CBuffData::CharID, characterID); };
    if (!find()) LoadBuff(characterID);
    // Searched anew because LoadBuff can return true without having added anything, for instance
    // when the text is a JSON null.
    return find();
}

bool CDataManager::LoadBuff(std::string_view characterID) {
    if (!mValidBuffList) mValidBuffList = ConfigFile::ReadIndex(BuffIndexFile);
    // An ID that the index does not list is turned down before its file is asked for.
    if (std::ranges::count(*mValidBuffList, characterID) == 0) return false;
    const std::optional<std::string> content =
        CDlcUtility::GetConfig(BuffFilePrefix + std::string(characterID));
    if (content) ParseBuff(*content, characterID);
    return content.has_value();
}

void CDataManager::ParseBuff(std::string_view content, std::string_view characterID) {
    // This fault stands for text that parses but holds something other than a list.
    std::string fault = "not a list";
    const engine::SharedJson list = ConfigFile::Parse(content, &fault);
    // A JSON null means that the character has no buffs, so nothing is added and nothing is
    // reported.
    if (list && engine::IsNull(*list)) return;
    auto buff = std::make_shared<CBuffData>();
    const bool isList = list && engine::IsList(*list);
    const std::optional<engine::ParseError> error =
        isList ? buff->LoadJson(*list) : engine::ParseError{fault};
    if (error) return TellParsingError("ParseBuff", BuffFilePrefix, characterID, "", error->text);
    // GetBuffData searches by this ID, so it must be set for the entry to be found.
    buff->CharID = characterID;
    mListBuffData.push_back(std::move(buff));
}
