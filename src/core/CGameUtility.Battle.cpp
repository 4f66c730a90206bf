/*
 * Keeps one map of shared dictionaries for the whole program. Saving under a key in use replaces
 * the entry, and readers get the stored dictionary itself, so a change made through it shows for
 * everybody who holds it.
 */
#include "core/CGameUtility.Battle.h"

#include "engine/Singleton.h"

namespace CGameUtility {

namespace {

struct InfoLibrary : engine::Singleton<InfoLibrary> {
    std::map<std::string, std::shared_ptr<InfoDictionary>> m_dicLibrary;
};

}  // namespace

void SaveInfoToLibrary(std::shared_ptr<InfoDictionary> info, const std::string& key) {
    if (info) InfoLibrary::Instance()->m_dicLibrary[key] = std::move(info);
}

std::shared_ptr<InfoDictionary> GetInfoFromLibrary(const std::string& key) {
    const auto& library = InfoLibrary::Instance()->m_dicLibrary;
    const auto found = library.find(key);
    return found == library.end() ? nullptr : found->second;
}

bool RemoveInfoFromLibrary(const std::string& key) {
    return InfoLibrary::Instance()->m_dicLibrary.erase(key) > 0;
}

void ClearLibrary() { InfoLibrary::Drop(); }

}  // namespace CGameUtility
