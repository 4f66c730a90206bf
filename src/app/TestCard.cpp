/*
 * Paints a shop screen from fixed goods, prices and times, and picks by name between it and two
 * battle screens. PaintTestCard wraps the painter in a Sheet, and the helpers place boxes, icons
 * and words on it in the coordinates of a 1280 by 720 screen. The shop keeps nothing between
 * calls. The order of the calls matters: what is painted later lies over what came before, so a
 * box comes before the words on it.
 */
#include "app/TestCard.h"

#include "app/BattleCard.h"
#include "app/Sheet.h"

using namespace testcard;

namespace {

constexpr BoxStyle Background{
    .top = Color::Hex(0x22304A), .bottom = Color::Hex(0x0E131F), .glow = Color::Hex(0x6E9BE0, 0.17f)};
constexpr BoxStyle Card{.top = Color::Hex(0x2E3D5E),
                        .bottom = Color::Hex(0x202B43),
                        .corner = 22,
                        .line = Color::Hex(0x4A5F87),
                        .lineWidth = 3,
                        .shadow = 0.35f};
constexpr BoxStyle List{.top = Color::Hex(0x0D1424, 0.5f),
                        .bottom = Color::Hex(0x0D1424, 0.5f),
                        .corner = 22,
                        .line = Color::Hex(0x4A5F87, 0.45f),
                        .lineWidth = 1.6f};
constexpr BoxStyle Tab{.top = Color::Hex(0x2B3955),
                       .bottom = Color::Hex(0x202D47),
                       .corner = 18,
                       .line = Color::Hex(0x4A5F87, 0.8f),
                       .lineWidth = 1.6f};
constexpr BoxStyle Pill{
    .top = Color::Hex(0x0D1424, 0.85f), .bottom = Color::Hex(0x0D1424, 0.85f), .corner = 14};

void PaintLobbyBar(Sheet& sheet) {
    sheet.Button(Sheet::Area(25, 12, 85, 72), Color::Hex(0x3A69AB));
    sheet.painter.Icon(Sheet::At(55, 40), "arrow-left", 56, Palette::Text);
    sheet.Button(Sheet::Area(1195, 12, 1255, 72), Color::Hex(0x3A69AB));
    sheet.painter.Icon(Sheet::At(1225, 40), "menu", 60, Palette::Text);
}

// One card of the shop. The icon also tells the currency. old and badge stay null for goods at
// their usual price, which leaves out the struck price and the badge.
struct Goods {
    const char* name;
    const char* tile;
    const char* count;
    const char* icon;
    const char* price;
    const char* old = nullptr;
    const char* badge = nullptr;
};

// Centres one price, or the old price and the new one, on middle. Each takes 27 for its icon plus
// the width of its text, which Sheet::Unit turns into the sheet's coordinates. With a new text 40
// wide and an old one 36 wide, they take 67 and 27 + 36 + 7 = 70, so painting starts 68.5 to the
// left of middle.
void PaintPrice(Sheet& sheet, float middle, float y, const Goods& goods) {
    const Color color = std::string_view(goods.icon) == "coin" ? Palette::Gold : Palette::Cyan;
    const float width = 27 + TextWidth(goods.price, Caption) / Sheet::Unit;
    const float oldWidth = goods.old ? 27 + TextWidth(goods.old, Caption) / Sheet::Unit + 7 : 0;
    float x = middle - (width + oldWidth) / 2;
    // Holds x by reference and moves it on by wide, so the prices stand from left to right in the
    // order of the calls.
    const auto price = [&](const char* text, float wide, Color ink) {
        sheet.painter.Icon(Sheet::At(x + 12, y), goods.icon, 40, color);
        TextStyle style = Caption;
        style.color = ink;
        sheet.Words(x + 27, y, text, style, false);
        x += wide;
    };
    if (goods.old) {
        const float start = x;
        price(goods.old, oldWidth, Palette::Muted);
        sheet.painter.Box(Sheet::Area(start - 2, y, start + oldWidth - 5, y + 2.5f),
                          {.top = Palette::Red, .bottom = Palette::Red, .corner = 2});
    }
    price(goods.price, width, Palette::Text);
}

void PaintGoods(Sheet& sheet, float left, float top, const Goods& goods) {
    // Half of the card's width of 234.
    const float middle = left + 117;
    sheet.painter.Box(Sheet::Area(left, top, left + 234, top + 252), Card);
    sheet.Words(middle, top + 25, goods.name, Caption);
    sheet.Tile(Sheet::Area(middle - 47, top + 46, middle + 46, top + 139), goods.tile);
    const TextStyle small{.face = Face::Bold, .size = 28, .color = Palette::Text};
    // The count lies in the tile's lower right corner. Its pill keeps the right edge at middle +
    // 46 and grows to the left with the text, with 7 to spare on either side.
    const float width = TextWidth(goods.count, small) / Sheet::Unit + 14;
    sheet.painter.Box(Sheet::Area(middle + 46 - width, top + 118, middle + 46, top + 139), Pill);
    sheet.Words(middle + 46 - width / 2, top + 128, goods.count, small);
    PaintPrice(sheet, middle, top + 160, goods);
    sheet.Button(Sheet::Area(left + 11, top + 182, left + 223, top + 242), Color::Hex(0x3A69AB));
    TextStyle buy = Caption;
    buy.size = 36;
    sheet.Words(middle, top + 209, "Buy", buy);
}

// middle and y are the badge's centre. The width follows the text, with 9 to spare at either end,
// while the height stays at 25.
void PaintBadge(Sheet& sheet, float middle, float y, std::string_view text) {
    const TextStyle small{.face = Face::Bold, .size = 28, .color = Color::Hex(0xFFFFFF)};
    const float half = TextWidth(text, small) / Sheet::Unit / 2 + 9;
    sheet.painter.Box(Sheet::Area(middle - half, y - 12.5f, middle + half, y + 12.5f),
                      {.top = Color::Hex(0xE2635A),
                       .bottom = Color::Hex(0xC2463F),
                       .corner = 20,
                       .line = Color::Hex(0xF0A59E),
                       .lineWidth = 1.6f,
                       .shadow = 0.3f});
    sheet.Words(middle, y, text, small);
}

void PaintShop(Sheet& sheet) {
    sheet.painter.Box(Sheet::Area(0, 0, 1280, 720), Background);
    PaintLobbyBar(sheet);
    sheet.Counter(897, 1051, "coin", Palette::Gold, "1,284,500");
    sheet.Counter(1067, 1179, "diamond", Palette::Cyan, "3,260");

    constexpr std::pair<const char*, const char*> tabs[] = {
        {"store", "Goods"}, {"castle", "Guild"},   {"leaf", "Green market"}, {"ghost", "Black market"},
        {"crown", "VIP"},   {"dice-5", "Lottery"}, {"sword", "Assault"},     {"trophy", "Challenge"}};
    float y = 83;
    for (const auto& [icon, name] : tabs) {
        // y starts at exactly 83 and grows from there, so this holds for the first tab alone.
        const bool current = y == 83;
        if (current) {
            const Color dark = Color::Hex(0x1F3B64);
            // This box is 4.5 taller than the bright one painted over it, so a dark strip shows
            // below as the tab's edge. The icon and name follow the bright box, at 23.5 instead of
            // 26.
            sheet.painter.Box(Sheet::Area(33, y, 226, y + 52),
                              {.top = dark, .bottom = dark, .corner = 20, .shadow = 0.4f});
            sheet.painter.Box(Sheet::Area(33, y, 226, y + 47.5f), {.top = Color::Hex(0x5D8DCD),
                                                                   .bottom = Color::Hex(0x3B70B7),
                                                                   .corner = 20,
                                                                   .line = Palette::Gold,
                                                                   .lineWidth = 4});
        } else {
            sheet.painter.Box(Sheet::Area(33, y, 226, y + 52), Tab);
        }
        TextStyle style = Caption;
        style.color = current ? Color::Hex(0xFFFFFF) : Lerp(Palette::Muted, Palette::Text, 0.3f);
        const float middle = y + (current ? 23.5f : 26);
        sheet.painter.Icon(Sheet::At(61, middle), icon, 40, style.color);
        sheet.Words(81, middle, name, style, false);
        y += current ? 60 : 60;
    }
    // The sixth tab, Lottery, begins at 83 + 5 * 60 = 383, so the badge sits at its upper right
    // corner. It must move along if the tabs change their order, and must be painted after them.
    PaintBadge(sheet, 208, 386, "Sale");

    sheet.painter.Box(Sheet::Area(241, 83, 1247, 622), List);
    constexpr Goods goods[] = {
        {"Healing draught", "@flask #B8506A", "10", "coin", "4,500"},
        {"Book of craft", "@book-open-page-variant #7A62B0", "2", "coin", "9,000", "12,000", "-25%"},
        {"Moon key", "@key-variant #6C8096", "1", "diamond", "60"},
        {"Raid ticket", "@ticket #4F9A5C", "1", "diamond", "25"},
        {"Soul of Noct", "@heart #A8528F", "3", "diamond", "90"},
        {"Old shield", "@shield #4F6D9C", "1", "coin", "38,000"},
        {"Water gem", "@diamond #3F93AC", "1", "diamond", "96", "120", "-20%"},
        {"Energy", "@flash #4A84CE", "60", "diamond", "50"}};
    // Two rows of four. The last column begins at 258 + 3 * 246.2 = 996.6 and ends at 1230.6,
    // inside the list's edge at 1247. A ninth entry would cover the fifth, for i = 8 gives the
    // first column and the lower row again.
    for (size_t i = 0; i < std::size(goods); ++i) {
        const float left = 258 + 246.2f * static_cast<float>(i % 4);
        const float top = i < 4 ? 93 : 358;
        PaintGoods(sheet, left, top, goods[i]);
        if (goods[i].badge) PaintBadge(sheet, left + 212, top + 3, goods[i].badge);
        // The fourth card alone is shown as sold out. Its veil has the size and corner of the
        // card, and comes after PaintGoods so that it covers the price and the button too.
        if (i != 3) continue;
        const Color dark = Color::Hex(0x0C111D, 0.72f);
        sheet.painter.Box(Sheet::Area(left, top, left + 234, top + 252),
                          {.top = dark, .bottom = dark, .corner = 22});
        TextStyle sold = Caption;
        sold.face = Face::Black;
        sold.size = 44;
        sheet.Words(left + 117, top + 126, "Sold out", sold);
    }
    TextStyle muted = Caption;
    muted.color = Palette::Muted;
    sheet.Words(551, 667, "New goods in 03:41:20", muted, false);
    sheet.Button(Sheet::Area(785, 637, 937, 697), Color::Hex(0x3A69AB));
    TextStyle refresh = Caption;
    refresh.size = 36;
    sheet.painter.Icon(Sheet::At(819, 665), "refresh", 44, Palette::Text);
    sheet.Words(841, 665, "Refresh", refresh, false);
}

}  // namespace

// PaintTestCard asks this first, so a new name belongs in both. Added here alone, it would give
// true with nothing painted; added there alone, it would give false.
bool IsTestCard(std::string_view name) { return name == "shop" || name == "battle" || name == "battlefield"; }

bool PaintTestCard(Painter& painter, std::string_view name) {
    if (!IsTestCard(name)) return false;
    Sheet sheet(painter);
    if (name == "shop") PaintShop(sheet);
    if (name == "battle") PaintBattle(sheet);
    if (name == "battlefield") PaintBattlefield(sheet);
    return true;
}
