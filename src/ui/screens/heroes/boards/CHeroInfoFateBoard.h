#pragma once

#include "ui/screens/heroes/boards/CHeroInfoBaseBoard.h"

// The teams to which the chosen hero belongs, with what they gain side by side, and his enemies. Held down, a
// team shows its members.
class CHeroInfoFateBoard : public CHeroInfoBaseBoard {
public:
    using CHeroInfoBaseBoard::CHeroInfoBaseBoard;
    void OnEnter() override;

    // What a team gains, a line an ability; "" when one of them is unknown.
    static std::string GetAttributeTeam(std::string_view teamName);

private:
    // An empty picture hides the cell.
    void ShowTeam(int position, std::string_view name, std::string_view picture);
    void ShowEnemy(int position, std::string_view picture) const;
};
