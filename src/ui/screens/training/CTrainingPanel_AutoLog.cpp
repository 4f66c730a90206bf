/*
 * Lists the trainings of an automatic run, kept and removed ones alike, and closes with a row for
 * the whole run. ReadLog builds the rows from the logs in ZTraining and ShowLog writes each into
 * its widgets. The view itself stores no rows, so Reload has to follow each run.
 */
#include "ui/screens/training/CTrainingPanel_AutoLog.h"

#include "data/CLanguageManager.h"
#include "model/heroes/ZCharacter.h"
#include "model/training/ZTraining.h"
#include "ui/framework/lists/CUxScrollView.h"

using CLanguageManager::LoadKey;
using engine::Format;

namespace {

// A row of the log.
struct CTrainingLog {
    enum class Kind { Accept, Deny, Final };

    Kind kind;
    std::string title;
    // Both in the order of TrainedStats::Names, which ShowLog relies on when it pairs values with
    // widgets.
    TrainedStats::Values before, after;
};

// Each training is compared with the last result that was kept.
std::vector<CTrainingLog> ReadLog() {
    const ZTraining& training = *ZTraining::Instance();
    const auto start =
        TrainedStats::Shown(training.PreviousHP, training.PreviousDamage, training.PreviousSkillPower);
    // The three value logs may be shorter than KeepLog, which sets the number of rows. A missing
    // entry counts as 0 instead of being read past the end.
    const auto at = [](const std::vector<float>& log, size_t i) { return i < log.size() ? log[i] : 0; };
    std::vector<CTrainingLog> rows;
    TrainedStats::Values before = start;
    for (size_t i = 0; i < training.KeepLog.size(); ++i) {
        const auto after = TrainedStats::Shown(at(training.HPLog, i), at(training.DamageLog, i),
                                               at(training.SkillPowerLog, i));
        const bool isKept = training.KeepLog[i];
        rows.push_back({isKept ? CTrainingLog::Kind::Accept : CTrainingLog::Kind::Deny,
                        LoadKey(isKept ? "_txtSaveTrainingResult" : "_txtRemoveTrainingResult", i + 1),
                        before, after});
        // Only a kept result becomes the new base. From 100, with 110 kept, 105 removed and 120
        // kept, the rows read 100 to 110, 110 to 105 and 110 to 120.
        if (isKept) before = after;
    }
    // The last row runs from the values before the run to what the hero's own data holds now, not
    // to the last log entry. Without a hero it is left out.
    if (const auto hero = training.Character())
        rows.push_back({CTrainingLog::Kind::Final, LoadKey("_txtTitle_Auto_Training_Re"), start,
                        TrainedStats::Of(*hero)});
    return rows;
}

void ShowLog(engine::SceneObject& row, const CTrainingLog& log) {
    // Exactly one of the three marks is visible, by the kind of the row.
    engine::Need(&row, "Accept").Show(log.kind == CTrainingLog::Kind::Accept);
    engine::Need(&row, "Deny").Show(log.kind == CTrainingLog::Kind::Deny);
    engine::Need(&row, "Final").Show(log.kind == CTrainingLog::Kind::Final);
    SetText(row, "Text", log.title);
    for (size_t i = 0; i < log.after.size(); ++i) {
        SetText(row, Format("{0}/Value", TrainedStats::Names[i]), engine::ToText(log.before[i]));
        SetText(row, Format("{0}/NewValue", TrainedStats::Names[i]), engine::ToText(log.after[i]));
        SetText(row, Format("{0}/AdditionValue", TrainedStats::Names[i]),
                TrainedStats::Change(log.before[i], log.after[i]));
    }
}

}  // namespace

CTrainingPanel_AutoLog::CTrainingPanel_AutoLog(engine::SceneObject* root, const engine::Callback<>& again)
    : UxPart(root), m_scvLog(Need<CUxScrollView>("//ScrollView")) {
    OnTap("//btnExit", [this] { Hide(); });
    OnTap("//btnClose", [this] { Hide(); });
    OnTap("//btnAgain", [again] { again(); });
}

void CTrainingPanel_AutoLog::Reload() {
    // The scroll to the end is handed to Fill as a callback; it brings the closing row into view.
    m_scvLog->Fill<engine::SceneObject>(this, ReadLog(), ShowLog,
                                        {this, [this] { m_scvLog->MoveToEndInstance(); }});
}
