#pragma once

namespace testcard {

class Sheet;

void PaintBattle(Sheet& sheet);

}  // namespace testcard
