#pragma once

#include "ui/framework/CUxBase.h"
#include "ui/screens/common/ModelTurntable.h"

#include <set>

class ZCharacterInfo;

// Where a new player chooses the first hero, after the intro.
class CStartingHeroPanel : public CUxBase {
protected:
    void OnInit() override;
    void OnEnter() override;
    void OnUpdateUx(float seconds) override;

private:
    // One of the heroes on offer, and the button that shows it.
    struct Theme {
        engine::Bound<> Button;
        std::shared_ptr<const ZCharacterInfo> HeroInfo;  // none without a row
    };

    void AddTheme(engine::SceneObject* button, std::string_view heroID, int themeID);
    void OnClickHero(size_t index);
    void _LoadCharacter(size_t index);
    // "" while nobody is on display.
    std::string ChosenID() const;
    void _ShowModel();
    void _LoadModelComplete(engine::SceneObject* model, const std::string& heroID);
    void OnClickStart();
    void _OnChooseStarterHeroComplete();
    void ReportChoice();

    std::vector<Theme> mListTheme;
    size_t mCurTheme = 0;
    engine::Bound<> mHeroZone;
    std::optional<ModelTurntable> mTurntable;
    std::set<std::string> mLoading;  // the heroes whose models are on their way
};
