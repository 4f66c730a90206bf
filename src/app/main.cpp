#include <string>

#include "app/TestCard.h"
#include "engine/Bitmap.h"
#include "engine/Picture.h"
int main(int, char** v) {
    engine::WritePng(v[2], engine::PaintPicture(1280, 720, [&](engine::Painter& p) { PaintTestCard(p, v[1]); }));
}
