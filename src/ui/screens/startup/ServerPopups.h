#pragma once

#include "engine/Event.h"
#include "ui/framework/CUxBase.h"

class CUxScrollView;

// Shows the one of an object's children that stands for how full a server is.
void ShowServerLoad(const engine::SceneObject* icons, int status);

// The game servers by their groups. The one that is tapped is that of the next log-in.
class CServerListPopup : public CUxBase {
public:
    engine::Event<> OnClose;

protected:
    void OnInit() override;
    void OnEnter() override { LoadServerGroup(); }
    void OnExit() override { OnClose.Raise(); }
    void OnBack() override { Close(); }

private:
    void LoadServerGroup();
    void SelectGroup(const engine::SceneObject* tab, const std::string& group);
    void LoadServerList(const std::string& group);

    engine::Bound<CUxScrollView> m_Scroll, m_ScrollGroup;
};

// For testers: its code marks the client's version as a debug build, for which the directory may list other
// servers.
class CDebugServerPopup : public CUxBase {
public:
    // Settings of this build. The taps on the corners of the log-in screen that open it; without any, or
    // without a code, there is no way in.
    static constexpr std::string_view TapSequence = "LRLRABAB";
    static constexpr std::string_view AccessCode = "7319";

protected:
    void OnInit() override;

private:
    void OnClickConfirm();
};
