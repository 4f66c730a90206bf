#pragma once

#include "ui/framework/UxView.h"

class ZCastleOwner;
struct CastleRankReward;

// A castle in the list, with its lord if it has one.
class CUxCastleItem final : public UxRow {
public:
    void SetData(std::shared_ptr<const ZCastleOwner> owner);
    // For how long he has held it.
    void RefreshTime();

private:
    void ShowLord();
    // To the castle, if the player has ever won there.
    void OnClickGo();
    void OnClickHistory();

    std::shared_ptr<const ZCastleOwner> mData;
};

// What a range of ranks earns each day.
class CUxCastleRewardItem final : public UxRow {
public:
    void SetData(const CastleRankReward& reward);
};
