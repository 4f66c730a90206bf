#pragma once

#include "core/ZTimer.h"
#include "ui/framework/CUxBase.h"

namespace engine {
class InputField;
}
class CUxGuildItem;
class CUxScrollView;
class ZGuild;

// Guilds that a player without one can join. Whoever is taken in meanwhile is led to the hall.
class CGuildsPanel final : public CUxBase {
    using Guild = std::shared_ptr<ZGuild>;

    void OnInit() override;
    void OnEnter() override;
    bool OnVisible() override;
    void OnUpdateUx(float seconds) override;
    void OnExit() override;
    void OnBack() override;

    // The own guild, with the spinner or without.
    void _OnGuildLoad(bool isLoading);
    void _OnGuildLoadComplete();
    // Without a text the server suggests some.
    void _OnGuildSearch(const std::string& search);
    void ShowGuilds(const Answer& answer);
    void ShowGuild(CUxGuildItem& row, const Guild& guild);
    void OnClickSearch();
    void OnClickApply(CUxGuildItem& row);
    void _OnGuildApplyComplete(const Answer& answer, const std::string& guildID);

    engine::Bound<engine::InputField> mSearchBox;
    engine::Bound<CUxScrollView> mBoard;
    ZCore::ZTimer mCheckTimer;
    bool mHasList = false;  // since it was entered
};

class CGuildCreatePopup final : public CUxBase {
    void OnInit() override { CloseWith({"Dim", "Panel/Exit"}); }
    void OnEnter() override;
    void OnBack() override { Close(); }
    void OnClickCreate();
};
