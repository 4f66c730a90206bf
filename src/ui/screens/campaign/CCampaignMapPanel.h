#pragma once

#include "ui/framework/CUxBase.h"

#include <map>

namespace engine {
class Image;
}
class CUxCampaignChapter;

// The map of the campaign: one chapter at a time, with arrows that slide to the others.
class CCampaignMapPanel final : public CUxBase {
public:
    // From any scene.
    static void Open();

    // Whether clouds drift over it.
    bool EnableCloudFX = true;

    // While `force` is set, only that node can be opened.
    void SetTutorialSelectNodeCondition(int nodeID, bool force);
    void OnClickPrev() { SlideTo(mCurrentChapter - 1); }
    void OnClickNext() { SlideTo(mCurrentChapter + 1); }
    void OnClickBack();
    void OnClickCastle();

private:
    void OnInit() override;
    void OnEnter() override;
    bool OnVisible() override;
    bool OnInvisible() override;
    void OnBack() override { OnClickBack(); }

    int LastChapter() const;
    int OpeningChapter() const;
    // Where a chapter lies while the current one is in the middle.
    engine::Vector3 PlaceOf(int chapter) const;
    void RepositionChapters();
    void SlideTo(int entered);
    // Draws the current one, and all that tells which it is.
    void _LoadChapter();
    void _LoadChangeChapterButtons();

    // Chapters count from 1.
    std::map<int, engine::Bound<CUxCampaignChapter>> mChapters;
    std::map<int, engine::Bound<engine::Image>> mPositions;  // their dots
    int mCurrentChapter = 1;
    float mSlideDistanceX = 0;
};
