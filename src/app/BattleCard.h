#pragma once

namespace testcard {

class Sheet;

void PaintBattle(Sheet& sheet);
// The same without the controls.
void PaintBattlefield(Sheet& sheet);

}  // namespace testcard
