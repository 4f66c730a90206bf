#pragma once

#include "ui/framework/UxView.h"

class CTrainingPanel;

// What both ways to train have: the mode, its price, and the button.
class TrainingOptions : public UxPart {
public:
    void Reload() const;

protected:
    TrainingOptions(engine::SceneObject* root, CTrainingPanel& panel);

    virtual int Times() const { return 1; }
    // Asks the server, once the balances are known to suffice.
    virtual void Train(const std::string& packID, const std::string& heroID) = 0;
    void OnClickTraining();

    CTrainingPanel& m_pTrainingPanel;

private:
    void StepMode(bool forward) const;
};

// One training, whose result the player takes or leaves.
class CTrainingPanel_TrainingManual final : public TrainingOptions {
public:
    CTrainingPanel_TrainingManual(engine::SceneObject* root, CTrainingPanel& panel);

private:
    void Train(const std::string& packID, const std::string& heroID) override;
};

// Many in a row. A result is kept unless something has fallen that the player watches.
class CTrainingPanel_TrainingAuto final : public TrainingOptions {
public:
    CTrainingPanel_TrainingAuto(engine::SceneObject* root, CTrainingPanel& panel);

    // Watches what the hero needs most.
    void OnEnter();
    using TrainingOptions::OnClickTraining;

private:
    int Times() const override;
    void Train(const std::string& packID, const std::string& heroID) override;
    void StepPack(size_t steps);
    void Watch(size_t stat, bool isWatched);

    std::array<bool, 3> m_isWatched{};
};
