#include "data/DataClasses.h"

#include "data/CDlcUtility.h"
#include "data/CLanguageManager.h"
#include "data/CUxTextUtility.h"
#include "data/ZDLCBoot.h"
#include "engine/scene/ComponentClass.h"
#include "engine/templates/Caption.h"

namespace {

// As CDlcUtility looks for assets, but without a word when there is none: templates also try names.
engine::Asset* FindForTemplate(std::string_view path, engine::AssetKind kind) {
    engine::Asset* found = CDlcUtility::GetResourceFromDLC(path, kind);
    return found ? found : engine::AssetStore::BuiltIn().Load(path, kind);
}

}  // namespace

void RegisterDataClasses() {
    engine::RegisterComponent<CUxTextUtility>("CUxTextUtility");
    engine::RegisterComponent<ZDLCBoot>("ZDLCBoot");
    engine::SetAssetResolver(FindForTemplate);
    engine::SetTranslator([](std::string_view key) { return CLanguageManager::LoadKey(key); });
}
