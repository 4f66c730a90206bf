/*
 * Shows how far the account is on its way to the next training level, and sells that level in a
 * popup. Both views work out their numbers anew from ZTraining and the training tables at each
 * Reload and keep none. A level-up that went through is reported to the panel, which then reloads
 * these views and the others.
 */
#include "ui/screens/training/TrainingLevelViews.h"

#include "core/Fraction.h"
#include "data/CLanguageManager.h"
#include "engine/scene/Animator.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Slider.h"
#include "model/training/TrainingTables.h"
#include "model/training/ZTraining.h"
#include "session/OnlineActionTypes.h"
#include "ui/framework/CUxAssetManager.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/screens/training/CTrainingPanel.h"
#include "ui/screens/training/TrainedStats.h"
#include "ui/screens/training/Workshop.h"

#include <boost/json.hpp>

using CLanguageManager::LoadKey;
using engine::Format;

namespace {

int CurrentLevel() { return ZTraining::Instance()->TrainingLevel; }

// A level that the table lacks gives a default row instead of an error. Progress needs this, as it
// also asks for the level below the current one. The row is a copy, so it can be kept.
ZHeroTraining_Level::TrainingLevel RowOf(int level) {
    const auto& levels = ZHeroTraining_Level::Instance()->TrainingLevelDictionary;
    const auto row = levels.find(level);
    return row == levels.end() ? ZHeroTraining_Level::TrainingLevel() : row->second;
}

// What has been gained since the last level, and what takes one to the next.
struct Progress {
    // ExpRequire is a running total, so the level below is taken off both numbers. With 100 for
    // level 1 and 250 for level 2, an account at level 2 with 180 has gained 80 of 150.
    int gained = ZTraining::Instance()->TrainingExp - RowOf(CurrentLevel() - 1).ExpRequire;
    int needed = RowOf(CurrentLevel()).ExpRequire - RowOf(CurrentLevel() - 1).ExpRequire;
};

// None beyond the last level.
std::optional<TrainedStats::Values> LimitsAt(int level) {
    std::array<float, 3> limits{};
    for (size_t i = 0; i < limits.size(); ++i) {
        const auto& attributes = ZHeroTraining_Attributes::Instance()->AttributeDictionary;
        const auto row = attributes.find(TrainedStats::Names[i]);
        // Levels count from 1 and the array from 0: with 10 limits, level 10 reads index 9 and
        // level 11 has none. If a single stat has no limit there, the whole answer is none.
        if (row == attributes.end() || level < 1 || level > std::ssize(row->second.arrLevelLimit))
            return std::nullopt;
        limits[i] = row->second.arrLevelLimit[static_cast<size_t>(level) - 1];
    }
    return TrainedStats::Shown(limits[0], limits[1], limits[2]);
}

}  // namespace

CTrainingPanel_TrainingLevel::CTrainingPanel_TrainingLevel(engine::SceneObject* root, CTrainingPanel& panel)
    : UxPart(root) {
    // The reference stays valid because the panel owns this view and so outlives it.
    OnTap("btnGetLevel", [&panel] { panel.ShowLevelUpView(); });
}

bool CTrainingPanel_TrainingLevel::IsEnoughEXP() {
    const Progress progress;
    // Compares the parts within the level, which comes to the same as comparing the running
    // totals.
    return progress.gained >= progress.needed;
}

void CTrainingPanel_TrainingLevel::Reload() const {
    const Progress progress;
    SetText("Level", Format("{0}: {1}", LoadKey("_txtTrainingLevel"), CurrentLevel()));
    Need<engine::Slider>("Exp")->SetValue(Fraction(progress.gained, progress.needed, 1));
    Need<engine::Animator>("")->Play(IsEnoughEXP() ? "FXTrainingLevelView_GetLevel_Enable"
                                                   : "FXTrainingLevelView_GetLevel_Disable");
}

CTrainingPanel_TrainingLevelUp::CTrainingPanel_TrainingLevelUp(engine::SceneObject* root,
                                                               CTrainingPanel& panel)
    : UxPart(root), m_pTrainingPanel(panel) {
    OnTap("//btnLevelUp", &CTrainingPanel_TrainingLevelUp::OnClickLevelUp);
    OnTap("//btnExit", [this] { Hide(); });
}

void CTrainingPanel_TrainingLevelUp::Reload() const {
    const int level = CurrentLevel();
    const auto now = LimitsAt(level), next = LimitsAt(level + 1);
    // Fills one column, or hides it when there are no limits for it.
    const auto fill = [&](const char* column, const char* title, int number, const auto& limits) {
        Need(column).Show(limits.has_value());
        if (!limits) return;
        SetText(Format("{0}/Title", column), Format("{0}: {1}", LoadKey(title), number));
        for (size_t i = 0; i < limits->size(); ++i)
            SetText(Format("{0}/{1}/Value", column, TrainedStats::Names[i]), engine::ToText((*limits)[i]));
    };
    fill("//CurrentLevel", "_title_Training_CurrentLevel", level, now);
    fill("//NextLevel", "_title_Training_NextLevel", level + 1, next);
    // The last column takes the place of the next one at the top: without a next level, NextLevel
    // is hidden and MaxLevel repeats the current limits. Below the top it is the other way round.
    fill("//MaxLevel", "_title_Training_MaxLevel", level, next ? std::nullopt : now);

    const auto row = RowOf(level);
    // The price stands in the row of the level one leaves, not of the one that is bought. At the
    // top there is nothing to buy, so it shows 0.
    SetText("//Price/Value", engine::ToText(next ? row.LevelUpPrice : 0));
    Need<engine::Image>("//Price/Currency")->SetSprite(CUxAssetManager::LoadAvatar("ava_" + row.Currency));
    // Experience alone does not open the button; there must also be a next level with limits.
    Need<CUxButton>("//btnLevelUp")->SetUsable(next && CTrainingPanel_TrainingLevel::IsEnoughEXP());
}

void CTrainingPanel_TrainingLevelUp::OnClickLevelUp() {
    const auto row = RowOf(CurrentLevel());
    // Checked before sending, so that no request goes out for a level the player cannot pay.
    if (!Workshop::CheckMoney(row.LevelUpPrice, row.Currency)) return;
    Send(
        EOnlineAction::HeroTrainingLevelUp, {}, [this] { m_pTrainingPanel.OnTrainingLevelUp(); },
        Workshop::TellRefusal);
}
