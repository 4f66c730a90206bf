#pragma once

#include "ui/framework/UxView.h"

class CHeroInfoPanel;
class ZCharacter;

// The part of the hero's screen that shows who is chosen: the figure, name, level and power. It steps to the
// next and the previous character, and releases pets.
class CHeroInfoRightPanel : public UxPart {
public:
    explicit CHeroInfoRightPanel(CHeroInfoPanel& screen);

    void OnEnter();
    void OnInvisible();
    // Shows the chosen character anew; with `anim` its power flashes. A hero's figure comes a little later.
    void _Refresh(bool anim);
    // The name, with a hero's grade.
    void RefreshGrade();
    void RefreshQualityBorder();
    void UpdateModelStarShader();
    // The buttons for the next and the previous one.
    void SetNavigation(bool shown);
    void SetActive(bool active) { Show(active); }

    // What holds the figure, and the figure or none.
    engine::SceneObject* GetModelDummy() const { return goModelDummy; }
    engine::SceneObject* GetModel() const { return goModel.Get(); }

private:
    void ShowTabs(const ZCharacter& character);
    void ShowTitle(const ZCharacter& character);
    void ShowPower(bool anim);
    void OnPowerOfCharacterChange() { ShowPower(true); }
    void StopWatchingPower();

    void LoadModel(const ZCharacter& character);
    void PlaceModel(engine::SceneObject& model);
    // One that is still on its way will not be shown either.
    void DropModel(float delay);

    void ShowNeighbour(int step);
    void OnClickUnSummon();
    void OnUnsummon();
    void _OnUnsummonComplete(const std::string& charID);

    CHeroInfoPanel& pInfoPanel;
    engine::Bound<> goModelDummy;
    engine::Ref<engine::SceneObject> goModel;
    engine::Ref<ZCharacter> mWatched;  // whose power it follows
    int mModelRequest = 0;
};
