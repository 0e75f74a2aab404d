#include "content/features/land.h"

#include "content/art/Lettering.h"
#include "runtime/value/Convert.h"
#include "runtime/value/Text.h"

namespace content {

namespace {

using enum game::rules::CityType;

// clang-format off
constexpr Lord lords[] = {
    {"uG1001", "g1010", "襄阳", "韩公有令，来者先卸甲。|城头的箭，可不认得客人。", "再往前，就是韩公的地界了。"},
    {"uG1002", "g1011", "许昌", "公孙将军的马，正缺人喂。|想进城？先问问我手里的刀。", "北风一起，叶县的骑兵就到。"},
    {"uG1003", "g1012", "谯郡", "田公说了，买卖可以谈，城不卖。|盐价又涨了，你们别打仗才好。", "汝南的先生们，已在议论你了。"},
    {"uG1004", "g1016", "柴桑", "会水么？不会就回去罢。|岑都督算过了，你的粮只够十日。", "江上起雾了，看不清北岸。"},
    {"uG1005", "g1017", "云中", "城墙是给不会骑马的人修的。|好马！人可以走，马留下。", "南边的草，听说也很肥。"},
    {"uG1006", "g1280", "长安", "秦王等你很久了。|关门一闭，便是两个天下。", "关外又换了谁的旗？不必报了。"},
};

constexpr City cities[] = {
    // By the river Han, where it all begins
    {"新野", 4, 5, City::player, 0, 0, 0, "", "地狭民淳，白水绕城，是起家的好地方。"},
    {"樊城", 4, 6, 1, 1, -150, 1000, "新野", "与襄水相依，舟楫往来不绝。", 2},
    {"邓县", 3, 5, 1, 0, -1050, 200, "新野", "田多于户，年年有余粮。", 4},
    {"舞阴", 5, 5, City::nobody, 0, 1000, -200, "新野", "无主之城，旧旗犹在。"},
    {"安众", 5, 6, City::nobody, 1, 900, 900, "舞阴 樊城", "湖泽环绕，鱼米自足。"},
    {"上庸", 2, 5, 1, 1, -2100, 550, "邓县", "四面皆山，一条官道走三天。", 4},
    {"襄阳", 3, 6, 1, 3, -1100, 1300, "樊城 邓县 上庸", "城坚水深，自古难攻。", 2},

    // The plain in the middle
    {"宛城", 5, 4, City::nobody, 1, 1150, -1200, "舞阴", "冶铁之乡，夜里炉火映红半城。", 1},
    {"鲁阳", 5, 3, 2, 1, 1450, -2150, "宛城", "山中小城，易守难寻。", 4},
    {"叶县", 6, 4, 2, 2, 2200, -1150, "宛城 鲁阳", "南北要冲，驿马日夜不歇。"},
    {"陈留", 7, 4, 2, 3, 3300, -1350, "叶县", "四战之地，家家门后藏着一杆枪。", 1},
    {"许昌", 7, 5, 2, 4, 3000, -200, "叶县 陈留", "宫阙连云，号令四方。", 3},

    // The rich land of the Huai
    {"汝南", 6, 7, 3, 3, 1850, 1600, "安众", "名士辈出，一评动天下。", 1},
    {"弋阳", 6, 8, 3, 3, 2000, 2650, "汝南", "茶山十里，商队比守军还多。", 4},
    {"寿春", 7, 8, 3, 4, 3100, 2350, "弋阳", "淮上粮仓，老鼠也比别处肥。", 2},
    {"谯郡", 7, 7, 3, 4, 3050, 1250, "汝南 许昌 寿春", "盐铁之利，养得精兵十万。", 3},

    // Along the great river
    {"当阳", 3, 7, 4, 3, -1000, 2400, "襄阳", "长坂坡前，荒草没过马蹄。"},
    {"竟陵", 4, 7, 4, 4, 50, 2350, "当阳", "港汊纵横，生人进得来，出不去。", 2},
    {"夷陵", 2, 8, 4, 4, -1850, 3150, "当阳", "水至此而夷，山至此而陵。", 3},
    {"江陵", 3, 8, 4, 5, -750, 3450, "当阳 夷陵", "千帆泊岸，夜市三更不散。", 2},
    {"江夏", 5, 8, 4, 5, 950, 2950, "竟陵 弋阳", "两江相会，楼船高过城头。", 2},
    {"巴丘", 4, 9, 4, 5, 250, 3950, "江陵 江夏", "洞庭浪里，日日操练水军。", 4},
    {"柴桑", 6, 9, 4, 6, 1450, 4000, "巴丘 江夏", "点将台上一声令，大江为之倒流。", 2},

    // Beyond the pass to the north
    {"虎牢", 6, 2, 5, 6, 2300, -2750, "鲁阳 陈留", "一线羊肠，猛虎也得低头过。", 1},
    {"河内", 6, 1, 5, 5, 2100, -3800, "虎牢", "背山面河，渡口的船夫个个是探子。", 2},
    {"邺城", 7, 1, 5, 6, 3200, -3750, "虎牢 河内", "高台临漳水，望得见百里烟尘。", 3},
    {"晋阳", 5, 1, 5, 6, 1100, -4200, "河内", "汾水酿酒，并刀切肉。", 1},
    {"雁门", 6, 0, 5, 7, 2000, -4950, "晋阳 邺城", "大雁到此，也要从门里飞过。"},
    {"云中", 4, 0, 5, 7, 800, -5300, "晋阳 雁门", "穹庐万帐，马比人多。", 4},

    // Within the passes of the west
    {"河东", 4, 2, 6, 7, 200, -3500, "晋阳", "大河在此转身，浊浪拍城。", 2},
    {"潼关", 3, 2, 6, 8, -750, -2900, "河东", "峰峦如聚，只容一骑。", 1},
    {"武关", 3, 4, 6, 7, -1900, -600, "上庸", "关中南门，百年未开过一次。", 1},
    {"汉中", 1, 4, 6, 8, -3000, -400, "上庸 武关", "栈道千里，尽头别有一方沃土。", 4},
    {"蓝田", 2, 3, 6, 8, -1750, -1700, "武关 潼关", "日暖玉生烟，营中甲如雪。"},
    {"陈仓", 1, 3, 6, 8, -3050, -1550, "汉中 蓝田", "城小而固，云梯烧了一百架。", 3},
    {"长安", 2, 2, 6, 9, -2100, -2700, "蓝田 陈仓 潼关", "八水环绕，得此城者得天下。", 3},

    // What nobody can own
    {"铜山", 4, 4, City::nobody, 0, 50, -1050, "新野 宛城", "山神守着旧矿，打赢了才许挖。", 1, CITY_MINE},
    {"云梦泽", 5, 7, City::nobody, 0, 1000, 1950, "安众 竟陵", "野稻自生，鹿比人先到。", 2, CITY_FOREST},
    {"太行", 8, 2, City::nobody, 0, 3700, -2600, "陈留 邺城", "老林深处，有木可作千张弓。", 4, CITY_FOREST},
    {"解池", 4, 3, City::nobody, 0, 300, -2300, "河东 鲁阳", "南风一夜，满池白盐，池底还有好铁。", 1, CITY_MINE},
    {"演武台", 6, 6, City::nobody, 0, 1500, 350, "舞阴 安众", "不论出身，只论胜负。", 0, CITY_ARENA},
    {"行辕", 9, 9, City::hidden, 0, 9000, 9000, "", "四方文书，汇于此处。"}, // keeps the missions of activities
};
// clang-format on

} // namespace

std::string City::key() const { return rt::textOf("cC", x, "_", y); }
std::string City::id() const { return rt::textOf("c10", x, y); }
const Lord* City::holder() const { return lord > 0 ? &lords[lord - 1] : nullptr; }

std::span<const City> land() { return cities; }

void joinByRoad(const rt::Value& oneRow, std::string_view oneKey, const rt::Value& otherRow, std::string_view otherKey)
{
    oneRow["pathTo"].push(otherKey);
    otherRow["pathTo"].push(oneKey);
}

// Ink within a rim of paper, so that it can be read on the map and on lacquer alike.
Picture cityNamePicture(std::string path, std::string name)
{
    constexpr int size = 38, margin = 10;
    const auto draw = [name](art::Canvas& canvas) {
        const art::Letters letters{.size = size, .bold = true, .spacing = 1, .rough = 0.6};
        art::lettersPath(canvas, name, canvas.box().middle(), letters);
        cairo_set_line_join(canvas, CAIRO_LINE_JOIN_ROUND);
        for (const auto& [width, color] :
             {std::pair(11.0, art::palette::darkGold.faded(0.55)), {8.5, art::palette::paper}})
        {
            cairo_set_line_width(canvas, width);
            canvas.use(color);
            cairo_stroke_preserve(canvas);
        }
        cairo_fill(canvas);
        art::write(canvas, name, canvas.box().middle(), letters);
    };
    return {std::move(path), rt::unitCount(name) * size + 2 * margin, size + 2 * margin - 2, draw};
}

} // namespace content
